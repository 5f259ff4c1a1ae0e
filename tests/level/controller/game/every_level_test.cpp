/*
 * Opens the shipped levels one after another and expects the screen to show no differences from
 * the board. The test parameter is the number of a share, and the shares together go through the
 * sorted list of files without opening one twice.
 */
#include <algorithm>
#include <filesystem>

#include "board/level_test.h"
#include "match3/shipped_levels.h"
#include "optimized.h"
#include "silence.h"

namespace controller {
namespace {

/// Each share of the levels can run in a process of its own.
class EveryLevel : Silence,
                   public view::games::LevelTest,
                   public testing::WithParamInterface<size_t> {
public:
    static constexpr size_t shares = 2;

protected:
    /// Of all sequences.
    static std::vector<std::filesystem::path> levelFiles() {
        std::vector<std::filesystem::path> files;
        for (const std::filesystem::path& each :
             std::filesystem::recursive_directory_iterator(match3::test::shippedFolder)) {
            if (each.stem().string().starts_with("level_")) files.push_back(each);
        }
        // A directory is read in no particular order, and shares in separate processes must agree
        // on the index of each file.
        std::ranges::sort(files);
        return files;
    }
};

TEST_P(EveryLevel, OpensOnTheScreenWithAllItsPictures) {
    const std::vector<std::filesystem::path> files = levelFiles();
    ASSERT_GT(files.size(), match3::test::firstLevelsCount);
    const size_t step = optimized ? 1 : 51;
    // With a step of 51, share 0 opens files 0, 102 and 204, and share 1 opens 51 and 153; with a
    // step of 1 they take the even and the odd ones.
    for (size_t i = GetParam() * step; i < files.size() && !HasFailure(); i += shares * step) {
        SCOPED_TRACE(files[i].string());
        player.open(player.read(files[i]));
        ASSERT_TRUE(player.free());
        EXPECT_EQ(player.differences(), std::vector<std::string>());
    }
}

INSTANTIATE_TEST_SUITE_P(Shipped, EveryLevel, testing::Range(size_t{0}, EveryLevel::shares));

}  // namespace
}  // namespace controller
