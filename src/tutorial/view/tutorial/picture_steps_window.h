#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/core/injector.h"
#include "screens/view/windows/offer_handle.h"
#include "tutorial/view/tutorial/reveal_pictures.h"

namespace view {

/// Shows pictures for as long as a dialog speaks about them, on any screen. `spoken` is called
/// after its last word.
Ref<IOfferHandle> explainPictures(Injector& injector, const Ref<ClipBinding>& layout,
                                  const std::vector<PictureStep>& steps, const std::string& dialog,
                                  std::function<void()> spoken = {});

}  // namespace view
