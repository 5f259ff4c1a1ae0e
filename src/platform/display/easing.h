#pragma once

#include <functional>
#include <string>

/// Maps the share of the time to the share of the way, both 0 to 1. It may overshoot.
using Easing = std::function<double(double)>;

namespace easing {

double linear(double t);
double easeIn(double t);   // t³
double easeOut(double t);  // (t - 1)³ + 1
double easeInOut(double t);
double easeOutIn(double t);
double easeInBack(double t);  // s = 1.70158
double easeOutBack(double t);
double easeInOutBack(double t);
double easeOutInBack(double t);
double easeInElastic(double t);
double easeOutElastic(double t);
double easeInOutElastic(double t);
double easeInBounce(double t);
double easeOutBounce(double t);
double easeInOutBounce(double t);

/// The curves by name ("easeOutBack"); the game can add its own. An unknown name is an error.
const Easing& named(const std::string& name);
void add(const std::string& name, Easing easing);

}  // namespace easing
