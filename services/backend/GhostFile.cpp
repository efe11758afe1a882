#include "services/backend/GhostFile.h"
#include "engine/files/BinaryReader.h"
#include <cmath>

// Takes a list of points with so many numbers each, and answers how many there are.
static size_t Points(BinaryReader& reader, int numbers) {
    return reader
        .TakeList([&] {
            for (int i = 0; i < numbers; ++i)
                if (!std::isfinite(reader.Take<float>())) throw Error("a recorded point is nowhere");
            return true;
        })
        .size();
}

std::optional<GhostFile> GhostFile::Read(std::string_view bytes) try {
    BinaryReader reader(bytes);
    size_t samples = Points(reader, 3);
    bool isEven = Points(reader, 2) == samples; // directions
    isEven &= Points(reader, 1) == samples;     // wheels
    isEven &= Points(reader, 1) == samples;     // time stamps
    reader.Take<float>();                       // wheel height
    GhostFile ghost{reader.Take<float>()};
    reader.TakeText(); // player
    reader.TakeText(); // car
    Points(reader, 1); // special events
    Points(reader, 1); // horns
    size_t special = Points(reader, 3);
    isEven &= Points(reader, 2) == special && (special == 0 || special == samples);
    if (!isEven || !reader.IsAtEnd() || !std::isfinite(ghost.endTime)) return {};
    return ghost;
} catch (const Error&) {
    return {};
}
