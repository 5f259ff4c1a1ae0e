/*
 * Gives pages in answer to events and on arrival at home. An event gives its page to the player's
 * own diary at once if the page's rules hold. At home `SetDiaryDrop` asks `duePage` for at most
 * one page per queue of each diary and shows them in a drop window; the giving itself is left to
 * `PageDropSourceInfo::apply`.
 */
#include "story/model/diary/page_givers.h"

#include "home/view/home/home_view.h"
#include "player/model/profile/property_scale.h"
#include "screens/model/displayImage/just_image.h"
#include "services/model/events/events_subscribe.h"

namespace model::diary {
namespace {

/// The first page of the queue that the player lacks, if its time has come.
Ref<PageAsset> duePage(const IDiary& diary, const std::string& queue, int level) {
    for (const Ref<PageAsset>& page : diary.asset()->getQueue(queue)) {
        // The first page that is lacking decides, so one whose level or rules don't fit yet holds
        // back those behind it.
        if (diary.has(page)) continue;
        // The level must be passed, not just reached: a page with drop level 5 stays back at level
        // 5 and is due at 6. Zero keeps a page from dropping this way at all.
        const bool due = page->dropLevel() != 0 && page->dropLevel() < level;
        return due && page->rules()->check() ? page : nullptr;
    }
    return nullptr;
}

}  // namespace

void RegisterPageEventsHandle::init() {
    const Ref<IDiary> diary = diaries_->user();
    hold(make<events::EventsSubscribe<PageAsset>>(injector_, diary->asset()->pages()->list(),
                                                  &PageAsset::events))
        ->handleItem([diary](PageAsset& page) {
            if (page.rules()->check()) diary->give(&page);
        });
}

Ref<displayImage::IImage> PageDropSourceInfo::image() const {
    const bool plain = page_->overlayImageSource().empty();
    return make<displayImage::JustImage>(loader_,
                                         plain ? "collection_quest_list.png" : "diary_list.png");
}

void SetDiaryDrop::execute() {
    // The command lives on as the home task, so it lets go of the request here. `execute` can run
    // only once, as `request_` is null afterwards.
    std::exchange(request_, nullptr)->register_<view::HomeView>(this);
}

void SetDiaryDrop::start(const Ref<ISuspended>& done) {
    const auto diaries = injector_.get<IDiaryList>();
    const auto scale = injector_.get<profile::IProfilePropertyScale>("level");
    const int level = static_cast<int>(scale->value());
    drop::DropInfos pages;
    for (const Ref<DiaryAsset>& asset : diaries->diaryList()) {
        const Ref<IDiary>& diary = diaries->getDiary(asset);
        for (const std::string& queue : asset->queuesList()) {
            const Ref<PageAsset> page = duePage(*diary, queue, level);
            if (page) pages.push_back(injector_.create<PageDropSourceInfo>(diary, page));
        }
    }
    // `done` is released on both ways out: here at once, below when the window has its result.
    if (pages.empty()) return done->release();
    injector_.get<drop::IDrop>()
        ->displayDropWindow(make<PagesGivedAfterLevelWinEventContext>(level - 1), pages)
        ->windowResult()
        ->handle(nullptr, [done](auto&&...) { done->release(); });
}

}  // namespace model::diary
