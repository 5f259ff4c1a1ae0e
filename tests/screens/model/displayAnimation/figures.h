/*
 * Gives tests a figure factory whose files are made up in memory and whose time stands still until
 * a test moves it. The constructor wires cache, factory and clock into the injector of AssetsTest,
 * and requests then pile up as tasks. Calling load() answers them with a small picture, atlas and
 * skeleton, after which figures can be shown and clock_ advanced.
 */
#pragma once

#include "platform/display/picture.h"
#include "platform/system/jobs.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "services/model/assets/fixture.h"

namespace model::displayAnimation {

/// A loader that knows figures which idle, jump and wave, a second each, and wear hats.
class FiguresTest : public AssetsTest {
protected:
    // The mappings have to come before the factory is fetched. clock_ is already built here, as
    // members are initialised before the constructor's body.
    FiguresTest() {
        injector_->map<CharactersCache>().toSingleton();
        injector_->map<IDisplayAnimationsFactory>().toSingleton();
        injector_->map<Clock>(view::APPLICATION_CLOCK).toValue(clock_);
        factory_ = injector_->get<IDisplayAnimationsFactory>();
    }

    /// Lets all files come that somebody waits for.
    void load(const std::string& skeleton = FIGURE) {
        // Counts by index and reads the size anew each time, because an answered task may add
        // others to the list. Tasks that are already completed, by success or failure, are left as
        // they are.
        for (size_t i = 0; i < tasks_->made.size(); ++i) {
            TestTask& task = *tasks_->made[i];
            const std::string path = task.url().url();
            if (task.completed()) continue;
            if (path.ends_with(".png")) {
                task.succeed(std::string(textOf(Picture(20, 20).toPng())));
            } else {
                task.succeed(path.ends_with(".json") ? skeleton : REGIONS);
            }
        }
        // Work on the delivered files goes through Jobs, so it is finished and its results handed
        // over before load() returns.
        Jobs::finish();
        Jobs::deliver();
    }

    // One region, the upper half of the 20 by 20 picture that load() sends.
    static inline const std::string REGIONS = R"(<TextureAtlas>
        <SubTexture name="body" x="0" y="0" width="20" height="10"/></TextureAtlas>)";
    // The tests count on these numbers: the body's x of 100, the hand's x of 30 and the event at
    // 0.5. The mixed case of the names is deliberate input for the lookup.
    static inline const std::string FIGURE = R"({
        "bones": [{"name": "root"}, {"name": "hand", "parent": "root", "x": 30}],
        "slots": [{"name": "body", "bone": "root", "attachment": "body"}],
        "skins": {"default": {"body": {"body": {"region": "body", "x": 100}}}, "hat": {}},
        "animations": {
            "jump": {"duration": 1, "events": [{"time": 0.5, "name": "top"}],
                     "bones": {"hand": {"move": [{"time": 0, "x": 0, "y": 0, "ease": "linear"},
                                                 {"time": 1, "x": 0, "y": -10}]}}},
            "Idle": {"duration": 1},
            "scratchLeft": {"duration": 1}
        }})";

    Ref<Clock> clock_ = make<Clock>();
    Ref<IDisplayAnimationsFactory> factory_;
};

}  // namespace model::displayAnimation
