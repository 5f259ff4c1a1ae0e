#pragma once

#include <string>

#include "board/notify/game/game_signals.h"
#include "platform/core/injector.h"
#include "screens/view/windows/line_view.h"

// The bands that cross the board. Each goes by itself, or at a tap.

namespace ui {
class I_game_tasks_line_window;
}

namespace view::gameWindows {

/// Says what is to be done, before the first move.
class TasksLineWindowView final : public LayoutWindow,
                                  public IWindowWithPresentationSound,
                                  public ILineWindowWithPresentationEffect,
                                  public IWindowClosedOnTouch,
                                  public IWindowWithAutoClose {
public:
    TasksLineWindowView(Inject in, const Ref<ui::I_game_tasks_line_window>& clip);
    void init() override;

    Ref<IRectangleFitFromRatio> showEffect() override;
    double getShowEffectDuration(double usual) const override { return 3 * usual; }
    DisplayObject* lineDecorImage() override { return nullptr; }
    std::string windowPresentationSoundName() const override { return {}; }
    int autoCloseTimeout() const override;
    void autoCloseApply() override { close(); }

private:
    Injector& injector_;
    const Ref<ui::I_game_tasks_line_window> clip_;
};

/// A picture and a few words on how the level goes. Only another line of the same class is shown
/// above it.
class LevelLineView : public AbstractLineView, public ITopMostWindow, public IWindowClosedOnTouch {
public:
    using AbstractLineView::AbstractLineView;
    void init() override;

    bool canShowWindowOwer(const ITopMostWindow& other) const override {
        return typeid(other) == typeid(*this);
    }
    int autoCloseTimeout() const override { return 3000; }
};

/// The level is lost or left. The heart is broken if that has cost a life.
class GameFaultLineView final : public LevelLineView {
public:
    GameFaultLineView(const Ref<ui::I_notification_line>& clip, bool lifeLost)
        : LevelLineView(clip), lifeLost_(lifeLost) {}
    void init() override;

    std::string windowPresentationSoundName() const override { return "game_fail_window"; }

private:
    const bool lifeLost_;
};

/// There is no move, so the board will be shuffled.
class ShuffleLineView final : public LevelLineView {
public:
    using LevelLineView::LevelLineView;
    void init() override;

    double getShowEffectDuration(double) const override { return 0.5; }
    int autoCloseTimeout() const override { return 1000; }
};

/// The level is won, and the pet jumps for joy.
class GameWinnerLineView final : public LevelLineView {
public:
    GameWinnerLineView(Inject in, const Ref<ui::I_notification_line>& clip)
        : LevelLineView(clip), injector_(in.injector()), level_(in) {}
    void init() override;

    void destroyWindow() override { destroy(); }
    std::string windowPresentationSoundName() const override { return "game_complete_window"; }

private:
    Injector& injector_;
    const Ref<notify::IGameScreenRequest> level_;
};

}  // namespace view::gameWindows
