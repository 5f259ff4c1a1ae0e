/*
 * Connects the methods of an object to the controls of a clip by name. The tree is walked once, at
 * the first request, and objects whose names start with `#` are indexed along with their signals.
 * `bind()` looks handlers up in that index and notes the owner of each connection, by which
 * `unbind()` later finds it.
 */
#include "platform/controls/clip_binding.h"

#include "platform/core/error.h"

void ClipBinding::dispose() {
    clip_->dispose();
    elements_.clear();
    signals_.clear();
}

void ClipBinding::read() {
    // The flag is set before the walk, and objects added to the clip after it are not found.
    if (std::exchange(read_, true)) return;
    read(*clip_);
}

void ClipBinding::read(DisplayObject& object) {
    const std::string& name = object.name();
    // The first object with a name wins. A later namesake is not indexed, but its children are
    // still read.
    if (name.starts_with('#') && elements_.emplace(name, &object).second) {
        const auto* source = dynamic_cast<const ISignalSource*>(&object);
        if (source && source->signals()) {
            for (const SignalTable::Entry& each : source->signals()->all()) {
                // Signal `clicked` of `#play` is stored as `#play_clicked`, which a handler named
                // `play_clicked` finds.
                signals_[name + "_" + std::string(each.name)] = {&object, &each};
            }
        }
    }
    if (const auto* container = dynamic_cast<const Container*>(&object)) {
        for (const Ref<DisplayObject>& each : container->children()) read(*each);
    }
}

DisplayObject* ClipBinding::getElement(std::string_view name) {
    read();
    const auto found = elements_.find(name);
    return found == elements_.end() ? nullptr : found->second.get();
}

std::vector<DisplayObject*> ClipBinding::elements() {
    read();
    std::vector<DisplayObject*> result;
    for (const auto& [name, element] : elements_) result.push_back(element.get());
    return result;
}

void ClipBinding::bind(Object* target, const std::vector<Handler>& handlers) {
    read();
    for (const Handler& each : handlers) {
        const auto found = signals_.find("#" + std::string(each.name));
        if (found != signals_.end()) {
            const auto& [control, signal] = found->second;
            bound_.emplace_back(target, signal->listen(*control, target, each.call));
        } else if (!each.optional) {
            throw Error("Can't bind method " + std::string(each.name) + " of class " +
                        target->classInfo()->qualifiedName() + " to signal");
        }
    }
}

void ClipBinding::unbind(const Object* target) {
    std::erase_if(bound_, [target](auto& each) {
        auto& [owner, slot] = each;
        // Connections whose owner no longer exists are removed along the way.
        if (owner && owner.get() != target) return false;
        slot.remove();
        return true;
    });
}
