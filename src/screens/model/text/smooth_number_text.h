#pragma once

#include <algorithm>
#include <cmath>
#include <string>
#include <string_view>
#include <utility>

#include "datafiles/model/text/text_item.h"
#include "platform/core/observable.h"
#include "platform/display/clock.h"

namespace model::text {

/// A number that runs after another one, for totals that grow. It may show a fraction on its way; a
/// pattern with "%d" around it cuts that off.
class SmoothNumberText final : public ITextItem, public IAnimatable {
public:
    SmoothNumberText(Ref<Clock> clock, Ref<ObservableValue<double>> number)
        : clock_(std::move(clock)), number_(std::move(number)), shown_(number_->value()) {}

    NotifyPropertyChangedSignal& propertyChangedSignal() override { return changed_; }

    void advanceTime(double seconds) override {
        const double way = number_->value() - shown_;
        if (way == 0) return;
        // Far numbers are approached faster, so that no run takes long.
        const double distance = std::abs(way);
        const double speed = std::clamp(std::exp(std::log2(distance)), 50.0, 50000.0);
        shown_ = distance <= 1 ? number_->value()
                               : shown_ + std::copysign(std::min(distance, speed * seconds), way);
        changed_.dispatch(*this, {}, nullptr);
    }

protected:
    std::string renderIn(const Object*, std::optional<std::string_view>) const override {
        return numberToText(shown_);
    }

private:
    /// The number is on the clock only while somebody looks.
    void watch(bool watched) {
        if (watched) {
            clock_->add(this);
        } else {
            clock_->remove(this);
        }
    }

    Ref<Clock> clock_;
    Ref<ObservableValue<double>> number_;
    double shown_;
    ViewedNotifyPropertyChangedSignal changed_{[this](bool watched) { watch(watched); }};
};

}  // namespace model::text
