#pragma once

#include <array>
#include <map>
#include <optional>
#include <vector>

#include "engine/render/meshes/mesh.h"
#include "game/devtools/trackbuilder/land/track_terrain.h"

namespace game {

class TerrainPatch;
class TrackMeshGenerator;

// The geometric steps of TrackMeshGenerator: cuts across the track (cross_sections.cpp), and the land's
// triangles between them (terrain_patch.cpp).
class MeshGeneratorInternals {
 public:
  struct v_pn {
    Vec3 position;
    Vec3 normal{0, 1, 0};
    Vec2 uv;
  };
  using Strip = std::vector<v_pn>;

  // A cut across the track: three points of the road and the land on both sides.
  struct GeneratedTerrainSlice {
    std::array<v_pn, 3> roadVertices;  // foreground edge, centre, background edge
    Vec4 roadTextureInfo;              // weights of the road's textures
    std::array<v_pn, 3> slopeHelperVertices;
    Color slopeHelperColor{0, 0, 0, 0};
    Strip terrainVertices_Fg, terrainVertices_Bg;  // from the road's edge outwards
    std::vector<Strip> sliced_terrainVertices_Fg, sliced_terrainVertices_Bg;
    float roadOpacity = 1;
    float trackSpline_t = 0;

    bool IsValid() const { return terrainVertices_Fg.size() >= 2 && terrainVertices_Bg.size() >= 2; }
    GeneratedTerrainSlice Duplicate() const;  // without the pieces
    void TransformRoadToLocalSpace(const Object& object);
    void TransformTerrainToLocalSpace(const Object& object);
    // Cuts both profiles into pieces that share their ends.
    void SliceToSmallerPieces(float pieceLength);
  };
  using Slices = std::vector<GeneratedTerrainSlice>;

  enum class RejectionCause { Undefined, TooFewVertices, CouldNotFindIndex };
  enum class VertexConnectionResolveMethod { Undefined, Traversal, Distance, ByIndex };

  // The build under way: the steps read its settings.
  static inline Ref<TrackMeshGenerator> meshGeneratorInstance;
  static inline std::vector<RejectionCause> rejections;

  // Nothing when no authored slice stands at the key point.
  static std::optional<GeneratedTerrainSlice> CreateKeySlice(Vec3 keyPoint, Vec3 keyDirection, float width,
                                                             float tilt, TrackTerrainContour& contour);
  // Notes how the road looks at that parameter.
  static void DescribeRoad(GeneratedTerrainSlice& slice, float t);
  static Strip TesselateSideSpline(QBSpline& spline);
  // What lies between two cuts, without them.
  static Slices Tween(const GeneratedTerrainSlice& slice1, const GeneratedTerrainSlice& slice2,
                      const TrackTerrainContour& contour);
  // One strip for each step from profile a to b, or from b to a. Each has the vertices of a.
  static std::vector<Strip> TweenLandGeometry(const Strip& list_a, const Strip& list_b, int numSteps,
                                              bool iterateBackwards);
  // Index of the vertex in `otherVertices` that belongs to this one, -1 without one.
  static int FindBestConnectedVertex(const Strip& vertices, int vertexIndex, const Strip& otherVertices,
                                     VertexConnectionResolveMethod method);
  static bool IsPointOccupied(Vec3 point, const Strip& points, float threshold);
  static void TranslateVertexList(Strip& vertexList, Vec3 translation);
  static std::vector<float> PathLengths(const Strip& strip);  // from its first vertex to each
  static void CalculateRoadUV(Slices& terrainSlices, float uvSize);
  static void CalculateErosion(Slices& terrainSlices);
  static void LogOutRejections();

  // Joins each strip to the next like a zipper, whatever their numbers of vertices.
  static Mesh CreateBezierPatch(const std::vector<Strip>& patchVertexData, bool alternateWindingOrder);
  // Where the meshes touch, b takes the normals of a.
  static void WeldNormalSeams(const Mesh& mesh_a, Mesh& mesh_b, Vec3 pivot_a, Vec3 pivot_b, float threshold);
  static void WeldTerrainPatchSeams(const std::vector<TerrainPatch*>& patches);
  static constexpr float kSeamWidth = 0.05f;  // metres within which vertices touch

 private:
  static void WeldSide(const std::map<int, std::vector<TerrainPatch*>>& side);
};
ENUM_NAMES(MeshGeneratorInternals::RejectionCause, Undefined, TooFewVertices, CouldNotFindIndex)

}  // namespace game
