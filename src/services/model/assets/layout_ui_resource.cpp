/*
 * Turns the text of a file into a description and raw JSON, builds layouts from the description on
 * request and keeps each one so that dispose() can end them all.
 */
#include "services/model/assets/layout_ui_resource.h"

#include "platform/core/encoding/json.h"

namespace model {

void LayoutUIResource::taskCompleted() {
    const std::string_view json = dynamicData() ? textOf(*dynamicData()->bytes) : "";
    description_ = make<LayoutDescription>(json, url().url());
    rawJson_ = parseJson(json);
    // Comes last, since it runs handlers that may call createUI(). If a line above throws, the
    // base class completes with that error instead.
    complete();
}

Ref<ClipBinding> LayoutUIResource::createUI(const std::string& component) {
    // Null until taskCompleted() has run and again after dispose().
    if (!description_) throw Error(url().url() + " is no layout");
    constexpr bool trim = true;
    made_.push_back(make<ClipBinding>(builder_->build(*description_, component, trim)));
    return made_.back();
}

void LayoutUIResource::dispose() {
    for (; !made_.empty(); made_.pop_back()) made_.back()->dispose();
    description_ = nullptr;
    rawJson_ = {};
}

Ref<ResourceReferer> LayoutUIResource::makeReferer() {
    return make<LayoutUIResourceReferer>(this);
}

}  // namespace model
