#pragma once

#include <OgreMovableObject.h>
#include <OgreRenderQueue.h>
#include <OgreRenderWindow.h>
#include <OgreRoot.h>
#include <OgreSceneManager.h>

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "engine/math/vector.h"

// Inside this room only: OGRE, opened on the game's window. It is used as a careful GPU driver with a sorted
// render queue; what is visible, and where, is decided by the game's own components.
namespace engine {

class Device {
 public:
  // Opens OGRE at the first call. Null in headless mode and after Close.
  static Device* Get();
  // When an engine begins; throws for a second one with a window.
  static void Open();
  // Before the window goes.
  static void Close();

  Ogre::Root& root() { return *root_; }
  Ogre::RenderSystem& system() { return *root_->getRenderSystem(); }
  Ogre::SceneManager& scene() { return *scene_; }
  Ogre::RenderWindow& window() { return *window_; }
  void FollowWindowSize();
  bool DrawsOnProcessor() const { return drawsOnProcessor_; }  // there is no graphics card
  // New content for a buffer, from its beginning.
  void Write(Ogre::HardwareBuffer& buffer, const void* data, size_t size) const;

  // "DETAIL_FULL", "DETAIL_MEDIUM" or "DETAIL_LOW", as the player has chosen.
  static std::string_view DetailKeyword();
  // A program from content/shaders, with "#define NAME" lines for the given words in front, in any order.
  Ogre::GpuProgramPtr Program(std::string_view file, std::string_view defines);

  // Joins two programs before the picture needs them.
  void Link(const Ogre::GpuProgramPtr& vertex, const Ogre::GpuProgramPtr& fragment);
  // Frees what compiles programs. The next one, or FetchCompiler, brings it back, which takes 15 ms.
  void PutCompilerAway();
  void FetchCompiler();

  // Called for each picture: puts what this camera sees into the queue.
  using Collect = std::function<void(Ogre::RenderQueue&)>;
  // Draws into `part` of the target (shares of its size, from the top left). `view` and `projection` are the
  // game's own (left-handed world, depth -1..1); the queue holds what `collect` puts there.
  void Draw(Ogre::RenderTarget& target, const Mat4& view, const Mat4& projection, uint32_t clearBuffers,
            Color background, const Collect& collect, Rect part = {0, 0, 1, 1});
  // From within `collect`: whether this picture has so little in it that a software renderer needn't hurry.
  void CallSimple(bool isSimple);

 private:
  class Everything;
  Device();
  ~Device();

  std::unique_ptr<class DeviceLog> log_;
  std::unique_ptr<Ogre::Root> root_;
  Ogre::RenderWindow* window_ = nullptr;
  Ogre::SceneManager* scene_ = nullptr;
  Ogre::Camera* camera_ = nullptr;
  std::unique_ptr<Everything> everything_;
  std::set<std::pair<std::string, std::string>> linked_;
  int64_t linkedIn_ = -1;  // number of the frame
  int width_ = 0, height_ = 0;
  bool drawsOnProcessor_ = false;
};

inline Ogre::Matrix4 ToOgre(const Mat4& matrix) {
  const auto& m = matrix.m;
  return {m[0][0], m[0][1], m[0][2], m[0][3], m[1][0], m[1][1], m[1][2], m[1][3],
          m[2][0], m[2][1], m[2][2], m[2][3], m[3][0], m[3][1], m[3][2], m[3][3]};
}

}  // namespace engine
