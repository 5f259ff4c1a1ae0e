#include "services/model/dataStorageRemote/remote_data_storage_config.h"

#include "services/config/main_config.h"
#include "services/model/dataStorageRemote/push_patch.h"
#include "services/model/dataStorageRemote/remote_data_controller.h"

namespace model::dataStorageRemote {
namespace {

/// Alone nobody needs the connection, but the server's clock is set by its login.
class OpenDataConnection final : public Command {
public:
    explicit OpenDataConnection(Inject in) : injector_(in.injector()) {}
    void execute() override { injector_.get<IRemoteDataStorageConnection>(); }

private:
    Injector& injector_;
};

void mapRemoteTables(CommandMap& commands, const config::ConfigEnvironment& env) {
    if (env.servicesRoot().empty()) return;
    commands.map<dataStorage::NtfRequestDataProxyControllers, RegisterRemoteDataController>();
    if (env.readonly()) {
        commands.map<NtfBufferPatchCreated, FakePushPatch>();
    } else {
        commands.map<NtfBufferPatchCreated, PushPatch>();
    }
}

}  // namespace

void RemoteDataStorageConfigDevice::configure() {
    Config::configure<config::MainConfig, service::ServiceConfig, time::TimeConfig>();
    map<NtfBufferPatchCompleted>().toSingleton();
    map<IRemoteDataStorageConnection>().toSingleton();
    map<IDataConnection>().toMapping<IRemoteDataStorageConnection>();
    command<config::NtfInit, OpenDataConnection>();
    context().addConfigHandler<config::ConfigEnvironment>(
        [&commands = context().commands()](config::ConfigEnvironment& env) {
            mapRemoteTables(commands, env);
        });
}

}  // namespace model::dataStorageRemote
