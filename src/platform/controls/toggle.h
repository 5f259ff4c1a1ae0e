#pragma once

#include <string>
#include <vector>

#include "platform/controls/button.h"

/// A button that stays down until it is clicked again. A click is told first by `Triggered`, then
/// the state changes, which `Change` tells.
class Toggle : public TextureButton {
public:
    using TextureButton::TextureButton;

    bool selected() const { return selected_; }
    virtual void setSelected(bool selected);

    State state() const override { return selected_ ? State::Down : TextureButton::state(); }
    const PropertyTable* properties() const override;

protected:
    void onClick() override { setSelected(!selected_); }

private:
    bool selected_ = false;
};

/// A box to tick, with a text beside it.
class CheckBox : public Toggle {
public:
    explicit CheckBox(const std::string& text = {}) : Toggle(nullptr, text) {}
    void init() override;

    /// What is shown instead of the box and of the ticked box.
    void setIcons(Ref<DisplayObject> plain, Ref<DisplayObject> ticked);
    double iconScale() const { return iconScale_; }
    void setIconScale(double scale);

    void setSelected(bool selected) override;
    /// A selected box doesn't look pressed: the tick shows that it is selected.
    bool down() const override { return pressed(); }
    const PropertyTable* properties() const override;

protected:
    virtual Ref<DisplayObject> makeIcon(bool ticked) const;
    Layout::Result arrange(const ViewPort& port) override;

private:
    Ref<DisplayObject> plain_;
    Ref<DisplayObject> ticked_;
    double iconScale_ = 1;
};

/// One of several choices. A click selects it, but never takes it back.
class Radio : public CheckBox {
public:
    using CheckBox::CheckBox;

protected:
    void onClick() override { setSelected(true); }
    Ref<DisplayObject> makeIcon(bool ticked) const override;
};

/// Sees to it that just one of its toggles is selected.
class ToggleGroup final : public virtual Object {
public:
    /// The first one is selected at once.
    void add(const Ref<Toggle>& toggle);
    const std::vector<Ref<Toggle>>& toggles() const { return toggles_; }

    /// -1 while the group is empty.
    int selectedIndex() const { return selected_; }
    void setSelectedIndex(int index);

    /// With the new index.
    Signal<int> changed;

private:
    void toggled(const Toggle& toggle);

    std::vector<Ref<Toggle>> toggles_;
    int selected_ = -1;
};
