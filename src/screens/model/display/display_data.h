#pragma once

#include "platform/core/injector.h"
#include "platform/core/signal.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model {
class StaticData;
}

namespace model::display {

class ScreenAssetsGroup;

/// The pictures that every screen and window shares. Nothing of the game proper is shown before
/// they are there.
class IDisplayData : public virtual Object {
public:
    virtual Ref<ITrigger> readyStatus() const = 0;
};

/// Waits for everybody who holds it: modules that load display data of their own.
class DisplayDataRequest final : public SuspendedTrigger {
public:
    using SuspendedTrigger::SuspendedTrigger;
};
using IDisplayDataRequest = DisplayDataRequest;

/// Sent once, when all data files are read.
class NtfRequestDisplayData final : public Notice<IDisplayDataRequest&> {};

/// Loads the system atlases and keeps them until the game ends.
class DisplayData final : public IDisplayData {
public:
    explicit DisplayData(Inject in);
    void init() override;

    Ref<ITrigger> readyStatus() const override { return ready_; }

private:
    void load();

    Injector& injector_;
    Ref<StaticData> staticData_;
    Ref<ScreenAssetsGroup> assets_;
    Ref<NtfRequestDisplayData> requestDisplayData_;
    const Ref<DisplayDataRequest> request_ = make<DisplayDataRequest>();
    const Ref<Trigger> ready_ = make<Trigger>();
};

}  // namespace model::display
