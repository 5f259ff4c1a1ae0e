#include "home/model/decor/decor_list.h"

#include "home/model/decor/user_decor.h"
#include "home/model/location/current_location.h"
#include "services/model/dataStorage/data_storage.h"
#include "utils/binding/value_handle.h"

namespace model::decor {

using dataStorage::UserDecorRecord;
using inventory::DecorInventoryItemAsset;
using location::LocationAsset;

DecorList::DecorList(Inject in)
    : injector_(in.injector()),
      logger_(in),
      storage_(in),
      items_(in),
      current_(in),
      added_(in),
      removed_(in),
      powerAdded_(in),
      powerRemoved_(in) {}

void DecorList::init() {
    hold(make<ValueHandle>(current_, "location",
                           [this](const Value& place) { show(place.object<LocationAsset>()); }));
}

void DecorList::onDestroy() {
    show(nullptr);
}

void DecorList::show(const LocationAsset* location) {
    for (const Ref<Decor>& each : ListOf<Decor>(own_).items()) each->destroy();
    own_->removeAll();
    if (!location) return;
    const auto isHere = [&](const UserDecorRecord& row) {
        return row.location_id == location->name();
    };
    for (const auto& row : storage_->proxy().select<UserDecorRecord>(isHere)) append(row);
}

Ref<Decor> DecorList::append(const Ref<UserDecorRecord>& row) {
    const std::string& name = row->decorClass;
    if (!items_->hasAsset(name)) {
        // A newer build may know it, on this device or another one.
        logger_->warn("Decor not exists {0}", {name});
        return nullptr;
    }
    const auto item = cast<DecorInventoryItemAsset>(items_->getInventoryAsset(name));
    if (!item) {
        logger_->warn("{0} is not decor", {name});
        return nullptr;
    }
    const auto decor = injector_.create<Decor>(
        item, row, Decor::OnRemove([this](Decor& removed) { remove(removed); }));
    own_->addItem(decor);
    return decor;
}

Ref<IDecor> DecorList::createDecor(const Ref<DecorInventoryItemAsset>& item,
                                   const std::function<void()>& arrived) {
    const auto row =
        storage_->proxy().insert<UserDecorRecord>(current_->location()->name(), item->name(), 0, 0);
    const Ref<Decor> decor = append(row);
    if (arrived) arrived();
    added_->call(*decor);
    powerAdded_->call(*decor);
    return decor;
}

void DecorList::remove(Decor& decor) {
    const Ref<Decor> removed(&decor);
    own_->removeItem(removed);
    powerRemoved_->call(*removed);
    removed_->call(*removed);
    const Ref<UserDecorRecord> row = removed->row();
    removed->destroy();
    storage_->proxy().remove(row);
}

std::vector<Ref<IDecor>> DecorList::decorList() {
    if (!all_) collectVirtual();
    std::vector<Ref<IDecor>> here = ListOf<IDecor>(all_).items();
    std::erase_if(here, [this](const Ref<IDecor>& each) { return !isHere(*each); });
    return here;
}

void DecorList::collectVirtual() {
    virtual_ = make<JoinedArrayList>();
    all_ = make<JoinedArrayList>(own_, virtual_);
    const auto request = make<DecorRequest>(*virtual_);
    injector_.get<NtfRequestDecor>()->call(*request);
    // What was there from the beginning is no news.
    virtual_->collectionChanged().add(this, [this](const CollectionChange& change) {
        for (const Value& each : change.items) {
            IDecor& decor = *each.object<IDecor>();
            if (!isHere(decor)) continue;
            if (change.kind == CollectionChange::Kind::Add) added_->call(decor);
            if (change.kind == CollectionChange::Kind::Remove) removed_->call(decor);
        }
    });
}

bool DecorList::isHere(const IDecor& decor) const {
    return decor.locationAsset() == current_->location();
}

}  // namespace model::decor
