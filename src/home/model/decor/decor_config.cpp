#include "home/model/decor/decor_config.h"

#include "home/model/decor/decor_list.h"

namespace model::decor {

void DecorConfig::configure() {
    map<NtfDecorAdded>().toSingleton();
    map<NtfDecorRemoved>().toSingleton();
    map<NtfDecorViewPlaced>().toSingleton();
}

}  // namespace model::decor
