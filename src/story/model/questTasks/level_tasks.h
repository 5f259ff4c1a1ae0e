#pragma once

#include "story/model/questTasks/task_of.h"

// Tasks that count levels.

namespace model::questTasks {

/// Win levels, of any sequence.
class WinMatch3Task final : public TaskOf<> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
};

/// Lose levels. Leaving one before the first move isn't losing it.
class FaultGameTask final : public TaskOf<> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
};

class ReachLevelAsset final : public QuestTaskAsset {
public:
    ReachLevelAsset(assets::IAssetsContainer& container, XmlElement& element)
        : QuestTaskAsset(container, element), level(getFirstInt("level")) {}

    const int level;
};

/// Get to a level of the main sequence. It is complete then, whatever its own rules say. Its text
/// is told the "level".
class ReachLevelTask final : public TaskOf<ReachLevelAsset> {
public:
    using TaskOf::TaskOf;

    int level() const { return record().level; }
    Ref<text::ITextItem> taskText() const override;
    const PropertyTable* properties() const override;

private:
    void initPermListening() override;
    Helper createHelper() override;
};

/// Get so many levels further than the player was when the task began.
class LevelUpTask final : public TaskOf<> {
public:
    using TaskOf::TaskOf;

    Ref<text::ITextItem> taskText() const override;

private:
    void initListening(Object* listener) override;
    void onCompleted() override;
    Helper createHelper() override;
};

}  // namespace model::questTasks
