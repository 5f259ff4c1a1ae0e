#pragma once

#include <exception>
#include <string>

/// The functions that have led to the place where an error was made, for whoever looks for the
/// mistake that a player has met: one a line, the innermost first, without those of the standard
/// library. One without a name is its place in the program, "+1a2b3c".
///
/// Only the latest errors are remembered; for an older one the answer is empty.
std::string callsTo(const std::exception_ptr& error);
