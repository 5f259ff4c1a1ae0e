/*
 * Reads one interior record into typed fields and supplies the base effect, which does nothing and
 * is finished at once.
 */
#include "home/model/interior/interior_assets.h"

#include "story/model/quests/record_looks.h"
#include "story/model/questsDecor/quests_decor_assets.h"
#include "utils/async/async_results.h"

namespace model::interior {

// The result is complete already, so a subclass may override just one direction, as ClearingEffect
// does with hide().
Ref<IAsyncResult> Effect::show(DisplayObject&, const EffectScene&) {
    return SuccessedAsyncResult::TRUE;
}

Ref<IAsyncResult> Effect::hide(DisplayObject&, const EffectScene&) {
    return SuccessedAsyncResult::TRUE;
}

// The flag sticky, the StateMapping and the image have defaults here. The effect is looked up in
// the injector by name, so that name needs a mapping there.
InteriorAsset::InteriorAsset(assets::IAssetsContainer& container, XmlElement& element)
    : AssetItem(container, element),
      location(assetFromStorage<location::LocationAssetsList>("location")),
      place(getFirstEnum<InteriorPlace>("place")),
      sticky(getFirstBool("sticky", false)),
      source(getFirst("source")),
      effect(env().injector().get<Effect>(getFirst("effect"))),
      stateMapping(getFirstAssetItem<questsDecor::StateMappingAsset>("StateMapping", nullptr)),
      image_(getFirst("image", "")),
      goals_(make<questsGoals::RequestGoalAssetsList>(*this, element)) {}

Ref<displayImage::IImage> InteriorAsset::image() const {
    return quests::pictureNamed(*this, image_);
}

Ref<ITrigger> InteriorAsset::requestGoal() const {
    return goals_->getGoalsStatus();
}

}  // namespace model::interior
