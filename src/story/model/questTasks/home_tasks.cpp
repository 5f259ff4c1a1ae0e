/*
 * Turns the state and events of the player's places into task progress, and builds the helpers
 * that lead the player to each goal. Tasks about a state (interior, open location, power) register
 * an update closure and then run it once, so that what is already true counts from the start.
 * Tasks about events (fruit, hidden objects) progress only when a signal fires while they listen.
 * The hidden object task also holds a request for its object, which ends when the object is found
 * or listening stops.
 */
#include "story/model/questTasks/home_tasks.h"

#include "data/dialogs.h"
#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "home/model/hidddenObject/hidden_objects.h"
#include "home/model/interior/choose_interior_window.h"
#include "home/model/location/current_location.h"
#include "home/model/locationExoFruits/exo_fruits.h"
#include "platform/core/random.h"
#include "rewards/model/drop/drop.h"
#include "screens/model/tutorialTip/advice.h"
#include "screens/model/windows/window_catcher.h"
#include "shop/model/store/store.h"
#include "shop/view/store/store_view.h"
#include "story/model/questTasksHelper/helper_sequence.h"
#include "story/model/questTasksHelper/hidden_object_helper.h"
#include "story/model/questTasksHelper/location_helpers.h"
#include "story/model/questTasksHelper/show_in_scene.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/record_looks.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/trigger_handler.h"

namespace model::questTasks {
namespace {

using questTasksHelper::HelperSequence;
using questTasksHelper::IQuestTaskHelper;
using questTasksHelper::ReachLocationHelper;

/// Opens the choice for a place where nothing stands yet.
class ChooseInteriorHelper final : public IQuestTaskHelper {
public:
    // The place must not be null, since both methods below dereference it without a check.
    ChooseInteriorHelper(Inject in, Ref<interior::ILocationInteriorPlace> place)
        : injector_(in.injector()), world_(in), window_(in), place_(std::move(place)) {}

    // The helper has nothing to offer once something stands in the place, so it asks the place
    // afresh on each call.
    bool available() const override { return !place_->selectedInterior(); }
    void execute() override {
        // The world moves to the place's location before the choice opens and the scene is
        // searched, because the selector below names something within that location. A place named
        // "roof" is looked for as "#roof".
        world_->setLocation(place_->location());
        window_->display(place_);
        // Some places are high up.
        questTasksHelper::showInScene(injector_, *this, "#" + place_->place()->name());
    }

private:
    Injector& injector_;
    Ref<location::ICurrentLocation> world_;
    Ref<interior::IChooseInteriorWindow> window_;
    const Ref<interior::ILocationInteriorPlace> place_;
};

/// Leads to the things that give power.
class MorePowerHelper final : public IQuestTaskHelper {
public:
    explicit MorePowerHelper(Inject in) : store_(in), windows_(in), tips_(in) {}

    bool available() const override { return true; }
    void execute() override {
        using store::StoreTab;
        // The draw has two outcomes: nonzero opens the DECOR tab, zero the PLANT tab.
        store_->show(Random::shared().below(2) ? StoreTab::DECOR : StoreTab::PLANT);
        // The advice waits until a StoreView is caught instead of being given right after show().
        // The callback reads tips_ through this helper, so the helper has to be alive when it
        // runs.
        windows_->onCatch<view::store::StoreView>(this, [this](const view::store::StoreView&) {
            tips_->advise(data::Dialogs::need_more_energy_tutor);
        });
    }

private:
    Ref<store::Store> store_;
    Ref<windows::IWindowCatcher> windows_;
    Ref<tutorialTip::IAdvice> tips_;
};

}  // namespace

// ---- "chooseInterior"

void ChooseInteriorTask::initListening(Object* listener) {
    const auto place =
        service<interior::ILocationInterior>()->interiorList(record().location, record().place);
    // The closure holds the place by raw pointer and doesn't own it, so the place has to outlive
    // the listening.
    const auto update = [this, place = place.get()] {
        // Progress is all or nothing: a selection gives the full total, and a place that becomes
        // empty again while watched sets it back to 0.
        setTaskProgress(place->selectedInterior() ? progressTotal() : 0);
    };
    watch(listener, *place, "selectedInterior", update);
    update();
}

// The place is looked up again instead of being kept from initListening, so a helper can be made
// whether or not the task is listening.
ChooseInteriorTask::Helper ChooseInteriorTask::createHelper() {
    return injector().create<ChooseInteriorHelper>(
        service<interior::ILocationInterior>()->interiorList(record().location, record().place));
}

// ---- "openLocation"

void OpenLocationTask::initListening(Object* listener) {
    const auto status = service<location::ICurrentLocation>()->getStatus(record().location);
    const auto update = [this, status = status.get()] {
        // Both triggers have to hold. A location that is opened but not enabled still gives 0.
        const bool open =
            status->openedStatus()->triggerValue() && status->enabledStatus()->triggerValue();
        setTaskProgress(open ? progressTotal() : 0);
    };
    // Either trigger can be the last to change, so both are connected to the same update, which
    // reads the two afresh.
    status->openedStatus()->triggerSignal().add(listener, update);
    status->enabledStatus()->triggerSignal().add(listener, update);
    update();
}

OpenLocationTask::Helper OpenLocationTask::createHelper() {
    using Lacks = ReachLocationHelper::Lacks;
    // Makes one helper per kind of lack, all for the same location.
    const auto reason = [this](Lacks lack) {
        return injector().create<ReachLocationHelper>(record().location, lack);
    };
    // What may keep the location closed comes first, as level, coins and time; the helper for the
    // location itself is last.
    return make<HelperSequence>(
        reason(Lacks::Level), reason(Lacks::Coins), reason(Lacks::Time),
        injector().create<questTasksHelper::LocationHelper>(record().location));
}

// ---- "reachLocationPower"

void ReachLocationPowerTask::initListening(Object* listener) {
    const auto power = service<location::ITotalLocationsPower>();
    const auto update = [this, power = power.get()] {
        // The cast drops any fraction instead of rounding: a power of 99.9 counts as 99 and
        // doesn't meet a goal of 100. The goal is the location's unlockPower, from the asset's
        // progressTotal().
        setTaskProgress(static_cast<int>(power->totalPower()));
    };
    power->power().connect(listener, update);
    update();
}

// The helper is told nothing about the record's location, because progress follows the total power
// and not that of one place.
ReachLocationPowerTask::Helper ReachLocationPowerTask::createHelper() {
    return injector().create<MorePowerHelper>();
}

// ---- "takeFruit"

Ref<text::ITextItem> TakeFruitTask::taskText() const {
    return data::Ui::quest_task_takeFruit_title_text(*service<text::ITextStorage>());
}

void TakeFruitTask::initListening(Object* listener) {
    service<locationExoFruits::IExoFruitsFacade>()->onFruitTaked.add(
        listener, [this](const Ref<location::LocationAsset>& location) {
            // Without a location in the record, the fruit's own location is compared with itself,
            // so it matches. With "garden" in the record, a fruit from "beach" fails the test and
            // isn't counted.
            if (record().location.value_or(location->name()) == location->name()) {
                incrementTaskProgress();
            }
        });
}

// ---- "hiddenObject"

HiddenObjectAsset::HiddenObjectAsset(assets::IAssetsContainer& container, XmlElement& element)
    : QuestTaskAsset(container, element),
      locationName(getFirst("location")),
      owner(getFirstEnum("owner", social::Owner::MY)),
      object(getFirst("object")),
      display(getFirstBool("display", false)),
      displayTarget(findFirst("displayTarget")),
      locationDialog(getFirst("locationDialog", "")),
      tutorial(getFirstBool("tutorial", false)),
      itemImage_(getFirst("itemImage", complitedIconName)) {}

// The record keeps only the name; the asset is looked up on each call.
Ref<location::LocationAsset> HiddenObjectAsset::location() const {
    return env().injector().get<location::LocationAssetsList>()->getAsset(locationName);
}

// An empty name gives null, which found() takes as the sign to finish without a drop. A record
// that leaves the attribute out gets the default icon name from the constructor instead.
Ref<displayImage::IImage> HiddenObjectAsset::itemImage() const {
    return itemImage_.empty() ? nullptr : quests::pictureNamed(*this, itemImage_);
}

void HiddenObjectTask::initListening(Object* listener) {
    // The returned handle is the task's claim on the object. It has to be kept, since
    // destroyListening() ends the claim through it and found() uses it to tell whether the search
    // is still on.
    required_ = service<hidddenObject::IHiddenObjectsResolver>()->requireObject(
        record().location(), record().owner, record().object);
    service<hidddenObject::NtfHiddenObjectClicked>()->add(
        listener, [this](const Ref<location::LocationAsset>& location, const std::string& object) {
            // The signal carries both location and object, and both have to match: an object of
            // the same name elsewhere doesn't count.
            if (location->name() == record().locationName && object == record().object) found();
        });
}

// The field is emptied before release() runs, so a repeated or nested call finds null and does
// nothing. That matters because found() calls this as well, ahead of the usual end of listening.
void HiddenObjectTask::destroyListening() {
    if (required_) std::exchange(required_, nullptr)->release();
}

void HiddenObjectTask::found() {
    // A second click after the find stops here, even while the drop is still on its way and
    // progress hasn't changed yet.
    if (!required_) return;
    destroyListening();
    // The callback may run after this method has returned, so it holds a counted reference that
    // keeps the task alive. It adds the whole total, so a single find completes the task.
    const auto done = [self = Ref(this)] { self->incrementTaskProgress(self->progressTotal()); };
    const Ref<displayImage::IImage> image = record().itemImage();
    if (!image) return done();
    // With a picture, progress waits for the callback of the drop. The source is named by location
    // and object, such as "garden/key", and a record without its own display target uses that of
    // the quest.
    service<drop::IDrop>()->displayDrop(
        nullptr, {make<drop::DropSourceInfo>(
                     image, record().locationName + "/" + record().object, record().display,
                     record().displayTarget.value_or(questAsset()->dropTarget()),
                     [done](const drop::EventContext&) { done(); })});
}

// The steps go from the widest to the narrowest: the travel screen, then the location with its
// dialog, then the object itself.
HiddenObjectTask::Helper HiddenObjectTask::createHelper() {
    using namespace questTasksHelper;
    return make<HelperSequence>(
        injector().create<TravelScreenHelper>(record().location()),
        injector().create<LocationHelper>(record().location(), record().locationDialog),
        injector().create<HiddenObjectHelper>(record().object, record().tutorial));
}

}  // namespace model::questTasks
