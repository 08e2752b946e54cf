/*
 * Explains why a column of the decree failed, and carries out the penalty for it.
 * ProvideTurmoilContext() only reads the state and returns texts, while TurmoilResolution changes
 * the match in two stages with a checkpoint between them. The first stage, collapse(), takes the
 * points, empties the decree and drops the leader; the second brings in a leader or reassigns the
 * viziers. Every loss of points goes through losePoints(), which keeps the score and the tally by
 * source in step.
 */
#include "game/factions/skerra/turmoil.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/cards/exhaust.h"
#include "game/cards/suits.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/skerra/leaders.h"
#include "game/factions/skerra/skerra_prompts.h"
#include "game/rules/presentation.h"
#include "game/setup/player_init_data.h"
#include "runtime/log.h"

namespace game {
namespace {

// Takes `amount` points from the player, or all of them if the player has fewer.
Steps<ActionPtr> losePoints(KavonPlayerEntity* player, int amount) {
  const int before = VictoryPoints(*player);
  const int after = std::max(0, before - amount);
  // Records what was really lost, as a negative number. With 2 points and an amount of 3, `after`
  // is 0 and the tally changes by -2.
  player->pointSources["turmoil"] += after - before;
  co_yield ChangeAttribute(*player, KavonAttributes::VictoryPoints, after);
  co_yield PlayFXAt("TurmoilVP", *player);
}

}  // namespace

TurmoilContext ProvideTurmoilContext(SkerraDynastiesPlayer& player, DecreeTypes column, Suits brokenSuit) {
  using namespace SkerraPrompts;
  const std::string general = fmt::format("{}_{}", Turmoil, EnumUtil::ToString(column));
  const auto line = [&](std::string_view key) { return KavonGameLog(key).WithFaction(player).WithSuit(brokenSuit); };

  switch (column) {
    case DecreeTypes::Recruit:
      // Recruiting is all or nothing here: with 1 warrior left and 2 to recruit, the lack of
      // warriors is the reason given.
      if (std::ssize(player.warriorArea->Children()) < player.GetNumberToRecruit()) {
        return {TurmoilNoWarriors, {}, line("Log.Turmoil.recruit.nowarriors")};
      }
      return {general, {}, line("Log.Turmoil.recruit")};
    case DecreeTypes::Move:
      return {general, {}, line("Log.Turmoil.move")};
    case DecreeTypes::Battle:
      return {general, {}, line("Log.Turmoil.battle")};
    case DecreeTypes::Build:
      break;
    default:
      return {general, {}, {}};
  }

  std::vector<KavonBoardNode*> ruled = player.GetControlledNodes(/*includeMercenaries=*/true);
  std::erase_if(ruled, [&](KavonBoardNode* node) { return !FitsSuit(brokenSuit, Suit(*node)); });
  const auto hasRoom = [&](KavonBoardNode* node) {
    return player.match.playmat->CanBuildAt(*node, player) && !RoostIn(*node);
  };
  // none_of() is also true for an empty list, so this covers both having no matching clearing and
  // having no room in one. The prompt then tells the two apart.
  if (std::ranges::none_of(ruled, hasRoom)) {
    return {ruled.empty() ? TurmoilNoControl : TurmoilNoSpots,
            TextVariables().WithObject("[X]", FancySuitStr(brokenSuit)), line("Log.Turmoil.build")};
  }
  // At this point a ruled clearing of the right suit has room, so an empty supply of roosts is the
  // next reason to check.
  if (player.roosts->Children().empty()) {
    return {TurmoilNoRoosts, {}, KavonGameLog("Log.Turmoil.build.noroosts").WithFaction(player)};
  }
  return {general, {}, {}};
}

// Choosing the new leader has its own checkpoint, so that the player doesn't lose points for the turmoil again if the
// match is resumed there.
Steps<ActionPtr> TurmoilResolution::execute() {
  if (isAt(SkerraCheckpoints::Turmoil)) {
    co_yield Each(collapse());
    // Once the points and cards are gone, the player can't undo steps from before the turmoil.
    co_yield ClearUndoStack(match);
    co_yield player.SetCurrentTurnLocation(SkerraCheckpoints::TurmoilLeaderSelect);
  }
  if (!isAt(SkerraCheckpoints::TurmoilLeaderSelect)) co_return;

  // collapse() has returned the viziers to the player entity, so they need new columns even if the
  // leader stays.
  if (player.tpMatchInitData->keepLeaderOnTurmoil) {
    co_yield Make<AssignViziers>(player);
  } else {
    co_yield Make<SelectLeader>(player, /*inTurmoil=*/true);
  }
  co_yield FireEvent("TurmoilEnding", match);
}

Steps<ActionPtr> TurmoilResolution::collapse() {
  const KavonPlayerMatchInitData& settings = *player.tpMatchInitData;
  // Read before the decree is emptied, because the failed column can't be determined afterwards.
  const DecreeTypes failed = player.GetNextAvailableDecree();
  SequenceHelper sequence("Turmoil", match);
  sequence.Has(KavonAttributes::DecreeType, failed);
  // Without a failed column there is no first card, so front() must not be evaluated.
  sequence.Has(KavonAttributes::Suit, failed == DecreeTypes::Invalid
                                          ? Suits::Invalid
                                          : Suit(*player.GetAvailableCardsFromDecree(failed).front()));
  co_yield sequence.Start();
  co_yield FireEvent("TurmoilStarting", match);

  // Counted before PurgeDecreeActs() takes the cards away.
  const int birds = static_cast<int>(
      std::ranges::count_if(player.DecreeCards(), [](Entity* card) { return Suit(*card) == Suits::Bird; }));
  const int pointsBefore = VictoryPoints(player);
  co_yield Each(TickDownLostVP(&player, birds));
  // Measured on the score instead of using `birds`: with 3 birds and 2 points, the log reports 2.
  // The additional loss below comes later and isn't part of this number.
  const int lost = pointsBefore - VictoryPoints(player);
  if (settings.additionalLostPointsOnTurmoil > 0) {
    co_yield Each(losePoints(&player, settings.additionalLostPointsOnTurmoil));
  }
  co_yield Each(PurgeDecreeActs(&player, /*moveViziers=*/true));

  if (!settings.keepLeaderOnTurmoil) {
    // A missing leader is logged but doesn't stop the turmoil, so the player still gets to choose
    // a new one.
    if (Entity* leader = player.CurrentLeader()) {
      co_yield Make<Move>(*leader, *player.discard, match);
    } else {
      LogError("Trying to discard Skerra leader due to turmoil, but none exists! {}",
               match.GetThread("match").DebugInfo());
    }
  }
  co_yield ChangeAttribute(player, KavonAttributes::HasTurmoiledThisGame, true);
  co_yield sequence.Stop();
  co_yield AddGameLog(KavonGameLog("Log.Turmoil.lose.points").WithFaction(player).WithAmt(lost), match);
}

Steps<ActionPtr> TickDownLostVP(KavonPlayerEntity* player, int birds) {
  // Each loss is carried out before the loop resumes, so the score is current at every check. With
  // 5 birds and 2 points, the effect plays twice and the loop ends at 0.
  for (int lost = 0; lost < birds && VictoryPoints(*player) > 0; ++lost) {
    co_yield Each(losePoints(player, 1));
  }
}

Steps<ActionPtr> PurgeDecreeActs(ISkerraPlayerProperties* player, bool moveViziers) {
  KavonMatch& match = player->self().match;
  for (Entity* card : player->DecreeCards()) {
    if (ArchID(*card) != archetypes::SwornVizier) {
      co_yield Make<Discard>(*card);
    } else if (moveViziers) {
      co_yield Make<Move>(*card, player->self(), match);
    }
    // Applies to the viziers as well, including those that stay in their columns, so that a card
    // used this turn is ready again.
    co_yield Make<Unexhaust>(*card);
  }
}

}  // namespace game
