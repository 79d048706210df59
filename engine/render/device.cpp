#include "engine/render/device.h"

#include <OgreCamera.h>
#include <OgreGpuProgramManager.h>
#include <OgreHighLevelGpuProgram.h>
#include <OgreHighLevelGpuProgramManager.h>
#include <OgreLogManager.h>
#include <OgreRenderQueueListener.h>
#include <OgreSceneNode.h>
#include <OgreViewport.h>
#include <SDL.h>
#include <SDL_syswm.h>
#include <malloc.h>

#include <map>
#include <sstream>
#include <stdexcept>

#include "engine/core/engine.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/input/screen.h"
#include "engine/render/driver.h"
#include "engine/render/program_shrinking.h"
#include "engine/render/render_quality.h"

namespace engine {
namespace {
Device* device = nullptr;
bool closed = false;

// What OGRE and the shaders speak with the driver.
struct Dialect {
  const char *plugin, *language, *beginning;
  int profile, major, minor;
};
constexpr Dialect kDesktop{OGRE_PLUGIN_FOLDER "/RenderSystem_GL3Plus",
                           "glsl",
                           "#version 330 core\n",
                           SDL_GL_CONTEXT_PROFILE_CORE,
                           3,
                           3};
constexpr Dialect kPhone{OGRE_PLUGIN_FOLDER "/RenderSystem_GLES2",
                         "glsles",
                         "#version 300 es\n"
                         "precision highp float;\nprecision highp int;\nprecision highp sampler2D;\n"
                         "precision highp sampler2DShadow;\nprecision highp samplerCube;\n",
                         SDL_GL_CONTEXT_PROFILE_ES,
                         3,
                         0};
const Dialect* dialect = nullptr;

// OGRE crashes where it asks the driver for something in vain, so SDL asks first.
bool IsSpoken(const Dialect& asked) {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, asked.profile);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, asked.major);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, asked.minor);
  SDL_Window* window = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
  SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
  if (context) SDL_GL_DeleteContext(context);
  if (window) SDL_DestroyWindow(window);
  return context != nullptr;
}

// Many phones and small computers have OpenGL ES 3 and too old a desktop OpenGL.
const Dialect* FindDialect() {
  for (const Dialect* each : {&kDesktop, &kPhone})
    if (IsSpoken(*each)) return each;
  throw std::runtime_error("OpenGL 3.3 or OpenGL ES 3.0 is needed to draw the game");
}
}  // namespace

// OGRE's warnings go to the game's log, its chatter nowhere.
class DeviceLog : public Ogre::LogListener {
 public:
  DeviceLog() { manager_.createLog("render", true, false, true)->addListener(this); }
  void messageLogged(const Ogre::String& message, Ogre::LogMessageLevel level, bool, const Ogre::String&,
                     bool& skip) override {
    skip = true;
    // OGRE has a program checked before it has given the program's pictures their places.
    if (message.find("active samplers with a different type") != message.npos) return;
    if (level >= Ogre::LML_CRITICAL)
      Log::Error("Render", message);
    else if (level == Ogre::LML_WARNING)
      Log::Info("Render", message);
  }

 private:
  Ogre::LogManager manager_;
};

namespace {

// A software renderer paints nothing until it is told that the picture is complete. Told after the close
// land, the sky and the figures, it paints on its other threads while this one goes on with the next group.
// Each time it keeps megabytes, so that a simple picture is only divided once.
class EarlyPainting : public Ogre::RenderQueueListener {
 public:
  void renderQueueEnded(Ogre::uint8 group, const Ogre::String&, bool&) override {
    static const auto flush = Driver<void()>("glFlush");
    bool full = group == Ogre::RENDER_QUEUE_7 ||
                (!isSimple && (group == Ogre::RENDER_QUEUE_4 || group == Ogre::RENDER_QUEUE_6));
    if (flush && paints && full) flush();
  }
  bool paints = false;  // this picture has colours, and isn't only a shadow map
  bool isSimple = false;
};
EarlyPainting earlyPainting;

// With what all shaders share.
const std::string& ShaderText(std::string_view file) {
  static std::map<std::string, std::string> texts;
  auto [known, isNew] = texts.try_emplace("shaders/" + std::string(file));
  if (!isNew) return known->second;
  for (const std::string& part : {std::string("shaders/common.glsl"), known->first}) {
    std::optional<std::string> text = Resources::ReadText(part);
    if (!text) Log::Error("Render", "shader file \"" + part + "\" is missing");
    known->second += "#line 1\n" + text.value_or("");
  }
  return known->second;
}

// Left alone, the allocator learns from the first large picture to keep blocks of that size for ever.
void GiveLargeBlocksBack() {
  constexpr int kMegabyte = 1 << 20;
  mallopt(M_MMAP_THRESHOLD, kMegabyte);
  mallopt(M_TRIM_THRESHOLD, 4 * kMegabyte);
  mallopt(M_ARENA_MAX, 1);  // a second heap, for what is read ahead, would only have its own gaps
}

}  // namespace

// The one thing in OGRE's scene: always "visible", it fills the queue with what the current picture needs.
class Device::Everything : public Ogre::MovableObject {
 public:
  const Collect* collect = nullptr;

  const Ogre::String& getMovableType() const override {
    static const Ogre::String type = "Everything";
    return type;
  }
  const Ogre::AxisAlignedBox& getBoundingBox() const override { return Ogre::AxisAlignedBox::BOX_INFINITE; }
  Ogre::Real getBoundingRadius() const override { return 1e9f; }
  void _updateRenderQueue(Ogre::RenderQueue* queue) override {
    if (collect) (*collect)(*queue);
  }
  void visitRenderables(Ogre::Renderable::Visitor*, bool) override {}
};

Device* Device::Get() {
  if (!device && !closed && Screen::Window()) device = new Device;
  return device;
}

void Device::Open() {
  // Models stay loaded for the whole run, and their textures went with the first window.
  if (closed && Screen::Window()) throw std::logic_error("A process can open only one window in its life.");
  Get();
}

void Device::Close() {
  closed = closed || device != nullptr;
  delete device;
  device = nullptr;
}

Device::Device() : log_(std::make_unique<DeviceLog>()) {
  GiveLargeBlocksBack();
  root_ = std::make_unique<Ogre::Root>("", "", "");
  dialect = FindDialect();
  root_->loadPlugin(dialect->plugin);
  root_->setRenderSystem(root_->getAvailableRenderers().front());
  root_->initialise(false);

  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  if (!SDL_GetWindowWMInfo(Screen::Window(), &info)) throw std::runtime_error(SDL_GetError());
  Ogre::NameValuePairList options;
  options["parentWindowHandle"] = std::to_string(info.info.x11.window);
  options["vsync"] = "false";
  options["FSAA"] = "0";
  width_ = Screen::Width();
  height_ = Screen::Height();
  window_ = root_->createRenderWindow("Zelt", static_cast<unsigned>(width_), static_cast<unsigned>(height_),
                                      false, &options);
  window_->setAutoUpdated(false);
  const std::string& card = root_->getRenderSystem()->getCapabilities()->getDeviceName();
  drawsOnProcessor_ = card.find("llvmpipe") != card.npos || card.find("softpipe") != card.npos;
  scene_ = root_->createSceneManager();
  if (drawsOnProcessor_) scene_->addRenderQueueListener(&earlyPainting);
  camera_ = scene_->createCamera("Camera");
  scene_->getRootSceneNode()->attachObject(camera_);
  everything_ = std::make_unique<Everything>();
  scene_->getRootSceneNode()->attachObject(everything_.get());
  Ogre::ResourceGroupManager::getSingleton().initialiseAllResourceGroups();
}

Device::~Device() {
  everything_->detachFromParent();
  everything_.reset();
  root_.reset();
}

void Device::FollowWindowSize() {
  if (width_ == Screen::Width() && height_ == Screen::Height()) return;
  width_ = Screen::Width();
  height_ = Screen::Height();
  window_->resize(static_cast<unsigned>(width_), static_cast<unsigned>(height_));
  window_->windowMovedOrResized();
}

// A graphics card may still be reading the old content, and gets another place for the new one. A software
// renderer has read it when a call returns, and would only clear that place first.
void Device::Write(Ogre::HardwareBuffer& buffer, const void* data, size_t size) const {
  buffer.writeData(0, size, data, !drawsOnProcessor_);
}

std::string_view Device::DetailKeyword() {
  return RenderQuality::shaderDetail >= 500   ? "DETAIL_FULL"
         : RenderQuality::shaderDetail >= 300 ? "DETAIL_MEDIUM"
                                              : "DETAIL_LOW";
}

// Keywords that a file never asks about would only make more copies of it, and the driver keeps each.
Ogre::GpuProgramPtr Device::Program(std::string_view file, std::string_view defines) {
  const std::string& text = ShaderText(file);
  std::set<std::string> keywords;
  std::istringstream words{std::string(defines)};
  for (std::string word; words >> word;)
    if (text.find(word) != text.npos) keywords.insert(word);
  std::string name(file), source = dialect->beginning;
  for (const std::string& keyword : keywords) {
    name += " " + keyword;
    source += "#define " + keyword + " 1\n";
  }
  auto& manager = Ogre::HighLevelGpuProgramManager::getSingleton();
  if (Ogre::GpuProgramPtr known = manager.getByName(name, Ogre::RGN_DEFAULT)) return known;

  source += text;
  bool vertex = file.ends_with(".vert");
  Ogre::GpuProgramPtr program =
      manager.createProgram(name, Ogre::RGN_DEFAULT, dialect->language,
                            vertex ? Ogre::GPT_VERTEX_PROGRAM : Ogre::GPT_FRAGMENT_PROGRAM);
  program->setSource(source);
  program->load();
  if (program->hasCompileError()) Log::Error("Render", "shader \"" + name + "\" does not compile");
  return program;
}

// A software renderer keeps each pair in about forty blocks of 32 KB that it hardly fills. Where they begin
// as clean pages, the rest of them takes no memory. But to clean up takes milliseconds at first, which a
// single pair isn't worth while the player looks.
void Device::Link(const Ogre::GpuProgramPtr& vertex, const Ogre::GpuProgramPtr& fragment) {
  constexpr int kSoon = 10;  // frames
  if (!linked_.emplace(vertex->getName(), fragment->getName()).second || !drawsOnProcessor_) return;
  bool manyCome = linkedIn_ >= 0 && Time::frame - linkedIn_ < kSoon;
  linkedIn_ = Time::frame;
  system().bindGpuProgram(vertex->_getBindingDelegate());
  system().bindGpuProgram(fragment->_getBindingDelegate());
  system().bindGpuProgramParameters(Ogre::GPT_VERTEX_PROGRAM, vertex->getDefaultParameters(), Ogre::GPV_ALL);
  ShrinkProgramInUse(manyCome);
}

void Device::CallSimple(bool isSimple) { earlyPainting.isSimple = isSimple; }

void Device::PutCompilerAway() {
  static const auto release = Driver<void()>("glReleaseShaderCompiler");
  if (release) release();
}

void Device::FetchCompiler() {
  auto& manager = Ogre::HighLevelGpuProgramManager::getSingleton();
  Ogre::GpuProgramPtr smallest =
      manager.createProgram("smallest", Ogre::RGN_DEFAULT, dialect->language, Ogre::GPT_FRAGMENT_PROGRAM);
  smallest->setSource(std::string(dialect->beginning) + "void main() {}");
  smallest->load();
  manager.remove(smallest);
}

void Device::Draw(Ogre::RenderTarget& target, const Mat4& view, const Mat4& projection, uint32_t clearBuffers,
                  Color background, const Collect& collect, Rect part) {
  Ogre::Viewport* viewport =
      target.getNumViewports() > 0 ? target.getViewport(0) : target.addViewport(camera_);
  viewport->setAutoUpdated(false);
  viewport->setDimensions(part.x, part.y, part.width, part.height);
  viewport->setOverlaysEnabled(false);
  viewport->setShadowsEnabled(false);
  viewport->setClearEveryFrame(clearBuffers != 0, clearBuffers);
  viewport->setBackgroundColour(Ogre::ColourValue(background.r, background.g, background.b, background.a));
  camera_->setCustomViewMatrix(true, Ogre::Affine3(ToOgre(view)));
  camera_->setCustomProjectionMatrix(true, ToOgre(projection));
  earlyPainting.paints = (clearBuffers & Ogre::FBT_COLOUR) != 0;
  everything_->collect = &collect;
  target._beginUpdate();
  target._updateViewport(viewport);
  target._endUpdate();
  everything_->collect = nullptr;
}

}  // namespace engine
