/*
 * Carries out the wanderer's aid in two stages, first collecting the choices in an AidInfo record
 * and then acting on them. The record is stored on the match after each choice, so an interrupted
 * aid resumes with the first question that is still open. No card or item moves until the choices
 * are settled, which is why cancelling needs nothing to be put back. Then the card and the items
 * change hands, the relationship is updated, and an empty record replaces the finished one.
 */
#include "game/factions/wendrik/aid.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/pickers/entity_pickers.h"
#include "foundation/util/shuffle.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/cards/draw.h"
#include "game/entities/ai_judgement.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/factions/wendrik/wendrik_prompts.h"
#include "game/records/playmat_records.h"
#include "game/rules/first_time_hints.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/setup/faction_utils.h"

namespace game {
namespace {

// Scored for an aid to an ally that leaves the count below the threshold.
constexpr int pointsForAidingAnAlly = 2;
constexpr int friendsForAchievement = 3;

// Asks for one of the choices, with the button `wayOut` as the alternative. Callers read a pick
// that hasn't succeeded as cancelled or skipped, depending on that button.
std::shared_ptr<SelectedFrom> askInAid(WendrikPlayer& player, const Pieces& choices, std::string_view prompt,
                                       std::string kind, PhaseButtonTypes wayOut) {
  const auto pick = Make<SelectedFrom>(choices, player.match);
  pick->Ask(player, prompt);
  pick->kind = std::move(kind);
  pick->forced = false;
  pick->min = 1;
  pick->Has(KavonAttributes::StepTwoSelectionPhaseButton, {{player.entityID, wayOut}});
  return pick;
}

}  // namespace

// settle() can't complete an aid without a card and an item to exhaust, so both must be available
// in addition to a player to aid.
CostPtr WendrikAidAbility::Cost(const Context&) {
  const WendrikPlayer& player = wanderer();
  return BoolCost(!player.GetPlayersToAid().empty() && !player.GetAllUnexhaustedItems().empty() &&
                      !player.GetCardsForAiding().empty(),
                  match);
}

TargetInformations WendrikAidAbility::Targets(Context&) {
  return BuildEntityListTI(wanderer().GetPlayersToAid(), "kavon.varne.abilities.WendrikAbilities.WendrikAidAbility",
                           {.kind = "AidOpponentChoice"});
}

Steps<ActionPtr> WendrikAidAbility::Action(Context context) {
  // The target is a piece, but it merely stands for its owner, whose account is all that the
  // record keeps of it.
  const Entity* piece = GetAbilityEntityTarget(context);
  if (!piece) co_return;
  co_yield SetChosenAbility();
  const auto record = Make<AidInfo>();
  record->playerToAid = OwnerOf(*piece).accountID;
  // The record must be in place before the game is saved, because Resume() finds the aided player
  // there.
  co_yield match.SetAidInfo(record);
  wanderer().SaveGame({});
  co_yield Each(aid());
  co_yield ClearChosenAbility();
}

Steps<ActionPtr> WendrikAidAbility::Resume() { return aid(); }

Steps<ActionPtr> WendrikAidAbility::aid() {
  const auto record = match.GetAidDetails();
  if (!record || !record->playerToAid) co_return;
  co_yield Each(settle(record));
  // A missing item means that the player cancelled, perhaps after choosing a card. The whole
  // record is dropped, or a later resume would take up the cancelled aid again.
  if (!record->itemToExhaust) {
    co_yield match.SetAidInfo(Make<AidInfo>());
    co_return;
  }
  // From here on pieces change hands, and the aid and the steps before it can no longer be undone.
  co_yield ClearUndoStack(match);

  const SequenceHelper sequence = [&] {
    // The pieces are gathered before handOver() moves them. The exhausted item isn't among them,
    // since it stays with the wanderer.
    Pieces exchanged = AsEntities(record->itemsToTake, match);
    std::ranges::copy(AsEntities(record->cardsToGive, match), std::back_inserter(exchanged));
    return SequenceFrom("Aid", exchanged, pawn());
  }();
  co_yield sequence.Start();
  co_yield Each(showUse("UseAid"));
  co_yield Each(handOver(record));
  // An automated opponent scores a point for the card, and may have won.
  if (!match.WinnerExists()) co_yield Each(updateRelationship(record->GetPlayerToAid(match)));
  // Marks the aid as finished, so that Resume() has nothing to do. The local `record` still refers
  // to the old data, which the hints below need.
  co_yield match.SetAidInfo(Make<AidInfo>());
  co_yield sequence.Stop();
  for (Entity* item : AsEntities(record->itemsToTake, match))
    co_yield FirstTimeHint(FirstTimeHints::WendrikItemAcquire, wanderer(), *item);
  co_yield Each(CheckCollector(&wanderer()));
  co_yield FireEvent("PostAid", match);
}

// Asks for the choices that the record doesn't hold yet. If the player cancels, `itemToExhaust` stays empty.
Steps<ActionPtr> WendrikAidAbility::settle(std::shared_ptr<AidInfo> record) {
  WendrikPlayer& player = wanderer();
  // Already filled if the aid was resumed after this choice, and then the question is left out.
  // The same goes for the item below.
  if (record->cardsToGive.empty()) {
    const auto pick =
        askInAid(player, player.GetCardsForAiding(), WendrikPrompts::CardToGive, "", PhaseButtonTypes::Cancel);
    co_yield pick;
    if (!pick->succeeded) co_return;
    record->cardsToGive = {pick->targets.front()->entityID};
    co_yield match.SetAidInfo(record);
  }

  if (!record->itemToExhaust) {
    co_yield FireEvent("PreExhaustItemForAid", match);
    const auto pick = askInAid(player, player.GetAllUnexhaustedItems(), WendrikPrompts::ItemToExhaust,
                               "AidExhaustChoice", PhaseButtonTypes::Cancel);
    co_yield pick;
    if (!pick->succeeded) co_return;
    record->itemToExhaust = pick->targets.front()->entityID;
    co_yield match.SetAidInfo(record);
  }

  co_yield FireEvent("PreChooseItemFromPlayer", match);
  KavonPlayerEntity& aided = *record->GetPlayerToAid(match);
  const Pieces crafted = aided.GetItemArea()->Children();
  const bool keepsItsItems = FactionUtils::KindOf(aided.faction) == Factions::Wendrik;
  // Another wanderer's items can't be taken. The last condition holds when a resumed aid already
  // has its item.
  if (crafted.empty() || keepsItsItems || !record->itemsToTake.empty()) co_return;
  const auto pick = askInAid(player, crafted, WendrikPrompts::ItemToTake, "AidTradeChoice", PhaseButtonTypes::Skip);
  co_yield pick;
  // Skipping is no cancellation: `itemToExhaust` is set by now, so the aid goes ahead without an
  // item in return.
  if (!pick->succeeded) co_return;
  record->itemsToTake = {pick->targets.front()->entityID};
  co_yield match.SetAidInfo(record);
}

Steps<ActionPtr> WendrikAidAbility::handOver(std::shared_ptr<AidInfo> record) {
  WendrikPlayer& player = wanderer();
  KavonPlayerEntity& aided = *record->GetPlayerToAid(match);
  for (Entity* card : AsEntities(record->cardsToGive, match)) {
    // A Tickwell faction doesn't simply take the card into its hand, so its case has an action of
    // its own.
    co_yield FactionUtils::IsTickwellFaction(aided.faction) ? PoorManualDexterity(*card, player, aided)
                                                            : Make<Move>(*card, *aided.hand, match);
  }
  // There is an item to find, because aid() calls this only after checking `itemToExhaust`.
  const Entity& spent = *FindEntity(match, record->itemToExhaust);
  co_yield AddGameLog(KavonGameLog("Log.Aid").WithFaction(player).WithFaction2(aided).WithItem(spent), match);
  // Passes on just the type of the chosen item. Exhausting comes before TakeItem(), so an item of
  // the same type that is received in this aid can't be the one that pays for it.
  co_yield Make<ExhaustItem>(ItemType(spent), match);

  // Does nothing if the player skipped the choice or there was nothing to take.
  for (Entity* item : AsEntities(record->itemsToTake, match)) {
    co_yield Each(TakeItem(&player, item, "Aid"));
    co_yield AddGameLog(KavonGameLog("Log.Aid.Item").WithFaction(player).WithItem(*item), match);
  }
}

// Counts the aid, which may improve the relationship. Does nothing for a hostile faction, which aid can't win over, and
// for another wanderer, who has no relationship marker.
Steps<ActionPtr> WendrikAidAbility::updateRelationship(KavonPlayerEntity* aided) {
  WendrikPlayer& player = wanderer();
  const Factions faction = aided->faction;
  Entity* marker = player.GetRelationshipToken(faction);
  if (!marker || player.IsHostileWith(faction)) co_return;

  const int given = marker->GetAttributeValue(KavonAttributes::AidGivenThisTurn, 0) + 1;
  // With a threshold of 2, the first aid stores 1 and ends here. The second makes 2, which reaches
  // the threshold, so the count restarts at 0 and the relationship moves up a zone.
  if (given < player.GetCurrentRelationshipThreshold(faction)) {
    co_yield ChangeAttribute(*marker, KavonAttributes::AidGivenThisTurn, given);
    if (player.IsAlliedWith(faction)) co_yield GainVP(player, pointsForAidingAnAlly, "aid", {.boardSource = &pawn()});
    co_return;
  }

  const int before = player.GetCurrentRelationshipZone(faction);
  // An ally is already in the highest zone and stays there, so `zone` can equal `before`.
  const int zone = std::min(before + 1, WendrikPlayer::AlliedZone);
  co_yield ChangeAttribute(*marker, KavonAttributes::AidGivenThisTurn, 0);
  co_yield ChangeAttribute(*marker, KavonAttributes::RelationshipStatus, zone);
  const int points = PointsToScore(player, WendrikPlayer::GetVPForZone(zone));
  // The log line below reports the improvement, so GainVP() doesn't write one of its own.
  co_yield GainVP(player, points, "aid", {.reportLog = false, .boardSource = &pawn()});
  if (faction == Factions::FenlowAlliance) co_yield FireEvent("PostRaiseAlliance", match);
  KavonGameLog line(
      fmt::format("Log.Relationship.{}{}", zone - WendrikPlayer::StartingZone, points == 0 ? ".NoPoints" : ""));
  co_yield AddGameLog(line.WithFaction(player).WithFaction2(*aided), match);

  if (zone == WendrikPlayer::AlliedZone) {
    co_yield ChangeAttribute(player, KavonAttributes::HighestLevelReached, true);
    co_yield FireEvent("HighestLevelReached", match);
    co_yield FirstTimeHint(FirstTimeHints::WendrikAlly, player, *aided);
  }
  std::vector<Factions> friends = player.GetAttributeValue(KavonAttributes::AidedThisGame, {});
  // Holds each faction once, however often its relationship improves, so the achievement counts
  // different factions. A faction gets here by reaching a threshold, not by its first aid.
  if (!std::ranges::count(friends, faction)) friends.push_back(faction);
  co_yield ChangeAttribute(player, KavonAttributes::AidedThisGame, friends);
  // With three factions in the list the event is sent, and it is sent again whenever a threshold
  // is reached later.
  if (std::ssize(friends) >= friendsForAchievement) {
    co_yield GeneralAchievementEvent(player.accountID, {"relationship_increase"}, match);
  }

  // The effects show a rise, so they are left out for an ally that stayed in its zone.
  if (zone == before) co_return;
  co_yield PlayFXAt("IncreaseRelationship", *PieceThatStandsFor(*aided, place()));
  co_yield PlayFXAt("IncreaseRelationshipUI", *aided);
}

// Prefers targets with a higher AidRank(), and chooses at random among equal ones.
std::shared_ptr<AIChoice> WendrikAidAbility::Evaluate(const KavonAIChoiceContext& context) {
  const auto choice = Make<AIChoiceSelectionWithTargets>(this, context, -1);
  Pieces pieces = AsEntities(choice->GetTargetInfo()->validTargets, match);
  // Shuffling comes before the ranking, because the order in which the pieces are offered decides
  // between equal ranks.
  foundation::Shuffle(pieces);
  for (const Entity* piece : pieces) choice->UpdateChoice(judgementOf(context).AidRank(*piece), piece->entityID);
  return choice;
}

}  // namespace game
