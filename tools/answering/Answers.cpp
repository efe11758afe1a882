#include "engine/core/Error.h"
#include "tools/answering/Table.h"
#include <algorithm>
#include <cstdlib>
#include <iostream>
#include <sstream>

static constexpr const char* Usage =
    "Usage: tools/answers [--at-once 4] [--part '0 4'] [--shots DIR] [ACTION|all [FAULT ...]]\n"
    "Asks the backend for all that players ask it for, while requests and answers go astray in every way, "
    "and\n"
    "tells what a player would find wrong. The actions are the files in tests/answers. A picture of each "
    "failed\n"
    "case can be saved.\n"
    "Faults:";

static Table::Choice Parse(int count, char** arguments) {
    Table::Choice choice;
    for (int i = 1; i < count; ++i) {
        std::string word = arguments[i];
        if (word == "--at-once" && i + 1 < count)
            choice.atOnce = std::atoi(arguments[++i]);
        else if (word == "--part" && i + 1 < count)
            std::istringstream(arguments[++i]) >> choice.part >> choice.parts;
        else if (word == "--shots" && i + 1 < count)
            choice.shots = arguments[++i];
        else if (word.starts_with('-'))
            throw Error("unknown option " + word);
        else if (choice.action.empty())
            choice.action = word;
        else
            choice.faults.insert(word);
    }
    if (choice.action == "all") choice.action.clear();
    for (const std::string& fault : choice.faults)
        if (std::ranges::none_of(NamesOf(Fault()), [&](auto& known) { return known.name == fault; }))
            throw Error("there is no fault " + fault);
    if (choice.part >= choice.parts) throw Error("--part needs its number from 0 on, and that of all parts");
    if (choice.atOnce < 1) throw Error("--at-once needs a number");
    return choice;
}

static void PrintUsage(std::ostream& text) {
    text << Usage;
    for (const EnumName& fault : NamesOf(Fault())) text << " " << fault.name;
    text << "\n";
}

int main(int count, char** arguments) {
    if (count == 2 && arguments[1] == std::string("--help")) {
        PrintUsage(std::cout);
        return 0;
    }
    try {
        return Table(Parse(count, arguments)).Play() ? 0 : 1;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        PrintUsage(std::cerr);
        return 2;
    }
}
