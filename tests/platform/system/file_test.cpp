#include <sys/mount.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <unistd.h>

#include <fstream>

#include "../core/encoding/damage.h"
#include "fixture.h"
#include "make_zip.h"
#include "platform/core/encoding/base64.h"
#include "platform/system/cipher.h"
#include "platform/system/failure.h"
#include "platform/system/zip.h"
#include "private_world.h"

namespace {

class FileTest : public SystemTest {
protected:
    std::vector<std::string> names(const File& folder) const {
        std::vector<std::string> names;
        for (const File& file : folder.list()) names.push_back(file.name());
        return names;
    }
};

TEST_F(FileTest, WritesReadsListsAndRemoves) {
    const File file = folder_.at("tables/coins.json");
    EXPECT_FALSE(file.exists());
    EXPECT_THROW(file.read(), FileError);
    file.write("old");
    file.write("new, and longer");
    folder_.at("tables/a").write("");
    EXPECT_EQ(file.readText(), "new, and longer");
    EXPECT_EQ(names(folder_.at("tables")), (Log{"a", "coins.json"}));
    EXPECT_TRUE(folder_.at("tables").isFolder());
    folder_.at("tables").remove();
    folder_.at("tables").remove();
    EXPECT_TRUE(folder_.list().empty());
}

TEST_F(FileTest, NeverLeavesItsFolder) {
    const File root = folder_.at("root");
    folder_.at("secret").write("secret");
    root.at("inside").write("x");
    ASSERT_EQ(symlink("../secret", (root.path() + "/link").c_str()), 0);
    ASSERT_EQ(symlink("/etc", (root.path() + "/etc").c_str()), 0);
    ASSERT_EQ(symlink("inside", (root.path() + "/good").c_str()), 0);
    const File own(root.path() + "/");
    for (const std::string path : {"", "..", "../secret", "a/../../secret", "/etc/passwd", "link",
                                   "etc/passwd", "etc/new", "link/x"}) {
        EXPECT_THROW(own.at(path), FileError) << path;
    }
    EXPECT_EQ(own.at("good").readText(), "x");
    EXPECT_EQ(own.at("..hidden").name(), "..hidden");
    for (const File& each : own.list()) EXPECT_EQ(each.readText(), "x");
}

TEST_F(FileTest, ReadsWhileTheGameGoesOn) {
    folder_.at("big").write(std::string(1000000, 'x'));
    size_t size = 0;
    bool failed = false;
    folder_.at("big").read(nullptr, [&](std::future<Bytes> bytes) { size = bytes.get().size(); });
    folder_.at("none").read(nullptr, [&](std::future<Bytes> bytes) {
        EXPECT_THROW(bytes.get(), FileError);
        failed = true;
    });
    auto owner = make<Owner>();
    folder_.at("big").read(owner.get(), [](std::future<Bytes>) { FAIL() << "its owner is gone"; });
    owner->destroy();
    EXPECT_EQ(size, 0u) << "never inside the call";
    pass(0);
    EXPECT_EQ(size, 1000000u);
    EXPECT_TRUE(failed);
}

TEST_F(FileTest, KeepsTheOldContentWhenTheDiskIsFull) {
    folder_.at("disk").makeFolder();
    const int result = inPrivateWorld(CLONE_NEWNS, [this] {
        const File disk = folder_.at("disk");
        if (mount("none", disk.path().c_str(), "tmpfs", 0, "size=64k") != 0) return 1;
        disk.at("table").write("precious");
        try {
            disk.at("table").write(std::string(1000000, 'x'));
            return 2;
        } catch (const FileError& error) {
            if (error.id() != failure::noSpace) return 3;
        }
        return disk.at("table").readText() == "precious" && disk.list().size() == 1 ? 0 : 4;
    });
    if (result < 0) GTEST_SKIP() << "This machine lets nobody mount a disk";
    EXPECT_EQ(result, 0);
}

TEST_F(FileTest, KeepsTheOldContentWhenFilesMustNotGrow) {
    const File file = folder_.at("coins.json");
    file.write("100");
    rlimit before{};
    getrlimit(RLIMIT_FSIZE, &before);
    const rlimit few{1000, before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &few);
    EXPECT_THROW(file.write(std::string(2000, '9')), FileError);
    setrlimit(RLIMIT_FSIZE, &before);
    EXPECT_EQ(file.readText(), "100");
}

TEST_F(FileTest, UnpacksArchives) {
    const std::string large(1000000, 'x');
    const std::vector<std::pair<std::string, std::string>> files = {
        {"a/", ""}, {"a/b.txt", "hello"}, {"large", large}};
    const ZipArchive archive(makeZip(folder_, files));
    ASSERT_EQ(archive.entries().size(), 3u);
    EXPECT_TRUE(archive.entries()[0].isFolder);
    EXPECT_EQ(archive.entries()[1].name, "a/b.txt");
    EXPECT_EQ(textOf(archive.read(1, 5)), "hello");
    EXPECT_EQ(archive.read(2, 1000000).size(), 1000000u);
    EXPECT_THROW(archive.read(2, 999999), DataError);

    for (const std::string bad : {"../evil", "/etc/evil", "a/../../evil"}) {
        EXPECT_THROW(ZipArchive{makeZip(folder_, {{bad, "x"}})}, DataError) << bad;
    }
}

TEST_F(FileTest, RefusesDamagedArchives) {
    const std::string data =
        File(makeZip(folder_, {{"a.txt", "hello hello hello hello"}, {"b", "b"}})).readText();
    const File damaged = folder_.at("damaged.zip");
    const int refused = readDamaged(data, [&](const std::string& content) {
        damaged.remove();
        std::ofstream(damaged.path()) << content;
        const ZipArchive archive(damaged.path());
        for (size_t i = 0; i < archive.entries().size(); ++i) archive.read(i, 1000);
    });
    EXPECT_GT(refused, static_cast<int>(data.size())) << "at least whatever is cut short";
}

class SettingsTest : public SystemTest {
protected:
    static Ref<Settings> open(Settings::Kind kind) { return Settings::open(kind, "model::Login$"); }
    /// As if the program had ended and started again.
    void restart() {
        pass(0);
        Settings::closeAll();
    }
    /// All that lies on the disk.
    std::string disk(const File& folder) const {
        std::string content;
        for (const File& each : folder.list()) {
            content += each.name() + "\n" + (each.isFolder() ? disk(each) : each.readText());
        }
        return content;
    }
};

TEST_F(SettingsTest, LastAsLongAsTheyShould) {
    for (const auto& [kind, lasts] :
         {std::pair(Settings::Kind::Plain, true), std::pair(Settings::Kind::Secure, true),
          std::pair(Settings::Kind::Session, false)}) {
        open(kind)->write("level", {1, 0, 255});
        open(kind)->write("empty", {});
        open(kind)->write("gone", {1});
        open(kind)->remove("gone");
        EXPECT_EQ(*open(kind)->read("level"), (Bytes{1, 0, 255}));
        restart();
        ASSERT_EQ(open(kind)->read("level") != nullptr, lasts);
        if (!lasts) continue;
        EXPECT_EQ(*open(kind)->read("level"), (Bytes{1, 0, 255}));
        EXPECT_TRUE(open(kind)->read("empty")->empty());
        EXPECT_EQ(open(kind)->read("gone"), nullptr);
    }
}

TEST_F(SettingsTest, ReachTheDiskOnceAfterTheTurnAndAtTheEnd) {
    const auto settings = open(Settings::Kind::Plain);
    settings->write("a", {1});
    EXPECT_TRUE(folder_.list().empty());
    pass(0);
    const std::string first = disk(folder_);
    EXPECT_FALSE(first.empty());
    settings->write("a", {2});
    application_->quit();
    pass(0);
    EXPECT_NE(disk(folder_), first);
}

TEST_F(SettingsTest, SecureOnesHoldNothingReadable) {
    const std::string password = "correct horse battery";
    open(Settings::Kind::Secure)->write("password", Bytes(password.begin(), password.end()));
    pass(0);
    const std::string content = disk(folder_);
    for (const std::string& secret :
         {password, std::string("password"), encodeBase64(bytesOf(password))}) {
        EXPECT_EQ(content.find(secret), content.npos) << secret;
    }
    struct stat key {};
    ASSERT_EQ(stat(folder_.at("secure.key").path().c_str(), &key), 0);
    EXPECT_EQ(key.st_mode & 0777, 0600u);
}

TEST_F(SettingsTest, SecureOnesAreNeverWrittenInTheClear) {
    // So that there can be no key.
    folder_.at("secure.key").makeFolder();
    folder_.at("damaged").write("");
    open(Settings::Kind::Secure)->write("password", {1});
    EXPECT_TRUE(reported_.empty());
    pass(0);
    EXPECT_FALSE(reported_.empty());
    EXPECT_EQ(disk(folder_), "damaged\nsecure.key\n");
}

TEST_F(SettingsTest, WhatCannotBeReadIsPutAside) {
    for (const auto& [kind, file] :
         {std::pair(Settings::Kind::Plain, "settings/model%3A%3ALogin%24.data"),
          {Settings::Kind::Secure, "secure/model%3A%3ALogin%24.data"},
          {Settings::Kind::Secure, "secure.key"}}) {
        open(kind)->write("a", {1});
        restart();
        ASSERT_TRUE(folder_.at(file).exists()) << file;
        folder_.at(file).remove();
        folder_.at(file).makeFolder();
        EXPECT_EQ(open(kind)->read("a"), nullptr) << file;
        EXPECT_TRUE(folder_.at("damaged").at(folder_.at(file).name()).exists()) << file;
        open(kind)->write("a", {2});
        restart();
        EXPECT_EQ(*open(kind)->read("a"), Bytes{2}) << file;
        folder_.at("damaged").remove();
    }
}

TEST_F(SettingsTest, DamagedOnesStartEmptyAndLoseNothing) {
    for (const Settings::Kind kind : {Settings::Kind::Plain, Settings::Kind::Secure}) {
        open(kind)->write("a", {1});
        restart();
        const File file =
            folder_.at(kind == Settings::Kind::Plain ? "settings" : "secure").list().at(0);
        const std::string damaged = file.readText().substr(1);
        file.write(damaged);
        reported_.clear();
        EXPECT_EQ(open(kind)->read("a"), nullptr);
        EXPECT_TRUE(reported_.empty()) << "not while its owner is being made";
        pass(0);
        EXPECT_FALSE(reported_.empty());
        EXPECT_EQ(folder_.at("damaged").list().at(0).readText(), damaged);
        open(kind)->write("a", {2});
        restart();
        EXPECT_EQ(*open(kind)->read("a"), Bytes{2});
        folder_.at("damaged").remove();
    }
}

TEST(Cipher, NoticesEveryChange) {
    const Bytes key = randomBytes(32);
    const Bytes secret = encrypt(bytesOf("hello"), key, "greeting");
    EXPECT_EQ(textOf(decrypt(secret, key, "greeting")), "hello");
    EXPECT_NE(encrypt(bytesOf("hello"), key, "greeting"), secret);
    EXPECT_THROW(decrypt(secret, key, "farewell"), DataError);
    EXPECT_THROW(decrypt(secret, randomBytes(32), "greeting"), DataError);
    const int versions = static_cast<int>(secret.size()) * 4;
    EXPECT_EQ(
        readDamaged(std::string(textOf(secret)),
                    [&](const std::string& data) { decrypt(bytesOf(data), key, "greeting"); }),
        versions);
}

}  // namespace
