#pragma once

#include <functional>

#include "screens/view/screen/screen_view.h"

namespace view {

/// A screen in the hands of whoever showed it.
class IScreenHandle : public virtual Object {
public:
    using Handler = std::function<void(IScreenView* screen)>;

    /// Calls `handler` once, when another screen takes its place; if that was before, at once and
    /// with null.
    virtual void addScreenResultHandler(Object* owner, Handler handler) = 0;
};

/// Released when the screen is taken off; its resources go with it.
class ScreenHandle final : public IScreenHandle, public ISuspended {
public:
    explicit ScreenHandle(Ref<IScreenView> screen, Ref<ISuspended> resources = nullptr)
        : screen_(std::move(screen)), resources_(std::move(resources)) {}

    void addScreenResultHandler(Object* owner, Handler handler) override;
    void release() override;

private:
    Ref<IScreenView> screen_;
    Ref<ISuspended> resources_;
    bool released_ = false;
    Signal<IScreenView*> result_;
};

/// Stands for the handle of a screen that is still being loaded.
class ScreenHandleProxy final : public IScreenHandle, public ISuspended {
public:
    /// A proxy that was released already releases the handle at once.
    void setOrigin(const Ref<ScreenHandle>& origin);

    void addScreenResultHandler(Object* owner, Handler handler) override;
    void release() override;

private:
    Ref<ScreenHandle> origin_;
    bool released_ = false;
    Signal<IScreenView*> result_;
};

}  // namespace view
