#include "utils/request/request.h"

#include <gtest/gtest.h>

#include "utils/memory_logger.h"
#include "utils/remote/remote_service_list.h"

namespace utils {
namespace {

using Texts = std::vector<std::string>;

TEST(Request, CompletesWhenNobodyHoldsIt) {
    std::string log;
    const auto say = [&log](char name) { return [&log, name] { log += name; }; };
    Ref<Request> request = make<Request>();
    request->addCompleteHandler(nullptr, say('a'));
    EXPECT_EQ(log, "a");

    const auto first = request->suspend(nullptr), second = request->suspend(nullptr);
    request->addCompleteHandler(nullptr, say('b'));
    request = nullptr;  // those who hold it back keep it
    first->release();
    first->release();
    EXPECT_EQ(log, "a");
    second->release();
    EXPECT_EQ(log, "ab");

    const auto aborted = make<Request>();
    const auto hold = aborted->suspend(nullptr);
    aborted->addCompleteHandler(nullptr, say('c'));
    aborted->abort();
    aborted->abort();
    EXPECT_TRUE(aborted->isAborted());
    aborted->addCompleteHandler(nullptr, say('d'));
    hold->release();
    EXPECT_EQ(log, "abcd");
}

/// A gift that waits on the server.
struct Info final : IRemoteServiceItem {
    explicit Info(int number) : id(number) {}
    Value itemId() const override { return id; }
    const int id;
};

struct Gift final : virtual Object {
    explicit Gift(int number) : id(number) {}
    const int id;
};

struct GiftsRequest final : IRemoteServiceRequest, Request {
    std::vector<Ref<IRemoteServiceItem>> items() const override { return list; }
    std::vector<Ref<IRemoteServiceItem>> list;
};

class Gifts final : public RemoteServiceList {
public:
    using RemoteServiceList::RemoteServiceList;
    /// What the server has, or an answer that comes later.
    std::function<void(GiftsRequest&)> server;

protected:
    Ref<IRemoteServiceRequest> createRequest() override { return make<GiftsRequest>(); }
    void callRequest(const Ref<IRemoteServiceRequest>& request) override {
        server(dynamic_cast<GiftsRequest&>(*request));
    }
    Ref<Object> createItem(IRemoteServiceItem& description) override {
        return make<Gift>(description.itemId().toInt());
    }
};

struct Watcher final : IRemoteServiceResponder {
    void onRemoteServiceItemAdded(RemoteServiceList&, IRemoteServiceItem&, Object& item) override {
        log.push_back("+" + std::to_string(dynamic_cast<Gift&>(item).id));
    }
    void onRemoteServiceItemRemoved(RemoteServiceList&, IRemoteServiceItem& description,
                                    Object&) override {
        log.push_back("-" + description.itemId().toText());
    }
    Texts log;
};

class RemoteServiceListTest : public testing::Test {
protected:
    void SetUp() override { gifts_->addResponder(watcher_.get()); }

    static void put(GiftsRequest& request, const std::vector<int>& ids) {
        for (const int each : ids) request.list.push_back(make<Info>(each));
    }
    void updateWith(const std::vector<int>& ids) {
        gifts_->server = [ids](GiftsRequest& request) { put(request, ids); };
        gifts_->update();
    }

    const Ref<MemoryLogger> logger_ = make<MemoryLogger>();
    const Ref<Gifts> gifts_ = make<Gifts>(logger_);
    const Ref<Watcher> watcher_ = make<Watcher>();
};

TEST_F(RemoteServiceListTest, FollowsTheServerAndKeepsWhatStays) {
    updateWith({1, 2, 3});
    const Value second = gifts_->listView()->getItemAt(1);
    watcher_->log.clear();
    updateWith({2, 3, 4, 4});
    EXPECT_EQ(watcher_->log, (Texts{"-1", "+4"}));
    EXPECT_EQ(logger_->lines, Texts{"Duplicate key 4"});
    EXPECT_EQ(gifts_->listView()->getItemAt(0), second);
    EXPECT_EQ(gifts_->length(), 3);
    EXPECT_EQ(gifts_->serviceItemsList().size(), 3u);
    EXPECT_TRUE(gifts_->hasItem(*make<Info>(4)));
}

TEST_F(RemoteServiceListTest, IsBusyUntilAllUpdatesAreThere) {
    std::vector<std::pair<GiftsRequest*, Ref<ISuspended>>> open;
    gifts_->server = [&](GiftsRequest& request) {
        open.emplace_back(&request, request.suspend(nullptr));
    };
    gifts_->update();
    gifts_->update();
    put(*open[1].first, {1});
    open[1].second->release();
    EXPECT_TRUE(gifts_->busy()->triggerValue());
    EXPECT_EQ(gifts_->length(), 1);
    open[0].second->release();
    EXPECT_FALSE(gifts_->busy()->triggerValue());
    EXPECT_EQ(gifts_->length(), 0);

    gifts_->server = [](GiftsRequest&) { throw Error("no server"); };
    EXPECT_THROW(gifts_->update(), Error);
    EXPECT_FALSE(gifts_->busy()->triggerValue());
}

TEST_F(RemoteServiceListTest, RefusesWhatIsThereAndWhatIsNot) {
    const auto info = make<Info>(5);
    gifts_->addItem(info);
    const auto errorOf = [](const auto& work) {
        try {
            work();
            return std::string();
        } catch (const RemoteServiceError& error) {
            return error.message();
        }
    };
    EXPECT_EQ(errorOf([&] { gifts_->addItem(make<Info>(5)); }),
              "Дублирование элемента 5 в списке [object Gifts]");
    gifts_->removeItem(make<Info>(5));
    EXPECT_EQ(errorOf([&] { gifts_->removeItem(info); }),
              "Не удалось удалить элемент 5 из списка [object Gifts]");
    gifts_->removeResponder(watcher_.get());
    gifts_->addItem(info);
    EXPECT_EQ(watcher_->log, (Texts{"+5", "-5"}));
}

TEST(UrlVariables, ComeFromProperties) {
    const Value object = Value::makeRecord({{"limit", 10}, {"all", false}, {"after", nullptr}});
    EXPECT_EQ(getURLVariablesFromObject(object),
              (UrlVariables{{"limit", "10"}, {"all", "false"}, {"after", "null"}}));
    EXPECT_EQ(getURLVariablesFromObject(make<Trigger>(true)),
              (UrlVariables{{"triggerValue", "true"}}));
}

}  // namespace
}  // namespace utils
