/*
 * Reads the list of picture atlases from an XML file and creates one resource per group, whose
 * kind depends on the group's provider. execute() suspends the display data request first, then
 * puts each resource from produceResource() into the shared cache and joins their ready triggers.
 * The request goes on when the joined trigger turns true, so what waits for display data finds the
 * cache filled.
 */
#include "screens/model/assets/packed/load_mobile_image_atlases.h"

#include "screens/view/screen/active_screen_trigger_fabric.h"
#include "services/model/platform/device_class.h"

namespace model {
namespace {

/// <lazy><countdown>5000</countdown></lazy>
class LazyConfigAssetItem final : public assets::AssetItem {
public:
    // Without a countdown element the value is 0.
    LazyConfigAssetItem(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), countdown(getFirstInt("countdown", 0)) {}
    const int countdown;
};

/// <questChapter><chapter>2</chapter></questChapter>
class QuestChapterConfigAssetItem final : public assets::AssetItem {
public:
    QuestChapterConfigAssetItem(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), chapter(getFirst("chapter")) {}
    const std::string chapter;
};

}  // namespace

// The nested settings are read only for the provider that uses them; other groups get 0 and an
// empty chapter. This relies on provider being declared before countdown and chapter, as members
// are initialized in the order of declaration.
GroupAsset::GroupAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      provider(ImagesProvider::parse(getAttrubute("provider", ""))),
      images(getPropertyList("image")),
      countdown(provider == ImagesProvider::LAZY
                    ? getFirstAssetItem<LazyConfigAssetItem>("lazy")->countdown
                    : 0),
      chapter(provider == ImagesProvider::QUEST_CHAPTER
                  ? getFirstAssetItem<QuestChapterConfigAssetItem>("questChapter")->chapter
                  : "") {}

LoadMobileImageAtlases::LoadMobileImageAtlases(Inject in)
    : injector_(in.injector()), request_(in), loader_(in), root_(in), cache_(in) {}

void LoadMobileImageAtlases::execute() {
    // Taken before loading starts and captured by the handler, so the request stays suspended
    // while the file is on its way.
    const Ref<ISuspended> loading = request_->suspend(this);
    const AssetsResource path = loader_->assets().imagesAtlasXml("images");
    const auto file =
        loader_->getResourceItem<IXMLStorageResource>(path.type(ResourceType::XML_STORAGE));
    file->addCompleteHandler(nullptr, [self = Ref(this), file, path, loading] {
        const auto groups = self->root_->read<GroupsAssetsList>(path.url, *file->xml());
        // Starts from a true trigger, so an empty list of groups doesn't hold up the request.
        const auto ready = make<AndTrigger>(StaticTrigger::TRUE);
        for (const Ref<GroupAsset>& each : groups->list()) {
            const Ref<IPackedImagesResource> resource = self->produceResource(*each);
            self->cache_->addResource(resource);
            ready->connect(resource->ready());
        }
        unsuspendOnTriggered(ready, loading);
    });
}

Ref<IPackedImagesResource> LoadMobileImageAtlases::produceResource(const GroupAsset& group) const {
    if (group.provider == ImagesProvider::PERMANENT) {
        // Gets no picture names, unlike the other kinds.
        return make<PermomentImagesResource>(loader_, group.name());
    }
    if (group.provider == ImagesProvider::LAZY) {
        return make<LazyImagesResource>(loader_, group.name(), group.images, group.countdown);
    }
    Ref<ITrigger> wanted;
    if (group.provider == ImagesProvider::SECONDARY) {
        const bool hasRoom = injector_.get<platform::IDeviceClass>()->richGPUMemory();
        // Decided once, when the atlas list is read: the trigger is constant and doesn't follow
        // later changes in memory.
        wanted = hasRoom ? StaticTrigger::TRUE : StaticTrigger::FALSE;
    } else {
        // Of the four providers only QUEST_CHAPTER is left here. The quest service is asked for in
        // this branch alone, so a list without such groups doesn't need it mapped.
        const auto screens = injector_.get<view::IActiveScreenTriggerFabric>();
        wanted = make<ValveTrigger>(screens->getTrigger("home"),
                                    injector_.get<IQuestChapters>()->current(group.chapter));
    }
    return make<OptionalImagesResource>(loader_, group.name(), group.images, wanted);
}

}  // namespace model
