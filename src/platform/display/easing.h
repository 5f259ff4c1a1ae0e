#pragma once

#include <functional>
#include <string>

/// Maps the share of the time to the share of the way, both 0 to 1. It may overshoot.
using Easing = std::function<double(double)>;

namespace easing {

double linear(double t);
double easeIn(double t);      // t³
double easeOut(double t);     // (t - 1)³ + 1
double easeInBack(double t);  // s = 1.70158
double easeOutBack(double t);
double easeInElastic(double t);
double easeOutElastic(double t);
double easeInBounce(double t);
double easeOutBounce(double t);

// Two halves, each over half the time: "in" first, or "out" first.
double easeInOut(double t);
double easeOutIn(double t);
double easeInOutBack(double t);
double easeOutInBack(double t);
double easeInOutElastic(double t);
double easeOutInElastic(double t);
double easeInOutBounce(double t);
double easeOutInBounce(double t);

/// The curves by name ("easeOutBack"); the game can add its own. An unknown name is an error.
const Easing& named(const std::string& name);
void add(const std::string& name, Easing easing);

}  // namespace easing
