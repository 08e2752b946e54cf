#pragma once

#include <string>

#include "client/shell/shell.h"

namespace game {
class KavonMatchInitData;
}

// What menus and matches say of a challenge's preset. Its category is the key of its group's title.
namespace client::shell::ChallengeTexts {

// "Timber Rush (Heroic)".
std::string FullName(const KavonMatchInitData& preset);
std::string Difficulty(const KavonMatchInitData& preset);
// What holds for all difficulties of its group; the preset's description tells the rest.
std::string Idea(const KavonMatchInitData& preset);
// All of that in a few lines.
std::string Rules(const KavonMatchInitData& preset);

}  // namespace client::shell::ChallengeTexts
