#include <gtest/gtest.h>

#include "utils/async/suspended_async_result.h"
#include "utils/collections/dictionary.h"
#include "utils/comparison/comporator.h"
#include "utils/functional/delegate.h"
#include "utils/purse.h"

using namespace utils;

namespace {

TEST(Delegate, BindsArgumentsAtEitherEnd) {
    int last = 0;
    const auto digits = [&](int a, int b, int c) { return last = a * 100 + b * 10 + c; };
    EXPECT_EQ(Curry(digits, 1, 2)(3), 123);
    Delegate(digits, 1, 2)(3);
    EXPECT_EQ(last, 312);
}

TEST(Comporator, ComparesNumbers) {
    const double nan = std::numeric_limits<double>::quiet_NaN();
    struct Case {
        const char* name;
        bool less, equal, greater, unordered;
    };
    for (const Case& each :
         {Case{"eq", false, true, false, false}, Case{"ne", true, false, true, true},
          Case{"gt", false, false, true, false}, Case{"lt", true, false, false, false},
          Case{"ge", false, true, true, false}, Case{"le", true, true, false, false}}) {
        const Comporator* comporator = Comporator::parse(each.name);
        EXPECT_EQ(comporator->apply(1, 2), each.less) << each.name;
        EXPECT_EQ(comporator->apply(2, 2), each.equal) << each.name;
        EXPECT_EQ(comporator->apply(3, 2), each.greater) << each.name;
        EXPECT_EQ(comporator->apply(nan, 2), each.unordered) << each.name;
    }
}

TEST(MultiDictionary, ReadsTheFirstThatKnowsAName) {
    const Value first = Value::makeRecord({{"x", 1}});
    const Value second = Value::makeRecord({{"x", 2}, {"y", 3}});
    const Ref<ValueList> sources = make<ValueList>(std::vector<Value>{first, nullptr, second});
    const auto copy = make<MultiDictionary>(sources), shared = make<MultiDictionary>(sources, true);
    copy->setParent(make<Purse>(5, "mine"));
    EXPECT_EQ(copy->getProperty("x"), Value(1));
    EXPECT_EQ(copy->getProperty("y"), Value(3));
    EXPECT_EQ(copy->getProperty("coins"), Value(5));
    EXPECT_EQ(copy->getProperty("z"), Value());
    EXPECT_EQ(copy->keys(), (std::vector<std::string>{"x", "y", "coins", "name", "owner"}));
    EXPECT_THROW(copy->setProperty("x", 5), Error);

    sources->items[0] = Value::makeRecord({{"x", 7}});
    EXPECT_EQ(copy->getProperty("x"), Value(1));
    EXPECT_EQ(shared->getProperty("x"), Value(7));
}

TEST(Dictionary, RemembersAndInsists) {
    int calls = 0;
    CachedDictionaryWithPath<Value(int, std::string)> known(
        [&](int number, const std::string& text) {
            ++calls;
            return number == 0 ? Value() : Value(text + std::to_string(number));
        });
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(known.recieve(0, "a"), Value());
        EXPECT_EQ(known.recieve(1, "a"), Value("a1"));
        EXPECT_EQ(known.recieve(1, "b"), Value("b1"));
    }
    EXPECT_EQ(calls, 3);
    known.clear();
    known.recieve(1, "a");
    EXPECT_EQ(calls, 4);

    const std::map<std::string, Value> dictionary{{"none", nullptr}};
    EXPECT_EQ(getOrThrow(dictionary, "none"), Value(nullptr));
    EXPECT_THROW(getOrThrow(dictionary, "other"), NoMatchError);
}

TEST(SuspendedAsyncResult, ReleasesItsHandleFirst) {
    for (const bool fails : {false, true}) {
        std::vector<std::string> log;
        const Ref<PromiseResult> origin = make<PromiseResult>();
        const Ref<IAsyncResult> result = suspendedAsyncResult(
            origin, make<SuspendedWithCallback>([&] { log.push_back("released"); }));
        result->handle(nullptr, [&](const Value& error, const Value& value) {
            log.push_back(error.toText() + " " + value.toText());
        });
        fails ? origin->error("no") : origin->complete("yes");
        EXPECT_EQ(log,
                  (std::vector<std::string>{"released", fails ? "no undefined" : "undefined yes"}));
    }
}

}  // namespace
