#pragma once

#include <functional>

#include "home/model/decor/decor.h"
#include "utils/collections/joined_array_list.h"
#include "utils/collections/viewed_array_list.h"

namespace model::dataStorage {
class DataStorage;
struct UserDecorRecord;
}  // namespace model::dataStorage
namespace model::location {
class CurrentLocation;
class NtfLocationPowerSourceAdded;
class NtfLocationPowerSourceRemoved;
}  // namespace model::location

namespace model::decor {

class Decor;

/// Collects the decor that other modules put into the world: that of the story, the cauldron.
class DecorRequest final : public virtual Object {
public:
    explicit DecorRequest(JoinedArrayList& lists) : lists_(lists) {}

    /// Its `IDecor` may come and go. What comes to the current location is announced like any
    /// other.
    void register_(const Ref<IListView>& list) { lists_.addList(list); }

private:
    JoinedArrayList& lists_;
};
using IDecorRequest = DecorRequest;

/// Sent once, when the decor is first asked for.
class NtfRequestDecor final : public Notice<IDecorRequest&> {};

/// All that stands in the current location. The player's own decor are the rows of his table
/// `UserDecor`.
class DecorList final : public virtual Object {
public:
    explicit DecorList(Inject in);
    void init() override;

    /// In the order in which it came.
    std::vector<Ref<IDecor>> decorList();
    /// Puts a new piece into the current location, where the scene finds a place for it. `arrived`
    /// takes it from where it lay before; that happens before anybody is told, so whoever counts
    /// pieces finds it once.
    Ref<IDecor> createDecor(const Ref<inventory::DecorInventoryItemAsset>& item,
                            const std::function<void()>& arrived = {});

protected:
    void onDestroy() override;

private:
    void show(const location::LocationAsset* location);
    /// Null for a row that is no decor.
    Ref<Decor> append(const Ref<dataStorage::UserDecorRecord>& row);
    void remove(Decor& decor);
    void collectVirtual();
    bool isHere(const IDecor& decor) const;

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<dataStorage::DataStorage> storage_;
    Ref<inventory::InventoryItemAssetsList> items_;
    Ref<location::CurrentLocation> current_;
    Ref<NtfDecorAdded> added_;
    Ref<NtfDecorRemoved> removed_;
    Ref<location::NtfLocationPowerSourceAdded> powerAdded_;
    Ref<location::NtfLocationPowerSourceRemoved> powerRemoved_;

    const Ref<ViewedArrayList> own_ = make<ViewedArrayList>();
    /// These two are there once the decor has been asked for.
    Ref<JoinedArrayList> virtual_;
    Ref<JoinedArrayList> all_;
};
using IDecorList = DecorList;

}  // namespace model::decor
