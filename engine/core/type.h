#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/macros.h"
#include "engine/core/ordered_map.h"
#include "engine/core/ref.h"
#include "engine/math/curve.h"
#include "engine/math/vector.h"

// One list of fields a class, for everything that reads or writes it by name: scene files, JSON, copies of
// objects, debug views.
//
//   struct Price {
//     FIELDS(Price, currency, amount)
//     std::string currency;
//     int amount = 0;
//   };
//   struct BigPrice : Price { FIELDS_OF(BigPrice, Price, discount) int discount = -1; };
//   enum class Gender { Male, Female };
//   ENUM_NAMES(Gender, Male, Female)     // beside the enum, in its namespace
//
// Fields may be bool, numbers, strings, enums, vectors, colours, curves, records, std::vector, OrderedMap,
// std::optional, std::shared_ptr to a record, and Ref<T>.
namespace engine {

struct Type;

struct Field {
  std::string_view name;
  size_t offset;
  const Type& (*type)();
};

struct EnumName {
  std::string_view name;
  int64_t value;
};

// What the readers and writers need to know of a type, without templates. Members that don't fit a kind are
// null.
struct Type {
  enum class Kind { Bool, Int, Float, String, Enum, Record, List, Map, Optional, Reference, Value };

  Kind kind;
  std::string_view name;
  void (*assign)(void* to, const void* from);  // null for types that can't be copied

  // Bool, Int, Enum
  int64_t (*getInt)(const void*) = nullptr;
  void (*setInt)(void*, int64_t) = nullptr;
  // Float
  double (*getFloat)(const void*) = nullptr;
  void (*setFloat)(void*, double) = nullptr;
  // Enum: empty when the enum has no ENUM_NAMES
  std::span<const EnumName> (*enumNames)() = nullptr;
  // Value (vectors, colours, curves): as text
  bool (*parse)(std::string_view, void*) = nullptr;
  std::string (*print)(const void*) = nullptr;
  // Record; vectors and colours have fields too
  const std::vector<Field>& (*fields)() = nullptr;
  // List, Map, Optional
  const Type& (*element)() = nullptr;
  size_t (*count)(const void*) = nullptr;
  void* (*at)(void*, size_t) = nullptr;
  void (*resize)(void*, size_t) = nullptr;                 // List; Optional: 0 or 1
  std::string (*keyAt)(const void*, size_t) = nullptr;     // Map
  void* (*insert)(void*, std::string_view key) = nullptr;  // Map; null when the key can't be read
  // Reference
  bool (*bind)(void* ref, Object* target) = nullptr;  // false: the object has no such component
  Object* (*target)(const void* ref) = nullptr;

  const Field* Find(std::string_view fieldName) const;
};

// Where many files read a record, "extern template" behind it keeps them from describing it each for itself.
template <class T>
const Type& TypeOf();

namespace detail {

template <class T>
concept Described = requires {
  T::DescribedFields();
};
template <class T>
concept NamedEnum = requires(T value) {
  EnumNamesOf(value);
};
template <class T>
concept Texted = requires(T value, std::string_view text) {
  ParseText(text, value);
};

template <class T>
constexpr bool kIsVector = false;
template <class T, class A>
constexpr bool kIsVector<std::vector<T, A>> = true;
template <class T>
constexpr bool kIsMap = false;
template <class K, class V>
constexpr bool kIsMap<OrderedMap<K, V>> = true;
template <class T>
constexpr bool kIsOptional = false;
template <class T>
constexpr bool kIsOptional<std::optional<T>> = true;
template <class T>
constexpr bool kIsShared = false;
template <class T>
constexpr bool kIsShared<std::shared_ptr<T>> = true;
template <class T>
constexpr bool kIsRef = false;
template <class T>
constexpr bool kIsRef<Ref<T>> = true;

// Finds a component (or an interface of one) on an object; defined with Object.
template <class T>
T* FindOn(Object& object);
Object* ObjectOf(Component& component);
Object* ObjectOf(const Referable* thing);

bool ParseKey(std::string_view text, std::string& key);
bool ParseKey(std::string_view text, int& key);
bool ParseKey(std::string_view text, int64_t& key);
std::string PrintKey(const std::string& key);
std::string PrintKey(int64_t key);

template <class T>
Type MakeType();

template <class T>
const std::vector<Field>& FieldsOf() {
  static const std::vector<Field> fields = T::DescribedFields();
  return fields;
}

// A derived record's list begins with the fields of its base.
template <class T, class Base>
std::vector<Field> Extended(std::vector<Field> own) {
  alignas(16) static char place[16];
  auto* derived = reinterpret_cast<T*>(place);
  size_t shift = reinterpret_cast<char*>(static_cast<Base*>(derived)) - place;
  std::vector<Field> all;
  if constexpr (Described<Base>) all = FieldsOf<Base>();
  for (Field& field : all) field.offset += shift;
  all.insert(all.end(), own.begin(), own.end());
  return all;
}

}  // namespace detail

template <class T>
const Type& TypeOf() {
  static const Type type = detail::MakeType<T>();
  return type;
}

// "x y z", "x y", "#RRGGBB" or "#RRGGBBAA".
bool ParseText(std::string_view text, Vec2& value);
bool ParseText(std::string_view text, Vec3& value);
bool ParseText(std::string_view text, Vec4& value);
bool ParseText(std::string_view text, Quat& value);  // Euler angles in degrees
bool ParseText(std::string_view text, Color& value);
std::string PrintText(Vec2 value);
std::string PrintText(Vec3 value);
std::string PrintText(Vec4 value);
std::string PrintText(Quat value);
std::string PrintText(Color value);

// Colours may also be written by name, once somebody (the theme of the interface) knows names.
extern bool (*colorByName)(std::string_view name, Color& value);

// Sets a value from the text of an attribute: numbers, names of enums, lists separated by commas. References
// are not set here but by the scene loader, which knows the objects. False when the text doesn't fit.
bool SetFromText(const Type& type, void* value, std::string_view text);
std::string TextOf(const Type& type, const void* value);

// The lists are templates so that only files which use a list pay for compiling it.
#define ENGINE_FIELD(field) \
  ::engine::Field{#field, offsetof(Described, field), &::engine::TypeOf<decltype(Described::field)>},

#define FIELDS(Class, ...)                                           \
  using Self [[maybe_unused]] = Class;                               \
  static constexpr const char* TypeName() { return #Class; }         \
  template <class Described = Class>                                 \
  static std::vector<::engine::Field> DescribedFields() {            \
    return {__VA_OPT__(ENGINE_FOR_EACH(ENGINE_FIELD, __VA_ARGS__))}; \
  }

#define FIELDS_OF(Class, Base, ...)                                \
  using Self [[maybe_unused]] = Class;                             \
  static constexpr const char* TypeName() { return #Class; }       \
  template <class Described = Class>                               \
  static std::vector<::engine::Field> DescribedFields() {          \
    return ::engine::detail::Extended<Described, Base>(            \
        {__VA_OPT__(ENGINE_FOR_EACH(ENGINE_FIELD, __VA_ARGS__))}); \
  }

#define ENGINE_ENUM_NAME(value) ::engine::EnumName{#value, static_cast<int64_t>(Enum::value)},

#define ENUM_NAMES(EnumType, ...)                                                                   \
  inline std::span<const ::engine::EnumName> EnumNamesOf(EnumType) {                                \
    using Enum = EnumType;                                                                          \
    static constexpr ::engine::EnumName names[] = {ENGINE_FOR_EACH(ENGINE_ENUM_NAME, __VA_ARGS__)}; \
    return names;                                                                                   \
  }

}  // namespace engine

#include "engine/core/type_impl.h"
