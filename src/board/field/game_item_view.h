#pragma once

#include "board/field/game_object_view.h"

namespace view::games {

class GameObjectViewPool;

/// A piece of one of the six colours. It keeps its picture for life; released, it waits in its
/// level's pool for the next item of its colour.
class GameItemView final : public GameObjectView {
public:
    GameItemView(GameItemType itemType, GameGuiResourceManager& resources,
                 GameObjectViewPool& pool);

    GameItemType itemType() const { return itemType_; }

    std::vector<DisplayObject*> elasticDisplayObjects() const override { return {image()}; }
    DisplayObject* helpImage() const override { return helpImage_.get(); }
    void showHelpImage() override;
    void hideHelpImage() override;
    void onDestroyAnimationAdded() override;
    std::vector<Ref<Object>> onDestroyerApplied(DestroyerType, const DestroyTarget&) override;

    /// Makes it look as new.
    void updateInstance();
    void release() override;

private:
    GameItemType itemType_;
    GameGuiResourceManager& resources_;
    Weak<GameObjectViewPool> pool_;
    Ref<BoardImage> helpImage_;
};

using IGameItemView = GameItemView;

/// The level's item views that nobody uses right now.
class GameObjectViewPool final : public virtual Object {
public:
    explicit GameObjectViewPool(Ref<GameGuiResourceManager> resources)
        : resources_(std::move(resources)) {}

    Ref<GameItemView> getGameItemView(GameItemType itemType);
    /// Puts a view back. Repeating it does nothing.
    void releaseGameItemView(GameItemView& view);

protected:
    void onDestroy() override;

private:
    Ref<GameGuiResourceManager> resources_;
    std::array<std::vector<Ref<GameItemView>>, countOf<GameItemType>()> free_;
};

using IGameObjectViewPool = GameObjectViewPool;

}  // namespace view::games
