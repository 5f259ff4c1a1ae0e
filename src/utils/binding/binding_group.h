#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "platform/core/time.h"
#include "utils/binding/value_function.h"
#include "utils/trigger/trigger_value.h"

namespace utils {

/// One binding of a `BindingGroup`. It keeps its source alive, but not the objects that it writes
/// to.
class ConnectedValue final : public ISuspended {
public:
    /// One more destination, served after those before it: a property by name, a setter of an
    /// object, or a function.
    ConnectedValue& connect(Object* destination, std::string property);
    template <class T, class Base, class Result, class Argument>
    ConnectedValue& connect(T* destination, Result (Base::*setter)(Argument)) {
        return connect([destination = Weak<T>(mustExist(destination)), setter](Argument value) {
            if (destination) (destination.get()->*setter)(value);
        });
    }
    template <class Function>
    ConnectedValue& connect(Function destination) {
        destinations_.push_back(functionOfValue(std::move(destination)));
        return *this;
    }

    /// Passes the value through a function on its way; several work in the order in which they are
    /// added.
    template <class Converter>
    ConnectedValue& withConverter(Converter converter) {
        converters_.push_back(functionOfValue<Value>(std::move(converter)));
        return *this;
    }

    /// Writes the property now and whenever the source announces it, changed or not.
    ConnectedValue& to(const Ref<INotifyPropertyChanged>& source, std::string property = "value");
    ConnectedValue& toTrigger(const Ref<ITrigger>& trigger) {
        return to(make<TriggerValue>(trigger)->weaky());
    }
    /// Writes what a function says about some objects, now and when a change of any of them changes
    /// that:
    ///
    ///     .toExpression([](Item& item, Shop& shop) { return shop.sells(item); }, item, shop)
    template <class Expression, class... Sources>
    ConnectedValue& toExpression(Expression expression, const Ref<Sources>&... sources) {
        return toExpressionOver({sources...}, [=] { return Value(expression(*sources...)); });
    }

    /// Also writes the property every `periodMs`, for what changes with the time.
    ConnectedValue& autoUpdate(double periodMs);

    void release() override;

private:
    template <class T>
    static T* mustExist(T* object) {
        if (!object) throwNull();
        return object;
    }
    [[noreturn]] static void throwNull();

    ConnectedValue& toExpressionOver(std::vector<Ref<INotifyPropertyChanged>> sources,
                                     std::function<Value()> expression);
    void disconnect();
    void push();

    std::vector<std::function<void(const Value&)>> destinations_;
    std::vector<std::function<Value(const Value&)>> converters_;
    Ref<INotifyPropertyChanged> source_;
    std::string property_;
    Slot slot_;
    Ref<Timer> refresh_;
};

using IConnectedValue = ConnectedValue;
using IBindingOptions = ConnectedValue;

/// The bindings of one owner (a mediator, a card, a window): views that follow models.
///
///     BindingGroup* const bindings_ = hold(make<BindingGroup>());
///     …
///     bindings_->connect(amount, &Label::setText).withConverter(Format("x%d")).to(item, "amount");
///     bindings_->connect([this](bool open) { show(open); }).toTrigger(isOpen);
class BindingGroup final : public ISuspended {
public:
    /// Begins a binding with its first destination.
    template <class... Destination>
    ConnectedValue& connect(Destination&&... destination) {
        values_.push_back(make<ConnectedValue>());
        return values_.back()->connect(std::forward<Destination>(destination)...);
    }

    /// Ends all bindings, the last one first. New ones can be made afterwards.
    void release() override;

private:
    std::vector<Ref<ConnectedValue>> values_;
};

}  // namespace utils
