/*
 * Turns a typed line into an action that changes a match, without changing anything itself.
 * ReadCheat splits the line, finds the faction, zone, content or token that its words name, and
 * wraps the result in an action; a line that leads to no action ends in an exception. The lookups
 * share isPartOf, so the order of each list decides between several matches. If the zone holds the
 * personality cards of an automated opponent, a hook also keeps the opponent's traits and
 * difficulty in line with them.
 */
#include "game/cheat_utils.h"

#include <algorithm>
#include <initializer_list>
#include <stdexcept>
#include <string>

#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/match/kavon_match.h"
#include "game/setup/faction_utils.h"

namespace game::CheatUtils {
namespace {

bool isPartOf(std::string_view text, std::string_view word) {
  return LowerCase(word).find(LowerCase(text)) != std::string::npos;
}

struct Zone {
  std::string_view word;
  const char* entityName;
};
// The first row that contains the typed text wins: "per" finds the persistent area, and only
// "perso" reaches the personality cards. The hand needs no row because GetZoneForString falls back
// to it.
constexpr Zone zones[] = {
    {"persistent", EntityNames::PersistentArea},
    {"supporters", EntityNames::Supporters},
    {"movedecree", EntityNames::MoveDecree},
    {"recruitdecree", EntityNames::RecruitDecree},
    {"battledecree", EntityNames::BattleDecree},
    {"builddecree", EntityNames::BuildDecree},
    {"personality", EntityNames::TickwellPersonality},
    {"deck", nullptr},  // the deck of the playmat, not the player's own
    {"lostsouls", EntityNames::LostSouls},
};

// Finds the first of `factions` that takes part in the match, and returns the first token in its supply. If `suit`
// isn't Invalid, only tokens of that suit count. Returns nullptr if there is no such faction or token.
Entity* nextToken(const KavonMatch& match, std::initializer_list<Factions> factions, Suits suit = Suits::Invalid) {
  for (Factions faction : factions) {
    const KavonPlayerEntity* player = match.GetPlayerForFaction(faction);
    if (!player) continue;
    for (Entity* token : player->tokensArea->Children()) {
      if (suit == Suits::Invalid || Suit(*token) == suit) return token;
    }
    // The first faction found in the match settles the result. If its supply has no matching
    // token, the later factions aren't tried.
    return nullptr;
  }
  return nullptr;
}

// Returns `player` as a VornboticPlayer if the zone is the one for the difficulty and trait cards of an automated
// opponent. Otherwise, returns nullptr.
VornboticPlayer* characterizedBy(KavonPlayerEntity& player, const Entity& zone) {
  return zone.name == EntityNames::TickwellPersonality ? dynamic_cast<VornboticPlayer*>(&player) : nullptr;
}

bool isTrait(const Entity& card) { return card.GetAttributeValue(KavonAttributes::VornbotTrait, false); }

Entity* firstLevelIn(const Entity& personality) {
  const auto found = std::ranges::find_if(personality.Children(), [](const Entity* card) {
    return card->GetAttributeValue(KavonAttributes::VornbotDifficulty, VornbotDifficulty::None) !=
           VornbotDifficulty::None;
  });
  return found == personality.Children().end() ? nullptr : *found;
}

// Returns the first content whose name contains the text, or nullptr. The name of a card is the last word of its
// localization key, followed by its suit: "ambushfox".
const Archetype* contentNamed(std::string_view text) {
  for (const auto& [id, content] : KavonArchetypes::Instance().All()) {
    const auto name = content->GetAttributeValue(TCAttributes::Name);
    if (!name) continue;
    const auto suit = content->GetAttributeValue(KavonAttributes::Suit);
    // For the key "vorn.cardname.ambush" and the suit fox, this gives "ambush" and the suit's
    // name. In a key without a dot, npos + 1 wraps around to 0, so the whole key is used. Content
    // without a suit has nothing appended.
    const std::string word = name->id.substr(name->id.rfind('.') + 1) + (suit ? EnumUtil::ToString(*suit) : "");
    if (isPartOf(text, word)) return content.get();
  }
  return nullptr;
}

ActionPtr createCard(const Archetype& content, KavonPlayerEntity& player, Entity& zone) {
  return Make<CreateEntity>(content, zone, player.match, [told = GetOnCreateForZone(player, zone)](Entity& card) {
    card.SetAttribute(KavonAttributes::PieceType, PieceTypes::Card);
    if (told) told(card);
  });
}

// Takes the hook by value because a coroutine keeps its own copy of such a parameter while it is
// suspended. A reference could dangle by then.
Steps<ActionPtr> dropCard(Entity* card, CardHook told) {
  co_yield Make<DestroyEntity>(*card);
  if (told) told(*card);
}

Steps<ActionPtr> fetchToken(Entity* token, KavonBoardNode* clearing) {
  co_yield Make<Move>(*token, *clearing, clearing->match);
  co_yield Make<AssignNodeRulingFactions>(std::vector{clearing}, clearing->match);
}

}  // namespace

ActionPtr ReadCheat(KavonMatch& match, std::string_view line) {
  const std::vector<std::string_view> words = Split(line, ' ');
  if (words.size() == 3 && words[0] == "token") {
    // A word that isn't a number becomes index -1. Without a clearing, no token is sought, and the
    // line ends in the exception below.
    KavonBoardNode* clearing = match.playmat->board->GetEntityWithIndex(TryParseNumber<int>(words[2]).value_or(-1));
    Entity* token = clearing ? GetTokenForString(match, words[1], Suit(*clearing)) : nullptr;
    if (token) return AsAction([=] { return fetchToken(token, clearing); }, match);
  } else if (KavonPlayerEntity* player = words.size() > 2 ? GetPlayerForFactionString(match, words[1]) : nullptr) {
    Entity& zone = GetZoneForString(*player, words[2]);
    const Archetype* content = words.size() == 4 ? contentNamed(words[3]) : nullptr;
    if (words[0] == "card" && content) return createCard(*content, *player, zone);
    // The card is chosen when the line is read, not when the action runs. An empty zone has no
    // front card, so it counts as an unknown cheat.
    if (words[0] == "drop" && words.size() == 3 && !zone.Children().empty()) {
      return AsAction(
          [card = zone.Children().front(), told = GetOnRemoveForZone(*player, zone)] { return dropCard(card, told); },
          match);
    }
  }
  throw std::invalid_argument("There is no such cheat: " + std::string(line));
}

KavonPlayerEntity* GetPlayerForFactionString(const KavonMatch& match, std::string_view text) {
  for (Factions faction : FactionUtils::ReleasedFactions) {
    // The first name that contains the text decides, even if that faction isn't in the match.
    // "ostrel" is part of both OstrelBryx and MechanicalOstrel, so "mechanical" is the clearer way
    // to name the second.
    if (isPartOf(text, EnumUtil::GetName(faction))) return match.GetPlayerForFaction(faction);
  }
  return nullptr;
}

Entity& GetZoneForString(KavonPlayerEntity& player, std::string_view text) {
  const auto* zone = std::ranges::find_if(zones, [&](const Zone& zone) { return isPartOf(text, zone.word); });
  if (zone == std::end(zones)) return *player.hand;
  if (!zone->entityName) return *player.match.playmat->deck;
  if (Entity* found = player.GetChild(zone->entityName)) return *found;
  throw std::invalid_argument(player.ToString() + " has no " + zone->entityName);
}

// Tries the names in a fixed order: "o" means wood, although "tradepost" contains it too. Only the
// trade post heeds `suit`.
Entity* GetTokenForString(const KavonMatch& match, std::string_view text, Suits suit) {
  using enum Factions;
  if (isPartOf(text, "sympathy")) return nextToken(match, {FenlowAlliance, AutomatedAlliance});
  if (isPartOf(text, "keep")) {
    const auto keep =
        std::ranges::find_if(match.entities, [](const auto& entry) { return entry.second->name == EntityNames::Keep; });
    return keep == match.entities.end() ? nullptr : keep->second;
  }
  if (isPartOf(text, "wood")) return nextToken(match, {OstrelBryx, MechanicalOstrel});
  if (isPartOf(text, "tradepost")) return nextToken(match, {EbblingCompany}, suit);
  return nullptr;
}

// The hook keeps a plain pointer to the opponent, so it must not outlive that player.
CardHook GetOnCreateForZone(KavonPlayerEntity& player, const Entity& zone) {
  VornboticPlayer* bot = characterizedBy(player, zone);
  if (!bot) return nullptr;
  return [bot](Entity& card) {
    if (isTrait(card)) {
      bot->traits.push_back(&card);
    } else {
      bot->difficulty = &card;
    }
  };
}

CardHook GetOnRemoveForZone(KavonPlayerEntity& player, const Entity& zone) {
  VornboticPlayer* bot = characterizedBy(player, zone);
  if (!bot) return nullptr;
  return [bot](Entity& card) {
    if (isTrait(card)) {
      std::erase(bot->traits, &card);
    } else {
      // Several levels can lie in the zone, as a new one replaces the pointer but not the older
      // card. The first level found there takes over; if there is none, the difficulty becomes
      // nullptr.
      bot->difficulty = firstLevelIn(*bot->tickwellPersonality);
    }
  };
}

}  // namespace game::CheatUtils
