#pragma once

#include <string>

#include "home/model/location/location_assets.h"
#include "screens/model/displayImage/image.h"
#include "utils/async/async_result.h"
#include "utils/workflow/async_queue.h"
#include "utils/workflow/suspendable.h"

class Clock;

namespace utils {
class ScrollView;
}
namespace model::questsGoals {
class RequestGoalAssetsList;
}
namespace model::questsDecor {
class StateMappingAsset;
}

namespace model::interior {

/// The places in and around a house.
class InteriorPlace final : public Enum<InteriorPlace> {
public:
    static Constant KIT, SOFA, LIGHT;

    InteriorPlace(std::string name, bool lostIcon)
        : Enum(std::move(name)), showLostIcon(lostIcon) {}

    /// A sign invites the player to choose while nothing stands there.
    const bool showLostIcon;
};
inline InteriorPlace::Constant InteriorPlace::KIT = define("kit", false);
inline InteriorPlace::Constant InteriorPlace::SOFA = define("sofa", true);
inline InteriorPlace::Constant InteriorPlace::LIGHT = define("lights", true);

/// What the coming and going of a thing may make use of.
struct EffectScene {
    Ref<Clock> clock;
    Ref<IAsyncQueue> queue;
    Ref<ScrollView> scroll;
    /// The player can do nothing while it is held.
    Ref<ISuspendable> working;
};

/// How a thing comes into view, and how it goes. Each result comes when it has done so.
class Effect : public virtual Object {
public:
    virtual Ref<IAsyncResult> show(DisplayObject& object, const EffectScene& scene);
    virtual Ref<IAsyncResult> hide(DisplayObject& object, const EffectScene& scene);
};

/// An `Interior` of locationInterior.xml: one thing for one place of one house.
class InteriorAsset final : public assets::AssetItem {
public:
    InteriorAsset(assets::IAssetsContainer& container, XmlElement& element);

    const Ref<location::LocationAsset> location;
    InteriorPlace* const place;
    const bool sticky;
    /// The skeleton that shows it.
    const std::string source;
    const Ref<Effect> effect;
    /// Null for one that just idles.
    const Ref<questsDecor::StateMappingAsset> stateMapping;

    /// For its card; `NoImage` without one.
    Ref<displayImage::IImage> image() const;
    /// A new trigger: true while the player can have it.
    Ref<ITrigger> requestGoal() const;

private:
    const std::string image_;
    const Ref<questsGoals::RequestGoalAssetsList> goals_;
};

class InteriorAssetsList final : public assets::AssetStorage<InteriorAsset> {
public:
    InteriorAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "Interior") {}
};

}  // namespace model::interior
