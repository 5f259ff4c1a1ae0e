#pragma once

#include "screens/view/windows/window_roles.h"
#include "ui/notification_line.h"

namespace view {

/// A band across the screen that says one short thing. It falls in from above and leaves downwards.
class LineWindow : public LayoutWindow,
                   public IWindowWithPresentationSound,
                   public virtual ILineWindowWithPresentationEffect {
public:
    /// While it says no, nothing closes the line.
    virtual bool canClose() const { return true; }

    Ref<IRectangleFitFromRatio> showEffect() override;
    double getShowEffectDuration(double usual) const override { return 2 * usual; }
    DisplayObject* lineDecorImage() override { return clipBinding().getElement("#line_decor"); }
    std::string windowPresentationSoundName() const override { return {}; }

    assets::LocalizableTextField* description() const;
    /// The row of the picture and the text.
    LayoutGroup* overall() const;

protected:
    explicit LineWindow(Ref<ClipBinding> clip);

    /// Gives the picture and the text together this share of the line's width.
    void fitDescription(double share);
};

/// A line that tells how things stand: the level is won, the board was shuffled. All its four
/// pictures are hidden; each kind shows the one that it needs.
class AbstractLineView : public LineWindow, public IWindowWithAutoClose {
public:
    explicit AbstractLineView(const Ref<ui::I_notification_line>& clip)
        : LineWindow(clip), clip_(clip) {}
    void init() override;

    int autoCloseTimeout() const override { return 0; }
    void autoCloseApply() override { close(); }

    ui::I_notification_line& clip() const { return *clip_; }
    DisplayObject* lineLifeImage() const { return clip_->life_img(); }
    DisplayObject* lineLifeUnlimImage() const { return clip_->unlim_life_img(); }
    DisplayObject* lineTimeImage() const { return clip_->time_img(); }
    DisplayObject* lineShuffleImage() const { return clip_->shuffle_img(); }

private:
    const Ref<ui::I_notification_line> clip_;
};

}  // namespace view
