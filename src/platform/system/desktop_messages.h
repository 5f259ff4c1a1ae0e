#pragma once

#include <string>

#include "platform/core/object.h"

/// Shows messages beside the player's other windows, by the service that his desktop has for them.
/// Where none runs, nothing happens.
class DesktopMessages : public virtual Object {
public:
    /// Who they are from: a name and the file of a picture.
    DesktopMessages(std::string program, std::string icon)
        : program_(std::move(program)), icon_(std::move(icon)) {}

    /// Whether there can be such a service.
    virtual bool available() const;
    virtual void show(const std::string& title, const std::string& text);

    /// Tells the player why the program ends before he has seen it, in a box of its own. Who clicked
    /// on it in a menu has no error stream.
    static void showFailure(const std::string& program, const std::string& reason);

private:
    const std::string program_;
    const std::string icon_;
};
