#pragma once

#include "datafiles/model/script/script_command.h"

namespace model::drop {

/// Lets scripts call "giveItem", "giveDrop", "normalDrop" and "chestDrop".
class RequestDropScript final : public Command {
public:
    explicit RequestDropScript(Inject in) : request_(in) {}
    void execute() override;

private:
    Ref<script::IScriptCommandRequest> request_;
};

}  // namespace model::drop
