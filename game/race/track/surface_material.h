#pragma once

#include "engine/physics/collider.h"

namespace game {

enum class SurfaceMaterialType {
  Undefined,
  Gravel,
  Dirt,
  Tarmac,
  Concrete,
  Rock,
  Sand,
  Mud,
  Water,
  SolidWood,
  SheetMetal,
  DenseMetal,
  WoodConstruct,
  PlywoodRamp,
};
ENUM_NAMES(SurfaceMaterialType, Undefined, Gravel, Dirt, Tarmac, Concrete, Rock, Sand, Mud, Water, SolidWood,
           SheetMetal, DenseMetal, WoodConstruct, PlywoodRamp)

// Hears which surfaces a wheel is on. Stands on an object with a collider.
class SurfaceListener {
 public:
  virtual ~SurfaceListener() = default;
  virtual void EnterMaterialArea(SurfaceMaterialType material) = 0;
  virtual void ExitMaterialArea(SurfaceMaterialType material) = 0;
};

// A trigger volume in the world that says what the ground inside is made of.
class SurfaceMaterial : public Component, public TriggerListener {
 public:
  using MaterialType = SurfaceMaterialType;
  static constexpr MaterialType FALLBACK_MATERIAL = MaterialType::Gravel;  // where no volume says otherwise

  FIELDS(SurfaceMaterial, material)
  MaterialType material = MaterialType::Undefined;

  void OnTriggerEnter(Collider& other) override;
  void OnTriggerExit(Collider& other) override;
};

}  // namespace game
