#pragma once

#include "platform/controls/button.h"
#include "platform/controls/list.h"

/// A button that reads what is chosen, and opens a list to choose from. Events: `Open`, `Close`,
/// and `Change` for every new choice.
class PickerList final : public TextureButton {
public:
    PickerList() = default;
    void init() override;

    /// The list that opens. What is selected in it stays so from one opening to the next.
    List& list() const { return *list_; }
    const Ref<IList>& items() const { return list_->items(); }
    void setItems(Ref<IList> items) { list_->setItems(std::move(items)); }
    int selectedIndex() const { return list_->selectedIndex(); }
    void setSelectedIndex(int index) { list_->setSelectedIndex(index); }
    Value selectedItem() const { return list_->selectedItem(); }
    void setSelectedItem(const Value& item) { list_->setSelectedItem(item); }

    /// The property of an item that is its text, in the list and on the button. Without one the
    /// item itself is the text.
    void setTextField(const std::string& property);
    /// What the button reads while nothing is chosen.
    void setPrompt(const std::string& prompt);
    /// Whether the button reads the prompt even when something is chosen.
    void setOnlyPrompt(bool only);

    /// The list comes up from the lower edge of the stage instead of hanging on the button.
    void setDrawer(bool drawer) { drawer_ = drawer; }

    bool isOpen() const { return popUp_ != nullptr; }
    void open();
    void close();

protected:
    void onClick() override { open(); }
    void onDestroy() override;

private:
    void showChoice();
    void placeList();

    Ref<List> list_;
    Ref<Container> popUp_;
    std::string textField_;
    std::string prompt_;
    bool onlyPrompt_ = false;
    bool drawer_ = false;
};
