#include "services/street/PhotoFrame.h"
#include "engine/render/pictures/Photo.h"
#include <algorithm>

Picture PhotoFrame::Around(const Picture& photo, glm::ivec2 frame, glm::ivec2 shown) {
    float scale = std::min(float(shown.x) / float(photo.width), float(shown.y) / float(photo.height));
    Picture whole = photo.Scaled(std::clamp(int(float(photo.width) * scale + 0.5f), 1, shown.x),
                                 std::clamp(int(float(photo.height) * scale + 0.5f), 1, shown.y));
    Picture framed = Photo::Shrunk(photo, 3, 3).Scaled(frame.x, frame.y);
    for (int y = 0; y < whole.height; ++y)
        std::copy_n(whole.At(0, y), whole.width * 4,
                    framed.At((frame.x - whole.width) / 2, (frame.y - whole.height) / 2 + y));
    return framed;
}

// So many lines at either end have no edge along them.
template <class At> static int CountBlurred(int lines, int length, int most, At at) {
    constexpr int Edge = 16;
    auto isBlurred = [&](int line) {
        for (int i = 1; i < length; ++i)
            if (std::abs(at(line, i)[1] - at(line, i - 1)[1]) > Edge) return false;
        return true;
    };
    int blurred = 0;
    while (blurred < most && isBlurred(blurred) && isBlurred(lines - 1 - blurred)) ++blurred;
    return blurred;
}

Picture PhotoFrame::WithoutSides(const Picture& framed) {
    int side = CountBlurred(framed.width, framed.height, framed.width / 3,
                            [&](int x, int y) { return framed.At(x, y); });
    return Photo::Middle(framed, framed.width - 2 * side, framed.height);
}

Picture PhotoFrame::Without(const Picture& framed) {
    const Picture photo = WithoutSides(framed);
    int strip = CountBlurred(photo.height, photo.width, photo.height * 2 / 5,
                             [&](int y, int x) { return photo.At(x, y); });
    return Photo::Middle(photo, photo.width, photo.height - 2 * strip);
}
