/*
 * Holds two modifiers that remember past drops in the state passed to them, and the factories that
 * build them from text. A factory parses the specification once, so that the modifier works with
 * ready numbers. From then on calcChance only reads the state, while onSuccess writes to it. The
 * configuration ties both factories to the type names that the records use.
 */
#include "rewards/model/dropModf/drop_modf_config.h"

#include <algorithm>
#include <cmath>

#include "platform/display/easing.h"
#include "rewards/model/dropModf/drop_modf.h"
#include "services/model/time/pause.h"
#include "utils/date/interval_units.h"
#include "utils/template/template.h"
#include "utils/text/format.h"

namespace model::dropModf {
namespace {

/// The more often it has dropped, the further its factor moves along a curve, up to a limit.
class Limit final : public IDropModf {
public:
    Limit(int limit, Easing curve, double from, double to)
        : limit_(limit), curve_(std::move(curve)), from_(from), to_(to) {}

    double calcChance(const settings::ISettingsO& state) const override {
        // A limit of 0 or less rules the drop out. It must be caught here, as the clamp and the
        // division below need a positive limit.
        if (limit_ <= 0) return 0;
        // The stored count may lie above the limit, for instance after the limit was lowered, and
        // the clamp keeps the curve's input between 0 and 1. As `drops` is a double, the division
        // keeps its fraction.
        const double drops = std::clamp(state.readIntDef(COUNT, 0), 0, limit_);
        // With "100 {linear 1 0}" and 25 drops this is 1 + (0 - 1) * 0.25 = 0.75, and from 100
        // drops on it is 0.
        return from_ + (to_ - from_) * curve_(drops / limit_);
    }
    void onSuccess(settings::ISettingsIO& state) override {
        const int drops = state.readIntDef(COUNT, 0);
        if (drops < limit_) state.writeInt(COUNT, drops + 1);
    }

private:
    static constexpr const char* COUNT = "dc";

    const int limit_;
    const Easing curve_;
    const double from_;
    const double to_;
};

/// "100 {linear 1 0}"
class LimitModfDropFactory final : public IDropModfFactory {
public:
    Ref<IDropModf> fromString(const std::string& specification) override {
        const std::vector<Token> tokens = Tokens(specification, true);
        // The braces make one nested token, which must hold the curve, the first factor and the
        // last one. The check comes before any indexing.
        if (tokens.size() < 2 || tokens[1].items.size() < 3) {
            throw Error(format("A limit reads \"100 {linear 1 0}\", not \"%s\"", specification));
        }
        const std::vector<Token>& way = tokens[1].items;
        return make<Limit>(Value(tokens[0].text).toInt(), curveOf(way[0].text),
                           textToNumber(way[1].text), textToNumber(way[2].text));
    }

private:
    static Easing curveOf(const std::string& name) {
        try {
            return easing::named(name);
        } catch (const Error&) {
            throw Error(format("Не удалось найти функцию %s", name));
        }
    }
};

/// Having dropped, it doesn't for a while, by the clock of the device.
class Colldown final : public IDropModf {
public:
    Colldown(Ref<time::ITime> time, double ms) : time_(std::move(time)), intervalMs_(ms) {}

    double calcChance(const settings::ISettingsO& state) const override {
        // The factor is all or nothing: 0 during the pause makes the whole product of the list 0.
        // With no drop stored, the pause counts from time 0.
        return time::isPauseOver(*time_, state.readFloatDef(LAST_DROP, 0), intervalMs_) ? 1 : 0;
    }
    void onSuccess(settings::ISettingsIO& state) override {
        state.writeFloat(LAST_DROP, std::floor(time_->ms()));
    }

private:
    static constexpr const char* LAST_DROP = "tsmp";

    const Ref<time::ITime> time_;
    const double intervalMs_;
};

/// "1 day"
class ColldownModfDropFactory final : public IDropModfFactory {
public:
    explicit ColldownModfDropFactory(Inject in) : time_(in) {}

    Ref<IDropModf> fromString(const std::string& specification) override {
        const std::vector<Token> tokens = Tokens(specification, true);
        if (tokens.size() < 2) {
            throw Error(format("A cooldown reads \"1 day\", not \"%s\"", specification));
        }
        // "1 day" splits into the count 1 and the unit "day", which makes 86,400,000 ms.
        const int count = Value(tokens[0].text).toInt();
        return make<Colldown>(time_, IntervalUnits::parse(tokens[1].text)->toMS(count));
    }

private:
    Ref<time::ITime> time_;
};

}  // namespace

// The curves have to be registered before a limit is read, since its factory looks the curve up by
// name at once and throws if there is none.
void DropModfConfig::configure() {
    Config::configure<time::TimeConfig>();
    easing::add("easeOutCubic", easing::easeOut);
    easing::add("exp", easing::easeOut);
    easing::add("outexp", easing::easeIn);
    map<IDropModfFactory>("limit").toSingleton<LimitModfDropFactory>();
    map<IDropModfFactory>("colldown").toSingleton<ColldownModfDropFactory>();
}

}  // namespace model::dropModf
