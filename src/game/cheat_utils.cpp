#include "game/cheat_utils.h"

#include <algorithm>
#include <initializer_list>
#include <stdexcept>
#include <string>

#include "foundation/util/text.h"
#include "game/attributes.h"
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
constexpr Zone zones[] = {
    {"persistent", EntityNames::PersistentArea},
    {"supporters", EntityNames::Supporters},
    {"movedecree", EntityNames::MoveDecree},
    {"recruitdecree", EntityNames::RecruitDecree},
    {"battledecree", EntityNames::BattleDecree},
    {"builddecree", EntityNames::BuildDecree},
    {"personality", EntityNames::TickwellPersonality},
    {"deck", nullptr},  // that of the playmat
    {"lostsouls", EntityNames::LostSouls},
};

// The first token in the supply of the first of these factions that plays.
Entity* nextToken(const KavonMatch& match, std::initializer_list<Factions> factions, Suits suit = Suits::Invalid) {
  for (Factions faction : factions) {
    const KavonPlayerEntity* player = match.GetPlayerForFaction(faction);
    if (!player) continue;
    for (Entity* token : player->tokensArea->Children()) {
      if (suit == Suits::Invalid || Suit(*token) == suit) return token;
    }
    return nullptr;
  }
  return nullptr;
}

// The automated opponent whose personality the zone is, or none.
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

}  // namespace

KavonPlayerEntity* GetPlayerForFactionString(const KavonMatch& match, std::string_view text) {
  for (Factions faction : FactionUtils::ReleasedFactions) {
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
      bot->difficulty = firstLevelIn(*bot->tickwellPersonality);
    }
  };
}

}  // namespace game::CheatUtils
