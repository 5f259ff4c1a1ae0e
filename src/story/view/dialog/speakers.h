#pragma once

#include <string>
#include <vector>

#include "screens/view/windows/queue/window_handle.h"
#include "story/model/diaryCharacters/character.h"

namespace view {

/// One appearance of a speaker: he slides in from his side once his picture is there, steps back
/// while the other side speaks, and slides out. The window stays until he is gone.
class CharacterImageHandle final : public virtual Object {
public:
    CharacterImageHandle(Container* place, double outsideX, Ref<ISuspended> window)
        : place_(place), outsideX_(outsideX), window_(std::move(window)) {}
    void init() override;

    /// In place of the picture before, without a move.
    void show(const Ref<model::displayImage::IImage>& picture, const std::string& state);
    /// Tells whether anything of him is to be seen.
    bool advanceTime(double seconds, bool visible, bool current);
    bool isOnScreen() const { return position_ == 1; }

protected:
    void onDestroy() override;

private:
    Container* const place_;
    const double outsideX_;
    const Ref<ISuspended> window_;
    const Ref<Container> figure_ = make<Container>();
    Ref<model::displayImage::IImageHandle> picture_;
    /// From 0, outside and invisible, to 1.
    double position_ = 0;
    double scale_ = 1;
};

/// One side of the dialog window. It has one speaker at most, besides those who are leaving.
class CharacterImage {
public:
    CharacterImage(Container* place, double outsideX) : place_(place), outsideX_(outsideX) {}

    void update(const Ref<model::diaryCharacters::ICharacter>& character,
                const Ref<model::displayImage::IImage>& picture, const std::string& state,
                IWindowHandle& window);
    /// Its speaker leaves.
    void release();
    bool isOnScreen() const { return speaker_ && speaker_->isOnScreen(); }
    void advanceTime(double seconds, bool visible, bool current);

private:
    Container* const place_;
    const double outsideX_;
    Ref<model::diaryCharacters::ICharacter> character_;
    Ref<CharacterImageHandle> speaker_;
    std::vector<Ref<CharacterImageHandle>> leaving_;
};

/// Both sides, and whose turn it is.
class DialogOrderView final : public virtual Object {
public:
    DialogOrderView(Container* left, Container* right, Ref<IWindowHandle> window);

    void setCharacter(const Ref<model::diaryCharacters::ICharacter>& character,
                      const Ref<model::displayImage::IImage>& picture, const std::string& state);
    /// Hidden speakers wait outside and come back.
    void setVisible(bool visible) { visible_ = visible; }
    /// Everybody leaves.
    void release();
    /// Whether somebody has arrived, on either side.
    bool isOnScreen() const { return left_.isOnScreen() || right_.isOnScreen(); }
    void advanceTime(double seconds);

private:
    const Ref<IWindowHandle> window_;
    CharacterImage left_;
    CharacterImage right_;
    bool leftSpeaks_ = true;
    bool visible_ = false;
};

}  // namespace view
