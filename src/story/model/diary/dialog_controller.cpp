/*
 * Leads through the lines of a dialog. next leaves the current line and tells its listeners,
 * advance fetches the following one and tells those who wait for its labels, and show enters it
 * and sets what is to be seen. Between these steps stands mayGoOn_, which listeners are handed,
 * and the next step waits for it. Since a listener may end the dialog meanwhile, advance and show
 * first check whether it is completed; complete does its work once.
 */
#include "story/model/diary/dialog_controller.h"

#include "story/model/diary/replic_navigate.h"
#include "utils/collections/viewed_array_list.h"
#include "utils/text/format.h"
#include "utils/trigger/on_triggered.h"
#include "utils/workflow/finally.h"

namespace model::diary {

// The hold that a line has on the dialog while it is shown. Each showing makes a new one, and
// after release a late nextReplic from an old line does nothing.
class DialogController::ReplicContext final : public IReplicContext {
public:
    explicit ReplicContext(DialogController* dialog) : dialog_(dialog) {}

    Ref<ISuspended> registerDialogAction(const Ref<IReplicAction>& action) override {
        return actions->suspend(action.get());
    }
    Ref<ISuspended> stickReplic(Object* owner) override { return stickTrigger->suspend(owner); }
    void nextReplic() override {
        if (dialog_) dialog_->next();
    }
    void release() { dialog_ = {}; }

    const Ref<SuspendedList> actions = make<SuspendedList>();
    // show binds stuck_ to this trigger, and next does nothing while stuck_ is set.
    const Ref<SuspendedTrigger> stickTrigger = make<SuspendedTrigger>(true);

private:
    // Weak, because the controller holds the context and the two would otherwise keep each other
    // alive.
    Weak<DialogController> dialog_;
};

DialogController::DialogController(Inject in, Ref<IReplicsFactory> source)
    : loader_(in), view_(in), source_(std::move(source)) {}

// ---- Its course.

void DialogController::next() {
    // During a change of lines active_ is false, so a further call has no effect. The locals below
    // are destroyed in reverse order: goOn runs after the listeners, while self still holds the
    // controller.
    if (!active_ || stuck_->triggerValue()) return;
    const Ref<DialogController> self(this);  // a listener may be the last who holds it
    const Ref<IReplic> line = line_;
    // A listener that fails mustn't leave the player before a dialog that takes no touches.
    const Finally goOn([this] { onTriggered(this, mayGoOn_, [this] { advance(); }); });
    // This comes before the listeners, so that one of them calling next can't leave the same line
    // twice.
    setActive(false);
    left_->release();
    lineLeft_.dispatch(*line, *mayGoOn_);
    for (const std::string& label : line->labels()) labelLeft_[label].dispatch(*line, *mayGoOn_);
}

void DialogController::skip() {
    if (canSkip()->triggerValue()) complete();
}

void DialogController::advance() {
    if (completed_->triggerValue()) return;
    const Ref<IReplic> line = source_->next();
    if (!line) return complete();

    // Runs at the end of this method, also after an exception, so show comes after the label
    // listeners and the navigation.
    const Finally showLine([this] { onTriggered(this, mayGoOn_, [this] { show(); }); });
    const Ref<IReplic> before = std::exchange(line_, line);
    // Every line has its own trigger, made before the listeners below are handed it; next or
    // complete releases it.
    left_ = make<ReleasebleTrigger>(false);
    // The old line loses its context before it is told to leave, so it can't send the dialog on
    // from there.
    dropContext();
    // The line gets back the token that its enterReplic returned. The first line has none before
    // it.
    if (before) before->leaveReplic(std::exchange(token_, nullptr));
    for (const std::string& label : line->labels()) labelEntered_[label].dispatch(*line, left_);
    if (line->navigate()) line->navigate()->execute(*mayGoOn_);
}

void DialogController::show() {
    if (completed_->triggerValue()) return;
    const Ref<IReplic> line = line_;
    const auto context = make<ReplicContext>(this);
    context_ = context;
    actions_->addList(context->actions);
    stuck_->bind(context->stickTrigger);
    // The dialog must be active before the line is entered: the line may call nextReplic from
    // within enterReplic, and next refuses while inactive.
    setActive(true);
    const Ref<Object> token = line->enterReplic(context);
    if (context_ != context) return;  // the line has sent the dialog on by itself
    token_ = token;
    // A line without text is left at once. If it is stuck, next does nothing, and the text and
    // pictures of the line before stay.
    if (!line->hasText()) return next();

    text_->setText(line->getText());
    setSpeaker(line->character(), line->characterState());
    setPicture(bubble_, line->imageBubble(), "currentImageBubble");
    // Set before the picture, whose notification may make a viewer read it.
    bigBackground_ = line->imageBigBackground();
    setPicture(big_, line->imageBig(), "currentImageBig");
}

void DialogController::dropContext() {
    // Taken out first, so a second call finds nothing to do.
    const Ref<ReplicContext> context = std::exchange(context_, nullptr);
    if (!context) return;
    context->release();
    actions_->removeList(context->actions);
    stuck_->bind(StaticTrigger::FALSE);
}

void DialogController::complete() {
    if (completed_->triggerValue()) return;
    const Ref<DialogController> self(this);
    // Runs last, even if something below throws. Listeners of the end therefore find completed_
    // released and the speaker, text and pictures cleared.
    const Finally clear([this] {
        setActive(false);
        text_->setText(nullptr);
        setSpeaker(nullptr, {});
        setPicture(bubble_, {}, "currentImageBubble");
        bigBackground_ = false;
        setPicture(big_, {}, "currentImageBig");
        over_.dispatch();
    });
    lineLeft_.removeAll();
    for (auto& [label, listeners] : labelLeft_) listeners.removeAll();
    for (auto& [label, listeners] : labelEntered_) listeners.removeAll();
    dropContext();
    // There is no trigger yet if the dialog ends without a first line.
    if (left_) left_->release();
    completed_->release();
}

// ---- Listeners.

IDialogController* DialogController::addCompleteListener(Object* owner,
                                                         std::function<void()> listener) {
    // Who comes after the end is called at once, as over_ won't be dispatched again.
    if (completed_->triggerValue()) {
        listener();
    } else {
        // Each hears of the end, whatever fails in another.
        over_.addOnce(owner, [listener = std::move(listener)] { uncaught::guard(listener); });
    }
    return this;
}

IDialogController* DialogController::addListener(Object* owner, LeaveListener listener) {
    lineLeft_.add(owner, std::move(listener));
    return this;
}

IDialogController* DialogController::addLabelListener(Object* owner, const std::string& label,
                                                      LeaveListener listener) {
    requireLabel(label);
    labelLeft_[label].addOnce(owner, std::move(listener));
    return this;
}

IDialogController* DialogController::addLabelEnterListener(Object* owner, const std::string& label,
                                                           EnterListener listener) {
    requireLabel(label);
    if (completed_->triggerValue()) return this;
    // The current line has already been entered, so the listener is called now and isn't kept for
    // later lines with that label.
    if (line_->hasLabel(label)) {
        listener(*line_, left_);
    } else {
        labelEntered_[label].add(owner, std::move(listener));
    }
    return this;
}

// A misspelt label fails here, where otherwise its listener would silently never be called.
void DialogController::requireLabel(const std::string& label) const {
    if (source_->hasLabel(label)) return;
    throw Error(format("Dialog '%s' has not contains label: '%s'", source_->name(), label));
}

// ---- What is to be seen.

void DialogController::setActive(bool active) {
    if (std::exchange(active_, active) != active) notify("active", active);
}

void DialogController::setSpeaker(const Ref<diaryCharacters::ICharacter>& character,
                                  const std::string& state) {
    if (character == character_ && state == state_) return;
    // The character is told when he changes; image and state are told also when the state alone
    // does.
    if (std::exchange(character_, character) != character) notify("currentCharacter", character);
    state_ = state;
    characterImage_ = character ? character->getImage(view_->clock()) : nullptr;
    notify("currentCharacterImage", characterImage_);
    notify("currentCharacterState", state_);
}

void DialogController::setPicture(Picture& picture, const std::string& name,
                                  std::string_view property) {
    // Two lines in a row with the same picture name neither load it again nor notify.
    if (name == picture.name) return;
    picture = {name, pictureNamed(loader_, name)};
    notify(property, picture.image);
}

const PropertyTable* DialogController::properties() const {
    // Built at the first call and shared by all controllers. The names have to match those given
    // to notify.
    static const PropertyTable table =
        PropertyTable(ObservableObject::properties())
            .add<&DialogController::active>("active")
            .add<&DialogController::currentCharacter>("currentCharacter")
            .add<&DialogController::currentCharacterImage>("currentCharacterImage")
            .add<&DialogController::currentCharacterState>("currentCharacterState")
            .add<&DialogController::currentImageBubble>("currentImageBubble")
            .add<&DialogController::currentImageBig>("currentImageBig");
    return &table;
}

}  // namespace model::diary
