#pragma once

#include <string>
#include <utility>
#include <vector>

#include "utils/binding/notify_property_changed.h"

namespace utils {

/// Announces the changes of one object as changes of another one that has properties of the same
/// names: what is bound to a wrapper follows the thing that it wraps. A change without a name isn't
/// passed on.
class NotifyPropertyBridge : public virtual ISuspended {
public:
    /// The bridge keeps the source alive, but not the target, which is mostly its owner.
    NotifyPropertyBridge(Ref<INotifyPropertyChanged> source, INotifyPropertyChanged* target)
        : source_(std::move(source)), target_(target) {}
    void init() override;

    void release() override;

private:
    Ref<INotifyPropertyChanged> source_;
    Weak<INotifyPropertyChanged> target_;
    Slot slot_;
};

/// Keeps properties of two objects equal, whichever of them changes; the master's values win at the
/// beginning. It keeps neither of them alive.
class DirectedNotifyPropertyBridge : public virtual ISuspended {
public:
    /// `slaveProperties` names the properties on the slave, in the same order, where they are
    /// called differently there.
    DirectedNotifyPropertyBridge(INotifyPropertyChanged* master, INotifyPropertyChanged* slave,
                                 std::vector<std::string> properties,
                                 std::vector<std::string> slaveProperties = {});
    void init() override;

    void release() override;

private:
    struct Side {
        Weak<INotifyPropertyChanged> object;
        std::vector<std::string> properties;
        Slot slot;
    };

    void follow(Side& from, Side& to);

    Side master_;
    Side slave_;
};

/// One property of several objects, folded into a "value": the sum of two counters, the number of
/// slots in use.
class NotifyPropertyReduce final : public ObservableObject {
public:
    using Reduce = std::function<Value(const Value& soFar, const Value& next)>;

    NotifyPropertyReduce(std::string property, Reduce reduce)
        : property_(std::move(property)), reduce_(std::move(reduce)) {}

    /// Connecting an object twice is an error, and so is disconnecting one that isn't connected.
    void connect(const Ref<INotifyPropertyChanged>& item);
    void disconnect(const Ref<INotifyPropertyChanged>& item);
    /// Forgets all objects and keeps the last value.
    void clear();

    /// Undefined without objects; that of a single one is its own.
    const Value& value() const { return value_; }

    const PropertyTable* properties() const override;

private:
    struct Item {
        Ref<INotifyPropertyChanged> object;
        Value value;
        Slot slot;
    };

    std::vector<Item>::iterator find(const INotifyPropertyChanged* object);
    void itemChanged(const INotifyPropertyChanged* object, const Value& value);
    void update();

    std::string property_;
    Reduce reduce_;
    std::vector<Item> items_;
    Value value_;
};

}  // namespace utils
