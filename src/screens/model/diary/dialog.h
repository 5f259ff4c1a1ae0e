#pragma once

#include <functional>
#include <string>

#include "utils/binding/notify_property_changed.h"
#include "utils/flags/flag_set.h"
#include "utils/package.h"

namespace model::diary {

/// A dialog that runs, for those who wait for its end. Tells of "active".
class IDialogController : public virtual INotifyPropertyChanged {
public:
    virtual bool active() const = 0;
    virtual Ref<ITrigger> completedStatus() const = 0;
    /// Calls `listener` once, at the end; at once when that was before.
    virtual IDialogController* addCompleteListener(Object* owner,
                                                   std::function<void()> listener) = 0;

    /// The parts of the screen that stay while it runs, see `view::IWindowWithFlags`.
    virtual Ref<ISet> windowFlags() const = 0;
    virtual Ref<ISuspended> addWindowFlag(const Value& flag) = 0;
};

/// Says where a dialog shall be shown, and shows it.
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
    /// The flags are for the dialog's controller.
    virtual Ref<IDialogBuilder> build(bool flag, bool secondFlag = false) = 0;
};

/// The dialogs of the story by their names. It is mapped once their file has been read.
class DialogAssetsList : public virtual Object {
public:
    virtual Ref<IDialogBuilder> dialog(const std::string& id, bool flag) = 0;
};

}  // namespace model::diary
