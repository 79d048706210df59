#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/math/vector.h"

namespace Ogre {
class RenderQueue;
class RenderTarget;
}  // namespace Ogre

namespace engine {

class Camera;
class Frustum;
class Renderer;
class RenderTexture;

// Inside this room only: decides what each camera sees and hands it to OGRE.
class PictureMaker {
 public:
  static PictureMaker& Get();
  // All active cameras in their order, then the interface.
  void DrawFrame();
  void Draw(Camera& camera);
  // With other eyes, for cube maps. `target` null = the window.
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
    Mat4 clip;                      // from the world to the picture
    Vec3 eye;                       // from where distances count
    bool shadows = false;           // a picture for the sun: only what throws shadows
    const Mat4* covered = nullptr;  // what another picture shows already
  };
  void DrawInterface();  // the canvases, with the cameras that stand between them
  void Collect(const Camera& camera, const View& view, std::vector<Seen>& seen);
  void Queue(const std::vector<Seen>& seen, uint32_t kind, const View& view, Ogre::RenderQueue& queue);
  void DrawShadows(Camera& camera, Vec3 eye, Vec3 forward);

  std::vector<Seen> seen_, casters_;
  std::vector<Mat4> transforms_;
  std::shared_ptr<class Texture> shadowMap_;
  bool shadows_ = false;  // in the picture that is being drawn
};

}  // namespace engine
