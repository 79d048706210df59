/*
 * Turns the track builder's objects into the XML of a level's scene, and can swap the triggers in
 * such a scene later. WriteObject walks down the object tree and writes each object's known
 * components through the type descriptions, leaving out values that equal the defaults.
 * WriteLevelScene adds lessons, plants, traffic and the common level template around that tree.
 * ReplaceTriggers reads a finished scene back and exchanges two holders below the root, but only
 * if the road's points match as text. That comparison works because both sides get their numbers
 * from FullText.
 */
#include "game/devtools/trackbuilder/scene_writer.h"

#include <charconv>
#include <cstdio>
#include <pugixml.hpp>
#include <sstream>

#include "engine/core/layers.h"
#include "engine/physics/collider.h"
#include "game/devtools/trackbuilder/control_feedback_generator.h"
#include "game/devtools/trackbuilder/track_author.h"
#include "game/devtools/trackbuilder/trigger_replacer.h"
#include "game/race/track/camera_triggers.h"
#include "game/race/track/lesson_triggers.h"
#include "game/race/track/level_geometry.h"
#include "game/race/track/riding_triggers.h"
#include "game/race/track/surface_material.h"

namespace game {
namespace {

// Like TextOf, but with every digit and long lists in full, because the race measures the track on these
// numbers.
std::string FullText(const Type& type, const void* value) {
  // Puts the separator before each entry but the first, so an empty list gives an empty text.
  auto join = [](size_t count, const char* separator, auto entry) {
    std::string text;
    for (size_t i = 0; i < count; ++i) text += (i > 0 ? separator : "") + entry(i);
    return text;
  };
  if (type.kind == Type::Kind::Float) {
    char digits[32];
    // Without a precision, to_chars gives the shortest text that reads back as the same float:
    // 0.1f becomes "0.1". Equal floats thus give equal texts, which the comparisons below need.
    auto [end, error] = std::to_chars(digits, std::end(digits), static_cast<float>(type.getFloat(value)));
    return {digits, end};
  }
  if (type.kind == Type::Kind::List) {
    // The cast is only there because `at` takes a pointer that isn't const; the list is merely
    // read.
    void* list = const_cast<void*>(value);
    return join(type.count(value), ", ",
                [&](size_t i) { return FullText(type.element(), type.at(list, i)); });
  }
  // Parts of a vector are separated by spaces and entries of a list by commas, so two points read
  // "1 0 2.5, 3 0 4".
  if (&type == &TypeOf<Vec3>() || &type == &TypeOf<Vec2>()) {
    const std::vector<Field>& fields = type.fields();
    return join(fields.size(), " ", [&](size_t i) {
      return FullText(fields[i].type(), static_cast<const char*>(value) + fields[i].offset);
    });
  }
  return TextOf(type, value);
}

// Appends without looking for an attribute of that name, so set each name once per element.
template <class T>
void Set(pugi::xml_node element, const char* name, const T& value) {
  element.append_attribute(name) = FullText(TypeOf<T>(), &value).c_str();
}

// Every field that differs from a fresh record's: simple values as attributes, records as child elements.
// References are left out; the builder's objects have none.
void WriteFields(pugi::xml_node element, const Type& type, const void* record, const void* fresh) {
  for (const Field& field : type.fields()) {
    const Type& fieldType = field.type();
    const char* value = static_cast<const char*>(record) + field.offset;
    const char* usual = static_cast<const char*>(fresh) + field.offset;
    std::string name(field.name);
    if (fieldType.kind == Type::Kind::Reference) continue;
    if (fieldType.kind == Type::Kind::List && fieldType.element().kind == Type::Kind::Reference) continue;
    // A list of records becomes one child element for each entry, all named after the field. The
    // entries have no fresh record to be compared with, so their default values are written too.
    // An empty list leaves no trace.
    if (fieldType.kind == Type::Kind::List && fieldType.element().fields && !fieldType.element().print) {
      void* list = const_cast<char*>(value);
      for (size_t i = 0; i < fieldType.count(value); ++i)
        WriteFields(element.append_child(name.c_str()), fieldType.element(), fieldType.at(list, i), nullptr);
    } else if (!fresh || FullText(fieldType, value) != FullText(fieldType, usual)) {
      element.append_attribute(name.c_str()) = FullText(fieldType, value).c_str();
    }
  }
}

// The exact type has to match: a component of a class derived from T is passed over here and needs
// its own entry in WriteObject's list. The fresh record is made once for each T and supplies the
// defaults.
template <class T>
void WriteComponent(const Object& object, pugi::xml_node element) {
  for (const Component* component : object.Components())
    if (typeid(*component) == typeid(T)) {
      static const T fresh{};
      WriteFields(element.append_child(T::TypeName()), TypeOf<T>(), static_cast<const T*>(component), &fresh);
    }
}

template <class... Known>
void WriteComponents(const Object& object, pugi::xml_node element) {
  (WriteComponent<Known>(object, element), ...);
}

void WriteObject(const Object& object, pugi::xml_node parent) {
  // A feedback area is written as the use of a template and nothing more: its name, place,
  // components and children are left out.
  if (const auto* area = object.Find<FeedbackArea>()) {
    pugi::xml_node mark = parent.append_child("use");
    Set(mark, "template", area->mark);
    Set(mark, "range", area->range);
    if (area->mirrored) Set(mark, "mirrored", area->mirrored);
    return;
  }
  pugi::xml_node element = parent.append_child("object");
  element.append_attribute("name") = object.name.c_str();
  if (!object.tag.empty()) element.append_attribute("tag") = object.tag.c_str();
  if (object.layer() != 0)
    element.append_attribute("layer") = std::string(Layers::Name(object.layer())).c_str();
  if (object.LocalPosition() != Vec3{}) Set(element, "position", object.LocalPosition());
  if (object.LocalRotation() != Quat{}) Set(element, "rotation", object.LocalRotation().EulerAngles());
  // Only the types listed here reach the scene, in this order, so a new kind of component has to
  // be added. TrackRootSpline must stay, because ReplaceTriggers looks for its points.
  WriteComponents<TrackRoot, LevelGeometry, OcclusionArea, CornerApex, CornerEnd, TrackRootSpline,
                  SplineFollower, BoxCollider, SurfaceMaterial, GoalTrigger, KillTrigger, StartTrigger,
                  ForceThrottleTrigger, ScrubTrigger, TrickTrigger, CornerLeaningTrigger, CameraTurnTrigger,
                  TutorialMidpointTrigger, TutorialSetFlagTrigger, TutorialSlowDownTrigger,
                  ToggleObjectsTrigger, ToggleUITrigger>(object, element);
  // This must follow WriteComponents, which creates the element that gets the names.
  if (const auto* switched = object.Find<NamedObjects>())
    Set(element.child(ToggleObjectsTrigger::TypeName()), "ObjectsToToggle", switched->names);
  for (const Object* child : object.Children()) WriteObject(*child, element);
}

// A template whose vehicles follow the points, `above` them and so many metres to the right.
void WriteRoute(pugi::xml_node scene, const char* name, const std::vector<Vec3>& route, float above,
                float right) {
  // The shift to the right is square to the line from the first point to the last, and the same
  // for the whole route: a way along +z shifts towards +x. The route must not be empty.
  std::vector<Vec3> points;
  Vec3 way = route.back() - route.front();
  for (Vec3 point : route) {
    Vec3 at = point + Vec3{way.z, 0, -way.x}.Normalized() * right + Vec3{0, above, 0};
    if (!points.empty()) {
      Vec3 last = points.back();
      // The points form Bézier curves, so each further point brings two handles, at a third and
      // two thirds of the straight line to it. A route of 3 points gives 1 + 3 + 3 = 7.
      points.push_back(Lerp(last, at, 1.0f / 3));
      points.push_back(Lerp(last, at, 2.0f / 3));
    }
    points.push_back(at);
  }
  pugi::xml_node traffic = scene.append_child("use");
  Set(traffic, "template", std::string(name));
  Set(traffic, "points", points);
  // One mode for each key point: 7 / 3 + 1 = 3.
  Set(traffic, "modes", std::vector<BezierControlPointMode>(points.size() / 3 + 1));
}

void WriteLife(pugi::xml_node parent, const Placement& placement) {
  pugi::xml_node use = parent.append_child("use");
  Set(use, "template", placement.templateName);
  Set(use, "position", placement.position);
  Set(use, "rotation", placement.rotation.EulerAngles());
  if (placement.scale != Vec3{1, 1, 1}) Set(use, "scale", placement.scale);
}

void WriteGrass(pugi::xml_node parent, const std::vector<std::string>& kinds, const SownPatch& patch) {
  std::string plants;
  for (const auto& [kind, at, normal, turn, scale, color] : patch) {
    char plant[160];
    // Eleven numbers for each plant: kind as an index into `kinds`, place, turn, scale, two slopes
    // and colour. The slopes replace the normal, whose y must not be zero: a normal of (0.3, 0.9,
    // 0) is written as 0.3 and 0.0. A reader has to keep to this order.
    std::snprintf(plant, sizeof plant, "%s%zu %.2f %.2f %.2f %.0f %.2f %.1f %.1f %.2f %.2f %.2f",
                  plants.empty() ? "" : ", ", kind, at.x, at.y, at.z, turn, scale, normal.x / normal.y,
                  normal.z / normal.y, color.r, color.g, color.b);
    plants += plant;
  }
  pugi::xml_node element = parent.append_child("object");
  Set(element, "name", std::string("Verge"));
  pugi::xml_node grass = element.append_child("GrassPatch");
  Set(grass, "kinds", kinds);
  Set(grass, "material", std::string("Grass"));
  Set(grass, "isBaked", true);
  Set(grass, "plants", plants);
}

std::string TextOfScene(const pugi::xml_document& document) {
  std::ostringstream text;
  document.save(text, "  ", pugi::format_default | pugi::format_no_declaration);
  return text.str();
}

}  // namespace

std::string ReplaceTriggers(const std::string& scene, const Object& root) {
  pugi::xml_document document;
  document.load_string(scene.c_str());
  // WriteLevelScene puts the root directly below the scene, and the road is sought directly below
  // the root. If either is missing, pugixml returns an empty node, whose points read as an empty
  // text, so a road with points doesn't match.
  pugi::xml_node level = document.child("scene").find_child_by_attribute("name", root.name.c_str());
  const auto& spline = *root.FindInChildren<TrackRootSpline>(true);
  pugi::xml_node road = level.find_child_by_attribute("name", spline.object().name.c_str());
  if (FullText(TypeOf<std::vector<Vec3>>(), &spline.points) !=
      road.child(TrackRootSpline::TypeName()).attribute("points").value())
    return "";
  // The old holder goes even when `root` no longer has one of that name. A new one is appended at
  // the end of the level.
  for (const char* name : {TriggerReplacer::GAMEOBJECT_NAME_GAMEPLAY_TRIGGERS, "ControlFeedback"}) {
    level.remove_child(level.find_child_by_attribute("name", name));
    if (const Object* holder = root.Child(name)) WriteObject(*holder, level);
  }
  return TextOfScene(document);
}

std::string WriteLevelScene(const LevelRecipe& recipe, const Object& root,
                            const LevelFurnishing& furnishing) {
  // The names bind by position, so they must keep the order of LevelFurnishing's fields.
  const auto& [start, lessons, life, grassKinds, grass, route] = furnishing;
  pugi::xml_document document;
  pugi::xml_node scene = document.append_child("scene");
  Set(scene, "name", recipe.id);
  WriteObject(root, scene);
  for (const auto& [place, name] : lessons) {
    pugi::xml_node lesson = scene.append_child("use");
    Set(lesson, "template", std::string("race/lesson-start"));
    Set(lesson, "lesson", name);
    Set(lesson, "position", place);
  }
  // The level's own lesson template is used only when there are lessons to start.
  if (!lessons.empty()) {
    pugi::xml_node teacher = scene.append_child("use");
    Set(teacher, "template", "lessons/" + recipe.id);
    Set(teacher, "position", start);
  }
  pugi::xml_node living = scene.append_child("object");
  Set(living, "name", std::string("Life"));
  for (const Placement& placement : life) WriteLife(living, placement);
  for (const SownPatch& patch : grass) WriteGrass(living, grassKinds, patch);
  if (recipe.traffic == PassingTraffic::Train) WriteRoute(scene, "race/traffic/train", route, 0.55f, 0);
  if (recipe.traffic == PassingTraffic::Cars) {
    WriteRoute(scene, "race/traffic/cars", route, 0.2f, 1.9f);
    // Backwards along the same route, right is the other side, so the two streams drive 3.8 m
    // apart.
    WriteRoute(scene, "race/traffic/cars", {route.rbegin(), route.rend()}, 0.2f, 1.9f);
  }
  pugi::xml_node common = scene.append_child("use");
  Set(common, "template", std::string("race/level"));
  Set(common, "landscape", recipe.landscape);
  Set(common, "start", start);
  if (!recipe.weather.empty()) {
    pugi::xml_node change = common.append_child("at");
    Set(change, "path", std::string("Weather"));
    Set(change.append_child("Weather"), "only", recipe.weather);
  }

  return TextOfScene(document);
}

}  // namespace game
