/*
 * Fills a window with one entry for each language of the locale and switches the language as soon
 * as an entry is touched. The entries know neither each other nor the window: each writes to the
 * shared locale and listens to it to set its own mark. The window remembers the language it found
 * at its construction, so that cancelling can set it again, while confirming only closes.
 */
#include "screens/view/windows/language/language_choose_window.h"

#include "datafiles/model/text/locale.h"
#include "datafiles/model/text/text_storage.h"
#include "screens/model/displayImage/just_image.h"
#include "screens/model/tutorial/custom_tutorial.h"
#include "screens/view/application/application_view.h"
#include "screens/view/windows/window_roles.h"
#include "screens/view/windows/window_with_back_key.h"
#include "ui/language_choose_window.h"
#include "ui/language_choose_window_item.h"

namespace view {
namespace {

using model::text::ILocale;
using model::text::Language;

/// One language with its flag and its name, marked while the game speaks it.
class LanguageSelectView final : public Container {
public:
    LanguageSelectView(Inject in, Ref<ui::language_choose_window_item> layout, Language* language)
        : layout_(std::move(layout)), language_(language), locale_(in), loader_(in), texts_(in) {}

    void init() override {
        // The name of the language leads to all the rest: for "de" the clip is #language_de, the
        // picture ui_lang_de.png, and the text "name" is asked for with the language de.
        const std::string& code = language_->name();
        setName("#language_" + code);
        addChild(layout_->clip());
        const auto flag = make<model::displayImage::JustImage>(loader_, "ui_lang_" + code + ".png");
        hold(flag->display(layout_->icon()))->withBounds();
        layout_->name()->setLocalizableText(texts_->getText("name", {"language", code}));
        // Tells only the locale. The marks follow from its signal, so that the entry that loses
        // the mark is updated as well as the one that gains it.
        layout_->button()->clicked.add(this, [this] { locale_->setLanguage(language_); });
        locale_->propertyChangedSignal().add(this, [this] { updateMarks(); });
        updateMarks();
    }

private:
    void updateMarks() {
        // Compares addresses, so language_ has to be the very object that the locale hands out,
        // not a copy.
        const bool spoken = locale_->language() == language_;
        layout_->ui_lang_selected()->setVisible(spoken);
        layout_->ui_lang_selected_bg()->setVisible(spoken);
    }

    Ref<ui::language_choose_window_item> layout_;
    Language* const language_;
    Ref<ILocale> locale_;
    Ref<model::IGameAssets> loader_;
    Ref<model::text::ITextStorage> texts_;
};

class LanguageChooseWindowView final : public LayoutWindow,
                                       public IWindowFromCustomLayout,
                                       public IWindowBesideLessons,
                                       public IWindowWithBackKey,
                                       public IWindowWithTouchOut {
public:
    LanguageChooseWindowView(Inject in, const Ref<ui::language_choose_window>& layout)
        : LayoutWindow(layout),
          injector_(in.injector()),
          layout_(layout),
          locale_(in),
          before_(locale_->language()) {}

    void init() override {
        // He may leave without a choice, also in the middle of a lesson.
        layout_->button_close()->setCustomTutorial(model::tutorial::CustomTutorial::NO_TUTORIAL);
        layout_->bind(this, {{"button_close_clicked", [this] { cancel(); }},
                             {"button_confirm_clicked", [this] { close(WindowResult::SUCCESS); }}});
        for (Language* each : locale_->languages()) {
            layout_->languagesContainer()->addChild(injector_.create<LanguageSelectView>(
                ui::language_choose_window_item::create(injector_), each));
        }
    }

    // The queue suspends the screen for a window without a custom layout or with the layout
    // "screen". This name keeps the screen going behind the window.
    std::string customLayoutName() const override { return "application"; }
    void touchOutOfWindow() override { cancel(); }
    void backKeyPressed() override { cancel(); }

private:
    void cancel() {
        // The second tap of a hasty player mustn't undo what the first has confirmed.
        if (!windowResult().value().isNone()) return;
        // Set before the window closes, so that whoever waits for the result doesn't hear of it
        // ahead of the change.
        locale_->setLanguage(before_);
        close();
    }

    Injector& injector_;
    Ref<ui::language_choose_window> layout_;
    Ref<ILocale> locale_;
    // Read from locale_ in the constructor, so it must stay declared below it.
    Language* const before_;
};

}  // namespace

Ref<IOfferHandle> LanguageChooseWindow::display() {
    // Each call makes a new window, since the queue takes a window object only once. It also makes
    // before_ the language of this opening.
    const auto window =
        injector_.create<LanguageChooseWindowView>(ui::language_choose_window::create(injector_));
    return offer(injector_.get<IApplicationView>()->windowsQueue(), window);
}

}  // namespace view
