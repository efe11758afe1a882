#include "engine/core/Log.h"
#include "engine/core/Error.h"
#include "engine/core/threads/MainQueue.h"
#include <cstdio>

Event<const Log::Message&>& Log::OnMessage() {
    static Event<const Message&> event;
    return event;
}

void Log::Write(Message message) {
    static const char* const names[] = {"", "", "warning: ", "error: ", "exception: "};
    std::string line = names[int(message.level)] + message.text + "\n" + message.stack;
    if (message.level != Level::Plain) std::fwrite(line.data(), 1, line.size(), stderr);
    if (MainQueue::IsMainThread())
        OnMessage().Raise(message);
    else
        MainQueue::Post([message] { OnMessage().Raise(message); });
}

void Log::Plain(const std::string& text) { Write({Level::Plain, text, ""}); }
void Log::Print(const std::string& text) { Write({Level::Printed, text, ""}); }
void Log::Warning(const std::string& text) { Write({Level::Warning, text, ""}); }
void Log::Failure(const std::string& text) { Write({Level::Error, text, StackText()}); }

void Log::Report(const std::exception& error, const std::string& where) {
    auto* own = dynamic_cast<const Error*>(&error);
    Write({Level::Exception, where + ": " + error.what(), own ? own->Stack() : ""});
}
