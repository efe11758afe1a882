#pragma once
#include "engine/scene/Object.h"

// A place on a spline.
struct SplineSample {
    double percent = 0;
    Vec3 position{0, 0, 0}, direction = Forward, up = Up;
    Quat rotation = NoRotation; // looks along the direction
};

// A smooth way through some points, open or closed. Percents run from 0 to 1 and are shares of its length.
class Spline : public Component {
public:
    void SetPoints(std::vector<Vec3> newPoints, bool closed);
    std::vector<Vec3> WorldPoints() const;

    float Length() const { return float(Measure().length); }
    double PercentAt(double distance) const;
    double DistanceAt(double percent) const { return percent * Measure().length; }
    SplineSample At(double percent) const;
    Vec3 PositionAt(double percent) const;

    // The percent nearest to a point within a range; exactly its end where that lies nearest. A range that
    // starts above its end stands for both ends of the spline.
    double Project(const Vec3& point, double from = 0, double to = 1) const;

private:
    // A cubic from one point to the next, in the world.
    struct Piece {
        Vec3 start, leaving, arriving, end;

        Vec3 At(float t) const;
        Vec3 DirectionAt(float t) const;
    };
    // What queries need, made once.
    struct Table {
        std::vector<Piece> pieces;
        // Several a piece, evenly by its own parameter.
        std::vector<Vec3> positions;
        std::vector<double> distances;
        double length = 0;
        Mat4 matrix{0};
    };
    // A whole number is a sample of the table.
    using Parameter = double;

    const Table& Measure() const;
    void MakePieces() const;
    Parameter ParameterAt(double percent) const;
    double PercentOf(Parameter parameter) const;
    Vec3 PointAt(Parameter parameter) const;
    Vec3 DirectionAt(Parameter parameter) const;

    std::vector<Vec3> points; // in the object's own space
    bool isClosed = false;
    mutable Table table;

    SCENE_FIELDS(points, isClosed)
};
