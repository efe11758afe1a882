#include "game/core/settings/Configuration.h"
#include "game/core/storage/BuiltInRecord.h"

const Configuration& Configuration::Get() {
    static const Ptr<Configuration> configuration = ReadBuiltInRecord<Configuration>("configuration.json");
    return *configuration;
}
