#pragma once

#include "screens/controller/show_confirm_window.h"
#include "screens/model/displayImage/display_image_handle.h"
#include "screens/view/windows/window_roles.h"
#include "story/model/diary/diary.h"
#include "ui/diary_window.h"

namespace view {

class NtfRequestDiaryWindow final : public Notice<> {};

/// Opens the first diary of the file.
class ShowDiaryWindow final : public controller::ShowConfirmWindow {
public:
    explicit ShowDiaryWindow(Inject in) : ShowConfirmWindow(in), diaries_(in) {}

protected:
    Ref<IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;

private:
    const Ref<model::diary::IDiaryList> diaries_;
};

/// A diary, open at one page: at first its last. Tells of "selectedPageIndex" and "pagesCount".
class DiaryWindowView final : public LayoutWindow,
                              public IWindowWithPresentationSound,
                              public ObservableObject {
public:
    DiaryWindowView(const Ref<ui::diary_window>& clip, Ref<model::diary::IDiary> diary)
        : LayoutWindow(clip), clip_(clip), diary_(std::move(diary)), index_(pagesCount() - 1) {}
    void init() override;

    ui::diary_window& clip() const { return *clip_; }
    std::string windowPresentationSoundName() const override { return "diary_window"; }

    int pagesCount() const { return diary_->pagesCount(); }
    /// -1 and null in an empty diary.
    int selectedPageIndex() const { return index_; }
    model::diary::IDiaryPage* selectedPage() const {
        return index_ < 0 ? nullptr : diary_->pages()[index_];
    }
    /// As the player counts.
    int selectedPageNumber() const { return index_ + 1; }
    /// Stops at the first and the last page.
    void setSelectedPageIndex(int index);

    const PropertyTable* properties() const override;

private:
    const Ref<ui::diary_window> clip_;
    const Ref<model::diary::IDiary> diary_;
    int index_;
};

/// Turns the pages and shows the open one.
class DiaryMediator final : public Mediator {
public:
    explicit DiaryMediator(Inject in) : view_(in), clip_(view_->clip()) {}
    void init() override;

protected:
    void onDestroy() override { clip_.pages_count()->setTextEnv(nullptr); }

private:
    void showPage();
    void showArrows();

    const Ref<DiaryWindowView> view_;
    ui::diary_window& clip_;
    model::displayImage::DisplayImageHandle* character_ = nullptr;
    model::displayImage::DisplayImageHandle* overlay_ = nullptr;
};

}  // namespace view
