#pragma once

#include <vector>

#include "screens/assets/ui/binding_buttons.h"
#include "utils/binding/notify_property_changed.h"

namespace assets {

/// One of several choices. It tells of each change of "selected".
class IRadioItem : public virtual INotifyPropertyChanged {
public:
    virtual bool selected() const = 0;
    virtual void setSelected(bool selected) = 0;
};

/// Keeps one of the radio items directly inside selected, or none.
class TabsGroup final : public LayoutGroup, public ISignalSource, public ObservableObject {
public:
    /// The place of the selected item among the others, in the order in which they came; -1 is
    /// none. The first item that comes is selected at once.
    int index() const { return index_; }
    void setIndex(int index);
    /// An index that nobody has is an error.
    IRadioItem* getTabByIndex(int index) const;

    /// With the new index. "index" is told as a property, too.
    Signal<TabsGroup&, int> indexChanged;

    const SignalTable* signals() const override;
    const PropertyTable* properties() const override;

protected:
    void childAdded(DisplayObject& child) override;
    void childRemoved(DisplayObject& child) override;

private:
    struct Tab {
        IRadioItem* item;
        Slot changes;
    };

    void selectionChanged(const IRadioItem& item);

    std::vector<Tab> tabs_;
    int index_ = -1;
};

/// A button that stays down while it is selected. A click selects it.
class TabButton final : public TutorialButton<Toggle>, public IRadioItem, public ObservableObject {
public:
    using TutorialButton::TutorialButton;

    bool selected() const override { return Toggle::selected(); }
    void setSelected(bool selected) override;
    /// Tells whether it is selected now.
    bool toggle();

    /// A click on the selected button takes the choice back.
    bool autoToggle() const { return autoToggle_; }
    void setAutoToggle(bool toggles) { autoToggle_ = toggles; }

    const PropertyTable* properties() const override;

protected:
    void onClick() override { setSelected(!autoToggle_ || !selected()); }

private:
    bool autoToggle_ = false;
};

}  // namespace assets
