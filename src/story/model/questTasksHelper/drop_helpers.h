#pragma once

#include <string>

#include "rewards/model/dropBush/bush.h"
#include "screens/model/displayImage/image.h"
#include "story/model/questTasksHelper/quest_task_helper.h"

namespace model::questTasksHelper {

/// Takes the player to one of his bushes, wherever it stands, and points at it.
class BushHelper : public IQuestTaskHelper {
public:
    /// An empty name is any bush: one that is ready, and close by if there is.
    BushHelper(Inject in, std::string bush) : injector_(in.injector()), name_(std::move(bush)) {}

    bool available() const final { return find() != nullptr; }
    void execute() final;

protected:
    /// The bush of that name, or null when it is of no use.
    virtual Ref<dropBush::IBush> usable(const std::string& name) const;

    Injector& injector_;

private:
    Ref<dropBush::IBush> find() const;

    const std::string name_;
};

/// Points at a bush of the friend whom the player visits, if one is ready. The wait for a friend's
/// bush can't be bought off, as it can at home.
class FriendBushHelper final : public BushHelper {
public:
    using BushHelper::BushHelper;

protected:
    Ref<dropBush::IBush> usable(const std::string& name) const override;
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
