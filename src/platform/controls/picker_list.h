#pragma once

#include "platform/controls/button.h"
#include "platform/controls/list.h"

/// A button that shows what is chosen, and opens a list to choose from. Events: `Open`, `Close`,
/// and `Change` for each new choice.
class PickerList final : public TextureButton {
public:
    PickerList();
    void init() override;

    /// The list that opens: its items, rows and selection are the picker's. What it has selected
    /// stays so between two openings.
    List& list() { return *list_; }
    const Ref<IList>& items() const { return list_->items(); }
    void setItems(Ref<IList> items);
    int selectedIndex() const { return list_->selectedIndex(); }
    void setSelectedIndex(int index) { list_->setSelectedIndex(index); }
    Value selectedItem() const { return list_->selectedItem(); }
    void setSelectedItem(const Value& item) { list_->setSelectedItem(item); }

    /// Which property of an item is its text. Without a name an item shows itself.
    void setLabelField(const std::string& name);
    /// What the button reads while nothing is chosen; or always, when it has a text of its own.
    void setPrompt(const std::string& prompt);
    void setAlwaysPrompt(bool always);

    /// Over the lower edge of the stage, from side to side, instead of beside the button.
    void setDrawer(bool drawer) { drawer_ = drawer; }

    bool isOpen() const { return opened_; }
    void open();
    void close();

protected:
    void onClick() override;
    void onDestroy() override;

private:
    void showChoice();

    Ref<List> list_;
    Ref<Container> popUp_;
    std::string labelField_;
    std::string prompt_;
    bool alwaysPrompt_ = false;
    bool drawer_ = false;
    bool opened_ = false;
};
