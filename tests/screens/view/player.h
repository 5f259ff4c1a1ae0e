#pragma once

#include <map>

#include "app/config/mvc/running_game.h"
#include "datafiles/model/text/locale.h"
#include "platform/core/missing.h"
#include "platform/display/text_field.h"
#include "platform/display/text_layout.h"
#include "platform/system/input.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/window_layout.h"

/// Tests in which a player sits before the home screen. Whatever content is missing, and whatever
/// is thrown and not caught, fails them.
class PlayerTest : public RunningGameTest {
protected:
    void SetUp() override {
        RunningGameTest::SetUp();
        MissingContent::setStrict(true);
    }
    void TearDown() override {
        RunningGameTest::TearDown();
        MissingContent::setStrict(false);
        EXPECT_EQ(uncaught_, Lines{});
    }

    void arriveHome() {
        if (!game_) start();
        wait(10);
    }
    void wait(double seconds) { application_->advance(seconds * 1000); }
    Stage& stage() const { return display_->stage(); }
    view::IWindowsQueue& windows() const {
        return injector().get<view::IApplicationView>()->windowsQueue();
    }
    void speak(model::text::Language* language) {
        injector().get<model::text::ILocale>()->setLanguage(language);
        wait(0.1);
    }

    // ---- The window on top.

    template <class T = DisplayObject>
    T& find(const std::string& name) const {
        view::IWindow* top = windows().topWindow();
        T* found = top ? dynamic_cast<T*>(top->windowRoot()->findByName(name)) : nullptr;
        if (!found) throw Error("The player sees no " + name);
        return *found;
    }
    std::string textOf(const std::string& name) const { return find<TextField>(name).text(); }
    /// All of these wait until windows have come and gone.
    /// As fingers do it: off centre, and moving a little.
    void tap(const std::string& name) { tap(find(name)); }
    void tap(const DisplayObject& object) {
        // He aims at what he has seen: a window takes no touches before that.
        for (const DisplayObject* each = &object; each; each = each->parent()) {
            const auto* frame = dynamic_cast<const view::WindowLayout*>(each);
            while (frame && frame->isNew()) wait(Application::tickSeconds);
        }
        const Rectangle place = object.bounds(nullptr);
        tapAt({place.x + place.width * 0.38, place.y + place.height * 0.4});
    }
    void tapAt(const Point& place) {
        stage().touchBegan(1, place);
        stage().touchMoved(1, place + Point{3, 2});
        stage().touchEnded(1, place + Point{3, 2});
        wait(1);
    }
    void press(Key key) {
        application_->pressKey({key});
        wait(1);
    }

    // ---- Texts.

    template <class Visit>
    static void forEachText(DisplayObject& object, const Visit& visit) {
        if (auto* field = dynamic_cast<TextField*>(&object)) visit(*field);
        if (auto* container = dynamic_cast<Container*>(&object)) {
            for (const auto& each : container->children()) forEachText(*each, visit);
        }
    }

    /// What a player would dislike about a text in its box; empty when it is fine.
    static std::string flawOf(const TextField& field) {
        if (field.text().empty()) return {};
        const Rectangle box = field.ownBounds(), text = field.textBounds();
        if (text.width > box.width + 1) return "too wide: " + field.text();
        if (text.height > box.height + 1) return "too high: " + field.text();
        const TextLayout unscaled(field.text(), field.fontSize(), box.width + 1);
        if (field.caretPlace(0).height < unscaled.lineHeight() / 2) {
            return "less than half its size: " + field.text();
        }
        const bool broken = !field.autoScale() && !unscaled.wordsAreWhole();
        return broken ? "a word is broken: " + field.text() : "";
    }
};
