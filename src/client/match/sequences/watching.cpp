/*
 * Works out who sits at this device by comparing players in the entity tree with the active local
 * player. Nothing is stored, so the answers follow the turn and the player who holds the device.
 * Two questions are kept apart: IsComputer() reads an attribute of the seat, and IsAutomated()
 * looks at the faction. Functions that use MatchEntities() are meant for a running match, so a
 * caller that may run without one has to check first.
 */
#include "client/match/sequences/watching.h"

#include <optional>

#include "client/core/data/text_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "engine/tc_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/content/factions.h"
#include "game/entities/entity_names.h"
#include "game/setup/faction_utils.h"

namespace client::match {
namespace {

Factions factionOf(const EntityComponent& player) {
  return player.GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
}

}  // namespace

bool IsComputer(const EntityComponent& player) { return player.GetAttributeValue(TCAttributes::IsAIPlayer, false); }
bool IsAutomated(const EntityComponent& player) { return FactionUtils::IsTickwellFaction(factionOf(player)); }

std::string NameOf(const EntityComponent& player) {
  // A computer player without a faction yet falls back to the name of the seat.
  const std::optional<Factions> faction = player.GetOne<FactionData>().Faction();
  return IsComputer(player) && faction ? LocalizableText(game::AIPlayerName(*faction)).DisplayText()
                                       : player.GetOne<NameLookup>().Name();
}

bool IsPartner(const EntityComponent& player) {
  const EntityComponent* own = MatchEntities().GetActiveLocalPlayer();
  // Nobody is their own partner, and a computer in the local seat has none.
  if (!own || own == &player || IsComputer(*own)) return false;
  const auto hasJoined = [&](const EntityComponent& wanderer, const EntityComponent& leader) {
    return wanderer.GetAttributeValue(KavonAttributes::CoalitionWith) == factionOf(leader);
  };
  // In a cooperative match, two players are on one team if both are automated or neither is.
  const bool isInTeam = KavonMatchHub::Get().Options().IsCoop && IsAutomated(player) == IsAutomated(*own);
  // A coalition is recorded on the wanderer alone, so it is looked up in both directions.
  return isInTeam || hasJoined(player, *own) || hasJoined(*own, player);
}

std::optional<int> RelationshipTo(const EntityComponent& player) {
  const EntityComponent* own = MatchEntities().GetActiveLocalPlayer();
  const Factions wanderer = own ? factionOf(*own) : Factions::Invalid;
  // The wanderer's TokensArea has markers that each carry the faction they stand for. If the local
  // player isn't a wanderer, or there is none, `markers` stays null.
  const EntityComponent* markers =
      FactionUtils::IsWanderer(wanderer) ? MatchEntities().GetPlayerPile(wanderer, EntityNames::TokensArea) : nullptr;
  if (!markers) return std::nullopt;
  for (const EntityComponent* marker : markers->Children())
    if (factionOf(*marker) == factionOf(player)) return marker->GetAttributeValue(KavonAttributes::RelationshipStatus);
  return std::nullopt;
}

bool IsOwnTurn() {
  const auto& seats = MatchEntities().Playmat()->GetOne<ActivePlayerData>();
  const EntityComponent* player = seats.CurrentTurnPlayer();
  // The check for null comes first, because two missing players would otherwise compare as equal.
  return player && player == seats.ActiveLocalPlayer() && !IsComputer(*player);
}

bool IsOwnHand(EntityID pile) {
  const EntityComponent* holder = MatchEntities().GetActiveLocalPlayer();
  // Each step may give null, which ends in false. A computer's hand isn't an own hand, even in the
  // local seat.
  const auto* piles = holder && !IsComputer(*holder) ? holder->TryGetOne<NamedPilesData>() : nullptr;
  const EntityComponent* hand = piles ? piles->Find(EntityNames::Hand) : nullptr;
  return hand && hand->ID() == pile;
}

bool IsPlayedHere(AccountID account) {
  const EntityComponent* player = MatchEntities().GetPlayerByAccount(account);
  if (!player || IsComputer(*player)) return false;
  // In pass-and-play, each seat of a person counts, whoever holds the device now. Otherwise, it is
  // just the local player's.
  return KavonMatchHub::Get().Options().IsPassAndPlay() || player == MatchEntities().GetActiveLocalPlayer();
}

}  // namespace client::match
