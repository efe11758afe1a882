#pragma once
#include "engine/core/math/Math.h"
#include <string>
#include <vector>

class BinaryReader;

// A recorded run, as it is kept, uploaded and raced against. Each sample has one entry in each of the first
// four lists, and in both of the special ones unless these are empty. Times are real seconds since the start.
struct Replay {
    struct Vector3Serializer {
        Vector3Serializer() = default;
        Vector3Serializer(const Vec3& point) : x(point.x), y(point.y), z(point.z) {}
        Vec3 V3() const { return {x, y, z}; }

        float x = 0, y = 0, z = 0;
    };
    // A direction without its height, which comes back as the way up.
    struct Vector3NormalSerializer {
        Vector3NormalSerializer() = default;
        Vector3NormalSerializer(const Vec3& direction) : x(direction.x), z(direction.z) {}
        Vec3 V3() const;

        float x = 0, z = 0;
    };

    std::vector<Vector3Serializer> positionList;
    std::vector<Vector3NormalSerializer> forwardList;
    std::vector<float> wheelforwardList; // how far the front wheels are turned, 0 to 360
    std::vector<float> timeStampList;
    float wheelYOffset = 0;
    float endTime = -1; // until the finish
    std::string playerID, carID;
    std::vector<float> specialEventTime;
    std::vector<float> hornEventTime; // always empty
    // Of what the car pulls.
    std::vector<Vector3Serializer> specialPositionList;
    std::vector<Vector3NormalSerializer> specialForwardList;

    size_t SampleCount() const { return positionList.size(); }

    // Raises an error for anything but a whole recording. It comes from another player.
    void Read(BinaryReader& reader);
    std::string ToBytes() const;
};
