#pragma once

#include <array>
#include <vector>

#include "game/devtools/trackbuilder/track_properties.h"
#include "game/devtools/trackbuilder/track_terrain.h"

namespace game {

struct TerrainVertex {
  Vec3 position;
  Vec3 normal{0, 1, 0};
  Vec2 uv;
};
using VertexStrip = std::vector<TerrainVertex>;

// A cut across the track: three points of the road and the land on both sides.
struct GeneratedTerrainSlice {
  std::array<TerrainVertex, 3> roadVertices;  // foreground edge, centre, background edge
  Vec4 roadTextureInfo;                       // weights of the road's textures
  float roadOpacity = 1;
  float trackSpline_t = 0;
  VertexStrip terrainVertices_Fg, terrainVertices_Bg;  // from the road's edge outwards

  bool IsValid() const { return terrainVertices_Fg.size() >= 2 && terrainVertices_Bg.size() >= 2; }
};

// Sweeps cuts along a track: one from each authored slice, and blends between them.
class CrossSections {
 public:
  enum class VertexConnection { Traversal, Distance, ByIndex };

  CrossSections(const TrackRootSpline& spline, const TrackProperties& properties)
      : spline_(spline), properties_(properties) {}

  // The whole track, textured and eroded. Empty when there are no slices.
  std::vector<GeneratedTerrainSlice> Sweep(TrackTerrainContour& contour) const;

  // False when no authored slice stands at the key point.
  bool CreateKeySlice(int pointId, TrackTerrainContour& contour, GeneratedTerrainSlice& slice) const;
  // What lies between two cuts, without them.
  std::vector<GeneratedTerrainSlice> Tween(const GeneratedTerrainSlice& from,
                                           const GeneratedTerrainSlice& to) const;

  // One strip for each step from profile a to profile b.
  static std::vector<VertexStrip> TweenLandGeometry(const VertexStrip& a, const VertexStrip& b, int steps);
  // Index of the vertex in `others` that belongs to vertex k, -1 without one.
  static int FindBestConnectedVertex(const VertexStrip& vertices, int k, const VertexStrip& others,
                                     VertexConnection method);
  static void CalculateRoadUV(std::vector<GeneratedTerrainSlice>& slices, float uvSize);
  void CalculateErosion(std::vector<GeneratedTerrainSlice>& slices) const;

 private:
  void SetRoad(GeneratedTerrainSlice& slice, float t) const;
  VertexStrip TesselateSideSpline(TerrainSpline& side) const;

  const TrackRootSpline& spline_;
  const TrackProperties& properties_;
};

}  // namespace game
