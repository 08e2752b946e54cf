#pragma once

#include <cstddef>
#include <span>
#include <string_view>

#include "foundation/ids/typed_id.h"
#include "game/game.h"

// The lists of cards that decks are made of. A list may contain the same card several times.
namespace game::StandardDecks {

using Deck = std::span<const ArchetypeID>;

extern const Deck DrawDeck;  // for most games; many also get the dominance cards

// Decks of single lessons and scenarios.
extern const Deck Tutorial02Deck;
extern const Deck Tutorial03Deck;
extern const Deck Tutorial04Deck;
extern const Deck Tutorial05Deck;
extern const Deck TutorialR01Deck;
extern const Deck ItemsOnlyDeck;

struct ScenarioDeck {
  Deck cards;
  int copies = 1;  // how often the deck contains the whole list
};
// Returns the deck with this name, such as "Tutorial02" or "ItemsOnly". Presets refer to decks by these names. Returns
// the DrawDeck for any other name.
ScenarioDeck ForScenario(std::string_view name);

extern const Deck AmbushCards;
extern const Deck DominanceCards;
// Returns whether the deck of a match usually has the dominance cards, too: if there are more than two players, not
// counting automated opponents, and it's neither a lesson nor a cooperative game.
constexpr bool HaveDominanceCards(std::ptrdiff_t players, bool isLesson, bool isTeam) {
  return players > 2 && !isLesson && !isTeam;
}

// The wanderer's quests and characters, and the characters of the automated wanderer.
extern const Deck WendrikQuestDeck;
extern const Deck WendriksDeck;
extern const Deck WendbotsDeck;

extern const Deck SkerraDynastiesLeaders;

}  // namespace game::StandardDecks
