/*
 * Wires the pet's needs and wishes into the game: commands for notices, stores for settings,
 * factories for scales and mediators for views. The wishes are made when they are first asked for.
 * The provider then sends NtfRequestCharacterWishes, on which RegisterCommonWishes adds its kinds,
 * and starts them after that.
 */
#include "pet/model/characterWishes/character_wishes_config.h"

#include "datafiles/model/script/script_command.h"
#include "pet/model/characterWishes/common_wishes.h"
#include "pet/model/characterWishes/generate_common_wish.h"
#include "pet/model/characterWishes/need_scales.h"
#include "pet/view/pomki/wish_bubble.h"
#include "pet/view/pomki/wishes_quests_icon.h"
#include "screens/model/displayScreen/screen_enter_tasks.h"
#include "services/model/variables/variables.h"
#include "story/model/quests/quest_bunch.h"

namespace model::characterWishes {
namespace {

/// The first one who asks for the wishes makes them, with the kinds that the modules bring.
class CharacterWishesProvider final : public IProvider {
public:
    Ref<Object> apply(const Inject& in) override {
        if (!wishes_) {
            wishes_ = make<CharacterWishes>();
            // Kinds have to be registered within this call, as register_ throws once start has
            // run. The field is already set, so a request that comes back here meanwhile gets this
            // same object and not a second one.
            in.get<NtfRequestCharacterWishes>()->call(*wishes_);
            wishes_->start(in.named("wish").get<variables::IVariables>());
        }
        return wishes_;
    }
    void dispose() override {
        // The field is emptied first, so that apply can't hand out an object that is being
        // destroyed.
        if (wishes_) std::exchange(wishes_, nullptr)->destroy();
    }

private:
    Ref<CharacterWishes> wishes_;
};

class RegisterCommonWishes final : public Command {
public:
    explicit RegisterCommonWishes(Inject in) : injector_(in.injector()), request_(in) {}

    void execute() override {
        // The names are also part of the prefix for stored settings, such as "wish:sleep", so a
        // renamed kind no longer finds what it has kept.
        request_->register_("hanger", injector_.create<CommonWishFactory<HangerWish>>());
        request_->register_("sleep", injector_.create<CommonWishFactory<SleepWish>>());
        request_->register_("mood", injector_.create<CommonWishFactory<MoodWish>>());
    }

private:
    Injector& injector_;
    Ref<ICharacterWishRequest> request_;
};

/// "makeHungry": the pet wishes for a meal at once, so that a dialog can speak of its wishes.
class MakeHungryScriptCommand final : public script::IScriptCommand {
public:
    explicit MakeHungryScriptCommand(Inject in) : fed_(in.named("fed")) {}
    void execute() override { fed_->setValue(fed_->min()); }

private:
    Ref<profile::IProfilePropertyScale> fed_;
};

class RequestWishScripts final : public Command {
public:
    explicit RequestWishScripts(Inject in) : scripts_(in) {}
    void execute() override { scripts_->map<MakeHungryScriptCommand>("makeHungry"); }

private:
    Ref<script::IScriptCommandRequest> scripts_;
};

}  // namespace

void CharacterWishesConfig::configure() {
    command<script::NtfReqeustScripts, RequestWishScripts>();
    command<NtfRequestCharacterWishes, RegisterCommonWishes>();
    command<displayScreen::NtfRequestScreenEnterTasks, GenerateCommonWish>();
    // "wish" holds what the kinds of wishes store, by way of CharacterWishesProvider; "wishScale"
    // holds what EnergyFactory remembers of sleep.
    variables::VariablesProvider::mapToInjector(injector(), "wish");
    variables::VariablesProvider::mapToInjector(injector(), "wishScale");
    // "fed" is moved by meals only, as any scale may be.
    map<profile::IProfilePropertyFactory>("energy").toSingleton<EnergyFactory>();
    map<profile::IProfilePropertyFactory>("mood").toSingleton<MoodFactory>();
    map<ICharacterWishes>().toProvider(make<CharacterWishesProvider>());

    // The quests of the pet run side by side.
    map<quests::IQuestBunchFactory>("character").toSingleton<quests::GroupFactory>();
    mediator<panelNotifies::IPanelNotifyView, view::pomki::WishesQuestsMediator,
             panelNotifies::IsLeftPanel>();
    mediator<view::pomki::PomkiView, view::pomki::PomkiWishMediator>();
}

}  // namespace model::characterWishes
