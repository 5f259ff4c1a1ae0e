#pragma once

#include "pet/model/character/character_info.h"
#include "platform/controls/list.h"
#include "screens/view/application/clocks.h"
#include "screens/view/effects/presentation.h"
#include "screens/view/windows/window_roles.h"
#include "ui/amulet_color_item.h"
#include "ui/amulet_color_window.h"
#include "utils/binding/value_handle.h"

namespace view::characterColor {

using model::character::ICharacterInfo;
using model::character::ISkin;

/// A row of which the item in the middle is the largest.
class ScalableSelectedItemSpinnerLayout final : public SpinnerLayout {
public:
    Result layout(const Items& items, const ViewPort& port) override;
    bool requiresLayoutOnScroll() const override { return true; }
};

/// One colour: its amulet, and whether the pet has it on or the player hasn't got it yet.
class AmuletColorItemView final : public ListRow {
public:
    AmuletColorItemView(Injector& injector, Ref<ICharacterInfo> pet);
    void init() override;
    void setData(const Value& data) override;

    /// The part of it that shrinks away from the middle.
    DisplayObject* scalableDisplayObject() const { return clip_->amulet(); }

private:
    const Ref<ui::amulet_color_item> clip_;
    const Ref<ICharacterInfo> pet_;
    Ref<model::displayImage::IImageHandle> picture_;
};

/// All colours, to be turned until the right one stands in the middle.
class AmuletColorView final : public LayoutWindow,
                              public IWindowWithButtonBack,
                              public IWindowWithTouchOut,
                              public IWindowWithPresentationSound {
public:
    explicit AmuletColorView(Inject in);
    void init() override;

    bool backButtonClicked() override { return false; }
    void touchOutOfWindow() override {}
    std::string windowPresentationSoundName() const override { return {}; }
    void destroyWindow() override { destroy(); }

private:
    AmuletColorView(Inject in, Ref<ui::amulet_color_window> clip);

    ISkin* chosen() const;
    /// Shown for a colour that can be put on.
    void updateButton();
    void use();

    Injector& injector_;
    Ref<model::character::ICharacterSkins> skins_;
    Ref<ICharacterInfo> pet_;
    Ref<IActiveClock> clock_;
    const Ref<ui::amulet_color_window> clip_;
    Presentation* button_ = nullptr;
};

}  // namespace view::characterColor
