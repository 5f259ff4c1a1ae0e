#include <iostream>

#include "gallery.h"
#include "scenario.h"

/// pomki-drive FILE: plays a scenario without a screen. The exit code tells whether all went well.
int main(int count, char** arguments) {
    if (count != 2) {
        std::cerr << "pomki-drive FILE\n";
        return 2;
    }
    Scenario scenario(showGallery);
    scenario.add("show", [](Scenario& shown, std::istream& rest) {
        const std::string name = Scenario::readWord(rest);
        if (name != "controls") throw Error("there is no \"" + name + "\" to show");
        shown.setProgram(showControls);
    });
    return scenario.play(arguments[1]) ? 0 : 1;
}
