#pragma once

#include "editor/package.h"
#include "platform/core/injector.h"
#include "platform/system/file_dialogs.h"
#include "screens/view/application/application_view.h"

namespace view::match3Editor {

/// Asks for files with the runtime's own browser, in a window of the editor.
class WindowFileDialogs final : public IFileDialogs {
public:
    explicit WindowFileDialogs(Inject in) : injector_(in.injector()), view_(in) {}

    void ask(Object* owner, const FileQuestion& question, Answer answer) override;

private:
    Injector& injector_;
    Later<IApplicationView> view_;
};

}  // namespace view::match3Editor
