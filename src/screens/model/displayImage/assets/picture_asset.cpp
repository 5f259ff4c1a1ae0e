/*
 * Reads the variants of a picture from its `resource` elements and picks a source by state. An
 * element without a name gives the default, a named one the source for that state. Images are made
 * only on request, from the source picked.
 */
#include "screens/model/displayImage/assets/picture_asset.h"

#include "screens/model/displayImage/just_image.h"

namespace model::displayImage {
namespace {

class ResourceAsset final : public assets::AssetItem {
public:
    ResourceAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), value(getValue()) {}

    const std::string value;
};

}  // namespace

PictureAsset::PictureAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element) {
    bool hasDefault = false;
    for (const Ref<ResourceAsset>& each : getAssetsList<ResourceAsset>("resource")) {
        if (!each->hasName()) {
            // `exchange` gives the old value: false for the first unnamed resource, true for a
            // second, which is reported.
            if (std::exchange(hasDefault, true)) {
                env().fail("Изображение по-умолчанию уже используется");
            }
            default_ = each->value;
        } else if (!byState_.emplace(each->name(), each->value).second) {
            env().fail("Изображение {0} {1} уже зарегистрированно", {each->name(), each->value});
        }
        models_.push_back(each->value);
    }
}

const std::string& PictureAsset::getSourceByState(const std::string& state) const {
    const auto found = byState_.find(state);
    // For the example in the header, `sad` gives owl_sad.png and a state such as `happy` gives
    // owl.png.
    return found == byState_.end() ? default_ : found->second;
}

Ref<IImage> PictureAsset::imageOf(const std::string& source) const {
    return make<JustImage>(env().injector().get<IGameAssets>(), source);
}

}  // namespace model::displayImage
