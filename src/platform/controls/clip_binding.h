#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "platform/core/signal.h"
#include "platform/display/display_object.h"

/// The signals that a class of controls offers by name, with those of its base:
///
///     const SignalTable* signals() const override {
///         static const SignalTable table =
///             SignalTable(Base::signals()).add<&Tabs::indexChanged>("indexChanged");
///         return &table;
///     }
class SignalTable {
public:
    struct Entry {
        std::string_view name;
        Slot (*listen)(Object& control, Object* owner, std::function<void()> handler);
    };

    explicit SignalTable(const SignalTable* base = nullptr) {
        if (base) entries_ = base->entries_;
    }
    template <auto Member>
    SignalTable&& add(std::string_view name) && {
        entries_.push_back({name, &listen<Member>});
        return std::move(*this);
    }
    const std::vector<Entry>& all() const { return entries_; }

private:
    template <class>
    struct MemberOf;
    template <class T, class S>
    struct MemberOf<S T::*> {
        using Owner = T;
    };

    template <auto Member>
    static Slot listen(Object& control, Object* owner, std::function<void()> handler) {
        using T = typename MemberOf<decltype(Member)>::Owner;
        return (dynamic_cast<T&>(control).*Member).add(owner, std::move(handler));
    }

    std::vector<Entry> entries_;
};

/// A control whose signals can be bound by name.
class ISignalSource : public virtual Object {
public:
    virtual const SignalTable* signals() const = 0;
};

/// A layout that was built, with its controls: all whose names begin with "#". Of several with one
/// name the first counts, parents before their children.
///
/// The names are read at their first use. What comes into the tree later isn't found.
class ClipBinding : public virtual Object {
public:
    explicit ClipBinding(Ref<DisplayObject> clip) : clip_(std::move(clip)) {}

    /// The root of the tree. Whoever shows the layout also disposes of it.
    DisplayObject* clip() const { return clip_.get(); }
    /// Disposes of the clip and forgets the controls.
    void dispose();

    /// Null when there is none. The name begins with "#".
    DisplayObject* getElement(std::string_view name);
    template <class T>
    T* getElement(std::string_view name) {
        return dynamic_cast<T*>(getElement(name));
    }
    std::vector<DisplayObject*> elements();

    /// What a mediator does at a signal: "button_close_clicked" is called when "#button_close"
    /// sends `clicked`.
    struct Handler {
        std::string_view name;
        std::function<void()> call;
        /// Whether the layout may lack such a control.
        bool optional = false;
    };
    static constexpr bool OPTIONAL = true;

    ///     clip->bind(this, {{"button_close_clicked", [this] { close(); }},
    ///                       {"button_help_clicked", [this] { help(); }, ClipBinding::OPTIONAL}});
    void bind(Object* target, const std::vector<Handler>& handlers);
    /// Ends all that was bound for the target.
    void unbind(const Object* target);

private:
    using Signal = std::pair<DisplayObject*, const SignalTable::Entry*>;

    void read();
    void read(DisplayObject& object);

    Ref<DisplayObject> clip_;
    bool read_ = false;
    std::map<std::string, Ref<DisplayObject>, std::less<>> elements_;
    std::map<std::string, Signal, std::less<>> signals_;
    std::vector<std::pair<Weak<Object>, Slot>> bound_;
};
