#pragma once

#include <functional>
#include <string>
#include <utility>

#include "platform/core/context.h"
#include "utils/workflow/suspended.h"

namespace utils {

// Mappings that last for a while. Each is made at once and taken back when its handle is released:
// a weekly event brings its services, mediators and commands along while it runs.

template <class View, class Made>
Ref<ISuspended> suspendedMediatorMap(MediatorMap& mediators) {
    mediators.map<View, Made>();
    return make<SuspendedWithCallback>([map = Weak<MediatorMap>(&mediators)] {
        if (map) map->unmap<View, Made>();
    });
}

template <class Sent, class Made>
Ref<ISuspended> suspendedCommandMap(CommandMap& commands) {
    commands.map<Sent, Made>();
    return make<SuspendedWithCallback>([map = Weak<CommandMap>(&commands)] {
        if (map) map->unmap<Sent, Made>();
    });
}

template <class T>
Ref<ISuspended> unmapOnRelease(Injector& injector, const std::string& name) {
    return make<SuspendedWithCallback>([injector = Weak<Injector>(&injector), name] {
        if (injector) injector->unmap<T>(name);
    });
}

template <class T, class Made = T>
Ref<ISuspended> suspendedSingletonMap(Injector& injector, const std::string& name = {}) {
    injector.map<T>(name).template toSingleton<Made>();
    return unmapOnRelease<T>(injector, name);
}

template <class T, class Mapped>
Ref<ISuspended> suspendedValueMap(Injector& injector, Mapped value, const std::string& name = {}) {
    injector.map<T>(name).toValue(std::move(value));
    return unmapOnRelease<T>(injector, name);
}

/// Calls `handler` once, as soon as there is a mapping: at once if there is one.
void handleType(Object* owner, Injector& injector, Class type, std::function<void()> handler,
                const std::string& name = {});

}  // namespace utils
