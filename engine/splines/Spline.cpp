#include "engine/splines/Spline.h"
#include <algorithm>
#include <glm/geometric.hpp>

REGISTER_COMPONENT(Spline);

static constexpr int SamplesInPiece = 16;
static constexpr double Rounding = 0.01; // of distances

Vec3 Spline::Piece::At(float t) const {
    float s = 1 - t;
    return start * (s * s * s) + leaving * (3 * s * s * t) + arriving * (3 * s * t * t) + end * (t * t * t);
}

Vec3 Spline::Piece::DirectionAt(float t) const {
    float s = 1 - t;
    Vec3 way = (leaving - start) * (s * s) + (arriving - leaving) * (2 * s * t) + (end - arriving) * (t * t);
    // Where the curve stands still it leaves along its chord.
    return glm::length(way) > 1e-5f ? Normalized(way) : Normalized(end - start);
}

void Spline::SetPoints(std::vector<Vec3> newPoints, bool closed) {
    points = std::move(newPoints);
    isClosed = closed;
    table = {};
}

std::vector<Vec3> Spline::WorldPoints() const {
    std::vector<Vec3> places;
    for (const Vec3& point : points) places.push_back(GetTransform().PointToWorld(point));
    return places;
}

void Spline::MakePieces() const {
    std::vector<Vec3> places = WorldPoints(), along;
    size_t count = places.size();
    for (size_t i = 0; i < count; ++i) {
        size_t before = i > 0 ? i - 1 : isClosed ? count - 1 : 0;
        size_t after = i + 1 < count ? i + 1 : isClosed ? 0 : i;
        along.push_back(Normalized(places[after] - places[before]));
    }
    for (size_t i = 0; i + (isClosed ? 0 : 1) < count; ++i) {
        size_t next = (i + 1) % count;
        // This length makes a circle's points a circle.
        float halfTurn = std::sqrt(std::max(1 + glm::dot(along[i], along[next]), 0.0f) / 2);
        float reach = glm::distance(places[i], places[next]) / (1.5f * (1 + halfTurn));
        table.pieces.push_back(
            {places[i], places[i] + along[i] * reach, places[next] - along[next] * reach, places[next]});
    }
}

const Spline::Table& Spline::Measure() const {
    const Mat4& matrix = GetTransform().Matrix();
    if (table.matrix == matrix) return table;
    table = {};
    table.matrix = matrix;
    MakePieces();
    if (table.pieces.empty()) {
        Vec3 place = points.empty() ? GetTransform().Position() : WorldPoints()[0];
        table.pieces.push_back({place, place, place, place});
    }
    table.positions.push_back(table.pieces[0].start);
    table.distances.push_back(0);
    for (const Piece& piece : table.pieces)
        for (int i = 1; i <= SamplesInPiece; ++i) {
            constexpr int Parts = 4;
            for (int part = 1; part <= Parts; ++part) {
                float t = (float(i - 1) + float(part) / Parts) / SamplesInPiece;
                Vec3 position = piece.At(t), before = piece.At(t - 1.0f / (Parts * SamplesInPiece));
                table.length += glm::distance(before, position);
            }
            table.positions.push_back(piece.At(float(i) / SamplesInPiece));
            table.distances.push_back(table.length);
        }
    return table;
}

double Spline::PercentAt(double distance) const {
    double length = Measure().length;
    return length > 0 ? distance / length : 0;
}

Spline::Parameter Spline::ParameterAt(double percent) const {
    const auto& distances = table.distances;
    double distance = std::clamp(percent, 0.0, 1.0) * table.length;
    auto above = std::upper_bound(distances.begin() + 1, distances.end() - 1, distance);
    double span = *above - above[-1];
    return double(above - distances.begin() - 1) + (span > 0 ? (distance - above[-1]) / span : 0);
}

double Spline::PercentOf(Parameter parameter) const {
    size_t sample = std::min(size_t(parameter), table.distances.size() - 2);
    double from = table.distances[sample], to = table.distances[sample + 1];
    return table.length > 0 ? (from + (to - from) * (parameter - double(sample))) / table.length : 0;
}

Vec3 Spline::PointAt(Parameter parameter) const {
    size_t piece = std::min(size_t(parameter) / SamplesInPiece, table.pieces.size() - 1);
    return table.pieces[piece].At(float(parameter / SamplesInPiece - double(piece)));
}

Vec3 Spline::DirectionAt(Parameter parameter) const {
    size_t piece = std::min(size_t(parameter) / SamplesInPiece, table.pieces.size() - 1);
    return table.pieces[piece].DirectionAt(float(parameter / SamplesInPiece - double(piece)));
}

Vec3 Spline::PositionAt(double percent) const {
    Measure();
    return PointAt(ParameterAt(percent));
}

SplineSample Spline::At(double percent) const {
    Measure();
    Parameter parameter = ParameterAt(percent);
    Vec3 direction = DirectionAt(parameter);
    Quat rotation = LookRotation(direction);
    return {percent, PointAt(parameter), direction, rotation * Up, rotation};
}

double Spline::Project(const Vec3& point, double from, double to) const {
    from = std::clamp(from, 0.0, 1.0);
    to = std::clamp(to, 0.0, 1.0);
    if (from > to) {
        double late = Project(point, from, 1), early = Project(point, 0, to);
        bool isLate = glm::distance(PositionAt(late), point) < glm::distance(PositionAt(early), point);
        return isLate ? late : early;
    }
    Measure();
    Parameter first = ParameterAt(from), last = ParameterAt(to), best = first;
    float nearest = glm::distance(PointAt(first), point);
    if (float distance = glm::distance(PointAt(last), point); distance < nearest) {
        nearest = distance;
        best = last;
    }
    // The starts of the pieces tell how near it is at least. Along the curve it comes no faster nearer than
    // that goes on, so most samples are passed by.
    size_t i = size_t(std::ceil(first)), end = size_t(last) + 1;
    float bound = nearest;
    for (size_t start = i; start < end; start += SamplesInPiece)
        bound = std::min(bound, glm::distance(table.positions[start], point));
    nearest *= nearest;
    const auto& distances = table.distances;
    while (i < end) {
        Vec3 way = table.positions[i] - point;
        float distance = glm::dot(way, way);
        if (distance < nearest) {
            nearest = distance;
            best = double(i);
        }
        double next = distances[i] + std::sqrt(distance) - bound - Rounding;
        if (++i < end && distances[i] < next)
            i = size_t(std::lower_bound(distances.begin() + std::ptrdiff_t(i), distances.end(), next) -
                       distances.begin());
    }
    // Between the samples beside it the distance has one lowest point.
    Parameter low = std::max(first, best - 1), high = std::min(last, best + 1);
    for (int i = 0; i < 20 && high - low > 1e-4; ++i) {
        Parameter middle = (low + high) / 2;
        (glm::dot(point - PointAt(middle), DirectionAt(middle)) > 0 ? low : high) = middle;
    }
    if (high >= last) return to;
    if (low <= first) return from;
    return std::clamp(PercentOf((low + high) / 2), from, to);
}
