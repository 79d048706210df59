/*
 * Resolves a property's name to a place in an object, then reads and writes that place as a Vec4.
 * Bind picks the kind and with it an axis or an address; Read and Write switch on that kind and
 * keep a single number in x. The kinds for a whole position, rotation or scale do not come from
 * Bind but are set by the caller. A rotation about one axis also remembers the angles it wrote
 * last, because a quaternion alone does not tell which of two sets of angles was meant.
 */
#include "engine/animation/animation_channel.h"

#include <cmath>

#include "engine/math/numbers.h"

namespace engine {

namespace {

Vec4 AsVec4(Quat q) { return {q.x, q.y, q.z, q.w}; }
Vec4 AsVec4(Vec3 v) { return {v.x, v.y, v.z, 0}; }
Vec3 AsVec3(Vec4 v) { return {v.x, v.y, v.z}; }
float Axis(Vec3 v, int axis) { return axis == 0 ? v.x : axis == 1 ? v.y : v.z; }

}  // namespace

bool AnimationChannel::Bind(std::string_view name) {
  size_t dot = name.find('.');
  std::string_view first = name.substr(0, dot);
  std::string_view rest = dot == std::string_view::npos ? std::string_view{} : name.substr(dot + 1);
  if (first == "position" || first == "rotation" || first == "scale" || first == "active") {
    // "position.y" gives 'y' - 'x' = 1. A bare name gives 0 here and is sorted out by the return
    // below.
    axis = rest.empty() ? 0 : rest[0] - 'x';
    if (axis < 0 || axis > 2) return false;
    angles_ = object->LocalRotation().EulerAngles();
    kind = first == "position"   ? Kind::PositionAxis
           : first == "rotation" ? Kind::RotationAxis
           : first == "active"   ? Kind::Active
           : rest.empty()        ? Kind::ScaleAll
                                 : Kind::ScaleAxis;
    // Only scale and active may stand without an axis. The kind is already set when this fails, so
    // a channel that was refused must not be used.
    return rest.size() == 1 || (rest.empty() && (first == "scale" || first == "active"));
  }
  for (Component* candidate : object->Components()) {
    if (candidate->type().name != first) continue;
    const Type* fieldType = &candidate->type().fields();
    char* place = static_cast<char*>(candidate->type().self(candidate));
    // Goes down one part of the name at a time: "items.2.alpha" steps to the field `items`, to its
    // element 2, then to `alpha` in that.
    while (!rest.empty()) {
      size_t end = std::min(rest.find('.'), rest.size());
      if (fieldType->kind == Type::Kind::List) {  // its length must stay while the animator lives
        // What does not begin with a digit becomes SIZE_MAX and fails the check of the count,
        // where stoul would throw.
        size_t index =
            rest[0] >= '0' && rest[0] <= '9' ? std::stoul(std::string(rest.substr(0, end))) : SIZE_MAX;
        if (index >= fieldType->count(place)) return false;
        place = static_cast<char*>(fieldType->at(place, index));
        fieldType = &fieldType->element();
      } else {
        const Field* field = fieldType->Find(rest.substr(0, end));
        if (!field) return false;
        place += field->offset;
        fieldType = &field->type();
      }
      // The last part has no dot after it, and remove_prefix may not go past the end.
      rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    if (!fieldType->getFloat && !fieldType->getInt) return false;
    component = candidate;
    type = fieldType;
    address = place;
    return true;
  }
  return false;
}

Vec4 AnimationChannel::Read() const {
  switch (kind) {
    case Kind::Position:
      return AsVec4(object->LocalPosition());
    case Kind::Rotation:
      return AsVec4(object->LocalRotation());
    case Kind::Scale:
      return AsVec4(object->LocalScale());
    case Kind::PositionAxis:
      return {Axis(object->LocalPosition(), axis)};
    case Kind::RotationAxis:
      return {Axis(Angles(), axis)};
    case Kind::ScaleAxis:
      return {Axis(object->LocalScale(), axis)};
    case Kind::ScaleAll:
      return {object->LocalScale().x};
    case Kind::Active:
      return {object->activeSelf() ? 1.0f : 0.0f};
    case Kind::Field:
      return {type->getFloat ? static_cast<float>(type->getFloat(address))
                             : static_cast<float>(type->getInt(address))};
  }
  return {};
}

// What leans further than 90 degrees could as well have turned round and leant less. Taken for that, it would
// stay turned round when the lean ends.
Vec3 AnimationChannel::Angles() const {
  // Both sets are the same rotation. If (100, 0, 0) was written and reads back as (80, 180, 180),
  // `same` is (100, 360, 360): its y and z are 0 away from the last ones, against 360 for `one`.
  Vec3 one = object->LocalRotation().EulerAngles(), same{180 - one.x, one.y + 180, one.z + 180};
  auto away = [this](Vec3 angles) {
    float sum = 0;
    for (int other : {0, 1, 2})
      if (other != axis) sum += std::abs(DeltaAngle(Axis(angles, other), Axis(angles_, other)));
    return sum;
  };
  return away(same) < away(one) ? same : one;
}

void AnimationChannel::Write(Vec4 value) {
  auto withAxis = [&](Vec3 whole) {
    (axis == 0 ? whole.x : axis == 1 ? whole.y : whole.z) = value.x;
    return whole;
  };
  switch (kind) {
    case Kind::Position:
      object->SetLocalPosition(AsVec3(value));
      break;
    case Kind::Rotation:
      // A weighted mix of rotations is shorter than 1, and a rotation needs unit length.
      object->SetLocalRotation(Quat{value.x, value.y, value.z, value.w}.Normalized());
      break;
    case Kind::Scale:
      object->SetLocalScale(AsVec3(value));
      break;
    case Kind::PositionAxis:
      object->SetLocalPosition(withAxis(object->LocalPosition()));
      break;
    case Kind::RotationAxis:
      angles_ = withAxis(Angles());
      object->SetLocalRotation(Quat::Euler(angles_));
      break;
    case Kind::ScaleAxis:
      object->SetLocalScale(withAxis(object->LocalScale()));
      break;
    case Kind::ScaleAll:
      object->SetLocalScale({value.x, value.x, value.x});
      break;
    case Kind::Active:
      object->SetActive(value.x > 0.5f);
      break;
    case Kind::Field: {
      // The component is asked first, since the address points into its memory. An equal value
      // ends here, so that OnFieldsChanged is not called for nothing.
      if (!component || Read() == value) break;
      if (type->setFloat) {
        type->setFloat(address, value.x);
      } else {
        // 2.6 becomes 3; the cast alone would cut it to 2.
        type->setInt(address, static_cast<int64_t>(std::nearbyint(value.x)));
      }
      component->OnFieldsChanged();
      break;
    }
  }
}

}  // namespace engine
