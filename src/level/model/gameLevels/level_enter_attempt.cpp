/*
 * Checks the index first and then the resource, and on a shortage waits for one offer before
 * checking again.
 */
#include "level/model/gameLevels/level_enter_attempt.h"

#include "player/model/profile/game_results.h"

namespace model::gameLevels {

using profile::GameEnterError;

void LevelEnterAttempt::init() {
    if (level_->index() > sequence_->maxLevelIndex()) return error(GameEnterError::NO_MORE_LEVELS);
    const Ref<IAsyncResult> offer = sequence_->canSpendResource(*level_) ? nullptr : offerMore();
    if (!offer) return decide();
    // Success and failure of the offer both lead to decide, which asks the sequence afresh, so a
    // refused offer ends in HEALTH. The captured Ref keeps the attempt alive until then.
    offer->handle(this, [self = Ref(this)](const Value&, const Value&) { self->decide(); });
}

Ref<IAsyncResult> LevelEnterAttempt::offerMore() const {
    const Ref<ILevelEnterResource> resource = sequence_->resource();
    if (resource->canRestore(1, fromGameScreen_)) return resource->restore(1, fromGameScreen_);
    if (resource->canRestoreAll(fromGameScreen_)) return resource->restoreAll(fromGameScreen_);
    return nullptr;
}

void LevelEnterAttempt::decide() {
    if (sequence_->canSpendResource(*level_)) return complete(true);
    error(GameEnterError::HEALTH);
}

}  // namespace model::gameLevels
