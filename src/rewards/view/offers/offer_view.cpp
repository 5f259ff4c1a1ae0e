/*
 * Feeds a scrolling row of cards from a list, and toggles the window that holds it. Entries pass
 * through a binding and an optional converter into `cards_`, from where the row asks
 * `factoryIDFunction` which registered maker to use.
 */
#include "rewards/view/offers/offer_view.h"

#include <ranges>

#include "platform/display/easing.h"
#include "rewards/view/offers/offer_cards.h"
#include "screens/utils/geom/rectangle_effects.h"
#include "screens/view/application/application_view.h"

namespace view::offers {
namespace {

const std::string OFFER_ITEM_CARD = "OfferItemAsset";

}  // namespace

void OfferView::init() {
    registerCard<JustOfferItemView>(OFFER_ITEM_CARD, CloseWindowWith(*this, WindowResult::SUCCESS));
    // Held weakly, so the window's own row does not keep the window alive through this callback.
    scrollContainer().setKindOf([self = Weak(this)](const Value& item) {
        return self ? self->factoryIDFunction(item) : std::string();
    });
    scrollContainer().setItems(cards_);
}

std::string OfferView::factoryIDFunction(const Value& item) const {
    return item.object<IOfferItem>() ? OFFER_ITEM_CARD : std::string();
}

void OfferView::setListCollection(Ref<IListView> list) {
    // The old binding must go first, or two of them would write into the same `cards_`.
    if (binding_) std::exchange(binding_, nullptr)->release();
    list_ = std::move(list);
    if (list_) binding_ = make<ListToControlsCollectionBinding>(list_, cards_, converter_);
}

void OfferView::setCollectionConverter(Ref<ICollectionConverter> converter) {
    converter_ = std::move(converter);
    // The binding receives its converter when it is made, so the same list is bound anew.
    setListCollection(list_);
}

Ref<IRectangleFitFromRatio> OfferView::showEffect() {
    return ShiftRectangle::FromBottomToBottom(easing::easeOutBack, easing::easeOut);
}

void ShowOfferAbstract::execute() {
    beforeExecute();
    if (cancelled_) return;

    const auto application = injector_.get<IApplicationView>();
    IWindowsQueue& queue = application->windowsQueue();
    std::vector<Ref<IWindow>> shown = queue.windowsList();
    std::erase_if(shown,
                  [&](const auto& each) { return !offerViewClass()->isInstance(each.get()); });
    for (const Ref<IWindow>& each : shown | std::views::reverse) each->close();
    // The windows found above were closed, so this call ends without opening one, though
    // `beforeExecute` has already run.
    if (!shown.empty()) return;

    const Ref<IWindow> window = createOffer();
    queue.appendWindow(window)->addResultHandler(
        application.get(),
        [self = Ref(this)](IWindow&, const Value& result) { self->onWindowResult(result); });
    onWindowShow(*window);
}

}  // namespace view::offers
