#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/core/encoding/url.h"
#include "platform/core/logger.h"
#include "utils/collections/viewed_array_list.h"
#include "utils/request/request.h"

namespace utils {

class RemoteServiceList;

/// What the server says about one item.
class IRemoteServiceItem : public virtual Object {
public:
    virtual Value itemId() const = 0;
};

/// Asks for all items that there are.
class IRemoteServiceRequest : public virtual IRequest {
public:
    virtual std::vector<Ref<IRemoteServiceItem>> items() const = 0;
};

/// Hears of items that came or went. `item` is the object that the list made for the description.
class IRemoteServiceResponder : public virtual Object {
public:
    virtual void onRemoteServiceItemAdded(RemoteServiceList& list, IRemoteServiceItem& description,
                                          Object& item) = 0;
    virtual void onRemoteServiceItemRemoved(RemoteServiceList& list,
                                            IRemoteServiceItem& description, Object& item) = 0;
};

class RemoteServiceError final : public Error {
public:
    explicit RemoteServiceError(const std::string& message = {}, int id = 0) : Error(message, id) {}
};

/// Objects for what the server lists, such as the gifts that wait for the player. Each update asks
/// anew, removes what is gone and adds what is new; what is still there stays as it is.
class RemoteServiceList : public ISuspended {
public:
    explicit RemoteServiceList(Ref<ILogger> logger) : logger_(std::move(logger)) {}

    void update();
    /// True while an update is on its way or an item works.
    Ref<ITrigger> busy() const { return busy_; }

    int length() const { return list_->length(); }
    Ref<IListView> listView() const { return list_; }
    std::vector<Ref<IRemoteServiceItem>> serviceItemsList() const;

    /// What is there can't be added, and what isn't can't be removed: both are errors.
    Ref<Object> addItem(const Ref<IRemoteServiceItem>& description);
    Ref<Object> removeItem(const Ref<IRemoteServiceItem>& description);
    bool hasItem(const IRemoteServiceItem& description) const;

    /// Responders aren't kept.
    void addResponder(IRemoteServiceResponder* responder) { responders_.push_back(responder); }
    void removeResponder(IRemoteServiceResponder* responder);

    /// Ends the list; updates that are on their way come to nothing.
    void release() override { destroy(); }

protected:
    virtual Ref<IRemoteServiceRequest> createRequest() = 0;
    /// Sends the request to whoever answers it.
    virtual void callRequest(const Ref<IRemoteServiceRequest>& request) = 0;
    virtual Ref<Object> createItem(IRemoteServiceItem& description) = 0;
    virtual void onBeforeAdded(Object& /*item*/, IRemoteServiceItem& /*description*/) {}
    virtual void onAfterRemove(Object& /*item*/, IRemoteServiceItem& /*description*/) {}

    /// For items that work: the list is busy meanwhile.
    Ref<ISuspendable> busySuspender() const { return busy_; }

private:
    struct Entry {
        Value key;
        Ref<IRemoteServiceItem> description;
        Ref<Object> item;
    };
    using Call = void (IRemoteServiceResponder::*)(RemoteServiceList&, IRemoteServiceItem&,
                                                   Object&);

    void apply(const std::vector<Ref<IRemoteServiceItem>>& items);
    const Entry* find(const Value& key) const;
    void tell(Call call, IRemoteServiceItem& description, Object& item);

    Ref<ILogger> logger_;
    Ref<ViewedArrayList> list_ = make<ViewedArrayList>();
    std::vector<Entry> entries_;
    std::vector<Weak<IRemoteServiceResponder>> responders_;
    Ref<SuspendedTrigger> busy_ = make<SuspendedTrigger>(true);
};

/// The properties of an object as the variables of a query.
UrlVariables getURLVariablesFromObject(const Value& object);

}  // namespace utils
