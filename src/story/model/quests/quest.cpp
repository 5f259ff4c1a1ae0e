#include "story/model/quests/quest.h"

#include "datafiles/model/text/live_texts.h"
#include "screens/model/displayImage/no_image.h"

namespace model::quests {

Ref<displayImage::IImage> NoQuestLock::image() const {
    return displayImage::NoImage::INSTANCE;
}

Ref<text::ITextItem> NoQuestLock::text() const {
    return text::NoText::INSTANCE;
}

Ref<text::ITextItem> NoQuestLock::description() const {
    return text::NoText::INSTANCE;
}

// canUnlock() is false here, so a caller that asks it first never gets this far.
Ref<displayImage::IImage> NoQuestUnlock::unlockImage() const {
    throw NotImplementsError(this, "unlockImage");
}

Ref<IAsyncResult> NoQuestUnlock::unlock(inventoryExchange::InventoryExchange&) {
    throw NotImplementsError(this, "unlock");
}

}  // namespace model::quests
