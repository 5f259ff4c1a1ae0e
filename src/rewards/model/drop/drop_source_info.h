#pragma once

#include <functional>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "screens/model/displayImage/image.h"
#include "services/model/journal/event_context.h"

namespace model::inventory {
class InventoryItemAsset;
}
namespace model::profile {
class Coins;
using ICoins = Coins;
}  // namespace model::profile

namespace model::drop {

using displayImage::IImage;
using EventContext = Ref<journal::IEventContext>;

/// A reward in words that outlast the game: 3 of the "item" named "powerup_bomb".
struct DropClaim {
    /// The name under which the container has the `IDropClaimPayer` for it.
    std::string kind;
    std::string name;
    int amount = 1;
};

/// Pays the claims of one kind that an earlier run of the game left open.
class IDropClaimPayer : public virtual Object {
public:
    virtual void pay(const DropClaim& claim, const EventContext& context) = 0;
};

/// One thing that was won: how it looks, where it flies to, and how it is paid.
class IDropSourceInfo : public virtual Object {
public:
    virtual Ref<IImage> image() const = 0;
    virtual std::string dropName() const = 0;
    /// Whether the drop window shows it.
    virtual bool importan() const { return true; }
    /// The fly-away group: "inventory", "common_coins".
    virtual std::string dropTarget() const = 0;
    /// The lower, the earlier it is shown.
    virtual int priority() const { return 0; }

    virtual void apply(const EventContext& context) = 0;
    /// What `apply` gives. It is saved while the picture is on its way, so that not even a crash
    /// loses it. A reward without one is paid early when the game is minimised or closed.
    virtual std::optional<DropClaim> claim() const { return {}; }
};
using DropInfos = std::vector<Ref<IDropSourceInfo>>;

/// A reward that has a second picture over its own.
class IDropSourceInfoWithOverlay : public virtual IDropSourceInfo {
public:
    virtual std::string overlayImageSource() const = 0;
    virtual double overlayScale() const = 0;
};

/// A reward put together by hand. Without a function it is a picture that gives nothing.
class DropSourceInfo final : public IDropSourceInfo {
public:
    using Apply = std::function<void(const EventContext&)>;

    DropSourceInfo(Ref<IImage> image, std::string dropName, bool importan, std::string dropTarget,
                   Apply apply = {}, int priority = 0)
        : image_(std::move(image)),
          name_(std::move(dropName)),
          importan_(importan),
          target_(std::move(dropTarget)),
          apply_(std::move(apply)),
          priority_(priority) {}

    Ref<IImage> image() const override { return image_; }
    std::string dropName() const override { return name_; }
    bool importan() const override { return importan_; }
    std::string dropTarget() const override { return target_; }
    int priority() const override { return priority_; }
    void apply(const EventContext& context) override {
        if (apply_) apply_(context);
    }

    std::string toString() const override;

private:
    const Ref<IImage> image_;
    const std::string name_;
    const bool importan_;
    const std::string target_;
    const Apply apply_;
    const int priority_;
};

/// An amount of one currency.
class DropSourceInfoFromCurrency final : public IDropSourceInfo {
public:
    static constexpr const char* CLAIM = "coins";

    DropSourceInfoFromCurrency(Ref<profile::ICoins> coins, int amount)
        : coins_(std::move(coins)), amount_(amount) {}

    Ref<IImage> image() const override;
    std::string dropName() const override;
    std::string dropTarget() const override;
    void apply(const EventContext& context) override;
    std::optional<DropClaim> claim() const override { return {{CLAIM, dropName(), amount_}}; }

private:
    const Ref<profile::ICoins> coins_;
    const int amount_;
};

/// An amount of one inventory item.
class DropSourceInfoFromInventoryItem : public virtual IDropSourceInfo {
public:
    static constexpr const char* CLAIM = "item";
    using Item = Ref<inventory::InventoryItemAsset>;

    /// With a context of its own it is paid with that one, whatever the drop's is.
    explicit DropSourceInfoFromInventoryItem(Item item, int amount = 1, EventContext context = {})
        : item_(std::move(item)), amount_(amount), context_(std::move(context)) {}

    /// One of each.
    static DropInfos MAP(const std::vector<Item>& items) { return MAP_WITH_CONTEXT(items, {}); }
    static DropInfos MAP_WITH_CONTEXT(const std::vector<Item>& items, const EventContext& context);

    Ref<IImage> image() const override;
    std::string dropName() const override;
    std::string dropTarget() const override;
    void apply(const EventContext& context) override;
    std::optional<DropClaim> claim() const override { return {{CLAIM, dropName(), amount_}}; }

private:
    const Item item_;
    const int amount_;
    const EventContext context_;
};

}  // namespace model::drop
