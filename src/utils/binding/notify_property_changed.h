#pragma once

#include <string_view>

#include "platform/core/properties.h"
#include "platform/core/signal.h"
#include "utils/subscribe/weaky_signal.h"

namespace utils {

class INotifyPropertyChanged;

/// Sends (source, property, new value) after the new value was stored. An empty property name means
/// that any property may have changed. That the value differs from the one before is likely, not
/// promised.
using NotifyPropertyChangedSignal = Signal<INotifyPropertyChanged&, std::string_view, const Value&>;

/// The same for objects that look at their own sources only while somebody looks at them.
using ViewedNotifyPropertyChangedSignal =
    ViewedSignalOf<INotifyPropertyChanged&, std::string_view, const Value&>;

/// An object that tells of each change of its properties, under the names by which they are read.
class INotifyPropertyChanged : public virtual Object {
public:
    virtual NotifyPropertyChangedSignal& propertyChangedSignal() = 0;
};

/// The usual way to be an `INotifyPropertyChanged`: store, then `notify`.
///
///     void setAmount(int amount) {
///         if (amount == amount_) return;
///         amount_ = amount;
///         notify("amount", amount);
///     }
class ObservableObject : public virtual INotifyPropertyChanged {
public:
    NotifyPropertyChangedSignal& propertyChangedSignal() override { return propertyChanged_; }

protected:
    void notify(std::string_view property, const Value& value) {
        propertyChanged_.dispatch(*this, property, value);
    }
    /// Any property may have changed.
    void notifyAll() { notify({}, nullptr); }

private:
    NotifyPropertyChangedSignal propertyChanged_;
};

/// Announces again each property of `target` that `source` has, too. For objects that put a new
/// source behind themselves.
void notifyPropertyUpdateAll(const Object& source, INotifyPropertyChanged& target);

}  // namespace utils
