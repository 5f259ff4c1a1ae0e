/*
 * Answers the consent window and the data merge window by taps, and compares the living objects
 * before and after a second round to show that neither leaves any behind. Both windows hand out an
 * asynchronous result, which one helper listens to while it taps the buttons in turn.
 */
#include "screens/view/player.h"
#include "screens/view/windows/consent/gdpr_window.h"
#include "screens/view/windows/merge/data_merge_window.h"

namespace view {
namespace {

using StartWindowTest = PlayerTest;

TEST_F(StartWindowTest, TheyGiveTheirAnswersAndLeaveNothingBehind) {
    using model::dataStorage::DataProxy;
    using model::dataStorageRemote::MergeResult;
    arriveHome();
    const auto answerOf = [&](const Ref<IAsyncResult>& question, std::vector<std::string> taps) {
        Value answer;
        question->handle(nullptr, [&](const Value&, const Value& result) { answer = result; });
        wait(1);
        for (const std::string& each : taps) {
            // The answer must still be missing before every tap, so only the last one may give it.
            EXPECT_TRUE(answer.isNone());
            tap(each);
            wait(1);
        }
        return answer;
    };
    const auto askBoth = [&] {
        EXPECT_EQ(answerOf(make<GdprLicenseWindowProducer>("")->produceLicenseWindow(injector()),
                           {"#accept"}),
                  Value(WindowResult::SUCCESS));
        // The local choice is taken back by "#choose_again", so REMOTE shows that the last choice
        // counts.
        EXPECT_EQ(answerOf(injector().create<DataMergeWindow>()->display(make<DataProxy>(),
                                                                         make<DataProxy>()),
                           {"#choose_local", "#choose_again", "#choose_remote", "#confirm"}),
                  Value(MergeResult::REMOTE));
    };
    // The first round runs before the count, so that what is made once and then kept doesn't look
    // like a leak.
    askBoth();
    const auto before = Object::living();
    askBoth();
    EXPECT_EQ(Object::living(), before);
}

}  // namespace
}  // namespace view
