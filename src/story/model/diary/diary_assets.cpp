/*
 * Reads diaries and their pages from XML and answers questions about them: the queues, the pages
 * in each, and a page by its location. Texts, characters and the player's own diary are fetched
 * through the injector when asked for, not while reading. Pages named elsewhere are gathered by
 * MentionedPages and looked up once DiaryAssetsList::init() runs.
 */
#include "story/model/diary/diary_assets.h"

#include <algorithm>

#include "datafiles/model/text/text_storage.h"
#include "story/model/diary/diary.h"

namespace model::diary {

PageAsset::PageAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      chapter_(getFirst("chapter")),
      character_(env().injector().get<diaryCharacters::CharacterAssetsList>()->getAsset(
          getFirst("character", diaryCharacters::CharacterAssetsList::NOBODY))),
      viewDialog_(getFirstAssetItem<DialogAsset>("viewDialog", nullptr)),
      events_(make<events::EventAssetsList>(*this, element)),
      rules_(make<rules::RuleAssetsList>(*this, element)),
      queue_(getFirst("queue", "")),
      dropLevel_(getFirstInt("dropLevel", 0)),
      dialog_(assetFromStorage<DialogAssetsList>("dialog", nullptr)),
      showDialog_(getFirstBool("showDialog", false)) {
    // The ending is added only to a name that is there. An empty overlay_ means no picture, both
    // for displayOnDrop() and for DiaryPage, and ".png" alone would pass for one.
    if (const auto overlay = findFirst("overlayImage")) overlay_ = *overlay + ".png";
}

Ref<text::ITextItem> PageAsset::getText() const {
    return env().injector().get<text::ITextStorage>()->getText("diary_page_text", {name()});
}

Ref<diaryCharacters::ICharacter> PageAsset::character() const {
    return env().injector().get<diaryCharacters::ICharacters>()->getCharacter(character_);
}

DiaryAsset::DiaryAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      picture_(getFirst("picture") + ".png"),
      pages_(make<PageAssetsList>(*this, element)) {}

std::vector<std::string> DiaryAsset::queuesList() const {
    std::vector<std::string> queues;
    for (const Ref<PageAsset>& page : pages_->list()) {
        const std::string& queue = page->queue();
        // Each queue is listed once, where it first appears: pages with the queues "b", "", "a",
        // "b" give "b", "a".
        if (!queue.empty() && std::ranges::count(queues, queue) == 0) queues.push_back(queue);
    }
    return queues;
}

DiaryAsset::Pages DiaryAsset::getQueue(const std::string& queue) const {
    Pages pages = pages_->list();
    // Works on a copy, so the asset's own list stays whole and the order of the file is kept. An
    // empty name selects the pages that belong to no queue.
    std::erase_if(pages, [&](const Ref<PageAsset>& page) { return page->queue() != queue; });
    return pages;
}

Ref<Diary> DiaryAsset::diaryInstance() {
    return env().injector().get<IDiaryList>()->getDiary(this);
}

void DiaryAssetsList::init() {
    // Checked at the start, since DiaryList::user() asks for this diary without testing for it.
    if (!hasAsset(USER)) throw Error(std::string("There is no diary ") + USER);
    env().injector().get<MentionedPages>()->checkAgainst(*this);
}

Ref<PageAsset> DiaryAssetsList::pageFromAssetLocation(std::string_view location) const {
    const size_t slash = location.find('/');
    // Both parts are tested before getAsset(), for which a missing name is an error. Only the
    // first slash divides: "user/a/b" is page "a/b" of "user".
    if (slash == location.npos || !hasAsset(location.substr(0, slash))) return nullptr;
    const Ref<PageAssetsList>& pages = getAsset(location.substr(0, slash))->pages();
    const std::string_view name = location.substr(slash + 1);
    return pages->hasAsset(name) ? pages->getAsset(name) : nullptr;
}

void MentionedPages::mention(const std::string& diary, const std::string& page) {
    if (diaries_) {
        // Once the diaries are known, a name is looked up at once, and the result is dropped: the
        // lookup is there for the error a missing page raises.
        diaries_->page(diary, page);
    } else {
        waiting_.emplace_back(diary, page);
    }
}

void MentionedPages::checkAgainst(const DiaryAssetsList& diaries) {
    for (const auto& [diary, page] : waiting_) diaries.page(diary, page);
    // Set after the loop, so later mentions skip the waiting list.
    diaries_ = &diaries;
}

}  // namespace model::diary
