#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/display/clock.h"
#include "platform/display/display_object.h"
#include "platform/display/skeleton_data.h"

/// A figure of pictures on bones. It plays one animation at a time and moves while it is on a
/// clock. Figures of one kind share their data, so a figure is cheap.
class Skeleton : public DisplayObject, public IAnimatable {
public:
    explicit Skeleton(Ref<SkeletonData> data);

    const SkeletonData& data() const { return *data_; }

    /// Starts an animation from its beginning, with nothing left over from the one before. It shows
    /// with the next `advanceTime`, also one of 0 seconds. One that the skeleton lacks is missing
    /// content: the figure then stands at rest for a second.
    void play(std::string_view animation, bool loop);
    /// The name of what was played last; empty at first.
    const std::string& animation() const { return animation_->name; }

    /// Whatever the skin lacks shows as in "default". A skin that doesn't exist lacks everything.
    void setSkin(std::string_view name);

    double timeScale() const { return timeScale_; }
    void setTimeScale(double scale) { timeScale_ = scale; }

    void advanceTime(double seconds) override;

    /// At the end of every round, looping or not.
    Signal<> completed;
    /// An event of the animation, by its name.
    Signal<const std::string&> happened;

    /// Where a bone is now, in the own space.
    const Matrix& bone(int number) const { return places_[static_cast<size_t>(number)]; }

    /// Whether what a slot shows covers a point of the own space, transparent or not.
    bool slotCovers(int slot, const Point& point) const;
    bool covers(const Point& point) const override;
    Rectangle ownBounds() const override;
    void render(Painter& painter) override;

protected:
    /// Sets everything back to how a new figure has it, for figures that come out of a pool.
    void resetToDefaults();

private:
    struct SlotState {
        int attachment;
        const SkeletonData::Attachment* shown;
        SkeletonData::Colour colour;
    };

    void pose();
    const SkeletonData::Attachment* find(size_t slot, int attachment) const;
    /// Where a point of what the slot shows is now.
    Point pointOf(size_t slot, size_t point) const;

    Ref<SkeletonData> data_;
    const SkeletonData::Skin* defaultSkin_;
    const SkeletonData::Skin* skin_ = nullptr;
    const SkeletonData::Animation* animation_;
    bool loop_ = false;
    bool over_ = true;
    bool posed_ = false;
    double time_ = 0;
    double timeScale_ = 1;
    size_t nextEvent_ = 0;
    int plays_ = 0;
    std::vector<Matrix> places_;
    std::vector<SlotState> slots_;
    const std::vector<int>* order_ = nullptr;  // none: as in the data
};
