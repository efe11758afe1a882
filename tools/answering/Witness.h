#pragma once
#include "engine/core/Entity.h"
#include <functional>
#include <string>
#include <vector>

class Controls;

// Looks at the screen again and again while a player waits.
class Witness : Entity {
public:
    // From now on, until it goes. The question is whether the backend has done by then what it was asked for.
    void Start(std::function<bool()> isDone);

    void StopListening() { listens = false; }

    struct Sentence {
        std::string text;
        bool wasDone;
    };
    std::vector<Sentence> said; // in messages, bubbles and bars; each once
    std::vector<std::string> faults;
    std::function<bool()> isDone;

private:
    void Look();
    void Blame(const std::string& fault);
    void Listen(const Controls& controls);
    void WatchCovers(const Controls& controls, bool isDriving);

    std::vector<Sentence> asked; // stood there at the start
    bool listens = true;
    double free = 0; // when something could be pressed last
};
