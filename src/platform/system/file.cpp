#include "platform/system/file.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <csignal>
#include <cstdlib>
#include <filesystem>
#include <system_error>

#include "platform/system/failure.h"
#include "platform/system/jobs.h"

namespace fs = std::filesystem;

namespace {

std::string& installationFolder() {
    static std::string folder = fs::read_symlink("/proc/self/exe").parent_path();
    return folder;
}

std::string& storageFolder() {
    static std::string folder;
    return folder;
}

[[noreturn]] void fail(const std::string& what, const std::string& path, int code) {
    const bool full = code == ENOSPC || code == EDQUOT;
    throw FileError(what + " " + path + ": " + std::generic_category().message(code),
                    full ? failure::noSpace : failure::inputOutput);
}

void check(const std::error_code& error, const std::string& what, const std::string& path) {
    if (error) fail(what, path, error.value());
}

bool isInside(const fs::path& path, const fs::path& folder) {
    return std::ranges::mismatch(folder, path).in1 == folder.end();
}

/// An open file that closes itself.
class Descriptor {
public:
    Descriptor(const std::string& path, int flags, unsigned permissions = 0)
        : number_(open(path.c_str(), flags | O_CLOEXEC, permissions)) {}
    ~Descriptor() {
        if (number_ >= 0) close(number_);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    bool isOpen() const { return number_ >= 0; }
    int number() const { return number_; }

private:
    int number_;
};

bool writeAll(int file, std::span<const uint8_t> bytes) {
    // Where the system limits the size of files, it would end the program rather than refuse.
    [[maybe_unused]] static const auto before = std::signal(SIGXFSZ, SIG_IGN);
    while (!bytes.empty()) {
        const ssize_t written = ::write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written < 0) return false;
        bytes = bytes.subspan(static_cast<size_t>(written));
    }
    return fsync(file) == 0;
}

}  // namespace

File File::installation() {
    return File(installationFolder());
}
void File::setInstallation(const std::string& folder) {
    installationFolder() = folder;
}

File File::storage() {
    if (storageFolder().empty()) throw FileError("No folder for the player's files is set");
    return File(storageFolder());
}
void File::setStorage(const std::string& folder) {
    storageFolder() = folder;
}

std::string File::userFolder(const std::string& program) {
    // The system's rules ask to ignore a relative path here.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && data[0] == '/') {
        return std::string(data) + "/" + program;
    }
    const char* home = std::getenv("HOME");
    if (!home) throw FileError("The home folder is unknown");
    return std::string(home) + "/.local/share/" + program;
}

File File::makeTemporary() {
    std::string path = fs::temp_directory_path() / "folder-XXXXXX";
    if (!mkdtemp(path.data())) fail("Can't make", path, errno);
    return File(path);
}

File::File(const std::string& root) {
    std::error_code error;
    fs::path folder = fs::weakly_canonical(fs::absolute(root), error);
    check(error, "Can't find", root);
    if (!folder.has_filename()) folder = folder.parent_path();  // "folder/"
    root_ = path_ = folder;
}

bool File::leadsOut(const std::string& path) {
    const fs::path asked(path);
    return path.empty() || path.find('\0') != path.npos || asked.is_absolute() ||
           std::ranges::find(asked, "..") != asked.end();
}

File File::at(const std::string& path) const {
    if (leadsOut(path)) {
        throw FileError("Not a path inside of " + path_ + ": " + path, failure::inputOutput);
    }
    // Links are followed first, then the result must still be below the root.
    std::error_code error;
    const fs::path found = fs::weakly_canonical(fs::path(path_) / path, error);
    check(error, "Can't find", path);
    if (!isInside(found, root_)) {
        throw FileError("A link leads out of " + root_ + ": " + path, failure::inputOutput);
    }
    return File(root_, found);
}

std::string File::name() const {
    return fs::path(path_).filename();
}

File File::parent() const {
    return File(root_, fs::path(path_).parent_path());
}

bool File::exists() const {
    std::error_code error;
    return fs::exists(path_, error);
}

bool File::isFolder() const {
    std::error_code error;
    return fs::is_directory(path_, error);
}

std::vector<File> File::list() const {
    std::vector<File> files;
    if (!exists()) return files;
    std::error_code error;
    for (fs::directory_iterator each(path_, error), end; !error && each != end;
         each.increment(error)) {
        std::error_code broken;  // a link to nowhere
        const fs::path found = fs::weakly_canonical(each->path(), broken);
        if (!broken && isInside(found, root_)) files.push_back(File(root_, found));
    }
    check(error, "Can't list", path_);
    std::ranges::sort(files, {}, &File::path_);
    return files;
}

Bytes File::read() const {
    const Descriptor file(path_, O_RDONLY);
    if (!file.isOpen()) fail("Can't read", path_, errno);
    Bytes bytes;
    struct stat info {};
    if (fstat(file.number(), &info) == 0) bytes.reserve(static_cast<size_t>(info.st_size));
    // Read to the end all the same: the system's own files don't tell their size.
    std::array<uint8_t, 65536> buffer;
    while (true) {
        const ssize_t count = ::read(file.number(), buffer.data(), buffer.size());
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) fail("Can't read", path_, errno);
        if (count == 0) return bytes;
        bytes.insert(bytes.end(), buffer.begin(), buffer.begin() + count);
    }
}

std::string File::readText() const {
    return std::string(textOf(read()));
}

void File::read(Object* owner, std::function<void(std::future<Bytes>)> done) const {
    Jobs::start(
        owner, [file = *this] { return file.read(); }, std::move(done));
}

void File::write(std::span<const uint8_t> bytes, unsigned permissions) const {
    parent().makeFolder();
    const std::string aside = path_ + ".new";
    {
        const Descriptor file(aside, O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW, permissions);
        if (!file.isOpen()) fail("Can't write", path_, errno);
        if (!writeAll(file.number(), bytes)) {
            const int code = errno;
            unlink(aside.c_str());
            fail("Can't write", path_, code);
        }
    }
    File(root_, aside).moveTo(*this);
}

void File::makeFolder() const {
    std::error_code error;
    fs::create_directories(path_, error);
    check(error, "Can't make", path_);
}

void File::remove() const {
    std::error_code error;
    fs::remove_all(path_, error);
    check(error, "Can't remove", path_);
}

void File::moveTo(const File& target) const {
    target.parent().makeFolder();
    std::error_code error;
    fs::rename(path_, target.path_, error);
    check(error, "Can't replace", target.path_);
}
