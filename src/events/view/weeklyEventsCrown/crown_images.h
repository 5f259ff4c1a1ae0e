#pragma once

#include <functional>
#include <string>
#include <vector>

#include "board/screen/moves_counter.h"
#include "screens/model/displayAnimation/display_animations_factory.h"
#include "screens/model/displayImage/no_image.h"
#include "services/model/settings/settings_io.h"

// How the player's crowns show. Each reads their count when it needs it.

namespace view::weeklyEventsCrown {

using model::displayAnimation::IAnimationState;
using model::displayAnimation::IDisplayAnimation;
using model::displayAnimation::IDisplayAnimationsFactory;
using model::displayImage::IImageHandle;
using CrownCount = Ref<ObservableValue<int>>;

/// The crowns of the event's banner: when one has come since they were last seen, it is put on
/// before the player's eyes.
class CrownAnimatedImage final : public model::displayImage::TransientImage {
public:
    CrownAnimatedImage(Ref<IDisplayAnimationsFactory> figures, Ref<Clock> clock, std::string figure,
                       CrownCount crowns, Ref<model::settings::ISettingsIO> seen)
        : figures_(std::move(figures)),
          clock_(std::move(clock)),
          figure_(std::move(figure)),
          crowns_(std::move(crowns)),
          seen_(std::move(seen)) {}

    Ref<IImageHandle> display(Container* place) override;
    Ref<ISuspended> preload(Object*) override { return figures_->preloadCharacter(figure_); }

private:
    const Ref<IDisplayAnimationsFactory> figures_;
    const Ref<Clock> clock_;
    const std::string figure_;
    const CrownCount crowns_;
    const Ref<model::settings::ISettingsIO> seen_;
};

/// Warns of the crowns that are lost with a level.
class CrownAlertImage final : public model::displayImage::NoImage {
public:
    CrownAlertImage(Injector& injector, int crowns) : injector_(injector), crowns_(crowns) {}

    Ref<IImageHandle> display(Container* place) override;

private:
    Injector& injector_;
    const int crowns_;
};

/// The pet, who wears them whatever it does.
class CrownLumAnimationPlayer final : public IDisplayAnimation {
public:
    CrownLumAnimationPlayer(Ref<IDisplayAnimation> pet, CrownCount crowns)
        : pet_(std::move(pet)), crowns_(std::move(crowns)) {}

    /// Plays an animation with the crowns on. At the first win of a row the pet has none yet: that
    /// crown comes afterwards.
    Ref<IAnimationState> playAnimation(const std::string& name, bool loop) override;

    Ref<ITrigger> ready() const override { return pet_->ready(); }
    DisplayObject* displayObject() const override { return pet_->displayObject(); }
    std::vector<std::string> animationsList() const override { return pet_->animationsList(); }
    Ref<IAnimationState> pushAnimationToStack(const std::string& name) override {
        return pet_->pushAnimationToStack(name);
    }
    void completeCurrentState() override { pet_->completeCurrentState(); }
    void play() override { pet_->play(); }
    void pause() override { pet_->pause(); }
    std::vector<std::string> skinsList() const override { return pet_->skinsList(); }
    void setSkin(const std::string& name) override { pet_->setSkin(name); }
    std::vector<std::string> getAnimationPoints() const override {
        return pet_->getAnimationPoints();
    }
    Ref<DisplayPoint> getAnimationPoint(const std::string& name) const override {
        return pet_->getAnimationPoint(name);
    }
    void release() override { pet_->release(); }

private:
    const Ref<IDisplayAnimation> pet_;
    const CrownCount crowns_;
};

/// Lets the sign of three more moves fly from the middle of the screen to their counter.
void flyMoves(Injector& injector, const games::GameStepsMediator& counter,
              std::function<void()> then);

}  // namespace view::weeklyEventsCrown
