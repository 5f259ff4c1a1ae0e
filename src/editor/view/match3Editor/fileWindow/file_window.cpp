#include "editor/view/match3Editor/fileWindow/file_window.h"

#include "editor/view/match3Editor/core/tool_window.h"
#include "platform/controls/file_browser.h"
#include "ui/match3_editor_window_files.h"

namespace view::match3Editor {

void WindowFileDialogs::ask(Object* owner, const FileQuestion& question, Answer answer) {
    const auto clip = ui::match3_editor_window_files::create(injector_);
    const auto window = make<ToolWindow<ui::match3_editor_window_files>>(clip);
    const auto browser = make<FileBrowser>(
        question, FileBrowser::Words{.up = "Вверх",
                                     .missing = "Такого файла или каталога нет",
                                     .exists = "Файл существует. Нажмите ещё раз, чтобы заменить"});
    browser->setLayoutData({.left = 0, .right = 0, .top = 0, .bottom = 0});
    clip->browser()->addChild(browser);
    clip->title()->setText(question.title);
    clip->button_confirm()->clicked.add(browser.get(), [&shown = *browser] { shown.confirm(); });
    browser->chosen.add(window.get(),
                        [&shown = *window](const std::string& path) { shown.close(path); });
    view_->windowsQueue().appendWindow(window)->addResultHandler(
        owner, [answer = std::move(answer)](IWindow&, const Value& result) {
            answer(result.object() ? std::nullopt : std::optional(result.toText()));
        });
}

}  // namespace view::match3Editor
