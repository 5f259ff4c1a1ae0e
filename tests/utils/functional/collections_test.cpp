#include "utils/functional/collections.h"

#include <gtest/gtest.h>

#include "platform/core/error.h"
#include "utils/functional/makers.h"
#include "utils/functional/maybe.h"

namespace utils {
namespace {

using Ints = std::vector<int>;
using Texts = std::vector<std::string>;

const auto sum = [](int a, int b) { return a + b; };

TEST(Collections, SortItemsByTheirKeys) {
    const Ints numbers{1, 2, 3, 4};
    const auto odd = [](int number) { return number % 2 != 0; };
    EXPECT_EQ(foldBy(numbers, odd, [](bool, const Ints& group) { return reduce(group, sum); }),
              (Ints{4, 6}));
    const auto byHalf = [](int index, int) { return index / 2; };
    EXPECT_EQ(groupBy(numbers, byHalf), (Dictionary<int, Ints>{{0, {1, 2}}, {1, {3, 4}}}));
    const auto lengthOf = [](const std::string& text) { return text.size(); };
    EXPECT_EQ(toMap(Texts{"a", "bb", "c"}, lengthOf, Id),
              (Dictionary<size_t, std::string>{{1, "c"}, {2, "bb"}}));
}

TEST(Collections, FoldFromTheLeft) {
    EXPECT_EQ(reduce(Ints{1, 2, 3}, sum), 6);
    EXPECT_EQ(reduce(Ints{1, 2, 3}, sum, 10), 16);
    EXPECT_TRUE(reduce(std::vector<Value>{}, Id).isUndefined());
    EXPECT_EQ(reduce(std::vector<Ints>{{1}, {2, 3}, {}}, arrayConcat<int>), (Ints{1, 2, 3}));
}

TEST(Collections, GiveSingleItems) {
    EXPECT_EQ(arrayFirst(Ints{1, 2, 3}) * 100 + arraySecond(Ints{1, 2, 3}) * 10 +
                  arrayLast(Ints{1, 2, 3}),
              123);
    EXPECT_EQ(arrayLast(Texts{}), "");
    EXPECT_TRUE(peekRandom(std::vector<Value>{}).isUndefined());
    EXPECT_EQ(peekRandom(Ints{5}), 5);
    EXPECT_EQ(firstMatch(Ints{1, 2, 3}, IsGt(1)), 2);
}

TEST(Collections, CountInRanges) {
    EXPECT_EQ(range(3), (Ints{0, 1, 2}));
    EXPECT_EQ(range(2, 8, 3), (Ints{2, 5}));
    EXPECT_EQ(range(5, 0, -2), (Ints{5, 3, 1}));
    EXPECT_EQ(range(2.7), (Ints{0, 1}));
    EXPECT_EQ(range(3, 1), Ints{});
    EXPECT_EQ(range(1, 5, 0), Ints{});
    EXPECT_EQ(range(2147483646, 2147483647, 5), Ints{2147483646});
}

TEST(Collections, CombineEveryElementWithEveryOther) {
    const std::vector<Texts> lists{{"a0", "a1", "a2"}, {"b0", "b1"}};
    EXPECT_EQ(combinaciones([](const Texts& each) { return each[0] + each[1]; }, lists),
              (Texts{"a0b0", "a1b1", "a2b1", "a0b1", "a1b0", "a2b0"}));
    EXPECT_EQ(combinaciones<int>({{1, 2}}), (std::vector<Ints>{{1}, {2}}));
    EXPECT_EQ(combinaciones<int>({{1, 2}, {}}), (std::vector<Ints>{{1, 0}, {2, 0}}));
    EXPECT_TRUE(combinaciones<int>({}).empty());
    EXPECT_TRUE(combinaciones<int>({{}}).empty());
}

TEST(Collections, ShuffleACopyInEveryOrder) {
    const Ints items{1, 2, 3};
    std::map<Ints, int> seen;
    for (int i = 0; i < 600; ++i) ++seen[shuffle(items)];
    EXPECT_EQ(seen.size(), 6u);
    for (const auto& [order, count] : seen) EXPECT_GT(count, 40);
}

TEST(Collections, ReadDynamicListsAndRecords) {
    const Value record = Value::makeRecord({{"a", 1}, {"b", "x"}});
    const auto join = [](const Value& key, const Value& value) {
        return key.toText() + value.toText();
    };
    EXPECT_EQ(enumirate(record, join), (Texts{"a1", "bx"}));
    EXPECT_EQ(enumirate(Value::makeList({"x", "y"}), join), (Texts{"0x", "1y"}));
    EXPECT_EQ(toVector<int>(Value::makeList({1, "2"})), (Ints{1, 2}));
    const Value zipped = zipToObject(Value::makeList({"a", "b", "c"}), Value::makeList({1, 2}));
    EXPECT_EQ(enumirate(zipped, join), (Texts{"a1", "b2"}));
}

TEST(Collections, FindTheFirstMatch) {
    const Value pets = Value::makeList({Value::makeRecord({{"name", "Rex"}, {"age", 3}}),
                                        Value::makeRecord({{"name", "Tom"}}),
                                        Value::makeRecord({{"name", "Rex"}})});
    const std::vector<Value>& all = pets.list()->items;
    EXPECT_EQ(firstMatch(pets, "name", "Rex"), all[0]);
    EXPECT_EQ(firstMatch(pets, "age", "3"), all[0]);
    EXPECT_EQ(firstMatch(pets, "age", nullptr), all[1]);
    EXPECT_EQ(firstMatch(pets, "name", std::regex("^T")), all[1]);
    EXPECT_EQ(firstMatch(pets, IsEq(all[2])), all[2]);
    EXPECT_TRUE(firstMatch(pets, "name", "Max").isNull());
    try {
        firstMatch(Value::makeList(), 5);
        FAIL();
    } catch (const Error& error) {
        EXPECT_EQ(error.message(), "5 is incorrect match object");
    }
}

TEST(Collections, ResolveDisputes) {
    const Value ours = Value::makeRecord({{"same", 1}, {"ours", 2}, {"both", 3}});
    const Value theirs = Value::makeRecord({{"same", 1}, {"both", 4}, {"theirs", 5}});
    Texts found;
    disputes(
        ours, theirs,
        [](const Value&, const Value& a, const Value& b) { return a == b ? Value() : Value("!"); },
        [&](const Value& key, const Value& decision, const Value& a, const Value& b) {
            found.push_back(key.toText() + decision.toText() + a.toText() + b.toText());
        });
    EXPECT_EQ(found, (Texts{"ours!2undefined", "both!34", "theirs!undefined5"}));
}

TEST(Collections, MixColoursByTheirBrightness) {
    EXPECT_EQ(colorMix(0x000000, 0xFFFFFF, 0.5), 0xB4B4B4);
    EXPECT_EQ(colorMix(0x123456, 0xFEDCBA, 0), 0x123456);
    EXPECT_EQ(colorMix(0x123456, 0xFEDCBA, 1), 0xFEDCBA);
    EXPECT_EQ(colorMix(0x123456, 0xFEDCBA, 1.2), 0xFEDCBA);
    EXPECT_EQ(notNaN(std::nan("")), 0);
}

TEST(Makers, SplitATotalIntoWholePortions) {
    struct Case {
        int total, count;
        Ints portions;
    };
    const Case cases[] = {{10, 3, {3, 4, 3, 0}}, {5, 2, {3, 2, 0}},    {2, 4, {1, 0, 1, 0, 0}},
                          {7, 4, {2, 2, 1, 2}},  {-5, 2, {-2, -3, 0}}, {5, 0, {0, 0}}};
    for (const Case& each : cases) {
        const auto next = Portions(each.total, each.count);
        for (const int portion : each.portions) EXPECT_EQ(next(), portion) << each.total;
    }
}

TEST(Makers, RememberWhatTheyComputed) {
    int computed = 0;
    const auto half = Memoize<int>([&](int number) { return ++computed, number / 2; });
    EXPECT_EQ(half(4) + half(4) + half(6), 7);
    const auto join = Memoize<std::string, int>(
        [&](const std::string& name, int rank) { return ++computed, name + std::to_string(rank); });
    EXPECT_EQ(join("a", 1) + join("a", 2) + join("a", 1), "a1a2a1");
    EXPECT_EQ(computed, 4);

    computed = 0;
    const auto length =
        MemoizeWeak<ValueList>([&](ValueList& list) { return ++computed, list.items.size(); });
    Ref<ValueList> list = make<ValueList>();
    length(*list), length(*list);
    EXPECT_EQ(computed, 1);
    const Weak<ValueList> watched(list);
    list = nullptr;
    EXPECT_FALSE(watched);
}

TEST(Makers, CountAndBeLazy) {
    const auto counter = Counter(1);
    const std::function<int()> copy = counter;
    EXPECT_EQ(counter() * 100 + copy() * 10 + counter("ignored"), 123);
    int tried = 0;
    const auto lazy = Lazy([&]() -> int {
        if (++tried == 1) throw Error("not yet");
        return 5;
    });
    EXPECT_THROW(lazy(), Error);
    EXPECT_EQ(lazy(), 0);
    EXPECT_EQ(tried, 1);
}

TEST(Maybe, CallsOnlyWithAValue) {
    int calls = 0;
    const auto count = [&](const auto&) { ++calls; };
    Just(0).maybe(count);
    EXPECT_EQ(calls, 1);
    Just(Value(nullptr)).maybe(count);
    Just(Ref<Object>()).maybe(count);
    Maybe<int>(Nothing::INSTANCE).maybe(count);
    EXPECT_EQ(calls, 1);
}

TEST(Try, TakesTheFirstAttemptThatWorks) {
    Texts log;
    const auto attempt = [&](const char* name, bool works) {
        return [&log, name, works] {
            log.push_back(name);
            if (!works) throw Error(name);
            return std::string(name);
        };
    };
    const auto take = [&](const std::string& result) { log.push_back("took " + result); };
    Try(attempt("file", false))
        .catchError(attempt("copy", true))
        .catchError(attempt("new", true))
        .takeResult(take);
    EXPECT_EQ(log, (Texts{"file", "copy", "took copy"}));
    const auto failed = Try(attempt("file", false));
    failed.takeResult(take);
    EXPECT_EQ(failed.error(), "file");
    EXPECT_EQ(log.size(), 4u);
}

TEST(Collections, KeepDifferentValuesApartAsKeys) {
    const std::vector<Value> different{
        Value::makeList(), Value::makeList(), 1, "1", true, NAN, 0, nullptr, Value()};
    const std::vector<Value> twice = arrayConcat(different, different);
    EXPECT_EQ(groupBy(twice, [](int, const Value& each) { return each; }).size(), different.size());
    EXPECT_EQ(toMap(twice, Id, Id).size(), different.size() - 2);

    const auto number = Memoize<int, Value>(Counter(0));
    for (size_t i = 0; i < twice.size(); ++i) {
        EXPECT_EQ(number(7, twice[i]), static_cast<int>(i % different.size()));
    }
}

TEST(Collections, TakeANullPointerForAbsent) {
    int one = 1;
    EXPECT_EQ(toMap(std::vector<int*>{&one, nullptr}, Id, Id).size(), 1u);
    Just<int*>(nullptr).maybe([](int*) { ADD_FAILURE(); });
}

}  // namespace
}  // namespace utils
