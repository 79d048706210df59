/*
 * Builds the Type that lets readers and writers handle a C++ type without templates. MakeType
 * picks one branch at compile time and fills only the function pointers of that kind; each casts
 * its void* back to T, so the pointer must lead to a live object of exactly that type. TypeOf
 * keeps the result in a static. Types of elements and lists of fields are stored as functions to
 * call, so describing a container doesn't yet describe what it holds.
 */
#pragma once

// The templates behind TypeOf<T>(): included by type.h only.
namespace engine::detail {

template <class T>
void Assign(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T>
Type MakeType() {
  Type type{};
  // The trait looks only at the declaration: a std::vector of move-only elements passes it, and
  // Assign then fails to compile.
  if constexpr (std::is_copy_assignable_v<T>) type.assign = &Assign<T>;

  if constexpr (std::is_same_v<T, bool> || std::is_integral_v<T> || std::is_enum_v<T>) {
    // bool counts as integral too, so it has to be asked for before the fallback to Int.
    type.kind = std::is_same_v<T, bool> ? Type::Kind::Bool
                : std::is_enum_v<T>     ? Type::Kind::Enum
                                        : Type::Kind::Int;
    type.name = std::is_same_v<T, bool> ? "bool" : std::is_enum_v<T> ? "enum" : "integer";
    type.getInt = [](const void* value) { return static_cast<int64_t>(*static_cast<const T*>(value)); };
    // The cast checks no range: 300 set into a uint8_t becomes 44.
    type.setInt = [](void* value, int64_t number) { *static_cast<T*>(value) = static_cast<T>(number); };
    if constexpr (NamedEnum<T>) type.enumNames = [] { return EnumNamesOf(T{}); };
  } else if constexpr (std::is_floating_point_v<T>) {
    type.kind = Type::Kind::Float;
    type.name = "number";
    type.getFloat = [](const void* value) { return static_cast<double>(*static_cast<const T*>(value)); };
    type.setFloat = [](void* value, double number) { *static_cast<T*>(value) = static_cast<T>(number); };
  } else if constexpr (std::is_same_v<T, std::string>) {
    type.kind = Type::Kind::String;
    type.name = "text";
  } else if constexpr (kIsVector<T>) {
    type.kind = Type::Kind::List;
    type.name = "list";
    type.element = &TypeOf<typename T::value_type>;
    type.count = [](const void* value) { return static_cast<const T*>(value)->size(); };
    // The index isn't checked, and a resize may leave the pointer dangling. std::vector<bool>
    // doesn't compile here, as its elements have no address.
    type.at = [](void* value, size_t i) -> void* { return &(*static_cast<T*>(value))[i]; };
    type.resize = [](void* value, size_t size) { static_cast<T*>(value)->resize(size); };
  } else if constexpr (kIsMap<T>) {
    using Key = typename T::Entry::first_type;
    type.kind = Type::Kind::Map;
    type.name = "map";
    type.element = &TypeOf<typename T::Entry::second_type>;
    type.count = [](const void* value) { return static_cast<const T*>(value)->size(); };
    type.at = [](void* value, size_t i) -> void* { return &(static_cast<T*>(value)->begin() + i)->second; };
    type.keyAt = [](const void* value, size_t i) {
      return PrintKey((static_cast<const T*>(value)->begin() + i)->first);
    };
    // The key is parsed before the map is touched, so unreadable text adds no entry.
    type.insert = [](void* value, std::string_view text) -> void* {
      Key key{};
      return ParseKey(text, key) ? &(*static_cast<T*>(value))[key] : nullptr;
    };
    // The size is ignored: a map is emptied even by resize(value, 5) and filled again through
    // insert.
    type.resize = [](void* value, size_t) { static_cast<T*>(value)->clear(); };
  } else if constexpr (kIsOptional<T>) {
    type.kind = Type::Kind::Optional;
    type.name = "optional";
    type.element = &TypeOf<typename T::value_type>;
    type.count = [](const void* value) -> size_t { return static_cast<const T*>(value)->has_value(); };
    // Only valid while count gives 1; an empty optional must be given a value by resize first.
    type.at = [](void* value, size_t) -> void* { return &**static_cast<T*>(value); };
    type.resize = [](void* value, size_t size) {
      // A size other than 0 replaces a value that is already there with a fresh default one.
      size ? (void)static_cast<T*>(value)->emplace() : static_cast<T*>(value)->reset();
    };
  } else if constexpr (kIsShared<T>) {
    type.kind = Type::Kind::Optional;
    type.name = "optional";
    type.element = &TypeOf<typename T::element_type>;
    type.count = [](const void* value) -> size_t { return *static_cast<const T*>(value) != nullptr; };
    type.at = [](void* value, size_t) -> void* { return static_cast<T*>(value)->get(); };
    // Makes a new record even when one is held; other owners of the old one keep it unchanged.
    type.resize = [](void* value, size_t size) {
      *static_cast<T*>(value) = size ? std::make_shared<typename T::element_type>() : nullptr;
    };
  } else if constexpr (kIsRef<T>) {
    using Target = std::remove_pointer_t<decltype(std::declval<T>().Get())>;
    type.kind = Type::Kind::Reference;
    type.name = "reference";
    // A null object clears the reference and counts as success. An object without the wanted
    // component also clears it, but gives false.
    type.bind = [](void* ref, Object* object) {
      Target* found = object ? FindOn<Target>(*object) : nullptr;
      *static_cast<T*>(ref) = T(found);
      return found != nullptr || !object;
    };
    type.target = [](const void* ref) -> Object* {
      Target* found = static_cast<const T*>(ref)->Get();
      if constexpr (std::is_base_of_v<Referable, Target>) {
        return ObjectOf(found);
      } else {
        // An interface need not derive from Referable, so the cast goes sideways through the real
        // object; this needs a polymorphic Target.
        return ObjectOf(dynamic_cast<const Referable*>(found));
      }
    };
  } else {
    static_assert(Described<T> || Texted<T>, "give the type a FIELDS list, or ParseText and PrintText");
    type.kind = Type::Kind::Value;
    type.name = "value";
    if constexpr (Described<T>) {
      type.kind = Type::Kind::Record;
      type.name = T::TypeName();
      type.fields = &FieldsOf<T>;
    }
    // Not an else: a record that also has ParseText stays a Record and gets parse and print
    // besides.
    if constexpr (Texted<T>) {
      type.parse = [](std::string_view text, void* value) {
        return ParseText(text, *static_cast<T*>(value));
      };
      type.print = [](const void* value) { return PrintText(*static_cast<const T*>(value)); };
    }
  }
  return type;
}

// Vectors travel through JSON as {"x":..,"y":..}.
template <>
Type MakeType<Vec2>();
// These declarations must be seen before the first TypeOf of such a type, or the general template
// above would be instantiated for it.
template <>
Type MakeType<Vec3>();
template <>
Type MakeType<Vec4>();
template <>
Type MakeType<Quat>();
template <>
Type MakeType<Color>();

}  // namespace engine::detail
