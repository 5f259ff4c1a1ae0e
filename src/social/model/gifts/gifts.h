#pragma once

#include <functional>
#include <map>
#include <string>

#include "platform/core/context.h"
#include "services/model/service/service.h"
#include "utils/trigger/trigger.h"

namespace model::gifts {

/// What the game server holds ready for the player. Gifts that are of use at once are taken as soon
/// as they are listed.
class Gifts final : public virtual Object {
public:
    /// Uses a gift, by the data that came with it.
    using Use = std::function<void(const ValueRecord& data)>;

    explicit Gifts(Inject in);

    /// Asks the server for them.
    void update();
    /// True while it is being asked, or gifts are being taken.
    Ref<ITrigger> busy() const { return busy_; }

private:
    void list(const ValueRecord& result);
    void recieve(const std::string& metaIds);

    Ref<service::IService> service_;
    /// By their types.
    std::map<std::string, Use> autoused_;
    const Ref<SuspendedTrigger> busy_ = make<SuspendedTrigger>(true);
};
using IGifts = Gifts;

class GiftsConfig final : public Config {
public:
    using Config::Config;
    void configure() override;
};

}  // namespace model::gifts
