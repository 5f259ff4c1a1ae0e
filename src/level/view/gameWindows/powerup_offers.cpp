#include "level/view/gameWindows/powerup_offers.h"

#include <algorithm>

#include "board/notify/game/game_signals.h"
#include "data/ui.h"
#include "datafiles/model/text/text_storage.h"
#include "level/model/gameStatistic/player_rank.h"
#include "platform/core/random.h"
#include "rewards/model/offers/offers.h"
#include "screens/model/displayImage/image_wrappers.h"
#include "screens/model/displayImage/object_image.h"
#include "screens/utils/display/children.h"
#include "screens/utils/tween/act.h"
#include "screens/view/effects/track_effects.h"
#include "ui/game_enter_powerup_ad.h"
#include "ui/game_enter_window.h"
#include "ui/game_enter_window_powerup.h"
#include "ui/popup_alert_powerup.h"

namespace view::gameWindows {
namespace {

/// The setting that says from which level on there are alerts.
constexpr const char* ALERTS_FROM = "popup_alert_levels_skip";
constexpr int FIRST_ALERT_LEVEL = 30;
constexpr int ENTRIES_WITHOUT_ALERT = 3;

/// A booster that there is a card for.
struct AlertPowerupType {
    std::string_view name;
    Ref<model::text::ITextItem> (*description)(model::text::ITextStorage&);
};
const AlertPowerupType ALERT_TYPES[] = {
    {"powerup_bomb", data::Ui::pu_banner_bomb_description_text},
    {"powerup_blender", data::Ui::pu_banner_blender_description_text},
    {"powerup_bombblender", data::Ui::pu_banner_bombblender_description_text},
};

const AlertPowerupType* alertTypeOf(const GameEnterPowerupView& slot) {
    const auto* found =
        std::ranges::find(ALERT_TYPES, slot.item().asset()->name(), &AlertPowerupType::name);
    return found == std::end(ALERT_TYPES) ? nullptr : found;
}

class AlertPowerupImage final : public model::displayImage::NoImage {
public:
    AlertPowerupImage(Injector& injector, const AlertPowerupType& type)
        : injector_(injector), type_(type) {}

    Ref<model::displayImage::IImageHandle> display(Container* place) override {
        model::text::ITextStorage& texts = *injector_.get<model::text::ITextStorage>();
        const auto card = ui::popup_alert_powerup::create(injector_);
        showChild(*card->powerupIcon(), type_.name);
        card->popupTitle()->setLocalizableText(data::Ui::pu_banner_title_text(texts));
        card->popupMessage()->setLocalizableText(type_.description(texts));
        return make<model::displayImage::ObjectImageHandle>(place, card->clip());
    }

private:
    Injector& injector_;
    const AlertPowerupType& type_;
};

}  // namespace

PowerupAlert::PowerupAlert(Inject in, Ref<GameEnterWindowView> window, Slots slots,
                           Ref<model::gameLevels::ILevelId> level)
    : injector_(in.injector()),
      window_(std::move(window)),
      slots_(std::move(slots)),
      level_(std::move(level)),
      state_(in),
      settings_(in),
      clock_(in.named(APPLICATION_CLOCK)) {}

void PowerupAlert::init() {
    // What is still locked can't help him.
    std::erase_if(slots_, [](const auto& each) { return each->item().locked(); });
    if (!isDue()) return;
    GameEnterPowerupView& slot = choose();
    const AlertPowerupType* type = alertTypeOf(slot);
    if (!type) return;
    const Ref<model::inventory::InventoryItemAsset> booster = slot.item().asset();
    if (slot.item().amount() == 0) {
        pulseUntilMarked(slot);
    } else {
        state_->clear();
        state_->setAsActive(*booster);
    }
    const auto card = make<model::displayImage::ImageWithPresentation>(
        make<AlertPowerupImage>(injector_, *type), clock_);
    hold(card->display(window_->clip().popupPlace()));
    window_->windowResult().connect(this, [this, booster](const Value& result, const Value&) {
        windowClosed(*booster, result);
    });
}

bool PowerupAlert::isDue() const {
    return !slots_.empty() && window_->windowResult().value().isNone() &&
           level_->index() >= settings_->readIntDef(ALERTS_FROM, FIRST_ALERT_LEVEL) &&
           injector_.get<model::gameStatistic::IPlayerRank>()->getEnterAttempts(*level_) >
               ENTRIES_WITHOUT_ALERT;
}

GameEnterPowerupView& PowerupAlert::choose() const {
    for (const Ref<GameEnterPowerupView>& each : slots_) {
        if (each->item().amount() == 0) return *each;
    }
    return *slots_[static_cast<size_t>(Random::shared().below(static_cast<int>(slots_.size())))];
}

void PowerupAlert::pulseUntilMarked(GameEnterPowerupView& slot) {
    const auto pulse = make<CycleZoomAnimation>(slot.clip().icon());
    hold(make<SuspendedAnimatable>(clock_, pulse));
    const auto follow = [this, pulse, booster = slot.item().asset()] {
        pulse->dropToStart();
        pulse->setEnabled(!state_->isActive(*booster));
    };
    state_->propertyChangedSignal().add(this, follow);
    follow();
}

void PowerupAlert::windowClosed(const model::inventory::InventoryItemAsset& booster,
                                const Value& result) {
    // The marks may be gone by now, if the level is opening; its request still knows them.
    const auto* request = result.object<notify::GameScreenRequest>();
    const auto advised = cast<match3::IGameBonus>(booster.itemInstance());
    if (request && std::ranges::count(request->activePowerups, advised) > 0) return;
    state_->removeFroActive(booster);
    settings_->writeInt(ALERTS_FROM, level_->index() + 2);
}

// ---- The film.

void PowerupAdOfferMediator::init() {
    using namespace model::offers;
    const auto films =
        injector_.get<IOffers>()->getOffer(data::Offers::powerup_ad)->itemsView().items();
    for (const Ref<IOfferItem>& film : films) {
        if (!film->enabled()) continue;
        const auto button = ui::game_enter_powerup_ad::create(injector_);
        view_->clip().adOfferButtonPlace()->addChild(button->clip());
        button->adButton()->clicked.add(this, [this, film] { watch(*film); });
        const auto hop = make<AlarmAnimation>(button->decorElement());
        hold(make<SuspendedAnimatable>(clock_, hop));
        hop->setEnabled(true);
        return;
    }
}

void PowerupAdOfferMediator::watch(model::offers::IOfferItem& film) {
    const Ref<IAsyncResult> watched = film.apply();
    view_->close();
    // The window is long gone when the film is over.
    watched->handle(state_.get(), [&state = *state_, sequence = view_->levelsSequence(),
                                   open = injector_.get<notify::NtfRequestGameScreen>()](
                                      const Value& error, const Value& won) {
        const auto* booster = won.object<model::inventory::InventoryItemAsset>();
        if (!error.isNone() || !booster) return;
        notify::GameScreenRequest::Bonuses bonuses = state.selectedPowerups();
        if (const auto bonus = cast<match3::IGameBonus>(booster->itemInstance()))
            bonuses.push_back(bonus);
        open->call(
            make<notify::GameScreenRequest>(sequence, sequence->currentIndex().value(), bonuses));
    });
}

}  // namespace view::gameWindows
