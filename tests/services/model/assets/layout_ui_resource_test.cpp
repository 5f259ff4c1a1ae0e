/*
 * Checks that one loaded layout file serves as a template for many separate interfaces. The JSON
 * answer is read once, each createUI() call builds its own objects from it, and releasing the
 * resource disposes what was built.
 */
#include "services/model/assets/layout_ui_resource.h"

#include "platform/display/display_object.h"
#include "services/model/assets/fixture.h"

namespace model {
namespace {

TEST_F(AssetsTest, ALayoutIsDescribedOnceAndBuiltOften) {
    injector_->map<LayoutBuilder>().toValue(
        make<LayoutBuilder>(Ref<ILayoutAssets>(), File::installation()));
    const ResourceParam param("window.json", ResourceType::LAYOUT_UI);
    const auto window = assets_->getResourceItem<LayoutUIResourceReferer>(param);
    // "rows" stands beside "layout", not inside it, and is read back below through rawJson().
    tasks_->task("window.json").succeed(R"({"rows": 4, "layout": {"cls": "Container", "children": [
        {"cls": "Container", "params": {"name": "#close", "x": 5}}]}})");

    const Ref<ClipBinding> first = window->createUI();
    const Ref<ClipBinding> second = window->UIFactory()->createUI("other_texts");
    EXPECT_NE(first->getElement("#close"), second->getElement("#close"));
    EXPECT_FALSE(second->clip()->disposed());
    EXPECT_EQ(window->rawJson().record()->get("rows").toInt(), 4);
    window->release();
    EXPECT_TRUE(first->clip()->disposed() && second->clip()->disposed());

    // The same parameter is requested again after the release and now gets text that isn't JSON.
    // The error has to name the file, and createUI() throws instead of returning an empty
    // interface.
    const auto broken = assets_->getResourceItem<LayoutUIResourceReferer>(param);
    tasks_->task("window.json").succeed("no layout");
    EXPECT_NE(messageOf(broken->error()).find("window.json"), std::string::npos);
    EXPECT_THROW(broken->createUI(), Error);
}

}  // namespace
}  // namespace model
