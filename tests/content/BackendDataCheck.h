#pragma once
#include "tests/content/ContentPart.h"

// What the backend's stand-in plays with: races, missions, goods, other players.
class BackendDataCheck : public ContentPart {
public:
    using ContentPart::ContentPart;
    void Run() const;

private:
    void Settings() const;
    void SeenCars() const;
    void Races() const;
    void Missions() const;
    void Shop() const;
    void Accounts() const;
};
