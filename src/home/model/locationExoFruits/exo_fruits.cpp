/*
 * Works out how many fruits are ripe in a place from a saved count and a saved time, so nothing
 * has to run while they grow. The facade keeps one object for each place asked for, which also
 * counts the fruits now hanging on twigs. A pick lowers the saved count, starts the growth anew,
 * tells the facade's listeners and sends the fruit flying.
 */
#include "home/model/locationExoFruits/exo_fruits.h"

#include <algorithm>
#include <cmath>

#include "home/assets/ui/tree_view.h"
#include "home/model/location/current_location.h"
#include "home/model/locationExoFruits/move_fruit_on_table.h"
#include "screens/model/displayImage/image_proxy.h"
#include "services/model/data/load_static_data_abstract.h"
#include "services/model/settings/local_settings.h"
#include "services/model/settings/typed_settings.h"
#include "services/model/time/time.h"
#include "story/model/quests/record_looks.h"

namespace model::locationExoFruits {
namespace {

// The time in milliseconds from which growth is counted, and below it the number that was ripe at
// that time. Both are stored under the name of the place.
constexpr const char* SINCE = "fruitsTime";
constexpr const char* COUNT = "fruit";

class LoadExoFruitsStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        appendXMLStorage<FruitAssetsList>(assets().xmlDataFile("fruits.xml"));
    }
};

/// Hangs the fruits of the player's place on a tree of its scene.
class TreeMediator final : public Mediator {
public:
    explicit TreeMediator(Inject in) : tree_(in), location_(in), fruits_(in) {}
    void init() override { hold(tree_->registerFruitPlaces(location_->location(), *fruits_)); }

private:
    Ref<::assets::TreeView> tree_;
    Ref<location::ICurrentLocation> location_;
    Ref<IExoFruitsFacade> fruits_;
};

}  // namespace

Ref<displayImage::IImage> FruitAsset::image() const {
    return quests::pictureNamed(*this, image_);
}

// ---- The fruits of one place.

LocationExoFruits::LocationExoFruits(Inject in, Ref<FruitAsset> fruit,
                                     Ref<settings::ISettingsIO> settings,
                                     std::function<void()> taken)
    : injector_(in.injector()),
      time_(in),
      fruit_(std::move(fruit)),
      settings_(std::move(settings)),
      taken_(std::move(taken)) {}

void LocationExoFruits::init() {
    // Without a first time, the default of 0 would count everything on the clock as growth.
    if (!settings_->hasKey(SINCE)) settings_->writeFloat(SINCE, time_->ms());
}

// Adds the full intervals since the saved time to the saved count. With 1 saved, an interval of 10
// minutes and 25 minutes gone, that is 1 + 2 = 3, which a maximum of 2 cuts to 2.
int LocationExoFruits::fruitsCount() {
    const double each = fruit_->fruitGenerationTime;
    const double now = time_->ms();
    // The last one was picked while the clock was ahead. The next one grows from now on.
    if (settings_->readFloatDef(SINCE, 0) > now) settings_->writeFloat(SINCE, now);
    const double passed = now - settings_->readFloatDef(SINCE, 0);
    // Without an interval nothing grows, and only the saved count is left.
    const double grown = each > 0 ? std::floor(passed / each) : 0;
    // The maximum is applied while the number is still a double, so a very long absence can't
    // overflow the int.
    return static_cast<int>(
        std::min<double>(fruit_->maxFruits, settings_->readIntDef(COUNT, 0) + grown));
}

Ref<ISuspended> LocationExoFruits::registerFruit(const Ref<IFruitPlace>& place) {
    // The ripe count includes the hanging ones. With 2 ripe and 1 hanging, this twig gets a fruit;
    // the next one finds 2 and 2 and stays empty.
    if (fruitsCount() <= hanging_) return NoSuspended::INSTANCE;
    ++hanging_;
    const auto letGo = make<SuspendedWithCallback>([self = Ref(this)] { --self->hanging_; });
    const auto picture = make<displayImage::ImageProxy>(fruit_->image());
    const auto picked = [=, self = Ref(this), twig = Weak(place)] {
        // The picture is emptied at the end of a pick, so a second tap on the same twig must not
        // take another fruit.
        if (picture->image() == displayImage::NoImage::INSTANCE) return;
        self->pick();
        letGo->release();
        self->injector_.create<MoveFruitOnTable>(self->fruit_, twig->placeDisplayObject())
            ->execute();
        picture->setImage(nullptr);
    };
    // A fruit that isn't picked hangs there again when the tree is next shown.
    return make<SuspendedCollection>(letGo, place->display(picture, picked));
}

void LocationExoFruits::pick() {
    // The count has to be written before the time. With 0 saved and 2 grown this stores 1; with
    // the time reset first, it would see nothing grown and store -1.
    settings_->writeInt(COUNT, fruitsCount() - 1);
    settings_->writeFloat(SINCE, time_->ms());
    // Comes last, so that listeners already read the lowered count.
    taken_();
}

// ---- Those of all places.

ExoFruitsFacade::ExoFruitsFacade(Inject in)
    : injector_(in.injector()), fruits_(in), locations_(in), settings_(in) {}

Ref<ISuspended> ExoFruitsFacade::registerPlace(const Location& location,
                                               const Ref<IFruitPlace>& place) {
    if (!fruits_->hasAsset(location->name())) return NoSuspended::INSTANCE;
    return fruitsOf(fruits_->getAsset(location->name()))->registerFruit(place);
}

Ref<ILocationExoFruits> ExoFruitsFacade::getFruitsLocations(
    const inventory::InventoryItemAsset& food) {
    for (const Ref<FruitAsset>& each : fruits_->list()) {
        if (each->fruitItem == &food) return fruitsOf(each);
    }
    return nullptr;
}

Ref<ILocationExoFruits> ExoFruitsFacade::fruitsOf(const Ref<FruitAsset>& fruit) {
    const std::string& name = fruit->name();
    // Creates the entry empty and fills it below on first use. All twigs of a place must share one
    // object, since it holds the number of hanging fruits.
    Ref<ILocationExoFruits>& found = byLocation_[name];
    if (!found) {
        found = injector_.create<LocationExoFruits>(
            fruit, make<settings::SettingsWithPrefix>(settings_, name),
            [this, name] { onFruitTaked.dispatch(locations_->getAsset(name)); });
    }
    return found;
}

void LocationExoFruitsConfig::configure() {
    command<NtfRequestStaticData, LoadExoFruitsStaticData>();
    // One facade for all, or each would keep its own count of what hangs.
    map<IExoFruitsFacade>().toSingleton();
    mediator<::assets::TreeView, TreeMediator>();
}

}  // namespace model::locationExoFruits
