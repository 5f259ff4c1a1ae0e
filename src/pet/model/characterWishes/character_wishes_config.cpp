#include "pet/model/characterWishes/character_wishes_config.h"

#include "pet/model/characterWishes/character_wishes.h"
#include "pet/model/characterWishes/need_scales.h"
#include "services/model/variables/variables.h"

namespace model::characterWishes {
namespace {

/// The first one who asks for the wishes makes them, with the kinds that the modules bring.
class CharacterWishesProvider final : public IProvider {
public:
    Ref<Object> apply(const Inject& in) override {
        if (!wishes_) {
            wishes_ = make<CharacterWishes>();
            in.get<NtfRequestCharacterWishes>()->call(*wishes_);
            wishes_->start(in.named("wish").get<variables::IVariables>());
        }
        return wishes_;
    }
    void dispose() override {
        if (wishes_) std::exchange(wishes_, nullptr)->destroy();
    }

private:
    Ref<CharacterWishes> wishes_;
};

}  // namespace

void CharacterWishesConfig::configure() {
    injector().ensure<NtfRequestCharacterWishes>();
    variables::VariablesProvider::mapToInjector(injector(), "wish");
    variables::VariablesProvider::mapToInjector(injector(), "wishScale");
    // "fed" is moved by meals only, as any scale may be.
    map<profile::IProfilePropertyFactory>("energy").toSingleton<EnergyFactory>();
    map<profile::IProfilePropertyFactory>("mood").toSingleton<MoodFactory>();
    map<ICharacterWishes>().toProvider(make<CharacterWishesProvider>());
}

}  // namespace model::characterWishes
