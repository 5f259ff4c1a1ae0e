#include "story/model/questsDecor/quests_decor.h"

#include "home/model/decor/decor_list.h"
#include "home/view/decor/decor_animations.h"
#include "home/view/home/location/location_view.h"
#include "screens/model/displayScreen/screen_tasks.h"
#include "utils/binding/value_handle.h"
#include "utils/errors.h"

namespace model::questsDecor {
namespace {

using view::home::BaseLocationView;

/// Plays one state once, and then goes on with another.
class DecorTransitionTask final : public IAsyncQueueTask {
public:
    DecorTransitionTask(int priority, Weak<decor::IDecorDisplay> display, std::string transition,
                        std::string then)
        : priority_(priority),
          display_(std::move(display)),
          transition_(std::move(transition)),
          then_(std::move(then)) {}

    void start(const Ref<ISuspended>& done) override {
        if (!display_) return done->release();
        display_->playStateOnce(transition_)
            ->handle(nullptr, [self = Ref(this), done](const Value&, const Value&) {
                if (self->display_) self->display_->playState(self->then_);
                done->release();
            });
    }
    int priority() const override { return priority_; }
    std::string toString() const override { return "DecorTransitionTask(" + transition_ + ")"; }

private:
    const int priority_;
    const Weak<decor::IDecorDisplay> display_;
    const std::string transition_;
    const std::string then_;
};

/// Keeps one thing in the list while its goals hold.
class QuestsDecorInList final : public ItemInList {
public:
    QuestsDecorInList(Injector& injector, const Ref<ViewedArrayList>& list,
                      Ref<QuestsDecorAsset> asset)
        : ItemInList(list, asset->getGoalsStatus()),
          injector_(injector),
          asset_(std::move(asset)) {}

protected:
    Ref<Object> getItem() override { return injector_.create<QuestsDecor>(asset_); }
    void removeItem(const Ref<Object>& item) override { item->destroy(); }

private:
    Injector& injector_;
    const Ref<QuestsDecorAsset> asset_;
};

class RegisterQuestsDecor final : public Command {
public:
    explicit RegisterQuestsDecor(Inject in) : request_(in), list_(in) {}
    void execute() override { request_->register_(list_->decorList()); }

private:
    Ref<decor::IDecorRequest> request_;
    Ref<IQuestDecorList> list_;
};

}  // namespace

// ---- One thing.

QuestsDecor::QuestsDecor(Inject in, Ref<QuestsDecorAsset> asset)
    : asset_(std::move(asset)),
      animations_(in),
      place_(asset_->position->get(BaseLocationView::PLANT_WIDTH, BaseLocationView::PLANT_HEIGHT)) {
}

Ref<decor::IDecorDisplayHandle> QuestsDecor::displayState(decor::IDecorDisplay& display,
                                                          const decor::DecorScene& scene) {
    if (!asset_->stateMapping) return IDecor::displayState(display, scene);
    return make<QuestDecodDisplayHandle>(display, asset_->stateMapping, scene);
}

void QuestsDecor::remove() {
    throw IllegalOperationError("the story's decor can't be removed: " + name());
}

// ---- What it plays.

void QuestDecodDisplayHandle::init() {
    const Ref<questsGoals::IQuestVariable> variable = mapping_->variable->getInstance();
    before_ = variable->valueSeen();
    if (before_ == variable->value()) {
        // Without news for him the decor only comes into view, which transitions know as "null".
        before_ = "null";
    } else if (mapping_->states.contains(before_)) {
        // Until it changes before his eyes, it is as he knows it.
        display_->playState(mapping_->states.at(before_));
    }
    follower_ =
        make<ValueHandle>(variable, "value", [this](const std::string& value) { follow(value); });
}

void QuestDecodDisplayHandle::follow(const std::string& value) {
    const auto find = [](const std::map<std::string, std::string>& names, const std::string& key) {
        const auto found = names.find(key);
        return found == names.end() ? std::string() : found->second;
    };
    const std::string change = std::exchange(before_, value) + " to " + value;
    const std::string state = find(mapping_->states, value);
    const std::string transition = find(mapping_->transitions, change);
    if (transition.empty()) {
        if (display_) display_->playState(state);
        return;
    }
    const auto play =
        make<DecorTransitionTask>(mapping_->order->order(), display_, transition, state);
    scene_.screenTasks->register_(make<displayScreen::WorkingScreenTask>(
        scene_.screenWorkingStatus,
        make<view::decor::ScrollToDecor>(scene_.worldScroll, display_->decorDisplayObject(),
                                         scene_.clock, play)));
}

// ---- All of them.

void QuestsDecorList::init() {
    for (const auto& each : assets_->list()) {
        hold(make<QuestsDecorInList>(injector_, decor_, each));
    }
}

void QuestsDecorConfig::configure() {
    map<IQuestDecorList>().toSingleton();
    command<decor::NtfRequestDecor, RegisterQuestsDecor>();
}

}  // namespace model::questsDecor
