/*
 * Carries values from a source property to its destinations. A matching change, a timer tick or a
 * new source leads to `push`, which reads the property afresh, runs it through the converters in
 * order and hands the result to each destination. An expression over several objects takes the
 * same path, because it is wrapped as an object with a "value" property.
 */
#include "utils/binding/binding_group.h"

#include "platform/core/error.h"

namespace utils {
namespace {

/// The result of a function over some objects as a property "value".
class BindingExpression final : public ObservableObject {
public:
    BindingExpression(std::vector<Ref<INotifyPropertyChanged>> sources,
                      std::function<Value()> expression)
        : sources_(std::move(sources)), expression_(std::move(expression)) {}

    void init() override {
        for (const Ref<INotifyPropertyChanged>& each : sources_) {
            each->propertyChangedSignal().add(this, [this] { evaluate(); });
        }
        evaluate();
    }

    const Value& value() const { return value_; }

    const PropertyTable* properties() const override {
        static const PropertyTable table = PropertyTable().add<&BindingExpression::value>("value");
        return &table;
    }

private:
    void evaluate() {
        const Value value = expression_();
        if (value == value_) return;
        // Stored before the announcement, because `push` reads the property back instead of taking
        // the announced value.
        value_ = value;
        notify("value", value);
    }

    std::vector<Ref<INotifyPropertyChanged>> sources_;
    std::function<Value()> expression_;
    Value value_;
};

}  // namespace

void ConnectedValue::throwNull() {
    throw Error("Object can be null");
}

ConnectedValue& ConnectedValue::connect(Object* destination, std::string property) {
    return connect([destination = Weak<Object>(mustExist(destination)),
                    property = std::move(property)](const Value& value) {
        if (destination) destination->setProperty(property, value);
    });
}

ConnectedValue& ConnectedValue::to(const Ref<INotifyPropertyChanged>& source,
                                   std::string property) {
    mustExist(source.get());
    // Leaves the old source first; otherwise its slot would be overwritten, and with it the means
    // to unsubscribe.
    disconnect();
    source_ = source;
    property_ = std::move(property);
    slot_ = source->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view name, const Value&) {
            if (name.empty() || name == property_) push();
        });
    // The first write happens inside this call, so a converter or destination added after `to`
    // takes part only from the next push on.
    push();
    return *this;
}

ConnectedValue& ConnectedValue::toExpressionOver(std::vector<Ref<INotifyPropertyChanged>> sources,
                                                 std::function<Value()> expression) {
    return to(make<BindingExpression>(std::move(sources), std::move(expression)));
}

ConnectedValue& ConnectedValue::autoUpdate(double periodMs) {
    if (refresh_) {
        // A second call changes the running timer, so a binding never has two of them.
        refresh_->setPeriod(periodMs);
    } else {
        refresh_ = Timers::every(this, periodMs, [this] { push(); });
    }
    return *this;
}

void ConnectedValue::push() {
    if (!source_) return;
    const Turn turn;
    Value value = source_->getProperty(property_);
    for (const auto& convert : converters_) value = convert(value);
    // A destination may release the binding.
    for (size_t i = 0; i < destinations_.size(); ++i) destinations_[i](value);
}

void ConnectedValue::disconnect() {
    // `source_` is cleared first, so a second call finds nothing to remove and a push that comes
    // in between does nothing.
    const auto source = std::exchange(source_, nullptr);
    if (source) source->propertyChangedSignal().remove(slot_);
}

void ConnectedValue::release() {
    forget(destinations_);
    forget(converters_);
    if (refresh_) refresh_->release();
    refresh_ = nullptr;
    disconnect();
}

void BindingGroup::release() {
    while (!values_.empty()) {
        // Taken off the list before its release, so a binding made meanwhile is appended and ended
        // by this loop, too.
        const Ref<ConnectedValue> last = std::move(values_.back());
        values_.pop_back();
        last->release();
    }
}

}  // namespace utils
