#pragma once

#include <array>
#include <memory>
#include <optional>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/event.h"
#include "engine/render/pictures/texture.h"

namespace engine {

class Material;

struct Ray {
  Vec3 origin, direction;  // direction has length 1
  Vec3 At(float distance) const { return origin + direction * distance; }
};

// Six planes that bound what a camera sees.
class Frustum {
 public:
  explicit Frustum(const Mat4& viewToClip);
  bool Touches(const Bounds& bounds) const;
  bool Contains(const Bounds& bounds) const;
  // The same seen from inside an object with this pose.
  Frustum Within(const Mat4& pose) const;
  // With everything that gets into it on a way like this: what throws its shadow there.
  Frustum ReachedBy(Vec3 way) const;

 private:
  Vec4 planes_[6];
};

enum class CameraClear { Everything, Depth, Nothing };
ENUM_NAMES(CameraClear, Everything, Depth, Nothing)

// An eye on the scene. It looks along its object's forward axis and draws the layers of its mask, on the
// window or into a texture. Cameras with a smaller order draw earlier.
class Camera : public Component {
 public:
  FIELDS(Camera, fieldOfView, nearPlane, farPlane, orthographicSize, layers, order, clear, background,
         cullDistances, shadows, aboveCanvases)
  float fieldOfView = 60;  // vertical, degrees; in windows longer than 9:16 its width stays instead
  float nearPlane = 0.3f, farPlane = 1000;
  float orthographicSize = 0;  // half the height in metres; 0 = perspective
  std::string layers;          // "Default|Road"; empty = all. SetMask changes it at run time.
  int order = 0;
  CameraClear clear = CameraClear::Everything;
  Color background{0.1f, 0.12f, 0.15f, 1};
  std::vector<float> cullDistances;       // by layer number; 0 or missing = the far plane
  bool shadows = true;                    // of the sun, in this picture
  float resolution = 1;                   // share of the target's pixels that are really drawn, each way
  std::shared_ptr<RenderTexture> target;  // null = the window
  // 3D above the interface: it draws, and is touched, above the canvases with a sorting order up to this one
  // and below the others. Such a camera clears only the depth.
  std::optional<int> aboveCanvases;

  // The first active camera whose object is tagged "MainCamera", or else the first one that draws on the
  // window.
  static Camera* Main();
  static const std::vector<Camera*>& All();  // active ones by order

  static std::vector<Camera*> AmongCanvases();  // active ones with `aboveCanvases`, lowest first

  uint32_t Mask() const { return mask_; }
  void SetMask(uint32_t layerBits) { mask_ = layerBits; }

  Vec2 PixelSize() const;  // of the target
  float Aspect() const;
  // Pixels (y up) and the distance along the camera's forward axis, which is negative behind it.
  Vec3 WorldToScreen(Vec3 point) const;
  Ray ScreenRay(Vec2 pixels) const;
  Mat4 View() const;
  Mat4 Projection() const;
  static Mat4 ViewFrom(Vec3 position, Quat rotation);
  Frustum ViewFrustum() const { return Frustum(Projection() * View()); }

  // Draws into its target now, whether the component is enabled or not.
  void Render();
  // What stands around this camera's place, into all six faces.
  void RenderCubeMap(CubeMap& cube);

  // Just before this camera decides what is visible, and after it has drawn.
  Event<Camera&> beforeRender, afterRender;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  float HalfHeight() const;  // of the picture at a distance of 1
  Mat4 Perspective(float halfHeight, float aspect) const;
  uint32_t mask_ = 0xffffffffu;
};

// A component beside a Camera that changes its finished picture, such as a blur or a colour grade. Several
// work one after another.
class CameraEffect {
 public:
  virtual ~CameraEffect() = default;
  // False while it would change nothing: then its pass is saved.
  virtual bool HasEffect() const { return true; }
  // Draws `source` into `destination` (null = the window), usually with Draw.
  virtual void OnPicture(const std::shared_ptr<Texture>& source, RenderTexture* destination) = 0;

  // Covers the destination with `material`, whose "_Source" is the given picture.
  static void Draw(const std::shared_ptr<Texture>& source, RenderTexture* destination, Material& material);
  // A texture for the rest of this frame.
  static std::shared_ptr<RenderTexture> Temporary(int width, int height);
};

}  // namespace engine
