/*
 * Builds a side sequence of levels from the asset of a trip, and adds commands that set or check
 * lives, coins and the trip's level, or open such a sequence. The side commands share one path:
 * read the index and tries, build the sequence, then hand it to the player or to the enter window.
 * The commands that use the profile wait for it first.
 */
#include "road.h"

#include "game.h"
#include "level/model/gameLevels/levels_assets.h"
#include "level/model/gameWindows/game_windows.h"
#include "player/model/profile/profile.h"
#include "screens/view/application/notify.h"
#include "services/model/settings/settings_io.h"

using namespace model::gameLevels;

namespace {

/// From levels that belong to no trip, the way leads home.
class WayHome final : public IGameLevelsScreen {
public:
    explicit WayHome(Inject in) : home_(in) {}

    Ref<ITrigger> over() const override { return StaticTrigger::FALSE; }
    void display(const Ref<ILevelsSequence>&, const Ref<LevelsSequenceAsset>&,
                 const Ref<model::settings::ISettingsIO>&) override {
        home_->call();
    }

private:
    Ref<view::NtfRequestHomeScreen> home_;
};

void expectCount(std::istream& arguments, int count) {
    // The error gives the count that was found; the expected one stands in the line that `play`
    // prints with it.
    if (Scenario::readNumber(arguments) != count) throw Error("they are " + std::to_string(count));
}

}  // namespace

// Sets coins in the profile, so the commands below wait for the profile before they call this.
Ref<LevelsSequence> makeSideSequence(Injector& injector, int index, int tries,
                                     const std::string& levels) {
    Ref<LevelsSequenceAsset> trip = injector.get<LevelsSequenceAssetsList>()->getAsset("trip_1");
    if (!levels.empty()) {
        // The counter named here must be the one that `customCoins` fills below. Otherwise the
        // tries would go to a counter that this sequence doesn't name.
        const Ref<XmlElement> document = XmlElement::parse(
            "<Sequence name=\"trip\"><levelsRoot>" + trip->levelsRoot() +
            "</levelsRoot><enterResource>steps</enterResource><Steps><limit>5</limit>"
            "<counter>trip_1_tries</counter><resetTimeout>4 hour</resetTimeout>"
            "<resetTimeoutItem>other_reset_seq_1_steps</resetTimeoutItem></Steps>" +
            levels + "</Sequence>");
        trip = injector.get<assets::AssetEnvironmentRoot>()->read<LevelsSequenceAsset>("trip",
                                                                                       *document);
    }
    const auto sequence = injector.create<LevelsSequence>(
        make<ObservableValue<int>>(index), trip, injector.create<WayHome>(),
        make<model::settings::SettingsFromObject>());
    injector.get<model::profile::IProfile>()
        ->customCoins("trip_1_tries", 5)
        ->setAmount(tries, make<model::journal::IEventContext>("scenario"));
    return sequence;
}

void addRoadCommands(Scenario& scenario, LevelPlayer& player) {
    using namespace model::profile;
    // Holds the player by reference, so he must outlive the commands that carry a copy of it.
    const auto profile = [&player] {
        player.waitForProfile();
        return player.injector().get<IProfile>();
    };
    const auto readSideSequence = [&player](std::istream& in) {
        player.waitForProfile();
        const int index = int(Scenario::readNumber(in));
        int tries = 0;
        // The condition tests the stream, not the number: "side level 2" gives 3 tries, but "side
        // level 2 0" keeps its 0.
        return makeSideSequence(player.injector(), index, in >> tries ? tries : 3);
    };
    scenario.add("player lives", [=](Scenario&, std::istream& in) {
        profile()->propertyByName("health")->setValue(Scenario::readNumber(in));
    });
    scenario.add("expect lives", [=](Scenario&, std::istream& in) {
        // Parts of a life are cut off before the comparison: 4.9 counts as 4.
        expectCount(in, int(profile()->propertyByName("health")->value()));
    });
    scenario.add("expect coins", [=](Scenario&, std::istream& in) {
        expectCount(in, profile()->coins(Currency::COMMON)->amount());
    });
    scenario.add("player trip", [=](Scenario&, std::istream& in) {
        profile()->getCustomProperty("trip_1_level", 1)->setValue(int(Scenario::readNumber(in)));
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
