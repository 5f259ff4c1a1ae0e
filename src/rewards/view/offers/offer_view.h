#pragma once

#include <string>

#include "platform/core/context.h"
#include "screens/view/windows/window_roles.h"
#include "ui/window_offer.h"
#include "utils/collections/list_to_controls_collection_binding.h"

namespace view::offers {

/// A band across the screen with a row of cards that scrolls: lives, the bank, gifts, friends. It
/// knows the cards of offer items, and closes with "success" when one of them has done its job.
class OfferView : public LayoutWindow,
                  public IWindowWithButtonBack,
                  public IWindowWithPresentationEffect {
public:
    explicit OfferView(Inject in) : OfferView(in, ui::window_offer::create(in.injector())) {}
    void init() override;

    /// What the cards show. Without a list they stay as they are.
    const Ref<IListView>& listCollection() const { return list_; }
    void setListCollection(Ref<IListView> list);
    /// Stands between the items of the list and their cards.
    void setCollectionConverter(Ref<ICollectionConverter> converter);

    List& scrollContainer() const { return *clip_->scroll_container(); }
    LayoutGroup& decor() const { return *clip_->decor(); }
    LayoutGroup& contentGroup() const { return *clip_->contentGroup(); }

    void destroyWindow() override { setListCollection(nullptr); }
    bool backButtonClicked() override { return false; }
    Ref<IRectangleFitFromRatio> showEffect() override;

protected:
    /// The kind of card for an item; empty for none.
    virtual std::string factoryIDFunction(const Value& item) const;
    /// Cards of that kind are made with their injections and these arguments.
    template <class Card, class... Args>
    void registerCard(const std::string& kind, Args... arguments) {
        scrollContainer().setRowMaker(kind, [&injector = injector_, arguments...] {
            return Ref<ListRow>(injector.create<Card>(arguments...));
        });
    }

private:
    OfferView(const Inject& in, const Ref<ui::window_offer>& clip)
        : LayoutWindow(clip), injector_(in.injector()), clip_(clip) {}

    Injector& injector_;
    const Ref<ui::window_offer> clip_;
    const Ref<ArrayList> cards_ = make<ArrayList>();
    Ref<IListView> list_;
    Ref<ICollectionConverter> converter_;
    Ref<ISuspended> binding_;
};

/// Opens a window of cards. Asked for while that window is shown, it closes it instead.
class ShowOfferAbstract : public Command {
public:
    explicit ShowOfferAbstract(Inject in) : injector_(in.injector()) {}
    void execute() final;

protected:
    /// May `cancel`.
    virtual void beforeExecute() {}
    virtual Class offerViewClass() const = 0;
    virtual Ref<IWindow> createOffer() = 0;
    virtual void onWindowShow(IWindow&) {}
    virtual void onWindowResult(const Value&) {}

    void cancel() { cancelled_ = true; }
    Injector& injector() const { return injector_; }

private:
    Injector& injector_;
    bool cancelled_ = false;
};

}  // namespace view::offers
