#pragma once

#include "rewards/model/drop/drop.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "story/model/diary/diary.h"

// The two ways by which the player gets a page.

namespace model::diary {

/// Gives the pages of the player's own diary that answer to what happens in the game.
class RegisterPageEventsHandle final : public virtual Object {
public:
    explicit RegisterPageEventsHandle(Inject in) : injector_(in.injector()), diaries_(in) {}
    void init() override;

private:
    Injector& injector_;
    const Ref<IDiaryList> diaries_;
};

class PagesGivedAfterLevelWinEventContext final : public journal::IEventContext {
public:
    explicit PagesGivedAfterLevelWinEventContext(int level)
        : IEventContext("pages_gived_after_win_level", {{"level", level}}) {}
};

/// A page in the drop window. It needs no claim: one that never lands drops again.
class PageDropSourceInfo final : public drop::IDropSourceInfoWithOverlay {
public:
    /// Where pages fly to.
    static constexpr const char* TARGET = "diary";

    PageDropSourceInfo(Inject in, Ref<IDiary> diary, Ref<PageAsset> page)
        : loader_(in), diary_(std::move(diary)), page_(std::move(page)) {}

    Ref<displayImage::IImage> image() const override;
    std::string dropName() const override { return page_->name(); }
    bool importan() const override { return page_->displayOnDrop(); }
    std::string dropTarget() const override { return TARGET; }
    int priority() const override { return 10; }
    std::string overlayImageSource() const override { return page_->overlayImageSource(); }
    double overlayScale() const override { return 0.75; }
    void apply(const drop::EventContext&) override { diary_->give(page_); }

private:
    const Ref<IGameAssets> loader_;
    const Ref<IDiary> diary_;
    const Ref<PageAsset> page_;
};

/// On each arrival at home: drops the next page of every queue, if the player has come that far.
class SetDiaryDrop final : public Command, public IAsyncQueueTask {
public:
    explicit SetDiaryDrop(Inject in) : injector_(in.injector()), request_(in) {}
    void execute() override;

    int priority() const override { return 20; }
    void start(const Ref<ISuspended>& done) override;

private:
    Injector& injector_;
    Ref<displayScreen::IScreenEnterTasksRequest> request_;
};

}  // namespace model::diary
