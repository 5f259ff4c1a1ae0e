#pragma once

/// The ids by which errors of the machine can be told apart, see `Error::id()`.
namespace failure {

/// A file, a server or a connection didn't give what it should.
constexpr int inputOutput = 2032;
/// A server couldn't prove who it is.
constexpr int security = 2048;
/// The disk is full.
constexpr int noSpace = 3004;

}  // namespace failure
