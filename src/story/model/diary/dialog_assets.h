#pragma once

#include <string>
#include <vector>

#include "datafiles/model/rules/rule_assets.h"
#include "datafiles/model/script/script_assets.h"
#include "services/model/events/event_assets.h"
#include "story/model/diary/dialog_request.h"
#include "story/model/diaryCharacters/characters.h"

namespace model::diary {

/// A line as a data file has it.
class ReplicAsset final : public assets::AssetItem, public IReplic {
public:
    ReplicAsset(assets::IAssetsContainer& container, XmlElement& element);

    Ref<diaryCharacters::ICharacter> character() const override;
    std::string characterState() const override { return state_; }
    std::string imageBubble() const override { return imageBubble_; }
    std::string imageBig() const override { return imageBig_; }
    const ReplicNavigate* navigate() const override { return navigate_.get(); }
    std::vector<std::string> labels() const override { return labels_; }
    bool hasText() const override { return !textKey_.empty(); }
    Ref<text::ITextItem> getText() const override;

    /// Puts the page that it names, if any, into its diary.
    void givePage() const;

private:
    const Ref<diaryCharacters::CharacterAsset> character_;
    const std::string state_;
    const std::vector<std::string> textKey_;
    const std::vector<std::string> labels_;
    const std::string diary_;
    const std::string page_;
    const std::string imageBubble_;
    const std::string imageBig_;
    Ref<ReplicNavigate> navigate_;
};

/// A dialog of diary.xml, or one inside another record:
///
///     start_(CutSceneDialog(getFirstAssetItem<DialogAsset>("StartDialog", nullptr)))
///
/// It never changes; each showing gets a controller of its own.
class DialogAsset final : public assets::AssetItem, public IDialog {
public:
    DialogAsset(assets::IAssetsContainer& container, XmlElement& element);

    const std::vector<Ref<ReplicAsset>>& replics() const { return replics_; }
    /// Those of all lines, each once.
    std::vector<std::string> labels() const;
    bool hasLabel(const std::string& label) const;
    const Ref<script::ScriptAssetsList>& scripts() const { return scripts_; }

    // ---- When it begins by itself.

    const Ref<events::EventAssetsList>& events() const { return events_; }
    const Ref<rules::RuleAssetsList>& rules() const { return rules_; }
    /// How often the dialog may begin by itself; 0 is without end.
    int repeats() const { return repeats_; }
    /// The name under which that is counted: the dialog's own, unless several share a count.
    const std::string& repeatsId() const { return repeatsId_; }

    // ---- Showing it, from the first step to the one that does them all.

    Ref<IReplicsFactory> produceReplics(bool cutScene) const;
    Ref<DialogController> createController(bool flag, bool cutScene = false) const;
    /// With the screens that it names, or "home".
    Ref<DialogRequest> createRequest(bool flag, bool cutScene = false) const;
    Ref<IDialogBuilder> build(bool flag, bool cutScene = false) override;
    DialogAsset* dialogAsset() override { return this; }

private:
    const std::vector<Ref<ReplicAsset>> replics_;
    const Ref<events::EventAssetsList> events_;
    const Ref<rules::RuleAssetsList> rules_;
    const int repeats_;
    const std::string repeatsId_;
    const Ref<script::ScriptAssetsList> scripts_;
    const std::vector<std::string> screens_;
};

/// The dialogs of diary.xml.
///
///     dialogs->dialog(data::Dialogs::Item_power_hint, true)->onScreen("home")->show();
class DialogAssetsList final : public assets::AssetStorage<DialogAsset>, public IDialogs {
public:
    DialogAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Dialog") {}

    Ref<IDialogBuilder> dialog(const std::string& name, bool flag) override;
};

}  // namespace model::diary
