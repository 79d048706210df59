/*
 * Walks a value and its Type description side by side, switching on the kind and calling itself
 * for fields, entries and optional contents. Reading takes a parsed JSON tree and writes straight
 * into the value's memory; the first failure stops it, and each level on the way out puts its key
 * before the message. Writing fills a JSON tree in place, which the text version then serializes.
 * The two directions must agree on each kind, so a change to one usually needs its counterpart in
 * the other.
 */
#include "engine/core/json.h"

#include <boost/json.hpp>
#include <cmath>

namespace engine {

namespace json = boost::json;

namespace {

bool Fail(std::string* error, std::string text) {
  if (error) *error = std::move(text);
  return false;
}

bool Mismatch(std::string* error, const Type& type, const json::value& found) {
  return Fail(error,
              "expected " + std::string(type.name) + ", found " + std::string(json::to_string(found.kind())));
}

// Builds the path from the inside out. A bad radius in the third of some wheels first gives
// "radius: expected ...", then "2.radius: expected ...", then "wheels.2.radius: expected ...". The
// colon comes only once, because after that the message no longer starts with "expected".
bool Within(std::string* error, std::string_view key) {
  if (error) *error = std::string(key) + (error->starts_with("expected") ? ": " : ".") + *error;
  return false;
}

}  // namespace

bool FromJson(const json::value& source, const Type& type, void* value, std::string* error) {
  // Handled before the switch, so null is never a mismatch, whatever the kind.
  if (source.is_null()) {
    if (type.kind == Type::Kind::Optional) type.resize(value, 0);
    return true;
  }
  switch (type.kind) {
    case Type::Kind::Bool:
      if (source.is_bool()) {
        type.setInt(value, source.get_bool());
      } else if (source.is_int64()) {
        type.setInt(value, source.get_int64() != 0);
      } else {
        return Mismatch(error, type, source);
      }
      return true;
    case Type::Kind::Int:
    case Type::Kind::Enum:
      if (source.is_int64()) {
        type.setInt(value, source.get_int64());
      } else if (source.is_uint64()) {
        // The parser uses the unsigned kind for numbers too large for int64_t. The cast keeps
        // their 64 bits, so 18446744073709551615 is passed on as -1.
        type.setInt(value, static_cast<int64_t>(source.get_uint64()));
      } else if (source.is_double() && std::abs(source.get_double()) < 9e18) {
        // Numbers written with a fraction or an exponent arrive as doubles: 1e3 gives 1000 and 2.9
        // gives 2. The bound stays below the largest int64_t, about 9.22e18, beyond which the cast
        // would be undefined.
        type.setInt(value, static_cast<int64_t>(source.get_double()));
      } else if (!source.is_string() || !SetFromText(type, value, std::string_view(source.get_string()))) {
        return Mismatch(error, type, source);
      }
      return true;
    case Type::Kind::Float:
      if (source.is_number()) {
        type.setFloat(value, source.to_number<double>());
      } else if (!source.is_string() || !SetFromText(type, value, std::string_view(source.get_string()))) {
        return Mismatch(error, type, source);
      }
      return true;
    case Type::Kind::String:
      if (!source.is_string()) return Mismatch(error, type, source);
      *static_cast<std::string*>(value) = std::string_view(source.get_string());
      return true;
    case Type::Kind::Value:
      if (!source.is_string() || !type.parse(std::string_view(source.get_string()), value))
        return Mismatch(error, type, source);
      return true;
    case Type::Kind::Record:
      // A record that has a parser may also be written as a string; if the parser refuses it, the
      // string ends as a mismatch on the next line.
      if (source.is_string() && type.parse && type.parse(std::string_view(source.get_string()), value))
        return true;
      if (!source.is_object()) return Mismatch(error, type, source);
      for (const json::key_value_pair& member : source.get_object())
        if (const Field* field = type.Find(std::string_view(member.key())))
          if (!FromJson(member.value(), field->type(), static_cast<char*>(value) + field->offset, error))
            return Within(error, std::string_view(member.key()));
      return true;
    case Type::Kind::List: {
      if (!source.is_array()) return Mismatch(error, type, source);
      const json::array& entries = source.get_array();
      // Emptied first so that the entries start anew. Nulls and absent members leave what they
      // find, and would otherwise keep values of the former entries.
      type.resize(value, 0);
      type.resize(value, entries.size());
      for (size_t i = 0; i < entries.size(); ++i)
        if (!FromJson(entries[i], type.element(), type.at(value, i), error))
          return Within(error, std::to_string(i));
      return true;
    }
    case Type::Kind::Map:
      if (!source.is_object()) return Mismatch(error, type, source);
      type.resize(value, 0);
      for (const json::key_value_pair& member : source.get_object()) {
        void* entry = type.insert(value, std::string_view(member.key()));
        if (!entry) return Fail(error, "key '" + std::string(member.key()) + "' does not fit");
        if (!FromJson(member.value(), type.element(), entry, error))
          return Within(error, std::string_view(member.key()));
      }
      return true;
    case Type::Kind::Optional:
      // Null has been dealt with above, so there is content: make room for it, then read into it.
      type.resize(value, 1);
      return FromJson(source, type.element(), type.at(value, 0), error);
    case Type::Kind::Reference:
      // Accepted and ignored, whatever the JSON holds; the reference stays as it is.
      return true;
  }
  return true;
}

bool FromJson(std::string_view text, const Type& type, void* value, std::string* error) {
  json::error_code code;
  // With an error code, malformed text is reported through it instead of by an exception.
  json::value parsed = json::parse({text.data(), text.size()}, code);
  if (code) return Fail(error, "no JSON: " + code.message());
  return FromJson(parsed, type, value, error);
}

void ToJson(const Type& type, const void* value, json::value& target) {
  // The accessor for entries takes a mutable pointer; here it is only read through.
  void* inner = const_cast<void*>(value);
  switch (type.kind) {
    case Type::Kind::Bool:
      target = type.getInt(value) != 0;
      break;
    case Type::Kind::Int:
    case Type::Kind::Enum:
      target = type.getInt(value);
      break;
    case Type::Kind::Float: {
      double number = type.getFloat(value);
      if (!std::isfinite(number)) {
        target = nullptr;  // JSON knows no such numbers
      } else if (number == std::floor(number) && std::abs(number) < 1e15) {
        // Whole numbers go out as integers: 2.0 becomes 2, while 2.5 stays a double. Below 1e15 a
        // double holds them exactly, so the cast loses nothing, and reading a Float takes either
        // form.
        target = static_cast<int64_t>(number);
      } else {
        target = number;
      }
      break;
    }
    case Type::Kind::String:
      target = *static_cast<const std::string*>(value);
      break;
    case Type::Kind::Value:
      target = type.print(value);
      break;
    case Type::Kind::Record: {
      json::object& object = target.emplace_object();
      for (const Field& field : type.fields()) {
        const Type& fieldType = field.type();
        // Left out with its key, whereas a reference in a list or map is written as null and so
        // keeps its place.
        if (fieldType.kind == Type::Kind::Reference) continue;
        ToJson(fieldType, static_cast<const char*>(value) + field.offset,
               object[json::string_view(field.name.data(), field.name.size())]);
      }
      break;
    }
    case Type::Kind::List: {
      json::array& entries = target.emplace_array();
      for (size_t i = 0; i < type.count(value); ++i)
        ToJson(type.element(), type.at(inner, i), entries.emplace_back(nullptr));
      break;
    }
    case Type::Kind::Map: {
      json::object& object = target.emplace_object();
      for (size_t i = 0; i < type.count(value); ++i)
        ToJson(type.element(), type.at(inner, i), object[type.keyAt(value, i)]);
      break;
    }
    case Type::Kind::Optional:
      if (type.count(value)) {
        ToJson(type.element(), type.at(inner, 0), target);
      } else {
        // Reading null empties the optional again, so this state survives the round trip.
        target = nullptr;
      }
      break;
    case Type::Kind::Reference:
      target = nullptr;
      break;
  }
}

std::string ToJson(const Type& type, const void* value) {
  json::value target;
  ToJson(type, value, target);
  return json::serialize(target);
}

}  // namespace engine
