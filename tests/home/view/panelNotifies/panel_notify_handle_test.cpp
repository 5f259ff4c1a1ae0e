/*
 * Checks that creating a handle for an icon that has no picture throws, and that the clip is then
 * taken off its parent.
 */
#include "home/view/panelNotifies/panel_notify_handle.h"

#include "datafiles/model/text/live_texts.h"
#include "player/model/profile/profile_test.h"
#include "screens/model/displayImage/image_proxy.h"

namespace view::panelNotifies {
namespace {

using PanelNotifyHandleTest = model::profile::ProfileTest;

TEST_F(PanelNotifyHandleTest, AnIconWithoutItsPictureIsAnErrorAndLeavesNothing) {
    arriveHome();
    const auto broken = make<model::displayImage::ImageProxyFromProperty>(
        injector().get<model::profile::IProfilePropertyScale>("level"), "picture");
    const auto clip = ui::panel_notify_item::create(injector());
    const auto column = make<Container>();
    // The clip has a parent before the handle is created, so an empty column afterwards shows that
    // the failure removed it.
    column->addChild(Ref(clip->clip()));
    EXPECT_THROW(
        (void)injector().create<PanelNotifyHandle>(clip, broken, model::text::NoText::INSTANCE),
        Error);
    EXPECT_EQ(column->numChildren(), 0);
}

}  // namespace
}  // namespace view::panelNotifies
