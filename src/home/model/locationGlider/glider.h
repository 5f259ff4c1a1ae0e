#pragma once

#include "home/model/locationGlider/glider_places.h"
#include "home/model/locationGlider/kinetic_model.h"
#include "platform/display/clock.h"
#include "screens/model/displayAnimation/display_animation.h"

namespace model::locationGlider {

class Glider;

/// What a butterfly knows of its scene.
class IGliderWorld : public virtual Object {
public:
    // The air in which butterflies live, in the space of the scene's things. It ends behind the
    // pet, however small he is, so that none flies before his face.
    static constexpr double LEFT = -2000;
    static constexpr double TOP = 200;
    static constexpr double WIDTH = 4000;
    static constexpr double HEIGHT = 160;
    static constexpr double FLOOR_HEIGHT = 1000;

    /// Whether what is drawn there lies on the pet, who mostly stands in the middle.
    static bool isOnPet(const Point& drawn);

    virtual Ref<IGliderTarget> findTarget(const GliderPlacesCollection::Filter& filter) = 0;
    /// A butterfly has landed. Any other that sits there has to go.
    virtual void landedToTarget(const IGliderTarget& target) = 0;
};

/// What a butterfly has in mind. It chooses the targets, and what comes next.
class IGliderState : public virtual Object {
public:
    virtual void begin(Glider& glider) = 0;
    virtual void advanceTime(Glider& glider, double seconds) = 0;

    virtual void gliderPlacedToTarget(Glider&) {}
    virtual void gliderLostTarget(Glider&) {}
    /// The player has touched the screen near it.
    virtual void applyPush(Glider&) {}
};

/// A butterfly. It flies from thing to thing, rests, and gets out of the way of fingers.
class Glider final : public Container, public IAnimatable {
public:
    Glider(IGliderWorld* world, Ref<displayAnimation::IDisplayAnimation> figure, Ref<Clock> clock);
    void init() override;

    IGliderWorld& world() const { return *world_; }
    const AirVector& place() const { return body_.place(); }
    bool isGliderPlacedOnTarget() const { return sitting_; }
    /// 1 is to the right, -1 to the left.
    double facing() const { return figure_->displayObject()->scaleX(); }

    /// It flies there; if it can sit there, it will.
    void setGliderTarget(Ref<IGliderTarget> target);
    /// The same for a place in the air.
    void flyTo(const AirVector& point);
    void moveGliderTo(const AirVector& place);
    void detachGliderFromTarget();
    /// Another butterfly has sat down there.
    void landedToTarget(const IGliderTarget& target);
    void setState(Ref<IGliderState> state);

    /// A touch, in the space of the scene.
    void screenTouch(const Point& point);
    void advanceTime(double seconds) override;
    void dispose() override;

private:
    void playNext();
    void sit();
    void steer(double seconds);
    void land();
    void lostTarget();
    void face();
    /// Where it is seen.
    Point drawnAt() const { return {place().x, place().y - place().h}; }

    IGliderWorld* const world_;
    const Ref<displayAnimation::IDisplayAnimation> figure_;
    const Ref<Clock> clock_;
    KineticModel body_;
    Ref<IGliderState> state_;
    Ref<IGliderTarget> target_;
    AirVector point_;
    bool sitting_ = false;
};

}  // namespace model::locationGlider
