#pragma once

#include "platform/core/injector.h"
#include "screens/model/displayImage/image.h"
#include "screens/view/windows/offer_handle.h"

namespace model::tutorial {

/// Explains something in three pictures, which come one after another. The first touch closes it.
class TutorialStepsWindow final : public virtual Object {
public:
    explicit TutorialStepsWindow(Inject in) : injector_(in.injector()) {}

    using Picture = Ref<displayImage::IImage>;
    Ref<view::IOfferHandle> display3steps(const Picture& first, const Picture& second,
                                          const Picture& third);

private:
    Injector& injector_;
};
using ITutorialStepsWindow = TutorialStepsWindow;

}  // namespace model::tutorial
