/*
 * Reads dialogs and their lines from XML and prepares them for showing. The way there is a chain:
 * produceReplics gives the lines to a factory, createController takes that factory, createRequest
 * adds the screens, and build makes the builder. Texts and diaries are looked up through the
 * injector when a line is asked for them, not while the file is read.
 */
#include "story/model/diary/dialog_assets.h"

#include <algorithm>

#include "datafiles/model/text/text_storage.h"
#include "story/model/diary/diary.h"
#include "story/model/diary/replic_navigate.h"

namespace model::diary {

using diaryCharacters::CharacterAssetsList;

// ---- A line.

ReplicAsset::ReplicAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      character_(env().injector().get<CharacterAssetsList>()->getAsset(
          getFirst("character", CharacterAssetsList::NOBODY))),
      state_(getFirst("state", "")),
      textKey_(getPropertyList("text")),
      labels_(getPropertyList("label")),
      diary_(getFirst("diary", "")),
      page_(getFirst("page", "")),
      imageBubble_(getFirst("image", "")),
      imageBig_(getFirst("imagebig", "")) {
    Injector& injector = env().injector();
    // Without the element navigate_ stays null, for which the controller checks.
    if (const auto words = findFirst("navigate"))
        navigate_ = make<ReplicNavigate>(injector, *words);
    // A page is mentioned under the same condition under which givePage gives it: both names are
    // there.
    if (!diary_.empty() && !page_.empty()) injector.get<MentionedPages>()->mention(diary_, page_);
}

Ref<diaryCharacters::ICharacter> ReplicAsset::character() const {
    return env().injector().get<diaryCharacters::ICharacters>()->getCharacter(character_);
}

Ref<text::ITextItem> ReplicAsset::getText() const {
    // A line without a key gets the shared NoText rather than null.
    if (!hasText()) return text::NoText::INSTANCE;
    return env().injector().get<text::ITextStorage>()->getText("diary_page_text", textKey_);
}

void ReplicAsset::givePage() const {
    if (diary_.empty() || page_.empty()) return;
    const auto diaries = env().injector().get<DiaryAssetsList>();
    diaries->getAsset(diary_)->diaryInstance()->give(diaries->page(diary_, page_));
}

// ---- A dialog.

DialogAsset::DialogAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      replics_(getAssetsList<ReplicAsset>("Replic")),
      events_(make<events::EventAssetsList>(*this, element)),
      rules_(make<rules::RuleAssetsList>(*this, element)),
      repeats_(getFirstInt("repeats", 0)),
      repeatsId_(getFirst("repeatsId", name())),
      scripts_(make<script::ScriptAssetsList>(*this, element)),
      screens_(getPropertyList("onScreen")) {
    // repeatsId falls back on the dialog's name, so this throws when both are empty: a limited
    // dialog needs a key for its count.
    if (repeats_ > 0 && repeatsId_.empty()) throw Error("repeats needs a name or a repeatsId");
}

std::vector<std::string> DialogAsset::labels() const {
    std::vector<std::string> all;
    for (const Ref<ReplicAsset>& line : replics_) {
        for (const std::string& label : line->labels()) {
            // Labels keep the order in which they first appear: lines with "a, b" and "b, c" give
            // "a, b, c".
            if (std::ranges::count(all, label) == 0) all.push_back(label);
        }
    }
    return all;
}

bool DialogAsset::hasLabel(const std::string& label) const {
    return std::ranges::count(labels(), label) > 0;
}

Ref<IReplicsFactory> DialogAsset::produceReplics(bool cutScene) const {
    // The factory gets a list of its own, but the lines in it are shared by all showings.
    return make<ReplicsFactory>(name(), cutScene,
                                std::vector<Ref<IReplic>>(replics_.begin(), replics_.end()));
}

Ref<DialogController> DialogAsset::createController(bool, bool cutScene) const {
    return env().injector().create<DialogController>(produceReplics(cutScene));
}

Ref<DialogRequest> DialogAsset::createRequest(bool flag, bool cutScene) const {
    const auto request = make<DialogRequest>(createController(flag, cutScene));
    for (const std::string& screen : screens_) request->onScreen(screen);
    // "home" is a fallback and isn't added to screens that the dialog names.
    if (screens_.empty()) request->onScreen("home");
    return request;
}

Ref<IDialogBuilder> DialogAsset::build(bool flag, bool cutScene) {
    return env().injector().create<DialogBuilder>(createRequest(flag, cutScene));
}

Ref<IDialogBuilder> DialogAssetsList::dialog(const std::string& name, bool flag) {
    // This goes past createRequest, so the screens of the data file don't apply here and the
    // caller names them with onScreen.
    const auto request = make<DialogRequest>(getAsset(name)->createController(flag));
    return env().injector().create<DialogBuilder>(request);
}

}  // namespace model::diary
