/*
 * Connects everything about the pet: its static data, game events, looks, feeding, views and
 * states. The mappings say which services are shared, the commands what runs on a notification,
 * and the mediators what accompanies a view. The configurations of colour and wishes are applied
 * at the end.
 */
#include "pet/model/character/character_config.h"

#include "pet/model/character/animation_player.h"
#include "pet/model/character/character_events.h"
#include "pet/model/characterColor/amulet_color.h"
#include "pet/model/characterState/forced_states.h"
#include "pet/model/characterState/simple_states.h"
#include "pet/model/characterState/state_assets.h"
#include "pet/model/characterWishes/character_wishes_config.h"
#include "pet/model/profile/feeding.h"
#include "pet/view/pomki/pomki_mediators.h"
#include "player/model/profile/profile.h"
#include "services/model/data/load_static_data_abstract.h"

namespace model::character {
namespace {

class LoadCharacterStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    // The three storages are filled from one file, each with its own kind of element, such as
    // "Form" or "Color".
    void prepareGroup(AssetsGroup&) override {
        const AssetsResource file = assets().xmlDataFile("character.xml");
        appendXMLStorage<characterState::StateAssetsList>(file);
        appendXMLStorage<CharacterColorAssetsList>(file);
        appendXMLStorage<CharacterFormAssetsList>(file);
    }
};

}  // namespace

void CharacterConfig::configure() {
    command<NtfRequestStaticData, LoadCharacterStaticData>();
    // The observers of the pet's events are registered when the game events are requested, not
    // while this configuration runs.
    command<events::NtfRequestGameEvents, RegisterCharacterEvents>();

    map<ICharacterInfo>().toSingleton();
    map<ICharacterSkins>().toSingleton();
    // Has to be shared: it holds the cache and the skeletons of the current look, and a second one
    // would load them again.
    map<ICharacterAnimationFactory>().toSingleton();
    variables::VariablesProvider::mapToInjector(injector(), "characterInfo");
    variables::VariablesProvider::mapToInjector(injector(), "characterSkin");
    map<ICharacterPresent>().toSingleton();
    map<IAnimationPlayerProducer>().toSingleton();

    map<profile::IFoodPreferences>().toSingleton();
    map<profile::IFeedingEnabledFeature>().toSingleton();
    map<profile::ISleepEnabledFeature>().toSingleton();
    // Whoever reports a meal need not know what it does to the pet, as the command applies that.
    command<NtfFoodEaten, profile::ApplyFoodEffect>();
    mediator<profile::IProfileView, profile::StomachBalance>();

    mediator<view::pomki::ICharacterPlaceView, view::pomki::CharacterPlaceMediator>();
    mediator<view::pomki::PomkiView, view::pomki::PomkiMediator>();
    // A second mediator for the same view: touches are handled apart from the rest of the figure.
    mediator<view::pomki::PomkiView, view::pomki::PomkiTouchingMediator>();

    // No command is tied to these signals here; they are ensured in the injector for those who
    // send them or listen.
    injector().ensure<NtfCharacterClicked>();
    injector().ensure<NtfCharacterStrokeEnded>();
    injector().ensure<NtfStrokedPhase>();
    injector().ensure<NtfCharacterCreated>();
    injector().ensure<NtfCharacterDropEnter>();

    injector().ensure<characterState::NtfCharacterStateDispatched>();
    // Askers know the interface alone, so another factory of states can be put in at this one
    // place.
    map<characterState::ICharacterStatesFactory>()
        .toSingleton<characterState::SimpleStatesFactory>();
    map<characterState::ICharacterForcedStates>().toSingleton();

    Config::configure<characterColor::CharacterColorConfig,
                      characterWishes::CharacterWishesConfig>();
}

}  // namespace model::character
