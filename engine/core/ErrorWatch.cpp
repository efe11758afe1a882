#include "engine/core/ErrorWatch.h"
#include "engine/core/Log.h"

ErrorWatch::ErrorWatch() {
    Log::OnMessage().Add(this, [this](const Log::Message& message) {
        if (message.level >= Log::Level::Error) OnError(message.text);
    });
}

void ErrorWatch::OnError(const std::string& text) {
    bool isExpected = false;
    for (auto& [words, hasCome] : expected)
        if (text.find(words) != std::string::npos) isExpected = hasCome = true;
    if (!isExpected) unexpected += "an error was logged: " + text + "\n";
}

std::string ErrorWatch::Faults() const {
    std::string faults = unexpected;
    for (auto& [words, hasCome] : expected)
        if (!hasCome) faults += "an expected error has not come: " + words + "\n";
    return faults;
}
