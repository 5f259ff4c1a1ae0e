/*
 * Gives the data files' scripts their tutorial steps by mapping names to commands. A step that
 * takes time suspends its command call in execute() and releases it from a later callback.
 */
#include "tutorial/model/tutorial/script_steps.h"

#include "pet/model/character/character_info.h"
#include "platform/core/time.h"
#include "screens/view/windows/input/input_window.h"

namespace model::tutorial {
namespace {

constexpr double PAUSE_MS = 1000;

/// Lets the player watch for a moment.
class Pause final : public script::IScriptCommand {
public:
    explicit Pause(Inject in) : call_(in) {}
    void execute() override {
        // The call is suspended while the callback is being built, so the hold is in place before
        // execute() returns. It ends 1000 ms later.
        Timers::once(nullptr, PAUSE_MS, [waits = call_->suspend(nullptr)] { waits->release(); });
    }

private:
    const Ref<script::ICommandCall> call_;
};

/// Asks for the pet's name.
class EnterCharacterName final : public script::IScriptCommand {
public:
    explicit EnterCharacterName(Inject in) : call_(in), pet_(in), window_(in) {}
    void execute() override {
        // A pet without a name is offered this one, any other its present name.
        const auto request = make<view::InputRequest>(pet_->name().empty() ? "Тарн" : pet_->name());
        window_->call(*request);
        request->addCompleteHandler(
            nullptr, [request, pet = pet_, waits = call_->suspend(nullptr)] {
                // Without a result the default is taken, so the pet keeps its name, or gets the
                // offered one if it had none.
                pet->setName(request->resultValue().value_or(request->defaultValue()));
                waits->release();
            });
    }

private:
    const Ref<script::ICommandCall> call_;
    const Ref<character::ICharacterInfo> pet_;
    const Ref<view::NtfRequestInput> window_;
};

/// Data files may call this step, but it teaches nothing: sofas explain themselves.
class BuySofaTutorial final : public script::IScriptCommand {
public:
    void execute() override {}
};

}  // namespace

void RequestTutorialScript::execute() {
    // Both names lead to the same pause.
    scripts_->map<Pause>("WaitMovieEvent");
    scripts_->map<Pause>("SelectCharacterColor");
    scripts_->map<EnterCharacterName>("EnterCharacterName");
    scripts_->map<BuySofaTutorial>("BuySofaTutorial");
}

}  // namespace model::tutorial
