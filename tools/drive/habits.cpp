#include "habits.h"

#include <sstream>

#include "platform/core/error.h"

std::vector<Habits::Visit> Habits::readVisits(const std::string& text) {
    std::vector<Visit> visits;
    std::istringstream list(text);
    for (std::string each; std::getline(list, each, ',');) {
        std::istringstream words(each);
        Visit visit;
        char colon = 0;
        words >> visit.levels >> colon >> visit.hours;
        if (!words || colon != ':' || !words.eof() || visit.levels < 1 || visit.hours <= 0) {
            throw Error("a visit is LEVELS:HOURS, not \"" + each + "\"");
        }
        visits.push_back(visit);
    }
    if (visits.empty()) throw Error("there is no visit");
    return visits;
}
