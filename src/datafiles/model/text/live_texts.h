#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "datafiles/model/text/text_item.h"
#include "utils/workflow/suspended.h"

namespace model::text {

// Texts that are made from something else. Whoever shows one need not know what.

/// Nothing.
class NoText final : public ITextItem, public ObservableObject {
public:
    static const Ref<NoText> INSTANCE;

protected:
    std::string renderIn(const Object*, std::optional<std::string_view>) const override {
        return {};
    }
};
inline const Ref<NoText> NoText::INSTANCE = make<NoText>();

/// A text that never changes.
class JustText final : public ITextItem, public ObservableObject {
public:
    explicit JustText(std::string text) : text_(std::move(text)) {}

protected:
    std::string renderIn(const Object*, std::optional<std::string_view>) const override {
        return text_;
    }

private:
    const std::string text_;
};

/// A text that its owner sets.
class DirectionalTextItem final : public ITextItem, public ObservableObject {
public:
    explicit DirectionalTextItem(std::string text) : value_(std::move(text)) {}

    const std::string& value() const { return value_; }
    void setValue(std::string value);

protected:
    std::string renderIn(const Object*, std::optional<std::string_view>) const override {
        return value_;
    }

private:
    std::string value_;
};

/// Shows another text, which may be replaced.
class TextItemProxy final : public ITextItem, public ObservableObject {
public:
    const Ref<ITextItem>& text() const { return text_; }
    void setText(Ref<ITextItem> text);

protected:
    std::string renderIn(const Object* env,
                         std::optional<std::string_view> byDefault) const override {
        return text_ ? text_->render(env, byDefault) : std::string();
    }

private:
    Ref<ITextItem> text_;
    Slot following_;
};

/// The base of texts that follow their sources only while somebody looks at them. As long as that
/// lasts, the text is put together once for each change.
class WatchedText : public ITextItem {
public:
    NotifyPropertyChangedSignal& propertyChangedSignal() final { return changed_; }

protected:
    std::string renderIn(const Object* env, std::optional<std::string_view>) const final;
    virtual std::string compose(const Object* env) const = 0;
    /// Calls `follow` for each source.
    virtual void followSources() = 0;

    /// Takes the text as changed whenever `source` tells of that property, or of anything for a
    /// null.
    void follow(INotifyPropertyChanged& source, std::optional<std::string_view> property = {});

private:
    void watch(bool watched);

    ViewedNotifyPropertyChangedSignal changed_{[this](bool watched) { watch(watched); }};
    std::vector<Slot> following_;
    bool watched_ = false;
    mutable std::optional<std::string> text_;
};

/// Several texts in one pattern: "%s, %s".
class JoinedText final : public WatchedText {
public:
    template <class... Items>
    explicit JoinedText(std::string pattern, const Ref<Items>&... items)
        : pattern_(std::move(pattern)), items_{items...} {}

protected:
    std::string compose(const Object* env) const override;
    void followSources() override;

private:
    const std::string pattern_;
    const std::vector<Ref<ITextItem>> items_;
};

/// A property of an object, turned into a text.
class ValueTextItem final : public WatchedText {
public:
    ValueTextItem(Ref<INotifyPropertyChanged> object, std::string property,
                  std::function<Value(const Value&)> mapping)
        : object_(std::move(object)),
          property_(std::move(property)),
          mapping_(std::move(mapping)) {}

protected:
    std::string compose(const Object*) const override {
        return mapping_(object_->getProperty(property_)).toText();
    }
    void followSources() override { follow(*object_, property_); }

private:
    const Ref<INotifyPropertyChanged> object_;
    const std::string property_;
    const std::function<Value(const Value&)> mapping_;
};

/// A property of an object in a pattern: "Level %d".
Ref<ITextItem> PropertyText(Ref<INotifyPropertyChanged> object, std::string property,
                            std::string pattern);

/// Gives a text the values that it names:
///
///     make<SuperTextItem>(title)->envConst("amount", 3)
///
/// Values of whoever shows it come first.
class SuperTextItem final : public ITextItem, public ObservableObject, public ISuspended {
public:
    explicit SuperTextItem(Ref<ITextItem> text) : text_(std::move(text)) {}
    void init() override;

    Ref<SuperTextItem> envConst(std::string_view name, Value value);
    /// The text follows this one, too. Null takes the name away.
    Ref<SuperTextItem> envValue(std::string_view name, Ref<ITextItem> value);
    /// The text shows nothing for the name, from its next change on.
    Ref<SuperTextItem> clearValue(std::string_view name);

    /// Takes all names away and follows nothing any more.
    void release() override;

    /// The named values, which may name each other.
    bool hasProperty(std::string_view name) const override { return find(name) != nullptr; }
    Value getProperty(std::string_view name) const override;

protected:
    std::string renderIn(const Object* env,
                         std::optional<std::string_view> byDefault) const override;

private:
    struct Named {
        std::string name;
        Value value;
        Ref<ITextItem> item;
        Slot following;
    };

    const Named* find(std::string_view name) const;
    Named& cleared(std::string_view name);

    Ref<ITextItem> text_;
    Slot following_;
    std::vector<Named> values_;
};

/// Takes texts by their names: a layout says where they stand.
class ILocalizable : public virtual Object {
public:
    /// "text" for a text field.
    virtual std::vector<std::string> localizableKeys() const = 0;
    virtual void setLocalizable(const std::string& key, const Ref<ITextItem>& item) = 0;
};

}  // namespace model::text
