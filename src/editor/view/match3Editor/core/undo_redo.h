#pragma once

#include <string>
#include <vector>

#include "editor/package.h"
#include "utils/binding/notify_property_changed.h"

namespace view::match3Editor {

/// A document whose changes can be taken back: it remembers its whole text before each of them.
/// Tells of "modified", "canUndo" and "canRedo".
class AbstractUndoRedoSupported : public ObservableObject {
public:
    /// Since it was opened or saved. Undoing is a change, too.
    bool modified() const { return modified_; }
    bool canUndo() const { return !undo_.empty(); }
    bool canRedo() const { return !redo_.empty(); }

    /// To be called before a change.
    void saveUndo();
    void undo() { step(undo_, redo_); }
    void redo() { step(redo_, undo_); }

    const PropertyTable* properties() const override;

protected:
    virtual std::string getObjectStateToSave() = 0;
    virtual void setObjectState(const std::string& state) = 0;
    /// Bring the state up to date before `saveUndo` takes it, and before `undo` or `redo` do.
    virtual void preSaveUndoRedoOperationUpdate() {}
    virtual void preUndoRedoOperationUpdate() {}
    /// After each undo and redo. Who overrides it calls this one, too.
    virtual void onUndoRedo();

    void setModified(bool modified);
    void clearUndoRedo();

private:
    /// The oldest first.
    using States = std::vector<std::string>;

    void step(States& from, States& to);
    void notifyStacks();

    bool modified_ = false;
    States undo_;
    States redo_;
};

using IUndoRedoSupported = AbstractUndoRedoSupported;

}  // namespace view::match3Editor
