#pragma once

#include "datafiles/model/text/text_item.h"
#include "platform/core/context.h"
#include "screens/view/application/application_view.h"

namespace ui {
class system_tutorial_tip;
}
namespace utils {
class DisplayPresentation;
}
namespace model::diary {
class DialogAsset;
}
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

    TipHandle* text(const Ref<text::ITextItem>& text);
    /// The fairy, unless said otherwise. Only she and the witch have a portrait.
    TipHandle* character(const diaryCharacters::ICharacter& speaker);

    void release() override;
    void advanceTime(double seconds) override;

protected:
    void onDestroy() override;

private:
    void showPortrait(const std::string& name);

    const Ref<ui::system_tutorial_tip> clip_;
    const Ref<Container> holder_ = make<Container>();
    const Ref<Clock> clock_;
    Ref<DisplayPresentation> presentation_;
};
using ITipHandle = TipHandle;

/// Shows tips, above all windows.
class TutorialTip final : public virtual Object {
public:
    explicit TutorialTip(Inject in) : injector_(in.injector()), view_(in) {}

    Ref<ITipHandle> display();

    // For a moment: until the player touches the screen, or five seconds have passed.
    void tell(const Ref<text::ITextItem>& text);
    /// Its first line, if it has one.
    void tell(const diary::DialogAsset& dialog);

private:
    Ref<ITipHandle> displayForAMoment();

    Injector& injector_;
    const Later<view::IApplicationView> view_;
};
using ITutorialTip = TutorialTip;

}  // namespace model::tutorialTip
