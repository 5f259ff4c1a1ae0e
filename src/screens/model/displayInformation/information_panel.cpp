/*
 * Shows each requested notice as a panel that slides in over the application view, rests, slides
 * out and returns to its pool. Both pools are made once the display data reports ready, and only
 * then does the mediator register for requests. A request comes in through asyncInvoke, show fills
 * and places a panel, and a timer ends it. The request's handle must be released on each path,
 * whether the notice was shown or failed.
 */
#include "screens/model/displayInformation/information_panel.h"

#include "platform/core/time.h"
#include "screens/model/display/display_data.h"
#include "screens/view/application/application_view.h"
#include "screens/view/effects/presentation_effects.h"
#include "ui/information_panel.h"
#include "ui/information_panel_big.h"
#include "utils/collections/pool.h"
#include "utils/trigger/on_triggered.h"

namespace model::displayInformation {
namespace {

constexpr double SLIDE_SECONDS = 0.35;
/// From the moment when it begins to come until it begins to go.
constexpr double STAY_MS = 1700;

/// Draws the panels on the application view.
class DisplayInformationMediator final : public Mediator, public IAsyncReciever {
public:
    explicit DisplayInformationMediator(Inject in)
        : injector_(in.injector()), view_(in), panels_(in), displayData_(in), clouds_(in) {}

    void init() override {
        onTriggered(this, displayData_->readyStatus(), [this] {
            small_ = hold(makePool<ui::information_panel>());
            big_ = hold(makePool<ui::information_panel_big>());
            panels_->addReciever(this);
        });
    }

    // The arguments come in the order in which `display` packs them: image, text, big.
    void asyncInvoke(const Ref<ISuspended>& done, const Value&,
                     const std::vector<Value>& args) override {
        const bool shown = uncaught::guard([&] {
            show(*args[0].object<displayImage::IImage>(), args[1].object<text::ITextItem>(),
                 args[2].toBool(), done);
        });
        // show hands `done` to its timer as the last step, so after a failure nothing else would
        // release it and the request would stay open.
        if (!shown) done->release();
    }

protected:
    void onDestroy() override {
        // big_ is filled just before the mediator registers, so while it is null there is nothing
        // to remove.
        if (big_) panels_->removeReciever(this);
    }

private:
    using Panels = Pool<ClipBinding>;

    template <class Layout>
    Ref<Panels> makePool() {
        return make<Panels>(
            3, 5, [this]() -> Ref<ClipBinding> { return Layout::create(injector_); },
            [](const Ref<ClipBinding>& panel) { panel->dispose(); });
    }

    void show(displayImage::IImage& image, const Ref<text::ITextItem>& text, bool big,
              const Ref<ISuspended>& done) {
        // The timer below captures this pool by value, so the panel goes back to the one it came
        // from.
        const Ref<Panels> pool = big ? big_ : small_;
        const Ref<ClipBinding> panel = pool->pop();
        panel->clip()->setTouchable(false);
        panel->getElement<assets::ITextField>("#text")->setLocalizableText(text);
        const auto picture = image.display(panel->getElement<Container>("#iconContainer"));
        if (big) picture->pivot(PointByRatio::BOTTOM_CENTER);

        // Neither the clouds nor a window above them may hide it.
        const bool covered = clouds_->closedStatus()->triggerValue() ||
                             view_->systemWindowsContainer().numChildren() > 0;
        Container& layer =
            covered ? view_->systemEffectsContainer() : view_->windowsEffectsContainer();
        layer.addChild(panel->clip());
        layer.validate();
        const auto presentation = make<view::Presentation>(
            view_->clock(), panel->clip(), make<view::SlideEffect>(view::SlideDirection::FROM_TOP),
            SLIDE_SECONDS);
        // The time counts from the start of the slide, so of the 1700 ms the panel spends 350
        // coming in and about 1350 at rest.
        Timers::once(this, STAY_MS, [=] {
            presentation->hide();
            presentation->releaseOnHide(true, [=] {
                // The picture leaves before the panel is pooled, or the next notice would get a
                // panel that still holds it. `done` comes last, when the panel can be used again.
                picture->release();
                pool->push(panel);
                done->release();
            });
        });
    }

    Injector& injector_;
    Ref<view::IApplicationView> view_;
    Ref<IInformationPanel> panels_;
    Ref<display::IDisplayData> displayData_;
    Ref<display::IClounds> clouds_;
    Ref<Panels> small_;
    Ref<Panels> big_;
};

}  // namespace

void DisplayInformationConfig::configure() {
    map<IInformationPanel>().toSingleton();
    mediator<view::IApplicationView, DisplayInformationMediator>();
}

}  // namespace model::displayInformation
