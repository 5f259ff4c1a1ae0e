#pragma once

#include "datafiles/model/script/script_command.h"

namespace model::tutorial {

/// Tells the scripts of the data files which steps the tutorial has for them.
class RequestTutorialScript final : public Command {
public:
    explicit RequestTutorialScript(Inject in) : scripts_(in) {}
    void execute() override;

private:
    const Ref<script::IScriptCommandRequest> scripts_;
};

}  // namespace model::tutorial
