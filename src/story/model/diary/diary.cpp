/*
 * Keeps the pages a player has, backed by rows in his storage. A diary is filled from those rows
 * in init() and grows through give(); both end in add(), which keeps the set, the visible list and
 * the "pagesCount" notice in step. DiaryList makes each diary on first demand and keeps it.
 */
#include "story/model/diary/diary.h"

#include <set>

#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/view/application/clocks.h"

namespace model::diary {

using dataStorage::UserDiaryPageRecord;

DiaryPage::DiaryPage(Inject in, Ref<PageAsset> asset)
    : asset_(std::move(asset)), clock_(in.named(view::APPLICATION_CLOCK)) {
    const std::string& overlay = asset_->overlayImageSource();
    if (!overlay.empty()) overlay_ = make<displayImage::JustImage>(in.get<IGameAssets>(), overlay);
}

Diary::Diary(Inject in, Ref<DiaryAsset> asset)
    : injector_(in.injector()), logger_(in), storage_(in), given_(in), asset_(std::move(asset)) {}

void Diary::init() {
    // The names are gathered first and the pages added in a second pass over the asset, which
    // gives the order of the file and not that of the rows. A row whose page the asset lacks is
    // logged and left in storage, but never added.
    std::set<std::string> stored;
    for (const auto& row : storage_->proxy().list<UserDiaryPageRecord>().items()) {
        if (row->diary != asset_->name()) continue;
        const std::string page = row->page;
        stored.insert(page);
        if (!asset_->pages()->hasAsset(page)) {
            logger_->warn("I diary {0} not match page {1}", {asset_->name(), page});
        }
    }
    for (const Ref<PageAsset>& page : asset_->pages()->list()) {
        if (stored.contains(page->name())) add(page);
    }
}

Ref<text::ITextItem> Diary::getDiaryTitle() const {
    return injector_.get<text::ITextStorage>()->getText("diary_title", {asset_->name()});
}

int Diary::pagesMax() const {
    int count = asset_->pages()->size();
    for (const Ref<PageAsset>& page : asset_->pages()->list()) {
        // Each line of a page's dialog counts like a page: 10 pages, one of them with a dialog of
        // 3 lines, make 13.
        if (page->viewDialog()) count += static_cast<int>(page->viewDialog()->replics().size());
    }
    return count;
}

bool Diary::give(const Ref<PageAsset>& page) {
    // A page already held is neither stored nor announced again.
    if (has(page)) return false;
    storage_->proxy().insert<UserDiaryPageRecord>(asset_->name(), page->name());
    logger_->info("Получена {0} страница дневника {1}", {page->name(), asset_->name()});
    // Must come before the two announcements, whose listeners may look for the page in this diary.
    add(page);
    given_->call(*page);
    onPageGived.dispatch(*page);
    return true;
}

void Diary::add(const Ref<PageAsset>& page) {
    held_->put(page);
    pages_->addItem(injector_.create<DiaryPage>(page));
    notify("pagesCount", pagesCount());
}

const PropertyTable* Diary::properties() const {
    // Built once, on the first call, and shared by all diaries.
    static const PropertyTable table =
        PropertyTable(ObservableObject::properties()).add<&Diary::pagesCount>("pagesCount");
    return &table;
}

const Ref<IDiary>& DiaryList::getDiary(const Ref<DiaryAsset>& asset) {
    // A new name gets a null entry here, which the next line fills. References into the map stay
    // valid when other diaries are added, so returning one is fine.
    Ref<IDiary>& diary = diaries_[asset->name()];
    if (!diary) diary = injector_.create<Diary>(asset);
    return diary;
}

}  // namespace model::diary
