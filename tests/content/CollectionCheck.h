#pragma once
#include "tests/content/ContentPart.h"

// The collections that the backend publishes.
class CollectionCheck : public ContentPart {
public:
    using ContentPart::ContentPart;
    void Run() const;

private:
    void Versions() const;
    void Cars() const;
    void Tracks() const;
    void Items() const;
    void Toolboxes() const;
    void DriverLevels() const;
    void StatScaling() const;
    void Achievements() const;
};
