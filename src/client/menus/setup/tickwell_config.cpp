/*
 * Translates between the settings of an automated opponent, as a dialog edits them, and the card
 * ids that a match uses. The lookups share cardsWith(), which searches a faction's cards for an
 * attribute value. FromData() turns settings into a TickwellConfig, and Of() finds the settings
 * again by comparing ids with the same lookups. The order of TraitsForFaction() determines the
 * index of a chosen trait, so it has to be the same wherever that index is used.
 */
#include "client/menus/setup/tickwell_config.h"

#include <algorithm>
#include <iterator>

#include "game/attributes.h"
#include "game/content/archetype_ids.h"
#include "game/content/kavon_archetypes.h"
#include "game/setup/standard_decks.h"
#include "runtime/entropy.h"

namespace client::menus {
namespace {

// `otherwise` is the value assumed for a card without the attribute. It must differ from `wanted`,
// or all those cards would match.
template <class Key, class Wanted>
std::vector<ArchetypeID> cardsWith(Factions faction, const Key& attribute, Wanted wanted, Wanted otherwise) {
  std::vector<ArchetypeID> found;
  const auto content = KavonArchetypes::Instance().TickwellArchetypes();
  // A faction without automated cards isn't found, which gives an empty list and not an error.
  if (const auto* cards = content.Find(faction))
    for (const KavonArchetype* card : *cards)
      if (card->GetAttributeValue(attribute, otherwise) == wanted) found.push_back(card->archetypeID);
  return found;
}

ArchetypeID firstOrNone(const std::vector<ArchetypeID>& cards) { return cards.empty() ? ArchetypeID() : cards[0]; }

bool isCard(const ArchetypeID& trait) { return !trait.IsNone(); }

}  // namespace

std::vector<ArchetypeID> TraitsForFaction(Factions faction) {
  return cardsWith(faction, KavonAttributes::VornbotTrait, true, false);
}

// If several cards fit, the first one counts. If none does, the id is empty.
ArchetypeID TranslateTickwellLeveltoArchID(Factions faction, VornbotDifficulty level) {
  return firstOrNone(cardsWith(faction, KavonAttributes::VornbotDifficulty, level, VornbotDifficulty::None));
}

ArchetypeID WendbotCharacterCard(WendrikCharacters character) {
  // Unknown is also the fallback in the search below, so without this line it would match cards
  // that have no character at all.
  if (character == WendrikCharacters::Unknown) return {};
  return firstOrNone(
      cardsWith(Factions::Wendbot, KavonAttributes::WendrikCharacter, character, WendrikCharacters::Unknown));
}

int TickwellConfigData::TraitCount() const { return static_cast<int>(std::ranges::count_if(traits, isCard)); }

int TickwellConfigData::RandomTraitCount() const {
  return static_cast<int>(std::ranges::count(traits, archetypes::VornboticRandomTrait));
}

void TickwellConfigData::SetRandomTraitCount(int count) {
  // A count of 2 gives two random traits followed by two empty elements. Zero or less clears the
  // array, and more than four fills it.
  for (ArchetypeID& trait : traits) trait = count-- > 0 ? archetypes::VornboticRandomTrait : ArchetypeID();
}

void TickwellConfigData::Reset() {
  // Not a no-op: all elements are rewritten, so chosen traits vanish and random ones move to the
  // front. The count is taken before the first element changes.
  SetRandomTraitCount(RandomTraitCount());
  character = WendrikCharacters::Unknown;
}

std::shared_ptr<TickwellConfig> TickwellConfigData::FromData(Factions faction) const {
  const auto config = std::make_shared<TickwellConfig>();
  config->difficulty = TranslateTickwellLeveltoArchID(faction, difficulty);
  // Closes the gaps: if only the second and fourth elements are used, the match gets a list of
  // two.
  std::ranges::copy_if(traits, std::back_inserter(config->traits), isCard);
  config->character = WendbotCharacterCard(character);
  // If no character was chosen, draws a random one. Without this, the match would always use the same character.
  if (faction == Factions::Wendbot && config->character.IsNone())
    config->character = StandardDecks::WendbotsDeck[entropy::Next() % StandardDecks::WendbotsDeck.size()];
  return config;
}

TickwellConfigData TickwellConfigData::Of(const TickwellConfig& config, Factions faction) {
  TickwellConfigData data;
  // Skips None, for which the lookup would return a card without a level. If no level matches, the
  // default of Normal remains.
  for (const VornbotDifficulty level : EnumUtil::Values<VornbotDifficulty>())
    if (level != VornbotDifficulty::None && config.difficulty == TranslateTickwellLeveltoArchID(faction, level))
      data.difficulty = level;
  for (const WendrikCharacters character : EnumUtil::Values<WendrikCharacters>())
    if (faction == Factions::Wendbot && config.character && config.character == WendbotCharacterCard(character))
      data.character = character;

  // Must come before the chosen traits are filled in, because it overwrites the whole array.
  data.SetRandomTraitCount(static_cast<int>(std::ranges::count(config.traits, archetypes::VornboticRandomTrait)));
  // The index also advances past traits that weren't chosen. If only the third trait on offer is
  // in `config`, it lands at index 2.
  for (std::size_t at = 0; const ArchetypeID& trait : TraitsForFaction(faction)) {
    if (std::ranges::count(config.traits, trait) > 0) data.traits.at(at) = trait;
    ++at;
  }
  return data;
}

}  // namespace client::menus
