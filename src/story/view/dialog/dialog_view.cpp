/*
 * Puts a dialog on the screen as a window and closes that window once the dialog is over and
 * everything has left. DialogMediator listens to the controller's properties and turns them into
 * targets; advanceTime, run by the root clock, moves bars, text, speakers and pictures towards
 * these. Whether they show at all is decided in updateShown and kept in the view's enabled
 * trigger. On the way in, speakers wait for the bars; on the way out, the bars wait for the
 * speakers, and the window closes last.
 */
#include "story/view/dialog/dialog_view.h"

#include <cmath>

#include "home/view/home/location/location_view.h"
#include "level/view/gameWindows/line_views.h"
#include "platform/display/easing.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/utils/tween/act.h"
#include "ui/dialog_action_button.h"
#include "utils/binding/binding_group.h"
#include "utils/binding/value_handle.h"
#include "utils/flags/conditional_object_value.h"

namespace view {

using model::diary::DialogController;
using model::diary::IReplicAction;

namespace {

constexpr double BARS_SECONDS = 0.4;

/// The speakers stand beside the middle of the scene, where the pet lives. A scene that the player
/// has pushed aside is back there before they come, so that nobody stands on the pet.
void makeRoomForPet(Injector& injector, Object& dialog, const Ref<Clock>& clock) {
    if (!injector.has<home::ICurrentLocationView>()) return;
    // The completion callback owns the scene handle, which keeps it alive for the raw pointer used
    // while moving; the scroll is given back when the move ends.
    const auto moveBack = [clock](const Ref<IScrollHandle>& scene) {
        ActFactory()
            .add(make<EasingAnimation>(scene->x(), 0.5, easing::easeInOut))
            .add(make<EasingAnimation>(scene->y(), 1, easing::easeInOut))
            .play(BARS_SECONDS, clock)
            ->onApply(scene.get(),
                      [scene = scene.get()](double x, double y) { scene->moveTo(x, y); })
            ->onComplete(nullptr, [scene] { scene->release(); });
    };
    injector.get<home::ICurrentLocationView>()->worldScroll()->capture(&dialog, moveBack, [] {});
}

}  // namespace

DialogView::DialogView(const Ref<ui::dialog_window>& clip, const Ref<DialogController>& dialog,
                       std::string layer)
    : LayoutWindow(
          clip, make<ConditionalObjectValue>(
                    Value(), [over = dialog->completedStatus()] { return over->triggerValue(); })),
      clip_(clip),
      dialog_(dialog),
      layer_(std::move(layer)) {}

bool DialogView::canShowWindowOwer(const ITopMostWindow& other) const {
    if (dynamic_cast<const gameWindows::GameWinnerLineView*>(&other)) return true;
    // The apology for an error doesn't wait for the end of a story.
    const auto* dialog = dynamic_cast<const DialogView*>(&other);
    // Layers decide between two dialogs: a system one may cover a story, but neither a story nor a
    // second system dialog may cover a system one.
    return dialog && dialog->layer_ == "system" && layer_ != "system";
}

Ref<IRectangleFitFromRatio> DialogView::showEffect() {
    return ScaleRectangle::INSTANCE;
}

// The panel's resting bottom has to be read here, since slideText overwrites that same layout
// value from init on.
DialogMediator::DialogMediator(Inject in)
    : injector_(in.injector()),
      view_(in),
      root_(in),
      clip_(view_->clip()),
      dialog_(view_->dialog()),
      bubble_(clip_),
      big_(clip_),
      textBottom_(clip_.textGroup()->layoutData().bottom) {}

void DialogMediator::init() {
    hold(dialog_->precacheResources(this));
    handle_ = root_->windowsQueue().getWindowHandle(view_.get());
    // A window ends early only with its screen.
    handle_->addResultHandler(nullptr, [dialog = dialog_](auto&&...) { dialog->complete(); });

    // Needs the handle from above: each appearance of a speaker holds the window on the stage
    // through it.
    speakers_ = make<DialogOrderView>(clip_.leftCharacterContainer(),
                                      clip_.rightCharacterContainer(), handle_);
    bars_ = make<utils::CutBox>(216, 330, BARS_SECONDS, root_->clock());
    clip_.linesContainer()->addChild(bars_);
    clip_.linesContainer()->setVisible(dialog_->isCutScene());

    bindControls();
    bindPictures();
    if (dialog_->isCutScene()) makeRoomForPet(injector_, *this, root_->clock());
    hold(make<ValueHandle>(dialog_, "active", [this](bool) { updateShown(); }));
    root_->windowsQueue().propertyChangedSignal().add(this, [this](auto&&...) { updateShown(); });
    // Zero seconds forces a first placement, so the panel starts below the edge instead of at its
    // resting place.
    slideText(0);
    root_->clock()->add(this);
}

void DialogMediator::bindControls() {
    clip_.next()->clicked.add(this, [this] { dialog_->next(); });
    clip_.skip()->clicked.add(this, [this] { dialog_->skip(); });
    clip_.text()->setLocalizableText(dialog_->currentReplic());
    clip_.compactText()->setLocalizableText(dialog_->currentReplic());

    BindingGroup* bindings = hold(make<BindingGroup>());
    bindings->connect([this](bool asks) { clip_.next()->setVisible(!asks); })
        .toTrigger(dialog_->suspendedByContext());
    bindings->connect([this](bool may) { clip_.skip()->setVisible(may); })
        .toTrigger(dialog_->canSkip());

    const Ref<IListView> answers = dialog_->actions();
    // Both text fields carry the same line; the compact one takes over as soon as there is an
    // answer to choose.
    hold(make<ValueHandle>(answers, "length", [this](int count) {
        clip_.text()->setVisible(count == 0);
        clip_.compactText()->setVisible(count > 0);
    }));
    hold(make<ListViewSuspender>(answers, make<SuspendableFunction>([this](Object* action) {
                                     return addButton(dynamic_cast<IReplicAction*>(action));
                                 })));
}

Ref<ISuspended> DialogMediator::addButton(const Ref<IReplicAction>& action) {
    const auto answer = ui::dialog_action_button::create(injector_);
    answer->label()->setLocalizableText(action->label());
    answer->background_default()->setVisible(action->defaultAction());
    answer->background()->setVisible(!action->defaultAction());
    answer->button()->clicked.add(answer.get(), [action] { action->apply(); });
    clip_.controllersContainer()->addChild(answer->clip());
    // The callback owns the answer, so the button lives on after this method and can be taken off
    // the stage when its action goes.
    return make<SuspendedWithCallback>([answer] { answer->clip()->removeFromParent(true); });
}

void DialogMediator::bindPictures() {
    const auto follow = [this](const char* property, auto show) {
        hold(make<ValueHandle>(dialog_, property, [show](const Value&) { show(); }));
    };
    follow("currentCharacter",
           [this] { bubble_.setCurrentCharacter(dialog_->currentCharacter()); });
    // Just noted here, because the bars may not be in yet; directSpeakers picks it up in a tick
    // when they are.
    follow("currentCharacterImage", [this] { speakerChanged_ = true; });
    follow("currentImageBubble",
           [this] { bubble_.setCurrentImage(dialog_->currentImageBubble()); });
    follow("currentImageBig",
           [this] { big_.setImage(dialog_->currentImageBig(), dialog_->imageBigBackground()); });
}

void DialogMediator::updateShown() {
    // Being active isn't enough: under another window the dialog must neither take touches nor
    // show.
    const bool shown = dialog_->active() && view_.get() == root_->windowsQueue().topWindow();
    clip_.clip()->setTouchable(shown);
    view_->enabled().setTriggerValue(shown);
}

void DialogMediator::advanceTime(double seconds) {
    // Between two lines the dialog is inactive for less than a frame, which nobody shall see.
    const bool shown = view_->enabled().triggerValue();
    const bool over = dialog_->completedStatus()->triggerValue();
    const bool anybodyLeft = !handle_->readyToRemoveFromStage()->triggerValue();
    // Once in, the bars stay while a speaker still holds the window, also one who waits outside
    // because the dialog is hidden. They may go after the last hold is released.
    bars_->setActive(shown || (bars_->active() && anybodyLeft));
    textIn_->setActive(shown);
    speakers_->setVisible(shown);

    directSpeakers();
    slideText(seconds);
    // The speakers are moved further down, so the bubble goes by where they stood after the tick
    // before.
    bubble_.advanceTime(seconds, shown, speakers_->isOnScreen());
    big_.advanceTime(seconds);

    const Ref<DialogMediator> self(this);  // from here on the window may end
    speakers_->advanceTime(seconds);
    const bool gone =
        !bars_->active() && bars_->clear()->triggerValue() && textIn_->position() == 0;
    if (over && gone) view_->close();
}

void DialogMediator::directSpeakers() {
    const auto& speaker = dialog_->currentCharacter();
    if (!speaker) return speakers_->release();
    // The flag stays up until the bars are in, so the change is tried again with each tick and
    // isn't lost.
    if (!speakerChanged_ || !bars_->active() || !bars_->ready()->triggerValue()) return;
    speakerChanged_ = false;
    speakers_->setCharacter(speaker, dialog_->currentCharacterImage(),
                            dialog_->currentCharacterState());
}

void DialogMediator::slideText(double seconds) {
    if (seconds > 0 && !textIn_->advanceTime(seconds)) return;
    LayoutGroup& panel = *clip_.textGroup();
    const double share = easing::easeInOut(textIn_->position());
    // For a height of 200 and a resting bottom of 20, a share of 0 gives -200, 0.5 gives -90 and 1
    // gives 20.
    panel.changeLayoutData().bottom = std::lerp(-panel.height(), textBottom_, share);
}

void DialogMediator::onDestroy() {
    // Undoes the add in init, so that no tick reaches a destroyed mediator.
    root_->clock()->remove(this);
}

}  // namespace view
