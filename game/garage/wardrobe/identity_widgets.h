#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/data/riders/clothing_data.h"
#include "game/foundation/flags.h"
#include "game/garage/wardrobe/identity_widget.h"

// Who the rider is, and how he shows off.
namespace game {

class GenderWidget : public IdentityWidgetBase {
 public:
  static constexpr int INDEX_MALE = 0, INDEX_FEMALE = 1;
  struct GenderIcon {
    FIELDS(GenderIcon, gender, sprite)
    ClothingData::Gender gender = ClothingData::Gender::Undefined;
    std::string sprite;
  };
  FIELDS_OF(GenderWidget, IdentityWidgetBase, icons, mainImage, genderItems)
  std::vector<GenderIcon> icons;
  Ref<Image> mainImage;
  std::vector<Ref<IdentityWidgetItem>> genderItems;

  void Initialize(GearPage& page) override;
  void OnGenderChanged() override {}
  void OnItemSelected(IdentityWidgetItem& item) override;

 private:
  void Refresh();
  void ShowIcon(ClothingData::Gender gender);
};

// Somebody else than the wardrobe may use it too, and says what a choice does.
class SkinToneWidget : public IdentityWidgetBase {
 public:
  FIELDS_OF(SkinToneWidget, IdentityWidgetBase, mainImage, itemPrototype, container)
  Ref<Image> mainImage;
  Ref<IdentityWidgetItem> itemPrototype;
  Ref<Object> container;

  void Initialize(GearPage& page) override;
  void Initialize(std::function<void(int skinTone)> changeSkinTone);
  void OnGenderChanged() override { Refresh(); }
  void OnItemSelected(IdentityWidgetItem& item) override;

 private:
  void Build();
  void Refresh();
  void ShowTone(int skinTone);
  std::function<void(int)> changeSkinTone_;
};

// Opens a page of its own instead of unfolding. Without anything to choose it waits for the next visit.
class SelectorWidget : public IdentityWidgetBase {
 public:
  FIELDS_OF(SelectorWidget, IdentityWidgetBase, itemPrototype, container)
  Ref<IdentityWidgetItem> itemPrototype;
  Ref<Object> container;

  void OnGenderChanged() override {}
  void OnItemSelected(IdentityWidgetItem&) override {}

 protected:
  void Initialize(GearPage& page, bool anythingToChoose, Flags::Flag flag);
};

class VictoryAnimationWidget : public SelectorWidget {
 public:
  FIELDS_OF(VictoryAnimationWidget, SelectorWidget)
  void Initialize(GearPage& page) override;
  void OnClick_Open() override;
};

class TrailEffectWidget : public SelectorWidget {
 public:
  FIELDS_OF(TrailEffectWidget, SelectorWidget)
  void Initialize(GearPage& page) override;
  void OnClick_Open() override;
};

}  // namespace game
