#pragma once
#include <deque>
#include <string>
#include <vector>

// XP gains that the record already holds and that wait to be shown: in the lobby one after the other, or by
// the race or car that brought them.
class MVXPHandler {
public:
    struct XPAdd {
        std::string xpTitle;
        int xpAmount = 0;
    };
    struct XPTempAdd {
        std::string fromID;
        int amount = 0;
    };

    static inline std::deque<XPAdd> xpQueue;
    static inline std::vector<XPTempAdd> tempAddXPs;

    // Nothing is no gain.
    static void EnqueXP(int amount, const std::string& text);
    static void AddTempXP(int amount, const std::string& fromID);
    // The first of that id; none when there is none.
    static const XPTempAdd* GetTempXP(const std::string& fromID);
    static void RemoveTempXP(const std::string& fromID);
    // Of that id, when nobody will see them.
    static void RemoveAllTempXP(const std::string& fromID);

    static bool HasTempXP() { return !xpQueue.empty() || !tempAddXPs.empty(); }
    static float TotalMinusXP();
    static void ClearAll();

private:
    static void AddToPlayer(int amount);
};
