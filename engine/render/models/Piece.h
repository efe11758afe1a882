#pragma once
#include "engine/render/models/skin/Skin.h"

// What all pieces of a model have in common.
struct Piece {
    Vec3 at{0, 0, 0}, turn{0, 0, 0};
    int count = 1, rows = 1; // of the same, a step apart
    Vec3 step{0, 0, 0}, rowStep{0, 0, 0};
    bool isPair = false; // the same once more on the left
    int copies = 1;      // all around the Z axis
    Surface color;
    bool isSmooth = false; // light runs over its bends without a step

    // Puts what was built around the origin into its place.
    void Place(const Skin& built, Skin& model) const;

    FIELDS(at, turn, count, step, rows, rowStep, isPair, copies, color, isSmooth)
};

// A block; its top may be smaller, and its edges cut off.
struct Box : Piece {
    Vec3 size{10, 10, 10};
    float round = 0;
    Vec2 top{1, 1}; // shares of width and length
    std::vector<Carving> carvings;

    Skin Build() const;

    FIELDS_AFTER(Piece, size, round, top, carvings)
};

// Turned about its own Z axis: lamps, pipes, wheels, barrels.
struct Turned : Piece {
    std::vector<Vec2> profile; // place along the axis and radius
    int sides = 12;

    Skin Build() const;

    FIELDS_AFTER(Piece, profile, sides)
};

// A single face that looks along its Z axis: a window, a painted line.
struct Plate : Piece {
    Vec2 size{10, 10};

    Skin Build() const;

    FIELDS_AFTER(Piece, size)
};

// A flat picture that faces along its Z axis; its texture covers it once.
struct Sheet : Piece {
    Vec2 size{10, 10};

    void AddTo(Mesh& mesh) const;

    FIELDS_AFTER(Piece, size)
};

// A bar along a line of points.
struct Tube : Piece {
    std::vector<Vec3> line;
    float radius = 2;
    int sides = 6;

    Skin Build() const;

    FIELDS_AFTER(Piece, line, radius, sides)
};
