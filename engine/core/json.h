#pragma once

#include <string>
#include <string_view>

#include "engine/core/type.h"

namespace boost::json {
class value;
}

// Records to JSON and back, by their field lists: keys are the field names, maps keep the order of the text,
// unknown keys are ignored, absent keys leave the declared default. Null leaves a std::optional empty and
// sets anything else to nothing changed. Enums travel as integers; names are read too.
namespace engine {

bool FromJson(const boost::json::value& json, const Type& type, void* value, std::string* error = nullptr);
bool FromJson(std::string_view text, const Type& type, void* value, std::string* error = nullptr);
void ToJson(const Type& type, const void* value, boost::json::value& json);
std::string ToJson(const Type& type, const void* value);

// False when the text is no JSON or a value has the wrong kind; `error` then says where. What was read until
// then has been stored, so read into a fresh record.
template <class T>
bool FromJson(std::string_view text, T& value, std::string* error = nullptr) {
  return FromJson(text, TypeOf<T>(), &value, error);
}
template <class T>
bool FromJson(const boost::json::value& json, T& value, std::string* error = nullptr) {
  return FromJson(json, TypeOf<T>(), &value, error);
}
template <class T>
std::string ToJson(const T& value) {
  return ToJson(TypeOf<T>(), &value);
}

}  // namespace engine
