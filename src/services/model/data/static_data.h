#pragma once

#include <string>
#include <utility>
#include <vector>

#include "platform/core/context.h"
#include "platform/core/logger.h"
#include "utils/package.h"
#include "utils/trigger/trigger.h"

namespace model {

/// Collects what the modules read from their files. It waits for everybody who holds it.
class StaticDataRequest final : public SuspendedTrigger {
public:
    explicit StaticDataRequest(Inject in) : injector_(in.injector()), logger_(in) {}

    /// From now on the container answers for `Parser` through the provider; an earlier one makes
    /// room.
    template <class Parser>
    void mapStaticData(const Ref<IProvider>& provider, const std::string& name = {}) {
        injector_.unmap<Parser>(name);
        injector_.map<Parser>(name).toProvider(provider);
        remember(classOf<Parser>(), name);
    }

private:
    friend class StaticData;

    void remember(Class parser, const std::string& name);

    Injector& injector_;
    Ref<ILogger> logger_;
    std::vector<std::pair<Class, std::string>> parsers_;
};
using IStaticDataRequest = StaticDataRequest;

/// Sent once, before the first screen: every module loads its data files and texts now, see
/// `LoadStaticDataAbstract`.
class NtfRequestStaticData final : public Notice<IStaticDataRequest&> {};

/// All data files and texts of the game.
class StaticData final : public virtual Object {
public:
    explicit StaticData(Inject in)
        : injector_(in.injector()), logger_(in), requestStaticData_(in) {}

    /// Asks the modules for their data. Only the first call counts.
    void start();
    /// True once everything is there. When a file is missing or wrong it stays false, and an error
    /// tells which file and why.
    Ref<ITrigger> readyStatus() const { return ready_; }

protected:
    void onDestroy() override;

private:
    void makeParsers();

    Injector& injector_;
    Ref<ILogger> logger_;
    Ref<NtfRequestStaticData> requestStaticData_;
    Ref<StaticDataRequest> request_;
    size_t next_ = 0;
    bool failed_ = false;
    Ref<Trigger> ready_ = make<Trigger>();
};
using IStaticData = StaticData;

}  // namespace model
