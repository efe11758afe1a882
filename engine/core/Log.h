#pragma once
#include "engine/core/Event.h"
#include <exception>
#include <string>

// The engine's messages. Any thread may write; the listeners run on the main thread.
namespace Log {

enum class Level { Plain, Printed, Warning, Error, Exception };

struct Message {
    Level level;
    std::string text, stack;
};

// For listeners alone; all others go to the terminal too.
void Plain(const std::string& text);
void Print(const std::string& text);
void Warning(const std::string& text);
void Failure(const std::string& text);
void Write(Message message);
// Reports what a callback let escape, naming where it came from.
void Report(const std::exception& error, const std::string& where);

Event<const Message&>& OnMessage();

// Runs a callback of the game: an error ends it alone, with a line in the log.
template <class Action> bool Guarded(const char* where, Action&& action) {
    try {
        action();
        return true;
    } catch (const std::exception& error) {
        Report(error, where);
        return false;
    }
}

}
