/*
 * Surrounds the text tests with a device and files kept in memory and a context configured for
 * texts. A test usually fills `files`, registers a library and then calls `arrive()`, since a load
 * answers only at that point. Texts can also be rendered directly with `shown()`, which needs no
 * library. The language is shared through the one ILocale of the context, so changing it affects
 * each text of the test.
 */
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "datafiles/model/text/text_config.h"

namespace model::text {

/// A device that reads and remembers languages.
class TestDevice final : public ILocaleDevice {
public:
    std::vector<std::string> preferredLanguages() const override { return {locale, "en"}; }
    std::string interfaceLocale() const override { return locale; }
    std::optional<std::string> readLanguage() const override { return stored; }
    void writeLanguage(const std::string& name) override { stored = name; }

    std::string locale = "en-US";
    std::optional<std::string> stored;
};

/// Files that arrive when the test says so.
class TestFiles final : public IDataFiles {
public:
    Ref<ISuspended> load(Object*, const std::string& path,
                         std::function<void(const std::string*)> done) override {
        // The path is looked up on arrival, not when asked for, so a file added in between is
        // found. A missing file is told as null, and the pointer to a found one leads into
        // `files`.
        waiting_.push_back([this, path, done = std::move(done)] {
            const auto found = files.find(path);
            done(found == files.end() ? nullptr : &found->second);
        });
        return NoSuspended::INSTANCE;
    }
    /// The files asked for last come first.
    void arrive() {
        while (!waiting_.empty()) {
            // Taken out of the list before it is called, because it may ask for further files and
            // so change `waiting_`. The loop then serves those too.
            const auto last = std::move(waiting_.back());
            waiting_.pop_back();
            last();
        }
    }

    std::map<std::string, std::string> files;

private:
    std::vector<std::function<void()>> waiting_;
};

class TextTest : public testing::Test {
protected:
    TextTest() {
        // The device must be mapped before anything asks for ILocale, whose first language comes
        // from it.
        context_->injector().map<ILocaleDevice>().toValue(device_);
        context_->injector().map<ILocale>().toSingleton();
        context_->configure<TextConfig>();
    }

    Ref<ILocale> locale() { return context_->injector().get<ILocale>(); }
    Ref<ITextStorage> texts() { return context_->injector().get<ITextStorage>(); }

    /// A library whose files are called "en/NAME", "de/NAME" and so on.
    Ref<ITextLibrary> library(const std::string& name, Ref<ISuspended> ready = nullptr) {
        const auto made = make<TextLibrary>(locale(), files_, root_, "%s/" + name, ready);
        texts()->registerLibrary(made);
        return made;
    }
    void file(const std::string& path, const std::string& key, const std::string& value) {
        // The value is put in as XML, so characters such as < must be written as entities. A file
        // already at this path is replaced.
        files_->files[path] = "<texts><key name='" + key + "'>" + value + "</key></texts>";
    }

    /// The text as the player sees it with these values.
    std::string shown(const std::string& text, std::vector<ValueRecord::Field> values = {}) {
        const ValueRecord env(std::move(values));
        const auto operators = context_->injector().get<TextStorageEnv>();
        return make<TextItem>(operators, "", text)->render(&env);
    }

    Ref<Context> context_ = make<Context>();
    Ref<TestDevice> device_ = make<TestDevice>();
    Ref<TestFiles> files_ = make<TestFiles>();
    Ref<assets::AssetEnvironmentRoot> root_ =
        make<assets::AssetEnvironmentRoot>(context_->injector());
};

/// How often a text told of a change.
class Changes {
public:
    // The listener holds `this`, so the destructor has to remove it before the counter goes.
    // `count` is declared before `slot_` and is thus ready when the listener is connected.
    explicit Changes(const Ref<ITextItem>& item)
        : slot_(item->propertyChangedSignal().add(nullptr, [this] { ++count; })) {}
    ~Changes() { slot_.remove(); }

    int count = 0;

private:
    Slot slot_;
};

}  // namespace model::text
