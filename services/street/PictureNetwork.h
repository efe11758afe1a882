#pragma once
#include "engine/files/Json.h"
#include "services/street/Layer.h"
#include <filesystem>
#include <map>
#include <string>
#include <vector>

class Picture;

// Has learned from a million photos what a thousand kinds of things look like. Large and seldom needed, so
// nobody keeps it. The README in its folder tells where it comes from and how it computes.
class PictureNetwork {
public:
    static constexpr int Side = 224; // of what it sees

    explicit PictureNetwork(const std::filesystem::path& folder);

    // How sure it is of each vehicle; together with all other things these shares make 1.
    std::map<std::string, float> Look(const Picture& picture) const;
    // The shares of all its answers.
    std::vector<float> Compute(Layer layer) const;

private:
    Layer Next(const Layer& last, const Json& step) const;

    Json file;
    std::string numbers;
};
