/*
 * Dispatches the target's own current value for each name in the source's property table that the
 * target has, too; without a table nothing is sent.
 */
#include "utils/binding/notify_property_changed.h"

namespace utils {

void notifyPropertyUpdateAll(const Object& source, INotifyPropertyChanged& target) {
    if (!source.properties()) return;
    for (const Property& each : source.properties()->all()) {
        if (!target.hasProperty(each.name)) continue;
        target.propertyChangedSignal().dispatch(target, each.name, target.getProperty(each.name));
    }
}

}  // namespace utils
