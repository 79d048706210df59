#pragma once

#include <span>

namespace server {

// The database's history: step N brings a file from version N to N + 1, and a new file takes them all.
std::span<const char* const> SchemaSteps();

}  // namespace server
