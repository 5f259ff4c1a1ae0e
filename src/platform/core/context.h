#pragma once

#include <functional>
#include <tuple>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "platform/core/injector.h"

/// Something that is done when a signal is sent. Each dispatch makes a new one, with the signal's
/// payload among its injections. A command that has to wait keeps a `Ref` to itself in its
/// callback.
class Command : public virtual Object {
public:
    virtual void execute() = 0;
};

/// Decides whether a command runs or a mediator begins; gets the same injections as they do.
class Guard : public virtual Object {
public:
    virtual bool approve() = 0;
};

/// Connects a view, or any other object, with the rest of the game for as long as it is there. It
/// begins in `init()` and ends in `onDestroy()`; the view comes through `Inject`.
class Mediator : public virtual Object {};

/// Binds signals to commands.
class CommandMap : public virtual Object {
public:
    explicit CommandMap(Injector& injector) : injector_(injector) {}

    /// Runs `Made` at each dispatch of `Sent`, after the commands bound before it, when all guards
    /// approve. An unmapped signal gets mapped.
    template <class Sent, class Made, class... Guards>
    void map() {
        injector_.ensure<Sent>();
        Bindings& bindings = all_[classOf<Sent>()];
        if (!bindings.connected) {
            bindings.connected = true;
            listen(*injector_.get<Sent>(), classOf<Sent>());
        }
        bindings.list.push_back({makerOf<Made>(), {makerOf<Guards>()...}, ++bound_});
    }
    template <class Sent, class Made>
    void unmap() {
        unmap(classOf<Sent>(), classOf<Made>());
    }
    void unmap(Class sent, Class made);

private:
    struct Binding {
        Maker command;
        std::vector<Maker> guards;
        int id;
    };
    struct Bindings {
        bool connected = false;
        std::vector<Binding> list;
    };

    template <class... Args>
    void listen(Signal<Args...>& signal, Class sent) {
        signal.add(this, [this, sent](Args... args) {
            Given payload;
            (give(payload, args), ...);
            run(sent, payload);
        });
    }
    template <class T>
    static void give(Given& payload, const T& argument) {
        if constexpr (std::is_base_of_v<Object, T>) {
            payload.put(Ref<T>(const_cast<T*>(&argument)));
        } else {
            payload.put(argument);
        }
    }
    void run(Class sent, const Given& payload);

    Injector& injector_;
    std::unordered_map<Class, Bindings> all_;
    int bound_ = 0;
};

/// Binds views to mediators. Views are display objects, mediated when they reach the stage, and any
/// other object that somebody mediates by hand.
class MediatorMap : public virtual Object {
public:
    explicit MediatorMap(Injector& injector) : injector_(injector) {}

    /// Every object of class or interface `View` gets a `Made`, after the mediators bound before
    /// it.
    template <class View, class Made, class... Guards>
    void map() {
        map(classOf<View>(), nullptr, makerOf<Made>(), {makerOf<Guards>()...});
    }
    /// The same, but for views that are also a `Not`.
    template <class View, class Not, class Made, class... Guards>
    void mapUnless() {
        map(classOf<View>(), classOf<Not>(), makerOf<Made>(), {makerOf<Guards>()...});
    }
    void map(Class view, Class unless, Maker mediator, std::vector<Maker> guards);
    template <class View, class Made>
    void unmap() {
        unmap(classOf<View>(), classOf<Made>());
    }
    void unmap(Class view, Class mediator);

    /// Gives the object its mediators, unless it has them already.
    void mediate(Object& view);
    void unmediate(Object& view);

protected:
    void onDestroy() override;

private:
    struct Binding {
        Class view;
        Class unless;
        Maker mediator;
        std::vector<Maker> guards;
    };

    struct Running {
        int number = 0;  // rises from view to view
        std::vector<Ref<Object>> mediators;
    };

    /// Asking 60 interfaces anew for each of 1,000 objects costs a whole frame, so the answer is
    /// kept for each class.
    const std::vector<int>& fitting(const Object& view);

    Injector& injector_;
    std::vector<Binding>
        bindings_;  // unbound ones stay as holes, so that indexes keep their meaning
    std::unordered_map<std::type_index, std::vector<int>> fitting_;
    std::unordered_map<Object*, Running> running_;
    int begun_ = 0;
};

/// The one web of services of a running application: a container, its commands, its mediators, and
/// the configurations that fill them.
class Context : public virtual Object {
public:
    Context();
    void init() override;

    Injector& injector() { return *injector_; }
    CommandMap& commands() { return *commands_; }
    MediatorMap& mediators() { return *mediators_; }

    /// Lets a configuration take effect: once, at its first mention, so those that it names itself
    /// come first. A class is known by itself, an object by its identity.
    template <class T>
    void configure() {
        if (begin(classOf<T>())) apply(injector_->create<T>());
    }
    template <class T>
    void configure(const Ref<T>& configuration) {
        if (!begin(configuration)) return;
        if constexpr (requires(Inject in) { configuration->inject(in); }) {
            injector_->injectInto(*configuration);
        }
        apply(configuration);
    }
    /// `handler` gets every configuration object of class `T` that is named from now on.
    template <class T>
    void addConfigHandler(std::function<void(T&)> handler) {
        handlers_.push_back({classOf<T>(), [handler = std::move(handler)](Object& object) {
                                 handler(dynamic_cast<T&>(object));
                             }});
    }

protected:
    void onDestroy() override;

private:
    bool begin(Class type);
    bool begin(const Ref<Object>& object);
    void apply(const Ref<Object>& configuration);

    Ref<Injector> injector_;
    Ref<CommandMap> commands_;
    Ref<MediatorMap> mediators_;
    std::vector<Class> classes_;
    std::vector<Ref<Object>> objects_;
    std::vector<std::pair<Class, std::function<void(Object&)>>> handlers_;
};

/// What a module brings into the context.
class IConfig : public virtual Object {
public:
    virtual void configure() = 0;
};

/// A configuration that speaks of mappings without ceremony.
class Config : public IConfig {
public:
    explicit Config(Inject in) : context_(in.get<Context>().get()) {}

protected:
    Context& context() const { return *context_; }
    Injector& injector() const { return context_->injector(); }

    template <class T>
    Injector::Mapping<T> map(const std::string& name = {}) const {
        return injector().map<T>(name);
    }
    template <class Sent, class Made, class... Guards>
    void command() const {
        context_->commands().map<Sent, Made, Guards...>();
    }
    template <class View, class Made, class... Guards>
    void mediator() const {
        context_->mediators().map<View, Made, Guards...>();
    }
    using IConfig::configure;
    template <class... Others>
    void configure() const {
        (context_->configure<Others>(), ...);
    }

private:
    Context* context_;
};
