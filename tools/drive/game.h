#pragma once

#include <vector>

#include "app/config/mvc/game_root.h"
#include "app/config/mvc/start_switches.h"
#include "platform/core/injector.h"
#include "scenario.h"

/// The game in one of its modes: "normal", "math3_test", "math3_editor". The tutorial teaches the
/// player only where that is asked for. The pet has the body that the story begins with, unless one
/// is named. The player is new, unless there is a folder with his files; it keeps them.
Scenario::Program playGame(
    const std::string& mode, const std::vector<config::StartSwitch>& switches = {},
    bool lessons = false, const std::string& petForm = {}, const std::string& files = {},
    const config::PlatformConfigurations& platform = config::desktopConfigurations());
/// The container of the game that a scenario plays.
Injector& injectorOf(Scenario& scenario);
/// Closes the game and starts it with the files of that device. The one that it began on is
/// "first".
void startOnDevice(Scenario& scenario, const std::string& name);
/// The game is closed and, so many hours later, opened again.
void restartGame(Scenario& scenario, double hours = 0);
/// The device's clock goes on by so many hours at once.
void passHours(double hours);
/// The game starts again with what is on the disk at this moment, as after a crash.
void killGame(Scenario& scenario);
/// The name of an object's class, without where it belongs.
std::string kindOf(const Object& object);
