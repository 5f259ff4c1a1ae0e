#pragma once

#include <map>
#include <string>
#include <utility>
#include <vector>

#include "story/model/diary/dialog_assets.h"

namespace model::diary {

class Diary;

/// A page that the player can get: by an event, or at home once he has passed a level.
class PageAsset final : public assets::AssetItem {
public:
    PageAsset(assets::IAssetsContainer& container, XmlElement& element);

    const std::string& chapter() const { return chapter_; }
    Ref<text::ITextItem> getText() const;
    /// Who stands beside the text.
    Ref<diaryCharacters::ICharacter> character() const;
    /// The file of a picture that lies over him, or nothing.
    const std::string& overlayImageSource() const { return overlay_; }
    /// What the diary's window can play with it, or null.
    const Ref<DialogAsset>& viewDialog() const { return viewDialog_; }

    // ---- How it is given. Its rules must hold either way.

    const Ref<events::EventAssetsList>& events() const { return events_; }
    const Ref<rules::RuleAssetsList>& rules() const { return rules_; }
    /// The pages of one queue drop in their order, one on each arrival at home.
    const std::string& queue() const { return queue_; }
    /// It drops above this level; never for 0.
    int dropLevel() const { return dropLevel_; }
    bool displayOnDrop() const { return !overlay_.empty() && !dialog_; }
    /// What is said when it is given, if `showDialog`; or null.
    const Ref<DialogAsset>& dialog() const { return dialog_; }
    bool showDialog() const { return showDialog_; }

private:
    const std::string chapter_;
    const Ref<diaryCharacters::CharacterAsset> character_;
    std::string overlay_;
    const Ref<DialogAsset> viewDialog_;
    const Ref<events::EventAssetsList> events_;
    const Ref<rules::RuleAssetsList> rules_;
    const std::string queue_;
    const int dropLevel_;
    const Ref<DialogAsset> dialog_;
    const bool showDialog_;
};

class PageAssetsList final : public assets::AssetStorage<PageAsset> {
public:
    PageAssetsList(assets::IAssetsContainer& container, XmlElement& element)
        : AssetStorage(container, element, "Page") {}
};

/// All pages that a diary can have.
class DiaryAsset final : public assets::AssetItem {
public:
    using Pages = std::vector<Ref<PageAsset>>;

    DiaryAsset(assets::IAssetsContainer& container, XmlElement& element);

    const std::string& picture() const { return picture_; }
    const Ref<PageAssetsList>& pages() const { return pages_; }
    std::vector<std::string> queuesList() const;
    Pages getQueue(const std::string& queue) const;
    Pages notIsQueuePages() const { return getQueue({}); }

    /// The player's copy.
    Ref<Diary> diaryInstance();

private:
    const std::string picture_;
    const Ref<PageAssetsList> pages_;
};

class DiaryAssetsList final : public assets::AssetStorage<DiaryAsset> {
public:
    /// The player's own, which events fill and the home screen has a button for.
    static constexpr const char* USER = "user";

    DiaryAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Diary") {}
    void init() override;

    /// A missing one is an error.
    const Ref<PageAsset>& page(std::string_view diary, std::string_view page) const {
        return getAsset(diary)->pages()->getAsset(page);
    }
    /// The page of a notification, "user/page_loc1_arrive"; null when there is no such page.
    Ref<PageAsset> pageFromAssetLocation(std::string_view location) const;
};

/// Makes sure at the start that the pages exist which lines and rules name. Pages have lines and
/// rules themselves, so what is named before the diaries are read waits for them.
class MentionedPages final : public virtual Object {
public:
    void mention(const std::string& diary, const std::string& page);
    void checkAgainst(const DiaryAssetsList& diaries);

private:
    Weak<const DiaryAssetsList> diaries_;
    std::vector<std::pair<std::string, std::string>> waiting_;
};

}  // namespace model::diary
