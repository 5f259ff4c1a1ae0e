/*
 * Turns the lines of a text into touches, keys, waits and checks on a program that runs on virtual
 * time. `play` hands each line to `run`, which finds the command by its first one or two words and
 * lets it read its arguments from the same stream. The program starts when something first asks
 * for the display, so the size and another program can be set before that. Time goes on only as
 * commands call `wait`, and errors from the program's own callbacks are kept until the line has
 * ended.
 */
#include "scenario.h"

#include <algorithm>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <sstream>

#include "platform/core/missing.h"
#include "platform/core/random.h"
#include "platform/core/time.h"
#include "platform/display/text_field.h"
#include "platform/system/application.h"
#include "platform/system/settings.h"
#include "platform/system/window.h"
#include "sight.h"

namespace {

constexpr double TAP_SECONDS = 0.05;
constexpr double DRAG_SECONDS = 0.3;
/// Fingers never stand still: how many pixels they move in a tap.
constexpr Point ROLL{3, 2};

constexpr std::pair<std::string_view, Key> KEYS[] = {
    {"back", Key::Back},           {"enter", Key::Enter},   {"tab", Key::Tab},
    {"backspace", Key::Backspace}, {"delete", Key::Delete}, {"left", Key::Left},
    {"right", Key::Right},         {"up", Key::Up},         {"down", Key::Down},
    {"home", Key::Home},           {"end", Key::End},
};

void pressKey(Scenario& scenario, std::istream& arguments) {
    const std::string name = Scenario::readWord(arguments);
    const auto found = std::ranges::find(KEYS, name, &std::pair<std::string_view, Key>::first);
    if (found == std::end(KEYS)) throw Error("there is no key \"" + name + "\"");
    scenario.display().application().pressKey({found->second});
}

// The number tells fingers apart, so several can be down at once. Unlike a tap, this neither waits
// nor lifts the finger: each phase is a line of its own.
void moveFinger(Scenario& scenario, std::istream& arguments) {
    using Phase = TouchInput::Phase;
    static const std::map<std::string, Phase> phases{
        {"down", Phase::Began}, {"move", Phase::Moved}, {"up", Phase::Ended}};
    const auto id = static_cast<int>(Scenario::readNumber(arguments));
    const auto phase = phases.find(Scenario::readWord(arguments));
    if (phase == phases.end()) throw Error("a finger can go down, move or go up");
    const Point place = scenario.readPlace(arguments);
    scenario.display().application().touch({phase->second, place.x, place.y, id});
}

/// Taps on and on at one place, whatever opens there meanwhile.
void drum(Scenario& scenario, std::istream& arguments) {
    // A tap takes about 0.05 seconds and one tick more. This pause fills the rest, so a round
    // lasts about 0.1 seconds: ten taps a second.
    constexpr double pause = 0.1 - TAP_SECONDS - Application::tickSeconds;
    const Point place = scenario.readPlace(arguments);
    const auto taps = static_cast<int>(Scenario::readNumber(arguments));
    for (int i = 0; i < taps; ++i) {
        scenario.tap(place);
        scenario.wait(pause);
    }
}

/// All objects of that name, parents before their children.
void collectNamed(const DisplayObject& object, const std::string& name,
                  std::vector<const DisplayObject*>& found) {
    if (object.name() == name) found.push_back(&object);
    if (const auto* container = dynamic_cast<const Container*>(&object)) {
        for (const auto& each : container->children()) collectNamed(*each, name, found);
    }
}

/// The text that an object shows, itself or through something inside it.
const DisplayObject* withText(const DisplayObject& object) {
    // The object's own text goes before that of its children, and among children the first found
    // wins, depth first.
    if (object.hasProperty("text")) return &object;
    const auto* container = dynamic_cast<const Container*>(&object);
    if (!container) return nullptr;
    for (const Ref<DisplayObject>& each : container->children()) {
        if (const DisplayObject* found = withText(*each)) return found;
    }
    return nullptr;
}

void expect(Scenario& scenario, std::istream& arguments) {
    const std::string name = Scenario::readWord(arguments);
    const std::string what = Scenario::readWord(arguments);
    if (what == "visible" || what == "hidden") {
        const DisplayObject* object = scenario.display().stage().findByName(name);
        // An object that isn't there counts as hidden, so "is not there" can only come up when it
        // should be visible.
        const bool visible = object && isSeen(*object);
        if (visible != (what == "visible"))
            throw Error(name + (object ? " is not " + what : " is not there"));
    } else if (name == "game" && (what == "running" || what == "ended")) {
        const Application& game = scenario.display().application();
        if (game.ended() != (what == "ended")) throw Error("the game is not " + what);
        // Checked for a running game as well as an ended one: a failed exit code satisfies
        // neither.
        if (game.exitCode() != 0) throw Error("the game has failed");
    } else if (what == "text") {
        const DisplayObject* object = withText(scenario.find(name));
        // A field's property is the plain text, and the player may see a live one in its place.
        const auto* field = dynamic_cast<const TextField*>(object);
        // Without any text inside, the object reads as empty, and only an expectation with nothing
        // after "text" agrees with that.
        std::string text = object ? object->getProperty("text").toText() : "";
        if (field) text = field->text();
        const std::string expected = Scenario::readRest(arguments);
        if (text != expected)
            throw Error(name + " reads \"" + text + "\", not \"" + expected + "\"");
    } else {
        throw Error("one can expect visible, hidden or text, not \"" + what + "\"");
    }
}

}  // namespace

Scenario::Scenario(Program program) : program_(std::move(program)) {
    // Every run is the same, and nothing is excused.
    setenv("SDL_VIDEODRIVER", "offscreen", 0);
    setenv("SDL_AUDIODRIVER", "dummy", 0);
    TimeSource::setCurrent(make<VirtualTime>());
    Random::shared().setSeed(1);
    MissingContent::setStrict(true);
    // Only the first error is kept until it is rethrown, as later ones are often its consequences.
    // The handler holds `this`, which is why the destructor takes it away.
    uncaught::setHandler([this](std::exception_ptr error) {
        if (!uncaught_) uncaught_ = std::move(error);
    });

    add("size", [](Scenario& scenario, std::istream& arguments) {
        // Read in a statement of its own, because C++ doesn't fix the order in which arguments of
        // a call are evaluated; width and height could change places.
        const double width = readNumber(arguments);
        scenario.setSize(static_cast<int>(width), static_cast<int>(readNumber(arguments)));
    });
    add("wait",
        [](Scenario& scenario, std::istream& arguments) { scenario.wait(readNumber(arguments)); });
    add("tap", [](Scenario& scenario, std::istream& arguments) {
        // For plain coordinates this is the only wait for moving windows; a "#name" looks again in
        // `placeOf`.
        scenario.look();
        scenario.tap(scenario.readPlace(arguments));
    });
    add("drag", [](Scenario& scenario, std::istream& arguments) {
        scenario.look();
        const Point from = scenario.readPlace(arguments);
        scenario.drag(from, scenario.readPlace(arguments));
    });
    add("drum", drum);
    add("type", [](Scenario& scenario, std::istream& arguments) {
        scenario.display().application().enterText({readRest(arguments)});
    });
    add("finger", moveFinger);
    add("key", pressKey);
    add("shot",
        [](Scenario& scenario, std::istream& arguments) { scenario.shoot(readRest(arguments)); });
    add("expect", expect);
}

Scenario::~Scenario() {
    // Must come first: what the program does while it ends still needs the handler and the virtual
    // time.
    endProgram();
    uncaught::setHandler(nullptr);
    MissingContent::setStrict(false);
    TimeSource::setCurrent(nullptr);
}

// Takes down the program before the display that it was given, and the window last. Commands, size
// and `program_` stay, so the next call of `display` starts the program afresh.
void Scenario::endProgram() {
    if (running_) running_->destroy();
    running_ = nullptr;
    if (display_) {
        // Fetched and held before the display is destroyed, as it is reached through the display.
        const Ref<Window> window = &display_->window();
        display_->destroy();
        window->destroy();
    }
    display_ = nullptr;
    Timers::clear();
    Settings::closeAll();
}

void Scenario::setProgram(Program program) {
    // `program_` is called once, when the display is made; after that a new one would have no
    // effect until `endProgram`.
    if (display_) throw Error("it is too late for another program");
    program_ = std::move(program);
}

// Stops at the first line that fails. The program isn't ended afterwards, so another file played
// by the same scenario goes on from where this one stopped.
bool Scenario::play(const std::string& path) {
    std::ifstream file(path);
    if (!file) {
        std::cerr << path << ": can't be read\n";
        return false;
    }
    path_ = path;
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        ++number;
        try {
            run(line);
            // Errors that went to the handler don't come out of `run`. Asking after each line
            // blames them on the line that brought them about.
            rethrowUncaught();
        } catch (...) {
            std::cerr << path << ":" << number << ": " << line << "\n    "
                      << messageOf(std::current_exception()) << "\n";
            return false;
        }
    }
    return true;
}

void Scenario::rethrowUncaught() {
    // The exchange empties the slot before the throw, so one error is reported once and the next
    // can be kept.
    if (uncaught_) std::rethrow_exception(std::exchange(uncaught_, nullptr));
}

void Scenario::run(const std::string& line) {
    std::istringstream words(line);
    std::string name;
    if (!(words >> name) || name.starts_with('#')) return;
    const auto afterName = words.tellg();
    // Two words are tried first. "player lives 3" finds "player lives" and leaves 3 to read; "tap
    // 5 6" finds no "tap 5", so the stream goes back to just behind "tap".
    if (std::string second; words >> second && commands_.contains(name + " " + second)) {
        name += " " + second;
    } else {
        // A read that ran into the end of the line leaves flags behind, and a failed stream
        // doesn't seek.
        words.clear();
        words.seekg(afterName);
    }
    const auto found = commands_.find(name);
    if (found == commands_.end()) throw Error("there is no command \"" + name + "\"");
    found->second(*this, words);
    // Words that a command leaves unread are an error: "wait 2 3" asks what "3" is.
    if (const std::string rest = readRest(words); !rest.empty())
        throw Error("what is \"" + rest + "\"?");
}

Display& Scenario::display() {
    if (!display_) {
        // `display_` is set before the program runs, so a call of `display` from within it doesn't
        // start a second one. `running_` is still empty then.
        display_ = make<Display>(make<Application>(), make<Window>("drive", width_, height_));
        running_ = program_(*display_);
    }
    return *display_;
}

Object& Scenario::running() {
    display();
    return *running_;
}

void Scenario::setSize(int width, int height) {
    width_ = width;
    height_ = height;
    if (display_) display_->window().setSize(width, height);
}

void Scenario::wait(double seconds) {
    // `advance` takes milliseconds: 0.05 seconds become 50.
    display().application().advance(seconds * 1000);
}

void Scenario::shoot(const std::string& path) {
    const std::vector<uint8_t> png = display().screenshot().toPng();
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    // This also catches a file that couldn't be opened, since the stream stays failed from then
    // on.
    if (!file.flush()) throw Error("can't write " + path);
}

void Scenario::touch(TouchInput::Phase phase, const Point& place) {
    display().application().touch({phase, place.x, place.y, 1});
}

void Scenario::tap(const Point& place) {
    stroke(place, place + ROLL, TAP_SECONDS);
}

void Scenario::drag(const Point& from, const Point& to) {
    stroke(from, to, DRAG_SECONDS);
}

void Scenario::stroke(const Point& from, const Point& to, double seconds) {
    touch(TouchInput::Phase::Began, from);
    // With 3 steps the finger is at a third, two thirds and the whole of the way. With none the
    // loop is skipped, so nothing is divided by 0.
    const int steps = static_cast<int>(seconds / Application::tickSeconds);
    for (int i = 1; i <= steps; ++i) {
        wait(Application::tickSeconds);
        touch(TouchInput::Phase::Moved, from + (to - from) * (static_cast<double>(i) / steps));
    }
    touch(TouchInput::Phase::Ended, to);
    // One more tick, so that the program goes on after the finger is lifted before the next
    // command comes.
    wait(Application::tickSeconds);
}

DisplayObject& Scenario::find(const std::string& name) {
    DisplayObject* found = display().stage().findByName(name);
    if (!found) throw Error("there is no " + name);
    return *found;
}

void Scenario::look() {
    constexpr double patience = 2;
    // Gives up after 2 seconds without an error; a touch that is still swallowed shows in what
    // follows.
    for (double seconds = 0; seconds < patience && seesWindowMove(display().stage());
         seconds += Application::tickSeconds) {
        wait(Application::tickSeconds);
    }
}

Point Scenario::placeOf(const std::string& name) {
    look();
    Stage& stage = display().stage();
    // Windows that lie on each other have buttons of the same names.
    std::vector<const DisplayObject*> namesakes;
    collectNamed(stage, name, namesakes);
    for (const DisplayObject* each : namesakes) {
        if (const auto place = reach(*each)) return *place;
    }
    // `find` throws if nothing has that name, so the message about a covered thing is only for one
    // that exists. It tells what lies over the middle of the first namesake.
    const DisplayObject* hit = stage.hitTest(find(name).bounds(&stage).centre());
    throw Error(name + " can't be touched: " + hit->toString() + " \"" + hit->name() +
                "\" is there");
}

Point Scenario::readPlace(std::istream& arguments) {
    // The sign is only peeked at and stays in the word, because it is part of the name on the
    // stage.
    if ((arguments >> std::ws).peek() == '#') return placeOf(readWord(arguments));
    const double x = readNumber(arguments);
    return {x, readNumber(arguments)};
}

double Scenario::readNumber(std::istream& arguments) {
    double number;
    if (!(arguments >> number)) throw Error("a number is missing");
    return number;
}

std::string Scenario::readWord(std::istream& arguments) {
    std::string word;
    if (!(arguments >> word)) throw Error("a word is missing");
    return word;
}

std::string Scenario::readRest(std::istream& arguments) {
    std::string rest;
    std::getline(arguments >> std::ws, rest);
    // Also takes off the "\r" of Windows line ends. When nothing but blanks is left, `npos + 1` is
    // 0 and the whole string goes.
    rest.erase(rest.find_last_not_of(" \r") + 1);
    return rest;
}
