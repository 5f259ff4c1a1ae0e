/*
 * Checks the settings stores and the typed values built on them. Stores obtained from the injector
 * belong to the class that asks and come in plain, secure and session form; the first two survive
 * `restart()`. The other tests wrap the in-memory store `memory_` with prefixes, a single JSON
 * text, a list or a typed value, and then look into it to see what was written. Several
 * expectations set the stores side by side, because they differ in how they treat empty, null and
 * default values.
 */
#include "services/model/settings/local_settings.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/stored_files.h"
#include "utils/errors.h"
#include "utils/memory_logger.h"

namespace model::settings {
namespace {

class Language final : public virtual Object {
public:
    // The injection name chooses the kind of store, and the class chooses which store of that
    // kind.
    explicit Language(Inject in)
        : plain(in), secure(in.named("secure")), session(in.named("session")) {}
    Ref<ILocalSettings> plain, secure, session;
};
class Sound final : public virtual Object {
public:
    explicit Sound(Inject in) : plain(in) {}
    Ref<ILocalSettings> plain;
};

class SettingsTest : public StoredFilesTest {
protected:
    // The flag given to the provider makes its stores secure. Providers are needed rather than one
    // value, since every consumer class gets a store of its own.
    SettingsTest() {
        injector_->map<ILogger>().toValue(logger_);
        injector_->map<ILocalSettings>().toProvider(make<LocalSettingsProvider>(false));
        injector_->map<ILocalSettings>("secure").toProvider(make<LocalSettingsProvider>(true));
        injector_->map<ILocalSettings>("session").toProvider(make<SessionSettingsProvider>());
    }

    const Ref<MemoryLogger> logger_ = make<MemoryLogger>();
    const Ref<Injector> injector_ = make<Injector>();
    const Ref<SettingsFromObject> memory_ = make<SettingsFromObject>();
};

TEST_F(SettingsTest, EachClassHasItsOwnStores) {
    const auto language = injector_->create<Language>();
    const auto sound = injector_->create<Sound>();
    language->plain->writeString("name", "de");
    language->secure->writeString("name", "secret");
    language->session->writeString("name", "now");
    EXPECT_FALSE(sound->plain->hasKey("name"));
    // Another instance of the class reads the same store.
    EXPECT_EQ(injector_->create<Language>()->plain->readString("name"), "de");

    restart();
    // The injector outlives `restart()`, so a new provider is mapped by hand. The old one would
    // still hold the values of the ended session.
    injector_->unmap<ILocalSettings>("session");
    injector_->map<ILocalSettings>("session").toProvider(make<SessionSettingsProvider>());
    const auto next = injector_->create<Language>();
    EXPECT_EQ(next->plain->readString("name"), "de");
    EXPECT_EQ(next->secure->readString("name"), "secret");
    EXPECT_FALSE(next->session->hasKey("name"));
}

TEST_F(SettingsTest, NobodyCanReadSecrets) {
    const auto language = injector_->create<Language>();
    language->secure->writeString("password", "abracadabra");
    restart();
    EXPECT_EQ(allFiles().find("abracadabra"), std::string::npos);
    EXPECT_EQ(allFiles().find("YWJyYWNhZGFicm"), std::string::npos) << "it is only Base64";
    // The log must be as silent about the password as the files are.
    for (const std::string& line : logger_->lines) {
        EXPECT_EQ(line.find("abracadabra"), std::string::npos) << line;
    }
}

TEST_F(SettingsTest, ReadsTextsAsNumbersAndTruths) {
    const auto sound = injector_->create<Sound>();
    struct Case {
        const char* text;
        int asInt;
        double asFloat;
    };
    // Whole numbers are cut towards zero, so -3.9 gives -3. Text that is no number gives 0 as an
    // integer and NaN as a float, and 4294967297, which is 2^32 + 1, wraps to 1.
    for (const Case& each : {Case{"1e3", 1000, 1000}, Case{"3.9", 3, 3.9}, Case{"-3.9", -3, -3.9},
                             Case{"0x10", 16, 16}, Case{"12abc", 0, NAN}, Case{"", 0, 0},
                             Case{"4294967297", 1, 4294967297.0}}) {
        sound->plain->writeString("x", each.text);
        EXPECT_EQ(sound->plain->readInt("x"), each.asInt) << each.text;
        // Compared as texts because NaN is not equal to itself.
        EXPECT_EQ(numberToText(sound->plain->readFloat("x")), numberToText(each.asFloat));
    }
    sound->plain->writeFloat("x", 0.1);
    EXPECT_EQ(sound->plain->readFloat("x"), 0.1);
    sound->plain->writeInt("x", -7);
    EXPECT_EQ(sound->plain->readString("x"), "-7");

    // The two stores disagree on the spelling: "True" is true for the in-memory store, but not for
    // the plain one.
    sound->plain->writeString("yes", "True");
    memory_->writeString("yes", "True");
    EXPECT_FALSE(sound->plain->readBool("yes"));
    EXPECT_TRUE(memory_->readBool("yes"));
}

TEST_F(SettingsTest, KnowsMissingFromEmpty) {
    const auto language = injector_->create<Language>();
    EXPECT_EQ(language->plain->readIntDef("x", 5), 5);
    // Reading with a default must not store that default.
    EXPECT_FALSE(language->plain->hasKey("x"));
    EXPECT_THROW(language->plain->readInt("x"), Error);
    EXPECT_THROW(memory_->readString("x"), NoMatchError);

    // An empty text is a value in the plain store, while the secure one treats it as missing.
    language->plain->writeString("x", "");
    language->secure->writeString("x", "");
    EXPECT_TRUE(language->plain->hasKey("x"));
    EXPECT_FALSE(language->secure->hasKey("x"));
    // Writing null deletes the key in the plain store, but the in-memory store keeps it.
    language->plain->write("x", nullptr);
    memory_->write("x", nullptr);
    EXPECT_FALSE(language->plain->hasKey("x"));
    EXPECT_TRUE(memory_->hasKey("x"));
}

TEST_F(SettingsTest, PrefixesNest) {
    // The inner prefix comes after the outer one, so "b" ends up as "a.c.b". Deleting goes through
    // the same path.
    const auto outer = make<SettingsWithPrefix>(memory_, "a.");
    const auto inner = make<SettingsWithPrefix>(outer, "c.");
    inner->writeInt("b", 3);
    EXPECT_EQ(memory_->readInt("a.c.b"), 3);
    inner->deleteKey("b");
    EXPECT_FALSE(memory_->hasKey("a.c.b"));
}

TEST_F(SettingsTest, AStoreUnderOneKeyIsWrittenOncePerBurst) {
    const auto store = make<SettingsFromSettingsKey>(memory_, "daily");
    store->writeFloat("half", 0.5);
    store->writeBool("given", true);
    // Both writes are still waiting and reach the underlying store together, as one text, when the
    // clock runs.
    EXPECT_FALSE(memory_->hasKey("daily"));
    pass(0);
    EXPECT_EQ(memory_->readString("daily"), R"({"half":0.5,"given":true})");

    // With a delay of five seconds and no time passing, only `destroy()` can have written the
    // deletion.
    const auto again = make<SettingsFromSettingsKey>(memory_, "daily", 5000);
    EXPECT_EQ(again->readFloat("half"), 0.5);
    EXPECT_EQ(again->readString("half"), "0.5");
    again->deleteKey("half");
    again->destroy();
    EXPECT_EQ(memory_->readString("daily"), R"({"given":true})") << "it is written at the end";

    // Neither broken JSON nor valid JSON that is not a record may throw. The store then starts
    // empty.
    for (const char* broken : {"{", "5", "null", ""}) {
        memory_->writeString("daily", broken);
        EXPECT_FALSE(make<SettingsFromSettingsKey>(memory_, "daily")->hasKey("given"));
    }
}

TEST_F(SettingsTest, ListsKeepTheirOrder) {
    const auto list = make<SettingsList>(memory_);
    // Checks the length with each comparison, so gaps have to be counted as well.
    const auto expect = [&](const char* items) {
        EXPECT_EQ(Value::makeList(list->toArray()).toText(), items);
        EXPECT_EQ(list->length(), int(list->toArray().size()));
    };
    for (const char* each : {"a", "b", "c"}) list->addItem(each);
    expect("a,b,c");
    // Removing "b" moves "c" from index 2 to 1 and deletes the key that became free. An index past
    // the end gives undefined.
    EXPECT_EQ(list->removeItemAt(1), Value("b"));
    EXPECT_TRUE(list->removeItemAt(3).isUndefined());
    EXPECT_FALSE(memory_->hasKey("2"));
    expect("a,c");
    list->addItemAt("z", 0);
    expect("z,a,c");
    EXPECT_EQ(list->getItemIndex("c"), 2);
    EXPECT_EQ(list->getItemIndex("b"), -1);
    // The list has three items, so indexes 3 to 5 become gaps, which take up places but have no
    // keys.
    list->addItemAt("y", 6);
    expect("z,a,c,,,,y");
    // Index 3 now lies inside the list but has no stored item, so removing it throws instead of
    // giving undefined as before.
    EXPECT_THROW(list->removeItemAt(3), NoMatchError);
    EXPECT_THROW(list->addItemAt("x", -1), RangeError);
    list->removeAll();
    expect("");
    // Clearing has to reach the item behind the gaps too.
    EXPECT_FALSE(memory_->hasKey("6"));
}

TEST_F(SettingsTest, DefaultsTakeNoPlace) {
    const auto number = make<NumberIO>(memory_, "x", 0);
    std::vector<std::string> told;
    number->propertyChangedSignal().add(
        nullptr, [&](INotifyPropertyChanged&, std::string_view name, const Value& value) {
            told.push_back(std::string(name) + value.toText());
        });
    number->setValue(2);
    EXPECT_EQ(memory_->readInt("x"), 2);
    // Setting the default deletes the key instead of storing 0. Listeners are told each time, even
    // when the value stays the same.
    number->setValue(0);
    number->setValue(0);
    EXPECT_FALSE(memory_->hasKey("x"));
    EXPECT_EQ(told, (std::vector<std::string>{"value2", "value0", "value0"}));

    const auto trigger = make<TriggerFromIO>(memory_, "on", false);
    int heard = 0;
    trigger->triggerSignal().add(nullptr, [&] { ++heard; });
    // The callback runs between storing and telling: the new value can already be read, but no
    // listener has heard of it.
    trigger->setTriggerValue(true, [&] {
        EXPECT_TRUE(memory_->readBool("on"));
        EXPECT_EQ(heard, 0);
    });
    EXPECT_TRUE(make<TriggerFromIO>(memory_, "on", false)->triggerValue());
    trigger->setTriggerValue(false);
    trigger->setTriggerValue(false);
    EXPECT_FALSE(memory_->hasKey("on"));
    // One signal for true and two for false, so the repeated value is announced as well.
    EXPECT_EQ(heard, 3);
}

TEST_F(SettingsTest, ACounterTellsOfRealChanges) {
    const auto counter = make<IntValueFromIO>(memory_, "x", 0);
    int heard = 0;
    counter->toView()->connect(nullptr, [&] { ++heard; });
    EXPECT_EQ(counter->inc(1), 1);
    // Unlike the number above, a counter stays silent when the value is the same.
    counter->set(1);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(counter->dec(3), -2);
    counter->set(0);
    // Here the default is stored like any other value, so the key remains.
    EXPECT_TRUE(memory_->hasKey("x"));
}

}  // namespace
}  // namespace model::settings
