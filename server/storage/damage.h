#pragma once

#include <filesystem>

// A database file and its write-ahead log as bytes on the disk, for when SQLite won't have them.
namespace server {

std::filesystem::path LogOf(const std::filesystem::path& file);

// How many transactions stand in the log behind its first `frames` pages. SQLite stops reading at the first
// wrong byte and says nothing of the rest.
int CommitsBehind(const std::filesystem::path& log, int frames);

// Copies the file and its log to "players.sqlite.damaged" and "players.sqlite.damaged-wal", where SQLite
// opens them as a pair; with a number, when those names are taken. Returns the new name.
std::filesystem::path KeepDamaged(const std::filesystem::path& file);

void RemoveKeptCopies(const std::filesystem::path& file);

void RemoveDatabase(const std::filesystem::path& file);

}  // namespace server
