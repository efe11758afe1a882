#pragma once
#include <stdexcept>
#include <string>
#include <vector>

// An error that knows where it was made.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& what);

    // Empty in release builds.
    std::string Stack() const;

private:
    std::vector<void*> frames;
};

// The callers of the present function, a line each; empty in release builds.
std::string StackText();
