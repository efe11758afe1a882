#include "game/shell/Configuration.h"
#include "game/shell/storage/BuiltInRecord.h"

const Configuration& Configuration::Get() {
    static const Ptr<Configuration> configuration = ReadBuiltInRecord<Configuration>("configuration.json");
    return *configuration;
}
