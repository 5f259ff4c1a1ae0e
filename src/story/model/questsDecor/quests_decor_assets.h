#pragma once

#include <map>
#include <string>

#include "home/model/decor/decor.h"
#include "screens/utils/geom/point_in_rect.h"
#include "story/model/quests/quest.h"
#include "story/model/questsGoals/goal_assets.h"

namespace model::questsDecor {

/// A place in a location. Its `x` and `y` are pixels, "320", or shares of the plane, "25%".
class PositionAsset final : public assets::AssetItem, public IPointInRect {
public:
    PositionAsset(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), x_(getFirst("x")), y_(getFirst("y")) {}

    Point get(double width, double height) const override { return {x_.in(width), y_.in(height)}; }

private:
    struct Axis {
        explicit Axis(const std::string& text);
        double in(double extent) const { return percent ? value * extent / 100 : value; }

        bool percent;
        double value;
    };
    const Axis x_, y_;
};

/// Lets an animation follow a variable of the story.
class StateMappingAsset final : public assets::AssetItem {
public:
    StateMappingAsset(assets::IAssetsContainer& container, XmlElement& element);

    const Ref<questsGoals::QuestVariablesAsset> variable;
    /// What plays while it has a value.
    const std::map<std::string, std::string> states;
    /// What plays once when it changes: the keys read "old to new", the first one "null to new".
    const std::map<std::string, std::string> transitions;
    /// When transitions have their turn.
    quests::QuestEventsOrder* const order;
};

/// A `QuestsDecor` of questsDecor.xml: scenery that the story puts into a location, and takes away.
class QuestsDecorAsset final : public assets::AssetItem {
public:
    QuestsDecorAsset(assets::IAssetsContainer& container, XmlElement& element);

    Ref<displayImage::IImage> image() const;
    /// Makes a trigger that is true while this scenery is to be shown.
    Ref<ITrigger> getGoalsStatus() const { return goals_->getGoalsStatus(); }

    const Ref<location::LocationAsset> location;
    const Ref<PositionAsset> position;
    const int ZOrder;
    decor::RemoveAnimationType* const removeAnimation;
    /// Null for decor that just idles.
    const Ref<StateMappingAsset> stateMapping;

private:
    const Ref<questsGoals::RequestGoalAssetsList> goals_;
};

class QuestsDecorAssetsList final : public assets::AssetStorage<QuestsDecorAsset> {
public:
    QuestsDecorAssetsList(assets::IAssetsContainer& container, XmlElement& document)
        : AssetStorage(container, document, "QuestsDecor") {}
};

}  // namespace model::questsDecor
