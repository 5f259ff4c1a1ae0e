#pragma once

#include "screens/model/gameNotify/notify_group.h"
#include "story/model/diary/diary_assets.h"

namespace model::diaryNotify {

class PagesNotifyGroup final : public gameNotify::NotifyGroup {
public:
    explicit PagesNotifyGroup(Inject in) : NotifyGroup(in, "pages") {}
};

/// The pages that the player hasn't read. A page counts as read when he gets it, so the badge of
/// the diary shows only for notifications that came with his tables.
class DiaryNotify final : public virtual Object {
public:
    explicit DiaryNotify(Inject in) : pages_(in.named("pages")), diaries_(in) {}
    void init() override {
        for (const std::string& name : pages_->names()) {
            if (!diaries_->pageFromAssetLocation(name)) pages_->recieveNotify(name);
        }
    }

    const Ref<gameNotify::INotifyGroupView>& notifyView() const { return pages_; }
    bool isMarked(const Ref<diary::PageAsset>&) const { return false; }

private:
    const Ref<gameNotify::INotifyGroup> pages_;
    const Ref<diary::DiaryAssetsList> diaries_;
};
using IDiaryNotify = DiaryNotify;

class DiaryNotifyConfig final : public Config {
public:
    using Config::Config;

    void configure() override {
        map<gameNotify::INotifyGroup>("pages").toSingleton<PagesNotifyGroup>();
        map<IDiaryNotify>().toSingleton();
    }
};

}  // namespace model::diaryNotify
