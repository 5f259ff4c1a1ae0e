/*
 * Moves a tutorial hand in a straight line from the centre of one display object to that of
 * another. reqeust() gives the hand a Way as its curve and returns the hand itself as the handle.
 * Way keeps no points: it measures both ends anew for each length or point that it is asked for,
 * which is how the path follows things that move.
 */
#pragma once

#include <functional>

#include "screens/model/tutorialHand/tutorial_hand.h"
#include "screens/utils/curves/curve.h"
#include "utils/package.h"

namespace model::questTasksHelper {

/// In place of the arrow: a hand that carries the marked thing to another, again and again. Both
/// may move meanwhile.
class CarryingHand final : public tutorial::ITutorialDisplayLock {
public:
    /// Asked all the time; null while it isn't there.
    using Target = std::function<DisplayObject*()>;

    CarryingHand(Ref<tutorialHand::ITutorialHand> hands, Target target)
        : hands_(std::move(hands)), target_(std::move(target)) {}

    Ref<ISuspended> reqeust(DisplayObject& thing, const Ref<IPointInRect>&) override {
        const auto hand = hands_->display();
        hand->curve(make<Way>(*hand, thing, target_))->delay(1.5)->timeout(1);
        return hand;
    }

private:
    class Way final : public ICurve {
    public:
        Way(tutorialHand::IHandHandle& hand, DisplayObject& thing, Target target)
            : hand_(&hand), thing_(&thing), target_(std::move(target)) {}

        double length() const override { return (end() - begin()).length(); }
        // A ratio of 0 is the thing and 1 the target. From (100, 200) to (300, 100), a ratio of
        // 0.25 gives (150, 175).
        Point pointByRatio(double ratio) const override {
            return begin() + (end() - begin()) * ratio;
        }

    private:
        Point begin() const {
            return thing_ && hand_ ? hand_->getBoundsOf(*thing_).centre() : Point();
        }
        Point end() const {
            // Without a target the end falls on the beginning, so the length is 0 and the hand
            // rests on the thing.
            const DisplayObject* target = hand_ ? target_() : nullptr;
            return target ? hand_->getBoundsOf(*target).centre() : begin();
        }

        // Weak, as the hand is given this curve and a strong reference back could keep both alive.
        const Weak<tutorialHand::IHandHandle> hand_;
        const Weak<DisplayObject> thing_;
        const Target target_;
    };

    const Ref<tutorialHand::ITutorialHand> hands_;
    const Target target_;
};

}  // namespace model::questTasksHelper
