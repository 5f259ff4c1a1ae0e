#pragma once

#include "platform/system/file.h"

/// Keeps other programs that ask for the same lock out of a folder, as long as it lives. The system
/// lifts it however the program ends, and it needs no room on the disk.
class FolderLock {
public:
    /// Makes the folder if it is missing. What can't be a folder is a `FileError`.
    explicit FolderLock(const File& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    /// Somebody else was there first.
    bool refused() const { return refused_; }

private:
    int descriptor_ = -1;
    bool refused_ = false;
};
