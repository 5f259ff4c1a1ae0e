#pragma once

#include <map>
#include <string>

#include "datafiles/model/text/live_texts.h"
#include "screens/model/diary/dialog.h"
#include "screens/view/application/application_view.h"
#include "story/model/diary/replic.h"
#include "utils/collections/joined_array_list.h"

namespace model::diary {

/// A dialog that runs. It is on its first line as soon as it is made, whether a window shows it or
/// not, and goes on when it is told to and nobody holds it: the line itself, a listener, or the way
/// to the screen on which the next line is spoken.
///
/// Besides "active" it tells of each "current…" that changes: the speaker, his picture, his pose,
/// then the bubble and the large picture.
class DialogController final : public IDialogController, public ObservableObject {
public:
    DialogController(Inject in, Ref<IReplicsFactory> source);
    void init() override { advance(); }

    // ---- Its course.

    bool active() const override { return active_; }
    Ref<ITrigger> completedStatus() const override { return completed_; }
    /// True while the line waits for an answer.
    Ref<ITrigger> suspendedByContext() const { return stuck_; }
    /// No dialog of the story may be skipped.
    Ref<ITrigger> canSkip() const { return StaticTrigger::FALSE; }

    void next();
    void skip();
    void complete() override;

    IDialogController* addCompleteListener(Object* owner, std::function<void()> listener) override;
    IDialogController* addListener(Object* owner, LeaveListener listener) override;
    IDialogController* addLabelListener(Object* owner, const std::string& label,
                                        LeaveListener listener) override;
    IDialogController* addLabelEnterListener(Object* owner, const std::string& label,
                                             EnterListener listener) override;

    // ---- What is to be seen. What the line doesn't have is null.

    bool isCutScene() const { return source_->isCutScene(); }
    const Ref<diaryCharacters::ICharacter>& currentCharacter() const { return character_; }
    const Ref<displayImage::IImage>& currentCharacterImage() const { return characterImage_; }
    const std::string& currentCharacterState() const { return state_; }
    /// One text for the whole dialog, which says each line in its turn.
    Ref<text::ITextItem> currentReplic() const { return text_; }
    const Ref<displayImage::IImage>& currentImageBubble() const { return bubble_.image; }
    const Ref<displayImage::IImage>& currentImageBig() const { return big_.image; }
    bool imageBigBackground() const { return bigBackground_; }
    ListOf<IReplicAction> actions() const { return actions_; }

    Ref<ISuspended> precacheResources(Object* owner) const {
        return source_->precacheResources(owner, loader_);
    }
    Ref<ISet> windowFlags() const override { return flags_; }
    Ref<ISuspended> addWindowFlag(const Value& flag) override { return flags_->put(flag); }

    const PropertyTable* properties() const override;
    std::string toString() const override { return "Dialog(" + source_->name() + ")"; }

private:
    class ReplicContext;
    using LeaveSignal = Signal<IReplic&, ISuspendable&>;
    struct Picture {
        std::string name;
        Ref<displayImage::IImage> image;
    };

    void advance();
    void show();
    void dropContext();
    void requireLabel(const std::string& label) const;
    void setActive(bool active);
    void setSpeaker(const Ref<diaryCharacters::ICharacter>& character, const std::string& state);
    void setPicture(Picture& picture, const std::string& name, std::string_view property);

    const Ref<IGameAssets> loader_;
    const Later<view::IApplicationView> view_;
    const Ref<IReplicsFactory> source_;

    Ref<IReplic> line_;
    Ref<ReplicContext> context_;
    Ref<Object> token_;
    Ref<ReleasebleTrigger> left_;
    bool active_ = false;
    /// True while no listener and no navigation holds it between two lines.
    const Ref<SuspendedTrigger> mayGoOn_ = make<SuspendedTrigger>();
    const Ref<Trigger> stuck_ = make<Trigger>();
    const Ref<ReleasebleTrigger> completed_ = make<ReleasebleTrigger>(false);

    LeaveSignal lineLeft_;
    std::map<std::string, LeaveSignal> labelLeft_;
    std::map<std::string, Signal<IReplic&, const Ref<ITrigger>&>> labelEntered_;
    Signal<> over_;

    Ref<diaryCharacters::ICharacter> character_;
    Ref<displayImage::IImage> characterImage_;
    std::string state_;
    const Ref<text::TextItemProxy> text_ = make<text::TextItemProxy>();
    Picture bubble_;
    Picture big_;
    bool bigBackground_ = false;
    const Ref<JoinedArrayList> actions_ = make<JoinedArrayList>();
    const Ref<SuspendedSet> flags_ = make<SuspendedSet>();
};

}  // namespace model::diary
