#include "engine/audio/AudioClip.h"
#include "engine/scene/assets/Assets.h"
#include <algorithm>
#include <cmath>
#include <filesystem>
#include <gtest/gtest.h>

// Nobody listens to a test, so the samples themselves are looked at.
class SoundsTest : public testing::TestWithParam<std::string> {};

TEST_P(SoundsTest, AreHeardAndNeverCrack) {
    for (const std::string& name : Assets::Names("sounds/" + GetParam())) {
        SCOPED_TRACE(name);
        auto clip = Assets::Load<AudioClip>(name);
        const Score& score = clip->GetScore();
        Samples samples = score.Play();
        auto count = size_t(samples.channels), size = samples.data.size() / count;
        EXPECT_NEAR(double(size) / Samples::Rate, clip->Length(), 0.001);
        for (size_t channel = 0; channel < count; ++channel) {
            auto at = [&](size_t i) { return samples.data[i * count + channel] / 32768.0; };
            double sum = 0, power = 0, peak = 0, steepest = 0;
            for (size_t i = 0; i < size; ++i) {
                sum += at(i);
                power += at(i) * at(i);
                peak = std::max(peak, std::abs(at(i)));
                if (i > 0) steepest = std::max(steepest, std::abs(at(i) - at(i - 1)));
            }
            EXPECT_LT(peak, 0.92);
            EXPECT_GT(std::sqrt(power / double(size)), 0.01);
            EXPECT_LT(std::abs(sum / double(size)), 0.001);
            if (score.loops) {
                EXPECT_LE(std::abs(at(0) - at(size - 1)), steepest);
            } else {
                EXPECT_LT(std::abs(at(0)), 0.01);
                EXPECT_LT(std::abs(at(size - 1)), 0.001);
            }
        }
    }
}

static std::vector<std::string> SoundFiles() {
    std::vector<std::string> files;
    for (auto& entry : std::filesystem::directory_iterator(Assets::Path("sounds")))
        if (entry.path().stem() != "instruments") files.push_back(entry.path().stem());
    std::ranges::sort(files);
    return files;
}

INSTANTIATE_TEST_SUITE_P(Content, SoundsTest, testing::ValuesIn(SoundFiles()),
                         [](auto& info) { return info.param; });
