#pragma once

#include <deque>
#include <optional>
#include <vector>

#include "platform/core/injector.h"
#include "platform/display/clock.h"
#include "rewards/model/drop/drop_source.h"
#include "screens/view/windows/window_roles.h"
#include "screens/view/windows/window_with_back_key.h"
#include "utils/async/async_result.h"

namespace ui {
class system_drop_effect;
}

namespace view::drop {

/// A reward for the drop window.
struct DropEffectItem {
    Ref<model::drop::IDropSourceInfo> info;
    /// May be null.
    Ref<model::drop::IDropRequestGroup> group;
    /// Releasing it pays the reward.
    Ref<ISuspended> suspend;
};
using DropEffectItems = std::vector<DropEffectItem>;

/// A drop window that is open or waits for its turn, and takes further rewards meanwhile.
class IDropEffectView : public virtual Object {
public:
    virtual void appendItems(const DropEffectItems& entries) = 0;
};

/// The moment in which the player sees what he has won: a sun turns behind one reward after the
/// other. It can't be closed before he has seen them all. However it ends, they are all paid by
/// then.
class DropEffectView final : public LayoutWindow,
                             public IDropEffectView,
                             public IAnimatable,
                             public IWindowWithPresentationEffect,
                             public IWindowWithPresentationSound,
                             public IWindowWithColoredBackground,
                             public IWindowWithFlags,
                             public IWindowWithTouchOut,
                             public IWindowWithBackKey {
public:
    /// They are shown by their priority.
    static Ref<DropEffectView> create(Injector& injector, DropEffectItems entries);
    explicit DropEffectView(Ref<ui::system_drop_effect> clip);

    ui::system_drop_effect& clip() const { return *clip_; }

    /// These come last, whatever their priority.
    void appendItems(const DropEffectItems& entries) override;
    std::optional<DropEffectItem> popItem();
    /// The back key does what a tap does.
    Signal<> backPressed;

    /// Succeeds when everything is paid.
    Ref<IAsyncResult> dropEffectComplete() const { return complete_; }
    void doDropEffectComplete();

    void advanceTime(double seconds) override;

    void destroyWindow() override { doDropEffectComplete(); }
    Ref<IRectangleFitFromRatio> showEffect() override;
    std::string windowPresentationSoundName() const override { return "drop_effect_view"; }
    bool enabledColoredBackgroundAlpha() const override { return false; }
    Ref<ISet> windowFlags() override { return flags_; }
    void touchOutOfWindow() override {}
    void backKeyPressed() override { backPressed.dispatch(); }

protected:
    void onDestroy() override { doDropEffectComplete(); }

private:
    class Result;
    Result& result();

    const Ref<ui::system_drop_effect> clip_;
    const Ref<ISet> flags_;
    std::deque<DropEffectItem> waiting_;
    /// Of all its rewards, shown or not.
    std::vector<Ref<ISuspended>> payments_;
    const Ref<PromiseResult> complete_ = make<PromiseResult>();
};

}  // namespace view::drop
