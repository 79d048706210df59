/*
 * Keeps the list of active renderers and works out, for each one, the material of a part, the
 * bounds in the world and the matrices for its vertices. What takes long, such as plain bounds,
 * the reach of bones and blended meshes, is stored along with what it was made from and made again
 * only when that differs. PrepareMesh has to run before a skinned mesh is drawn, since it decides
 * whether SharedMesh gives the blended copy or the original.
 */
#include "engine/render/renderer.h"

#include "engine/core/log.h"
#include "engine/render/meshes/drawn_mesh.h"

namespace engine {

COMPONENT(MeshRenderer);
COMPONENT(SkinnedMeshRenderer);

namespace {

std::vector<Renderer*>& Active() {
  static std::vector<Renderer*> active;
  return active;
}

}  // namespace

Renderer::Renderer() = default;
Renderer::~Renderer() = default;

const std::vector<Renderer*>& Renderer::All() { return Active(); }

void Renderer::OnEnabled() {
  // Remembering the place lets OnDisabled remove this one without a search.
  index_ = Active().size();
  Active().push_back(this);
}

void Renderer::OnDisabled() {
  // The last one moves into the gap, so its index has to follow before the list shrinks. With A,
  // B, C, disabling A leaves C, B, and C now has index 0. If this is the last one itself, it is
  // only put onto itself and then dropped.
  Active()[index_] = Active().back();
  Active()[index_]->index_ = index_;
  Active().pop_back();
}

int Renderer::PartCount() const { return SharedMesh() ? static_cast<int>(SharedMesh()->parts.size()) : 0; }

std::shared_ptr<Material> Renderer::MaterialOf(int part) const {
  auto index = static_cast<size_t>(part);
  if (!materials.empty()) {
    const Asset<Material>& chosen = materials[std::min(index, materials.size() - 1)];
    // An empty entry is allowed: the part then takes the mesh's own material, and "Surface" if
    // there is none either.
    if (chosen) return chosen.Share();
  }
  const std::shared_ptr<Mesh>& mesh = SharedMesh();
  if (mesh && index < mesh->parts.size() && mesh->parts[index].material) return mesh->parts[index].material;
  return Material::Load("Surface");
}

Material& Renderer::OwnMaterial(int part) {
  auto index = static_cast<size_t>(part);
  while (materials.size() <= index) materials.push_back(MaterialOf(static_cast<int>(materials.size())));
  own_.resize(std::max(own_.size(), materials.size()));
  // A copy counts as owned only while it still stands in its place. If somebody has put another
  // material there since, that one is copied in turn, so that a shared material is never handed
  // out for changing.
  if (!own_[index] || own_[index] != materials[index].Get()) {
    materials[index] = MaterialOf(part)->Copy();
    own_[index] = materials[index].Get();
  }
  return *materials[index];
}

Bounds Renderer::WorldBounds() const {
  const std::shared_ptr<Mesh>& mesh = SharedMesh();
  if (!mesh) return {object().Position(), object().Position()};
  // One more than the object's version, so that a fresh object with version 0 doesn't match the
  // initial 0 of poseVersion_ and pass for measured.
  uint32_t pose = object().PoseVersion() + 1;
  if (poseVersion_ != pose || meshVersion_ != mesh->Version() || measured_ != mesh.get()) {
    worldBounds_ = MovedBounds(mesh->bounds, object().LocalToWorld());
    poseVersion_ = pose;
    meshVersion_ = mesh->Version();
    measured_ = mesh.get();
  }
  return worldBounds_;
}

void Renderer::FillTransforms(std::vector<Mat4>& transforms) const {
  transforms.assign(1, object().LocalToWorld());
}

bool SkinnedMeshRenderer::BindBones(Object& root) {
  if (!mesh) return false;
  bool complete = true;
  bones.resize(mesh->bones.size());
  for (size_t i = 0; i < bones.size(); ++i) {
    if (Object* bone = root.Descendant(mesh->bones[i].name))
      bones[i] = bone;
    else
      complete = false;
  }
  // Only fills a gap: a root bone that was chosen before stays.
  if (!rootBone && !bones.empty()) rootBone = bones.front();
  return complete;
}

// How far from each bone its vertices lie; 0 for bones that move none.
void SkinnedMeshRenderer::MeasureReach() const {
  // About 30 percent. A vertex that follows a bone with less, say a weight of 50, doesn't widen
  // that bone's reach.
  constexpr uint8_t kNoticeable = 77;  // of 255
  if (measuredReach_ == mesh.Get() && reach_.size() == mesh->bones.size()) return;
  measuredReach_ = mesh.Get();
  reach_.assign(mesh->bones.size(), 0);
  for (size_t i = 0; i < mesh->influences.size(); ++i)
    for (int slot = 0; slot < 4; ++slot) {
      const Mesh::Influence& influence = mesh->influences[i];
      uint8_t bone = influence.bone[slot];
      if (influence.weight[slot] < kNoticeable || bone >= reach_.size()) continue;
      // The bind pose takes the vertex from the mesh's space into the bone's, where the bone is
      // the origin, so the length is the distance between them.
      reach_[bone] = std::max(reach_[bone], mesh->bones[bone].bindPose.Point(mesh->positions[i]).Length());
    }
}

Bounds SkinnedMeshRenderer::WorldBounds() const {
  if (!mesh || mesh->bones.empty()) return Renderer::WorldBounds();
  MeasureReach();
  Bounds bounds;
  for (size_t i = 0; i < reach_.size() && i < bones.size(); ++i) {
    const Object* bone = reach_[i] > 0 ? bones[i].Get() : nullptr;
    if (!bone) continue;
    // The length of the transformed unit axis is the bone's scale: a reach of 0.5 on a bone scaled
    // by 2 gives a radius of 1.
    float radius = reach_[i] * bone->LocalToWorld().Direction(Vec3::Right()).Length();
    Vec3 center = bone->Position(), reach{radius, radius, radius};
    bounds.Add(center - reach);
    bounds.Add(center + reach);
  }
  // No bone was found or none has a reach, so the mesh's own bounds have to do.
  return bounds.Empty() ? Renderer::WorldBounds() : bounds;
}

void SkinnedMeshRenderer::FillTransforms(std::vector<Mat4>& transforms) const {
  if (mesh->bones.empty()) return Renderer::FillTransforms(transforms);
  transforms.resize(mesh->bones.size());
  for (size_t i = 0; i < transforms.size(); ++i) {
    const Object* bone = i < bones.size() ? bones[i].Get() : nullptr;
    // Read from right to left: from the mesh's space into the bone's at rest, then to where the
    // bone is now. Vertices of a missing bone move stiffly with the object.
    transforms[i] = bone ? bone->LocalToWorld() * mesh->bones[i].bindPose : object().LocalToWorld();
  }
}

bool SkinnedMeshRenderer::PrepareMesh() {
  if (!mesh) return false;
  bool plain = true;
  for (size_t i = 0; i < blendWeights.size() && i < mesh->blends.size(); ++i)
    plain = plain && blendWeights[i] == 0;
  // With all weights at 0 the shared mesh itself is drawn, and the copy is given up.
  if (plain) {
    blended_ = nullptr;
    return true;
  }
  if (blended_ && appliedMesh_ == mesh.Share() && appliedWeights_ == blendWeights) return true;
  // New weights alone reuse the copy; only another mesh needs a new one.
  if (!blended_ || appliedMesh_ != mesh.Share()) blended_ = mesh->Copy();
  appliedMesh_ = mesh.Share();
  appliedWeights_ = blendWeights;
  // Blends are offsets that are added up, so each round has to begin with the untouched shape, or
  // the previous weights would stay in it.
  blended_->positions = mesh->positions;
  blended_->normals = mesh->normals;
  for (size_t i = 0; i < blendWeights.size() && i < mesh->blends.size(); ++i) {
    float weight = blendWeights[i];
    if (weight == 0) continue;
    const Mesh::Blend& blend = mesh->blends[i];
    for (size_t v = 0; v < blend.positions.size(); ++v) {
      blended_->positions[v] += blend.positions[v] * weight;
      blended_->normals[v] += blend.normals[v] * weight;
    }
  }
  blended_->Changed();
  return true;
}

}  // namespace engine
