#pragma once

#include "home/model/decor/decor.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "story/model/questsDecor/quests_decor_assets.h"
#include "utils/collections/list_view_wrapper.h"
#include "utils/collections/viewed_array_list.h"

namespace model::questsDecor {

/// Scenery that the story has put into a location. It isn't the player's: he can neither move nor
/// store it.
class QuestsDecor final : public decor::IDecor, public ObservableObject {
public:
    QuestsDecor(Inject in, Ref<QuestsDecorAsset> asset);

    std::string name() const override { return asset_->name(); }
    Ref<inventory::InventoryItemAsset> inventoryItemAsset() const override { return nullptr; }
    Ref<location::LocationAsset> locationAsset() const override { return asset_->location; }
    Ref<displayImage::IImage> image() const override { return asset_->image(); }
    Ref<displayAnimation::IDisplayAnimation> produceAnimation(const Ref<Clock>& clock) override {
        return animations_->getDecor(name(), clock);
    }
    Ref<decor::IDecorDisplayHandle> displayState(decor::IDecorDisplay& display,
                                                 const decor::DecorScene& scene) override;

    bool movable() const override { return false; }
    bool isVirtual() const override { return true; }
    double x() const override { return place_.x; }
    void setX(double) override {}
    double y() const override { return place_.y; }
    void setY(double) override {}
    int ZOrder() const override { return asset_->ZOrder; }

    double power() const override { return 0; }
    inventory::DecorInventoryReactionType* reaction() const override {
        return inventory::DecorInventoryReactionType::SNIFF;
    }
    void remove() override;
    decor::RemoveAnimationType* removeAnimation() const override { return asset_->removeAnimation; }

private:
    const Ref<QuestsDecorAsset> asset_;
    const Ref<displayAnimation::IDisplayAnimationsFactory> animations_;
    const Point place_;
};

/// Lets what a figure plays follow a variable of the story. It doesn't answer taps.
class QuestDecodDisplayHandle final : public decor::IDecorDisplayHandle {
public:
    QuestDecodDisplayHandle(decor::IDecorDisplay& display, Ref<StateMappingAsset> mapping,
                            decor::DecorScene scene)
        : display_(&display), mapping_(std::move(mapping)), scene_(std::move(scene)) {}
    void init() override;

    void touch() override {}
    void release() override { follower_->release(); }

private:
    void follow(const std::string& value);

    const Weak<decor::IDecorDisplay> display_;
    const Ref<StateMappingAsset> mapping_;
    const decor::DecorScene scene_;
    /// What the player saw last.
    std::string before_;
    Ref<ISuspended> follower_;
};

/// All scenery whose goals hold at the moment.
class QuestsDecorList final : public virtual Object {
public:
    explicit QuestsDecorList(Inject in) : injector_(in.injector()), assets_(in) {}
    void init() override;

    const Ref<ViewedArrayList>& decorList() const { return decor_; }

private:
    Injector& injector_;
    Ref<QuestsDecorAssetsList> assets_;
    const Ref<ViewedArrayList> decor_ = make<ViewedArrayList>();
};
using IQuestDecorList = QuestsDecorList;

class QuestsDecorConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::questsDecor
