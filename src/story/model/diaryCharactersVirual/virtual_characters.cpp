/*
 * Provides characters with no name or figure of their own: each question is passed on to the cast
 * member whom `choose` names at that moment. The mappings at the end tie each provider to the name
 * under which `Characters::getCharacter` and the check in `CharacterAsset` look for it.
 */
#include "story/model/diaryCharactersVirual/virtual_characters.h"

#include <algorithm>

#include "data/locations.h"
#include "home/model/location/current_location.h"
#include "story/model/diaryCharacters/characters.h"

namespace model::diaryCharactersVirual {
namespace {

using namespace diaryCharacters;

class VirtualCharacter : public IVirtualCharacterProvider {
public:
    explicit VirtualCharacter(Inject in) : cast_(in) {}

    // The handle from `speaker` is gone on return, but the string stays valid, because the cast
    // keeps its static characters and they keep their entries.
    const std::string& id() const final { return speaker()->id(); }
    Ref<text::ITextItem> name() const final { return speaker()->name(); }
    Ref<displayImage::IImage> getImage(const Ref<Clock>& clock) const final {
        return speaker()->getImage(clock);
    }
    ICharacterAlign* characterAlign() const final { return speaker()->characterAlign(); }

protected:
    // Must name somebody in the cast, and not this character himself, or `speaker` would lead back
    // here without end.
    virtual const char* choose() const = 0;

private:
    Ref<ICharacter> speaker() const { return cast_->getCharacter(choose()); }

    const Ref<ICharacters> cast_;
};

class FairyOrSpiritCharacter final : public VirtualCharacter {
public:
    using VirtualCharacter::VirtualCharacter;
    const char* choose() const override { return "fairy"; }
};

class WitchOrSpiritCharacter final : public VirtualCharacter {
public:
    using VirtualCharacter::VirtualCharacter;
    const char* choose() const override { return "witch"; }
};

/// The witch where she is at home, the fairy everywhere else.
class FairyOrWitchOrSpiritCharacter final : public VirtualCharacter {
public:
    explicit FairyOrWitchOrSpiritCharacter(Inject in) : VirtualCharacter(in), current_(in) {}

    const char* choose() const override {
        static const std::string hers[] = {data::Locations::world_1_location_4,
                                           data::Locations::world_1_location_5,
                                           data::Locations::world_1_location_6};
        // Worked out on each call, so the speaker can change with the location. In
        // world_1_location_5 the count is 1 and the witch speaks; in a location not listed it is 0
        // and the fairy does.
        return std::ranges::count(hers, current_->location()->name()) > 0 ? "witch" : "fairy";
    }

private:
    const Later<location::ICurrentLocation> current_;
};

}  // namespace

void DiaryCharactersVirualConfig::configure() {
    // These names must equal those of the virtual entries in characters.xml.
    map<IVirtualCharacterProvider>("fairy_or_spirit").toSingleton<FairyOrSpiritCharacter>();
    map<IVirtualCharacterProvider>("witch_or_spirit").toSingleton<WitchOrSpiritCharacter>();
    map<IVirtualCharacterProvider>("fairy_or_witch_or_spirit")
        .toSingleton<FairyOrWitchOrSpiritCharacter>();
}

}  // namespace model::diaryCharactersVirual
