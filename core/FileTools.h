#pragma once
#include "engine/Files.h"

#include <functional>

// Failures throw. Safe to call from workers. Not for scripts.
namespace Utility {

// As Files::Read, but refuses a longer file unread: a MOD may bring some with holes of any length.
std::optional<Bytes> ReadUpTo(size_t mostBytes, const std::string& path);

// The target appears whole or not at all. `progress` hears 0 to 1.
void CopyFile(const std::string& source, const std::string& target, const std::function<void(float)>& progress = {});
// One after the other into the target, likewise.
void JoinFiles(const std::vector<std::string>& sources, const std::string& target,
               const std::function<void(float)>& progress = {});
// Within one disk. Makes the target's folder, and replaces a file that is there.
void MoveFile(const std::string& source, const std::string& target);
// Nothing for a missing one.
void DeleteFile(const std::string& path);
void DeleteFolder(const std::string& path);

// Why a file could not be read or written, for the player: the system speaks English, and names paths.
std::string Reason(const std::exception& failure);

// What follows the last "/" or "\" of a path or a key.
std::string FileNameOf(std::string_view path);
// From the last dot of the file's name on, in capitals: ".PNG". Empty when there is no dot.
std::string UpperExtension(std::string_view path);

} // namespace Utility
