/*
 * Checks how dialogs read from XML answer to named game events. A command registers two observer
 * classes, `subscribe` ties the events listed in each dialog to signals, and a signal call makes
 * the matching dialogs add their names to `heard_`. The tests read that text through `heard()`,
 * which also empties it, so they check the order of the answers as well as the choice. The
 * constructors of the observers count in `made`, which shows when an observer is really created.
 */
#include "datafiles/assets/xml/platform_connection_type.h"
#include "services/model/events/events_subscribe.h"
#include "services/model/stored_data.h"

namespace model::events {
namespace {

/// Counts how often each observer was made.
std::map<std::string, int> made;

class DropEvents final : public virtual Object {
public:
    // Dialogs can subscribe to both names, though the constructor injects only the first signal.
    // "Nobody", which is in neither observer's list, ends in a log line instead.
    static constexpr const char* EVENTS[] = {"DropViewed", "DropLost"};
    explicit DropEvents(Inject in) : viewed_(in.named("DropViewed")) { ++made["drop"]; }

private:
    Ref<IGameEventSignal> viewed_;
};
// No dialog subscribes to its event, so its count shows whether registration alone creates an
// observer.
class QuestEvents final : public virtual Object {
public:
    static constexpr const char* EVENTS[] = {"QuestClosed"};
    QuestEvents() { ++made["quest"]; }
};
class Register final : public Command {
public:
    explicit Register(Inject in) : request_(in) {}
    void execute() override {
        request_->registerObserver<DropEvents>();
        request_->registerObserver<QuestEvents>();
    }

private:
    Ref<IGameEventsRequest> request_;
};

/// Something in a data file that answers to events.
class Dialog final : public assets::AssetItem {
public:
    Dialog(assets::IAssetsContainer& container, XmlElement& element)
        : AssetItem(container, element), events(make<EventAssetsList>(container, element)) {}
    const Ref<EventAssetsList> events;
};
class Dialogs final : public assets::AssetStorage<Dialog> {
public:
    Dialogs(assets::IAssetsContainer& container, XmlElement& element)
        : AssetStorage(container, element, "Dialog") {}
};

class GameEventsTest : public StoredDataTest {
protected:
    void SetUp() override {
        StoredDataTest::SetUp();
        // The map is global and outlives a test. It is emptied before the init signal, so an
        // observer made during initialisation would still be counted.
        made.clear();
        context_->injector().get<config::NtfInit>()->call();
    }
    void configure(Context& context) override {
        context.configure<EventsConfig>();
        context.commands().map<NtfRequestGameEvents, Register>();
    }

    Ref<EventsSubscribe<Dialog>> subscribe(const std::string& dialogs) {
        Injector& injector = context_->injector();
        const auto document = XmlElement::parse("<data>" + dialogs + "</data>");
        const auto root = make<assets::AssetEnvironmentRoot>(injector);
        // The list of dialogs comes from a freshly parsed document, and the function picks the
        // events of each one. Every answer adds a name and a space, which is why the expected
        // texts end in a space unless a summary handler adds to them.
        return make<EventsSubscribe<Dialog>>(injector, make<Dialogs>(*root, *document)->list(),
                                             [](const Dialog& dialog) { return dialog.events; })
            ->handleItem([this](Dialog& dialog) { heard_ += dialog.name() + " "; });
    }
    Ref<IGameEventSignal> signal(const std::string& event) {
        return context_->injector().get<IGameEventSignal>(event);
    }
    std::string heard() { return std::exchange(heard_, {}); }

    std::string heard_;
};

TEST_F(GameEventsTest, RecordsAnswerToEventsWhoseArgumentsFit) {
    // Each `arg` stands for the call argument at the same position, and its values are
    // alternatives, as are the parts around a bar. A star also accepts an argument that was not
    // passed, as "star" shows, while an `arg` without values matches none of these calls.
    const auto dialogs = subscribe(R"(
        <Dialog name="any"><Event name="DropViewed"/></Dialog>
        <Dialog name="star"><Event name="DropViewed"><arg><value>*</value></arg></Event></Dialog>
        <Dialog name="rune"><Event name="DropViewed">
            <arg><value>rune_*</value><value>key|chest</value></arg></Event></Dialog>
        <Dialog name="second"><Event name="DropViewed">
            <arg><value>*</value></arg><arg><value>x</value></arg></Event></Dialog>
        <Dialog name="nothing"><Event name="DropViewed"><arg/></Event></Dialog>
        <Dialog name="unknown"><Event name="Nobody"/><Event name="DropLost"/></Dialog>)");
    EXPECT_TRUE(logged("No signal for event Nobody"));
    // Runs after the dialogs have answered, once for the whole event, so two answers to a call add
    // "DropViewed2".
    dialogs->handleItemsExt([this](const auto& items, const std::string& event, const auto&) {
        heard_ += event + std::to_string(items.size());
    });
    signal("DropViewed")->call();
    EXPECT_EQ(heard(), "any star DropViewed2");
    // "rune_1" fits `rune_*`, which makes three answers. "second" stays silent because its second
    // argument has to be "x".
    signal("DropViewed")->call("rune_1");
    EXPECT_EQ(heard(), "any star rune DropViewed3");
    signal("DropViewed")->call("chest", "x");
    EXPECT_EQ(heard(), "any star rune second DropViewed4");
    signal("DropLost")->call();
    EXPECT_EQ(heard(), "unknown DropLost1");
    // One instance serves both of its events and all five dialogs that name "DropViewed".
    EXPECT_EQ(made["drop"], 1);
    EXPECT_EQ(made["quest"], 0);
}

TEST_F(GameEventsTest, AnAnswerMayCauseFurtherEvents) {
    const auto first = subscribe(R"(<Dialog name="a"><Event name="DropViewed"/></Dialog>
                                    <Dialog name="b"><Event name="DropViewed"/></Dialog>)");
    const auto second = subscribe(R"(<Dialog name="c"><Event name="DropLost"/></Dialog>)");
    // Raises another event while "DropViewed" is still being delivered. The nested call finishes
    // first, so "c" is heard after "a" and before "b".
    first->handleItem([this](Dialog&) { signal("DropLost")->call(); });
    signal("DropViewed")->call();
    EXPECT_EQ(heard(), "a c b c ");
    // Releasing the first subscription also ends the nested calls, so the single "c" comes from
    // the direct call of "DropLost".
    first->release();
    signal("DropViewed")->call();
    signal("DropLost")->call();
    EXPECT_EQ(heard(), "c ");
}

}  // namespace
}  // namespace model::events
