#pragma once

#include <string>

#include "client/shell/shell.h"

namespace game {
class KavonMatchInitData;
}

// Texts about the preset of a challenge, for menus and matches. The preset's `category` is the localization key of its
// group's title.
namespace client::shell::ChallengeTexts {

// "Timber Rush (Heroic)".
std::string FullName(const KavonMatchInitData& preset);
std::string Difficulty(const KavonMatchInitData& preset);
// Returns the text that all difficulties of the challenge have in common. The preset's description adds what is special
// about this difficulty.
std::string Idea(const KavonMatchInitData& preset);
// Returns FullName(), Idea() and the preset's description, in a few lines.
std::string Rules(const KavonMatchInitData& preset);

}  // namespace client::shell::ChallengeTexts
