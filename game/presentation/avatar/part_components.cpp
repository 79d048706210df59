/*
 * Lets a part change its look when others cover it, and fits it to its rider. ChangeUnder() hands
 * the covered places to the part's SwapMesh and MaterialSwapper, which go back to their originals
 * and then apply each entry that matches. Both remember the originals at the first swap, so that
 * later swaps cannot overwrite them. BoneData and the blend shape controller serve the rigging of
 * skinned parts, and SkinTone colours materials by a number looked up in its configurations.
 */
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

namespace {

// A part's model has a fine and a coarse shape, with a renderer each.
std::vector<SkinnedMeshRenderer*> SkinnedOf(const Component& part, const Ref<SkinnedMeshRenderer>& named) {
  if (named) return {named.Get()};
  return part.object().FindAll<SkinnedMeshRenderer>();
}

std::vector<Asset<Material>> MaterialsOf(const Renderer& renderer) {
  std::vector<Asset<Material>> materials;
  for (int part = 0; part < renderer.PartCount(); ++part) materials.push_back(renderer.MaterialOf(part));
  return materials;
}

}  // namespace

void BoneData::Bake() {
  if (!skinnedMesh || !skinnedMesh->SharedMesh()) return;
  Log::Info("BoneData", "Baking bone data to " + skinnedMesh->SharedMesh()->name);
  bones.clear();
  // A missing bone leaves an empty name, so that the names keep the same indexes as the mesh's
  // bones.
  for (const Ref<Object>& bone : skinnedMesh->bones) bones.push_back(bone ? bone->name : "");
  rootBone = skinnedMesh->rootBone ? skinnedMesh->rootBone->name : "";
}

void RiderBlendShapeController::AddBlendShape(RiderBlendShapeData* data) {
  // Data already known is taken out and added again at the end, so it is never listed twice. Null
  // adds nothing but still clears out entries whose part is gone.
  std::erase_if(blendShapes,
                [data](const Ref<RiderBlendShapeData>& known) { return !known || known.Get() == data; });
  if (data) blendShapes.push_back(data);
}

// These point into the components, so writing through them changes what is drawn. UnSwap() matches
// shapes to originals by position and relies on the order being the same as in DoSwap(): mesh
// filter first, then the skinned renderers.
std::vector<Asset<Mesh>*> SwapMesh::Shapes() const {
  std::vector<Asset<Mesh>*> shapes;
  if (meshFilter) shapes.push_back(&meshFilter->mesh);
  for (SkinnedMeshRenderer* renderer : SkinnedOf(*this, skinnedRenderer)) shapes.push_back(&renderer->mesh);
  return shapes;
}

void SwapMesh::DoSwap(const Asset<Mesh>& mesh) {
  // Done while the old mesh is still in place, so the materials written down are those shown with
  // it.
  for (Renderer* renderer : object().FindAll<Renderer>()) renderer->materials = MaterialsOf(*renderer);
  // Asked once before the loop, since the first push would make the list look filled and a second
  // shape would lose its original. On a further swap nothing is added: from A to B to C the list
  // still holds A, and UnSwap() returns to A.
  const bool first = originalMeshes_.empty();
  for (Asset<Mesh>* shape : Shapes()) {
    if (first) originalMeshes_.push_back(*shape);
    *shape = mesh;
  }
}

void SwapMesh::UnSwap() {
  size_t next = 0;
  for (Asset<Mesh>* shape : Shapes())
    if (next < originalMeshes_.size()) *shape = originalMeshes_[next++];
  // An empty list makes the next DoSwap() record afresh, and makes another UnSwap() change
  // nothing.
  originalMeshes_.clear();
}

void SwapMesh::Show(bool shown) {
  for (Renderer* renderer : object().FindAll<Renderer>()) renderer->SetEnabled(shown);
  // Nothing is destroyed: the renderers are only switched off, and the flag tells Reset() to bring
  // them back.
  isDeleted_ = !shown;
}

void SwapMesh::Reset() {
  UnSwap();
  if (isDeleted_) UnDelete();
}

void SwapMesh::CheckExclusions(const std::vector<CombineTargetType>& exclusions) {
  Reset();
  for (const SwapMeshData& data : swapMeshDatas)
    for (CombineTargetType target : exclusions) {
      if (data.exclusionTarget != target) continue;
      // Deleting goes before a mesh given in the same entry. If several entries match, each is
      // applied in turn, so the last mesh stays: with entries for RiderHelmet and
      // RiderArmorNeckbrace both covered, the second one's mesh is shown.
      if (data.deleteMesh) {
        DoDelete();
      } else if (data.mesh) {
        DoSwap(data.mesh);
      }
    }
}

void MaterialSwapper::SwapMaterial(const std::vector<Asset<Material>>& materials) {
  const std::vector<SkinnedMeshRenderer*> renderers = SkinnedOf(*this, skinnedRenderer);
  if (renderers.empty()) return;
  // The first renderer speaks for all of them, as fine and coarse shapes get the same list.
  // UnSwap() keeps the list, so it is not read again while it holds anything.
  if (!IsMaterialSwapped && OriginalMaterials.empty()) OriginalMaterials = MaterialsOf(*renderers.front());
  if (materials.empty()) return UnSwap();
  for (SkinnedMeshRenderer* renderer : renderers) renderer->materials = materials;
  IsMaterialSwapped = true;
}

void MaterialSwapper::UnSwap() {
  if (OriginalMaterials.empty()) return;
  std::vector<Asset<Material>> materials = OriginalMaterials;
  // Works on a copy, so OriginalMaterials keeps its order. With originals A, B and reverting
  // enabled, the first UnSwap() writes B, A and sets the flag; the next one writes A, B.
  if (!IsMaterialOrderReverted && IsMaterialOrderRevertEnabled) {
    std::reverse(materials.begin(), materials.end());
    IsMaterialOrderReverted = true;
  }
  for (SkinnedMeshRenderer* renderer : SkinnedOf(*this, skinnedRenderer)) renderer->materials = materials;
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
      // While the flag is set UnSwap() writes the originals in their own order. Clearing it
      // afterwards lets a later entry have them reversed again.
      if (IsMaterialOrderReverted) {
        UnSwap();
        IsMaterialOrderReverted = false;
      }
      if (data.exclusionTarget != target || data.swapMaterials.empty()) continue;
      // Has no effect on the swap itself; it is kept for the UnSwap() that ends it.
      IsMaterialOrderRevertEnabled = data.isRevertOriginalMaterialOrderEnabled;
      SwapMaterial(data.swapMaterials);
    }
}

void ChangeUnder(const std::vector<CombineTargetType>& covered, Object& part) {
  if (auto* meshes = part.Find<SwapMesh>()) meshes->CheckExclusions(covered);
  if (auto* materials = part.Find<MaterialSwapper>()) materials->CheckExclusionsTargets(covered);
}

void SkinTone::ApplySkinTone(int skinTone) {
  // -1 stands for no tone chosen. A number without a configuration likewise leaves the colours as
  // they are, and of two with the same number the first counts.
  if (skinTone == -1) return;
  auto config = std::find_if(configurations.begin(), configurations.end(),
                             [skinTone](const SkinToneConfig& each) { return each.value == skinTone; });
  if (config == configurations.end()) return;
  std::vector<Renderer*> all;
  for (const Ref<Renderer>& renderer : renderers)
    if (renderer) all.push_back(renderer.Get());
  // Asks the configured list and not `all`: only a part that names no renderers has all of them
  // coloured. If it names some and they are gone, nothing is.
  if (renderers.empty()) all = object().FindAllInChildren<Renderer>(true);
  for (Renderer* renderer : all)
    for (int part = 0; part < renderer->PartCount(); ++part)
      renderer->OwnMaterial(part).Set("_SurfaceColor", config->color);
}

}  // namespace game
