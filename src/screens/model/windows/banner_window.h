#pragma once

#include <string>

#include "datafiles/model/text/text_item.h"
#include "platform/core/injector.h"
#include "screens/model/diary/dialog.h"
#include "screens/model/displayImage/image.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/offer_handle.h"
#include "utils/workflow/async_queue.h"

namespace model::windows {

/// Announces something with a title, a picture and a few words: a holiday, the event of the week.
class BannerWindow final : public virtual Object {
public:
    using Text = Ref<text::ITextItem>;
    using Picture = Ref<displayImage::IImage>;

    explicit BannerWindow(Inject in) : injector_(in.injector()), view_(in) {}

    /// Its button closes it with "success". It opens with the `sound` of that name, if there is
    /// one.
    Ref<view::IOfferHandle> display(const Text& title, const Text& description,
                                    const Picture& image, const std::string& sound = {});
    /// The same for later: as a dialog, and as a task that lasts until the banner is closed.
    Ref<diary::IDialog> toDialog(const Text& title, const Text& description, const Picture& image);
    Ref<IAsyncQueueTaskFactory> toAsyncQueueTaskFactory(int priority, const Text& title,
                                                        const Text& description,
                                                        const Picture& image);

private:
    Injector& injector_;
    Later<view::IApplicationView> view_;
};
using IBannerWindow = BannerWindow;

}  // namespace model::windows
