#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/core/signal.h"
#include "rewards/model/drop/drop_source_info.h"
#include "services/model/settings/settings_io.h"

namespace model::drop {

/// The occasion of a drop: a bush that was shaken, a chest, a purchase.
class IDropRequestGroup : public virtual Object {
public:
    virtual std::string dropGroupName() const = 0;
};

/// One candidate of a roll.
class IDropSource : public virtual Object {
public:
    /// The key of its state among the player's variables. Without one its state starts empty at
    /// each roll.
    virtual std::string name() const = 0;
    /// It drops whatever its chance, and pushes out the rest of its group.
    virtual bool forced() const = 0;
    /// Of one group only the rarest that passes drops. Empty: in none.
    virtual std::string group() const = 0;

    virtual double calcChance(const settings::ISettingsO& state) const = 0;
    /// Each roll ends in one of the two.
    virtual void onSuccess(settings::ISettingsIO& state) = 0;
    virtual void onFault(settings::ISettingsIO& state) = 0;

    /// What it gives when it drops.
    virtual DropInfos info() = 0;
};
using DropSources = std::vector<Ref<IDropSource>>;

/// A fixed chance of one reward, which is made only if it drops.
class DropSource final : public IDropSource {
public:
    using Producer = std::function<Ref<IDropSourceInfo>()>;

    DropSource(bool forced, double chance, Producer producer, std::string group = {})
        : forced_(forced),
          chance_(chance),
          producer_(std::move(producer)),
          group_(std::move(group)) {}

    std::string name() const override { return {}; }
    bool forced() const override { return forced_; }
    std::string group() const override { return group_; }
    double calcChance(const settings::ISettingsO&) const override { return chance_; }
    void onSuccess(settings::ISettingsIO&) override {}
    void onFault(settings::ISettingsIO&) override {}
    DropInfos info() override {
        if (producer_) info_ = std::exchange(producer_, nullptr)();
        return {info_};
    }

private:
    const bool forced_;
    const double chance_;
    Producer producer_;
    const std::string group_;
    Ref<IDropSourceInfo> info_;
};

/// Asks the modules what could drop on an occasion. They answer during the dispatch.
class Request final : public virtual Object {
public:
    explicit Request(Ref<IDropRequestGroup> group) : group_(std::move(group)) {}

    /// May be null.
    const Ref<IDropRequestGroup>& group() const { return group_; }
    void registerDrop(Ref<IDropSource> source) { sources_.push_back(std::move(source)); }
    const DropSources& sources() const { return sources_; }

private:
    const Ref<IDropRequestGroup> group_;
    DropSources sources_;
};
using IDropRequest = Request;
class NtfRequestDrop final : public Notice<IDropRequest&> {};

}  // namespace model::drop
