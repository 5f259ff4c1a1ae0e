#pragma once

#include "board/level_test.h"
#include "board/screen/task_views.h"
#include "screens/model/display/screen_assets_group.h"

namespace view::games {

/// A level in which a test hits cells, watches tick by tick, and listens.
class MotionTest : public LevelTest {
protected:
    MotionTest() : LevelTest(shared_) {}
    static void SetUpTestSuite() { shared_ = std::make_shared<Game>(); }
    static void TearDownTestSuite() { shared_ = nullptr; }

    using Cells = std::vector<CellPosition>;
    using FilmEdit = std::function<void(const std::string& prefix, std::vector<Ref<Texture>>&)>;

    /// A quiet board with something on its cell (1, 1), and a move in its last row.
    static std::string boardWith(const std::string& thing) {
        return "^1 ^2 ^3 ^4 ^5\n 2 " + thing + " 4 5 6\n 3 4 5 2 1\n 6 6 1 6 2";
    }
    void open(const std::string& drawing, std::vector<GameTaskAsset> goals = {}) {
        player.seed(1);
        LevelTest::open(drawing, std::move(goals));
        sounds_.clear();
        ear_ = make<Trigger>();
        get<NtfGameEvent>().add(ear_.get(), [this](GameEventType event, auto target) {
            sounds_ += sounds_.empty() ? "" : " ";
            sounds_ += nameOf(event);
            if (target) sounds_.append(":").append(nameOf(*target));
        });
    }

    /// The films of the levels that are opened from now on pass through `edit`.
    void editFilms(FilmEdit edit) {
        Injector& game = player.injector();
        game.mapped.add(editor_.get(), [&game, edit](Class type, const std::string&) {
            if (type != classOf<IGameObjectViewPool>()) return;
            const auto real = game.get<model::display::IScreenAssetsGroup>();
            game.unmap<IGameResourceManager>();
            game.map<IGameResourceManager>().toOwned(
                make<GameGuiResourceManager>(make<EditedFilms>(real, edit)));
        });
    }

    IAnimationFactory& factory() { return player.board().animationFactory(); }
    AnimationQueue& queue() { return factory().animationQueue(); }
    void hit(DestroyerType type, const Cells& cells) { test::hit(player.level(), type, cells); }

    void tick(int count = 1) { wait(count * Application::tickSeconds); }
    int ticksUntil(const std::function<bool()>& done) {
        int ticks = 0;
        for (; !done(); ++ticks) {
            if (ticks > 1200) throw Error("waited in vain");
            tick();
        }
        return ticks;
    }
    void expectRest() {
        player.waitForBoard();
        player.expectBoard();
    }

    /// What was heard since the last time: "swap destroy:item1".
    std::string heard() { return std::exchange(sounds_, ""); }
    /// The film of that name that can be seen on the screen, or null.
    BaseFrameClip* film(const std::string& name) {
        DisplayObject* found = player.board().view().root()->findByName(name);
        return found && found->visible() ? dynamic_cast<BaseFrameClip*>(found) : nullptr;
    }
    double goalShows(const std::string& id) {
        return get<ITaskViewList>().getTaskView(id)->currentValue();
    }
    /// Where a view is in the board's space, through whichever layer it travels.
    Point placeOf(const DisplayObject& view) {
        return view.transformTo(&player.board().view()).apply({});
    }

private:
    class EditedFilms final : public ILayoutAssets {
    public:
        EditedFilms(Ref<ILayoutAssets> real, FilmEdit edit)
            : real_(std::move(real)), edit_(std::move(edit)) {}

        Ref<Texture> getTexture(const std::string& name) override {
            return real_->getTexture(name);
        }
        bool textureExists(const std::string& name) override { return real_->textureExists(name); }
        std::vector<Ref<Texture>> getTextures(const std::string& prefix) override {
            std::vector<Ref<Texture>> frames = real_->getTextures(prefix);
            if (prefix.starts_with("game_m3anim_")) edit_(prefix, frames);
            return frames;
        }

    private:
        Ref<ILayoutAssets> real_;
        FilmEdit edit_;
    };

    static inline std::shared_ptr<Game> shared_;
    std::string sounds_;
    Ref<Object> ear_;
    const Ref<Object> editor_ = make<Trigger>();
};

#define EXPECT_AT(place, expectedX, expectedY) \
    do {                                       \
        const Point at = place;                \
        EXPECT_NEAR(at.x, expectedX, 0.01);    \
        EXPECT_NEAR(at.y, expectedY, 0.01);    \
    } while (false)

}  // namespace view::games
