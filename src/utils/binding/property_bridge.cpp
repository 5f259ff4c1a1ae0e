/*
 * Links properties of several objects by listening to their change signals. One class repeats a
 * source's announcements in the name of a target, one copies values both ways between two objects,
 * and one folds the same property of several objects into a single value. The listeners are added
 * in `init`, or in `connect` for the fold, and their slots are kept so that `release`,
 * `disconnect` or `clear` can remove them.
 */
#include "utils/binding/property_bridge.h"

#include <algorithm>

#include "platform/core/error.h"
#include "utils/text/format.h"

namespace utils {

void NotifyPropertyBridge::init() {
    slot_ = source_->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged&, std::string_view name, const Value& value) {
            if (name.empty() || !target_ || !target_->hasProperty(name)) return;
            // The value sent is the one that the source announced; the target's own getter isn't
            // asked.
            target_->propertyChangedSignal().dispatch(*target_, name, value);
        });
}

void NotifyPropertyBridge::release() {
    if (const auto source = std::exchange(source_, nullptr)) {
        source->propertyChangedSignal().remove(slot_);
    }
}

DirectedNotifyPropertyBridge::DirectedNotifyPropertyBridge(INotifyPropertyChanged* master,
                                                           INotifyPropertyChanged* slave,
                                                           std::vector<std::string> properties,
                                                           std::vector<std::string> slaveProperties)
    : master_{master, properties, {}},
      slave_{slave, slaveProperties.empty() ? properties : std::move(slaveProperties), {}} {}

void DirectedNotifyPropertyBridge::init() {
    // The values are copied before either side is followed, so these first writes don't come back
    // through the listeners.
    for (size_t i = 0; i < master_.properties.size(); ++i) {
        slave_.object->setProperty(slave_.properties[i],
                                   master_.object->getProperty(master_.properties[i]));
    }
    follow(master_, slave_);
    follow(slave_, master_);
}

void DirectedNotifyPropertyBridge::follow(Side& from, Side& to) {
    from.slot = from.object->propertyChangedSignal().add(
        this, [&from, &to](INotifyPropertyChanged& source, std::string_view name, const Value&) {
            // The position links the names: with {"a", "b"} and {"x", "y"}, a change of "y" is
            // found at 1 and writes "b". A name that isn't in the list is ignored.
            const auto found = std::ranges::find(from.properties, name);
            if (found == from.properties.end() || !to.object) return;
            const std::string& other =
                to.properties[static_cast<size_t>(found - from.properties.begin())];
            // The other side announces this write, too, and it comes back here: equal values end
            // that.
            const Value value = source.getProperty(name);
            if (!to.object->getProperty(other).looseEquals(value))
                to.object->setProperty(other, value);
        });
}

void DirectedNotifyPropertyBridge::release() {
    // Removal goes through the slots and not through the objects, which are held weakly and may be
    // gone already.
    master_.slot.remove();
    slave_.slot.remove();
}

void NotifyPropertyReduce::connect(const Ref<INotifyPropertyChanged>& item) {
    // Checked before subscribing, so a refused object gets no second listener.
    if (find(item.get()) != items_.end()) throw Error(format("%s already connected", item));
    const Slot slot = item->propertyChangedSignal().add(
        this, [this](INotifyPropertyChanged& source, std::string_view name, const Value& value) {
            if (name == property_) itemChanged(&source, value);
        });
    items_.push_back({item, item->getProperty(property_), slot});
    update();
}

void NotifyPropertyReduce::disconnect(const Ref<INotifyPropertyChanged>& item) {
    const auto found = find(item.get());
    if (found == items_.end()) throw Error(format("%s is not connected", item));
    found->slot.remove();
    items_.erase(found);
    update();
}

void NotifyPropertyReduce::clear() {
    while (!items_.empty()) {
        items_.back().slot.remove();
        items_.pop_back();
    }
}

std::vector<NotifyPropertyReduce::Item>::iterator NotifyPropertyReduce::find(
    const INotifyPropertyChanged* object) {
    return std::ranges::find_if(items_, [&](const Item& each) { return each.object == object; });
}

void NotifyPropertyReduce::itemChanged(const INotifyPropertyChanged* object, const Value& value) {
    const auto item = find(object);
    if (item == items_.end() || item->value.looseEquals(value)) return;
    // Only the changed object's stored value is replaced; `update` then folds the stored values
    // without asking the other objects.
    item->value = value;
    update();
}

void NotifyPropertyReduce::update() {
    // The first value starts the fold, so 2, 3 and 4 under a sum give 5, then 9, and a single
    // value never reaches `reduce_`. The order is that of connecting.
    Value result = items_.empty() ? Value() : items_[0].value;
    for (size_t i = 1; i < items_.size(); ++i) result = reduce_(result, items_[i].value);
    if (result.looseEquals(value_)) return;
    value_ = result;
    notify("value", result);
}

const PropertyTable* NotifyPropertyReduce::properties() const {
    static const PropertyTable table = PropertyTable().add<&NotifyPropertyReduce::value>("value");
    return &table;
}

}  // namespace utils
