/*
 * Lets one of the pet's needs run out when a home screen is active and no wish stands. It waits
 * for the clouds to clear, makes sure that the last pause is over, draws a need by weight and sets
 * its scale to the minimum.
 */
#include "pet/model/characterWishes/generate_common_wish.h"

#include "services/model/settings/local_settings.h"
#include "services/model/time/time.h"
#include "utils/collections/random_wheel.h"
#include "utils/trigger/on_triggered.h"

namespace model::characterWishes {
namespace {

constexpr double MINUTE = 60'000;

struct Need {
    const char* scale;
    double weight;
    /// How long no other wish is made after this one.
    double pauseMs;
};
// No pause below may be longer than this. generate() takes a longer remainder for a fault of the
// clock and ignores it: with 16 minutes left it goes ahead, with 14 it waits.
constexpr double LONGEST_PAUSE = 15 * MINUTE;
// The weights add up to 100, so "fed" is drawn about every second time.
constexpr Need NEEDS[] = {
    {"fed", 50, 5 * MINUTE}, {"energy", 20, LONGEST_PAUSE}, {"mood", 30, 5 * MINUTE}};

}  // namespace

GenerateCommonWish::GenerateCommonWish(Inject in)
    : injector_(in.injector()),
      wishes_(in),
      view_(in),
      clouds_(in),
      clock_(in),
      nextWish_(make<settings::NumberIO>(in.get<settings::ILocalSettings>(), "nextWishTime", 0)) {}

void GenerateCommonWish::execute() {
    if (wishes_->wishesList().length() > 0) return;
    if (!dynamic_cast<view::HomeBaseView*>(view_->activeScreen())) return;
    onTriggered(nullptr, clouds_->clearStatus(), [self = Ref(this)] { self->generate(); });
}

void GenerateCommonWish::generate() {
    // A clock that was ahead may have put the next wish off by days.
    const double pause = nextWish_->value() - clock_->ms();
    if (pause > 0 && pause <= LONGEST_PAUSE) return;
    std::vector<const Need*> needs;
    for (const Need& each : NEEDS) needs.push_back(&each);
    const Need* drawn = RandomWheel<const Need*>(needs, [](const Need* each, size_t) {
                            return each->weight;
                        }).takeObject();
    const auto scale = injector_.get<profile::IProfilePropertyScale>(drawn->scale);
    scale->setValue(scale->min());
    nextWish_->setValue(clock_->ms() + drawn->pauseMs);
}

}  // namespace model::characterWishes
