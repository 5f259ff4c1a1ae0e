#pragma once

#include <string>

#include "datafiles/model/text/text_item.h"
#include "screens/model/displayImage/image.h"
#include "screens/view/windows/offer_handle.h"
#include "utils/workflow/async_queue.h"

namespace model::questsChapters {

/// A section of the story: the quests that name it. It keeps nothing of its own, and one chapter
/// may have several such objects, so compare their ids.
class IChapter : public virtual Object {
public:
    virtual std::string id() const = 0;
    /// False only for `NoChapter`.
    virtual bool avaliable() const = 0;
    virtual Ref<text::ITextItem> title() const = 0;
    /// The share of its quests that are closed; not a number when it has none.
    virtual double progress() const = 0;

    /// On the notice that it is complete.
    virtual Ref<displayImage::IImage> informationIcon() const = 0;
    /// On the side panel, and there while its quest has to wait.
    virtual Ref<displayImage::IImage> notificationIcon() const = 0;
    virtual Ref<displayImage::IImage> notificationLockedIcon() const = 0;
    /// In the events window.
    virtual Ref<displayImage::IImage> characterIcon() const = 0;

    /// In crystals.
    virtual int rewardSpecial() const = 0;
    /// Pays the crystals, each time it is asked. Tells whether there was anything to pay.
    virtual bool giveRewards() = 0;
    virtual bool hasRewardSmallIcon() const = 0;
    /// An error when it has none.
    virtual Ref<displayImage::IImage> rewardSmallIcon() const = 0;
};

/// The chapter of quests that name none.
class NoChapter final : public IChapter {
public:
    static const Ref<NoChapter> INSTANCE;

    std::string id() const override { return {}; }
    bool avaliable() const override { return false; }
    Ref<text::ITextItem> title() const override;
    double progress() const override;
    Ref<displayImage::IImage> informationIcon() const override;
    Ref<displayImage::IImage> notificationIcon() const override { return informationIcon(); }
    Ref<displayImage::IImage> notificationLockedIcon() const override { return informationIcon(); }
    Ref<displayImage::IImage> characterIcon() const override { return informationIcon(); }
    int rewardSpecial() const override { return 0; }
    bool giveRewards() override { return false; }
    bool hasRewardSmallIcon() const override { return false; }
    Ref<displayImage::IImage> rewardSmallIcon() const override;
};
inline const Ref<NoChapter> NoChapter::INSTANCE = make<NoChapter>();

/// Celebrates a chapter that is complete. It only shows the crystals: the close of the chapter's
/// last quest has paid them.
class IChapterRewardWindow : public virtual Object {
public:
    virtual Ref<view::IOfferHandle> display(const Ref<IChapter>& chapter) = 0;
    /// From now until the task starts, the counters don't show the reward.
    virtual Ref<IAsyncQueueTask> displayAsTask(const Ref<IChapter>& chapter, int priority) = 0;
};

}  // namespace model::questsChapters
