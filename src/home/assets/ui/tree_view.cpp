#include "home/assets/ui/tree_view.h"

#include "screens/assets/ui/binding_buttons.h"
#include "screens/model/displayImage/image.h"
#include "screens/utils/display/children.h"

namespace assets {
namespace {

constexpr std::string_view FRUIT_PLACE = "@fruit_place";

/// A twig of a tree: a button with a place for the fruit, and a leaf that hangs over it.
class ExoFruitView final : public model::locationExoFruits::IFruitPlace {
public:
    explicit ExoFruitView(BindingContainerButton* button) : button_(button) {}
    void init() override {
        button_->setScaleWhenDown(1);
        leaf()->setTouchable(false);
        leaf()->setVisible(false);
    }

    Container* placeDisplayObject() override {
        return dynamic_cast<Container*>(button_->childByName("imagePlace"));
    }
    Ref<ISuspended> display(const Ref<model::displayImage::IImage>& fruit,
                            std::function<void()> tapped) override {
        const auto shown = fruit->display(placeDisplayObject());
        shown->fit({0, 0, FRUIT_SIZE, FRUIT_SIZE}, RectangleFitStragegy::FIT)
            ->pivot(PointByRatio::CENTER);
        leaf()->setVisible(true);
        Slot slot = button_->clicked.add(this, [this, tapped = std::move(tapped)] {
            leaf()->setVisible(false);
            tapped();
        });
        return make<SuspendedWithCallback>([self = Ref(this), shown, slot]() mutable {
            slot.remove();
            shown->release();
        });
    }

private:
    DisplayObject* leaf() const { return button_->childByName("mask"); }

    const Ref<BindingContainerButton> button_;
};

}  // namespace

void TreeView::childAdded(DisplayObject& child) {
    const std::string& name = child.name();
    child.setTouchable(name.substr(0, name.find(';')) == FRUIT_PLACE);
}

Ref<ISuspended> TreeView::registerFruitPlaces(const Ref<model::location::LocationAsset>& location,
                                              model::locationExoFruits::IExoFruitsFacade& fruits) {
    std::vector<Ref<ISuspended>> hung;
    for (const Ref<DisplayObject>& child : childs(*this)) {
        const auto twig = cast<BindingContainerButton>(child);
        if (!twig || twig->name() != FRUIT_PLACE) continue;
        hung.push_back(fruits.registerPlace(location, make<ExoFruitView>(twig.get())));
    }
    return make<SuspendedCollection>(hung);
}

}  // namespace assets
