/*
 * Wires bushes into the game: loads their data, answers drop requests for them, sells the end of a
 * rest and registers their views. A provider offers one bush per asset under the asset's name, and
 * a mediator keeps it mapped while the profile view or the visited friend is there. When a bush is
 * shaken, the drop request reaches `SetBushDropDrop`, which adds the sources that the data file
 * has for that bush and owner.
 */
#include "rewards/model/dropBush/drop_bush_config.h"

#include "player/model/profile/profile.h"
#include "rewards/model/dropBush/bush.h"
#include "rewards/view/drop/bushDrop/bush_notification_view.h"
#include "rewards/view/drop/bushDrop/bush_view.h"
#include "screens/controller/show_confirm_window.h"
#include "services/model/data/load_static_data_abstract.h"
#include "shop/model/store/buy_wait.h"
#include "shop/view/store/special_buy_window.h"
#include "utils/context/list_dependency_provider.h"

namespace model::dropBush {
namespace {

class LoadBushesStaticData final : public LoadStaticDataAbstract {
public:
    using LoadStaticDataAbstract::LoadStaticDataAbstract;

protected:
    void prepareGroup(AssetsGroup&) override {
        // Both lists come from the same file: this one takes its `Bush` elements, the next its
        // `BushDrop` elements.
        appendXMLStorage<BushAssetsList>(assets().xmlDataFile("bushes.xml"));
        appendXMLStorage<BushDropAssetsList>(assets().xmlDataFile("bushes.xml"));
    }
};

/// Somebody's bushes by their names.
template <class T>
class BushesProvider final : public ListDependencyProvider<T, Ref<BushAsset>> {
public:
    using MakeBush = std::function<Ref<T>(const Ref<BushAsset>&)>;

    // The asset list is fetched here, so the static data has to be loaded before a provider is
    // made.
    BushesProvider(Injector& injector, MakeBush makeBush)
        : ListDependencyProvider<T, Ref<BushAsset>>(injector,
                                                    injector.get<BushAssetsList>()->list()),
          makeBush_(std::move(makeBush)) {}

protected:
    std::string getMappedName(const Ref<BushAsset>& bush) const override { return bush->name(); }
    Ref<T> getMappedValue(const Ref<BushAsset>& bush) override { return makeBush_(bush); }

private:
    const MakeBush makeBush_;
};

/// Lets the container give the player's own bushes for as long as he has a profile.
class ProfileBushesMediator final : public Mediator {
public:
    explicit ProfileBushesMediator(Inject in)
        : bushes_(make<BushesProvider<IBush>>(in.injector(),
                                              [&game = in.injector()](const Ref<BushAsset>& bush) {
                                                  return game.create<OwnBush>(bush);
                                              })) {}
    void init() override { bushes_->map(); }

protected:
    // Takes the names out again; otherwise the container would go on giving bushes of a profile
    // that is gone.
    void onDestroy() override { bushes_->unmap(); }

private:
    const Ref<BushesProvider<IBush>> bushes_;
};

/// Lets the container give a friend's bushes for as long as he is visited.
class CurrentFriendMediator final : public Mediator {
public:
    // The friend is fixed here and goes into each bush, whose timer is named after both: a bush
    // "rose" at the friend "42" rests under "rose/42", apart from the player's own "rose".
    explicit CurrentFriendMediator(Inject in)
        : bushes_(make<BushesProvider<IFriendBush>>(
              in.injector(), [&game = in.injector(),
                              visited = Ref<friends::IFriend>(in)](const Ref<BushAsset>& bush) {
                  return game.create<FriendBush>(bush, visited);
              })) {}
    void init() override { bushes_->map(); }

protected:
    void onDestroy() override { bushes_->unmap(); }

private:
    const Ref<BushesProvider<IFriendBush>> bushes_;
};

/// What the data file says that the bush may drop.
class SetBushDropDrop final : public Command {
public:
    explicit SetBushDropDrop(Inject in) : request_(in), drops_(in) {}
    void execute() override {
        // Drop requests of other occasions arrive here too. Their group isn't a bush's, so nothing
        // is registered for them.
        const auto group = cast<BushDropRequestGroup>(request_->group());
        if (!group) return;
        for (const Ref<drop::IDropSource>& each :
             drops_->getAvaliableDropSources(group->dropGroupName(), group->owner())) {
            request_->registerDrop(each);
        }
    }

private:
    Ref<drop::IDropRequest> request_;
    Ref<BushDropAssetsList> drops_;
};

// Lets the sale through for the player's own bushes only; for a friend's bush no window opens.
class IsItOurBush final : public Guard {
public:
    explicit IsItOurBush(Inject in) : bush_(in) {}
    bool approve() override { return bush_->owner() == social::Owner::MY; }

private:
    Ref<IBush> bush_;
};

/// Sells the rest of a bush's sleep.
class ShowBuyBushReadyWindow final : public controller::ShowConfirmWindow {
public:
    explicit ShowBuyBushReadyWindow(Inject in) : ShowConfirmWindow(in), bush_(in) {}

protected:
    Ref<view::IWindow> createWindow(const Ref<ClipBinding>&, AssetsGroup&) override {
        const auto item = bush_->asset()->resetTimerItem();
        return injector().create<view::store::BuyWaitWindowView>(
            item->itemInstance(), item->description(), bush_->readyTimer());
    }
    void onWindowResult(const Value& result) override {
        if (result != view::WindowResult::SUCCESS) return;
        // The rest can run out while the window is open. This is checked before `buyWait`, so that
        // nobody pays for a wait that is already over.
        if (!bush_->readyTimer()->isRunning()) throw Error("Bush is already unlocked");
        // The step that ends the rest is handed over as a function. It holds the bush itself, so
        // it doesn't depend on this command still being there when it is called.
        store::buyWait(injector(), bush_->asset()->resetTimerItem()->itemInstance(),
                       bush_->readyTimer(), [bush = bush_] { bush->dropReadyTimer(); });
    }

private:
    Ref<IBush> bush_;
};

}  // namespace

void DropBushConfig::configure() {
    command<NtfRequestStaticData, LoadBushesStaticData>();
    command<drop::NtfRequestDrop, SetBushDropDrop>();
    command<NtfRequestBushBuyReady, ShowBuyBushReadyWindow, IsItOurBush>();
    // A singleton, so that all bushes ask the same feature whether they are active.
    map<IBushesFeature>().toSingleton();

    mediator<profile::IProfileView, ProfileBushesMediator>();
    mediator<friends::IFriend, CurrentFriendMediator>();
    mediator<view::drop::IBushContainerView, view::drop::BushContainerMediator>();
    mediator<view::drop::BushView, view::drop::BushMediator>();
    mediator<view::drop::BushNotificationView, view::drop::BushNotificationMediator>();
}

}  // namespace model::dropBush
