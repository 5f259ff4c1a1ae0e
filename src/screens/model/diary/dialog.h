#pragma once

#include <functional>
#include <string>

#include "utils/binding/notify_property_changed.h"
#include "utils/flags/flag_set.h"
#include "utils/package.h"

namespace model::diary {

class DialogAsset;
class IReplic;

/// A dialog that runs, for those who wait for one of its lines or for its end. Tells of "active".
class IDialogController : public virtual INotifyPropertyChanged {
public:
    /// Hears of a line that the player leaves. The next one waits while anybody holds `next`.
    using LeaveListener = std::function<void(IReplic& line, ISuspendable& next)>;
    /// Hears of a line that begins, and gets a trigger that turns true when it is left.
    using EnterListener = std::function<void(IReplic& line, const Ref<ITrigger>& left)>;

    /// Whether a line is shown and waits for the player.
    virtual bool active() const = 0;
    virtual Ref<ITrigger> completedStatus() const = 0;
    /// Calls `listener` once, at the end; at once when that was before.
    virtual IDialogController* addCompleteListener(Object* owner,
                                                   std::function<void()> listener) = 0;
    /// Ends it on whatever line: nobody shall wait for ever.
    virtual void complete() = 0;

    // A window that stands in for a dialog has no lines to tell of. For a real one, a label that no
    // line carries is an error.

    /// For every line.
    virtual IDialogController* addListener(Object* /*owner*/, LeaveListener) { return this; }
    /// Once, for the next line with that label.
    virtual IDialogController* addLabelListener(Object* /*owner*/, const std::string& /*label*/,
                                                LeaveListener) {
        return this;
    }
    /// For each line with that label; if the current one has it, for that one alone, at once.
    virtual IDialogController* addLabelEnterListener(Object* /*owner*/,
                                                     const std::string& /*label*/, EnterListener) {
        return this;
    }

    /// The parts of the screen that stay while it runs, see `view::IWindowWithFlags`.
    virtual Ref<ISet> windowFlags() const = 0;
    virtual Ref<ISuspended> addWindowFlag(const Value& flag) = 0;
};

/// Says where a dialog shall be shown, and shows it once.
class IDialogBuilder : public virtual Object {
public:
    /// A pattern of names of screens.
    virtual IDialogBuilder* onScreen(const std::string& pattern) = 0;
    /// The name of a layer of windows.
    virtual IDialogBuilder* onLayout(const std::string& layer) = 0;
    virtual IDialogBuilder* addWindowFlag(const Value& flag) = 0;
    virtual Ref<IDialogController> show() = 0;
};

/// Something that is told to the player, and that others can start and wait for.
class IDialog : public virtual Object {
public:
    /// `flag` is true for hints and the story, false for lessons; all of them look the same. A cut
    /// scene has black bars.
    virtual Ref<IDialogBuilder> build(bool flag, bool cutScene = false) = 0;
    /// Its lines; null for a window that stands in for a dialog.
    virtual DialogAsset* dialogAsset() { return nullptr; }
};

/// The story's `DialogAssetsList` for the floors below it. It is mapped once all data files have
/// been read.
class IDialogs : public virtual Object {
public:
    /// A dialog of `data::Dialogs`. It waits for "home" unless the builder is told other screens.
    virtual Ref<IDialogBuilder> dialog(const std::string& name, bool flag) = 0;
};

}  // namespace model::diary
