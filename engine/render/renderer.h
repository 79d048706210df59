#pragma once

#include <memory>
#include <vector>

#include "engine/core/component.h"
#include "engine/core/object.h"
#include "engine/render/asset.h"
#include "engine/render/material.h"
#include "engine/render/meshes/mesh.h"

namespace engine {

enum class ShadowCasting { Off, On, ShadowsOnly };
ENUM_NAMES(ShadowCasting, Off, On, ShadowsOnly)

class Camera;
struct DrawnMesh;

// Base of everything that cameras see: materials, shadows, and from how far away it is drawn.
class Renderer : public Component {
 public:
  FIELDS(Renderer, materials, shadows, receiveShadows, minDistance, maxDistance)
  // One for each part of the mesh; the last one serves for parts beyond. Empty: the mesh's own.
  std::vector<Asset<Material>> materials;
  ShadowCasting shadows = ShadowCasting::On;
  bool receiveShadows = true;
  // From a camera to the middle of the bounds; 0 = no limit. LodGroup sets these.
  float minDistance = 0, maxDistance = 0;
  // Whose bounds count for that instead, so that one look takes over exactly where another ends.
  Ref<Renderer> measuredBy;

  // The material of a part as a copy that belongs to this renderer alone, so that changing it changes nobody
  // else.
  Material& OwnMaterial(int part = 0);
  // The material that a part is drawn with.
  std::shared_ptr<Material> MaterialOf(int part) const;
  int PartCount() const;

  virtual const std::shared_ptr<Mesh>& SharedMesh() const = 0;
  virtual Bounds WorldBounds() const;
  // Of the cameras that see its layer, for things that belong to some of them only.
  virtual bool IsSeenBy(const Camera&) const { return true; }

  void OnEnabled() override;
  void OnDisabled() override;

  // Every active one, in no order.
  static const std::vector<Renderer*>& All();

 protected:
  Renderer();
  ~Renderer() override;
  // World matrices for the shader: one, or one for each bone.
  virtual void FillTransforms(std::vector<Mat4>& transforms) const;
  virtual bool PrepareMesh() { return true; }  // before drawing; false: nothing to draw

 private:
  friend class PictureMaker;
  std::vector<const Material*> own_;  // the copies that OwnMaterial made
  size_t index_ = 0;                  // in All()
  mutable Bounds worldBounds_;
  mutable uint32_t poseVersion_ = 0, meshVersion_ = 0;
  mutable const Mesh* measured_ = nullptr;
  std::unique_ptr<DrawnMesh> drawn_;
};

// A mesh that moves with its object.
class MeshRenderer : public Renderer {
 public:
  FIELDS_OF(MeshRenderer, Renderer, mesh)
  Asset<Mesh> mesh;
  const std::shared_ptr<Mesh>& SharedMesh() const override { return mesh.Share(); }
};

// A mesh that bends with bones. The bones are ordinary objects; they may belong to another model's skeleton
// as long as their order fits the mesh.
class SkinnedMeshRenderer : public Renderer {
 public:
  FIELDS_OF(SkinnedMeshRenderer, Renderer, mesh, bones, rootBone, blendWeights)
  Asset<Mesh> mesh;
  std::vector<Ref<Object>> bones;  // as many as the mesh has, in its order
  Ref<Object> rootBone;
  std::vector<float> blendWeights;  // 0..1 for each of the mesh's blends; missing ones are 0

  // Looks up the mesh's bones by name below `root`. False when some are missing; those stay as they were.
  bool BindBones(Object& root);

  const std::shared_ptr<Mesh>& SharedMesh() const override { return blended_ ? blended_ : mesh.Share(); }
  Bounds WorldBounds() const override;

 private:
  void FillTransforms(std::vector<Mat4>& transforms) const override;
  bool PrepareMesh() override;

  void MeasureReach() const;

  mutable std::vector<float> reach_;  // by bone
  mutable const Mesh* measuredReach_ = nullptr;
  std::shared_ptr<Mesh> blended_;  // the mesh with its blend weights applied
  std::vector<float> appliedWeights_;
  std::shared_ptr<Mesh> appliedMesh_;
};

}  // namespace engine
