#pragma once

#include <optional>
#include <vector>

#include "datafiles/model/text/text_item.h"
#include "platform/core/context.h"
#include "screens/model/tutorialTip/advice.h"
#include "screens/view/application/application_view.h"

namespace ui {
class system_tutorial_tip;
}
namespace utils {
class DisplayPresentation;
}
namespace view {
class IPresentationEffect;
}
namespace model::diary {
class DialogAsset;
class ReplicAsset;
}  // namespace model::diary
namespace model::diaryCharacters {
class ICharacter;
}

namespace model::tutorialTip {

/// A speech bubble that hangs from the top of the screen and takes no touches. Once it is released
/// it swings away and ends.
class TipHandle final : public ISuspended, public IAnimatable {
public:
    TipHandle(Ref<ui::system_tutorial_tip> clip, Container& layer, Ref<Clock> clock);
    void init() override;

    /// Whether it is shown, or coming. A hidden tip keeps its text and its speaker.
    bool enabled() const;
    void setEnabled(bool enabled);

    TipHandle* text(const Ref<text::ITextItem>& text);
    /// The fairy, unless said otherwise. Only she and the witch have a portrait.
    TipHandle* character(const diaryCharacters::ICharacter& speaker);
    /// Another way to come and go.
    TipHandle* presentation(Ref<view::IPresentationEffect> effect);

    // ---- Above what it hangs: the middle of the screen, unless said otherwise.

    TipHandle* target(Ref<DisplayObject> object);
    /// In the space of the tip's layer.
    TipHandle* targetRect(const Rectangle& place);
    Rectangle getBoundsOf(const DisplayObject& object) const;
    /// It covers as little of these places as it can, in the space of `owner`: it moves aside, and
    /// a short text gets a lower bubble. May be called several times.
    /// Places of more weight are covered last.
    TipHandle* keepClearOf(Ref<DisplayObject> owner, std::vector<Rectangle> places,
                           double weight = 1);

    void release() override;
    void advanceTime(double seconds) override;

protected:
    void onDestroy() override;

private:
    /// How the bubble holds its text.
    struct Shape {
        int lines;
        double height;
    };
    struct Kept {
        Ref<DisplayObject> owner;
        std::vector<Rectangle> places;
        double weight;
    };
    /// Such a place in the space of the layer.
    struct Reached {
        Rectangle place;
        double weight;
        bool operator==(const Reached&) const = default;
    };
    /// A left edge, and how much is covered there.
    struct Spot {
        double left;
        double covered;
    };

    void showPortrait(const std::string& name);
    Rectangle place() const;
    Rectangle screen() const;
    std::vector<Reached> keptPlaces() const;
    void arrange();
    void takeShape(const Shape& shape);
    Spot bestSpot() const;

    const Ref<ui::system_tutorial_tip> clip_;
    const Ref<Container> layer_;
    const Ref<Container> holder_ = make<Container>();
    const Ref<Clock> clock_;
    Ref<DisplayPresentation> presentation_;
    Ref<DisplayObject> target_;
    std::optional<Rectangle> targetRect_;
    std::vector<Kept> kept_;
    /// What it was arranged for, in the space of the layer.
    Rectangle above_;
    std::vector<Reached> reached_;
    bool arranged_ = false;
    bool released_ = false;
};
using ITipHandle = TipHandle;

/// Shows tips.
class TutorialTip final : public IAdvice {
public:
    explicit TutorialTip(Inject in) : injector_(in.injector()), view_(in) {}

    /// Without a container it lies above all windows.
    Ref<ITipHandle> display(Container* container = nullptr);

    // For a moment: until the player touches the screen, or five seconds have passed.
    void tell(const Ref<text::ITextItem>& text);
    /// Tells the first line of the dialog, if it has one.
    void tell(const diary::DialogAsset& dialog);
    void advise(const std::string& dialog) override;

private:
    Ref<ITipHandle> displayForAMoment();

    Injector& injector_;
    const Later<view::IApplicationView> view_;
};
using ITutorialTip = TutorialTip;

/// A tip that says a dialog line by line: the first one at once, each other when it is told to.
class TipFromDialogAsset final : public ISuspended {
public:
    TipFromDialogAsset(const diary::DialogAsset& dialog, ITutorialTip& tips,
                       Container* container = nullptr);
    void init() override { next(); }

    /// False when there is no further line: then the tip has gone.
    bool next();
    bool enabled() const { return tip_ && tip_->enabled(); }
    void setEnabled(bool enabled) {
        if (tip_) tip_->setEnabled(enabled);
    }
    void keepClearOf(Ref<DisplayObject> owner, std::vector<Rectangle> places, double weight = 1) {
        if (tip_) tip_->keepClearOf(std::move(owner), std::move(places), weight);
    }
    void release() override {
        if (tip_) std::exchange(tip_, nullptr)->release();
    }

private:
    const std::vector<Ref<diary::ReplicAsset>> lines_;
    size_t said_ = 0;
    Ref<ITipHandle> tip_;
};

}  // namespace model::tutorialTip
