#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/content/archetype_ids.h"
#include "game/content/kavon_archetypes.h"
#include "game/enums.h"

// Functions that fill the registry of the game's content. Each of them adds the rows of its tables, or only those of
// one faction, in the order of the tables. Attributes are sent and saved in the order in which these functions set
// them.
namespace game {

void AddFaction(KavonArchetypes& content, Factions faction);
void AddLeaders(KavonArchetypes& content);
// Adds the characters of a faction. Only Wendrik and Wendbot have any. The second wanderer uses those of Wendrik.
void AddCharacters(KavonArchetypes& content, Factions faction);
void AddCards(KavonArchetypes& content);
void AddQuests(KavonArchetypes& content);
// Adds the difficulty levels and traits of an automated opponent. For Factions::Invalid, adds two kinds of placeholders
// instead: a random trait, and the difficulty levels of an opponent whose faction is random.
void AddPersonalities(KavonArchetypes& content, Factions faction);

inline std::shared_ptr<LocalizableText> Text(std::string_view key) { return std::make_shared<LocalizableText>(key); }

// SuitWord() returns the word for a suit that is used in text keys. PictureWord() returns the word that is used in the
// names of pictures.
inline std::string SuitWord(Suits suit) { return LowerCase(EnumUtil::GetName(suit)); }
inline std::string PictureWord(Suits suit) { return suit == Suits::Rabbit ? "bunny" : SuitWord(suit); }

}  // namespace game
