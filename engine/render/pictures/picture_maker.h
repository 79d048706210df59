#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "engine/render/camera.h"

namespace Ogre {
class RenderQueue;
class RenderTarget;
}  // namespace Ogre

namespace engine {

struct DrawnMesh;
class Mesh;
class Renderer;
class RenderTexture;

// Inside this room only: decides what each camera sees and hands it to OGRE.
class PictureMaker {
 public:
  static PictureMaker& Get();
  // All active cameras in their order, then the interface.
  void DrawFrame();
  void Draw(Camera& camera);
  // With other matrices than the camera's own, for cube maps.
  void DrawScene(Camera& camera, const Mat4& view, const Mat4& projection, Ogre::RenderTarget& target);
  void Close();

  struct Counts {
    int renderers = 0, drawCalls = 0, triangles = 0, shadowTriangles = 0;
  };
  Counts counts;  // of this frame

 private:
  struct Seen {
    Renderer* renderer;
    float distance;
  };
  // Everything that a picture needs to know besides what stands in the scene.
  struct View {
    Frustum seen;
    Vec3 eye;  // from where distances count
    // A picture for the sun: of what throws its shadow in there, along its light.
    std::optional<Frustum> shaded = {};
    Vec3 light = {};
    std::optional<Frustum> covered = {};  // what another picture shows already
    Vec4 height = {0, 1, 0, 0};           // of a place above the lowest ground, as a plane

    // The same from inside an object with this pose.
    View Within(const Mat4& pose) const;
    bool Needs(const Bounds& bounds) const;
  };
  void DrawInterface();  // the canvases, with the cameras that stand between them
  void Collect(const Camera& camera, const View& view, std::vector<Seen>& seen);
  static void CullChunks(Mesh& mesh, const View& view, DrawnMesh& drawn);
  void Queue(const std::vector<Seen>& seen, const View& view, Ogre::RenderQueue& queue);
  // What the picture for the sun depends on; nothing when it changes by itself.
  std::vector<uint64_t> StateOfCasters() const;
  // Gives the part of the world that the map covers.
  Frustum DrawShadows(Camera& camera, const View& seenFrom, Vec3 forward);

  std::vector<Seen> seen_, casters_;
  std::vector<Mat4> transforms_;
  std::shared_ptr<class Texture> shadowMap_;
  std::vector<uint64_t> farShadows_;  // what its coarse half shows
  std::optional<Frustum> shadows_;    // where they may fall in the picture that is being drawn
};

}  // namespace engine
