#pragma once

#include <string>

#include "rewards/model/dropBush/bush.h"
#include "screens/model/displayImage/image.h"
#include "story/model/questTasksHelper/quest_task_helper.h"

namespace model::questTasksHelper {

/// Takes the player to a bush, wherever it stands, and points at it.
class BushHelper final : public IQuestTaskHelper {
public:
    /// An empty name is any bush, one close by if there is.
    BushHelper(Inject in, std::string bush) : injector_(in.injector()), name_(std::move(bush)) {}

    bool available() const override { return find() != nullptr; }
    void execute() override;

private:
    Ref<dropBush::IBush> find() const;

    Injector& injector_;
    const std::string name_;
};

/// Lets the player open a chest, or shows him where chests come from.
class ChestHelper final : public IQuestTaskHelper {
public:
    ChestHelper(Inject in, bool golden, Ref<displayImage::IImage> picture)
        : injector_(in.injector()), golden_(golden), picture_(std::move(picture)) {}

    bool available() const override { return true; }
    void execute() override;

private:
    Injector& injector_;
    const bool golden_;
    const Ref<displayImage::IImage> picture_;
};

}  // namespace model::questTasksHelper
