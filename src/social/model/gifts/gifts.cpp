/*
 * Fetches the gifts that wait on the game server, takes them for the player and sends new ones to
 * friends. List turns an update into a GiftsRequest, which RequestGift fills from the reply; its
 * entries become Gift objects, and those of an autoused type are taken on arrival. Taking keeps a
 * fixed order: note the id, save, ask the server, then pay and strike out the note in one
 * transaction. After a list request, recover() goes through the notes that are left and decides
 * which gifts to ask for again. One counter numbers both list requests and failed tries, so that
 * their order can be compared.
 */
#include "social/model/gifts/gifts.h"

#include <algorithm>

#include "platform/core/encoding/json.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/dataStorage/save_request.h"
#include "services/model/variables/variables.h"
#include "social/view/gifts/gifts_window.h"
#include "utils/async/async_results.h"
#include "utils/errors.h"
#include "utils/functional/converters.h"
#include "utils/text/format.h"
#include "utils/workflow/finally.h"

namespace model::gifts {
namespace {

constexpr const char* VARIABLES = "gifts";

/// The elements of a reply's list that make sense, one by one.
template <class Take>
void forEachGift(const ValueRecord& result, ILogger& logger, Take take) {
    const Value list = result.get("list");
    if (!list.list()) return logger.warn("The list of gifts is missing");
    for (const Value& each : list.list()->items) {
        // The try spans take as well, so an element that can't be read or used is logged and
        // skipped while the rest still go through.
        try {
            const auto gift = GiftInfo::read(each);
            take(gift, *each.record());
        } catch (const std::exception& error) {
            logger.warn("A gift is left out: {0}", {error.what()});
        }
    }
}

/// Asks the server for what waits for the player.
class RequestGift final : public Command {
public:
    explicit RequestGift(Inject in) : request_(in), service_(in), logger_(in) {}

    void execute() override {
        // Holds the request open until the reply has been worked through. The release comes on
        // each way out, and after take() has set "answered", which recover() relies on.
        const Ref<ISuspended> asking = request_->suspend(this);
        make<service::ServiceAsyncResult>(service_->resource("gifts")->get())
            ->handle(nullptr, [self = Ref(this), asking](const Value& error, const Value& reply) {
                const Finally done([&] { asking->release(); });
                const ValueRecord* result = service::resultOf(reply);
                if (!error.isNone() || !result) return self->logger_->warn("Error");
                self->take(*result);
            });
    }

private:
    void take(const ValueRecord& result) {
        int count = 0;
        forEachGift(result, *logger_, [&](const Ref<GiftInfo>& gift, const ValueRecord&) {
            request_->addGift(gift);
            ++count;
        });
        // Stays false after an error, and recover() then leaves the notes as they are: a failed
        // list says nothing about which gifts still wait.
        request_->answered = true;
        logger_->info("Update: {0}", {count});
    }

    Ref<IGiftsRequest> request_;
    Ref<service::IService> service_;
    Ref<ILogger> logger_;
};

class LoadGiftsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

private:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<GiftTypeAssetsList>(assets().xmlDataFile("gifts.xml"));
        appendTextLibrary("text/%s/gifts.xml");
    }
};

}  // namespace

const GiftInfo* GiftsRequest::find(const std::string& metaId) const {
    const auto found = std::ranges::find(gifts_, metaId, &GiftInfo::metaId);
    return found == gifts_.end() ? nullptr : found->get();
}

// ---- One gift.

Ref<GiftInfo> GiftInfo::read(const Value& element) {
    const ValueRecord* gift = element.record();
    if (!gift) throw NoMatchError("It is no record");
    const std::string id = gift->get("meta_id").toText();
    const std::string kindOfSender = gift->get("source_type").toText();
    // The sender is JSON packed into a text field: {"key":"net","name":"42"} gives the network
    // "net" and the friendID "42".
    const Value sender = parseJson(gift->get("source").toText());
    if (gift->get("meta_id").isNone() || kindOfSender != "friend" || !sender.record()) {
        throw NoMatchError(format("It has no id or no sender: %s", id));
    }
    return make<GiftInfo>(id, GiftType::parse(gift->get("type").toText()),
                          sender.record()->get("key").toText(),
                          sender.record()->get("name").toText());
}

Gift::Gift(Inject in, Gifts& gifts, Ref<GiftInfo> info)
    : friends_(in), gifts_(&gifts), info_(std::move(info)) {
    // An autoused gift gets no data, so data() must not be called on it, and recieve() skips the
    // check of canExecute().
    if (!info_->type->autoused) data_ = createGiftData(in.injector(), *info_->type);
}

Ref<IAsyncResult> Gift::recieve() {
    if (data_ && !data_->canExecute()) return make<FaultedAsyncResult>("Execute error");
    return gifts_->recieve(info_->metaId);
}

// ---- All gifts.

class Gifts::List final : public RemoteServiceList {
public:
    List(Inject in, Gifts& gifts)
        : RemoteServiceList(in), injector_(in.injector()), request_(in), gifts_(gifts) {}

    using RemoteServiceList::busySuspender;

private:
    Ref<IRemoteServiceRequest> createRequest() override {
        // Draws on the counter that ask() also raises when a try fails, so that recover() can tell
        // whether a list was asked for before or after a failure.
        return make<GiftsRequest>(++gifts_.moment_);
    }
    void callRequest(const Ref<IRemoteServiceRequest>& request) override {
        auto& gifts = dynamic_cast<GiftsRequest&>(*request);
        request_->call(gifts);
        gifts.addCompleteHandler(this, [this, &gifts] { gifts_.recover(gifts); });
    }
    Ref<Object> createItem(IRemoteServiceItem& info) override {
        return injector_.create<Gift>(gifts_, Ref(&dynamic_cast<GiftInfo&>(info)));
    }

    Injector& injector_;
    Ref<NtfRequestGifts> request_;
    Gifts& gifts_;
};

Gifts::Gifts(Inject in)
    : injector_(in.injector()),
      logger_(in),
      service_(in),
      storage_(in),
      save_(in),
      variables_(in.named(VARIABLES)),
      added_(in),
      removed_(in),
      sended_(in),
      list_(in.injector().create<List>(*this)) {}

void Gifts::init() {
    // The view has to exist before the responder is set and the update starts, because count()
    // reads it when a gift is added.
    listed_ = make<FilteredListView>(list_->listView(),
                                     [](const Gift& gift) { return !gift.info().type->autoused; });
    list_->addResponder(this);
    update();
}

void Gifts::onDestroy() {
    list_->release();
}

void Gifts::update() {
    list_->update();
}

Ref<ITrigger> Gifts::busy() const {
    return list_->busy();
}

void Gifts::onRemoteServiceItemAdded(RemoteServiceList&, IRemoteServiceItem&, Object& item) {
    auto& gift = dynamic_cast<Gift&>(item);
    if (gift.info().type->autoused) {
        // Nobody looks at the result. If the try ends without a clear answer, the note stays and
        // recover() asks again after a later list.
        gift.recieve();
        return;
    }
    notify("count", count());
    added_->call(gift);
}

void Gifts::onRemoteServiceItemRemoved(RemoteServiceList&, IRemoteServiceItem&, Object& item) {
    auto& gift = dynamic_cast<Gift&>(item);
    if (gift.info().type->autoused) return;
    notify("count", count());
    removed_->call(gift);
}

// ---- Taking one. The server hands it out; the game notes on the disk before that it has asked for
// it, and pays it in the same step in which it strikes out the note. So whenever an answer is lost
// or the game ends, the player gets it once.

void Gifts::recover(GiftsRequest& listed) {
    for (const std::string& each : settled_) listed.leaveOut(each);
    if (!listed.answered) return;
    for (const std::string& each : asked()) {
        if (asking_.contains(each)) continue;
        // The server may have handed the gift out after it wrote the list.
        const auto failed = failed_.find(each);
        // With a list sent as 4 and a try that failed as 5, 4 < 5 makes the list too old to prove
        // that the gift still waits. A list sent as 6 that names the gift does prove it.
        const bool outOfDate = failed != failed_.end() && listed.moment < failed->second;
        const GiftInfo* waits = listed.find(each);
        // Here the server still has the gift and the player can tap it again, so the note goes. A
        // gift that isn't listed may have been handed out with its answer lost, and an autoused
        // one needs no tap, so both are asked for once more.
        if (waits && !waits->type->autoused && !outOfDate) {
            strikeOut(each);
        } else {
            recieve(each);
        }
    }
}

Ref<IAsyncResult> Gifts::recieve(const std::string& metaId) {
    // A second call for the same gift shares the promise of the first, so one gift never has two
    // queries under way.
    if (const auto asking = asking_.find(metaId); asking != asking_.end()) return asking->second;
    std::vector<std::string> open = asked();
    if (std::ranges::find(open, metaId) == open.end()) {
        open.push_back(metaId);
        setAsked(open);
    }
    const auto result = make<PromiseResult>();
    asking_[metaId] = result;
    const Ref<ISuspended> taking = list_->busySuspender()->suspend(this);
    // The query goes out only once the save has succeeded: if the game ended between the server's
    // yes and the payment, the note on the disk would be all that is left to ask again with.
    save_->thenDo(
        this, [this, metaId, taking, result] { ask(metaId, taking, result); },
        [this, metaId, taking, result] {
            // It stays on the list, for the next update or the player's next tap.
            const Finally done([&] { taking->release(); });
            asking_.erase(metaId);
            result->error("The disk refuses the note");
        });
    return result;
}

void Gifts::ask(const std::string& metaId, const Ref<ISuspended>& taking,
                const Ref<PromiseResult>& result) {
    const auto query = service_->resource("gifts/receive")->get()->param("gifts", metaId);
    make<service::ServiceAsyncResult>(query)->handle(
        this, [this, metaId, taking, result](const Value& error, const Value& reply) {
            const Finally done([&] { taking->release(); });
            asking_.erase(metaId);
            // Only a plain yes or no settles the request. After anything else the gift may be on
            // its way, and is asked for again.
            const ValueRecord* given = service::resultOf(reply);
            const bool refused = reply.record() && reply.record()->hasProperty("error");
            if (!error.isNone() || !given || !given->get("list").list()) {
                // A reply that came through with an "error" property strikes out the note. A
                // failed call, or a reply with neither list nor error, leaves it in place and gets
                // a number, which recover() compares with that of the list.
                if (error.isNone() && refused) {
                    strikeOut(metaId);
                } else {
                    failed_[metaId] = ++moment_;
                }
                return result->error(error.isNone() ? "error" : error);
            }
            apply(metaId, *given);
            removeGift(metaId);
            result->complete(reply);
        });
}

void Gifts::apply(const std::string& metaId, const ValueRecord& result) {
    // Keeps the strike-out and the payments in one step. If the first were saved alone, the gift
    // would be lost; if the second were, the note would cause another query for a gift already
    // paid.
    const Ref<ISuspended> saving = storage_->beginTransaction(this);
    const Finally done([&] { saving->release(); });
    strikeOut(metaId);
    settled_.insert(metaId);
    forEachGift(result, *logger_, [this](const Ref<GiftInfo>& gift, const ValueRecord& element) {
        createGiftData(injector_, *gift->type, element.get("data"))->execute();
    });
}

void Gifts::strikeOut(const std::string& metaId) {
    std::vector<std::string> open = asked();
    std::erase(open, metaId);
    setAsked(open);
}

void Gifts::removeGift(const std::string& metaId) {
    for (const Ref<IRemoteServiceItem>& each : list_->serviceItemsList()) {
        if (dynamic_cast<GiftInfo&>(*each).metaId == metaId) list_->removeItem(each);
    }
    update();
}

std::vector<std::string> Gifts::asked() const {
    // The ids are kept as one text, "a,b" for a and b, so an id must not contain a comma. Empty
    // pieces are dropped.
    std::vector<std::string> metaIds = split(variables_->readStringDef("asked", ""), ",", SIZE_MAX);
    std::erase(metaIds, "");
    return metaIds;
}

void Gifts::setAsked(const std::vector<std::string>& metaIds) {
    std::string text;
    for (const std::string& each : metaIds) text += (text.empty() ? "" : ",") + each;
    variables_->write("asked", text.empty() ? Value() : text);
}

// ---- Sending.

Ref<IGiftsPipe> Gifts::to(const Ref<friends::IFriend>& person, GiftType* type) {
    return make<GiftsPipe>(*this, person, type);
}

void GiftsPipe::give(const Ref<IResponder>& responder) const {
    // The captures hold what the answer needs, as the pipe may be gone by then. Only a reply with
    // a true "success" counts as sent, but the responder gets the reply either way.
    const auto answer = [gifts = gifts_, person = person_, type = type_, responder](
                            const Value& status, const Value& reply) {
        const ValueRecord* result = service::resultOf(reply);
        if (result && result->get("success").toBool()) gifts->sended(person, type);
        if (responder) responder->result(status, reply);
    };
    const auto fail = [responder](const Value& status, const Value& reply) {
        if (responder) responder->fault(status, reply);
    };
    gifts_->service_->resource("gifts/send")
        ->get()
        ->param("type", type_->name())
        ->param("friend_key", person_->socialNetworkKey())
        ->param("friend_name", person_->socialNetworkID())
        ->send(make<Responder>(answer, fail));
}

void Gifts::sended(const Ref<friends::IFriend>& person, GiftType* type) {
    // Uses find() because [] would leave a null entry for a type whose limits nobody has asked
    // for.
    if (const auto limits = limits_.find(type); limits != limits_.end()) limits->second->update();
    sended_->call(*make<ISendedGift>(person, type));
}

Ref<IGiftLimits> Gifts::getLimits(GiftType* type) {
    // A reference into the map: the first call fills the entry and later ones share it, so
    // sended() updates the very limits that callers hold.
    Ref<IGiftLimits>& limits = limits_[type];
    if (!limits) limits = make<GiftLimits>(service_, type);
    return limits;
}

const PropertyTable* Gifts::properties() const {
    static const PropertyTable table = PropertyTable().add<&Gifts::count>("count");
    return &table;
}

void GiftsConfig::configure() {
    injector().ensure<NtfGiftAdded>();
    injector().ensure<NtfGiftRemoved>();
    injector().ensure<NtfGiftSended>();
    injector().ensure<dataStorage::NtfRequestSave>();
    command<NtfRequestStaticData, LoadGiftsStaticData>();
    command<NtfRequestGifts, RequestGift, service::IsServiceConnected>();
    command<NtfRequestGiftsWindow, view::gifts::ShowGiftsWindow>();
    map<IGifts>().toSingleton();
    mediator<view::gifts::GiftsOfferView, view::gifts::GiftsOfferMediator>();
    mediator<view::gifts::GiftItemView, view::gifts::GiftItemMediator>();
    // Gifts has its variables injected under this same name.
    variables::VariablesProvider::mapToInjector(injector(), VARIABLES);
}

}  // namespace model::gifts
