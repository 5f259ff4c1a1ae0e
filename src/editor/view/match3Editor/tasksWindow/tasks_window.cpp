/*
 * Lets the user edit a level's goals as XML, on copies kept in one list that the rows, the palette
 * and the add button all work from. Rows write typed counts straight into the copies and report a
 * deletion by signal, which the window turns into a change of the list. On confirming, the copies
 * are compared with the originals, and the level is touched only if something differs.
 */
#include "editor/view/match3Editor/tasksWindow/tasks_window.h"

#include "editor/view/match3Editor/helpers/xml_numbers.h"
#include "match3/tasks/game_task_specification.h"

namespace view::match3Editor {
namespace {

TaskId taskIdOf(const XmlElement& task) {
    // The type has to be read first, because its specification decides how the id is taken from
    // the XML.
    const auto type = parse<GameTaskType>(attributeText(task, "type"));
    return {type, specificationOf(type).getID(task)};
}

std::string keyOfTask(const TaskId& task) {
    return std::string(nameOf(task.type)) + task.id;
}

std::string keyOfElement(const Ref<XmlElement>& task) {
    return keyOfTask(taskIdOf(*task));
}

}  // namespace

// ---- A goal.

void EditorTaskMediator::bind() {
    clip().count_text_input()->changed.add(this, [this](InputField& field) {
        // A goal without a count has nothing to write to. The text goes in unchecked, and
        // confirm() looks at it later.
        if (XmlElement* count = item() ? item()->first("count") : nullptr)
            count->text = field.text();
    });
    clip().delete_button()->clicked.add(this, [this] { deleted_->call(*item()); });
}

void EditorTaskMediator::show(XmlElement& task) {
    showInBox(*clip().image_container(), pictures_->getTaskImage(taskIdOf(task).id, false));
    const XmlElement* count = task.first("count");
    clip().count_text_input_container()->setVisible(count != nullptr);
    if (count) clip().count_text_input()->setText(count->text);
}

// ---- The window.

void TasksWindowMediator::init() {
    auto& clip = view_->clip();
    clip.bind(this, {{"add_task_button_clicked", [this] { addTask(); }},
                     {"button_confirm_clicked", [this] { confirm(); }}});
    deleted_->add(this, [this](XmlElement& task) { deleteTask(task); });

    palette_ = make<TaskPalettePanel>(pictures_);
    palette_->on(DisplayEvent::Type::Change, this, [this] { showAddButton(); });
    clip.task_palette_container()->addChild(palette_);

    originals_ = view_->subject()->tasksXMLList();
    // Sorting comes before copying, so copy and original stand at the same index. changed()
    // compares them in pairs and would otherwise report a difference in order.
    std::ranges::stable_sort(originals_, {}, keyOfElement);
    for (const Ref<XmlElement>& each : originals_) tasks_->addItem(each->copy());
    EditorTaskView::use(*clip.items_container(), injector_);
    clip.items_container()->setItems(tasks_);
    showAddButton();
}

XmlElement::List TasksWindowMediator::tasks() const {
    XmlElement::List all;
    for (const Value& each : tasks_->toArray()) all.emplace_back(each.object<XmlElement>());
    return all;
}

const TaskId* TasksWindowMediator::taskToAdd() const {
    const ListPanelItem* entry = palette_->selectedEntry();
    const TaskId* task = entry ? entry->target<TaskId>() : nullptr;
    // Checked against the edited list, not the level, so a goal deleted here can be added again at
    // once.
    const bool isNew = task && std::ranges::count(tasks(), keyOfTask(*task), keyOfElement) == 0;
    return isNew ? task : nullptr;
}

void TasksWindowMediator::showAddButton() {
    view_->clip().add_task_button()->setEnabled(taskToAdd() != nullptr);
}

void TasksWindowMediator::addTask() {
    const TaskId* task = taskToAdd();
    if (!task) return;
    modified_ = true;
    tasks_->addItem(specificationOf(task->type).getDefaultXML(task->id));
    view_->clip().items_container()->scrollToIndex(tasks_->length() - 1);
    // The selected goal is now in the list, so this turns the button off until another one is
    // chosen.
    showAddButton();
}

void TasksWindowMediator::deleteTask(XmlElement& task) {
    const int index = tasks_->getItemIndex(&task);
    if (index < 0) return;
    modified_ = true;
    tasks_->removeItemAt(index);
    showAddButton();
}

bool TasksWindowMediator::changed() const {
    const auto text = [](const Ref<XmlElement>& task) { return task->toString(); };
    // Typed counts don't set modified_, so the texts are compared as well. Adding a goal and
    // deleting it again still counts as a change.
    return modified_ || !std::ranges::equal(tasks(), originals_, {}, text, text);
}

void TasksWindowMediator::confirm() {
    if (changed()) {
        for (const Ref<XmlElement>& each : tasks()) {
            const XmlElement* count = each->first("count");
            if (count && numberIn(count->text) == 0) {
                // The window stays open with all edits kept, and the level hasn't been touched
                // yet.
                return warn_->call({"Количество должно быть положительным!"});
            }
        }
        // Has to come before setTasks(), or the state to return to would already hold the new
        // goals.
        beforeChange_->call();
        view_->subject()->setTasks(tasks());
    }
    view_->close(WindowResult::SUCCESS);
}

}  // namespace view::match3Editor
