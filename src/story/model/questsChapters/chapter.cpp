#include "story/model/questsChapters/chapter.h"

#include <limits>

#include "datafiles/model/text/live_texts.h"
#include "screens/model/displayImage/no_image.h"

namespace model::questsChapters {

Ref<text::ITextItem> NoChapter::title() const {
    return text::NoText::INSTANCE;
}

double NoChapter::progress() const {
    return std::numeric_limits<double>::quiet_NaN();
}

Ref<displayImage::IImage> NoChapter::informationIcon() const {
    return displayImage::NoImage::INSTANCE;
}

Ref<displayImage::IImage> NoChapter::rewardSmallIcon() const {
    throw NotImplementsError(this, "rewardSmallIcon");
}

}  // namespace model::questsChapters
