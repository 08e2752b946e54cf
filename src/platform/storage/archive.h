#pragma once

#include <filesystem>
#include <string_view>

namespace platform {

// Writes the files of an archive, as `tar --format=ustar` makes it, into a folder; links and the like are left out.
// Throws std::runtime_error when it is damaged or cut off, or names a place outside the folder.
void Unpack(std::string_view archive, const std::filesystem::path& folder);

}  // namespace platform
