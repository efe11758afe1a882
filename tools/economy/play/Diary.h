#pragma once
#include "tools/economy/play/Temper.h"
#include <map>
#include <string>
#include <vector>

// A new player's days, of three sittings each. Needs virtual time.
struct Diary {
    Diary(const Temper& temper, int seed, int dayCount);
    // How often a new player who stays for an hour did each deed.
    static std::map<std::string, int> FirstHour(Temper temper, int seed);

    // Counted from 1: the first on which a figure was at least so high. Past the last when there is none.
    int FirstDay(const std::string& figure, int least = 1) const;
    int Sum(const std::string& figure) const;
    // 0 where nothing was noted.
    int At(int day, const std::string& figure) const;

    // What the account held in the evening, and how often each deed was done.
    std::vector<std::map<std::string, int>> days;
};
