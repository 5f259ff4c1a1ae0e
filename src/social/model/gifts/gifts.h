#pragma once

#include <map>
#include <set>
#include <string>

#include "platform/core/context.h"
#include "social/model/gifts/gift_data.h"
#include "social/model/gifts/gift_limits.h"
#include "utils/collections/joined_array_list.h"
#include "utils/remote/remote_service_list.h"

namespace model::dataStorage {
class DataStorage;
class NtfRequestSave;
}  // namespace model::dataStorage
namespace model::variables {
class Variables;
}

namespace model::gifts {

class Gifts;

/// What the game server says about a gift that waits for the player.
class GiftInfo final : public IRemoteServiceItem {
public:
    GiftInfo(std::string id, GiftType* giftType, std::string senderNetwork, std::string senderID)
        : metaId(std::move(id)),
          type(giftType),
          network(std::move(senderNetwork)),
          friendID(std::move(senderID)) {}
    /// An element of a reply that makes no sense is an error.
    static Ref<GiftInfo> read(const Value& element);

    Value itemId() const override { return "remote:" + metaId; }

    /// Its id on the server.
    const std::string metaId;
    GiftType* const type;
    /// The friend who has sent it.
    const std::string network;
    const std::string friendID;
};
using IGiftInfo = GiftInfo;

/// A gift that waits for the player.
class Gift final : public virtual Object {
public:
    Gift(Inject in, Gifts& gifts, Ref<GiftInfo> info);

    const GiftInfo& info() const { return *info_; }
    /// His name and his picture may come later.
    Ref<friends::IFriend> sender() const {
        return friends_->getFriend(info_->network, info_->friendID);
    }
    const IData& data() const { return *data_; }

    /// Takes it. Fails at once when it is of no use now. What the player gets is his before the
    /// result comes.
    Ref<IAsyncResult> recieve();

private:
    const Later<friends::IFriends> friends_;
    Gifts* const gifts_;
    const Ref<GiftInfo> info_;
    /// Null for one that is of use at once.
    Ref<IData> data_;
};
using IGift = Gift;

/// A gift of the player that the server has taken.
struct ISendedGift final : public virtual Object {
    ISendedGift(Ref<friends::IFriend> to, GiftType* type) : person(std::move(to)), giftType(type) {}

    const Ref<friends::IFriend> person;
    GiftType* const giftType;
};
class NtfGiftSended final : public Notice<ISendedGift&> {};

/// A gift waits for the player to take it, or does so no longer.
class NtfGiftAdded final : public Notice<IGift&> {};
class NtfGiftRemoved final : public Notice<IGift&> {};

/// Opens the window of gifts.
class NtfRequestGiftsWindow final : public Notice<> {};

/// Asks for what waits for the player.
class GiftsRequest final : public Request, public IRemoteServiceRequest {
public:
    explicit GiftsRequest(int number) : moment(number) {}

    void addGift(const Ref<GiftInfo>& gift) { gifts_.push_back(gift); }
    /// Null when it isn't listed.
    const GiftInfo* find(const std::string& metaId) const;
    /// Takes a gift out that the player has got already: the list was written before that.
    void leaveOut(const std::string& metaId) {
        std::erase_if(gifts_, [&](const auto& each) { return each->metaId == metaId; });
    }
    std::vector<Ref<IRemoteServiceItem>> items() const override {
        return {gifts_.begin(), gifts_.end()};
    }

    /// When it was sent, in the order of all that the gifts have asked and heard.
    const int moment;
    /// The server has named all that there is.
    bool answered = false;

private:
    std::vector<Ref<GiftInfo>> gifts_;
};
using IGiftsRequest = GiftsRequest;
class NtfRequestGifts final : public Notice<IGiftsRequest&> {};

/// Sends gifts of one type to one friend.
class GiftsPipe final : public virtual Object {
public:
    GiftsPipe(Gifts& gifts, Ref<friends::IFriend> person, GiftType* type)
        : gifts_(&gifts), person_(std::move(person)), type_(type) {}

    /// The responder, which may be null, hears what the server has said.
    void give(const Ref<IResponder>& responder = nullptr) const;

private:
    const Ref<Gifts> gifts_;
    const Ref<friends::IFriend> person_;
    GiftType* const type_;
};
using IGiftsPipe = GiftsPipe;

/// What friends and the game server have sent to the player, and what he sends to friends. Gifts
/// that are of use at once are taken as they come; the others are listed. Tells of "count".
class Gifts final : public ObservableObject, public IRemoteServiceResponder {
public:
    explicit Gifts(Inject in);
    void init() override;

    /// Asks the server what there is.
    void update();
    /// True while it is being asked, or a gift is being taken.
    Ref<ITrigger> busy() const;

    /// Those that the player can take.
    ListOf<IGift> listView() const { return listed_; }
    int count() const { return listed_->length(); }

    Ref<IGiftsPipe> to(const Ref<friends::IFriend>& person, GiftType* type);
    Ref<IGiftLimits> getLimits(GiftType* type);

    const PropertyTable* properties() const override;

protected:
    void onDestroy() override;

private:
    friend class Gift;
    friend class GiftsPipe;
    class List;

    void onRemoteServiceItemAdded(RemoteServiceList&, IRemoteServiceItem&, Object& item) override;
    void onRemoteServiceItemRemoved(RemoteServiceList&, IRemoteServiceItem&, Object& item) override;

    /// Asks again for what the player should have got, if the answer was lost.
    void recover(GiftsRequest& listed);
    Ref<IAsyncResult> recieve(const std::string& metaId);
    void ask(const std::string& metaId, const Ref<ISuspended>& taking,
             const Ref<PromiseResult>& result);
    void apply(const std::string& metaId, const ValueRecord& result);
    void removeGift(const std::string& metaId);
    void sended(const Ref<friends::IFriend>& person, GiftType* type);

    /// What the player has asked for and not got yet, also in an earlier run.
    std::vector<std::string> asked() const;
    void setAsked(const std::vector<std::string>& metaIds);
    /// Takes a gift from those that are `asked` for: nobody waits for it any more.
    void strikeOut(const std::string& metaId);

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<service::IService> service_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<dataStorage::NtfRequestSave> save_;
    Ref<variables::Variables> variables_;
    Ref<NtfGiftAdded> added_;
    Ref<NtfGiftRemoved> removed_;
    Ref<NtfGiftSended> sended_;

    // Answers may overtake each other.
    int moment_ = 0;
    /// What is being asked for at the moment, each once.
    std::map<std::string, Ref<PromiseResult>> asking_;
    /// When the last try to get a gift ended without a clear answer.
    std::map<std::string, int> failed_;
    /// What this run has seen the end of. No list brings it back.
    std::set<std::string> settled_;
    const Ref<List> list_;
    Ref<FilteredListView> listed_;
    std::map<GiftType*, Ref<IGiftLimits>> limits_;
};
using IGifts = Gifts;

class GiftsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::gifts
