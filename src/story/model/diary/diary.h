#pragma once

#include <map>
#include <string>
#include <vector>

#include "services/model/dataStorage/data_storage.h"
#include "story/model/diary/diary_assets.h"
#include "utils/collections/viewed_array_list.h"

namespace model::diary {

/// The player has a new page. It is stored and in its diary by now.
class NtfDiaryPageGived final : public Notice<PageAsset&> {};

/// A page that the player has, ready to be shown.
class DiaryPage final : public virtual Object {
public:
    DiaryPage(Inject in, Ref<PageAsset> asset);

    Ref<text::ITextItem> text() const { return asset_->getText(); }
    Ref<displayImage::IImage> characterImageSource() const {
        return asset_->character()->getImage(clock_);
    }
    /// Both may be null.
    const Ref<displayImage::IImage>& characterOverlaySource() const { return overlay_; }
    const Ref<DialogAsset>& pageDialog() const { return asset_->viewDialog(); }

private:
    const Ref<PageAsset> asset_;
    const Ref<Clock> clock_;
    Ref<displayImage::IImage> overlay_;
};
using IDiaryPage = DiaryPage;

/// The pages of one diary that the player has. None is ever taken away. Tells of "pagesCount".
class Diary final : public ObservableObject {
public:
    Diary(Inject in, Ref<DiaryAsset> asset);
    void init() override;

    const Ref<DiaryAsset>& asset() const { return asset_; }
    Ref<text::ITextItem> getDiaryTitle() const;

    /// Those of earlier days in the order of the file, then the new ones as they came.
    ListOf<IDiaryPage> pages() const { return pages_; }
    int pagesCount() const { return pages_->length(); }
    /// All its pages, and all lines of their dialogs.
    int pagesMax() const;
    bool has(const Ref<PageAsset>& page) const { return held_->has(page); }
    Ref<ISet> pagesSet() const { return held_; }

    /// Tells whether the page is new. Its rules are the giver's business.
    bool give(const Ref<PageAsset>& page);
    Signal<PageAsset&> onPageGived;

    const PropertyTable* properties() const override;

private:
    void add(const Ref<PageAsset>& page);

    Injector& injector_;
    const Ref<ILogger> logger_;
    const Ref<dataStorage::IDataStorage> storage_;
    const Ref<NtfDiaryPageGived> given_;
    const Ref<DiaryAsset> asset_;
    const Ref<ViewedArrayList> pages_ = make<ViewedArrayList>();
    const Ref<Set> held_ = make<Set>();
};
using IDiary = Diary;

/// The player's diaries, each read from his table when it is first asked for.
class DiaryList final : public virtual Object {
public:
    explicit DiaryList(Inject in) : injector_(in.injector()), assets_(in) {}

    const std::vector<Ref<DiaryAsset>>& diaryList() const { return assets_->list(); }
    const Ref<IDiary>& getDiary(const Ref<DiaryAsset>& asset);
    const Ref<IDiary>& user() { return getDiary(assets_->getAsset(DiaryAssetsList::USER)); }

private:
    Injector& injector_;
    const Ref<DiaryAssetsList> assets_;
    std::map<std::string, Ref<IDiary>> diaries_;
};
using IDiaryList = DiaryList;

}  // namespace model::diary
