/*
 * Builds a zip archive from names and contents held in memory, for tests that need one, and
 * replaces the archive an earlier call left in the same folder.
 */
#pragma once

#include <gtest/gtest.h>
#include <zip.h>

#include <string>
#include <utility>
#include <vector>

#include "platform/system/file.h"

/// Packs these files, folders where the name ends in "/", and tells where the archive is.
inline std::string makeZip(const File& folder,
                           const std::vector<std::pair<std::string, std::string>>& files) {
    const std::string path = folder.path() + "/made.zip";
    zip_t* archive = zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    for (const auto& [name, content] : files) {
        if (name.ends_with('/')) {
            zip_dir_add(archive, name.c_str(), 0);
        } else {
            // libzip doesn't copy the buffer and reads it only in zip_close, so the contents must
            // live until then.
            zip_file_add(archive, name.c_str(),
                         zip_source_buffer(archive, content.data(), content.size(), 0), 0);
        }
    }
    EXPECT_EQ(zip_close(archive), 0);
    return path;
}
