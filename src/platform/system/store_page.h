#pragma once

#include <string>

/// Shows the page of an Android package in the phone's own store.
bool openStorePage(const std::string& package);
