/*
 * Writes into each vertex how far the wind may move it, looked up by the shape's name: plants sway
 * more towards their top, cloths flutter where a small function of the position says so. A name in
 * neither table leaves the shape as it was.
 */
#include <algorithm>

#include "game/devtools/trackbuilder/shapes/shape_kinds.h"

namespace game {
namespace {

// Metres that the top gives way; further down it is less and less.
constexpr std::pair<std::string_view, float> kPlants[] = {
    {"dry-grass", 0.2f},  {"grass", 0.2f}, {"yucca", 0.07f}, {"fern", 0.16f},    {"flowers", 0.16f},
    {"sagebrush", 0.08f}, {"bush", 0.1f},  {"reeds", 0.45f}, {"fir", 0.4f},      {"pine", 0.7f},
    {"birch", 0.6f},      {"oak", 0.35f},  {"maple", 0.4f},  {"mangrove", 0.3f}, {"cypress", 0.6f}};

// Metres that a point flutters.
constexpr std::pair<std::string_view, float (*)(Vec3)> kCloths[] = {
    {"flag", [](Vec3 at) { return at.x > 0.1f ? 0.12f : 0; }},
    {"feather", [](Vec3 at) { return 0.13f * std::max(at.x - 0.04f, 0.0f); }},
    {"start-gate", [](Vec3 at) { return at.y > 6 && std::abs(at.x) > 4.5f ? 0.2f : 0; }},
    {"goal-gate", [](Vec3 at) { return at.y > 6 && std::abs(at.x) > 4.5f ? 0.2f : 0; }},
    {"person", [](Vec3 at) { return at.y > 1.65f && std::abs(at.x) > 0.25f ? 0.16f : 0.03f * at.y; }}};

}  // namespace

void Loosen(std::string_view name, Shape& shape) {
  // Starting just above zero keeps the division below sound for a shape that is flat or has no
  // vertices.
  float top = 0.01f;
  for (const Shape::Vertex& vertex : shape.vertices) top = std::max(top, vertex.position.y);
  for (const auto& [plant, sway] : kPlants) {
    if (plant != name) continue;
    for (Shape::Vertex& vertex : shape.vertices) {
      // Squared, so the foot stands still: halfway up a pine the sway is 0.7 * 0.25 = 0.175 m.
      // What lies below the ground counts as 0.
      float height = Clamp01(vertex.position.y / top);
      vertex.loose.x = sway * height * height;
    }
  }
  for (const auto& [cloth, flutter] : kCloths) {
    if (cloth != name) continue;
    // Positions are compared with fixed metres, so the shape must still have its own size and
    // origin here. The lower limit matters for points of a person below y = 0.
    for (Shape::Vertex& vertex : shape.vertices) vertex.loose.y = std::max(flutter(vertex.position), 0.0f);
  }
}

}  // namespace game
