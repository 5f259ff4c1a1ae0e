/*
 * Checks that a group of tabs follows the clicks on them, tells its changes by the name of the
 * property, refuses bad input and takes its tabs along when it is destroyed. Tab just records what
 * the group sets.
 */
#include "screens/view/tabs/tabs_group.h"

#include <gtest/gtest.h>

#include "utils/errors.h"

namespace view::tabs {
namespace {

struct Tab final : ITab {
    Signal<ITab&>& onClicked() override { return clicked; }
    void setSelected(bool is) override { selected = is; }
    Value customData() const override { return {}; }

    Signal<ITab&> clicked;
    bool selected = false;
};

TEST(WindowTabs, FollowClicksAndEndTogether) {
    const auto group = make<TabsGroup>();
    std::string told;
    group->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view name, const Value&) {
            told += std::string(name) + " ";
        });
    const auto first = make<Tab>(), second = make<Tab>();
    group->addTab(first);
    group->addTab(second);
    first->clicked.dispatch(*first);
    // The first tab is selected as soon as it is added, hence index and selectedTab between the
    // two counts. Clicking it then changes nothing and tells nothing.
    EXPECT_EQ(std::exchange(told, ""), "tabsCount index selectedTab tabsCount ");

    second->clicked.dispatch(*second);
    EXPECT_TRUE(second->selected && !first->selected);
    EXPECT_EQ(group->index(), 1);
    EXPECT_THROW(group->addTab(first), AlreadyCalled);
    EXPECT_THROW(group->addTab(nullptr), NoMatchError);
    EXPECT_THROW(group->setIndex(2), RangeError);

    group->destroy();
    // Index and selectedTab come from the click on the second tab; the refused calls told nothing,
    // and destroy() tells only the count.
    EXPECT_EQ(told, "index selectedTab tabsCount ");
    EXPECT_TRUE(first->destroyed() && second->destroyed());
    EXPECT_EQ(group->selectedTab(), nullptr);
}

}  // namespace
}  // namespace view::tabs
