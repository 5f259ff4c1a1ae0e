/*
 * Runs sequences beside the main one. That of an event keeps its index and settings in objects
 * passed in, and gives the resource and the screen separate prefixes so that their keys don't
 * collide. A try is reserved on entry and settled when the credit is charged or released; after a
 * charge that leaves none, the index returns to 1. The sequence of a list takes ready-made levels
 * and reserves nothing.
 */
#include "level/model/gameLevels/side_sequences.h"

#include "level/model/gameLevels/enter_resources.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/view/gameLevels/sequence_images.h"
#include "services/model/settings/typed_settings.h"

namespace model::gameLevels {

// ---- Of an event.

LevelsSequence::LevelsSequence(Inject in, Ref<ObservableValue<int>> index,
                               Ref<LevelsSequenceAsset> asset, Ref<IGameLevelsScreen> screen,
                               Ref<settings::ISettingsIO> settings)
    : LevelsSequenceFromAsset(in, std::move(asset),
                              make<settings::SettingsWithPrefix>(settings, "res.")),
      index_(std::move(index)),
      screen_(std::move(screen)),
      settings_(std::move(settings)) {}

std::string LevelsSequence::id() const {
    return asset_->name();
}

// Counts every level of the file, enabled or not, unlike the main sequence.
int LevelsSequence::maxLevelIndex() const {
    return static_cast<int>(asset_->levelsList().size());
}

// The index is stored without a range check, so the caller answers for its value.
bool LevelsSequence::updateIndex(int index) {
    index_->setValue(index);
    return true;
}

Ref<profile::ICredit> LevelsSequence::takeResourceCredit() {
    const Ref<profile::ICredit> credit = reserve(1);
    if (!credit->success()) return make<profile::NoCredit>();
    tryAtStake_ = true;
    return make<profile::CreditFromFunction>(credit->amount(),
                                             [self = Ref(this), credit](bool charged) {
                                                 // The flag is cleared on both outcomes, which also
                                                 // ends the warning on leaving. The charge must be
                                                 // applied before the tries are counted: if it took
                                                 // the last one at level 3, the player is back at
                                                 // level 1.
                                                 self->tryAtStake_ = false;
                                                 if (!charged) return credit->release();
                                                 credit->apply();
                                                 self->beginAgainWithoutTries();
                                             });
}

void LevelsSequence::beginAgainWithoutTries() {
    if (tries() == 0) index_->setValue(1);
}

void LevelsSequence::navigateToRootScreen() {
    screen_->display(this, asset_, make<settings::SettingsWithPrefix>(settings_, "screen."));
}

Ref<displayImage::IImage> LevelsSequence::gameEnterWindowBanner() {
    constexpr int displayLimit = 7;
    return make<view::gameLevels::LevelsSequenceProgressImage>(injector_, this, displayLimit);
}

Ref<displayImage::IImage> LevelsSequence::getLeaveLevelPopupAlert(const ILevelId&) {
    // Without a reserved try, or once the event is over, leaving calls for no warning.
    if (!tryAtStake_ || over()->triggerValue()) return nullptr;
    return view::gameLevels::AlertImage::ofTries(injector_, tries());
}

// ---- Of a list.

LevelsSequenceFromLevelsList::LevelsSequenceFromLevelsList(std::string name,
                                                           std::vector<Ref<ILevelId>> levels)
    : name_(std::move(name)), levels_(std::move(levels)), resource_(make<EndlessResource>()) {}

// Indexes begin at 1: of three levels, 3 gives levels_[2], while 0 and 4 give null.
Ref<ILevelId> LevelsSequenceFromLevelsList::levelFromIndex(int index) {
    if (index < 1 || index > std::ssize(levels_)) return nullptr;
    return levels_[static_cast<size_t>(index - 1)];
}

Ref<profile::ICredit> LevelsSequenceFromLevelsList::takeResourceCredit() {
    return make<profile::NoCredit>();
}

}  // namespace model::gameLevels
