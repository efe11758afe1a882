#include "engine/core/Error.h"
#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>
#include <memory>

namespace {

std::vector<void*> CaptureFrames() {
#ifdef NDEBUG
    return {};
#else
    std::vector<void*> frames(24);
    frames.resize(backtrace(frames.data(), int(frames.size())));
    return frames;
#endif
}

std::string Describe(const std::vector<void*>& frames) {
    std::string text;
    for (size_t i = 2; i < frames.size(); ++i) {
        Dl_info info;
        if (!dladdr(frames[i], &info) || !info.dli_sname) continue;
        int status = 0;
        std::unique_ptr<char, decltype(&free)> name(
            abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status), &free);
        text += status == 0 ? name.get() : info.dli_sname;
        text += '\n';
    }
    return text;
}

}

Error::Error(const std::string& what) : std::runtime_error(what), frames(CaptureFrames()) {}

std::string Error::Stack() const { return Describe(frames); }

std::string StackText() { return Describe(CaptureFrames()); }
