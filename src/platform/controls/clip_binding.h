#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/signal.h"
#include "platform/display/display_object.h"

/// The signals that a class of controls offers by name, with those of its base:
///
///     const SignalTable* signals() const override {
///         static const SignalTable table =
///         SignalTable(Base::signals()).add<&Tabs::indexChanged>("indexChanged"); return &table;
///     }
class SignalTable {
public:
    struct Entry {
        std::string_view name;
        Slot (*add)(Object& control, Object* owner, std::function<void()> handler);
    };

    explicit SignalTable(const SignalTable* base = nullptr) {
        if (base) entries_ = base->entries_;
    }
    template <auto Member>
    SignalTable&& add(std::string_view name) && {
        entries_.push_back({name, &connect<Member>});
        return std::move(*this);
    }
    const std::vector<Entry>& all() const { return entries_; }

private:
    template <class T, class S>
    static T owner(S T::*);

    template <auto Member>
    static Slot connect(Object& control, Object* listener, std::function<void()> handler) {
        using T = decltype(owner(Member));
        return (dynamic_cast<T&>(control).*Member).add(listener, std::move(handler));
    }
    std::vector<Entry> entries_;
};

/// A control whose signals can be bound by name.
class ISignalSource : public virtual Object {
public:
    virtual const SignalTable* signals() const = 0;
};

/// A layout that was built, with its controls by name: those whose names begin with "#". The first
/// one of a name counts, parents before their children.
///
/// The names are read once, at their first use; what is added to the tree later isn't found.
class ClipBinding : public virtual Object {
public:
    explicit ClipBinding(Ref<DisplayObject> clip) : clip_(std::move(clip)) {}

    /// The root of the tree. Whoever shows the layout disposes of it, here or there.
    DisplayObject* clip() const { return clip_.get(); }
    void dispose();

    /// Null when there is none. The name begins with "#".
    DisplayObject* getElement(const std::string& name);
    template <class T>
    T* getElement(const std::string& name) {
        return dynamic_cast<T*>(getElement(name));
    }
    std::vector<DisplayObject*> elements();

    /// What a mediator does when something happens to a control: "button_close_clicked" is called
    /// at the signal "clicked" of "#button_close".
    struct Handler {
        std::string_view name;
        std::function<void()> call;
        /// Whether the layout may lack the control.
        bool optional = false;
    };
    static constexpr bool OPTIONAL = true;

    ///     clip->bind(this, {{"button_close_clicked", [this] { close(); }},
    ///                       {"button_help_clicked", [this] { help(); }, ClipBinding::OPTIONAL}});
    void bind(Object* target, const std::vector<Handler>& handlers);
    /// Ends all that was bound for the target.
    void unbind(Object* target);

private:
    struct SignalPlace {
        DisplayObject* control;
        const SignalTable::Entry* signal;
    };

    void readNames();
    void read(DisplayObject& object);

    Ref<DisplayObject> clip_;
    bool read_ = false;
    std::map<std::string, Ref<DisplayObject>, std::less<>> elements_;
    std::map<std::string, SignalPlace, std::less<>> signals_;
    std::map<Object*, std::vector<Slot>> bound_;
};
