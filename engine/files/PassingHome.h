#pragma once
#include <filesystem>

// A fresh home folder for one run of a tool. It goes with all that was written into it.
class PassingHome {
public:
    PassingHome();
    PassingHome(const PassingHome&) = delete;
    ~PassingHome();

private:
    std::filesystem::path path;
};
