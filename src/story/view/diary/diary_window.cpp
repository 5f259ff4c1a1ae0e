/*
 * Opens the first diary and lets the player leaf through it. The view keeps the index of the open
 * page and announces changes by property name, and the mediator listens to those names. A turn
 * runs from an arrow to setSelectedPageIndex(), from there to the notice, and then to showPage().
 */
#include "story/view/diary/diary_window.h"

#include <algorithm>

#include "utils/binding/value_handle.h"

namespace view {

// Needs at least one diary in the list, as the first is taken without a look at the size.
Ref<IWindow> ShowDiaryWindow::createWindow(const Ref<ClipBinding>&, AssetsGroup&) {
    return make<DiaryWindowView>(ui::diary_window::create(injector()),
                                 diaries_->getDiary(diaries_->diaryList().front()));
}

void DiaryWindowView::init() {
    clip_->ui_dialog_next()->setVisible(false);
    // A page may land while the diary is open.
    diary_->onPageGived.add(this, [this](auto&&) {
        notify("pagesCount", pagesCount());
        // Applies the index again under the new count. An empty diary has -1, so its first page
        // gives max(-1, 0) = 0 and opens by itself; any other index stays as it was and sends no
        // notice.
        setSelectedPageIndex(index_);
    });
}

void DiaryWindowView::setSelectedPageIndex(int index) {
    // With 3 pages, 5 becomes 2 and -4 becomes 0. With none, the upper bound of -1 wins because
    // min() comes last.
    index = std::min(std::max(index, 0), pagesCount() - 1);
    // The new index is stored before the notice goes out, so listeners that read it back get the
    // new page.
    if (std::exchange(index_, index) != index) notify("selectedPageIndex", index);
}

const PropertyTable* DiaryWindowView::properties() const {
    static const PropertyTable table =
        PropertyTable(ObservableObject::properties())
            .add<&DiaryWindowView::selectedPageIndex>("selectedPageIndex")
            .add<&DiaryWindowView::selectedPageNumber>("selectedPageNumber")
            .add<&DiaryWindowView::pagesCount>("pagesCount");
    return &table;
}

void DiaryMediator::init() {
    const auto turn = [this](int by) {
        return [this, by] { view_->setSelectedPageIndex(view_->selectedPageIndex() + by); };
    };
    clip_.page_left()->clicked.add(this, turn(-1));
    clip_.page_right()->clicked.add(this, turn(1));
    // The handler relies on showPage(), which hides this button unless the open page has a dialog.
    clip_.dialog_button()->clicked.add(
        this, [this] { view_->selectedPage()->pageDialog()->build(true, true)->show(); });
    clip_.button_confirm()->clicked.add(this, CloseWindowWith(*view_, WindowResult::CLOSE));

    const auto holder = [this](Container* place) {
        return hold(make<model::displayImage::DisplayImageHandle>(place))
            ->pivot(make<PointByRatio>(1, 0.5));
    };
    character_ = holder(clip_.characterPlace());
    overlay_ = holder(clip_.characterOverlayPlace());
    clip_.pages_count()->setTextEnv(view_);
    // showPage() uses both picture holders, so they are made before the handle that calls it.
    hold(make<ValueHandle>(view_, "selectedPageIndex", [this](int) { showPage(); }));
    hold(make<ValueHandle>(view_, "pagesCount", [this](int) { showArrows(); }));
}

void DiaryMediator::showPage() {
    const model::diary::IDiaryPage* page = view_->selectedPage();
    clip_.taskDescriptionGroup()->setScrollY(0);
    clip_.diary_text()->setText({});
    clip_.diary_text()->setLocalizableText(page ? page->text() : nullptr);
    character_->displayImage(page ? page->characterImageSource() : nullptr);
    overlay_->displayImage(page ? page->characterOverlaySource() : nullptr);
    clip_.dialog_button()->setVisible(page && page->pageDialog());
    showArrows();
}

void DiaryMediator::showArrows() {
    clip_.page_left()->setVisible(view_->selectedPageIndex() > 0);
    // With a single page 0 < 0 fails, and in an empty diary -1 < -1 does, so the arrow hides in
    // both cases.
    clip_.page_right()->setVisible(view_->selectedPageIndex() < view_->pagesCount() - 1);
}

}  // namespace view
