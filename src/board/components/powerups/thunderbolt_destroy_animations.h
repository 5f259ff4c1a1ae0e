#pragma once

#include "board/animations/destroy/component_destroy_animation.h"
#include "board/animations/with_line_animation.h"

namespace view::games {

/// A thunderbolt bursts like an item of its colour, and nothing more: the second of two swapped
/// powerups.
class ThunderboltBaseDestroyAnimation : public ComponentDestroyAnimation {
public:
    using ComponentDestroyAnimation::ComponentDestroyAnimation;

protected:
    Ref<IAnimation> createDestroyAnimation() override;
    void dispatchEvent() override {}
};

/// A thunderbolt bursts with lines of lightning. Nobody waits for those.
class WithLineDestroyAnimation : public ThunderboltBaseDestroyAnimation {
public:
    using ThunderboltBaseDestroyAnimation::ThunderboltBaseDestroyAnimation;

    void release() override;

protected:
    virtual void addLines(WithLineAnimation& lines) const = 0;

private:
    void beforeStart() override;
    Container& animationContainer() const override { return *factory_.layers().top; }

    Ref<WithLineAnimation> lines_;
};

/// A thunderbolt fires along its row or its column. One that was hit by another fires across the
/// line of that.
class ThunderboltDestroyAnimation final : public WithLineDestroyAnimation {
public:
    using WithLineDestroyAnimation::WithLineDestroyAnimation;

private:
    void addLines(WithLineAnimation& lines) const override;
    void dispatchEvent() override;
};

/// Two thunderbolts were swapped: a row and a column.
class SingleCrossDestroyAnimation final : public WithLineDestroyAnimation {
public:
    using WithLineDestroyAnimation::WithLineDestroyAnimation;

private:
    void addLines(WithLineAnimation& lines) const override { lines.addCross(globalPosition()); }
    void dispatchEvent() override;
};

/// A bomb and a thunderbolt were swapped: three rows and three columns, around either of them.
class TripleCrossDestroyAnimation final : public WithLineDestroyAnimation {
public:
    using WithLineDestroyAnimation::WithLineDestroyAnimation;
    void init() override;

private:
    Ref<IAnimation> createDestroyAnimation() override { return centre_; }
    void addLines(WithLineAnimation& lines) const override;
    void dispatchEvent() override;

    Ref<IAnimation> centre_;
};

}  // namespace view::games
