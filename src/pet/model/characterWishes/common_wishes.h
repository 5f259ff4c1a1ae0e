#pragma once

#include "datafiles/model/text/text_storage.h"
#include "home/model/interior/interior.h"
#include "home/model/location/current_location.h"
#include "pet/model/characterWishes/character_wishes.h"
#include "pet/model/profile/feeding.h"
#include "screens/model/displayImage/image_proxy.h"
#include "services/model/settings/typed_settings.h"
#include "shop/model/store/store.h"
#include "tutorial/model/tutorialTip/tutorial_tip.h"

// The wishes that every pet has: to eat, to sleep, and to be stroked.

namespace model::characterWishes {

/// A wish that stands while a trigger is true, again and again.
class CommonWish : public IWish, public ISuspended {
public:
    explicit CommonWish(Ref<ISuspendable> wishes) : wishes_(std::move(wishes)) {}
    void init() final;
    void release() final { destroy(); }

protected:
    virtual Ref<ITrigger> wanted() = 0;

private:
    const Ref<ISuspendable> wishes_;
};

template <class Wish>
class CommonWishFactory final : public IWishFactory {
public:
    explicit CommonWishFactory(Inject in) : injector_(in.injector()) {}
    Ref<ISuspended> produce(const Ref<settings::ISettingsIO>& storage,
                            const Ref<ISuspendable>& wishes, const Ref<IWishPerformer>&) override {
        return injector_.create<Wish>(storage, wishes);
    }

private:
    Injector& injector_;
};

/// It is hungry and thinks of its favourite dish. Any meal will do.
class HangerWish final : public CommonWish {
public:
    HangerWish(Inject in, const Ref<settings::ISettingsIO>& storage, Ref<ISuspendable> wishes);

    bool completed() const override { return !hungry_->triggerValue(); }
    Ref<displayImage::IImage> image() const override { return image_; }
    /// Opens the store at that dish.
    void applyAction() override;

private:
    Ref<ITrigger> wanted() override;

    Ref<flags::IFlag> hungry_;
    Ref<profile::IFoodPreferences> tastes_;
    Later<store::IStore> store_;
    const Ref<displayImage::ImageProxy> image_ = make<displayImage::ImageProxy>();
};

/// It is weary. Once it lies down it is content, and asks for nothing more before it has rested.
class SleepWish final : public CommonWish {
public:
    SleepWish(Inject in, const Ref<settings::ISettingsIO>& storage, Ref<ISuspendable> wishes);

    bool completed() const override { return sleeping_->triggerValue(); }
    Ref<displayImage::IImage> image() const override { return image_; }
    /// Sends it to its sofa, or tells that there is none.
    void applyAction() override;

private:
    Ref<ITrigger> wanted() override;

    Ref<profile::ISleepEnabledFeature> weary_;
    Ref<flags::IFlag> sleeping_;
    Ref<location::ICurrentLocation> location_;
    Ref<interior::ILocationInterior> interiors_;
    Ref<interior::NtfInteriorClicked> interiorClicked_;
    Ref<tutorialTip::ITutorialTip> tips_;
    Ref<text::ITextStorage> texts_;
    const Ref<displayImage::IImage> image_;
    const Ref<settings::TriggerFromIO> granted_;
};

/// It is unhappy, until strokes have made it happy.
class MoodWish final : public CommonWish {
public:
    MoodWish(Inject in, const Ref<settings::ISettingsIO>& storage, Ref<ISuspendable> wishes);

    bool completed() const override { return happy_->triggerValue(); }
    Ref<displayImage::IImage> image() const override { return image_; }
    void applyAction() override {}

private:
    Ref<ITrigger> wanted() override;

    Ref<flags::IFlag> happy_, unhappy_;
    const Ref<displayImage::IImage> image_;
};

}  // namespace model::characterWishes
