#include "story/model/questsEvents/feature_quests.h"

#include "data/ui.h"
#include "datafiles/model/text/live_texts.h"
#include "screens/model/displayImage/no_image.h"

namespace model::questsEvents {
namespace {

using displayImage::IImage;
using questsChapters::IChapter;
using text::ITextItem;

class FutureQuestLock final : public quests::IQuestLock {
public:
    explicit FutureQuestLock(text::ITextStorage& texts)
        : description_(data::Ui::quest_future_lock_description_text(texts)) {}

    bool locked() const override { return true; }
    Ref<IImage> image() const override { return displayImage::NoImage::INSTANCE; }
    Ref<ITextItem> text() const override { return text::NoText::INSTANCE; }
    Ref<ITextItem> description() const override { return description_; }

private:
    const Ref<ITextItem> description_;
};

/// Looks like another chapter, with nothing left to do or to win.
class FutureChapter final : public IChapter {
public:
    explicit FutureChapter(Ref<IChapter> origin) : origin_(std::move(origin)) {}

    std::string id() const override { return origin_->id(); }
    bool avaliable() const override { return origin_->avaliable(); }
    Ref<ITextItem> title() const override { return origin_->title(); }
    Ref<IImage> informationIcon() const override { return origin_->informationIcon(); }
    Ref<IImage> notificationIcon() const override { return origin_->notificationIcon(); }
    Ref<IImage> notificationLockedIcon() const override {
        return origin_->notificationLockedIcon();
    }
    Ref<IImage> characterIcon() const override { return origin_->characterIcon(); }

    double progress() const override { return 1; }
    int rewardSpecial() const override { return 0; }
    bool giveRewards() override { return false; }
    bool hasRewardSmallIcon() const override { return false; }
    Ref<IImage> rewardSmallIcon() const override {
        throw NotImplementsError(this, "rewardSmallIcon");
    }

private:
    const Ref<IChapter> origin_;
};

Ref<IChapter> liveChapterOf(const quests::QuestAsset& quest) {
    if (!quest.chapter) return questsChapters::NoChapter::INSTANCE;
    return quest.chapter->getInstance();
}

}  // namespace

FeatureQuests::FeatureQuests(text::ITextStorage& texts, const quests::QuestBunchAsset& bunch,
                             const quests::QuestAsset& last)
    : chapter_(make<FutureChapter>(liveChapterOf(last))),
      banner_(bunch.futureBanner()),
      lock_(make<FutureQuestLock>(texts)) {}

Ref<IImage> FeatureQuests::typeIcon() const {
    return displayImage::NoImage::INSTANCE;
}

Ref<ITextItem> FeatureQuests::title() const {
    return text::NoText::INSTANCE;
}

Ref<IAsyncResult> FeatureQuests::close(bool) {
    const auto refusal = make<PromiseResult>();
    refusal->error("Still not started");
    return refusal;
}

}  // namespace model::questsEvents
