#pragma once

#include <optional>
#include <string>

#include "home/model/interior/interior_assets.h"
#include "social/model/social/owner.h"
#include "story/model/questTasks/task_of.h"

// Tasks in the places of the player's world.

namespace model::questTasks {

class LocationTaskAsset : public QuestTaskAsset {
public:
    LocationTaskAsset(assets::IAssetsContainer& container, XmlElement& element)
        : QuestTaskAsset(container, element),
          location(assetFromStorage<location::LocationAssetsList>("location")) {}

    const Ref<location::LocationAsset> location;
};

class ChooseInteriorAsset final : public LocationTaskAsset {
public:
    ChooseInteriorAsset(assets::IAssetsContainer& container, XmlElement& element)
        : LocationTaskAsset(container, element),
          place(getFirstEnum<interior::InteriorPlace>("place")) {}

    interior::InteriorPlace* const place;
};

/// Choose what stands in a place of a house.
class ChooseInteriorTask final : public TaskOf<ChooseInteriorAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
};

/// Have a place open.
class OpenLocationTask final : public TaskOf<LocationTaskAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
};

class ReachLocationPowerAsset final : public LocationTaskAsset {
public:
    using LocationTaskAsset::LocationTaskAsset;
    int progressTotal() const override { return location->unlockPower; }
};

/// Collect the power that a place needs.
class ReachLocationPowerTask final : public TaskOf<ReachLocationPowerAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    Helper createHelper() override;
};

class TakeFruitAsset final : public QuestTaskAsset {
public:
    TakeFruitAsset(assets::IAssetsContainer& container, XmlElement& element)
        : QuestTaskAsset(container, element), location(findFirst("location")) {}

    /// The place whose fruit counts; without one, all fruit does.
    const std::optional<std::string> location;
};

/// Pick fruits.
class TakeFruitTask final : public TaskOf<TakeFruitAsset> {
public:
    using TaskOf::TaskOf;

    Ref<text::ITextItem> taskText() const override;

private:
    void initListening(Object* listener) override;
};

class HiddenObjectAsset final : public QuestTaskAsset {
public:
    HiddenObjectAsset(assets::IAssetsContainer& container, XmlElement& element);

    Ref<location::LocationAsset> location() const;
    /// The picture of what was found; null without one.
    Ref<displayImage::IImage> itemImage() const;

    const std::string locationName;
    /// In whose home it lies.
    social::Owner* const owner;
    const std::string object;
    /// Whether the drop window shows it.
    const bool display;
    /// Where it flies then.
    const std::optional<std::string> displayTarget;
    /// What is said when the player is brought there; empty for nothing.
    const std::string locationDialog;
    /// Whether a step of the tutorial points at it.
    const bool tutorial;

private:
    const std::string itemImage_;
};

/// Find a thing that lies hidden in a scene. It is there only while the task looks for it.
class HiddenObjectTask final : public TaskOf<HiddenObjectAsset> {
public:
    using TaskOf::TaskOf;

private:
    void initListening(Object* listener) override;
    void destroyListening() override;
    Helper createHelper() override;
    social::Owner* helpsAt() const override { return record().owner; }
    void found();

    Ref<ISuspended> required_;
};

}  // namespace model::questTasks
