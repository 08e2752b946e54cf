/*
 * Resolves the opening of the faction in two halves that can be resumed separately. The first half
 * puts a roost and the starting warriors in one corner and records a checkpoint on the playmat.
 * The second half runs at that checkpoint, appoints a leader or just the viziers, and passes the
 * set-up to the next player. Each half reads the location from the playmat again, so a new match
 * passes through both in one call, while a match resumed at the checkpoint skips the placement.
 */
#include "game/factions/skerra/skerra_setup.h"

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/pickers/entity_pickers.h"
#include "game/attributes.h"
#include "game/board/board_layout.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/ostrel/ostrel_properties.h"
#include "game/factions/pieces.h"
#include "game/factions/skerra/leaders.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"

namespace game {
namespace {

// The checkpoint of the set-up after the first roost was placed.
constexpr int leaderStep = 11;

// Returns nullptr if no keep stands in a corner.
KavonBoardNode* cornerOppositeKeep(const KavonMatch& match) {
  auto* ostrel = match.GetPlayerOfType<IOstrelPlayerProperties>();
  const KavonBoardNode* corner = ostrel ? ostrel->ClearingWithKeep() : nullptr;
  const KavonBoard& board = *match.playmat->board;
  const int* opposite = corner ? board.layout.oppositeCorners.Find(corner->Index()) : nullptr;
  return opposite ? board.GetEntityWithIndex(*opposite) : nullptr;
}

Steps<ActionPtr> settleIn(Entity* corner, ISkerraPlayerProperties* skerra) {
  KavonPlayerEntity& player = skerra->self();
  KavonMatch& match = player.match;
  // The roost is placed before the sequence starts, so the sequence encloses the warriors alone.
  co_yield Make<DrawCard>(skerra->Roosts(), *corner, match);

  const SequenceHelper sequence("Setup", match);
  co_yield sequence.Start();
  // With 6 starting warriors this yields six separate moves out of the warrior area. With 0 it
  // yields none, but the sequence still starts and stops.
  for (int placed = 0; placed < player.tpMatchInitData->skerraStartingWarriors; ++placed) {
    co_yield Make<DrawCard>(*player.warriorArea, *corner, match);
  }
  co_yield sequence.Stop();
  co_yield AddGameLog(KavonGameLog("Log.Skerra.Selects.Roost").WithFaction(player).WithSuit(*corner).WithZoom(*corner),
                      match);
}

}  // namespace

Steps<ActionPtr> PlaceStartingRoostWithWarriorsActions(ISkerraPlayerProperties* skerra) {
  KavonPlayerEntity& player = skerra->self();
  KavonMatch& match = player.match;
  const std::vector<KavonBoardNode*> corners = OpenCorners(player);

  Entity* corner = cornerOppositeKeep(match);
  if (corner) {
    co_yield MoveCameraTo(*corner, {.flavor = "SetupCorner"});
  } else if (FactionUtils::IsTickwellFaction(player.faction)) {
    corner = match.random.Element(corners);
  } else {
    auto pick = Make<SelectedFrom>(corners, match);
    pick->Ask(player, SkerraPrompts::ChooseStarting);
    // The picker has no answer until it has been yielded, so its targets are read afterwards.
    co_yield pick;
    if (pick->succeeded) corner = pick->targets.front();
  }
  // A pick that didn't succeed leaves `corner` null, and settleIn() dereferences it.
  if (!corner) co_return;
  co_yield Each(settleIn(corner, skerra));
}

SkerraDynastiesSetup::SkerraDynastiesSetup(SkerraDynastiesPlayer& player)
    : PlayerSetupAction(player.match), player(player) {}

Steps<ActionPtr> SkerraDynastiesSetup::execute() {
  // A lambda rather than a stored value, because the location changes between the two halves.
  const auto setupStep = [this] { return match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation); };

  if (setupStep() && setupStep() < leaderStep) {
    // The option skips only the placement. The event, the checkpoint and the save still follow, so
    // the leader is still appointed.
    if (!match.matchInitData->options.contains("SkipSkerraStartingRoostWithWarriors")) {
      co_yield Each(PlaceStartingRoostWithWarriorsActions(&player));
    }
    co_yield FireEvent("PostSkerraBirdsPlaced", match);
    // Must come before the save. Otherwise a resumed match would place the roost and the warriors
    // again.
    co_yield PlayerSetupActionUtils::SetTurnOnPlaymat(match, leaderStep);
    player.SaveGame({.clearDisplayActions = true});
  }
  if (setupStep() == leaderStep && !match.forceGameOver) {
    // If a leader is already in place, only the viziers remain to be assigned.
    if (player.activeLeader->Children().empty()) {
      co_yield Make<SelectLeader>(player, /*inTurmoil=*/false);
    } else {
      co_yield Make<AssignViziers>(player);
    }
    co_yield PlayerSetupActionUtils::MoveToNextPlayerSetup(player);
    if (match.matchInitData->scenarioRules.hidesDecreeInSetup) {
      co_yield ChangeAttribute(*match.playmat, KavonAttributes::DisabledMoveTags, std::vector<std::string>());
    }
    player.SaveGame({.clearDisplayActions = true});
  }
  // Fires for every location, even for one beyond the checkpoint, where both halves are skipped.
  co_yield FireEvent("PostSkerraSetup", match);
}

}  // namespace game
