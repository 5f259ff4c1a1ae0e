#pragma once

#include <vector>

#include "match3/level/level_asset.h"
#include "match3/notify/match3_signals.h"
#include "platform/core/random.h"

namespace match3 {

class Fitter;
class GameStepsCounter;
class GameTasksList;
class Match3GameField;

/// Everything that lives as long as one level: the board, the match finder, the goals, the moves,
/// and the managers of water, spiders and the other things that can be on a board.
///
/// Each part is made when somebody first asks for it, so a level without water has no water
/// manager. The scope owns them all; among themselves they keep plain references. It closes in two
/// steps: `destroy()` ends the parts one after another, and their memory goes with the scope, so
/// that what ends late may still look at what ended before.
class LevelScope final : public virtual Object {
public:
    /// Without a random source of its own the level draws from the common one.
    explicit LevelScope(Ref<LevelAsset> asset, Ref<Match3Signals> signals = make<Match3Signals>(),
                        Ref<Random> random = &Random::shared());
    ~LevelScope() override;
    void init() override;

    LevelAsset& asset() const { return *asset_; }
    Match3Signals& signals() const { return *signals_; }
    template <class Ntf>
    Ntf& signal() const {
        return signals_->get<Ntf>();
    }
    Random& random() const { return *random_; }

    Match3GameField& field();
    Fitter& fitter();
    GameStepsCounter& stepsCounter();
    /// Goals read the board when they are made, so nobody may ask for them before the board has
    /// cells.
    GameTasksList& tasks();

    /// Any part, by its class. Its constructor takes the scope and only stores; it begins in
    /// `init()`.
    template <class Part>
    Part& get() {
        if (Part* found = find<Part>()) return *found;
        const Building building(*this, classOf<Part>());
        const Ref<Part> made = make<Part>(*this);
        parts_.push_back({classOf<Part>(), made, made.get()});
        return *made;
    }
    /// The part, if anybody asked for it before.
    template <class Part>
    Part* find() const {
        for (const Entry& each : parts_) {
            if (each.type == classOf<Part>()) return static_cast<Part*>(each.part);
        }
        return nullptr;
    }

protected:
    void onDestroy() override;

private:
    struct Entry {
        Class type;
        Ref<Object> object;
        void* part;
    };

    /// A part that needs itself while it begins is an error instead of an endless chain.
    class Building {
    public:
        Building(LevelScope& scope, Class type);
        ~Building() { scope_.building_.pop_back(); }

    private:
        LevelScope& scope_;
    };

    Ref<LevelAsset> asset_;
    Ref<Match3Signals> signals_;
    Ref<Random> random_;
    std::vector<Entry> parts_;
    std::vector<Class> building_;
};

}  // namespace match3
