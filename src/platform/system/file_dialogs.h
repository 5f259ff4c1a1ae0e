#pragma once

#include <functional>
#include <optional>
#include <string>

#include "platform/core/object.h"

/// What a dialog asks the user for.
struct FileQuestion {
    enum class Kind {
        Folder,
        /// A file that exists.
        File,
        /// Where something shall be written. A file that exists is chosen only after a warning.
        NewFile,
    };

    Kind kind = Kind::Folder;
    std::string title = {};
    /// Where the search begins; the nearest folder above it, if it doesn't exist.
    std::string folder = {};
    /// Only files that end so are offered: ".xml".
    std::string ending = {};
    /// What is proposed for a new file.
    std::string name = {};
    /// The file that is meant by a text which is no file's name.
    std::function<std::string(const std::string& typed)> fullName = {};
};

/// Lets the user of a tool choose files and folders anywhere on the machine.
class IFileDialogs : public virtual Object {
public:
    /// The absolute path, or none when the user has cancelled.
    using Answer = std::function<void(const std::optional<std::string>& path)>;

    /// `answer` is called once, on a later turn, unless `owner` has ended. Null is no owner.
    virtual void ask(Object* owner, const FileQuestion& question, Answer answer) = 0;
};
