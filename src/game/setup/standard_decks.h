#pragma once

#include <cstddef>
#include <span>
#include <string_view>

#include "foundation/ids/typed_id.h"
#include "game/game.h"

// The lists of cards that decks are made of, each card as often as it is in the deck.
namespace game::StandardDecks {

using Deck = std::span<const ArchetypeID>;

extern const Deck DrawDeck;  // of most games; the dominance cards come on top

// Decks of single lessons and scenarios.
extern const Deck Tutorial02Deck;
extern const Deck Tutorial03Deck;
extern const Deck Tutorial04Deck;
extern const Deck Tutorial05Deck;
extern const Deck TutorialR01Deck;
extern const Deck ItemsOnlyDeck;

struct ScenarioDeck {
  Deck cards;
  int copies = 1;
};
// By the name that a preset has for it: "Tutorial02", "ItemsOnly". Any other is the DrawDeck.
ScenarioDeck ForScenario(std::string_view name);

extern const Deck AmbushCards;
extern const Deck DominanceCards;
// Whether a match is usually dealt those, too: where more than two play by cards, each on their own, and it is no
// lesson.
constexpr bool HaveDominanceCards(std::ptrdiff_t players, bool isLesson, bool isTeam) {
  return players > 2 && !isLesson && !isTeam;
}

// The wanderer's quests and characters, and those of its automated kin.
extern const Deck WendrikQuestDeck;
extern const Deck WendriksDeck;
extern const Deck WendbotsDeck;

extern const Deck SkerraDynastiesLeaders;

}  // namespace game::StandardDecks
