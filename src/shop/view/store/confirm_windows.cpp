/*
 * Builds the windows that ask before something is bought from the store or sold from a chest slot.
 * Both show the item, its price and, for decor, its power, which showPower() fills in for either
 * clip. For a sale the item and its reduced price are fixed when the question is created; only a
 * SUCCESS result, with the same item still in the slot, empties the slot and pays the coins.
 */
#include "shop/view/store/confirm_windows.h"

#include "data/dialogs.h"
#include "datafiles/model/text/text_storage.h"
#include "player/model/inventory/inventory_contexts.h"
#include "player/model/profile/profile.h"
#include "screens/model/diary/dialog.h"
#include "screens/view/profile/profile_progress_view.h"
#include "services/model/dataStorage/data_storage.h"
#include "utils/text/format.h"
#include "utils/workflow/finally.h"

namespace view::store {

using model::inventory::DecorInventoryItemAsset;
using model::inventory::InventoryItemAsset;
using model::inventoryExchange::Purchase;

namespace {

// Both windows return this set from windowFlags(); it names the profile progress view by its
// class.
Ref<ISet> withPurse() {
    return make<Set>(classOf<IProfileProgressView>());
}

/// The line that says what power decor has; a tap has that explained. Other things have none. Both
/// windows call its parts the same.
template <class Layout>
bool showPower(Layout& clip, const Ref<InventoryItemAsset>& item, Injector& injector,
               Object* owner) {
    // The cast gives null for anything but decor; the line is then hidden and no listener is
    // added. A power of 15 reads "+15".
    const auto decor = cast<DecorInventoryItemAsset>(item);
    clip.infoTextButton()->setVisible(decor != nullptr);
    if (!decor) return false;
    clip.energy_text()->setText("+" + Value(decor->power()).toText());
    clip.infoTextButton()->clicked.add(owner, [&injector] {
        injector.get<model::diary::IDialogs>()
            ->dialog(data::Dialogs::Item_power_hint, true)
            ->onScreen("home")
            ->show();
    });
    return true;
}

}  // namespace

// ---- Buying.

BuyConfirmWindowView::BuyConfirmWindowView(Injector& injector,
                                           const Ref<ui::window_store_confirm>& clip,
                                           Purchase purchase)
    : ConfirmWindowView(clip, {WindowResult::SUCCESS, WindowResult::CLOSE}),
      injector_(injector),
      clip_(clip),
      purchase_(std::move(purchase)),
      flags_(withPurse()) {}

// The title is a shared text with places for the item and quantity, so their values are handed
// over before the text is set. The price on the button is for the whole amount: 3 pieces at 50 ask
// for 150.
void BuyConfirmWindowView::init() {
    ConfirmWindowView::init();
    const auto& item = purchase_.item->asset();
    const auto texts = injector_.get<model::text::ITextStorage>();
    const auto words = make<ValueRecord>();
    words->set("item", item->title());
    words->set("quantity", purchase_.amount);
    clip_->title()->setTextEnv(words);
    clip_->title()->setLocalizableText(texts->getText("text", {"label", "quantity"}));
    clip_->product_icon()->setSource(item->imageSource());
    clip_->button_confirm()->setPrice(
        make<model::price::MultiplePrice>(item->price(), purchase_.amount));
    clip_->additionaCoinsContainer()->setVisible(false);
    // The result also picks the description: decor gets a fixed note about buying decor, and other
    // things get the text that came with the purchase.
    const bool isDecor = showPower(*clip_, item, injector_, this);
    clip_->description()->setLocalizableText(
        isDecor ? texts->getText("text", {"buy_decor_note", "description"})
                : purchase_.description);
}

Ref<IWindow> ShowInventoryItemBuyConfirmWindow::createWindow(const Ref<ClipBinding>&,
                                                             AssetsGroup&) {
    return make<BuyConfirmWindowView>(injector(), ui::window_store_confirm::create(injector()),
                                      purchase());
}

// ---- Selling.

SellChestItemConfirmWindowView::SellChestItemConfirmWindowView(
    Injector& injector, const Ref<ui::window_sell_confirm>& clip, Ref<InventoryItemAsset> item,
    const Ref<model::price::IPrice>& price)
    : ConfirmWindowView(clip, {WindowResult::SUCCESS, WindowResult::CLOSE}),
      injector_(injector),
      clip_(clip),
      item_(std::move(item)),
      price_(price),
      flags_(withPurse()) {}

void SellChestItemConfirmWindowView::init() {
    ConfirmWindowView::init();
    clip_->title()->setLocalizableText(item_->title());
    clip_->product_icon()->setSource(item_->imageSource());
    clip_->price()->setText(std::to_string(price_->amount()));
    // The icon clip holds one child for each currency, chosen by name, so a currency's name has to
    // match a child there.
    clip_->currencyIcon()->showChild(price_->currency()->name());
    showPower(*clip_, item_, injector_, this);
}

// Each member is built from the one before, so their order in the class matters. The slot must
// hold an item at this point, since its price is read at once; a price of 100 becomes 80.
ShowSellChestItemConfirmWindow::ShowSellChestItemConfirmWindow(Inject in)
    : ShowConfirmWindow(in),
      slot_(in),
      item_(slot_->itemClass()),
      price_(make<model::price::MultiplePrice>(item_->price(), SHARE)) {}

Ref<IWindow> ShowSellChestItemConfirmWindow::createWindow(const Ref<ClipBinding>&, AssetsGroup&) {
    return make<SellChestItemConfirmWindowView>(
        injector(), ui::window_sell_confirm::create(injector()), item_, price_);
}

// Uses the item and price remembered from the start, so the player receives exactly what the
// window showed.
void ShowSellChestItemConfirmWindow::onWindowResult(const Value& result) {
    // The item may have been sold, or taken out, while the question stood there.
    if (result != WindowResult::SUCCESS || slot_->itemClass() != item_) return;
    const auto storage = injector().get<model::dataStorage::IDataStorage>();
    // Releases the transaction on leaving the function, after the slot is emptied and the coins
    // are given, so both changes fall within one transaction. An exception on the way releases it
    // too.
    const Finally save([step = storage->beginTransaction(this)] { step->release(); });
    slot_->put(nullptr);
    injector()
        .get<model::profile::IProfile>()
        ->coins(price_->currency())
        ->give(price_->amount(), make<model::inventory::SellInventoryItemContext>(*item_));
}

}  // namespace view::store
