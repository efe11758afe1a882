#include "services/platform/standins/NativeHelpersStandIn.h"
#include "engine/core/Device.h"
#include "engine/core/Log.h"

void NativeHelpersStandIn::showToast(const std::string& text) {
    toasts.push_back(text);
    Log::Print(text);
}

// There is no share sheet: what is in the clipboard can be pasted wherever one likes.
void NativeHelpersStandIn::Share(const std::string& subject, const std::string& text) {
    CopyToClipboard(subject.empty() ? text : subject + "\n" + text);
}

void NativeHelpersStandIn::CopyToClipboard(const std::string& text) { Device::SetClipboard(text); }
bool NativeHelpersStandIn::OpenAddress(const std::string& address) { return Device::OpenLink(address); }
