#pragma once

#include <string>
#include <vector>

#include "platform/controls/button.h"

/// A button that stays selected until it is clicked again. The click is told before the state
/// changes, the change by the event `Change`.
class Toggle : public TextureButton {
public:
    using TextureButton::TextureButton;

    bool selected() const { return selected_; }
    virtual void setSelected(bool selected);

    /// A selected toggle looks pressed.
    State state() const override { return selected_ ? State::Down : TextureButton::state(); }
    const PropertyTable* properties() const override;

protected:
    void onClick() override { setSelected(!selected_); }

private:
    bool selected_ = false;
};

/// A box with a tick, and a text beside it.
class CheckBox : public Toggle {
public:
    explicit CheckBox(const std::string& text = {});
    void init() override;

    /// What is shown in place of the box, without and with the tick.
    void setIcons(Ref<DisplayObject> plain, Ref<DisplayObject> selected);
    void setIconScale(double scale);

    void setSelected(bool selected) override;

protected:
    /// The box as it looks by itself.
    virtual Ref<DisplayObject> makeIcon(bool selected) const;
    Layout::Result arrange(const ViewPort& port) override;

private:
    void showIcon();

    Ref<DisplayObject> icons_[2];
    double iconScale_ = 1;
};

class ToggleGroup;

/// One of several choices, of which only one is selected: clicking it never takes it back. Radios
/// that are not in a group stand alone.
class Radio : public CheckBox {
public:
    using CheckBox::CheckBox;

protected:
    void onClick() override { setSelected(true); }
    Ref<DisplayObject> makeIcon(bool selected) const override;
};

/// Keeps at most one of its toggles selected.
class ToggleGroup final : public virtual Object {
public:
    /// The first one is selected at once, if one must be.
    void add(const Ref<Toggle>& toggle);
    void remove(Toggle* toggle);
    const std::vector<Ref<Toggle>>& toggles() const { return toggles_; }

    /// Whether one is selected at all times. It is, unless told otherwise.
    void setRequired(bool required) { required_ = required; }

    /// -1 when none is selected.
    int selectedIndex() const { return selected_; }
    void setSelectedIndex(int index);
    Toggle* selectedToggle() const;

    /// With the new index.
    Signal<int> changed;

private:
    void toggled(Toggle& toggle);

    std::vector<Ref<Toggle>> toggles_;
    int selected_ = -1;
    bool required_ = true;
};
