#pragma once

#include <cstddef>
#include <filesystem>
#include <string_view>

namespace platform {

// Writes the files of a tar archive, as `tar --format=ustar` makes it, into a folder. Links and the like are left out.
// Throws std::runtime_error if the archive is damaged or cut off, names a place outside the folder, or has more than
// `mostFiles` files. The folders in a file's path count as well: "a/b/c.txt" counts as three files.
void Unpack(std::string_view archive, const std::filesystem::path& folder, std::size_t mostFiles);

}  // namespace platform
