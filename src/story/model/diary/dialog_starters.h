#pragma once

#include "datafiles/model/script/script_command.h"
#include "screens/controller/show_confirm_window.h"
#include "services/model/variables/variables.h"
#include "story/model/diary/diary_assets.h"

// The ways by which a dialog comes to the screen.

namespace model::diary {

/// Opens the window of a request, once the player has been on one of its screens.
class ShowDialogWindow final : public controller::ShowConfirmWindow {
public:
    explicit ShowDialogWindow(Inject in) : ShowConfirmWindow(in), request_(in), screens_(in) {}

protected:
    void beforeExecute() override;
    Ref<view::IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override;
    /// Ends the dialog, also when there never was a window.
    void onRelaseAssets() override { request_->dialog()->complete(); }

private:
    const Ref<DialogRequest> request_;
    const Ref<view::IActiveScreenTriggerFabric> screens_;
};

/// Begins the dialogs that answer to what happens in the game.
class RegisterDialogEventsHandle final : public virtual Object {
public:
    explicit RegisterDialogEventsHandle(Inject in)
        : injector_(in.injector()), dialogs_(in), repeats_(in.named("dialogRepeats")), send_(in) {}
    void init() override;

private:
    void start(const DialogAsset& dialog);

    Injector& injector_;
    const Ref<DialogAssetsList> dialogs_;
    const Ref<variables::IVariables> repeats_;
    const Ref<NtfRequestDialog> send_;
};

/// <Command call="ShowDialog"><Arg>Item_power_hint</Arg></Command>: the script goes on after its
/// last line.
class ShowDialogCommand final : public script::IScriptCommand {
public:
    explicit ShowDialogCommand(Inject in) : call_(in), dialogs_(in), logger_(in) {}
    void execute() override;

private:
    const Ref<script::ICommandCall> call_;
    const Ref<DialogAssetsList> dialogs_;
    const Ref<ILogger> logger_;
};

/// Says what a page that was just given wants said.
class ShowDialogForPage final : public Command {
public:
    explicit ShowDialogForPage(Inject in) : page_(in) {}
    void execute() override;

private:
    const Ref<PageAsset> page_;
};

}  // namespace model::diary
