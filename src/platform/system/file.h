#pragma once

#include <future>
#include <string>
#include <vector>

#include "platform/core/encoding/bytes.h"
#include "platform/core/error.h"

class Object;

/// A file that can't be read or written; the id tells a full disk from the rest, see `failure`.
class FileError : public Error {
public:
    using Error::Error;
};

/// A file or folder, there or not, below a root that no path leads out of: neither by "..", nor by
/// an absolute path, nor through a link. It is only a name, so any thread may use it.
class File {
public:
    /// Where the program and its data are installed. The folder of the program itself unless set.
    static File installation();
    static void setInstallation(const std::string& folder);
    /// Where the player's files are. It must be set before.
    static File storage();
    static void setStorage(const std::string& folder);
    /// The place for the files of a player of that program, by the rules of the system.
    static std::string userFolder(const std::string& program);
    /// A new, empty folder of its own for files that may vanish.
    static File makeTemporary();

    /// A folder that was chosen outside of the program, as a new root.
    explicit File(const std::string& root);

    /// Something inside this folder. A path that leads out of the root is a `FileError`.
    File at(const std::string& path) const;
    /// Whether the path would leave any folder: it is absolute, climbs up or names nothing.
    static bool leadsOut(const std::string& path);

    const std::string& path() const { return path_; }
    std::string name() const;
    bool exists() const;
    bool isFolder() const;
    /// What the folder holds, by name; nothing when it doesn't exist.
    std::vector<File> list() const;

    Bytes read() const;
    std::string readText() const;
    /// Reads while the game goes on. The future gives the bytes or throws the error.
    void read(Object* owner, std::function<void(std::future<Bytes>)> done) const;

    /// Replaces the content in one step: whatever happens, the file holds the old bytes or the new
    /// ones. Missing folders are made. `permissions` are the system's, for secrets.
    void write(std::span<const uint8_t> bytes, unsigned permissions = 0666) const;
    void write(std::string_view text) const { write(bytesOf(text)); }

    void makeFolder() const;
    /// Removes the file, or a folder with all that it holds; nothing there is no error.
    void remove() const;
    /// Moves the file to `target`, in place of what is there.
    void moveTo(const File& target) const;

private:
    File(std::string root, std::string path) : root_(std::move(root)), path_(std::move(path)) {}

    File parent() const;

    std::string root_;
    std::string path_;
};
