#pragma once

#include <string>

#include "platform/controls/clip_binding.h"
#include "platform/controls/layout_builder.h"
#include "platform/core/injector.h"

/// The base of the classes that the layout compiler makes, one for each layout. They know their
/// controls by type:
///
///     const auto window = ui::gdpr_window::create(injector);
///     window->accept()->clicked.add(this, [this] { accept(); });
class CompiledLayout : public ClipBinding {
public:
    using ClipBinding::ClipBinding;

    /// Builds a layout `T`. Its texts are those of `textRoot`.
    template <class T>
    static Ref<T> build(LayoutBuilder& builder, const std::string& textRoot) {
        return make<T>(builder.build(*builder.description(T::NAME), textRoot));
    }

protected:
    /// One of the controls, which the layout has: anything else is an error that names both.
    template <class T>
    Ref<T> control(const char* name) const {
        T* found = dynamic_cast<T*>(clip()->findByName(name));
        if (!found) throw Error(toString() + " has no " + name + " of the expected kind");
        return Ref<T>(found);
    }
};
