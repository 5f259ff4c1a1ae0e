#include "screens/view/windows/settings/settings_toggle.h"

#include "ui/settings_toggle.h"
#include "ui/settings_toggle_short.h"

namespace view {

using model::displayImage::IImage;

Ref<ISuspended> SettingsToggleFactoryList::display(ISettingsToggleDisplay& place) {
    std::vector<Ref<ISuspended>> toggles;
    for (const Ref<ISettingsToggleFactory>& each : factories_) {
        toggles.push_back(each->display(place));
    }
    return make<SuspendedCollection>(std::move(toggles));
}

SettingsToggleBase::SettingsToggleBase(Container& container, Parts parts, Ref<IImage> image,
                                       std::function<void()> command)
    : container_(container),
      parts_(std::move(parts)),
      image_(std::move(image)),
      command_(std::move(command)) {}

void SettingsToggleBase::init() {
    icon_ = image_->display(parts_.iconContainer)->pivot(PointByRatio::CENTER);
    parts_.button->clicked.add(parts_.button, std::move(command_));
    container_.addChild(parts_.layout->clip());
}

void SettingsToggleBase::release() {
    if (!icon_) return;
    std::exchange(icon_, nullptr)->release();
    parts_.layout->clip()->removeFromParent();
    parts_.layout->dispose();
}

SettingsToggle::SettingsToggle(Container& container, const Ref<ui::settings_toggle>& layout,
                               Ref<IImage> image, const Ref<model::text::ITextItem>& text,
                               std::function<void()> command)
    : SettingsToggleBase(container, {layout, layout->button(), layout->iconContainer()},
                         std::move(image), std::move(command)) {
    layout->description()->setLocalizableText(text);
}

SettingsToggleShort::SettingsToggleShort(Container& container,
                                         const Ref<ui::settings_toggle_short>& layout,
                                         Ref<IImage> image, std::function<void()> command)
    : SettingsToggleBase(container, {layout, layout->button(), layout->iconContainer()},
                         std::move(image), std::move(command)) {}

}  // namespace view
