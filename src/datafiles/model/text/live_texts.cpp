/*
 * Makes texts out of other texts, values and properties, and passes a change of a source on to
 * whoever shows the result. WatchedText subscribes to its sources and keeps the composed text only
 * while it is watched itself, whereas the proxy and SuperTextItem follow theirs all the time.
 * Rendering runs from the outer text to the inner ones, and SuperTextItem adds its named values to
 * the env on the way.
 */
#include "datafiles/model/text/live_texts.h"

#include <algorithm>

#include "datafiles/model/text/text_storage_env.h"
#include "utils/text/format.h"

namespace model::text {

void DirectionalTextItem::setValue(std::string value) {
    value_ = std::move(value);
    notifyAll();
}

void TextItemProxy::setText(Ref<ITextItem> text) {
    // The old text is let go first, so its later changes no longer reach this one. A null text
    // leaves an empty slot and renders as an empty string.
    following_.remove();
    text_ = std::move(text);
    following_ = text_ ? text_->propertyChangedSignal().add(this, [this] { notifyAll(); }) : Slot();
    notifyAll();
}

std::string WatchedText::renderIn(const Object* env, std::optional<std::string_view>) const {
    // An unwatched text follows no sources, so it is put together anew each time.
    if (!watched_) return compose(env);
    if (!text_) text_ = compose(env);
    return *text_;
}

void WatchedText::watch(bool watched) {
    // Starting and ending a watch both drop the subscriptions and the kept text, since sources may
    // change unnoticed while nobody watches.
    for (Slot& each : following_) each.remove();
    following_.clear();
    text_.reset();
    watched_ = watched;
    if (watched) followSources();
}

void WatchedText::follow(INotifyPropertyChanged& source, std::optional<std::string_view> property) {
    following_.push_back(source.propertyChangedSignal().add(
        this, [this, property](INotifyPropertyChanged&, std::string_view name, const Value&) {
            if (property && *property != name) return;
            // The kept text goes before the dispatch, so a listener that renders at once gets a
            // new one.
            text_.reset();
            changed_.dispatch(*this, property.value_or(""), nullptr);
        }));
}

std::string JoinedText::compose(const Object* env) const {
    std::vector<Value> texts;
    for (const Ref<ITextItem>& each : items_) texts.emplace_back(each->render(env));
    return formatList(pattern_, texts);
}

void JoinedText::followSources() {
    for (const Ref<ITextItem>& each : items_) follow(*each);
}

Ref<ITextItem> PropertyText(Ref<INotifyPropertyChanged> object, std::string property,
                            std::string pattern) {
    // The pattern moves into the mapping, which runs at each composing: "Level %d" with 7 gives
    // "Level 7".
    return make<ValueTextItem>(
        std::move(object), std::move(property),
        [pattern = std::move(pattern)](const Value& value) { return format(pattern, value); });
}

void SuperTextItem::init() {
    following_ = text_->propertyChangedSignal().add(this, [this] { notifyAll(); });
}

const SuperTextItem::Named* SuperTextItem::find(std::string_view name) const {
    const auto found = std::ranges::find(values_, name, &Named::name);
    return found == values_.end() ? nullptr : &*found;
}

// Finds or appends the entry and empties it, so that a name holds either a value or an item, not
// both. The reference is good only until values_ grows or shrinks.
SuperTextItem::Named& SuperTextItem::cleared(std::string_view name) {
    auto found = std::ranges::find(values_, name, &Named::name);
    if (found == values_.end()) found = values_.insert(found, Named{std::string(name), {}, {}, {}});
    found->following.remove();
    found->item = nullptr;
    found->value = nullptr;
    return *found;
}

Ref<SuperTextItem> SuperTextItem::envConst(std::string_view name, Value value) {
    cleared(name).value = std::move(value);
    notifyAll();
    return this;
}

Ref<SuperTextItem> SuperTextItem::envValue(std::string_view name, Ref<ITextItem> value) {
    Named& named = cleared(name);
    if (value) {
        named.following = value->propertyChangedSignal().add(this, [this] { notifyAll(); });
        named.item = std::move(value);
    } else {
        // The whole entry goes, so hasProperty turns false; clearValue leaves an empty entry
        // instead.
        std::erase_if(values_, [&](const Named& each) { return &each == &named; });
    }
    notifyAll();
    return this;
}

Ref<SuperTextItem> SuperTextItem::clearValue(std::string_view name) {
    if (find(name)) cleared(name);
    return this;
}

Value SuperTextItem::getProperty(std::string_view name) const {
    const Named* named = find(name);
    if (!named) return {};
    return named->item ? Value(named->item) : named->value;
}

std::string SuperTextItem::renderIn(const Object* env,
                                    std::optional<std::string_view> byDefault) const {
    std::vector<ValueRecord::Field> rendered;
    for (const Named& each : values_) {
        // Items get this text as their env, which lets them use its other names.
        rendered.emplace_back(each.name, each.item ? Value(each.item->render(this)) : each.value);
    }
    const ValueRecord values(std::move(rendered));
    // Where both know a name, env wins: an amount of 5 there hides an envConst of 3.
    const TextItemDictionary both(env, &values);
    return text_->render(&both, byDefault);
}

// Each name is taken away through envValue, so three names mean three notices. The name is copied
// because the entry that owns it is erased during the call.
void SuperTextItem::release() {
    while (!values_.empty()) envValue(std::string(values_.back().name), nullptr);
    following_.remove();
}

}  // namespace model::text
