/*
 * Turns the entries of characters.xml into speakers for the dialogs. `CharacterAsset` holds what
 * the file says and makes the images; `Characters` hands out one `StaticCharacter` per static
 * entry and leaves virtual ones to the container. Once the static data is ready, the load command
 * also fetches the models ahead of use: through `CharactersCache` where graphics memory allows,
 * otherwise just their atlas data and skeletons.
 */
#include "story/model/diaryCharacters/characters.h"

#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayAnimation/characters_cache.h"
#include "screens/model/displayImage/animated_image.h"
#include "services/config/application_mode.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/platform/device_class.h"
#include "utils/trigger/on_triggered.h"

namespace model::diaryCharacters {
namespace {

class StaticCharacter final : public ICharacter {
public:
    StaticCharacter(Inject in, Ref<CharacterAsset> entry) : texts_(in), entry_(std::move(entry)) {}

    const std::string& id() const override { return entry_->name(); }
    Ref<text::ITextItem> name() const override { return texts_->getText("character_name", {id()}); }
    Ref<displayImage::IImage> getImage(const Ref<Clock>& clock) const override {
        return entry_->getImage(clock);
    }
    ICharacterAlign* characterAlign() const override { return entry_->align(); }

private:
    const Ref<text::ITextStorage> texts_;
    const Ref<CharacterAsset> entry_;
};

class LoadDiaryCharacterStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<CharacterAssetsList>(assets().xmlDataFile("characters.xml"));
    }

    /// The figures stay in memory, so that nobody is late for his line. The start doesn't wait.
    void complete(AssetsGroup&) override {
        Injector& game = injector();
        if (game.get<config::ApplicationMode>() != config::ApplicationMode::NORMAL) return;
        // The list of characters can be walked only when its file has been read, hence the wait.
        onTriggered(&game, game.get<IStaticData>()->readyStatus(), [&game] {
            if (!game.get<platform::IDeviceClass>()->richGPUMemory()) return keepTexts(game);
            const auto cache = game.get<displayAnimation::CharactersCache>();
            for (const Ref<CharacterAsset>& each : game.get<CharacterAssetsList>()->list()) {
                for (const std::string& model : each->modelsList()) cache->cache(model);
            }
        });
    }

private:
    /// Where the graphics card has little room, the pictures of the figures come and go. Only their
    /// other files stay.
    static void keepTexts(Injector& game) {
        const auto texts = make<AssetsGroup>(game.get<IGameAssets>());
        IAssets& files = game.get<IGameAssets>()->assets();
        for (const Ref<CharacterAsset>& each : game.get<CharacterAssetsList>()->list()) {
            for (const std::string& model : each->modelsList()) {
                for (const AssetsResource& file :
                     {files.characterAtlasData(model), files.characterSkeleton(model)}) {
                    texts->addResource(file.type(ResourceType::RAW).asBackground().asOptional());
                }
            }
        }
        texts->start();
        // The mapping keeps the group, and so what it loaded, after this function returns and its
        // own reference is gone.
        game.map<AssetsGroup>("characters").toValue(texts);
    }
};

}  // namespace

CharacterAsset::CharacterAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      type_(CharacterType::parse(getAttrubute("type", "static"))),
      align_(getFirstEnum<CharacterAlign>("align", CharacterAlign::LEFT)),
      image_(getFirstAssetItem<displayImage::PictureAsset>("Image", nullptr)),
      model_(getFirstAssetItem<displayImage::PictureAsset>("Model", nullptr)) {
    // Checked on reading, so a missing provider shows at load and not when the character first
    // speaks. `has` is used and not `get`, since building a provider needs `Characters`, which in
    // turn needs the list that is being read.
    if (type_ == CharacterType::VIRTUAL &&
        !env().injector().has<IVirtualCharacterProvider>(name())) {
        throw Error("Nothing says whom " + name() + " stands for");
    }
}

Ref<displayImage::IImage> CharacterAsset::getImage(const Ref<Clock>& clock) const {
    // A picture wins over a model when an entry has both. It is made once, on first demand, and
    // the clock plays no part in it.
    if (image_ && !still_) still_ = image_->createImage();
    if (still_) return still_;
    // A character with neither picture nor model gets an empty image, so callers needn't expect
    // null.
    if (!model_) return displayImage::NoImage::INSTANCE;
    return make<displayImage::AnimatedImage>(
        env().injector().get<displayAnimation::IDisplayAnimationsFactory>(), clock,
        model_->defaultSource());
}

std::vector<std::string> CharacterAsset::modelsList() const {
    return model_ ? model_->models() : std::vector<std::string>();
}

Ref<ICharacter> Characters::getCharacter(const Ref<CharacterAsset>& entry) {
    if (entry->type() == CharacterType::VIRTUAL) {
        return injector_.get<IVirtualCharacterProvider>(entry->name());
    }
    // Looking up a new name puts a null into the map, and the reference lets the next line fill
    // that slot. If creation throws, the null stays and the next call tries again.
    Ref<ICharacter>& character = made_[entry->name()];
    if (!character) character = injector_.create<StaticCharacter>(entry);
    return character;
}

void DiaryCharactersConfig::configure() {
    command<NtfRequestStaticData, LoadDiaryCharacterStaticData>();
    // Must be a singleton: speakers are compared by identity, and `made_` gives one object per
    // name only within one instance.
    map<ICharacters>().toSingleton();
}

}  // namespace model::diaryCharacters
