/*
 * Plays the bot's turn in three phases, each a coroutine that yields its actions one by one. The
 * turn location says which stage is due: a phase checks it, does the stage and then moves it on,
 * so a resumed match continues at the stage it had reached. The phases share the steps for
 * spreading sympathy and for revolting. They also share the flag hasRevolted, which decides about
 * public pity in Birdsong and about an extra save at the end of Birdsong and Daylight.
 */
#include "ai/automated/automated_alliance.h"

#include <algorithm>

#include "engine/actions/sequence.h"
#include "game/cards/order_cards.h"
#include "game/content/archetype_ids.h"
#include "game/factions/fenlow/fenlow_pieces.h"
#include "game/factions/fenlow/uprising.h"
#include "game/rules/gain_vp.h"
#include "game/rules/presentation.h"
#include "game/turn/checkpoints.h"
#include "game/turn/reconnect.h"

namespace ai {
namespace {

namespace AllianceStage {
constexpr int Revolt = 20;
constexpr int SurpriseRevolt = 320;
constexpr int TurnOver = 630;
}  // namespace AllianceStage

// Also scored when the supply of tokens is empty, because nextSympathy() returns null in that case
// too.
constexpr int pointsWhenSympathyCannotSpread = 5;
// Public pity spreads twice with up to 4 sympathetic clearings, and once from 5 on.
constexpr std::size_t sympathyThatHalvesPity = 5;

}  // namespace

// ---- Sympathy and revolt

KavonBoardNode* AutomatedAllianceAction::nextSympathy() const {
  using IAlliancePlayerPropertiesUtils::GetAvailableNodesForSympathy;
  if (player.tokensArea->Children().empty()) return nullptr;
  const Nodes near =
      ClearingsFor(OrderSuit(player), GetAvailableNodesForSympathy(player, /*requireNextToSympathy=*/true));
  // Fewest enemy warriors win, and the clearing priority only breaks ties.
  if (!near.empty()) return MaxBy(near, ThenBy(Lowest(EnemyWarriorsOf(player)), Lowest(ClearingPriority)));
  // This fallback drops both the suit and the need for neighboring sympathy, and it ranks by all
  // enemy pieces instead of warriors. It gives null if no clearing is available.
  return MaxByOrElse(GetAvailableNodesForSympathy(player, /*requireNextToSympathy=*/false),
                     ThenBy(Lowest(EnemyPiecesOf(player)), Lowest(ClearingPriority)));
}

Steps<ActionPtr> AutomatedAllianceAction::spreadSympathy(SpreadOptions options) {
  // An earlier spread in the same phase may have scored the winning points, so each call checks
  // this again.
  if (isAt(Checkpoints::GameOver)) co_return;
  KavonBoardNode* clearing = nextSympathy();
  if (!clearing) {
    if (options.gainVP) {
      co_yield GainVP(player, pointsWhenSympathyCannotSpread, "cannotSpreadSympathy",
                      {.reportLog = options.logSympathy});
    }
    co_return;
  }
  const auto spread = Make<SpreadSympathy>(player, *clearing);
  spread->gainVP = options.gainVP;
  spread->logAction = options.logSympathy;
  co_yield spread;
  // The trait in the evening is the one caller that turns the points off, so this option also
  // selects the trait's log line.
  if (!options.gainVP) co_yield AddGameLog(LogAt("log.trait.wildfire", player, *clearing), match);
}

Steps<ActionPtr> AutomatedAllianceAction::revolt() {
  // The only question in a revolt is which three items a wanderer damages. If the match was saved at that question and
  // is now resumed, this finishes the revolt.
  for (const ActionPtr& step : ReconnectablePhaseUtils::ReconnectDamageThreeActions(&player)) {
    // Set inside the loop, so that it stays false if there was nothing to resume and a new revolt
    // can be chosen below.
    hasRevolted = true;
    co_yield step;
  }
  if (hasRevolted) co_return;

  Nodes clearings = ClearingsFor(OrderSuit(player), player.SympatheticClearings());
  std::erase_if(clearings, [&](KavonBoardNode* clearing) {
    return !player.GetBuildingForBoardNode(BuildingTypes::Base, *clearing);
  });
  // The flag is still false here, and in Birdsong that leads to public pity.
  if (clearings.empty()) co_return;
  hasRevolted = true;
  co_yield Make<Revolt>(player, *MaxBy(clearings, AutomatedAlliancePlayer::RevoltClearingOrdering));
}

// ---- The turn

Steps<ActionPtr> AutomatedAllianceBirdsongAction::execute() {
  if (isAt(Checkpoints::Birdsong)) {
    co_yield DrawOrderCardAndMaybeCraft(player);
    // The location moves on before the revolt, so a match resumed at this stage does not draw a
    // second order card.
    co_yield player.SetCurrentTurnLocation(AllianceStage::Revolt);
  }
  if (!isAt(AllianceStage::Revolt)) co_return;
  if (OrderSuit(player) != Suits::Bird) co_yield Each(revolt());
  if (!hasRevolted) co_yield Each(publicPity());
  co_yield player.SetCurrentTurnLocation(Checkpoints::BirdsongDone);
  // If a wanderer had to damage items in the revolt, the match may have been saved before the revolt had ended.
  // Resuming that save would start a second revolt, so save again now.
  if (hasRevolted) player.SaveGame({.force = true});
}

Steps<ActionPtr> AutomatedAllianceBirdsongAction::publicPity() {
  // The number is fixed before the first spread. With 4 sympathetic clearings the bot spreads
  // twice, even if the first token makes it 5.
  const int times = player.SympatheticClearings().size() < sympathyThatHalvesPity ? 2 : 1;
  co_yield AddGameLog(times > 1 ? KavonGameLog("log.public.pity").WithAmt(times) : KavonGameLog("log.public.pity.one"),
                      match);
  for (int spread = 0; spread < times; ++spread) co_yield Each(spreadSympathy({}));
}

Steps<ActionPtr> AutomatedAllianceDaylightAction::execute() {
  if (isAt(Checkpoints::Daylight)) {
    co_yield Each(spreadSympathy({}));
    co_yield player.SetCurrentTurnLocation(AllianceStage::SurpriseRevolt);
  }
  if (!isAt(AllianceStage::SurpriseRevolt)) co_return;
  if (OrderSuit(player) == Suits::Bird) co_yield Each(revolt());
  co_yield player.SetCurrentTurnLocation(Checkpoints::DaylightDone);
  // The location is already past the revolt, so resuming from this save does not start another
  // one, as at the end of Birdsong.
  if (hasRevolted) player.SaveGame({.force = true});
}

Steps<ActionPtr> AutomatedAllianceEveningAction::execute() {
  if (isAt(Checkpoints::Evening)) co_yield Each(organize());
  // Organizing can score the points that end the game. The location has then changed, and the rest
  // of the evening must not run.
  if (!isAt(Checkpoints::Evening)) co_return;
  co_yield Each(recruit());
  co_yield DiscardOrderCard(player);
  if (player.HasTickwellTrait(archetypes::AutomatedAllianceEveningSpread)) {
    co_yield Each(spreadSympathy({.gainVP = false}));
  }
  co_yield Each(ScoreNightmare(&player));
  co_yield player.SetCurrentTurnLocation(AllianceStage::TurnOver);
}

Steps<ActionPtr> AutomatedAllianceEveningAction::organize() {
  for (KavonBoardNode* clearing : ClearingsWith(BuildingTypes::Base, player)) {
    const int warriors = player.WarriorCount(*clearing);
    if (warriors < player.GetWarriorThresholdForOrganize() || isAt(Checkpoints::GameOver)) continue;

    const SequenceHelper sequence("Organize", match);
    co_yield sequence.Start();
    co_yield MoveCameraTo(*clearing, {.suppressForPlayer = &player});
    co_yield RecallWarriors(player, *clearing, warriors);
    co_yield PlayFXAt(fenlow::FX::IncreaseWarrior, player);
    co_yield sequence.Stop();
    // The ruler may change now that the bot's warriors have left the clearing.
    co_yield UpdateRuler(*clearing);

    // The spread below does not log its own points, so the difference in score is reported
    // instead. It covers both outcomes: points for a token, or the fixed points if none can be
    // placed.
    const int before = VictoryPoints(player);
    co_yield Each(spreadSympathy({.logSympathy = false}));
    co_yield AddGameLog(
        LogAt("Log.Organize.AutomatedAlliance", player, *clearing).WithAmt(VictoryPoints(player) - before), match);
  }
}

Steps<ActionPtr> AutomatedAllianceEveningAction::recruit() {
  Pieces bases = player.GetActiveBuildings(BuildingTypes::Base);
  // The order matters when warriors run short: with 3 bases and 2 warriors, the two clearings with
  // the lowest priority values come first.
  std::ranges::stable_sort(bases, {}, [](const Entity* base) { return ClearingPriority(*base->Parent()); });
  for (Entity* base : bases) {
    KavonBoardNode& clearing = ClearingOf(*base);
    // Checked again for each base, because every recruit takes a warrior from the supply.
    if (player.warriorArea->Children().empty() || !clearing.CanPlacePiece(player)) continue;
    co_yield MoveCameraTo(clearing, {.suppressForPlayer = &player});
    co_yield Each(Muster(&player, &clearing, base, 1));
    co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
    co_yield UpdateRuler(clearing);
    co_yield AddGameLog(LogRecruits(player, clearing, 1), match);
  }
}

}  // namespace ai
