#pragma once
#include "engine/core/threads/Task.h"
#include "engine/render/pictures/Picture.h"
#include "services/street/SeenCar.h"
#include <mutex>

// Finds cars in pictures. It knows the street's last photo when it sees it again, upright and in any size. In
// any other it looks for a car of that kind and colour; what a picture cannot tell is drawn from its bytes
// and the day. Any thread.
class Recognition {
public:
    explicit Recognition(const Content& content) : content(content) {}

    void Remember(const Picture& upright, const std::optional<SeenCar>& car);
    // The service's answer; none for what is no picture. Further vehicles stand behind the first.
    std::optional<Json> Recognise(std::string_view jpeg, int64_t day, int vehicles) const;

    // Ends when somebody has been told what is in a picture.
    Task<bool> NextAnswer();
    void NoteAnswer() const;

private:
    std::optional<SeenCar> FindCar(const Picture& picture, SeededRandom& random) const;
    Json Describe(const SeenCar& car, int place) const;

    const Content& content;
    mutable std::mutex lock; // for the next three
    Task<bool> nextAnswer;
    Picture lastThumbnail;
    std::optional<SeenCar> lastCar;
};
