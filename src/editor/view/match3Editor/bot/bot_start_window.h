#pragma once

#include <string>
#include <vector>

#include "editor/notify/editor/bot/bot_signals.h"
#include "editor/view/match3Editor/core/layout_row.h"
#include "editor/view/match3Editor/core/subject_window.h"
#include "editor/view/match3Editor/helpers/generatorPatterns/editor_generator_patterns_info.h"
#include "services/model/settings/local_settings.h"
#include "ui/match3_editor_window_bot_start.h"
#include "ui/match3_editor_window_bot_start_list_item.h"

namespace view::match3Editor {

/// A level or a pattern that can be ticked.
struct BotStartWindowListItemData final : public virtual Object {
    BotStartWindowListItemData(std::string caption, int number)
        : text(std::move(caption)), target(number) {}

    const std::string text;
    /// The index of the level, or the id of the pattern.
    const int target;
    const Ref<ObservableValue<bool>> checked = make<ObservableValue<bool>>(false);
    const Ref<ObservableValue<bool>> enabled = make<ObservableValue<bool>>(true);
};

using BotStartWindowListItemView = LayoutRow<ui::match3_editor_window_bot_start_list_item>;

class BotStartWindowListItemMediator final
    : public RowMediator<BotStartWindowListItemView, BotStartWindowListItemData> {
public:
    using RowMediator::RowMediator;

private:
    void bind() override;
    void show(BotStartWindowListItemData& row) override;

    Slot checked_;
    Slot enabled_;
};

class BotStartWindowView final
    : public SubjectWindow<ui::match3_editor_window_bot_start, Ref<ILevelFilesInfo>>,
      public IWindowWithButtonBack {
public:
    using SubjectWindow::SubjectWindow;

    /// Stops the bot while it plays, and closes the window otherwise.
    bool backButtonClicked() override {
        const bool plays = !clip().button_close()->enabled();
        if (plays) stopAsked.dispatch();
        return plays;
    }
    Signal<> stopAsked;
};

using ShowBotStartWindow = ShowSubjectWindow<BotStartWindowView>;

/// Lets the designer choose what the bot plays, and shows how far it has come.
class BotStartWindowMediator final : public Mediator {
public:
    explicit BotStartWindowMediator(Inject in);
    void init() override;

private:
    using Rows = std::vector<Ref<BotStartWindowListItemData>>;

    struct KeptField {
        Ref<InputField> field;
        const char* key;
        const char* byDefault;
    };
    /// The fields whose contents at the last start are shown again when the window next opens.
    std::vector<KeptField> keptFields() const;

    void fillLists();
    /// Ticks the level that is open, and its patterns.
    void tickCurrentLevel();
    void bindFields();
    void tickRange();
    void goTo(const InputField& field, List& list, const Rows& rows, const char* notFound);

    BotRequestParameters request() const;
    void start();
    void setLocked(bool locked);
    void showProgress(const BotRunParameters& run, int played);

    auto& clip() const { return view_->clip(); }

    Injector& injector_;
    Ref<BotStartWindowView> view_;
    Ref<IEditorGeneratorPatternsInfo> patternsInfo_;
    Ref<model::settings::ILocalSettings> settings_;
    Ref<notify::NtfRequestWarningMessage> warn_;
    Ref<notify::NtfBotStatisticsFileOperationRequest> fileRequest_;
    Ref<notify::NtfBotStatisticsFileOperationResult> fileResult_;
    Ref<notify::NtfBotRunRequest> run_;
    Ref<notify::NtfBotStopRequest> stop_;
    Ref<notify::NtfBotProgressed> progressed_;
    Ref<notify::NtfBotAllCompleted> allCompleted_;
    Ref<notify::NtfRequestBotStatisticsWindow> showStatistics_;

    const Ref<ToggleGroup> movesSource_ = make<ToggleGroup>();
    Rows levels_;
    Rows patterns_;
};

}  // namespace view::match3Editor
