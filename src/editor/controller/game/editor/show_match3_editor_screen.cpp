#include "editor/controller/game/editor/show_match3_editor_screen.h"

#include "board/field/game_item_view.h"
#include "editor/view/match3Editor/core/theme.h"
#include "editor/view/match3Editor/fieldView/match3_editor_resource_manager.h"
#include "editor/view/match3Editor/match3_editor_view.h"

namespace controller {

Ref<view::IScreenView> ShowMatch3EditorScreen::createScreen(ScreenResources&) {
    using namespace view::match3Editor;
    using namespace view::games;
    const auto atlases = injector().get<model::display::IScreenAssetsGroup>();
    const auto pictures = make<Match3EditorResourceManager>(atlases);
    Stage& stage = *injector().get<view::IApplicationView>()->stage();
    injector().map<Theme>().toOwned(make<Theme>(stage, atlases));
    injector().map<IMatch3EditorResourceManager>().toOwned(pictures);
    injector().map<IGameGuiResourceManager>().toValue(pictures);
    injector().map<IGameObjectViewPool>().toOwned(make<GameObjectViewPool>(pictures));
    return make<Match3EditorView>(ui::match3_editor_gui::create(injector()));
}

void ShowMatch3EditorScreen::onScreenResult() {
    if (!injector().has<view::match3Editor::Theme>()) return;
    injector().unmap<view::games::IGameObjectViewPool>();
    injector().unmap<view::games::IGameGuiResourceManager>();
    injector().unmap<view::match3Editor::IMatch3EditorResourceManager>();
    injector().unmap<view::match3Editor::Theme>();
}

}  // namespace controller
