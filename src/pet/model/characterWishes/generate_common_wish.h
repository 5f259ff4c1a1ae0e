#pragma once

#include "home/view/home/home_view.h"
#include "pet/model/characterWishes/character_wishes.h"
#include "player/model/profile/property_scale.h"
#include "screens/model/display/clounds.h"
#include "screens/view/application/application_view.h"
#include "services/model/settings/typed_settings.h"

namespace model::time {
class ITime;
}

namespace model::characterWishes {

/// When the player comes home and the pet has no wish, it may get one: something that it needs runs
/// out at once.
class GenerateCommonWish final : public Command {
public:
    explicit GenerateCommonWish(Inject in);
    void execute() override;

private:
    void generate();

    Injector& injector_;
    Ref<ICharacterWishes> wishes_;
    Ref<view::IApplicationView> view_;
    Ref<display::IClounds> clouds_;
    Ref<time::ITime> clock_;
    const Ref<settings::NumberIO> nextWish_;
};

}  // namespace model::characterWishes
