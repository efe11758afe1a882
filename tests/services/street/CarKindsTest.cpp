#include "services/street/CarKinds.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "services/backend/Values.h"
#include <gtest/gtest.h>

static const std::filesystem::path folder = Folders::BuiltIn() / "backend/eyes";

TEST(PictureNetwork, ComputesAsItWasTaught) {
    Layer picture{PictureNetwork::Side, PictureNetwork::Side, 3, {}};
    for (int row = 0; row < picture.rows; ++row)
        for (int column = 0; column < picture.columns; ++column)
            for (int c = 0; c < 3; ++c)
                picture.values.push_back((float((7 * row + 13 * column + 50 * c) % 256) - 127.5f) / 127.5f);
    const std::vector<float> shares = PictureNetwork(folder).Compute(std::move(picture));
    for (auto [answer, share] : {std::pair(808, 0.581f), {906, 0.124f}, {688, 0.061f}, {859, 0.036f}})
        EXPECT_NEAR(shares.at(size_t(answer)), share, 0.0006f) << answer;
}

TEST(CarKinds, TellsTheLikeliestKindUnlessAVehicleIsKnownOutright) {
    const CarKinds kinds(folder);
    const std::tuple<CarKinds::Shares, const char*, float> photos[] = {
        {{{"minivan", 0.5f}, {"beach wagon", 0.3f}, {"cab", 0.1f}}, "everyday", 17.3f},
        {{{"minivan", 0.6f}, {"jeep", 0.2f}, {"beach wagon", 0.1f}}, "roomy", 21.0f},
        {{{"sports car", 0.9f}, {"racer", 0.05f}, {"convertible", 0.03f}}, "sporty", 11.1f},
        {{{"pickup", 0.4f}, {"convertible", 0.3f}, {"beach wagon", 0.1f}}, "veteran", 10.8f}};
    for (auto& [seen, name, likeness] : photos) {
        const Json& line = kinds.FindLine(seen);
        EXPECT_EQ(TextOf(line, "name"), name);
        EXPECT_NEAR(CarKinds::Likeness(line, seen), likeness, 0.06f) << name;
    }
    const Json& camper = kinds.FindLine({{"recreational vehicle", 0.7f}, {"minivan", 0.3f}});
    EXPECT_TRUE(camper["cars"].Has("roamwell"));
}

TEST(CarKinds, ASlipInTheTableIsToldWithItsFile) {
    const std::filesystem::path own = Folders::Data() / "eyes";
    for (const char* slip : {R"({"kinds": [)", R"({"kind": [{}]})", R"({"kinds": [{"start": "1"}, {}]})",
                             R"({"kinds": [{"start": 1, "answers": {"cab": "1"}}, {"start": 1}]})",
                             R"({"named": [{"answers": ["cab"]}], "kinds": [{"start": 1}]})"}) {
        Files::Write("kinds.json", slip, own);
        for (const char* name : {"layers.json", "numbers.bin"})
            if (!Files::Exists(name, own)) std::filesystem::create_symlink(folder / name, own / name);
        try {
            CarKinds(own).FindLine({{"cab", 1.0f}});
            ADD_FAILURE() << slip;
        } catch (const Error& error) {
            EXPECT_TRUE(std::string(error.what()).starts_with("backend/eyes/kinds.json: ")) << error.what();
        }
    }
}
