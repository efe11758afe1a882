#pragma once
#include "engine/render/Mesh.h"
#include <span>

// Adds plain shapes with flat faces to the last part of a mesh.
namespace Shapes {

Vec3 NormalOf(std::span<const Vec3> face);
void AddFace(Mesh& mesh, std::span<const Vec3> corners, const Color32& color);
void AddBox(Mesh& mesh, const Vec3& center, const Vec3& size, const Color& color);
// Turned about the Y axis; the profile holds radius and height, from the bottom up.
void AddTurned(Mesh& mesh, const Vec3& center, const std::vector<Vec2>& profile, int sides,
               const Color& color);
// An outline in X and Y, clockwise as seen from the front, pulled from z to z + depth. It must be convex.
void AddPulled(Mesh& mesh, const std::vector<Vec2>& outline, float z, float depth, const Color& color);

}
