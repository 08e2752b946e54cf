/*
 * Puts the bot's keep and up to three buildings on the map, and plays the start and the end of its
 * turn. Both turn actions run only at their own checkpoint and end by moving the turn location on,
 * so a second call from the new location does nothing. The order card links them: birdsong draws
 * it, its suit picks the type of building that scores in the evening, and the evening discards it.
 */
#include "ai/automated/mechanical_ostrel.h"

#include <algorithm>
#include <array>

#include "engine/actions/entity_actions.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/cards/order_cards.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_setup.h"
#include "game/factions/pieces.h"
#include "game/rules/gain_vp.h"
#include "game/setup/player_init_data.h"
#include "game/turn/checkpoints.h"

namespace ai {

// ---- Set-up

Steps<ActionPtr> MechanicalOstrelSetup::placePieces() {
  // At any other checkpoint the keep isn't placed here, and startingSites() works from wherever it
  // already stands.
  if (match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation) == SetupCheckpoints::HandsDealt) {
    co_yield SetStartingLocationForOstrel(player, keepSite());
  }
  for (BuildingTypes type : {BuildingTypes::Sawmill, BuildingTypes::Workshop, BuildingTypes::Recruiter}) {
    Entity* building = IOstrelPlayerPropertiesUtils::EntityForBuildingType(player, type);
    // The sites are listed anew for each type, after the previous move, so a clearing that just
    // got a building drops out. With a keep and three free neighbors, the second building still
    // has three candidates. A type without a building or a site is skipped.
    KavonBoardNode* site = match.random.Element(startingSites());
    if (building && site) co_yield Make<Move>(*building, *site, match);
  }
}

// Returns the clearing of the keep: the one that the scenario sets, or else a random free corner.
KavonBoardNode& MechanicalOstrelSetup::keepSite() const {
  const auto& tokens = player.tpMatchInitData->startingTokens;
  const auto keep = std::ranges::find(tokens, TokenTypes::Keep, &StartingToken::tokenType);
  return keep == tokens.end() ? *match.random.Element(OpenCorners(player))
                              : *match.playmat->board->GetEntityWithIndex(keep->zone);
}

// Returns an empty list while the keep isn't on the map.
Nodes MechanicalOstrelSetup::startingSites() const {
  KavonBoardNode* home = player.ClearingWithKeep();
  if (!home) return {};
  const auto isOwnBuilding = [&](const Entity* piece) {
    return PieceType(*piece) == PieceTypes::Building && Faction(*piece) == player.faction;
  };
  Nodes sites = home->Neighbors();
  sites.insert(sites.begin(), home);
  std::erase_if(sites, [&](const KavonBoardNode* node) {
    return !match.playmat->CanBuildAt(*node, player) || std::ranges::any_of(node->Children(), isOwnBuilding);
  });
  return sites;
}

// ---- Birdsong and evening

Steps<ActionPtr> MechanicalOstrelBirdsongAction::execute() {
  if (!isAt(Checkpoints::Birdsong)) co_return;
  co_yield DrawOrderCardAndMaybeCraft(player);
  co_yield player.SetCurrentTurnLocation(Checkpoints::BirdsongDone);
}

Steps<ActionPtr> MechanicalOstrelEveningAction::execute() {
  constexpr int turnOver = 620;
  if (!isAt(Checkpoints::Evening)) co_return;

  using enum BuildingTypes;
  using namespace IOstrelPlayerPropertiesUtils;
  const auto pointsOf = [&](BuildingTypes type) {
    return GetVPForBuilding(player, type, WhichBuildingSlot::RightmostEmptySlot);
  };
  // OrderSuit() gives Invalid without a card, so Rabbit stands in and the track is still chosen
  // from a real suit.
  const Suits order = player.OrderCard() ? OrderSuit(player) : Suits::Rabbit;
  const BuildingTypes track = order == Suits::Bird
                                  ? MaxBy(std::array{Recruiter, Sawmill, Workshop}, OrderingOn(pointsOf))
                                  : MechanicalOstrelPlayer::BuildingTypeForOrderSuit(order);
  const int points = pointsOf(track);

  SequenceHelper sequence("MechanicalOstrelEveningScore", match);
  sequence.Has(KavonAttributes::VictoryPoints, points);
  sequence.Has(KavonAttributes::BuildingType, track);
  co_yield sequence.Start();
  co_yield GainVP(player, points, "build", {.reportLog = false});
  co_yield sequence.Stop();
  // Zero points still go through GainVP(), but the log has a separate text for them.
  KavonGameLog line(points > 0 ? "log.evening.score" : "log.evening.score.nopoints");
  co_yield AddGameLog(line.WithFaction(player).WithBuildingName(track).WithAmt(points), match);

  // The card may go only now, because the choice of the track reads its suit.
  co_yield DiscardOrderCard(player);
  co_yield Each(ScoreNightmare(&player));
  co_yield player.SetCurrentTurnLocation(turnOver);
}

}  // namespace ai
