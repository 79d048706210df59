#pragma once

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"

namespace engine {

// The record in a file of the content folder. One that is missing or damaged counts as empty, and the log
// says so.
template <class T>
T ReadJson(std::string_view path) {
  T record;
  std::string error = "it is missing";
  const std::optional<std::string> text = Resources::ReadText(path);
  if (text && FromJson(std::string_view(*text), record, &error)) return record;
  Log::Error("Content", std::string(path) + " can't be read and counts as empty: " + error);
  return {};
}

}  // namespace engine
