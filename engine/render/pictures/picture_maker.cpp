/*
 * Chooses what each camera shows and gives it to OGRE. DrawFrame runs the cameras, and Draw wraps
 * one of them in its callbacks and effects. DrawScene sets the shader globals, lets Collect pick
 * renderers by layer, distance and view, and has Queue turn them into OGRE renderables, with large
 * meshes cut down by CullChunks. DrawInterface then takes turns between canvases and the cameras
 * among them. Without a Device nothing is drawn, but the callbacks still run. The lists, the
 * shadows and the counts are shared by all pictures, so one scene must be finished before the next
 * begins.
 */
#include "engine/render/pictures/picture_maker.h"

#include <OgreHardwareBufferManager.h>
#include <OgreHardwarePixelBuffer.h>
#include <OgreRenderTexture.h>
#include <SDL_opengl.h>

#include <limits>
#include <optional>

#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/render/device.h"
#include "engine/render/driver.h"
#include "engine/render/look.h"
#include "engine/render/meshes/drawn_mesh.h"
#include "engine/render/meshes/mesh_chunks.h"
#include "engine/render/overlay_painter.h"
#include "engine/render/pictures/texture_store.h"
#include "engine/render/rehearsal.h"
#include "engine/render/renderer.h"
#include "engine/render/shader_globals.h"
#include "engine/render/sun_light.h"

namespace engine {
namespace {

// Metres. What changes its shape nearer than this is a figure: a bike or a rider.
constexpr float kCloseDetail = 30;

// The larger limit decides, and 0 means no limit. A shape shown from 20 metres on, without an end,
// has a border of 20 and is a figure; one without limits has 0 and is not.
bool IsFigure(const Renderer& renderer) {
  float border = std::max(renderer.minDistance, renderer.maxDistance);
  return border > 0 && border < kCloseDetail;
}

// The land that is close enough for shadows comes first: it fills most of the picture and hides what is far.
// OGRE draws what is see-through last within a group; so the sky comes behind the land in a group of its own,
// where it fills only pixels that are still empty. Figures follow: they have many triangles and few pixels,
// so that a software renderer sets them up while its other threads are still painting land and sky.
// Ghosts hide what is behind them although one sees through them: drawn before a glow or a mark on the road,
// a faint one would cut its shape out of that. One that is all there keeps his place among the others, or he
// would cover the dust and the trail before him.
uint8_t GroupOf(const Renderer& renderer, const Look& look, const Material& material, bool close) {
  constexpr float kFaint = 0.9f;
  // OGRE draws the groups in rising order, with the main one between 4 and 6: near land, other
  // land, sky, figures, see-through things, and then what must come last.
  if (look.sky) return Ogre::RENDER_QUEUE_6;
  if (look.blend != Look::Blend::Opaque) {
    // With depth writing, an opacity of 0.5 goes to group 9 and 0.95 stays in group 8.
    bool cutsOut = look.depthWrite && material.GetFloat("_Opacity") < kFaint;
    return cutsOut || look.last ? Ogre::RENDER_QUEUE_9 : Ogre::RENDER_QUEUE_8;
  }
  if (IsFigure(renderer)) return Ogre::RENDER_QUEUE_7;
  return close ? Ogre::RENDER_QUEUE_4 : Ogre::RENDER_QUEUE_MAIN;
}

// Null stands for the window, so there must be a Device.
Ogre::RenderTarget& TargetOf(const RenderTexture* texture) {
  if (!texture) return Device::Get()->window();
  return *TextureStore::At(texture->Id()).gpu->getBuffer()->getRenderTarget();
}

uint32_t ClearFlags(CameraClear clear) {
  if (clear == CameraClear::Everything) return Ogre::FBT_COLOUR | Ogre::FBT_DEPTH;
  return clear == CameraClear::Depth ? uint32_t{Ogre::FBT_DEPTH} : 0u;
}

// Below this many triangles a mesh is drawn whole: choosing costs more than it saves.
constexpr int kWorthCulling = 300;

}  // namespace

PictureMaker& PictureMaker::Get() {
  static PictureMaker maker;
  return maker;
}

void PictureMaker::DrawFrame() {
  counts = {};
  bool windowDrawn = false;
  // A copy of weak references: the callbacks in Draw may destroy cameras or change the list while
  // this loop runs.
  std::vector<Ref<Camera>> cameras(Camera::All().begin(), Camera::All().end());
  for (const Ref<Camera>& camera : cameras) {
    // Cameras that stand among the canvases wait for DrawInterface, unless they draw into a
    // texture.
    if (!camera || (camera->aboveCanvases && !camera->target)) continue;
    windowDrawn = windowDrawn || !camera->target;
    Draw(*camera);
  }
  // No camera has filled the window, so it is cleared to black; the interface would otherwise lie
  // over an old picture.
  if (Device::Get() && !windowDrawn) {
    Device::Get()->Draw(Device::Get()->window(), {}, {}, ClearFlags(CameraClear::Everything), {0, 0, 0, 1},
                        [](Ogre::RenderQueue&) {});
  }
  DrawInterface();
}

void PictureMaker::DrawInterface() {
  // The depth up to which canvases are drawn already. With canvases at 0, 5 and 9 and a camera
  // above 5, the first call draws 0 and 5, then the camera draws, and the last call adds 9.
  int drawn = std::numeric_limits<int>::min();
  auto drawCanvasesUpTo = [&drawn](int depth) {
    if (Device::Get()) OverlayPainter::Get().Draw(drawn, depth);
    drawn = depth;
  };
  std::vector<Camera*> active = Camera::AmongCanvases();
  for (const Ref<Camera>& camera : std::vector<Ref<Camera>>(active.begin(), active.end())) {
    if (!camera) continue;
    camera->beforeRender(*camera);
    // Asked again, because beforeRender may have destroyed the camera.
    if (!camera) continue;
    Mat4 view = camera->View(), projection = camera->Projection();
    // Only to learn whether there is anything to see; DrawScene fills the same list anew.
    Collect(*camera, {Frustum(projection * view), camera->object().Position()}, seen_);
    if (Device::Get() &&
        !seen_.empty()) {  // mostly it has nothing to show, and the interface stays one piece
      drawCanvasesUpTo(*camera->aboveCanvases);
      DrawScene(*camera, view, projection, Device::Get()->window());
    }
    camera->afterRender(*camera);
  }
  drawCanvasesUpTo(std::numeric_limits<int>::max());
}

void PictureMaker::Draw(Camera& camera) {
  // `camera` is a plain reference and would dangle if beforeRender destroyed its object; this one
  // notices.
  Ref<Camera> alive = camera;
  camera.beforeRender(camera);
  if (!alive) return;
  if (Device::Get()) {
    std::vector<CameraEffect*> effects;
    for (Component* component : camera.object().Components()) {
      auto* effect = dynamic_cast<CameraEffect*>(component);
      if (effect && component->IsActive() && RenderQuality::effects && effect->HasEffect())
        effects.push_back(effect);
    }
    // Supersampling counts only for the window. With a camera resolution of 1 and supersampling of
    // 1.5, a window 1920 wide gets a picture 2880 wide.
    float resolution = camera.resolution * (camera.target ? 1 : RenderQuality::supersampling);
    Vec2 size = camera.PixelSize() * resolution;
    auto next = [&size] {
      return CameraEffect::Temporary(static_cast<int>(size.x), static_cast<int>(size.y));
    };
    // Without effects and at resolution 1 the scene goes straight to its target; otherwise into a
    // texture in between.
    std::shared_ptr<RenderTexture> picture = effects.empty() && resolution == 1 ? nullptr : next();
    DrawScene(camera, camera.View(), camera.Projection(),
              TargetOf(picture ? picture.get() : camera.target.get()));
    // A chain: each effect reads the picture before it. All but the last write into a fresh
    // temporary texture, and the last writes to the camera's target, where null is the window.
    for (size_t i = 0; i < effects.size(); ++i) {
      std::shared_ptr<RenderTexture> destination = i + 1 < effects.size() ? next() : camera.target;
      effects[i]->OnPicture(picture, destination.get());
      picture = destination;
    }
    // Without effects the copy only brings the picture to the target's size. After effects
    // `picture` is the target itself and must not be copied onto itself.
    if (effects.empty() && picture) CameraEffect::Draw(picture, camera.target.get(), *Material::Load("Copy"));
  }
  camera.afterRender(camera);
}

void PictureMaker::DrawScene(Camera& camera, const Mat4& view, const Mat4& projection,
                             Ogre::RenderTarget& target) {
  Mat4 eyeToWorld = view.Inverse();
  // The view's inverse takes the origin to the eye; a camera looks along its negative z axis.
  Vec3 eye = eyeToWorld.Point({}), forward = eyeToWorld.Direction({0, 0, -1});
  View seenFrom{Frustum(projection * view), eye};
  Collect(camera, seenFrom, seen_);

  const SunLight* sun = SunLight::Active();
  if (sun) {
    // Points towards the sun, against the way its light travels.
    ShaderGlobals::Set("_SunDirection", Vec4{-sun->object().Forward().x, -sun->object().Forward().y,
                                             -sun->object().Forward().z, 0});
    ShaderGlobals::Set("_SunColor", Vec4{sun->color.r * sun->intensity, sun->color.g * sun->intensity,
                                         sun->color.b * sun->intensity, 1});
  }
  // Queue reads this, so shadows left from the picture before must go even when this one has none.
  shadows_.reset();
  if (sun && sun->shadows != ShadowKind::None && RenderQuality::shadows && camera.shadows)
    shadows_ = DrawShadows(camera, seenFrom, forward);
  ShaderGlobals::Set("_FoliageScale", RenderQuality::foliageScale);
  ShaderGlobals::Set("_CameraPosition", Vec4{eye.x, eye.y, eye.z, 1});
  // Queue has to come first, because it adds this picture's triangles to the counts. These run on
  // from one picture to the next until DrawFrame resets them, so the limit is for the frame so
  // far.
  Device::Collect collect = [this, &seenFrom](Ogre::RenderQueue& queue) {
    constexpr int kSimple = 50'000;  // triangles
    Queue(seen_, seenFrom, queue);
    Device::Get()->CallSimple(RenderQuality::showsOff && counts.triangles < kSimple);
  };
  // A camera among canvases clears only depth, whatever its own setting, or it would wipe out the
  // canvases below it.
  Device::Get()->Draw(target, view, projection,
                      ClearFlags(camera.aboveCanvases ? CameraClear::Depth : camera.clear), camera.background,
                      collect);
}

// Takes the view into a mesh's own space, so that many chunks can be tested without moving each of
// their bounds. `pose` leads from the mesh to the world. The eye stays in world space, as Needs
// doesn't read it.
PictureMaker::View PictureMaker::View::Within(const Mat4& pose) const {
  View within{seen.Within(pose), eye};
  if (covered) within.covered = covered->Within(pose);
  if (!shaded) return within;
  within.shaded = shaded->Within(pose);
  within.light = pose.Inverse().Direction(light);
  const float* up = pose.m[1];
  // Row 1 of the pose gives the world height of a point in the mesh. If the mesh stands 5 metres
  // up and height.w is -1, the point (0, 2, 0) gets 2 + 5 - 1 = 6. This takes the old height to be
  // plain world y plus w, so call it on a view in world space.
  within.height = {up[0], up[1], up[2], up[3] + height.w};
  return within;
}

bool PictureMaker::View::Needs(const Bounds& bounds) const {
  // What another picture contains completely is left out here; what only reaches into it is still
  // needed.
  if (!seen.Touches(bounds) || (covered && covered->Contains(bounds))) return false;
  if (!shaded) return true;
  // Its shadow is at an end where the light that passes over it reaches the lowest ground.
  constexpr float kSteepest = 0.1f;
  Vec3 up{height.x, height.y, height.z};
  // The highest corner of the box. In the mesh's space up may point anywhere, so each axis picks
  // its own end.
  Vec3 top{up.x > 0 ? bounds.max.x : bounds.min.x, up.y > 0 ? bounds.max.y : bounds.min.y,
           up.z > 0 ? bounds.max.z : bounds.min.z};
  // How far light travels from that corner to the lowest ground. At 10 metres above it, with light
  // that sinks 0.5 for each metre, that is 20 metres. The lower bound of 0.1 keeps a flat or
  // rising light from dividing by zero and ends this shadow at 100 metres. A corner below the
  // ground gives 0.
  float fall = std::max(Dot(up, top) + height.w, 0.0f) / std::max(-Dot(light, up), kSteepest);
  return shaded->ReachedBy(light * fall).Touches(bounds);
}

void PictureMaker::Collect(const Camera& camera, const View& view, std::vector<Seen>& seen) {
  // A shadow needs no finer shape than what is seen from here.
  constexpr float kShadowDetail = kCloseDetail;
  seen.clear();
  // A picture for shadows leaves out what throws none; any other leaves out what is there only for
  // its shadow.
  ShadowCasting unwanted = view.shaded ? ShadowCasting::Off : ShadowCasting::ShadowsOnly;
  for (Renderer* renderer : Renderer::All()) {
    auto layer = static_cast<size_t>(renderer->object().layer());
    // One bit of the mask for each layer: layer 3 needs bit 3.
    if (!(camera.Mask() >> layer & 1) || renderer->shadows == unwanted) continue;
    if (!renderer->IsSeenBy(camera)) continue;
    Bounds bounds = renderer->WorldBounds();
    // Renderers that name the same `measuredBy` get the same distance, although their own centres
    // differ.
    const Renderer* measured = renderer->measuredBy ? renderer->measuredBy.Get() : renderer;
    float distance = Distance(measured->WorldBounds().Center(), view.eye);
    // Distances are divided by this: at a scale of 2 a mesh 60 metres away is chosen as if it were
    // at 30, so finer shapes reach further.
    float scale = !IsFigure(*renderer)      ? RenderQuality::distanceScale
                  : RenderQuality::showsOff ? 1
                                            : RenderQuality::closeDetailScale;
    float scaled = distance / scale;
    // In a shadow everything counts as at least 30 metres away. Of a figure with one shape for 0
    // to 20 and another from 20 on, only the second throws a shadow.
    if (view.shaded) scaled = std::max(scaled, kShadowDetail);
    // The near limit belongs to the range and the far one doesn't: at exactly 20, a shape for 0 to
    // 20 is out and one from 20 on is in, so neighbours neither overlap nor leave a gap.
    if (scaled < renderer->minDistance || (renderer->maxDistance > 0 && scaled >= renderer->maxDistance))
      continue;
    // Compared with the true distance, not the scaled one. Zero or a missing entry means no limit.
    float layerLimit = layer < camera.cullDistances.size() ? camera.cullDistances[layer] : 0;
    if (layerLimit > 0 && distance > layerLimit) continue;
    if (view.Needs(bounds)) seen.push_back({renderer, distance});
  }
}

// Fills each part's list with the triangles whose neighbourhood the view needs.
void PictureMaker::CullChunks(Mesh& mesh, const View& view, DrawnMesh& drawn) {
  // Kept between calls for their memory, so only one thread may cull at a time.
  static std::vector<uint32_t> wide;
  static std::vector<uint16_t> narrow;
  const MeshChunks& sorted = MeshChunks::Of(mesh);
  // Below 65536 vertices each index fits into 16 bits, which halves what is uploaded.
  bool small = mesh.positions.size() < 65536;
  // Runs on through all parts and never goes back, so the chunks must be sorted by part.
  auto chunk = sorted.chunks.begin();
  for (uint32_t part = 0; part < mesh.parts.size(); ++part) {
    const std::vector<uint32_t>& indices = mesh.parts[part].indices;
    wide.clear();
    narrow.clear();
    for (; chunk != sorted.chunks.end() && chunk->part == part; ++chunk) {
      if (!view.Needs(chunk->bounds)) continue;
      // `first` counts within the indices of its own part, not of the mesh.
      auto first = indices.begin() + chunk->first;
      if (small)
        narrow.insert(narrow.end(), first, first + chunk->count);
      else
        wide.insert(wide.end(), first, first + chunk->count);
    }
    Ogre::IndexData& seen = drawn.parts[part].seen;
    seen.indexCount = small ? narrow.size() : wide.size();
    // The buffer may still hold older triangles, but Queue skips a part with a count of 0.
    if (seen.indexCount == 0) continue;
    auto type = small ? Ogre::HardwareIndexBuffer::IT_16BIT : Ogre::HardwareIndexBuffer::IT_32BIT;
    // Made for all of the part's triangles, so that it does for any later view and needn't grow as
    // the camera turns.
    if (!seen.indexBuffer || seen.indexBuffer->getType() != type ||
        seen.indexBuffer->getNumIndexes() < indices.size())
      seen.indexBuffer = Ogre::HardwareBufferManager::getSingleton().createIndexBuffer(type, indices.size(),
                                                                                       Ogre::HBU_CPU_TO_GPU);
    size_t size = seen.indexCount * (small ? sizeof(uint16_t) : sizeof(uint32_t));
    Device::Get()->Write(*seen.indexBuffer, small ? static_cast<const void*>(narrow.data()) : wide.data(),
                         size);
  }
}

void PictureMaker::Queue(const std::vector<Seen>& seen, const View& view, Ogre::RenderQueue& queue) {
  bool casters = view.shaded.has_value();
  for (const Seen& entry : seen) {
    Renderer& renderer = *entry.renderer;
    if (!renderer.PrepareMesh() || !renderer.SharedMesh()) continue;
    Mesh& mesh = *renderer.SharedMesh();
    if (mesh.positions.empty()) continue;
    // A mesh with both bones and instances counts as skinned.
    uint32_t shape = !mesh.bones.empty()       ? uint32_t{kSkinned}
                     : !mesh.instances.empty() ? uint32_t{kInstanced}
                                               : 0u;
    uint32_t light = 0;
    // What throws a shadow here receives none. In other pictures only what touches the shadowed
    // region gets the variant that receives them.
    if (casters)
      light = kCastsShadow;
    else if (shadows_ && renderer.receiveShadows && shadows_->Touches(renderer.WorldBounds()))
      light = kReceivesShadows;
    Rehearsal* rehearsal = Rehearsal::running_;
    if (rehearsal && !rehearsal->Takes(mesh, *renderer.MaterialOf(0), shape | light)) continue;
    // Stays with the renderer, so its parts and their buffers are used again in later frames.
    if (!renderer.drawn_) renderer.drawn_ = std::make_unique<DrawnMesh>();
    DrawnMesh& drawn = *renderer.drawn_;
    drawn.mesh = &MeshGpu::Of(mesh);
    // OGRE sorts by squared depth. The distance is that of this picture's eye, so it is set each
    // time.
    drawn.depth = entry.distance * entry.distance;
    // Once a frame, although a renderer may stand in several pictures and in shadows. What moves
    // after its first picture shows its new place only in the next frame.
    if (drawn.frame != Time::frame) {
      drawn.frame = Time::frame;
      renderer.FillTransforms(transforms_);
      drawn.transforms.clear();
      for (const Mat4& transform : transforms_) drawn.transforms.push_back(ToOgre(transform));
    }
    counts.renderers += casters ? 0 : 1;
    // The queue gets the address of a part, so all of them are added before the first is queued.
    // Parts are not taken away when a mesh has fewer; the loop below goes by the mesh.
    for (size_t i = drawn.parts.size(); i < mesh.parts.size(); ++i) drawn.parts.emplace_back(drawn, i);
    // Bones and instances put triangles elsewhere than the chunks' bounds say, so such meshes are
    // drawn whole, as are figures and small meshes.
    bool large =
        shape == 0 && !mesh.keepBounds && !IsFigure(renderer) && mesh.TriangleCount() >= kWorthCulling;
    // A sky is drawn just before the far plane, wherever its mesh is.
    std::shared_ptr<Material> first = large ? renderer.MaterialOf(0) : nullptr;
    if (const Look* look = first ? Look::Find(first->look()) : nullptr; look && look->sky) large = false;
    if (large)
      CullChunks(mesh, view.Within(renderer.object().LocalToWorld()), drawn);
    else
      drawn.mesh->UploadTriangles(mesh);
    for (size_t i = 0; i < mesh.parts.size(); ++i) {
      DrawnMesh::Part& part = drawn.parts[i];
      size_t count = large ? part.seen.indexCount : mesh.parts[i].indices.size();
      // A choice left from an earlier picture must not stay when the mesh is drawn whole.
      if (!large) part.seen.indexCount = 0;
      if (count == 0) continue;
      std::shared_ptr<Material> material = renderer.MaterialOf(static_cast<int>(i));
      const Look& look = *Look::Find(material->look());
      // See-through parts throw no shadow.
      if (casters && look.blend != Look::Blend::Opaque) continue;
      part.variant = &MaterialGpu::Of(*material, shape | light);
      // What receives shadows is near, which puts land into the first group.
      queue.addRenderable(&part, GroupOf(renderer, look, *material, light == kReceivesShadows));
      // Three indices make a triangle, and each copy counts: 300 indices in 4 copies add 400
      // triangles.
      counts.drawCalls += casters ? 0 : 1;
      (casters ? counts.shadowTriangles : counts.triangles) +=
          static_cast<int>(count / 3 * drawn.mesh->copies);
    }
  }
}

void PictureMaker::Close() { shadowMap_ = nullptr; }

// --- camera effects
void CameraEffect::Draw(const std::shared_ptr<Texture>& source, RenderTexture* destination,
                        Material& material) {
  if (!Device::Get()) return;
  // One triangle larger than the screen, made once. Its corners at 3 are cut off at 1, so it
  // covers everything without a seam. Along the upper left edge v runs from 1 at y = -1 to -1 at y
  // = 3, which makes it 0 at the top of the screen, where the texture's first row belongs.
  static const std::shared_ptr<Mesh> cover = [] {
    auto mesh = std::make_shared<Mesh>();
    mesh->positions = {{-1, -1, 0}, {-1, 3, 0}, {3, -1, 0}};
    mesh->uv = {{0, 1}, {0, -1}, {2, 1}};
    mesh->AddTriangle(0, 1, 2);
    mesh->Changed();
    return mesh;
  }();
  // Shared by all effects: each call sets its mesh, transform and variant anew, and draws before
  // it returns.
  static DrawnMesh drawn;
  if (drawn.parts.empty()) drawn.parts.emplace_back(drawn, 0u);
  drawn.mesh = &MeshGpu::Of(*cover);
  drawn.mesh->UploadTriangles(*cover);
  drawn.transforms.assign(1, Ogre::Matrix4::IDENTITY);
  material.Set("_Source", source);
  auto width = static_cast<float>(source->Width()), height = static_cast<float>(source->Height());
  // The size of the picture, then the size of one of its pixels: 1 / width and 1 / height.
  material.Set("_SourceSize", Vec4{width, height, 1 / width, 1 / height});
  drawn.parts[0].variant = &MaterialGpu::Of(material, 0);
  Device::Collect collect = [](Ogre::RenderQueue& queue) { queue.addRenderable(&drawn.parts[0]); };
  // The corners are in screen space already, so both matrices are identity. Nothing is cleared,
  // because the triangle covers the whole target.
  Device::Get()->Draw(TargetOf(destination), Mat4{}, Mat4{}, 0, Color{}, collect);
}

std::shared_ptr<RenderTexture> CameraEffect::Temporary(int width, int height) {
  struct Lent {
    std::shared_ptr<RenderTexture> texture;
    int64_t frame;
  };
  static std::vector<Lent> pool;
  // Textures that nobody asked for in 60 frames leave the pool: one last lent in frame 100 goes in
  // frame 161. Whoever still holds one keeps it alive.
  std::erase_if(pool, [](const Lent& lent) { return lent.frame + 60 < Time::frame; });
  for (Lent& lent : pool) {
    // Free means that only the pool holds it and that it wasn't lent in this frame. So two calls
    // in one frame give two textures, and an effect doesn't read from the one it writes to.
    bool free = lent.frame != Time::frame && lent.texture.use_count() == 1;
    if (!free || lent.texture->Width() != width || lent.texture->Height() != height) continue;
    lent.frame = Time::frame;
    return lent.texture;
  }
  pool.push_back({RenderTexture::Make(width, height), Time::frame});
  return pool.back().texture;
}

// --- cube maps
void Camera::RenderCubeMap(CubeMap& cube) {
  if (!Device::Get()) return;
  struct Face {
    Vec3 forward, up;
  };
  // In the order of a cube map's faces: +x, -x, +y, -y, +z, -z. The two that look along y need
  // another up, as theirs would be parallel to the view.
  static const Face faces[6] = {{{1, 0, 0}, {0, 1, 0}},  {{-1, 0, 0}, {0, 1, 0}}, {{0, 1, 0}, {0, 0, -1}},
                                {{0, -1, 0}, {0, 0, 1}}, {{0, 0, 1}, {0, 1, 0}},  {{0, 0, -1}, {0, 1, 0}}};
  const Mat4 projection = Perspective(1, 1);
  const Ogre::TexturePtr gpu = TextureStore::At(cube.Id()).gpu;  // drawing may move the slots
  for (size_t i = 0; i < 6; ++i) {
    Mat4 view = ViewFrom(object().Position(), Quat::Look(faces[i].forward, faces[i].up));
    Ogre::RenderTarget& face = *gpu->getBuffer(i)->getRenderTarget();
    PictureMaker::Get().DrawScene(*this, view, projection, face);

    auto side = static_cast<uint32_t>(cube.Width());
    std::vector<uint8_t> pixels(size_t{4} * side * side);
    // OGRE reads something else where it draws through OpenGL ES.
    static const auto read = Driver<decltype(glReadPixels)>("glReadPixels");
    // glReadPixels reads from whatever target is bound, so the face is bound again after the
    // scene.
    Device::Get()->system()._setRenderTarget(&face);
    read(0, 0, cube.Width(), cube.Width(), GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    float sum[3] = {};
    for (size_t p = 0; p < pixels.size(); p += 4)
      for (size_t c = 0; c < 3; ++c) sum[c] += pixels[p + c];
    // Makes the sum an average from 0 to 1. With a side of 2, four white pixels sum to 1020, and
    // 1020 / (255 * 2 * 2) = 1.
    float scale = 1 / (255.0f * static_cast<float>(side) * static_cast<float>(side));
    cube.faces_[i] = {sum[0] * scale, sum[1] * scale, sum[2] * scale, 1};
  }
}

}  // namespace engine
