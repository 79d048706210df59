#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace engine {
class Material;
class Model;
class Object;
class Reading;
}  // namespace engine

namespace game {

// A rider's or bike's part as it lies in the resources, by its path without suffix: a model and, when it has
// more to say than its shape, a template. NAME.xml belongs to one part, part.xml to all parts of its folder.
// "common/frame.hx450_ember" is "common/frame" in the colours of "paints/hx450_ember.png".
struct PartTemplate {
  std::string path;          // without the colours
  std::string templateName;  // "" when there is none
  std::shared_ptr<const Model> model;
  std::shared_ptr<Material> paint;  // instead of the model's own, or none

  static bool Exists(std::string_view path);
  // Reads its model and paint on another thread, so that Load has little left to do.
  static Reading BeginReading(std::string_view path);
  // Then the paint of those that come without one in their path: only the model tells its name.
  static Reading BeginReadingPaint(std::string_view path);
  // Reads what isn't in memory yet; takes some milliseconds.
  static PartTemplate Load(std::string_view path);
  // Gives up the models that nobody has loaded since everybody was undressed: those of former opponents,
  // mostly.
  static void UndressAll();
  static void ForgetUnworn();
  explicit operator bool() const { return model != nullptr || !templateName.empty(); }

  // A new object with the part's renderers. The coarse shape replaces the fine one beyond `detailDistance`.
  Object& Instantiate(Object& parent) const;
  static void SetDetailDistance(Object& part, float metres);  // of one that is there already
  static inline float detailDistance = 18;                    // metres; 0 = always coarse
};

}  // namespace game
