#include "analytics/model/platformUpdate/update_window.h"

#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/windows/banner_window.h"
#include "ui/banner_window.h"
#include "utils/flags/conditional_object_value.h"

namespace model::platformUpdate {
namespace {

Ref<displayImage::IImage> picture(Injector& injector) {
    return make<displayImage::JustImage>(injector.get<IGameAssets>(), "ui_update.png");
}

class UpdateWindowView final : public view::LayoutWindow {
public:
    UpdateWindowView(Inject in, Ref<platform::IApplicationUpdateUrl> page, bool important)
        : UpdateWindowView(ui::banner_window::create(in.injector(), "update_window"),
                           picture(in.injector()), std::move(page), important) {}

    void init() override {
        picture_->pivot(PointByRatio::BOTTOM_CENTER);
        clip_->button_close()->setVisible(!important_);
        clip_->button_close()->clicked.add(this,
                                           view::CloseWindowWith(*this, view::WindowResult::CLOSE));
        clip_->button_confirm()->clicked.add(this,
                                             [this] { page_->navigate(NoSuspended::INSTANCE); });
    }
    void destroyWindow() override { picture_->release(); }

private:
    UpdateWindowView(const Ref<ui::banner_window>& clip, const Ref<displayImage::IImage>& image,
                     Ref<platform::IApplicationUpdateUrl> page, bool important)
        : LayoutWindow(clip, make<ConditionalObjectValue>(Value(), [=] { return !important; })),
          clip_(clip),
          picture_(image->display(clip->bannerPlace())),
          page_(std::move(page)),
          important_(important) {}

    const Ref<ui::banner_window> clip_;
    const Ref<displayImage::IImageHandle> picture_;
    const Ref<platform::IApplicationUpdateUrl> page_;
    const bool important_;
};

}  // namespace

Ref<view::IOfferHandle> UpdateWindow::display(const Ref<platform::IApplicationUpdateUrl>& page,
                                              bool important) {
    return view::offer(injector_.get<view::IApplicationView>()->windowsQueue(),
                       injector_.create<UpdateWindowView>(page, important));
}

Ref<view::IOfferHandle> UpdateWindow::displayRewards() {
    const auto texts = injector_.get<text::ITextStorage>();
    const auto textOf = [&](const char* key) {
        return texts->getText("text", {"update_congratulations", key});
    };
    return injector_.get<windows::IBannerWindow>()->display(textOf("title"), textOf("description"),
                                                            picture(injector_));
}

}  // namespace model::platformUpdate
