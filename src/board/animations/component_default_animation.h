#pragma once

#include <span>

#include "board/animations/core/base_frame_clip.h"
#include "match3/components/game_component_params.h"

namespace view::games {

/// What moves on a board object while nothing happens. Its view gets it from the animation factory,
/// shows and starts it, and gives it back there.
///
/// While unused it waits in a pool under the name of its display object: that of its kind, or the
/// id of one variant. One without a name serves one object only.
class IComponentDefaultAnimation : public virtual IAnimation {
public:
    virtual DisplayObject& displayObject() = 0;
    /// Called before the animation is shown on a board object that has these parameters.
    virtual void updateFromComponentParams(const GameComponentParams&) {}
};

/// For creatures with a film for each thing that they do. One shows at a time.
class ComponentStatesAnimation : public Container, public IComponentDefaultAnimation {
public:
    DisplayObject& displayObject() override { return *this; }

    /// The film of the present state, from its beginning.
    void start(Completed onComplete = {}) override;
    void stop() override;
    bool executing() const override { return shown_ && shown_->playing(); }
    /// Takes it off the screen and sets it back to how it was made, in no state.
    void release() override;

protected:
    struct Film {
        /// The part of the film's name that follows "game_m3anim_KIND_".
        std::string_view name;
        bool loop;
        double fps;
    };

    ComponentStatesAnimation(GameComponentType kind, std::span<const Film> films,
                             IAnimationFactory& factory, bool centred);

    /// `onComplete` is called when the film has played: at once if it shows already, never if it
    /// loops or another takes its place before.
    void showFilm(size_t index, std::function<void()> onComplete);

private:
    std::vector<Ref<BaseFrameClip>> films_;
    BaseFrameClip* shown_ = nullptr;
};

}  // namespace view::games
