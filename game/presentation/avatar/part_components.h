#pragma once

#include <string>
#include <vector>

#include "engine/render/renderer.h"
#include "game/presentation/avatar/combine_info.h"

// What a part's template may carry to say how it gets along with other parts.
namespace game {

// Code that runs when the whole rider or bike is put together, shown or hidden.
class CombineFinalizer : public Component {
 public:
  virtual void OnBecameVisible() {}
  virtual void OnBecameInvisible() {}
  virtual void OnCombineFinished() {}
};

// The slots that this part hides: a helmet hides the hair.
class ExcludeRenderers : public Component {
 public:
  FIELDS(ExcludeRenderers, exclusionList)
  std::vector<CombineTargetType> exclusionList;
};

// The names of a skinned part's bones, for parts that bring their own order.
class BoneData : public Component {
 public:
  FIELDS(BoneData, useTargetBones, skinnedMesh, bones, rootBone)
  bool useTargetBones = false;
  Ref<SkinnedMeshRenderer> skinnedMesh;
  std::vector<std::string> bones;
  std::string rootBone;

  void Bake();  // for a tool that makes parts; nothing calls it
  const std::vector<std::string>& GetBones() const { return bones; }
  const std::string& GetRootBone() const { return rootBone; }
  bool UseTargetBones() const { return useTargetBones; }
};

// Marks a piece of clothing whose shape can be changed, such as a jacket that opens.
class RiderBlendShapeData : public Component {
 public:
  FIELDS(RiderBlendShapeData)
};

// On a rider's skeleton: knows the pieces of that kind that are worn.
class RiderBlendShapeController : public Component {
 public:
  FIELDS(RiderBlendShapeController)
  std::vector<Ref<RiderBlendShapeData>> blendShapes;

  void AddBlendShape(RiderBlendShapeData* data);
};

struct SwapMeshData {
  FIELDS(SwapMeshData, mesh, exclusionTarget, deleteMesh)
  Asset<Mesh> mesh;
  CombineTargetType exclusionTarget = CombineTargetType::Undefined;
  bool deleteMesh = false;
};

// A part that changes its shape instead of vanishing when another one covers its slot: hair under a helmet.
// The new shape is drawn in the part's colours, unless a MaterialSwapper brings others.
class SwapMesh : public Component {
 public:
  FIELDS(SwapMesh, swapMeshDatas, skinnedRenderer, meshFilter)
  std::vector<SwapMeshData> swapMeshDatas;
  // The renderer that changes. Without either it is that of the part's model, which is loaded later.
  Ref<SkinnedMeshRenderer> skinnedRenderer;
  Ref<MeshRenderer> meshFilter;

  // Nothing calls these two.
  bool isSwapped() const { return !originalMeshes_.empty(); }
  bool isDeleted() const { return isDeleted_; }
  void DoSwap(const Asset<Mesh>& mesh);
  void UnSwap();
  void DoDelete() { Show(false); }
  void UnDelete() { Show(true); }
  void Reset();
  void CheckExclusions(const std::vector<CombineTargetType>& exclusions);

 private:
  void Show(bool shown);
  std::vector<Asset<Mesh>*> Shapes() const;

  std::vector<Asset<Mesh>> originalMeshes_;  // of Shapes(), while they are swapped
  bool isDeleted_ = false;
};

struct SwapMaterialData {
  FIELDS(SwapMaterialData, swapMaterials, exclusionTarget, isRevertOriginalMaterialOrderEnabled)
  std::vector<Asset<Material>> swapMaterials;
  CombineTargetType exclusionTarget = CombineTargetType::Undefined;
  bool isRevertOriginalMaterialOrderEnabled = false;
};

class IMaterialSwapper {
 public:
  virtual ~IMaterialSwapper() = default;
  virtual void Reset() = 0;
};

// A part that changes its materials when another one covers a slot: hair that sweats under a helmet.
class MaterialSwapper : public Component, public IMaterialSwapper {
 public:
  FIELDS(MaterialSwapper, swapMaterialDataList, skinnedRenderer)
  std::vector<SwapMaterialData> swapMaterialDataList;
  Ref<SkinnedMeshRenderer> skinnedRenderer;  // none: all that the part's model brings

  bool IsMaterialSwapped = false, IsMaterialOrderReverted = false, IsMaterialOrderRevertEnabled = false;
  std::vector<Asset<Material>> OriginalMaterials;  // as they were before the first change

  void SwapMaterial(const std::vector<Asset<Material>>& materials);
  void UnSwap();
  void Reset() override;
  void CheckExclusionsTargets(const std::vector<CombineTargetType>& targets);
};

// Lets a part change its shape and its materials for the slots that others cover.
void ChangeUnder(const std::vector<CombineTargetType>& covered, Object& part);

// Skin is painted light; the rider's tone is multiplied in.
class SkinTone : public Component {
 public:
  struct SkinToneConfig {
    FIELDS(SkinToneConfig, value, color)
    int value = 0;
    Color color;
  };
  FIELDS(SkinTone, configurations, renderers)
  std::vector<SkinToneConfig> configurations;
  std::vector<Ref<Renderer>> renderers;  // empty: all of the part

  void ApplySkinTone(int skinTone);
};

}  // namespace game
