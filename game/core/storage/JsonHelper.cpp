#include "game/core/storage/JsonHelper.h"
#include <cstdlib>
#include <cxxabi.h>

void JsonHelper::LogFailure(const std::type_info& expected) {
    std::unique_ptr<char, decltype(&std::free)> readable(
        abi::__cxa_demangle(expected.name(), nullptr, nullptr, nullptr), std::free);
    std::string name = readable ? readable.get() : expected.name();
    size_t scope = name.find('<') == std::string::npos ? name.rfind("::") : std::string::npos;
    if (scope != std::string::npos) name.erase(0, scope + 2);
    MVDebug::Log("Json deserialization failed. Expected type: " + name, MVLogType::EXCEP, true);
}
