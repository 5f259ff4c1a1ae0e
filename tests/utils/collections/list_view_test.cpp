/*
 * Exercises lists that announce their changes, the views that filter, join, sort or mirror them,
 * and the watchers that act on each item. Most tests change a source list or a property of an
 * item, then compare the resulting contents or the recorded announcements. For a single change the
 * order is fixed: first the item with its index, then the collection change, then the new length.
 * Views and watchers take in what the source already holds when they are made, and their release()
 * ends the link to it.
 */
#include "utils/collections/list_view.h"

#include <gtest/gtest.h>

#include "utils/collections/joined_array_list.h"
#include "utils/collections/list_to_controls_collection_binding.h"
#include "utils/collections/list_view_wrapper.h"
#include "utils/collections/sorted_array_list.h"
#include "utils/collections/viewed_array_list.h"
#include "utils/errors.h"
#include "utils/purse.h"

using namespace utils;

namespace {

using Log = std::vector<std::string>;

Ref<ViewedArrayList> listOf(const std::vector<int>& numbers) {
    return make<ViewedArrayList>(numbers);
}

std::string text(const IListView& list) {
    return Value::makeList(list.toArray()).toText();
}
std::string text(const IList& list) {
    return Value::makeList(list.toArray()).toText();
}

/// Writes down what a list tells: "+item@index", "event kind location/old", "length n".
struct Listener final : virtual Object {
    explicit Listener(IListView& list) {
        list.itemAdded().add(this, [this](IListView&, const Value& item, int index) {
            log.push_back("+" + item.toText() + "@" + std::to_string(index));
        });
        list.itemRemoved().add(this, [this](IListView&, const Value& item, int index) {
            log.push_back("-" + item.toText() + "@" + std::to_string(index));
        });
        list.collectionChanged().add(this, [this](const CollectionChange& change) {
            // Kinds other than Add are all written as "remove". The number before the slash is
            // location, the one after it oldLocation.
            log.push_back(
                std::string(change.kind == CollectionChange::Kind::Add ? "add " : "remove ") +
                std::to_string(change.location) + "/" + std::to_string(change.oldLocation));
        });
        list.propertyChangedSignal().add(
            this, [this](INotifyPropertyChanged&, std::string_view name, const Value& value) {
                log.push_back(std::string(name) + " " + value.toText());
            });
    }
    // Empties the log while handing it over, so that the next check sees only what happened since.
    Log take() { return std::exchange(log, {}); }
    Log log;
};

TEST(ViewedArrayList, TellsEachChange) {
    const Ref<ViewedArrayList> list = listOf({1, 2, 3});
    const Ref<Listener> listener = make<Listener>(*list);
    // Replacing is told as a removal followed by an addition, so listeners see the length drop to
    // 2 in between. The displaced item is returned, and -1/-1 means that the change names no
    // place.
    EXPECT_EQ(list->setItemAt(9, 1), Value(2));
    EXPECT_EQ(listener->take(),
              (Log{"-2@1", "remove -1/-1", "length 2", "+9@1", "add -1/-1", "length 3"}));
    list->addItem(4);
    // Removes by value, not by index: the 1 goes from 1,9,3,4 and 9,3,4 is left.
    EXPECT_EQ(list->removeItem(1), Value(1));
    // The conversion picks the IListView overload of text().
    EXPECT_EQ(text(*Ref<IListView>(list)), "9,3,4");
    listener->take();
    list->removeAll();
    // Each removal writes three entries, so entry 3 opens the second one. The 9 went first, which
    // is why 3 is at index 0 by now.
    EXPECT_EQ(listener->take().at(3), "-3@0");

    EXPECT_THROW(list->removeItem(7), RangeError);
    EXPECT_THROW(list->addItemAt(7, 1), RangeError);
    EXPECT_THROW(list->getItemAt(0), RangeError);
    EXPECT_THROW(list->itemUpdated(7), NotImplementsError);
    EXPECT_THROW(EmptyList::INSTANCE->getItemAt(0), IllegalOperationError);
    // None of the refused calls may have announced anything before it threw.
    EXPECT_EQ(listener->take(), Log{});
}

TEST(SuspendedList, KeepsItemsWhileTheyAreHeld) {
    const Ref<SuspendedList> list = make<SuspendedList>();
    const Ref<Purse> a = make<Purse>(1), b = make<Purse>(2);
    const Ref<ISuspended> first = list->suspend(a.get()), second = list->suspend(b.get());
    const Ref<Listener> listener = make<Listener>(*list);
    // Holding b a second time adds a second entry for it rather than sharing the first, hence
    // length 3.
    const Ref<ISuspended> again = list->suspend(b.get());
    EXPECT_EQ(listener->take(), (Log{"+[object Purse]@-1", "add -1/2", "length 3"}));
    second->release();
    // Releasing twice takes out one entry only. Otherwise the other hold on b, which is still in
    // force, would lose its item.
    second->release();
    EXPECT_EQ(listener->take(), (Log{"-[object Purse]@-1", "remove 1/-1", "length 2"}));
    const ListOf<Purse> purses = list;
    EXPECT_EQ(purses[1]->coins(), 2);
    // Two items are left, so index 2 is past the end; the typed view answers with null there
    // instead of throwing.
    EXPECT_EQ(purses[2], nullptr);
    EXPECT_EQ(purses.items(), (std::vector{a, b}));
}

TEST(SuspendedList, KeepsNoItemWhenAListenerThrows) {
    const Ref<SuspendedList> list = make<SuspendedList>();
    const Ref<Purse> purse = make<Purse>(1);
    // The exception reaches the caller of suspend(), who then has no ISuspended to release. The
    // item must therefore be taken out again, or it would stay for good.
    list->itemAdded().addOnce(nullptr, [] { throw Error("no"); });
    EXPECT_THROW(list->suspend(purse.get()), Error);
    EXPECT_EQ(list->length(), 0);
}

TEST(ListViewWrapper, TellsOfThoseThatAreThere) {
    const Ref<ViewedArrayList> list = listOf({5, 6});
    Log log;
    const auto come = [&](int item, int index) {
        log.push_back("+" + std::to_string(item) + "@" + std::to_string(index));
    };
    const auto go = [&](int item) { log.push_back("-" + std::to_string(item)); };
    const Ref<ListViewWrapper> both = make<ListViewWrapper>(list, come, go);
    // A null handler is allowed for arrivals; the three items add nothing to the log on behalf of
    // this wrapper.
    const Ref<ListViewWrapper> onlyGo = make<ListViewWrapper>(list, nullptr, go);
    list->addItem(7);
    EXPECT_EQ(log, (Log{"+5@0", "+6@1", "+7@2"}));
    log.clear();
    // Although it has a handler for departures, releasing a wrapper without one for arrivals calls
    // it for none of the items. The release of the other wrapper below does call it, for the 6 and
    // 7 that are left.
    onlyGo->release();
    EXPECT_EQ(log, Log{});
    list->removeItemAt(0);
    both->release();
    // The second release() and the 8 added later leave no trace in the log.
    both->release();
    list->addItem(8);
    EXPECT_EQ(log, (Log{"-5", "-6", "-7"}));
}

TEST(ListViewSuspender, HoldsForEachItem) {
    const Ref<ViewedArrayList> list = make<ViewedArrayList>();
    const Ref<Purse> item = make<Purse>(0);
    // Adds a coin for each hold and takes it back on release, so the coins show how many holds
    // exist at the moment. The callback keeps its own Ref, so the purse is there when it runs.
    const auto counter = make<SuspendableFunction>([](Object* owner) -> Ref<ISuspended> {
        const Ref<Purse> held = dynamic_cast<Purse*>(owner);
        held->setCoins(held->coins() + 1);
        return make<SuspendedWithCallback>([held] { held->setCoins(held->coins() - 1); });
    });
    list->addItem(item);
    Ref<ListViewSuspender> suspender = make<ListViewSuspender>(list, counter);
    // The same purse is in the list twice now and is held twice: holds go by entry, not by
    // distinct item.
    list->addItem(item);
    EXPECT_EQ(item->coins(), 2);
    list->removeItem(item);
    EXPECT_EQ(item->coins(), 1);
    suspender->release();
    EXPECT_EQ(item->coins(), 0);
    suspender = make<ListViewSuspender>(list, counter);
    // Dropping the last reference lets go just as release() does.
    suspender = nullptr;
    EXPECT_EQ(item->coins(), 0);
}

TEST(ListViewTrigger, CountsWhileSomebodyListens) {
    const Ref<ViewedArrayList> list = listOf({1});
    int asked = 0;
    // Counts its calls, to show below when the filter is consulted at all.
    const auto even = [&](int item) {
        ++asked;
        return item % 2 == 0;
    };
    const Ref<ListViewTrigger> trigger = make<ListViewTrigger>(list, even);
    EXPECT_FALSE(trigger->triggerValue());
    int calls = 0;
    Slot slot = trigger->triggerSignal().add(nullptr, [&] { ++calls; });
    // The 2 turns the trigger true and calls once; 3 and 4 don't alter the answer.
    for (const int item : {2, 3, 4}) list->addItem(item);
    EXPECT_TRUE(trigger->triggerValue());
    // The 4 still passes, so the trigger stays true and silent until that goes too.
    list->removeItem(2);
    EXPECT_EQ(calls, 1);
    list->removeItem(4);
    EXPECT_EQ(calls, 2);
    slot.remove();
    asked = 0;
    list->addItem(6);
    // With no listener left, the added 6 isn't put to the filter. The answer is worked out when
    // triggerValue() asks for it.
    EXPECT_EQ(asked, 0);
    EXPECT_TRUE(trigger->triggerValue());
}

// Makes a new purse for each stay in the list, and counts how often either hook runs.
struct PurseInList final : ItemInList {
    using ItemInList::ItemInList;
    Ref<Object> getItem() override { return make<Purse>(++made); }
    void removeItem(const Ref<Object>&) override { ++ended; }
    int made = 0, ended = 0;
};

TEST(ItemInList, IsThereWhileItsTriggerIsTrue) {
    const Ref<ViewedArrayList> list = make<ViewedArrayList>();
    const Ref<Trigger> trigger = make<Trigger>(true);
    const Ref<PurseInList> item = make<PurseInList>(list, trigger);
    EXPECT_EQ(list->length(), 1);
    trigger->setTriggerValue(false);
    EXPECT_EQ(list->length(), 0);
    trigger->setTriggerValue(true);
    list->removeAll();  // somebody else took it: it is theirs
    // The list no longer has the item, so removeItem() isn't called and ended stays at the 1 from
    // the first round.
    trigger->setTriggerValue(false);
    EXPECT_EQ(item->ended, 1);
    trigger->setTriggerValue(true);
    item->release();
    EXPECT_EQ(list->length(), 0);
    // One purse came from the construction and two from the later turns to true. The first turn to
    // false and the release account for the two ends.
    EXPECT_EQ(item->made, 3);
    EXPECT_EQ(item->ended, 2);
}

TEST(FilteredListView, FollowsWhatPassed) {
    const Ref<ViewedArrayList> source = listOf({1, 2, 4});
    const Ref<FilteredListView> even =
        make<FilteredListView>(source, [](int item) { return item % 2 == 0; });
    // The 6 goes to the front of the source but to the end of the filtered view, which appends
    // what passes later.
    source->addItemAt(6, 0);
    source->addItem(7);
    EXPECT_EQ(text(*even), "2,4,6");
    source->removeItem(2);
    const Ref<Listener> listener = make<Listener>(*even);
    even->release();
    // The view still showed 4 and 6. Releasing it takes out each with three entries, so listeners
    // can clean up item by item.
    EXPECT_EQ(listener->log.size(), 6u);
    EXPECT_EQ(even->length(), 0);
}

TEST(JoinedArrayList, ShowsSeveralListsAsOne) {
    const Ref<ViewedArrayList> a = listOf({1, 2}), b = listOf({7});
    const Ref<JoinedArrayList> joined = make<JoinedArrayList>(a, b);
    const Ref<Listener> listener = make<Listener>(*joined);
    // The place within a isn't carried over: the joined list 1,2,7 gets the 3 at its end, index 3.
    a->addItemAt(3, 0);
    EXPECT_EQ(listener->take(), (Log{"+3@3", "add -1/-1", "length 4"}));
    a->removeItem(1);
    EXPECT_EQ(text(*joined), "2,7,3");
    listener->take();
    // a holds 3,2 by now, and its items are taken out in that order. The length is told once,
    // after both are gone, and the 9 added to a later isn't heard.
    joined->removeList(a);
    a->addItem(9);
    EXPECT_EQ(listener->take(), (Log{"-3@2", "remove -1/-1", "-2@0", "remove -1/-1", "length 1"}));
    // Even a list without items makes the length be told, although it is still 1.
    joined->addList(EmptyList::INSTANCE);
    EXPECT_EQ(listener->take(), Log{"length 1"});
    // One item comes from b and one from joined, which shows only the 7 now. Joined lists can thus
    // be nested.
    EXPECT_EQ(make<JoinedArrayList>(ListOf<Purse>(b), joined)->length(), 2);
}

// Negative when the first purse has fewer coins, which sorts the poorest to the front.
const Ref<Comparison> byCoins =
    make<Comparison>([](const Purse& a, const Purse& b) { return a.coins() - b.coins(); });

TEST(SortedArrayList, KeepsItsOrder) {
    const Ref<Purse> one = make<Purse>(1), five = make<Purse>(5), nine = make<Purse>(9);
    const Ref<ViewedArrayList> source = make<ViewedArrayList>(std::vector{five, one});
    const Ref<SortedArrayList> sorted = make<SortedArrayList>(source, byCoins);
    const ListOf<Purse> purses = sorted;
    const Ref<Listener> listener = make<Listener>(*sorted);
    // The source index 0 plays no part: nine coins rank last, and the change names the place, 2,
    // which the plain lists leave at -1.
    source->addItemAt(nine, 0);
    EXPECT_EQ(listener->take(), (Log{"+[object Purse]@2", "add 2/-1", "length 3"}));
    EXPECT_EQ(purses.items(), (std::vector{one, five, nine}));
    // 6 still lies between 1 and 9, so the purse keeps its place and nothing is told.
    five->setCoins(6);
    EXPECT_EQ(listener->take(), Log{});
    // 10 passes the 9, so the purse is taken out at index 1 and put back at 2, with three entries
    // for each half.
    five->setCoins(10);
    const Log moved = listener->take();
    ASSERT_EQ(moved.size(), 6u);
    EXPECT_EQ(moved[0], "-[object Purse]@1");
    EXPECT_EQ(moved[3], "+[object Purse]@2");
    // Past the end this list returns an empty Value, where ViewedArrayList throws.
    EXPECT_EQ(sorted->getItemAt(3), Value());
    source->removeItem(nine);
    // A removed purse is no longer watched; with 0 coins it would otherwise come back at the
    // front.
    nine->setCoins(0);
    EXPECT_EQ(purses.items(), (std::vector{one, five}));
    sorted->release();
    five->setCoins(0);
    EXPECT_EQ(sorted->length(), 0);
}

TEST(BindingListCollection, ShowsWhatPassesInOrder) {
    const Ref<Purse> a = make<Purse>(3), b = make<Purse>(0), c = make<Purse>(1);
    const auto filled = [](const Purse& purse) { return purse.coins() > 0; };
    const std::vector all{a, b, c};
    const auto unsorted = make<BindingListCollection>(all, filled);
    const auto sorted = make<BindingListCollection>(all, filled, byCoins);
    const auto everything = make<BindingListCollection>(all);
    // Compares the order as well as the contents.
    const auto shows = [](const Ref<BindingListCollection>& list,
                          const std::vector<Ref<Purse>>& purses) {
        return list->toArray() == std::vector<Value>(purses.begin(), purses.end());
    };
    EXPECT_TRUE(shows(unsorted, {a, c}));
    EXPECT_TRUE(shows(sorted, {c, a}));
    EXPECT_TRUE(shows(everything, all));
    // With 2 coins b passes the filter for the first time. The unsorted collection appends it, the
    // sorted one puts it between 1 and 3.
    b->setCoins(2);
    EXPECT_TRUE(shows(unsorted, {a, c, b}));
    EXPECT_TRUE(shows(sorted, {c, b, a}));
    int changes = 0;
    sorted->collectionChanged().add(nullptr, [&] { ++changes; });
    // The name matters to neither the filter nor the order, yet the change is announced, as two
    // collection changes.
    b->setName("the control sees it again");
    EXPECT_EQ(changes, 2);
    a->setCoins(0);
    EXPECT_TRUE(shows(unsorted, {c, b}));

    sorted->removeItem(c);
    // Removing an item that is already gone is tolerated.
    sorted->removeItem(c);
    const Ref<Purse> d = make<Purse>(1);
    // One coin puts the new purse ahead of b with its 2, though it was pushed last.
    sorted->push(d);
    EXPECT_TRUE(shows(sorted, {d, b}));
    EXPECT_THROW(sorted->addItem(a), NotImplementsError);
    EXPECT_THROW(sorted->removeAll(), NotImplementsError);
    // Empties the collection and ends its watching, so the change to d doesn't bring it back.
    sorted->destroy();
    d->setCoins(2);
    EXPECT_EQ(sorted->length(), 0);
}

// Turns items into texts and logs when each is made and ended, which shows how often the binding
// asks for a new one.
struct Cards final : ICollectionConverter {
    Value createCollectionItem(const Value& item) override {
        log.push_back("make " + item.toText());
        return "card " + item.toText();
    }
    void releaseCollectionItem(const Value& item, const Value& uiItem) override {
        // A card must come back together with the very item it was made for.
        EXPECT_EQ(uiItem, Value("card " + item.toText()));
        log.push_back("end " + item.toText());
    }
    Log log;
};

TEST(ListToControlsCollectionBinding, MirrorsAList) {
    const Ref<ViewedArrayList> source = listOf({1, 2});
    const Ref<ArrayList> plain = make<ArrayList>(std::vector<Value>{"old"}),
                         cards = make<ArrayList>();
    const Ref<Cards> converter = make<Cards>();
    // Binding replaces what the target held: "old" is gone from it afterwards.
    const auto first = make<ListToControlsCollectionBinding>(source, plain);
    Ref<ListToControlsCollectionBinding> second =
        make<ListToControlsCollectionBinding>(source, cards, converter);
    source->addItemAt(2, 0);  // these lists don't tell places
    EXPECT_EQ(text(*plain), "1,2,2");
    EXPECT_EQ(text(*cards), "card 1,card 2,card 2");
    source->removeItem(2);
    // Both entries of 2 share one card, made once. It isn't ended yet, because one of the two is
    // still in the source.
    EXPECT_EQ(converter->log, (Log{"make 1", "make 2"}));
    source->removeItem(2);
    EXPECT_EQ(text(*cards), "card 1");
    // Dropping the binding ends the card that is left and stops the mirroring, so the 3 is never
    // made into a card. The first binding goes on.
    second = nullptr;
    source->addItem(3);
    EXPECT_EQ(converter->log, (Log{"make 1", "make 2", "end 2", "end 1"}));
    EXPECT_EQ(text(*plain), "1,3");

    // A sorted list does.
    const Ref<Purse> one = make<Purse>(1), five = make<Purse>(5);
    const Ref<ViewedArrayList> purses = make<ViewedArrayList>(std::vector{five});
    const Ref<SortedArrayList> sorted = make<SortedArrayList>(purses, byCoins);
    // Binds the same target to another list, whose items take the place of 1 and 3.
    const auto third = make<ListToControlsCollectionBinding>(sorted, plain);
    // One coin ranks before five, so the purse has to be inserted at the front of the mirror too,
    // not appended.
    purses->addItem(one);
    EXPECT_EQ(plain->toArray(), sorted->toArray());
}

TEST(Comparison, Ranks) {
    // The last two have equal coins and differ in name only, so that a following comparison has
    // something to decide.
    const Value poor = make<Purse>(1, "b"), rich = make<Purse>(5, "a"), twin = make<Purse>(5, "b");
    const Value stranger = make<Trigger>();
    const auto byName = make<ByObjectProperty>("name");
    const Class purse = classOf<Purse>();
    struct Case {
        const char* what;
        Ref<IComparison> comparison;
        Value a, b;
        int order;
    };
    // In "next" the coins tie at 5 and the name decides, "a" before "b"; the reversal of the coins
    // doesn't spread to it. A missing property ranks as equal, whereas a null object counts as 0
    // and so comes below 1 coin. In "outside of it" both purses are foreign to the class, so the
    // last comparison ranks them.
    const Case cases[] = {
        {"by number", make<ByObjectProperty>("coins"), poor, rich, -1},
        {"reverse", make<ByObjectProperty>("coins", true), poor, rich, 1},
        {"next", make<ByObjectProperty>("coins", true, byName), rich, twin, -1},
        {"without the property", make<ByObjectProperty>("coins"), poor, stranger, 0},
        {"null is 0", make<ByObjectProperty>("coins"), poor, nullptr, 1},
        {"typed", byCoins, poor, rich, -1},
        {"all equal", Comparison::ZERO, poor, rich, 0},
        {"class first", make<ClassFirstComparison>(purse), poor, stranger, -1},
        {"class first, reversed", make<ClassFirstComparison>(purse), stranger, poor, 1},
        {"within the class", make<ClassFirstComparison>(purse, byCoins), rich, poor, 1},
        {"within the class, unranked", make<ClassFirstComparison>(purse), rich, poor, 0},
        {"outside of it", make<ClassFirstComparison>(classOf<Trigger>(), nullptr, byCoins), rich,
         poor, 1},
    };
    for (const Case& each : cases) {
        const double order = each.comparison->compare(each.a, each.b);
        // Only the sign is compared, since a comparison may return any size: 1 - 5 = -4 counts as
        // -1.
        EXPECT_EQ((order > 0) - (order < 0), each.order) << each.what;
    }
}

TEST(Comparison, FindsPlacesInSortedLists) {
    const auto bySize = make<Comparison>([](double a, double b) { return a - b; });
    struct Case {
        std::vector<Value> list;
        int item, nearest, index;
    };
    // For a missing item, nearest is the place to insert it: 2 belongs at 1 in {1, 3}, and 4 at 2,
    // which is the length. Among equal items the one found need not be the first, as {2, 2} gives
    // 1.
    const Case cases[] = {{{}, 5, 0, -1},        {{1, 3}, 2, 1, -1},          {{1, 3}, 4, 2, -1},
                          {{1, 3}, 0, 0, -1},    {{1, 2, 2, 2, 3}, 2, 2, 2},  {{2, 2}, 2, 1, 1},
                          {{1, 3, 5}, 4, 2, -1}, {{1, 3, 5, 7, 9}, 6, 3, -1}, {{4}, 4, 0, 0}};
    for (const Case& each : cases) {
        const BinarrySearchPosition position(each.list, each.item, *bySize);
        EXPECT_EQ(position.nearestIndex, each.nearest) << each.item;
        EXPECT_EQ(position.index, each.index) << each.item;
        EXPECT_EQ(position.exists(), each.index >= 0);
    }
}

}  // namespace
