#include "story/model/questsChapters/chapter_assets.h"

#include <sstream>

#include "player/model/profile/profile.h"
#include "story/model/quests/quest_assets.h"
#include "story/model/quests/quests_list.h"
#include "story/model/quests/record_looks.h"

namespace model::questsChapters {
namespace {

using displayImage::IImage;

class ChapterRewardContext final : public journal::IEventContext {
public:
    explicit ChapterRewardContext(const std::string& chapter)
        : IEventContext("chapter_reward", {{"chapter", chapter}}) {}
};

class Chapter final : public IChapter {
public:
    Chapter(Inject in, Ref<QuestChapterAsset> asset)
        : asset_(std::move(asset)), bunches_(in), closed_(in), profile_(in) {}

    std::string id() const override { return asset_->name(); }
    bool avaliable() const override { return true; }
    Ref<text::ITextItem> title() const override {
        return quests::textNamed(*asset_, "quest_chapter_title", {id()});
    }
    double progress() const override {
        double all = 0;
        double closed = 0;
        for (const Ref<quests::QuestAsset>& quest : bunches_->questsList()) {
            if (quest->chapter != asset_) continue;
            ++all;
            if (closed_->isClosed(quest)) ++closed;
        }
        return closed / all;
    }

    Ref<IImage> informationIcon() const override { return picture(asset_->informationIcon); }
    Ref<IImage> notificationIcon() const override { return picture(asset_->notificationIcon); }
    Ref<IImage> notificationLockedIcon() const override {
        return picture(asset_->notificationLockedIcon);
    }
    Ref<IImage> characterIcon() const override { return picture(asset_->characterIcon); }

    int rewardSpecial() const override { return asset_->rewardSpecial; }
    bool giveRewards() override {
        if (rewardSpecial() <= 0) return false;
        profile_->coins(profile::Currency::SPECIAL)
            ->give(rewardSpecial(), make<ChapterRewardContext>(id()));
        return true;
    }
    bool hasRewardSmallIcon() const override { return !asset_->rewardSmallIcon.empty(); }
    Ref<IImage> rewardSmallIcon() const override {
        if (!hasRewardSmallIcon()) throw IllegalOperationError("rewardSmallIcon not exists");
        return picture(asset_->rewardSmallIcon);
    }

private:
    Ref<IImage> picture(const std::string& name) const {
        return quests::pictureNamed(*asset_, name);
    }

    const Ref<QuestChapterAsset> asset_;
    Ref<quests::QuestBunchAssetsList> bunches_;
    Ref<quests::IClosedQuestsList> closed_;
    Ref<profile::IProfile> profile_;
};

/// "12 20" is the 20th of December. Gives the month from 0, and the day.
std::pair<int, int> dayOfTheYear(const std::string& text) {
    int month = 0;
    int day = 0;
    std::istringstream(text) >> month >> day;
    if (month < 1 || month > 12 || day < 1 || day > 31)
        throw DataError("Not a month and a day: " + text);
    return {month - 1, day};
}

YearRange daysBetween(const std::string& from, const std::string& to) {
    const auto [firstMonth, firstDay] = dayOfTheYear(from);
    const auto [lastMonth, lastDay] = dayOfTheYear(to);
    return YearRange().from(firstMonth, firstDay).to(lastMonth, lastDay);
}

}  // namespace

QuestChapterHolidayAsset::QuestChapterHolidayAsset(assets::IAssetsContainer& container,
                                                   XmlElement& element)
    : AssetItem(container, element),
      range(daysBetween(getFirst("from"), getFirst("to"))),
      chapter_(enclosing<QuestChapterAsset>()->name()),
      banner_(getFirst("holidayBanner")) {}

Ref<text::ITextItem> QuestChapterHolidayAsset::bannerDescription() const {
    return quests::textNamed(*this, "quest_chapter_holiday_baner", {chapter_});
}

Ref<IImage> QuestChapterHolidayAsset::bannerImage() const {
    return quests::pictureNamed(*this, banner_);
}

QuestChapterAsset::QuestChapterAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      informationIcon(getFirst("informationIcon")),
      notificationIcon(getFirst("notificationIcon")),
      notificationLockedIcon(getFirst("notificationLockedIcon", notificationIcon)),
      characterIcon(getFirst("characterIcon")),
      rewardSmallIcon(getFirst("rewardSmallIcon", "")),
      rewardSpecial(getFirstInt("rewardSpecial", 0)),
      holiday(getFirstAssetItem<QuestChapterHolidayAsset>("Holiday", nullptr)) {}

Ref<IChapter> QuestChapterAsset::getInstance() {
    return env().injector().create<Chapter>(Ref(this));
}

}  // namespace model::questsChapters
