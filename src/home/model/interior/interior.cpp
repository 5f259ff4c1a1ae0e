/*
 * Shows interiors on the stage and keeps the player's choice for a place in step with the
 * interiors on offer. InteriorFromAsset makes a display whose figure idles or follows a story
 * variable. LocationInteriorPlace fills available_ through the goal triggers of the records; a
 * change there runs validate(), which settles the selection and the stored row, and select()
 * announces a new one. LocationInterior hands out one such object for a location and place, so its
 * callers share the selection.
 */
#include "home/model/interior/interior.h"

#include <algorithm>

#include "services/model/dataStorage/data_storage.h"
#include "services/model/logger/logger.h"
#include "story/model/questsDecor/quests_decor_assets.h"
#include "utils/async/async_results.h"
#include "utils/binding/value_handle.h"
#include "utils/trigger/on_triggered.h"
#include "utils/trigger/trigger_handler.h"

namespace model::interior {
namespace {

/// The figure of an interior in its place.
class InteriorDecorDisplay final : public IInteriorDisplayHandle {
public:
    InteriorDecorDisplay(Container* container, Ref<InteriorAsset> asset,
                         Ref<displayAnimation::IDisplayAnimation> figure, EffectScene scene)
        : asset_(std::move(asset)), figure_(std::move(figure)), scene_(std::move(scene)) {
        container->addChild(figure_->displayObject());
    }

    void init() override {
        if (!asset_->stateMapping) {
            figure_->playAnimation("idle", true);
            return;
        }
        hold(make<ValueHandle>(asset_->stateMapping->variable->getInstance(), "value",
                               [this](const std::string& value) { follow(value); }));
    }
    void appear() { asset_->effect->show(*figure_->displayObject(), scene_); }

    Ref<ITrigger> loaded() const override { return figure_->ready(); }
    // Starts the hide effect and calls release() from the callback on its result, so the figure
    // stays while the effect plays. The callback holds a Ref to this display, which keeps it alive
    // until then even if the caller drops its own.
    Ref<IAsyncResult> releaseWithEffect() override {
        const Ref<IAsyncResult> gone = asset_->effect->hide(*figure_->displayObject(), scene_);
        return make<AsyncResultProxy>(
            gone, nullptr, [self = Ref(this)](const Value&, const Value&) { self->release(); });
    }
    void release() override { figure_->release(); }

private:
    /// Quests change how it looks.
    void follow(const std::string& value) {
        const auto& states = asset_->stateMapping->states;
        const auto state = states.find(value);
        // A value that the mapping doesn't name falls back to the idle loop.
        figure_->playAnimation(state == states.end() ? "idle" : state->second, true);
    }

    const Ref<InteriorAsset> asset_;
    const Ref<displayAnimation::IDisplayAnimation> figure_;
    const EffectScene scene_;
};

}  // namespace

Ref<IInteriorDisplayHandle> InteriorFromAsset::display(Container* container,
                                                       const EffectScene& scene) const {
    return make<InteriorDecorDisplay>(container, asset_,
                                      animations_->getDecor(asset_->source, scene.clock), scene);
}

Ref<IInteriorDisplayHandle> InteriorFromAsset::displayWithEffect(Container* container,
                                                                 const EffectScene& scene) const {
    const Ref<IInteriorDisplayHandle> shown = display(container, scene);
    // The cast relies on display() making an InteriorDecorDisplay.
    cast<InteriorDecorDisplay>(shown)->appear();
    return shown;
}

// ---- The player's choice.

LocationInteriorPlace::LocationInteriorPlace(Inject in, Ref<location::LocationAsset> location,
                                             InteriorPlace* place)
    : location_(std::move(location)),
      place_(place),
      logger_(make<logger::SubLogger>(location_->name() + ":" + place->name(), in.get<ILogger>())),
      storage_(in),
      assets_(in),
      animations_(in) {}

void LocationInteriorPlace::init() {
    dataStorage::DataProxy& tables = storage_->proxy();
    row_ = tables.selectFirst<Row>([this](const Row& row) {
        return row.location_id == location_->name() && row.place_id == place_->name();
    });
    // From here on row_ is set, and the other methods use it unchecked.
    if (!row_) row_ = tables.insert<Row>(location_->name(), place_->name());

    for (const Ref<InteriorAsset>& each : assets_->list()) {
        if (each->location != location_ || each->place != place_) continue;
        IInterior* const interior = hold(make<IInterior>(each, animations_));
        hold(make<SuspendableOnTriggered>(available_, interior, each->requestGoal()));
    }
    // Listening starts after the loop, and one validate() covers what the loop brought in. With an
    // earlier start, a sticky interior could be saved over the stored name before the stored one
    // had been added.
    available_->collectionChanged().add(this, [this] { validate(); });
    validate();
}

bool LocationInteriorPlace::selectInterior(const Ref<IInterior>& interior) {
    if (!interior || interior == selected_ || available_->getItemIndex(interior) < 0) return false;
    row_->item_id = interior->name();
    logger_->debug("update {0}", {interior->name()});
    select(interior);
    return true;
}

// Tries in order: keep the current selection, restore the stored name, take the first sticky
// interior. With nothing selected, and a sticky A and a plain B on offer, a stored B selects B; a
// stored C, which isn't on offer, selects A, and the row then says A.
void LocationInteriorPlace::validate() {
    const std::vector<Ref<IInterior>> list = interiorList();
    if (list.empty()) {
        // With nothing selected the row is left alone, so a stored name survives an offer that is
        // still empty.
        if (!selected_) return;
        row_->item_id = nullptr;
        logger_->debug("clear");
        select(nullptr);
        return;
    }
    if (std::ranges::find(list, selected_) != list.end()) return;
    // What he chose before comes back as soon as the story has got so far again.
    const auto chosen = std::ranges::find(list, row_->item_id.get(), &IInterior::name);
    // select() suffices, as the row already holds this name; the sticky case below goes through
    // selectInterior() to have it stored.
    if (chosen != list.end()) return select(*chosen);
    const auto sticky = std::ranges::find_if(list, &IInterior::sticky);
    if (sticky != list.end()) selectInterior(*sticky);
}

void LocationInteriorPlace::select(const Ref<IInterior>& interior) {
    selected_ = interior;
    notify("selectedInterior", interior);
}

const PropertyTable* LocationInteriorPlace::properties() const {
    static const PropertyTable table =
        PropertyTable().add<&LocationInteriorPlace::selectedInterior>("selectedInterior");
    return &table;
}

Ref<ILocationInteriorPlace> LocationInterior::interiorList(
    const Ref<location::LocationAsset>& location, InteriorPlace* place) {
    // A reference into the map, so the assignment below fills the slot. A location named farm and
    // the sofa place give the key farm:sofa.
    Ref<ILocationInteriorPlace>& found = places_[location->name() + ":" + place->name()];
    if (!found) found = injector_.create<LocationInteriorPlace>(location, place);
    return found;
}

}  // namespace model::interior
