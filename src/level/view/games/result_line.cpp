#include "level/view/games/result_line.h"

#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/line_view.h"

namespace view::games {
namespace {

using model::gameStatus::GameResult;

/// With the pet, which shares the player's joy or sorrow.
class ResultLineView final : public AbstractLineView, public IWindowClosedOnTouch {
public:
    ResultLineView(Inject in, const Ref<ui::I_notification_line>& clip, bool won)
        : AbstractLineView(clip), figures_(in), clock_(in.named(APPLICATION_CLOCK)), won_(won) {}

    void init() override {
        AbstractLineView::init();
        // The pet and the words stand in the middle together.
        description()->setFontSize(110);
        description()->setWidth(description()->textBounds().width + 10);
        pet_ = figures_->getCharacterWithClock("character_lim_tiny_wing", clock_);
        pet_->playAnimation(won_ ? "win" : "lose", true);
        clip().imagePlace()->addChild(pet_->displayObject());
    }
    void destroyWindow() override {
        pet_->release();
        AbstractLineView::destroyWindow();
    }

    int autoCloseTimeout() const override { return 2500; }
    std::string windowPresentationSoundName() const override {
        return won_ ? "game_complete_window" : "game_fail_window";
    }

private:
    Ref<model::displayAnimation::IDisplayAnimationsFactory> figures_;
    Ref<Clock> clock_;
    bool won_;
    Ref<model::displayAnimation::IDisplayAnimation> pet_;
};

std::string textsOf(const GameResult& result) {
    if (result.success()) return "winner_notification_line";
    return &result == GameResult::NO_MORE_SHUFFLE_VARIANTS ? "no_moves_notification_line"
                                                           : "fault_notification_line";
}

}  // namespace

void showResultLine(Injector& injector, const GameResult& result, std::function<void()> onClosed) {
    const auto line = injector.create<ResultLineView>(
        ui::notification_line_normal::create(injector, textsOf(result)), result.success());
    injector.get<IApplicationView>()->windowsQueue().appendWindow(line)->addResultHandler(
        nullptr, [onClosed = std::move(onClosed)](IWindow&, const Value&) { onClosed(); });
}

}  // namespace view::games
