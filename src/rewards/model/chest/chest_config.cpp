/*
 * Wires up the chest that takes decor out of the home, and holds the commands that answer its
 * notices. A decor goes into the first empty slot; if there is none, another notice leads to the
 * offer of one more slot, and a successful purchase ends in the same putAway as the direct route.
 * Moves in both directions run inside a storage transaction. The commands share one IChest, whose
 * canGrow decides both whether a slot is offered and whether a request to buy one is refused.
 */
#include <algorithm>

#include "data/ui.h"
#include "datafiles/model/script/script_command.h"
#include "home/model/decor/decor_list.h"
#include "player/model/inventory/inventory.h"
#include "player/model/inventoryExchange/inventory_exchange.h"
#include "player/model/profile/property_scale.h"
#include "rewards/model/chest/chest.h"
#include "rewards/model/offers/offers.h"
#include "screens/model/display/error_message.h"
#include "services/model/dataStorage/data_storage.h"
#include "services/model/profile/profile_services.h"
#include "shop/model/store/store.h"
#include "shop/view/store/confirm_windows.h"

namespace model::chest {
namespace {

using dataStorage::IDataStorage;
using inventory::DecorInventoryItemAsset;
using inventory::InventoryCategory;

/// The slot and the home change as one step: a game that ends in between neither loses the decor
/// nor has it twice.
class SavedTogether {
public:
    SavedTogether(IDataStorage& storage, Object* owner)
        : changes_(storage.beginTransaction(owner)) {}
    // The transaction ends with the scope, on early returns and exceptions too. An exception that
    // left a destructor would end the program, so the release runs inside a guard.
    ~SavedTogether() {
        uncaught::guard([this] { changes_->release(); });
    }
    // Each copy would release the same transaction once more.
    SavedTogether(const SavedTogether&) = delete;
    SavedTogether& operator=(const SavedTogether&) = delete;

private:
    const Ref<ISuspended> changes_;
};

/// From the home into a slot.
void putAway(decor::IDecor& decor, IChestSlot& slot, IDataStorage& storage) {
    // Must come before both changes, as it covers what happens from here to the end of the
    // function. The asset is read from the decor before remove runs.
    const SavedTogether step(storage, &slot);
    slot.put(decor.inventoryItemAsset());
    decor.remove();
}

class PutDecorIntoChest final : public Command {
public:
    explicit PutDecorIntoChest(Inject in)
        : decor_(in), chest_(in), storage_(in), stored_(in), full_(in) {}

    void execute() override {
        // Kept in a local because the category is still needed after putAway has removed the
        // decor.
        const auto item = decor_->inventoryItemAsset();
        if (!item) return;
        const auto slot = chest_->firstEmptySlot();
        // Without an empty slot nothing is moved; the notice starts ShowChestFullWindow, which
        // takes over with the same decor.
        if (!slot) return full_->call(*decor_);
        putAway(*decor_, *slot, *storage_);
        // Premium pieces are put away like the others, but without the success notice.
        if (item->category() != InventoryCategory::PREMIUM) stored_->call(*decor_);
    }

private:
    Ref<decor::IDecor> decor_;
    Ref<IChest> chest_;
    Ref<IDataStorage> storage_;
    Ref<NtfDecorPlacedIntoChestSuccessfully> stored_;
    Ref<NtfDecorPlacedIntoFullChest> full_;
};

/// Offers one more slot, and puts the decor into it. A chest that can't grow says that it is full.
class ShowChestFullWindow final : public Command {
public:
    explicit ShowChestFullWindow(Inject in)
        : decor_(in),
          chest_(in),
          store_(in),
          exchange_(in),
          storage_(in),
          home_(in),
          messages_(in),
          texts_(in) {}

    void execute() override {
        // Both must hold before the player is asked to pay: the store has a chest offer, and the
        // chest can still take a slot.
        const auto slot = store_->firstItemOf(data::Offers::chest);
        if (!slot || !chest_->canGrow()) {
            messages_->request(data::Ui::error_chest_full_message(*texts_), true);
            return;
        }
        // The answer may come after execute has returned, so the handler holds a Ref that keeps
        // this command and its decor alive. If the purchase fails, the decor stays where it is.
        slot->buy(*exchange_, 1)
            ->handle(nullptr, [self = Ref(this)](inventoryExchange::IPurchaseResult& result) {
                if (result.success()) self->store();
            });
    }

private:
    void store() {
        // While the player was asked, the slot may have been filled, or the piece put elsewhere.
        const auto slot = chest_->firstEmptySlot();
        const auto standing = home_->decorList();
        // putAway checks neither condition itself: a piece that already lies in another slot would
        // be stored a second time.
        if (slot && std::ranges::find(standing, decor_) != standing.end()) {
            putAway(*decor_, *slot, *storage_);
        }
    }

    Ref<decor::IDecor> decor_;
    Ref<IChest> chest_;
    Ref<store::IStore> store_;
    Ref<inventoryExchange::IInventoryExchange> exchange_;
    Ref<IDataStorage> storage_;
    Ref<decor::IDecorList> home_;
    Ref<display::IErrorMessage> messages_;
    Ref<text::ITextStorage> texts_;
};

/// Puts what lies in a slot back into the home.
class ExtractDecorFromSlot final : public Command {
public:
    explicit ExtractDecorFromSlot(Inject in) : slot_(in), home_(in), storage_(in) {}

    void execute() override {
        // A slot without a decor asset has nothing to put back, so the command ends before it
        // opens a transaction.
        const auto item = cast<DecorInventoryItemAsset>(slot_->itemClass());
        if (!item) return;
        const SavedTogether step(*storage_, this);
        // The slot keeps its item until createDecor runs the callback. The transaction is opened
        // first, so that the new decor and a slot emptied during the call are saved as one.
        home_->createDecor(item, [this] { slot_->put(nullptr); });
    }

private:
    Ref<IChestSlot> slot_;
    Ref<decor::IDecorList> home_;
    Ref<IDataStorage> storage_;
};

/// Nobody pays for a slot that the chest can't have.
class RefuseSlotBeyondLimit final : public Command {
public:
    explicit RefuseSlotBeyondLimit(Inject in) : request_(in), chest_(in), store_(in) {}

    void execute() override {
        const auto slot = store_->firstItemOf(data::Offers::chest);
        // Other purchases, and slots for a chest that can still grow, pass through untouched. The
        // request is answered here only when it is for the very asset that the store offers as a
        // chest slot.
        if (slot && slot->asset() == request_->inventoryItem() && !chest_->canGrow()) {
            request_->dispatchResult(inventoryExchange::PurchaseResult::NOT_FOR_SALE);
        }
    }

private:
    Ref<inventoryExchange::IInventoryItemBuyRequest> request_;
    Ref<IChest> chest_;
    Ref<store::IStore> store_;
};

/// "appendChestSlot"
class AppendChestSlotCommand final : public script::IScriptCommand {
public:
    explicit AppendChestSlotCommand(Inject in) : size_(in.named("chest_size")) {}
    // Adds one to the stored size, so 3 becomes 4. No limit is tested here; the purchase commands
    // ask canGrow beforehand.
    void execute() override { size_->setValue(size_->value() + 1); }

private:
    Ref<profile::IProfilePropertyScale> size_;
};

// Makes the slot command known under its script name when scripts are requested.
class RequestChestScript final : public Command {
public:
    explicit RequestChestScript(Inject in) : scripts_(in) {}
    void execute() override { scripts_->map<AppendChestSlotCommand>("appendChestSlot"); }

private:
    Ref<script::IScriptCommandRequest> scripts_;
};

// Enters the chest among the profile services when those are requested.
class InitChest final : public Command {
public:
    explicit InitChest(Inject in) : services_(in) {}
    void execute() override { services_->map<IChest>(); }

private:
    Ref<profile::IProfileServicesRequest> services_;
};

}  // namespace

void ChestConfig::configure() {
    map<NtfChestSlotAdded>().toSingleton();
    map<NtfChestSlotRemoved>().toSingleton();
    map<NtfDecorPlacedIntoChestSuccessfully>().toSingleton();
    // One instance for all commands: a slot filled by one of them has to be seen as filled by the
    // next.
    map<IChest>().toSingleton();

    command<script::NtfReqeustScripts, RequestChestScript>();
    command<profile::NtfRequestProfileServices, InitChest>();
    // These two bindings form a chain: PutDecorIntoChest sends the second notice itself when it
    // finds no empty slot.
    command<NtfDecorPlacedIntoChest, PutDecorIntoChest>();
    command<NtfDecorPlacedIntoFullChest, ShowChestFullWindow>();
    command<NtfChestSlotExtractClicked, ExtractDecorFromSlot>();
    command<NtfChestSlotSellClicked, view::store::ShowSellChestItemConfirmWindow>();
    command<inventoryExchange::NtfInventoryItemBuyRequest, RefuseSlotBeyondLimit>();
}

}  // namespace model::chest
