#pragma once

#include <exception>
#include <vector>

#include "platform/display/images.h"
#include "screens/model/display/fatal_action.h"
#include "screens/utils/screen/screen_resolution.h"
#include "screens/view/application/layer.h"
#include "screens/view/application/notify.h"
#include "services/model/assets/assets_group.h"
#include "services/model/logger/logger.h"

class Application;

namespace model {
class StaticData;
}

namespace view {

class StartErrorsView;
class StartLogo;

/// The very first screen, for as long as the game loads what it can't do without.
class StaticPreloaderScreenView final : public IScreenView {
public:
    void init() override;

    Container& contentRoot() const { return *content_; }

    std::string screenName() const override { return "staticPreloader"; }
    DisplayObject* screenRoot() override { return root_.get(); }
    Container* windowsContainer() override { return windows_.get(); }

private:
    const Ref<LayoutGroup> root_ = makeLayer();
    const Ref<LayoutGroup> content_ = makeLayer();
    const Ref<LayoutGroup> windows_ = makeLayer();
};

/// Fills that screen: its picture, the row of what loads, and above both whatever goes wrong. A
/// game that is left there after an error ends as a failure.
class StaticPreloaderScreenMediator final : public Mediator, public IResolutionReciever {
public:
    explicit StaticPreloaderScreenMediator(Inject in);
    void init() override;

    void updateResolution(const Resolution& resolution) override;

private:
    void showPictures();
    void showError(const std::exception_ptr& error);

    Injector& injector_;
    Ref<StaticPreloaderScreenView> view_;
    Ref<model::IGameAssets> loader_;
    Ref<IScreenResolution> resolution_;
    Ref<model::logger::NtfErrorHappend> errorHappened_;
    Ref<StartLogo> startLogo_;
    Ref<Application> application_;
    model::display::FatalAction fatalAction_;

    Ref<model::AssetsGroup> pictures_;
    Ref<Image> logo_;
    Ref<StartErrorsView> errors_;
};

/// An icon that tips from side to side until what it stands for is ready.
class TapView final : public Container, public IAnimatable {
public:
    TapView(const Ref<Texture>& texture, Ref<Clock> clock, Ref<ITrigger> ready)
        : icon_(make<Image>(texture)), clock_(std::move(clock)), ready_(std::move(ready)) {}
    void init() override;

    void advanceTime(double seconds) override;
    /// The bounds of the icon at rest, so that the row doesn't shift.
    Rectangle ownBounds() const override { return icon_->ownBounds(); }
    void dispose() override;

protected:
    Rectangle boundsUnder(const Matrix& transform) const override {
        return transform.bounds(ownBounds());
    }

private:
    const Ref<Image> icon_;
    const Ref<Clock> clock_;
    const Ref<ITrigger> ready_;
    double phase_ = 0;
    double direction_ = 1;
};

/// The row of these icons, near the lower edge.
class StaticProfilePreloaderView final : public LayoutGroup {
public:
    explicit StaticProfilePreloaderView(Ref<Texture> icon) : icon_(std::move(icon)) {}
    void init() override;

    void addTaskTrigger(const Ref<Clock>& clock, const Ref<ITrigger>& ready) {
        addChild(make<TapView>(icon_, clock, ready));
    }

private:
    const Ref<Texture> icon_;
};

/// Starts the loading, and asks for the home screen when all services are ready.
class StaticProfilePreloaderMediator final : public Mediator {
public:
    explicit StaticProfilePreloaderMediator(Inject in);
    void init() override;

private:
    Injector& injector_;
    Ref<StaticProfilePreloaderView> view_;
    Ref<model::StaticData> staticData_;
    Ref<Clock> clock_;
    Ref<NtfRequestHomeScreen> requestHome_;
};

}  // namespace view
