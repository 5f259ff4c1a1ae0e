#include "level/view/gameLevels/sequence_images.h"

#include <algorithm>

#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayImage/object_image.h"
#include "screens/utils/display/children.h"
#include "ui/level_fault_alert.h"
#include "ui/levels_progress.h"
#include "ui/levels_progress_step.h"

namespace view::gameLevels {

using model::displayImage::IImageHandle;

Ref<AlertImage> AlertImage::ofTries(Injector& injector, int tries) {
    using namespace model::text;
    const auto text = [texts = injector.get<ITextStorage>()](const char* key) {
        return texts->getText("text", {"level_fault_alert", key});
    };
    return make<AlertImage>(injector, text(tries == 1 ? "final_message" : "message"),
                            make<JustText>(std::to_string(tries)),
                            make<SuperTextItem>(text("title"))->envConst("amount", tries));
}

Ref<IImageHandle> AlertImage::display(Container* place) {
    const auto clip = ui::level_fault_alert::create(injector_);
    clip->popupMessage()->setLocalizableText(message_);
    clip->popupCount()->setLocalizableText(count_);
    clip->popupTitle()->setLocalizableText(title_);
    return make<model::displayImage::ObjectImageHandle>(place, clip->clip());
}

Ref<IImageHandle> LevelsSequenceProgressImage::display(Container* place) {
    // What comes after the last level is no step on the way.
    int last = sequence_->maxLevelIndex();
    while (last > 1 && !sequence_->levelFromIndex(last)->levelInfo().enabled()) --last;
    const int current = sequence_->currentIndex().value();
    const int count = std::min(displayLimit_, last);
    const int first = std::clamp(current - count / 2, 1, last - count + 1);
    const auto clip = ui::levels_progress::create(injector_);
    for (int index = first; index < first + count; ++index) {
        const auto step = ui::levels_progress_step::create(injector_);
        showChild(*step->stone(), index < current ? "won" : index == current ? "current" : "ahead");
        step->number()->setText(std::to_string(index));
        step->number()->setVisible(index >= current);
        clip->steps()->addChild(step->clip());
    }
    return make<model::displayImage::ObjectImageHandle>(place, clip->clip());
}

}  // namespace view::gameLevels
