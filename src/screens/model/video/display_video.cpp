/*
 * Plays a film on a black ground in the layer of system windows, driven by the clock of the
 * application view. If opening the stream throws a `DataError`, the caller gets a handle that is
 * already over instead of an exception. A running film takes pictures as time passes and ends
 * through `close()`, whether by a touch, by the caller or when no picture is left. `playing_`
 * turns false there, and `working_` is tied to that trigger.
 */
#include "screens/model/video/display_video.h"

#include <algorithm>

#include "platform/display/film.h"
#include "platform/display/images.h"
#include "platform/display/stage.h"
#include "utils/trigger/on_triggered.h"

namespace model::video {
namespace {

class Over final : public IVideoHandle {
public:
    Ref<ITrigger> isPlaying() const override { return StaticTrigger::FALSE; }
    void close() override {}
};

/// One film on its way. The clock keeps it until its end.
class PlayingFilm final : public IVideoHandle, public IAnimatable {
public:
    PlayingFilm(const Ref<IVideoSource>& source, Container& layer, Ref<Clock> clock)
        : source_(source), film_(source->stream()), layer_(&layer), clock_(std::move(clock)) {}

    void init() override {
        layer_->addChild(root_);
        root_->addChild(ground_);
        root_->addChild(picture_);
        root_->on<TouchEvent>(this, [this](TouchEvent& event) {
            if (event.touch(root_.get(), Touch::Phase::Ended)) close();
        });
        clock_->add(this);
        showNext();
    }

    Ref<ITrigger> isPlaying() const override { return playing_; }

    void close() override {
        clock_->remove(this);
        root_->removeFromParent(true);
        playing_->setTriggerValue(false);
    }

    // Catches up after a slow frame: at 0.04 seconds a picture, a first step of 0.1 takes `shown_`
    // from 1 to 3, as 0.1 reaches 0.04 and 0.08 but not 0.12. The trigger is tested too because
    // `showNext()` may close the film inside the loop.
    void advanceTime(double seconds) override {
        time_ += seconds;
        while (playing_->triggerValue() && time_ >= shown_ * film_.pictureSeconds()) showNext();
    }

private:
    void showNext() {
        const std::optional<Picture> next = film_.next();
        if (!next) return close();
        ++shown_;
        picture_->setTexture(Texture::fromPicture(*next));
        picture_->readjustSize();

        // As large as fits, in the middle.
        const Stage& stage = *layer_->stage();
        const Rectangle room = stage.bounds(layer_.get());
        ground_->setPosition(room.x, room.y);
        ground_->setWidth(room.width);
        ground_->setHeight(room.height);
        // The smaller ratio keeps the whole picture visible: 400 by 200 in a room of 800 by 600
        // gives min(2, 3) = 2, thus 800 by 400 with 100 left free above and below.
        const double scale = std::min(room.width / next->width, room.height / next->height);
        picture_->setScale(scale);
        picture_->setPosition(room.x + (room.width - scale * next->width) / 2,
                              room.y + (room.height - scale * next->height) / 2);
    }

    // Held because `stream()` hands out a span, which doesn't own the bytes that `film_` was
    // opened on.
    const Ref<IVideoSource> source_;
    Film film_;
    const Ref<Container> layer_;
    const Ref<Clock> clock_;
    const Ref<Container> root_ = make<Container>();
    const Ref<Quad> ground_ = make<Quad>(1, 1, 0x000000);
    const Ref<Image> picture_ = make<Image>();
    const Ref<Trigger> playing_ = make<Trigger>(true);
    double time_ = 0;
    int shown_ = 0;
};

}  // namespace

Ref<IVideoHandle> DisplayVideo::create(const Ref<IVideoSource>& source) {
    try {
        const auto film =
            make<PlayingFilm>(source, view_->systemWindowsContainer(), view_->clock());
        suspendWhileTriggered(film->isPlaying(), working_->suspend(this));
        return film;
    } catch (const DataError& error) {
        logger_->warn("A film can't be played: {0}", {error.message()});
        return make<Over>();
    }
}

}  // namespace model::video
