#include "services/platform/standins/NativeHelpersStandIn.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include <SDL_clipboard.h>
#include <SDL_misc.h>

void NativeHelpersStandIn::showToast(const std::string& text) {
    toasts.push_back(text);
    Log::Plain(text);
}

// There is no share sheet: what is in the clipboard can be pasted wherever one likes.
void NativeHelpersStandIn::Share(const std::string& subject, const std::string& text) {
    CopyToClipboard(subject.empty() ? text : subject + "\n" + text);
}

void NativeHelpersStandIn::CopyToClipboard(const std::string& text) {
    clipboard = text;
    if (!Clock::IsVirtual()) SDL_SetClipboardText(text.c_str());
}

bool NativeHelpersStandIn::OpenAddress(const std::string& address) {
    bool isAllowed = false;
    for (const char* start : {"https://", "http://", "mailto:"}) isAllowed |= address.starts_with(start);
    if (!isAllowed) {
        Log::Warning("An address that is neither of the web nor of a mailbox was not opened");
        return false;
    }
    openedAddresses.push_back(address);
    return Clock::IsVirtual() || SDL_OpenURL(address.c_str()) == 0; // tests and tools open no browser
}
