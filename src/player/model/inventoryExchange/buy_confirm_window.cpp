#include "player/model/inventoryExchange/buy_confirm_window.h"

#include "datafiles/model/text/live_texts.h"
#include "screens/view/windows/confirm_window.h"

namespace model::inventoryExchange {

using view::WindowResult;

void ShowInventoryItemBuyConfirmWindowAbstract::onWindowResult(const Value& result) {
    if (std::exchange(answered_, true)) return;
    if (result != WindowResult::SUCCESS) return request_->setResult(PurchaseResult::CANCEL);
    purchase_.make()->handle(
        nullptr, [request = request_](IPurchaseResult& bought) { request->setResult(&bought); });
}

void ShowInventoryItemBuyConfirmWindowAbstract::onRelaseAssets() {
    if (!std::exchange(answered_, true)) request_->setResult(PurchaseResult::CANCEL);
}

Ref<view::IWindow> ShowInventoryItemBuyConfirmWindow::createWindow(const Ref<ClipBinding>& clip,
                                                                   AssetsGroup&) {
    const auto window = make<view::ConfirmWindowView>(
        clip, view::ConfirmWindowView::Buttons{WindowResult::SUCCESS, WindowResult::DISCARD,
                                               WindowResult::CLOSE});
    window->message()->setLocalizableText(make<text::JoinedText>(
        "%s\n%s", purchase().item->asset()->title(), purchase().description));
    return window;
}

}  // namespace model::inventoryExchange
