#include "shop/model/store/store.h"
#include "shop/view/store/confirm_windows.h"
#include "shop/view/store/store_view.h"

namespace model::store {

void StoreConfig::configure() {
    map<NtfItemBuyLockedFailed>().toSingleton();
}

}  // namespace model::store
