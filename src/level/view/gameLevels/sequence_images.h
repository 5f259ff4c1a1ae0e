#pragma once

#include "board/model/gameLevels/levels_sequence.h"
#include "datafiles/model/text/text_item.h"
#include "platform/core/injector.h"

// What the windows of a side level show besides the level itself.

namespace view::gameLevels {

/// Warns the player of what he loses if he gives up: a number, and a few words beside it.
class AlertImage final : public model::displayImage::NoImage {
public:
    using Text = Ref<model::text::ITextItem>;

    AlertImage(Injector& injector, Text message, Text count, Text title)
        : injector_(injector),
          message_(std::move(message)),
          count_(std::move(count)),
          title_(std::move(title)) {}
    /// The warning for a player who has so many tries left.
    static Ref<AlertImage> ofTries(Injector& injector, int tries);

    Ref<model::displayImage::IImageHandle> display(Container* place) override;

private:
    Injector& injector_;
    const Text message_;
    const Text count_;
    const Text title_;
};

/// The levels of a sequence as a row of stepping stones: those that are won, the one that the
/// player stands on, those to come. Of a long sequence it shows the part around him.
class LevelsSequenceProgressImage final : public model::displayImage::TransientImage {
public:
    LevelsSequenceProgressImage(Injector& injector,
                                Ref<model::gameLevels::ILevelsSequence> sequence, int displayLimit)
        : injector_(injector), sequence_(std::move(sequence)), displayLimit_(displayLimit) {}

    Ref<model::displayImage::IImageHandle> display(Container* place) override;
    Ref<ISuspended> preload(Object*) override { return NoSuspended::INSTANCE; }

private:
    Injector& injector_;
    const Ref<model::gameLevels::ILevelsSequence> sequence_;
    const int displayLimit_;
};

}  // namespace view::gameLevels
