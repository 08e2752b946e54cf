/*
 * Holds the rules that the decree faction and its automated counterpart share. They reach the
 * player entity through self() and the roost track through Roosts(). The track is supply and score
 * at once: lost roosts return to it, and its uncovered spaces determine what ScoreRoosts() awards
 * in the evening.
 */
#include "game/factions/skerra/skerra_properties.h"

#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/factions/equipment.h"
#include "game/factions/take_hits.h"
#include "game/factions/tracks.h"
#include "game/match/kavon_match.h"
#include "game/rules/gain_vp.h"
#include "game/setup/player_init_data.h"

namespace game::ISkerraPlayerPropertiesUtils {

void CommonSkerraInitialize(ISkerraPlayerProperties& skerra) {
  constexpr int warriors = 20;
  constexpr int roosts = 7;
  KavonPlayerEntity& player = skerra.self();
  CreateWarriors(player, warriors, *player.warriorArea);
  for (int made = 0; made < roosts; ++made) {
    // All roosts start on the track, so no space is uncovered until one is placed on the board.
    CreateBuilding(player, BuildingTypes::Roost, EntityNames::Roost, skerra.Roosts());
  }
  CreateFactionAbilities(player);
  player.SetAttribute(KavonAttributes::PossibleAvailableSelections, std::vector<EntityID>());
}

Steps<ActionPtr> GetDamageActions(ISkerraPlayerProperties* player, int damageAmt, Entity* source,
                                  Entity* nodeWhereBattleWas) {
  return TakeHits(&player->self(), damageAmt, source, nodeWhereBattleWas, Casualties::InOrder);
}

Entity& GetRemoveDestination(ISkerraPlayerProperties& player, Entity& piece, KavonPlayerEntity& causePlayer) {
  switch (PieceType(piece)) {
    case PieceTypes::Warrior:
      return player.self().GetWarriorRemoveDestination(causePlayer);
    case PieceTypes::Building:
      // A roost that returns to the track covers a space again, which can lower the evening's
      // score.
      return player.Roosts();
    default:
      return player.self();
  }
}

KavonPlayArea* SupplyForBuildingType(ISkerraPlayerProperties& player, BuildingTypes type) {
  return type == BuildingTypes::Roost ? &player.Roosts() : nullptr;
}

int GetRoostPoints(ISkerraPlayerProperties& player) { return Track(player.Roosts()).LastUncovered().victoryPoints; }

Steps<ActionPtr> ScoreRoosts(ISkerraPlayerProperties* skerra) {
  KavonPlayerEntity& player = skerra->self();
  const int points = GetRoostPoints(*skerra);
  // The first space of the decree faction's track is worth 0, so a single roost on the board ends
  // here, without a sequence.
  if (!player.tpMatchInitData->canGainVP || points < 1) co_return;

  SequenceHelper sequence("SkerraEveningScore", player.match);
  sequence.Has(KavonAttributes::VictoryPoints, points);
  sequence.Has(KavonAttributes::BuildableSpots, Track(skerra->Roosts()).Uncovered());
  co_yield sequence.Start();
  co_yield GainVP(player, points, "EOTroosts");
  // Stops only after GainVP() has finished, so that the points are gained within the sequence.
  co_yield sequence.Stop();
}

}  // namespace game::ISkerraPlayerPropertiesUtils
