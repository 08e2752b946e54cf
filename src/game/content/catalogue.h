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

// For the tables of the content. Each of these functions adds a table to the registry, or what one faction has in it,
// in the order of the table. Attributes are sent and saved in the order in which they are set there.
namespace game {

void AddFaction(KavonArchetypes& content, Factions faction);
void AddLeaders(KavonArchetypes& content);
// The characters that a wanderer, or the automated one, can be.
void AddCharacters(KavonArchetypes& content, Factions faction);
void AddCards(KavonArchetypes& content);
void AddQuests(KavonArchetypes& content);
// The levels and traits of an automated opponent. Those of Factions::Invalid stand for the ones of whoever has them.
void AddPersonalities(KavonArchetypes& content, Factions faction);

inline std::shared_ptr<LocalizableText> Text(std::string_view key) { return std::make_shared<LocalizableText>(key); }

// The word for a suit in keys of texts, and the one in names of pictures.
inline std::string SuitWord(Suits suit) { return LowerCase(EnumUtil::GetName(suit)); }
inline std::string PictureWord(Suits suit) { return suit == Suits::Rabbit ? "bunny" : SuitWord(suit); }

}  // namespace game
