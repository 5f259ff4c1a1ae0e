/*
 * Lets scripts in the data files give the player coins or a life. `RequestProfileScript` maps the
 * two commands to the names that scripts call them by. Coins can be paid at once or be added to a
 * request for rewards, and both ways read the same arguments and pass on the same context.
 */
#pragma once

#include "datafiles/model/script/script_command.h"
#include "player/model/profile/profile.h"
#include "player/model/rewards/rewards.h"

namespace model::profile {

/// <Command call="giveCoins"><Arg>80</Arg><Arg>common</Arg></Command>
class GiveCoinsScriptCommand final : public script::IScriptCommand {
public:
    explicit GiveCoinsScriptCommand(Inject in) : call_(in), profile_(in) {}

    void execute() override { profile_->coins(currency())->give(amount(), call_->context()); }
    // Only notes the change in the request; the player's counter isn't touched here.
    void applyReward(rewards::IRewardsRequest& request) override {
        request.changeCoins(currency(), amount(), call_->context());
    }

private:
    int amount() const { return toInt32(textToNumber(call_->command().arg(0))); }
    // The second argument is the name of the currency, the first the amount.
    Currency* currency() const { return Currency::parse(call_->command().arg(1)); }

    Ref<script::ICommandCall> call_;
    Later<IProfile> profile_;
};

/// "appendHealth": one life.
class AppendHealthScriptCommand final : public script::IScriptCommand {
public:
    explicit AppendHealthScriptCommand(Inject in) : health_(in.named("health")) {}
    // A life is one unit of the scale "health": 3 is set to 4.
    void execute() override { health_->setValue(health_->value() + 1); }

private:
    Later<IProfilePropertyScale> health_;
};

class RequestProfileScript final : public Command {
public:
    explicit RequestProfileScript(Inject in) : scripts_(in) {}
    void execute() override {
        scripts_->map<AppendHealthScriptCommand>("appendHealth");
        scripts_->map<GiveCoinsScriptCommand>("giveCoins");
    }

private:
    Ref<script::IScriptCommandRequest> scripts_;
};

}  // namespace model::profile
