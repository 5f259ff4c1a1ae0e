#pragma once

#include <string>

#include "datafiles/assets/xml/asset_item.h"
#include "datafiles/assets/xml/asset_storage.h"
#include "story/model/questsChapters/chapter.h"
#include "utils/date/date_range.h"

namespace model::questsChapters {

/// The days of each year on which a chapter is played, and the banner that announces them.
class QuestChapterHolidayAsset final : public assets::AssetItem {
public:
    QuestChapterHolidayAsset(assets::IAssetsContainer& container, XmlElement& element);

    Ref<text::ITextItem> bannerDescription() const;
    Ref<displayImage::IImage> bannerImage() const;

    const YearRange range;

private:
    const std::string chapter_;
    const std::string banner_;
};

/// A `Chapter` of quests.xml.
class QuestChapterAsset final : public assets::AssetItem {
public:
    QuestChapterAsset(assets::IAssetsContainer& container, XmlElement& element);

    /// A new one each time. Don't ask before the player's profile is loaded.
    Ref<IChapter> getInstance();

    /// The names of pictures; the last may be empty.
    const std::string informationIcon, notificationIcon, notificationLockedIcon, characterIcon,
        rewardSmallIcon;
    const int rewardSpecial;
    /// Null for a chapter of the story.
    const Ref<QuestChapterHolidayAsset> holiday;
};

class QuestChapterAssetsList final : public assets::AssetStorage<QuestChapterAsset> {
public:
    QuestChapterAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Chapter") {}
};

}  // namespace model::questsChapters
