#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/controls/clip_binding.h"
#include "platform/controls/layout_builder.h"
#include "services/model/assets/resource_item.h"

namespace model {

/// Makes layouts of one kind: the cards of a list, the slots of an offer.
class ILayoutUIFactory : public virtual Object {
public:
    /// A new one. Its texts are those of `component`.
    virtual Ref<ClipBinding> createUI(const std::string& component = {}) = 0;
};

/// A function as a factory, for compiled layouts. Whoever asks for a layout disposes of it.
class LayoutUIFactory final : public ILayoutUIFactory {
public:
    using Create = std::function<Ref<ClipBinding>(const std::string& component)>;

    explicit LayoutUIFactory(Create create) : create_(std::move(create)) {}
    Ref<ClipBinding> createUI(const std::string& component = {}) override {
        return create_(component);
    }

private:
    Create create_;
};

/// A layout that is described by a file. What was built of it lives as long as it does.
class LayoutUIResource final : public ResourceItem, public ILayoutUIFactory {
public:
    LayoutUIResource(Inject in, Ref<IAssetTask> task)
        : ResourceItem(in, std::move(task)), builder_(in) {}

    Ref<ClipBinding> createUI(const std::string& component = {}) override;
    /// The whole file, for values that the builder doesn't know. Undefined until it is loaded.
    const Value& rawJson() const { return rawJson_; }

protected:
    void taskCompleted() override;
    void dispose() override;

private:
    Ref<ResourceReferer> makeReferer() override;

    Ref<LayoutBuilder> builder_;
    Ref<LayoutDescription> description_;
    Value rawJson_;
    std::vector<Ref<ClipBinding>> made_;
};

/// Kind `LAYOUT_UI`. Release it when nothing that was built of it is shown any more.
class LayoutUIResourceReferer final : public ResourceReferer {
public:
    using ResourceReferer::ResourceReferer;

    Ref<ClipBinding> createUI(const std::string& component = {}) const {
        return UIFactory()->createUI(component);
    }
    /// For others who make layouts while this handle is held.
    Ref<ILayoutUIFactory> UIFactory() const { return cast<ILayoutUIFactory>(item()); }
    Value rawJson() const { return cast<LayoutUIResource>(item())->rawJson(); }
};
using ILayoutUIResource = LayoutUIResourceReferer;

}  // namespace model
