/*
 * Runs a handler once a type is mapped under a name, now or when the injector tells of it.
 */
#include "utils/context/suspended_map.h"

#include <memory>

namespace utils {

void handleType(Object* owner, Injector& injector, Class type, std::function<void()> handler,
                const std::string& name) {
    if (injector.has(type, name)) {
        handler();
        return;
    }
    // Shared, as the listener must remove its own slot, which is known only after add() returns.
    const auto slot = std::make_shared<Slot>();
    *slot = injector.mapped.add(
        owner, [type, name, handler, slot](Class mapped, const std::string& mappedName) {
            if (mapped != type || mappedName != name) return;
            // Removed first, so mappings made by the handler don't call it again.
            slot->remove();
            handler();
        });
}

}  // namespace utils
