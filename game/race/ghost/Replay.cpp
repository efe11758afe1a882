#include "game/race/ghost/Replay.h"
#include "engine/files/BinaryReader.h"

using Point = Replay::Vector3Serializer;
using Direction = Replay::Vector3NormalSerializer;

Vec3 Direction::V3() const {
    float square = 1 - x * x - z * z;
    return {x, square > 0 ? std::sqrt(square) : 0, z};
}

// Both ways go through the file's one order.
template <class Record, class Visit> static void VisitInOrder(Record& replay, Visit&& visit) {
    visit(replay.positionList);
    visit(replay.forwardList);
    visit(replay.wheelforwardList);
    visit(replay.timeStampList);
    visit(replay.wheelYOffset);
    visit(replay.endTime);
    visit(replay.playerID);
    visit(replay.carID);
    visit(replay.specialEventTime);
    visit(replay.hornEventTime);
    visit(replay.specialPositionList);
    visit(replay.specialForwardList);
}

namespace {

struct ReplayReader {
    BinaryReader& reader;

    void operator()(float& number) { number = reader.Take<float>(); }
    void operator()(std::string& text) { text = reader.TakeText(); }
    void operator()(Point& point) {
        (*this)(point.x);
        (*this)(point.y);
        (*this)(point.z);
    }
    void operator()(Direction& direction) {
        (*this)(direction.x);
        (*this)(direction.z);
    }
    template <class T> void operator()(std::vector<T>& list) {
        list = reader.TakeList([&] {
            T element{};
            (*this)(element);
            return element;
        });
    }
};

struct ReplayWriter {
    BinaryWriter& writer;

    void operator()(float number) { writer.Put(number); }
    void operator()(const std::string& text) { writer.PutText(text); }
    void operator()(const Point& point) {
        for (float number : {point.x, point.y, point.z}) writer.Put(number);
    }
    void operator()(const Direction& direction) {
        for (float number : {direction.x, direction.z}) writer.Put(number);
    }
    template <class T> void operator()(const std::vector<T>& list) { writer.PutList(list, *this); }
};

}

void Replay::Read(BinaryReader& reader) {
    VisitInOrder(*this, ReplayReader{reader});
    size_t samples = SampleCount(), special = specialPositionList.size();
    if (samples == 0) throw Error("a ghost without samples");
    if (forwardList.size() != samples || wheelforwardList.size() != samples ||
        timeStampList.size() != samples || specialForwardList.size() != special)
        throw Error("a ghost's lists differ in length");
}

std::string Replay::ToBytes() const {
    BinaryWriter writer;
    VisitInOrder(*this, ReplayWriter{writer});
    return writer.Bytes();
}
