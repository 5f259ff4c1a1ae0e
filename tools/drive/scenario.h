#pragma once

#include <functional>
#include <istream>
#include <map>
#include <string>

#include "platform/core/error.h"
#include "platform/display/display.h"
#include "platform/system/input.h"

/// Plays a program by the words of a file, as a player would, without a screen and on virtual time.
/// Each line is a command; a line that begins with "#" is a remark.
class Scenario {
public:
    /// Puts the program on the display. What it returns lives until the end.
    using Program = std::function<Ref<Object>(Display&)>;
    explicit Scenario(Program program);
    ~Scenario();
    /// Another program, before anything has been done with the first.
    void setProgram(Program program);
    /// Ends the program that runs. Another one may follow.
    void endProgram();

    /// `run` reads its arguments from the rest of the line. A name may be of two words.
    using Command = std::function<void(Scenario&, std::istream& arguments)>;
    void add(const std::string& name, Command run) { commands_[name] = std::move(run); }

    /// Tells whether all went as the file says; otherwise prints where it didn't, and why.
    bool play(const std::string& path);
    /// The file that is being played.
    const std::string& path() const { return path_; }
    /// Throws the first error that nobody in the program caught, if there was one.
    void rethrowUncaught();

    // ---- What commands are made of. A player's time goes on in all of them; what can't be done or
    // ---- isn't as expected is an `Error`.

    Display& display();
    /// The object that the program has returned.
    Object& running();
    void setSize(int width, int height);
    void wait(double seconds);
    void shoot(const std::string& path);
    void touch(TouchInput::Phase phase, const Point& place);
    /// The finger rolls a few pixels before it is lifted.
    void tap(const Point& place);
    void drag(const Point& from, const Point& to);

    /// The first object of that name on the stage.
    DisplayObject& find(const std::string& name);
    /// Waits until he has seen the windows that have just opened, and those that close have gone.
    /// Before that they swallow his touches.
    void look();
    /// Where a finger lands on an object: above and left of its middle. One that is covered can't
    /// be touched. He looks first.
    Point placeOf(const std::string& name);

    /// Either "#name" or two numbers.
    Point readPlace(std::istream& arguments);
    static double readNumber(std::istream& arguments);
    static std::string readWord(std::istream& arguments);
    /// What is left of the line, without the blanks around it.
    static std::string readRest(std::istream& arguments);

private:
    void stroke(const Point& from, const Point& to, double seconds);
    void run(const std::string& line);

    Program program_;
    std::string path_;
    std::map<std::string, Command> commands_;
    int width_ = 2048;
    int height_ = 1536;
    Ref<Display> display_;
    Ref<Object> running_;
    std::exception_ptr uncaught_;
};
