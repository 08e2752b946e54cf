#pragma once

#include <cstddef>
#include <filesystem>
#include <string_view>

namespace platform {

// Writes the files of an archive, as `tar --format=ustar` makes it, into a folder; links and the like are left out.
// Throws std::runtime_error when it is damaged or cut off, names a place outside the folder, or has more files than
// `mostFiles`, each of which counts once more for every folder that it lies in.
void Unpack(std::string_view archive, const std::filesystem::path& folder, std::size_t mostFiles);

}  // namespace platform
