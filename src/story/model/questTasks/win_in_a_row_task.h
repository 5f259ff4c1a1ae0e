#pragma once

#include "story/model/questTasks/task_of.h"

namespace model::questTasks {

/// Win levels one after another. A level that is lost after a move starts the count again, and so
/// does one in the middle of which the game was ended.
class WinInARowTask final : public TaskOf<> {
public:
    using TaskOf::TaskOf;

    Ref<text::ITextItem> taskText() const override;

private:
    void initListening(Object* listener) override;
    void destroyListening() override { forgetLevel(); }
    Helper createHelper() override;

    void followLevel();
    void levelEnded(bool won);
    void forgetLevel();
    /// Reminds a player who may be about to give up of what is at stake.
    void warnOfLoss();

    /// Owns what listens to the level that is being played.
    Ref<Object> level_;
};

}  // namespace model::questTasks
