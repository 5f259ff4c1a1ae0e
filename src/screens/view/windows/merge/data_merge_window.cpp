/*
 * Builds a window with a card for each saved game and a second page that repeats the chosen card
 * for confirmation. The level and the coins are read out of both sets of tables beforehand, so the
 * cards work on plain values. A touch on a card remembers its game and swaps the pages; on the
 * second page one button forgets it and swaps back, the other answers with the merge result of
 * that game.
 */
#include "screens/view/windows/merge/data_merge_window.h"

#include <cmath>

#include "datafiles/model/text/text_storage.h"
#include "screens/view/effects/presentation_effects.h"
#include "screens/view/windows/start_window.h"
#include "services/model/profile/default_profile.h"
#include "ui/data_merge_choose.h"
#include "ui/data_merge_window.h"

namespace view {
namespace {

using model::dataStorage::DataProxy;
using model::dataStorageRemote::MergeResult;
using model::profile::Currency;
using model::profile::IDefaultProfile;

/// What a player knows a saved game by.
struct SavedGame {
    SavedGame(DataProxy& tables, MergeResult* copy, const IDefaultProfile& start)
        : result(copy),
          commonCoins(amountOf(tables, Currency::COMMON, start)),
          specialCoins(amountOf(tables, Currency::SPECIAL, start)) {
        const auto row = tables.selectFirst<model::dataStorage::UserScaleRecord>(
            [](const auto& each) { return each.scale == "level"; });
        // The stored value can be a fraction, and only whole levels count: 12.7 shows as 12.
        // Without the row the level stays at 1.
        if (row) level = toInt32(std::floor(row->value.get()));
    }

    /// A game without the row goes on with what a new player has.
    static int amountOf(DataProxy& tables, const Currency* currency, const IDefaultProfile& start) {
        const auto row = tables.selectFirst<model::dataStorage::UserCoinsRecord>(
            [&](const auto& each) { return each.currency == currency->name(); });
        // Only a missing row leads to the start amount. A row with 0 is a real amount and shows as
        // 0.
        return row ? row->amount.get() : start.startAmount(currency);
    }

    // One of the constants of MergeResult, not owned and compared by address.
    MergeResult* result;
    int level = 1;
    int commonCoins;
    int specialCoins;
};

/// The card of a saved game.
class Choose final : public LayoutGroup {
public:
    explicit Choose(Inject in) : layout(ui::data_merge_choose::create(in.injector())), texts_(in) {}
    void init() override { addChild(layout->clip()); }

    // Runs again on the confirmation card for each choice, so it sets every part anew and leaves
    // nothing of the game shown before.
    void update(const SavedGame& game) {
        const bool local = game.result == MergeResult::LOCAL;
        layout->selectText()->setLocalizableText(
            texts_->getText("text", {"button", local ? "keep" : "download"}));
        // Shows the picture that is named like the result and hides the others, including the one
        // of an earlier update.
        for (const Ref<DisplayObject>& each : layout->decor()->children()) {
            each->setVisible(each->name() == game.result->name());
        }
        layout->level()->setText(std::to_string(game.level));
        layout->commonCoins()->setText(std::to_string(game.commonCoins));
        layout->specialCoins()->setText(std::to_string(game.specialCoins));
    }

    // Open to the window, which connects the buttons itself: the same card serves as a choice and
    // as the confirmation, where they do different things.
    const Ref<ui::data_merge_choose> layout;

private:
    Ref<model::text::ITextStorage> texts_;
};

class DataMergeWindowView final : public StartWindow {
public:
    DataMergeWindowView(Inject in, const Ref<ui::data_merge_window>& layout,
                        std::vector<SavedGame> games)
        : StartWindow(layout),
          injector_(in.injector()),
          layout_(layout),
          clock_(in.named(APPLICATION_CLOCK)),
          games_(std::move(games)) {}

    void init() override {
        for (const SavedGame& game : games_) {
            Choose& card = addCard(*layout_->items(), "#choose_" + game.result->name());
            card.update(game);
            card.layout->close()->setVisible(false);
            // Keeps the address of an element of games_. That works because the loop runs over
            // references and the vector is const, so its elements don't move while the view lives.
            card.layout->select()->clicked.add(this, [this, &game] { choose(&game); });
        }
        confirmation_ = &addCard(*layout_->successItems(), "#confirm");
        confirmation_->layout->close()->setName("#choose_again");
        confirmation_->layout->close()->clicked.add(this, [this] { choose(nullptr); });
        confirmation_->layout->select()->clicked.add(this, [this] { confirm(); });

        choicePage_ = present(layout_->content(), SlideDirection::FROM_LEFT);
        confirmationPage_ = present(layout_->successContent(), SlideDirection::FROM_RIGHT);
        // The same state as after choose(nullptr): the choice shows, and chosen_ is null.
        choicePage_->show(true);
        confirmationPage_->hide(true);
    }

    bool enabledColoredBackgroundAlpha() const override { return false; }

private:
    Choose& addCard(LayoutGroup& row, const std::string& buttonName) {
        const auto card = injector_.create<Choose>();
        card->layout->select()->setName(buttonName);
        // From here on the row keeps the card, and the returned reference relies on that.
        row.addChild(card);
        return *card;
    }

    IPresentation* present(DisplayObject* page, SlideDirection* side) {
        // The view holds the presentation, so the fields for the two pages can be plain pointers.
        return hold(make<Presentation>(clock_, page, make<SlideEffect>(side)));
    }

    /// Null goes back to the choice.
    void choose(const SavedGame* game) {
        chosen_ = game;
        // Filled before the page comes in, so that it doesn't appear with the numbers of the other
        // game. On the way back the card keeps its content while the page leaves.
        if (game) confirmation_->update(*game);
        choicePage_->setVisible(!game);
        confirmationPage_->setVisible(game);
    }

    void confirm() {
        // After "choose again" the page may still be on its way out. A touch on its button finds
        // no chosen game then and does nothing.
        if (!chosen_) return;
        confirmationPage_->hide();
        answer(chosen_->result);
    }

    Injector& injector_;
    Ref<ui::data_merge_window> layout_;
    Ref<IActiveClock> clock_;
    const std::vector<SavedGame> games_;

    // Points into games_; null while the player is still choosing.
    const SavedGame* chosen_ = nullptr;
    Choose* confirmation_ = nullptr;
    IPresentation* choicePage_ = nullptr;
    IPresentation* confirmationPage_ = nullptr;
};

}  // namespace

Ref<IAsyncResult> DataMergeWindow::display(Ref<DataProxy> deviceTables,
                                           Ref<DataProxy> serverTables) {
    // The lambda holds its own references to the tables and doesn't capture this, so it can run
    // after display() has returned. The tables are read only when it runs.
    return askAtStart(injector_, [&injector = injector_, deviceTables, serverTables] {
        const Ref<IDefaultProfile> start = injector.get<IDefaultProfile>();
        // The order of this list is the order of the cards: the server's game is added first.
        return injector.create<DataMergeWindowView>(
            ui::data_merge_window::create(injector),
            std::vector<SavedGame>{{*serverTables, MergeResult::REMOTE, *start},
                                   {*deviceTables, MergeResult::LOCAL, *start}});
    });
}

}  // namespace view
