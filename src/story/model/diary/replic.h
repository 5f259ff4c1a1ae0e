#pragma once

#include <algorithm>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "services/model/assets/game_assets.h"
#include "story/model/diaryCharacters/character.h"

namespace model::diary {

class ReplicNavigate;

/// An answer that the player can give to a line: a button.
class ReplicAction final : public virtual Object {
public:
    ReplicAction(Ref<text::ITextItem> label, bool defaultAction, std::function<void()> handler)
        : label_(std::move(label)), defaultAction_(defaultAction), handler_(std::move(handler)) {}

    /// The one that the speaker hopes for.
    bool defaultAction() const { return defaultAction_; }
    const Ref<text::ITextItem>& label() const { return label_; }
    void apply() const { handler_(); }

private:
    const Ref<text::ITextItem> label_;
    const bool defaultAction_;
    const std::function<void()> handler_;
};
using IReplicAction = ReplicAction;

/// What a line can do to its dialog while it is shown. Afterwards nothing of it has any effect.
class IReplicContext : public virtual Object {
public:
    virtual Ref<ISuspended> registerDialogAction(const Ref<IReplicAction>& action) = 0;
    /// The dialog stays on this line until the handle is released.
    virtual Ref<ISuspended> stickReplic(Object* owner) = 0;
    virtual void nextReplic() = 0;
};

/// One line of a dialog. Most stand in data files; one that asks a question is written in code. An
/// empty name means that the line has no such thing.
class IReplic : public virtual Object {
public:
    virtual Ref<diaryCharacters::ICharacter> character() const = 0;
    /// The speaker's pose.
    virtual std::string characterState() const { return {}; }
    /// Loose pictures, without ".png": one in a thought bubble, one large in the middle.
    virtual std::string imageBubble() const { return {}; }
    virtual std::string imageBig() const { return {}; }
    /// Whether a sun shines behind the large one.
    virtual bool imageBigBackground() const { return true; }
    /// Where the player is taken before it is spoken; null for most.
    virtual const ReplicNavigate* navigate() const { return nullptr; }

    /// By which code knows the line.
    virtual std::vector<std::string> labels() const { return {}; }
    bool hasLabel(const std::string& label) const {
        return std::ranges::count(labels(), label) > 0;
    }

    /// A line without text is passed over.
    virtual bool hasText() const { return true; }
    virtual Ref<text::ITextItem> getText() const = 0;

    /// Called when the line begins. What it returns is given to `leaveReplic` when the dialog goes
    /// on to another line.
    virtual Ref<Object> enterReplic(const Ref<IReplicContext>&) { return nullptr; }
    virtual void leaveReplic(const Ref<Object>& /*token*/) {}
};

/// The lines of one run of a dialog.
class ReplicsFactory final : public virtual Object {
public:
    ReplicsFactory(std::string name, bool isCutScene, std::vector<Ref<IReplic>> lines)
        : name_(std::move(name)), isCutScene_(isCutScene), lines_(std::move(lines)) {}

    const std::string& name() const { return name_; }
    bool isCutScene() const { return isCutScene_; }
    bool hasLabel(const std::string& label) const;
    /// Null once they are used up.
    Ref<IReplic> next() { return next_ < lines_.size() ? lines_[next_++] : nullptr; }
    /// Keeps the speakers and the pictures of all lines in memory until the handle is released.
    Ref<ISuspended> precacheResources(Object* owner, const Ref<IGameAssets>& loader) const;

private:
    const std::string name_;
    const bool isCutScene_;
    const std::vector<Ref<IReplic>> lines_;
    size_t next_ = 0;
};
using IReplicsFactory = ReplicsFactory;

/// The picture that a line or a page names; null for no name.
Ref<displayImage::IImage> pictureNamed(const Ref<IGameAssets>& loader, const std::string& name);

}  // namespace model::diary
