/*
 * Wires the diary and its dialogs into the game: `configure` binds notifications to the commands
 * that answer them, maps the shared models and pairs views with their mediators. The commands
 * declared here do their part when their notification comes: one loads the static data, one offers
 * the diary list and the two event handlers to the profile services, one names a script command.
 * Unlike the other mappings, `IDialogs` isn't made in `configure` but at the end of loading.
 */
#include "story/model/diary/diary_config.h"

#include "player/model/profile/profile_config.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/profile/profile_services.h"
#include "story/model/diary/dialog_starters.h"
#include "story/model/diary/page_givers.h"
#include "story/model/diary/page_rules.h"
#include "story/model/diaryCharactersVirual/virtual_characters.h"
#include "story/model/diaryNotify/diary_notify.h"
#include "story/view/dialog/dialog_view.h"
#include "story/view/diary/diary_button.h"
#include "story/view/diary/diary_window.h"
#include "utils/trigger/on_triggered.h"

namespace model::diary {
namespace {

class LoadDiaryStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        const AssetsResource file = assets().xmlDataFile("diary.xml");
        appendXMLStorage<DiaryAssetsList>(file);
        appendXMLStorage<DialogAssetsList>(file);
        appendTextLibrary("text/%s/diary.xml");
    }

    /// Other modules get `IDialogs` only when all data files are read: until then no dialog could
    /// tell the player of an error in them.
    void complete(AssetsGroup&) override {
        Injector& game = injector();
        // The handler captures the injector and not `this`, so it doesn't need the command to be
        // alive when the status turns ready.
        onTriggered(&game, game.get<IStaticData>()->readyStatus(),
                    [&game] { game.map<IDialogs>().toMapping<DialogAssetsList>(); });
    }
};

class InitDiary final : public Command {
public:
    explicit InitDiary(Inject in) : services_(in) {}

    void execute() override {
        services_->map<IDiaryList>();
        services_->mapSingleton<RegisterPageEventsHandle>(true);
        services_->mapSingleton<RegisterDialogEventsHandle>(true);
    }

private:
    const Ref<profile::IProfileServicesRequest> services_;
};

class RegisterDiaryScripts final : public Command {
public:
    explicit RegisterDiaryScripts(Inject in) : scripts_(in) {}
    void execute() override { scripts_->map<ShowDialogCommand>("ShowDialog"); }

private:
    const Ref<script::IScriptCommandRequest> scripts_;
};

}  // namespace

void DiaryConfig::configure() {
    // Virtual characters must have their providers mapped before characters.xml is read: the
    // constructor of `CharacterAsset` throws for a virtual entry without one.
    Config::configure<profile::ProfileConfig, diaryCharacters::DiaryCharactersConfig,
                      diaryCharactersVirual::DiaryCharactersVirualConfig>();
    rules::Type::add<HasPageAsset>("hasPage");
    rules::Type::add<ReadPageAsset>("readPage");

    command<NtfRequestStaticData, LoadDiaryStaticData>();
    command<profile::NtfRequestProfileServices, InitDiary>();
    command<script::NtfReqeustScripts, RegisterDiaryScripts>();
    command<displayScreen::NtfRequestScreenEnterTasks, SetDiaryDrop>();
    command<view::NtfRequestDiaryWindow, view::ShowDiaryWindow>();
    command<NtfRequestDialog, ShowDialogWindow>();
    command<NtfDiaryPageGived, ShowDialogForPage>();

    map<NtfDialogStarted>().toSingleton();
    // Rules report the pages that they name to this object from their constructors, so it has to
    // be a single one, or the names would be scattered.
    map<MentionedPages>().toSingleton();
    map<IDiaryList>().toSingleton();
    map<IDialogWindow>().toSingleton();
    variables::VariablesProvider::mapToInjector(injector(), "dialogRepeats");

    mediator<view::DiaryWindowView, view::DiaryMediator>();
    mediator<view::DialogView, view::DialogMediator>();
    mediator<panelNotifies::IPanelNotifiesListView, view::PanelNotifyDiaryMediator>();
    Config::configure<diaryNotify::DiaryNotifyConfig>();
}

}  // namespace model::diary
