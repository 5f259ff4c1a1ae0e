#pragma once

#include <string>

#include "platform/core/object.h"
#include "utils/package.h"

namespace model::rewards {
class IDisplayRewards;
}

namespace model::gameLevels {

/// How a level is set up for this player. What a level doesn't say is as it stands here.
class ILevelInfo : public virtual Object {
public:
    virtual bool enabled() const { return true; }
    virtual bool displayHard() const { return false; }
    /// Whether the analytics get an event when the level ends.
    virtual bool amplitudeSendEvent() const { return false; }
    /// What winning it brings once, besides coins. Null for nothing.
    virtual Ref<rewards::IDisplayRewards> displayRewards() const { return {}; }

    // ---- The rank: the higher it is, the kinder are the items that fall in.

    /// The rank for a level that the player meets for the first time.
    virtual int calcInitialRank(int previousRank) const { return previousRank; }
    /// Multiplies the number of attempts after which a rank rises.
    virtual int attemptsMult(int /*rank*/) const { return 1; }
    /// What spending a bonus adds, and up to which rank.
    virtual int powerupRankBonus() const { return 0; }
    virtual int maxPowerupRankBonus() const { return 3; }
};

/// The set-up of a level outside of any sequence.
class JustLevelInfo final : public ILevelInfo {};

/// Which level it is. Two ids with the same sequence and index mean the same one.
class ILevelId : public virtual Object {
public:
    virtual std::string sequenceId() const = 0;
    /// From 1.
    virtual int index() const = 0;
    /// "level_0007"
    std::string id() const;

    /// The folder of its file.
    virtual std::string fileFullPath() const = 0;
    std::string fileName() const { return id() + ".xml"; }
    std::string fileFullName() const { return fileFullPath() + "/" + fileName(); }

    /// Null at the ends.
    virtual Ref<ILevelId> getNextLevel() const = 0;
    virtual Ref<ILevelId> getPrevLevel() const = 0;
    virtual const ILevelInfo& levelInfo() const = 0;

    std::string toString() const override { return "[LevelId=" + id() + "]"; }
};

/// A level of the main sequence by its number alone, wherever its file lies.
class LevelId final : public ILevelId {
public:
    explicit LevelId(int index, std::string folder = ".")
        : index_(index), folder_(std::move(folder)) {}

    std::string sequenceId() const override { return "main"; }
    int index() const override { return index_; }
    std::string fileFullPath() const override { return folder_; }
    void setFileFullPath(std::string folder) { folder_ = std::move(folder); }

    Ref<ILevelId> getNextLevel() const override { return make<LevelId>(index_ + 1, folder_); }
    Ref<ILevelId> getPrevLevel() const override {
        return index_ > 1 ? make<LevelId>(index_ - 1, folder_) : nullptr;
    }
    const ILevelInfo& levelInfo() const override { return *info_; }

private:
    int index_;
    std::string folder_;
    Ref<ILevelInfo> info_ = make<JustLevelInfo>();
};

}  // namespace model::gameLevels
