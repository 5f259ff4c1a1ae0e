#include "platform/core/context.h"

#include <algorithm>

#include "platform/core/error.h"

namespace {

bool allApprove(Injector& injector, const std::vector<Maker>& guards, const Given& given) {
    return std::ranges::all_of(guards, [&](const Maker& guard) {
        return dynamic_cast<Guard&>(*guard.make(injector, given)).approve();
    });
}

/// Gives an object that the container must not keep alive: the context that owns it, or a part of
/// that.
class Unowned final : public IProvider {
public:
    explicit Unowned(Object& object) : object_(object) {}
    Ref<Object> apply(const Inject&) override { return &object_; }

private:
    Object& object_;
};

}  // namespace

void CommandMap::unmap(Class sent, Class made) {
    const auto found = all_.find(sent);
    if (found == all_.end()) return;
    std::vector<Binding>& list = found->second.list;
    const auto binding =
        std::ranges::find_if(list, [&](const Binding& each) { return each.command.type == made; });
    if (binding != list.end()) list.erase(binding);
}

void CommandMap::run(Class sent, const Given& payload) {
    // Commands bind and unbind others: what was bound at the start runs, unless it has left
    // meanwhile.
    const std::vector<Binding> bound = all_[sent].list;
    for (const Binding& each : bound) {
        const std::vector<Binding>& now = all_[sent].list;
        if (std::ranges::find(now, each.id, &Binding::id) == now.end()) continue;
        if (!allApprove(injector_, each.guards, payload)) continue;
        dynamic_cast<Command&>(*each.command.make(injector_, payload)).execute();
    }
}

void MediatorMap::map(Class view, Class unless, Maker mediator, std::vector<Maker> guards) {
    bindings_.push_back({view, unless, mediator, std::move(guards)});
    fitting_.clear();
}

void MediatorMap::unmap(Class view, Class mediator) {
    for (Binding& each : bindings_) {
        if (each.view == view && each.mediator.type == mediator) {
            each = {};
            fitting_.clear();
            return;
        }
    }
}

const std::vector<int>& MediatorMap::fitting(const Object& view) {
    const auto [found, isNew] = fitting_.try_emplace(typeid(view));
    if (isNew) {
        for (size_t i = 0; i < bindings_.size(); ++i) {
            const Binding& each = bindings_[i];
            if (each.view && each.view->isInstance(&view) &&
                !(each.unless && each.unless->isInstance(&view))) {
                found->second.push_back(static_cast<int>(i));
            }
        }
    }
    return found->second;
}

void MediatorMap::mediate(Object& view) {
    // Objects that end with the program may still put something on the stage: it gets no mediators.
    if (destroyed()) return;
    if (fitting(view).empty() || running_.contains(&view)) return;
    const Ref<Object> self(&view);
    running_[&view].number = ++begun_;
    // Mediators bind others and may take their own view away again.
    const std::vector<int> fit = fitting(view);
    for (const int index : fit) {
        const Binding binding = bindings_[static_cast<size_t>(index)];
        if (!binding.view) continue;
        const Given given = Given().put(binding.view, self);
        if (!allApprove(injector_, binding.guards, given)) continue;
        const Ref<Object> mediator = binding.mediator.make(injector_, given);
        const auto still = running_.find(&view);
        if (still == running_.end()) {
            mediator->destroy();
            return;
        }
        still->second.mediators.push_back(mediator);
    }
}

void MediatorMap::unmediate(Object& view) {
    const auto found = running_.find(&view);
    if (found == running_.end()) return;
    const std::vector<Ref<Object>> mediators = std::move(found->second.mediators);
    running_.erase(found);
    for (const Ref<Object>& each : mediators) uncaught::guard([&] { each->destroy(); });
}

// The newest first: a window that pays what it showed still finds the screen below it whole.
void MediatorMap::onDestroy() {
    const auto numberOf = [](const auto& each) { return each.second.number; };
    while (!running_.empty()) {
        unmediate(*std::ranges::max_element(running_, {}, numberOf)->first);
    }
}

Context::Context()
    : injector_(make<Injector>()),
      commands_(make<CommandMap>(*injector_)),
      mediators_(make<MediatorMap>(*injector_)) {}

void Context::init() {
    injector_->map<Context>().toProvider(make<Unowned>(*this));
    injector_->map<Injector>().toProvider(make<Unowned>(*injector_));
    injector_->map<CommandMap>().toProvider(make<Unowned>(*commands_));
    injector_->map<MediatorMap>().toProvider(make<Unowned>(*mediators_));
}

void Context::onDestroy() {
    mediators_->destroy();
    commands_->destroy();
    injector_->destroy();
    objects_.clear();
    handlers_.clear();
}

bool Context::begin(Class type) {
    if (std::ranges::find(classes_, type) != classes_.end()) return false;
    classes_.push_back(type);
    return true;
}

bool Context::begin(const Ref<Object>& object) {
    if (std::ranges::find(objects_, object) != objects_.end()) return false;
    objects_.push_back(object);
    return true;
}

void Context::apply(const Ref<Object>& configuration) {
    if (auto* config = dynamic_cast<IConfig*>(configuration.get())) config->configure();
    // Handlers may register further ones, which wait for the next configuration.
    const size_t count = handlers_.size();
    for (size_t i = 0; i < count; ++i) {
        const auto [type, handler] = handlers_[i];
        if (type->isInstance(configuration.get())) handler(*configuration);
    }
}
