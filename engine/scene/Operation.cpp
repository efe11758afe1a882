#include "engine/scene/Operation.h"

double Argument::Number() const {
    if (auto* flag = std::get_if<bool>(&value)) return *flag;
    if (auto* whole = std::get_if<int>(&value)) return *whole;
    if (auto* real = std::get_if<float>(&value)) return *real;
    Refuse();
}

void Argument::Refuse() { throw Error("an operation was called with an argument of the wrong kind"); }
