#pragma once

#include "board/package.h"
#include "board/powerups/booster_item.h"
#include "platform/core/context.h"
#include "screens/assets/ui/tabs_group.h"

namespace model::text {
class ITextItem;
}
namespace ui {
class game_powerup_item;
}

namespace view::games {

class BoardImage;
class PowerupView;
class PowerupViewAnimationManager;

/// What the bar shows for a booster.
struct PowerupViewType {
    PowerupType type;
    const char* powerupIconKey;
    /// Null for a booster that acts at once.
    Ref<PowerupViewAnimationManager> (*powerupAnimationManagerClass)(PowerupView&,
                                                                     IAnimationFactory&);

    /// By the name of the booster; one that has no tab is an error.
    static const PowerupViewType& parse(std::string_view name);
};

/// One tab of the powerup bar. It is selected while its booster is armed.
class PowerupView final : public assets::TutorialView<LayoutGroup>,
                          public assets::IRadioItem,
                          public ObservableObject {
public:
    PowerupView(Ref<ui::game_powerup_item> clip, Ref<IBoosterItem> powerup,
                const PowerupViewType& viewType);
    void init() override;

    ui::game_powerup_item& clip() const { return *clip_; }
    IBoosterItem& powerup() const { return *powerup_; }
    const PowerupViewType& viewType() const { return viewType_; }

    bool selected() const override { return selected_; }
    /// Refused while the booster is locked, or the bar takes no touches.
    void setSelected(bool selected) override;

    /// The booster is on its way until all handles are released. `IBoosterItem::locked` is another
    /// matter: the player hasn't reached its level yet.
    Ref<ISuspended> lock() { return busy_->suspend(this); }
    bool isLocked() const { return busy_->triggerValue(); }

    DisplayObject* hitTest(const Point& point) override;
    const PropertyTable* properties() const override;

private:
    void onButtonChanged();

    Ref<ui::game_powerup_item> clip_;
    Ref<IBoosterItem> powerup_;
    const PowerupViewType& viewType_;
    bool selected_ = false;
    const Ref<SuspendedTrigger> busy_ = make<SuspendedTrigger>(true);
};

/// Lets a tab show whether its booster is locked, used up, ready or armed.
class PowerupMediator final : public Mediator {
public:
    explicit PowerupMediator(Inject in);
    void init() override;

protected:
    void onDestroy() override;

private:
    void showLock(bool locked);
    void showAmount();

    Injector& injector_;
    Ref<PowerupView> view_;
    Ref<IAnimationFactory> factory_;
    Ref<BoardImage> icon_;
    Ref<PowerupViewAnimationManager> booster_;
};

}  // namespace view::games
