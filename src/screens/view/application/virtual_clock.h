#pragma once

#include "screens/view/application/application_view.h"

namespace view {

/// Stands for the clock of whatever screen is shown. It only takes in and lets go: what else a
/// clock can do would depend on when it is asked.
class VirtualClock final : public Clock {
public:
    explicit VirtualClock(ApplicationView* view) : view_(view) {}

    void add(const Ref<IAnimatable>& animatable) override;
    void remove(IAnimatable* animatable) override;
    bool contains(const IAnimatable* animatable) const override;
    void removeTweens(const Object* target) override;
    bool containsTweens(const Object* target) const override;
    void addActive(const Ref<IActiveAnimatable>& animatable) override;
    void removeActive(IActiveAnimatable* animatable) override;

    bool active() const override;
    Ref<IAnimatable> delayCall(Object* owner, double seconds, std::function<void()> call) override;
    void advanceTime(double seconds) override;
    double elapsedTime() const override;
    void clear() override;

private:
    Clock& current() const;

    Weak<ApplicationView> view_;
    /// For whoever tidies up after the view has gone.
    const Ref<Clock> stopped_ = make<Clock>();
};

}  // namespace view
