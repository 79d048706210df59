#include "game/presentation/avatar/part_components.h"

#include <algorithm>

#include "engine/core/log.h"

namespace game {

COMPONENT(ExcludeRenderers);
COMPONENT(BoneData);
COMPONENT(RiderBlendShapeData);
COMPONENT(RiderBlendShapeController);
COMPONENT(SwapMesh);
COMPONENT(MaterialSwapper);
COMPONENT(SkinTone);

void BoneData::Bake() {
  if (!skinnedMesh || !skinnedMesh->SharedMesh()) return;
  Log::Info("BoneData", "Baking bone data to " + skinnedMesh->SharedMesh()->name);
  bones.clear();
  for (const Ref<Object>& bone : skinnedMesh->bones) bones.push_back(bone ? bone->name : "");
  rootBone = skinnedMesh->rootBone ? skinnedMesh->rootBone->name : "";
}

void RiderBlendShapeController::AddBlendShape(RiderBlendShapeData* data) {
  std::erase_if(blendShapes,
                [data](const Ref<RiderBlendShapeData>& known) { return !known || known.Get() == data; });
  if (data) blendShapes.push_back(data);
}

void SwapMesh::DoSwap(const Asset<Mesh>& mesh) {
  if (meshFilter) {
    originalMesh_ = meshFilter->mesh;
    meshFilter->mesh = mesh;
    isSwapped_ = true;
  }
  if (skinnedRenderer) {
    originalMesh_ = skinnedRenderer->mesh;
    skinnedRenderer->mesh = mesh;
    isSwapped_ = true;
  }
}

void SwapMesh::UnSwap() {
  if (!originalMesh_) return;
  if (meshFilter) meshFilter->mesh = originalMesh_;
  if (skinnedRenderer) skinnedRenderer->mesh = originalMesh_;
}

void SwapMesh::Show(bool shown) {
  if (meshFilter)
    if (auto* renderer = object().Find<MeshRenderer>()) renderer->SetEnabled(shown);
  if (skinnedRenderer)
    if (auto* renderer = object().Find<SkinnedMeshRenderer>()) renderer->SetEnabled(shown);
}

void SwapMesh::DoDelete() {
  Show(false);
  isDeleted_ = isDeleted_ || meshFilter || skinnedRenderer;
}

void SwapMesh::UnDelete() { Show(true); }

void SwapMesh::Reset() {
  if (isSwapped_) UnSwap();
  if (isDeleted_) UnDelete();
  isSwapped_ = isDeleted_ = false;
}

void SwapMesh::CheckExclusions(const std::vector<CombineTargetType>& exclusions) {
  Reset();
  for (const SwapMeshData& data : swapMeshDatas)
    for (CombineTargetType target : exclusions) {
      if (data.exclusionTarget != target) continue;
      if (data.deleteMesh) {
        DoDelete();
      } else if (data.mesh) {
        DoSwap(data.mesh);
      }
    }
}

void MaterialSwapper::SwapMaterial(const std::vector<Asset<Material>>& materials) {
  if (!skinnedRenderer) return;
  if (!IsMaterialSwapped && OriginalMaterials.empty())
    for (int part = 0; part < skinnedRenderer->PartCount(); ++part)
      OriginalMaterials.push_back(skinnedRenderer->MaterialOf(part));
  if (materials.empty()) return UnSwap();
  skinnedRenderer->materials = materials;
  IsMaterialSwapped = true;
}

void MaterialSwapper::UnSwap() {
  if (OriginalMaterials.empty() || !skinnedRenderer) return;
  std::vector<Asset<Material>> materials = OriginalMaterials;
  if (!IsMaterialOrderReverted && IsMaterialOrderRevertEnabled) {
    std::reverse(materials.begin(), materials.end());
    IsMaterialOrderReverted = true;
  }
  skinnedRenderer->materials = std::move(materials);
  IsMaterialSwapped = false;
}

void MaterialSwapper::Reset() {
  if (IsMaterialSwapped) UnSwap();
  IsMaterialOrderRevertEnabled = false;
}

void MaterialSwapper::CheckExclusionsTargets(const std::vector<CombineTargetType>& targets) {
  Reset();
  for (const SwapMaterialData& data : swapMaterialDataList)
    for (CombineTargetType target : targets) {
      if (IsMaterialOrderReverted) {
        UnSwap();
        IsMaterialOrderReverted = false;
      }
      if (data.exclusionTarget != target || data.swapMaterials.empty()) continue;
      IsMaterialOrderRevertEnabled = data.isRevertOriginalMaterialOrderEnabled;
      SwapMaterial(data.swapMaterials);
    }
}

void SkinTone::ApplySkinTone(int skinTone) {
  if (skinTone == -1) return;
  auto config = std::find_if(configurations.begin(), configurations.end(),
                             [skinTone](const SkinToneConfig& each) { return each.value == skinTone; });
  if (config == configurations.end()) return;
  std::vector<Renderer*> all;
  for (const Ref<Renderer>& renderer : renderers)
    if (renderer) all.push_back(renderer.Get());
  if (renderers.empty()) all = object().FindAllInChildren<Renderer>(true);
  for (Renderer* renderer : all)
    for (int part = 0; part < renderer->PartCount(); ++part)
      renderer->OwnMaterial(part).Set("_SurfaceColor", config->color);
}

}  // namespace game
