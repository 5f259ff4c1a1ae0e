#include "road.h"

#include "game.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/model/gameWindows/game_windows.h"
#include "player/model/profile/profile.h"
#include "screens/view/application/notify.h"
#include "services/model/settings/settings_io.h"
#include "utils/text/format.h"

using namespace model::gameLevels;

namespace {

/// Tries that nobody keeps, and that can't be bought.
class PlainTries final : public ILevelEnterResource {
public:
    ObservableValue<int>& amount() override { return *amount_; }
    Ref<model::profile::ICredit> takeCredit(int count,
                                            const Ref<model::journal::IEventContext>&) override {
        return make<model::profile::CreditFromFunction>(
            count, [left = amount_, count](bool charged) {
                if (charged) left->setValue(left->value() - count);
            });
    }
    Ref<ISuspended> displayToPanel(Button&, Container&, assets::LocalizableTextField&) override {
        return NoSuspended::INSTANCE;
    }

private:
    const Ref<ObservableValue<int>> amount_ = make<ObservableValue<int>>(1);
};

class PlainTrip final : public ILevelEnterResourceFactory, public IGameLevelsScreen {
public:
    explicit PlainTrip(Inject in) : home_(in) {}

    Ref<ILevelEnterResource> produceResource(const Ref<Object>&,
                                             const Ref<model::settings::ISettingsIO>&) override {
        return make<PlainTries>();
    }
    void display(const Ref<ILevelsSequence>&, const Ref<LevelsSequenceAsset>&,
                 const Ref<model::settings::ISettingsIO>&) override {
        home_->call();
    }

private:
    Ref<view::NtfRequestHomeScreen> home_;
};

void expectCount(std::istream& arguments, int count) {
    if (Scenario::readNumber(arguments) != count) throw Error("they are " + std::to_string(count));
}

}  // namespace

Ref<LevelsSequence> makeSideSequence(Injector& injector, int index, int tries, std::string levels) {
    if (!injector.has<ILevelEnterResourceFactory>("plain")) {
        injector.map<ILevelEnterResourceFactory>("plain").toSingleton<PlainTrip>();
    }
    if (levels.empty()) {
        for (int each = 1; each <= 7; ++each) levels += utils::format("<Level name=\"%d\"/>", each);
    }
    const Ref<XmlElement> document = XmlElement::parse(
        "<Sequence name=\"trip\"><levelsRoot>asseets/data/games/Match3Game/trip_1</levelsRoot>"
        "<enterResource>plain</enterResource>" +
        levels + "</Sequence>");
    const auto sequence = injector.create<LevelsSequence>(
        make<ObservableValue<int>>(index),
        injector.get<assets::AssetEnvironmentRoot>()->read<LevelsSequenceAsset>("trip", *document),
        injector.create<PlainTrip>(), make<model::settings::SettingsFromObject>());
    sequence->resource()->amount().setValue(tries);
    return sequence;
}

void addRoadCommands(Scenario& scenario, LevelPlayer& player) {
    using namespace model::profile;
    const auto profile = [&player] {
        player.waitForProfile();
        return player.injector().get<IProfile>();
    };
    const auto readSideSequence = [&player](std::istream& in) {
        player.waitForProfile();
        const int index = int(Scenario::readNumber(in));
        int tries = 0;
        return makeSideSequence(player.injector(), index, in >> tries ? tries : 3);
    };
    scenario.add("player lives", [=](Scenario&, std::istream& in) {
        profile()->propertyByName("health")->setValue(Scenario::readNumber(in));
    });
    scenario.add("expect lives", [=](Scenario&, std::istream& in) {
        expectCount(in, int(profile()->propertyByName("health")->value()));
    });
    scenario.add("expect coins", [=](Scenario&, std::istream& in) {
        expectCount(in, profile()->coins(Currency::COMMON)->amount());
    });
    scenario.add("kill", [](Scenario& played, std::istream&) { killGame(played); });
    scenario.add("side level", [=, &player](Scenario&, std::istream& in) {
        const auto sequence = readSideSequence(in);
        player.open(sequence, sequence->currentIndex().value());
    });
    scenario.add("side window", [=, &player](Scenario&, std::istream& in) {
        const auto sequence = readSideSequence(in);
        player.injector().get<model::gameWindows::IGameEnterWindow>()->display(sequence, true);
    });
}
