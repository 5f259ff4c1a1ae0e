/*
 * Wires the editor's windows for generator patterns, a generator and tasks. A request signal opens
 * each window through its command, and mediators serve the window as well as the smaller views
 * within it. Deletions and saves are told through shared signals.
 */
#include "app/config/games/match3_editor_windows_config.h"

#include "editor/controller/game/editor/generatorPatterns/apply_generator_patterns_file_operation.h"
#include "editor/view/match3Editor/generatorPatternsWindow/generator_patterns_window.h"
#include "editor/view/match3Editor/generatorWindow/generator_window.h"
#include "editor/view/match3Editor/tasksWindow/tasks_window.h"

namespace config {

void Match3EditorWindowsConfig::configure() {
    using namespace notify;
    using namespace view::match3Editor;

    // The patterns' information is a single object, so all who inject it see the same state.
    map<IEditorGeneratorPatternsInfo>().toSingleton();
    map<NtfGeneratorPatternsAssetLoadComplete>().toSingleton();
    map<NtfGeneratorPatternsFileOperationRequestResult>().toSingleton();
    // The request runs a command, and its outcome has the separate signal mapped above.
    command<NtfGeneratorPatternsFileOperationRequest,
            controller::ApplyGeneratorPatternsFileOperation>();

    map<NtfGeneratorPatternDeleted>().toSingleton();
    map<NtfGeneratorStepDeleted>().toSingleton();
    map<NtfPreSaveCurrentGeneratorPattersStateRequest>().toSingleton();
    map<NtfSaveCurrentGeneratorPattersStateRequest>().toSingleton();
    command<NtfRequestGeneratorPatternsWindow, ShowGeneratorPatternsWindow>();
    mediator<GeneratorPatternsWindowView, GeneratorPatternsWindowMediator>();
    // The rows and items have mediators of their own, apart from that of the window.
    mediator<GeneratorPatternView, GeneratorPatternMediator>();
    mediator<GeneratorStepView, GeneratorStepMediator>();
    mediator<GeneratorItemProbView, GeneratorItemProbMediator>();
    mediator<GeneratorItemCountProbView, GeneratorItemCountProbMediator>();

    command<NtfRequestGeneratorWindow, ShowGeneratorWindow>();
    mediator<GeneratorWindowView, GeneratorWindowMediator>();

    map<NtfTaskDeleted>().toSingleton();
    command<NtfRequestTasksWindow, ShowTasksWindow>();
    mediator<TasksWindowView, TasksWindowMediator>();
    mediator<EditorTaskView, EditorTaskMediator>();
}

}  // namespace config
