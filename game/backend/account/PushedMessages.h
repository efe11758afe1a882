#pragma once
#include "engine/core/Event.h"
#include "game/backend/BackendTopic.h"
#include <string>

struct PushedMessage;

// Acts on what the backend tells without being asked: loads anew what has changed, or tells the player.
class PushedMessages : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // What the player is to read.
    struct News {
        std::string key, title, text;
        bool leadsToRaces = false;
        std::string race; // its id, where it is about one
    };
    Event<const News&> onNews;

    void OnScriptMessageReceived(const PushedMessage& message);
    // Mends letters that were sent in the wrong coding.
    static std::string ConvertString(std::string s);

private:
    // False for what only the player needs to know.
    bool HandleByKey(const std::string& key, const PushedMessage& message);
    void UpdateSettings();
    static void ClearDurablesFromGameSparks();
    static void SendDurablesFromGameSparks();
    void TellPlayer(const std::string& key, const PushedMessage& message);

    double lastrace_closed = -1000;
};
