#pragma once

#include <functional>
#include <vector>

#include "datafiles/model/text/text_item.h"
#include "screens/model/displayImage/image.h"
#include "utils/workflow/suspended.h"

class Button;
class ClipBinding;

namespace ui {
class settings_toggle;
class settings_toggle_short;
}  // namespace ui

namespace view {

/// A place for toggles: the settings window, the sound panel beside the board.
class ISettingsToggleDisplay : public virtual Object {
public:
    /// Shows one, behind those that are there, until the handle is released. Each click runs
    /// `command`.
    virtual Ref<ISuspended> display(const Ref<model::displayImage::IImage>& image,
                                    const Ref<model::text::ITextItem>& text,
                                    std::function<void()> command) = 0;
    /// For whoever has nothing to show.
    Ref<ISuspended> displayEmpty() const { return NoSuspended::INSTANCE; }
};

/// Puts one kind of toggle into such a place, if the game has any use for it.
class ISettingsToggleFactory : public virtual Object {
public:
    virtual Ref<ISuspended> display(ISettingsToggleDisplay& place) = 0;
};

/// Several kinds, one after the other.
class SettingsToggleFactoryList final : public ISettingsToggleFactory {
public:
    SettingsToggleFactoryList& add(Ref<ISettingsToggleFactory> factory) {
        factories_.push_back(std::move(factory));
        return *this;
    }
    Ref<ISuspended> display(ISettingsToggleDisplay& place) override;

private:
    std::vector<Ref<ISettingsToggleFactory>> factories_;
};

/// A round button with a picture, at the end of `container`. It stays there until it is
/// released.
class SettingsToggleBase : public ISuspended {
public:
    void init() override;
    void release() override;

protected:
    struct Parts {
        Ref<ClipBinding> layout;
        Button* button;
        Container* iconContainer;
    };

    SettingsToggleBase(Container& container, Parts parts, Ref<model::displayImage::IImage> image,
                       std::function<void()> command);

private:
    Container& container_;
    Parts parts_;
    Ref<model::displayImage::IImage> image_;
    std::function<void()> command_;
    Ref<ISuspended> icon_;
};

/// A button with a caption beside its picture.
class SettingsToggle final : public SettingsToggleBase {
public:
    SettingsToggle(Container& container, const Ref<ui::settings_toggle>& layout,
                   Ref<model::displayImage::IImage> image, const Ref<model::text::ITextItem>& text,
                   std::function<void()> command);
};

/// The picture alone.
class SettingsToggleShort final : public SettingsToggleBase {
public:
    SettingsToggleShort(Container& container, const Ref<ui::settings_toggle_short>& layout,
                        Ref<model::displayImage::IImage> image, std::function<void()> command);
};

}  // namespace view
