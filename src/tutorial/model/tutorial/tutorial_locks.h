#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "screens/model/tutorial/tutorial_view.h"
#include "utils/text/format.h"

// With what steps point at things. Each locks all that it doesn't mark.

namespace model::inventory {
class InventoryItemAsset;
}

namespace model::tutorial {

/// What the locks below have in common. The pointer can be replaced in the same expression:
///
///     step->setTarget(TypeAndNameLock::of<Button>("#play")->withDisplayLock(hand))
class MarkingLock : public ITutorialLock {
public:
    explicit MarkingLock(Ref<IPointInRect> position = nullptr) : position_(std::move(position)) {}

    LockStatus* test(const Object& view) const final {
        return marks(view) ? LockStatus::MARK : LockStatus::LOCK;
    }
    Ref<IPointInRect> position() const final { return position_; }
    Ref<ITutorialDisplayLock> displayLock() const final { return displayLock_; }
    Ref<MarkingLock> withDisplayLock(Ref<ITutorialDisplayLock> displayLock) {
        displayLock_ = std::move(displayLock);
        return this;
    }

protected:
    virtual bool marks(const Object& view) const = 0;

private:
    const Ref<IPointInRect> position_;
    Ref<ITutorialDisplayLock> displayLock_;
};

/// Marks every object of a class or interface that passes the filter.
class TypeLock : public MarkingLock {
public:
    using Filter = std::function<bool(const Object& view)>;

    TypeLock(Class type, Filter filter, Ref<IPointInRect> position = nullptr)
        : MarkingLock(std::move(position)), type_(type), filter_(std::move(filter)) {}

    template <class T>
    static Ref<TypeLock> of(Ref<IPointInRect> position = nullptr) {
        return make<TypeLock>(
            classOf<T>(),
            [](const Object& view) { return dynamic_cast<const T*>(&view) != nullptr; },
            std::move(position));
    }

    std::string toString() const override { return format("[object TypeLock: %s]", type_); }

protected:
    bool marks(const Object& view) const final { return filter_(view); }

    const Class type_;

private:
    const Filter filter_;
};

/// Marks the views of one name, among those of a class or interface.
class TypeAndNameLock final : public TypeLock {
public:
    TypeAndNameLock(Class type, Filter filter, std::string name, Ref<IPointInRect> position)
        : TypeLock(type, std::move(filter), std::move(position)), name_(std::move(name)) {}

    template <class T>
    static Ref<TypeAndNameLock> of(const std::string& name, Ref<IPointInRect> position = nullptr) {
        return make<TypeAndNameLock>(
            classOf<T>(),
            [name](const Object& view) {
                const auto* found = dynamic_cast<const T*>(&view);
                return found && found->name() == name;
            },
            name, std::move(position));
    }

    std::string toString() const override {
        return format("[object TypeLock: %s|%s]", type_, name_);
    }

private:
    const std::string name_;
};

/// Marks the cards in the store, or in a list of offers, that show one of these.
class OfferItemLock final : public MarkingLock {
public:
    explicit OfferItemLock(std::vector<Ref<Object>> items) : items_(std::move(items)) {}

protected:
    /// The card asks with its item, the button on it with itself.
    bool marks(const Object& asking) const override;

private:
    const std::vector<Ref<Object>> items_;
};

/// Marks the goals of a level.
class GameTaskLock final : public MarkingLock {
public:
    GameTaskLock();
    bool awaitsTouch() const override { return false; }

protected:
    bool marks(const Object& view) const override;
};

/// Marks the counter of a level's moves.
class GameStepsLock final : public MarkingLock {
public:
    GameStepsLock();
    bool awaitsTouch() const override { return false; }

protected:
    bool marks(const Object& view) const override;
};

/// Marks the slot of a booster in the window before a level.
class PowerupButtonLock final : public MarkingLock {
public:
    explicit PowerupButtonLock(Ref<const inventory::InventoryItemAsset> item);
    /// The dialog that explains it goes on by touches anywhere.
    bool awaitsTouch() const override { return false; }

protected:
    bool marks(const Object& view) const override;

private:
    const Ref<const inventory::InventoryItemAsset> item_;
};

/// Marks the sofa of the place that the player is in, for a look at where the pet sleeps.
class SofaLock final : public MarkingLock {
public:
    bool awaitsTouch() const override { return false; }

protected:
    bool marks(const Object& view) const override {
        const auto* found = dynamic_cast<const ITutorialView*>(&view);
        return found && found->name() == "#sofa";
    }
};

/// Locks everything while something is shown, or while the player has only the board.
class LockAll final : public ITutorialLock {
public:
    LockStatus* test(const Object&) const override { return LockStatus::LOCK; }
    bool awaitsTouch() const override { return false; }
};
using EverythingLock = LockAll;

/// Draws nothing: what is marked just works.
class NoDisplayLock final : public ITutorialDisplayLock {
public:
    Ref<ISuspended> reqeust(DisplayObject&, const Ref<IPointInRect>&) override {
        return NoSuspended::INSTANCE;
    }
};

}  // namespace model::tutorial
