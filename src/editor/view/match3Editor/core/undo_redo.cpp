#include "editor/view/match3Editor/core/undo_redo.h"

namespace view::match3Editor {
namespace {

/// Of more states than this, the older half is forgotten.
constexpr int MOST_UNDO_STATES = 100;

}  // namespace

const PropertyTable* AbstractUndoRedoSupported::properties() const {
    static const PropertyTable table = PropertyTable()
                                           .add<&AbstractUndoRedoSupported::modified>("modified")
                                           .add<&AbstractUndoRedoSupported::canUndo>("canUndo")
                                           .add<&AbstractUndoRedoSupported::canRedo>("canRedo");
    return &table;
}

void AbstractUndoRedoSupported::saveUndo() {
    setModified(true);
    if (std::ssize(undo_) > MOST_UNDO_STATES) {
        undo_.erase(undo_.begin(), undo_.begin() + MOST_UNDO_STATES / 2);
    }
    preSaveUndoRedoOperationUpdate();
    undo_.push_back(getObjectStateToSave());
    redo_.clear();
    notifyStacks();
}

void AbstractUndoRedoSupported::step(States& from, States& to) {
    if (from.empty()) return;
    preUndoRedoOperationUpdate();
    to.push_back(getObjectStateToSave());
    const std::string state = std::move(from.back());
    from.pop_back();
    setObjectState(state);
    onUndoRedo();
}

void AbstractUndoRedoSupported::onUndoRedo() {
    notifyStacks();
    setModified(true);
}

void AbstractUndoRedoSupported::setModified(bool modified) {
    if (modified_ == modified) return;
    modified_ = modified;
    notify("modified", modified);
}

void AbstractUndoRedoSupported::clearUndoRedo() {
    undo_.clear();
    redo_.clear();
    setModified(false);
    notifyStacks();
}

void AbstractUndoRedoSupported::notifyStacks() {
    notify("canUndo", canUndo());
    notify("canRedo", canRedo());
}

}  // namespace view::match3Editor
