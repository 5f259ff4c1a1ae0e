#include "level/view/gameWindows/window_parts.h"

#include <algorithm>

#include "pet/model/character/animation_player.h"
#include "pet/model/character/character_info.h"
#include "screens/assets/ui/text_fields.h"
#include "screens/model/displayImage/image_wrappers.h"
#include "screens/view/application/clocks.h"
#include "screens/view/windows/window_layout.h"
#include "utils/trigger/on_triggered.h"

namespace view::gameWindows {

void showLevelNumber(assets::ITextField& title, int index) {
    const Value values = Value::makeRecord();
    values.record()->set("value", index);
    title.setTextEnv(values.object());
}

Ref<IDisplayAnimation> showPet(Injector& injector, ILevelsSequence& sequence, Container& place,
                               const std::string& animation) {
    using namespace model::character;
    const auto looks = injector.get<ICharacterInfo>();
    const Ref<IDisplayAnimation> pet = injector.get<IAnimationPlayerProducer>()->produce(
        sequence, "character_lim_tiny_%s", *looks->form());
    place.addChild(pet->displayObject());
    pet->playAnimation(animation, true);
    onTriggered(pet.get(), pet->ready(),
                [&pet = *pet, skin = looks->skin()->name()] { pet.setSkin(skin); });
    return pet;
}

void fillRow(LayoutGroup& row, double largest) {
    double needed = 0;
    for (const Ref<DisplayObject>& each : row.children()) needed += each->width() / each->scaleX();
    if (needed == 0) return;
    auto& line = dynamic_cast<HorizontalLayout&>(*row.layout());
    // Where there are many things, the gaps between them shrink, too.
    const int gaps = row.numChildren() - 1;
    if (gaps * line.gap() > row.width() / 3) line.setGap(row.width() / 3 / gaps);
    const double scale = std::min(largest, (row.width() - gaps * line.gap()) / needed);
    for (const Ref<DisplayObject>& each : row.children()) each->setScale(scale);
}

LeaveWarning::LeaveWarning(Inject in, Container* place)
    : sequence_(in.get<notify::IGameScreenRequest>()->levelsSequence),
      level_(in),
      clock_(in.named(APPLICATION_CLOCK)),
      place_(place) {}

void LeaveWarning::init() {
    giveTime();
}

void LeaveWarning::giveTime() {
    new_ = true;
    clock_->delayCall(this, NEW_SECONDS, [this] { new_ = false; });
}

bool LeaveWarning::passes() {
    if (new_) return false;
    if (shown_) return true;
    const auto alert = sequence_->getLeaveLevelPopupAlert(*level_);
    if (!alert) return true;
    shown_ = true;
    giveTime();
    hold(make<model::displayImage::ImageWithPresentation>(alert, clock_)->display(place_.get()));
    return false;
}

}  // namespace view::gameWindows
