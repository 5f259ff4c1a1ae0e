#include "platform/system/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <system_error>

#include "platform/system/failure.h"

FolderLock::FolderLock(const File& folder) {
    if (!folder.exists()) folder.makeFolder();
    descriptor_ = open(folder.path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor_ < 0) {
        const std::string reason = std::generic_category().message(errno);
        throw FileError("Can't use " + folder.path() + ": " + reason, failure::inputOutput);
    }
    // A file system that knows no locks keeps nobody out.
    refused_ = flock(descriptor_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

FolderLock::~FolderLock() {
    close(descriptor_);
}
