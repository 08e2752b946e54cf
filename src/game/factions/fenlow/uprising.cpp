/*
 * Spends supporters on a clearing, either for a sympathy token or for a revolt, and takes both
 * back on undo. Each action first reads what it will use, then discards the supporters inside an
 * animation sequence, moves the pieces, and fires an event before the sequence stops. An action
 * and its undo function share nothing but the attributes on the undo node, so what the one notes
 * and what the other reads must stay in step. A revolt may go without an undo entry; its steps
 * then get a null node.
 */
#include "game/factions/fenlow/uprising.h"

#include <algorithm>
#include <string>

#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/actions/sequence.h"
#include "engine/tc_attributes.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/board/kavon_board.h"
#include "game/cards/draw.h"
#include "game/factions/fenlow/fenlow_alliance_player.h"
#include "game/factions/fenlow/fenlow_pieces.h"
#include "game/factions/wendrik/item_damage.h"
#include "game/rules/gain_vp.h"
#include "game/rules/kavon_game_log.h"
#include "game/rules/presentation.h"
#include "game/rules/undo_actions.h"

namespace game {
namespace {

using namespace fenlow;

// Compared with the enemy pieces of all factions together that one revolt removes. Reaching the
// number is enough.
constexpr int piecesForAchievement = 5;

// A sequence in which the supporters fly to the clearing that they are spent on.
SequenceHelper spendingSequence(std::string name, const Pieces& supporters, KavonBoardNode& clearing) {
  // Both maps are keyed by the card's ID, and every supporter gets an entry in each: where it
  // flies and which effect it shows. Without supporters the maps stay empty, and the sequence
  // merely groups the steps.
  OrderedMap<EntityID, EntityID> destinations;
  OrderedMap<EntityID, std::string> effects;
  for (const Entity* card : supporters) {
    destinations[card->entityID] = clearing.entityID;
    effects[card->entityID] = "SpendSupporters";
  }
  SequenceHelper sequence(std::move(name), clearing.match);
  sequence.Has(KavonAttributes::AnimationDestinationOverrides, std::move(destinations));
  sequence.Has(KavonAttributes::VfxSequenceNameOverrides, std::move(effects));
  return sequence;
}

// Returns whether the owner of the piece has a decision to make when a revolt hits it.
bool bringsChoice(const Entity* piece) {
  return PieceType(*piece) == PieceTypes::Pawn || BuildingType(*piece) == BuildingTypes::Garden ||
         TokenType(*piece) == TokenTypes::TradePost;
}

}  // namespace

// ---- Sympathy

Steps<ActionPtr> SpreadSympathy::execute() {
  context->target = clearing;  // listeners to the event "PostSpreadSympathy" get the clearing as their target
  KavonPlayerEntity& player = alliance.self();
  if (player.tokensArea->Children().empty()) co_return;

  // Cost and points must be read before the token leaves its slot on the track.
  Entity& token = *player.tokensArea->Children().front();
  // Takes cards from the front of the matching supporters, up to the cost. With four that match
  // and a cost of 2, the first two are spent and the others stay.
  const Pieces spent = FirstOf(alliance.SupportersFor(Suit(clearing)), alliance.CostOfSpreadingSympathy(clearing));
  const int points = gainVP ? PointsToScore(player, alliance.GetVPForSpreadingSympathy(clearing)) : 0;

  const auto [undo, add] = match.CreateNewUndoEntry(player);
  co_yield add;
  co_yield undo.ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::FenlowSpreadSympathy);

  const SequenceHelper sequence = spendingSequence("SpreadSympathy", spent, clearing);
  co_yield sequence.Start();
  co_yield MoveCameraTo(clearing, {.suppressForPlayer = &player});
  for (Entity* card : spent) co_yield Make<Discard>(*card);
  co_yield Make<Move>(token, clearing, match);
  if (points != 0) {
    // The report is switched off because log() puts the points into the same line as the sympathy.
    co_yield GainVP(player, points, "sympathy", {.reportLog = false, .undoNode = &undo, .boardSource = &token});
  }
  co_yield FireEvent("PostSpreadSympathy", match);
  co_yield sequence.Stop();

  // FenlowUndoSpreadSympathy looks for the clearing and the cards under exactly these two keys.
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenEntity, clearing.entityID);
  co_yield undo.ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(spent));
  if (logAction) co_yield log(static_cast<int>(spent.size()), points, undo);
}

// Picks the text by the cards spent and the points scored. One supporter and no points give
// "Log.Sympathy.one.NoPoints"; three supporters and 2 points give "Log.Sympathy" with the amounts
// 3 and 2. The automated player's line mentions no supporters and is added without the undo node.
ActionPtr SpreadSympathy::log(int spent, int points, UndoNode& undo) const {
  const KavonPlayerEntity& player = alliance.self();
  const std::string ending = points == 0 ? ".NoPoints" : "";
  if (player.faction == Factions::AutomatedAlliance) {
    KavonGameLog line("Log.automated.Sympathy" + ending);
    return AddGameLog(line.WithSuit(clearing).WithAmt(points).WithZoom(clearing), match);
  }
  KavonGameLog line((spent < 2 ? "Log.Sympathy.one" : "Log.Sympathy") + ending);
  line.WithFaction(player).WithSuit(clearing);
  if (spent >= 2) line.WithAmt(spent);
  return AddGameLog(line.WithAmt2(points).WithZoom(clearing), match, &undo);
}

// Reverses the moves of SpreadSympathy from the noted IDs: the token returns to the tokens area,
// then each spent card goes from the discards back to the supporters. If the clearing holds no
// sympathy, only the cards return.
Steps<ActionPtr> FenlowUndoSpreadSympathy(UndoNode* node) {
  FenlowAlliancePlayer& player = InsurgentsOf(*node);
  KavonMatch& match = player.match;
  Entity& clearing = *Noted(*node, KavonAttributes::ChosenEntity);

  if (Entity* token = SympathyIn(clearing)) co_yield Make<Move>(*token, *player.tokensArea, match);
  for (Entity* card : Noted(*node, KavonAttributes::ChosenTargets)) {
    co_yield Each(TakeBackDiscard(card, player.supporters));
  }
}

// ---- Revolt

// Everything that a revolt will use and change. It is determined before anything happens, because the removals may have
// consequences for the supporters and supplies.
struct Revolt::Plan {
  // Null if the player has no such base left to place; execute() then ends before its first step.
  Entity* base = nullptr;
  Pieces supporters;
  // Removed in rise(), counted in tell() and put back by FenlowUndoRevolt.
  Pieces enemies;
  // If there are any, the revolt gets no undo entry.
  Pieces withChoice;
  Pieces warriors;  // to place in the clearing; fewer than due if the supply runs out
  // Null if no warrior is placed, or if the supply holds none beyond those that are.
  Entity* officer = nullptr;
};

Revolt::Plan Revolt::makePlan() const {
  Plan plan;
  plan.base = player.GetBuildingForBoardNode(BuildingTypes::Base, clearing);
  plan.supporters = FirstOf(alliance.SupportersFor(Suit(clearing)), FenlowAlliancePlayer::RevoltCost);
  for (Entity* piece : clearing.Children()) {
    const PieceTypes type = PieceType(*piece);
    const bool isRemovable = type == PieceTypes::Warrior || type == PieceTypes::Building || type == PieceTypes::Token;
    // Pieces that belong to no faction stay where they are, as do the player's own.
    if (isRemovable && Faction(*piece) != Factions::Invalid && Faction(*piece) != player.faction) {
      plan.enemies.push_back(piece);
    }
    // Tested outside the condition above, because a pawn isn't of a removable type and must still
    // be found.
    if (bringsChoice(piece)) plan.withChoice.push_back(piece);
  }
  // For the automated player, warriors and officer stay empty, so rise() skips both moves and
  // tell() reports the base alone.
  if (player.faction != Factions::FenlowAlliance) return plan;

  int due = 0;
  // The clearing of the revolt itself counts as well if its sympathy is among these tokens.
  for (const Entity* token : player.GetActiveTokens(TokenTypes::Sympathy)) {
    if (Suit(*token->Parent()) == Suit(clearing)) ++due;
  }
  const Pieces& supply = player.warriorArea->Children();
  plan.warriors = FirstOf(supply, due);
  // The officer is the next warrior in the supply after the placed ones. With due = 3 and ten in
  // the supply, 0 to 2 go to the clearing and supply[3] becomes the officer. With only three in
  // the supply, nobody is left for it, and the comparison keeps the index in range.
  if (!plan.warriors.empty() && due < std::ssize(supply)) plan.officer = supply[due];
  return plan;
}

Steps<ActionPtr> Revolt::execute() {
  context->target = clearing;  // for listeners to the events that a revolt fires
  // Lives in the frame of this coroutine, which persists while it is suspended, so the helpers can
  // work with a pointer to it.
  const Plan plan = makePlan();
  if (!plan.base) co_return;

  UndoNode* undo = nullptr;
  // Only a person's revolt that hits no piece with a choice can be undone. In other cases undo
  // stays null and is passed on like that.
  if (!player.IsAI() && plan.withChoice.empty()) {
    const auto [node, add] = match.CreateNewUndoEntry(player);
    undo = &node;
    co_yield add;
    co_yield Each(noteDown(&plan, undo));
  } else {
    co_yield ClearUndoStack(match);  // this revolt can't be undone, so earlier steps can't be either
  }
  co_yield Each(rise(&plan, undo));
  co_yield Each(tell(&plan, undo));

  // Uses the list made before the removals, because some of these pieces may no longer be in the
  // clearing.
  co_yield Each(ThreeHitsForWendriks(plan.withChoice, &player, /*isRevolt=*/true));
}

// Has to run before rise(): the field hospital locations are copied as they are before the
// removals, so that FenlowUndoRevolt can write them back.
Steps<ActionPtr> Revolt::noteDown(const Plan* plan, UndoNode* undo) {
  co_yield undo->ChangeAttribute(TCAttributes::ActionUndoID, ActionUndoIDs::FenlowRevoltUndo);
  co_yield undo->ChangeAttribute(KavonAttributes::ChosenEntity, clearing.entityID);
  // Records how many warriors are really placed, because warriors that were there before must stay when this is undone.
  co_yield undo->ChangeAttribute(KavonAttributes::OverrideRollAmount, static_cast<int>(plan->warriors.size()));
  co_yield undo->ChangeAttribute(KavonAttributes::ChosenTargets, IDsOf(plan->enemies));
  co_yield undo->ChangeAttribute(KavonAttributes::PossibleAvailableSelections, IDsOf(plan->supporters));
  if (const KavonPlayerEntity* ostrel = match.GetPlayerForFaction(Factions::OstrelBryx)) {
    co_yield undo->ChangeAttribute(KavonAttributes::FieldHospitalLocations,
                                   ostrel->GetAttributeValue(KavonAttributes::FieldHospitalLocations, {}));
  }
  if (plan->officer) co_yield undo->ChangeAttribute(KavonAttributes::ChosenCardForExhausting, plan->officer->entityID);
}

Steps<ActionPtr> Revolt::rise(const Plan* plan, UndoNode* undo) {
  // Read before the base leaves its slot, since that can raise the number; the effect below plays
  // only if it did.
  const int drawsBefore = player.AdditionalDraws();
  co_yield AddGameLog(KavonGameLog("Log.Revolt.Intro").WithFaction(player).WithSuit(clearing).WithZoom(clearing), match,
                      undo);
  const SequenceHelper sequence = spendingSequence("Revolt", plan->supporters, clearing);
  co_yield sequence.Start();
  co_yield MoveCameraTo(clearing, {.suppressForPlayer = &player});
  for (Entity* card : plan->supporters) co_yield Make<Discard>(*card);
  co_yield PlayFXAt("RevoltClearing", clearing);
  co_yield WithContext(
      player.RemoveThesePieces(plan->enemies, player, /*combatRemove=*/false, /*makeHostile=*/true, undo), player);

  co_yield Make<Move>(*plan->base, clearing, match);
  if (player.AdditionalDraws() > drawsBefore) co_yield PlayFXAt(FX::IncreaseCardDraw, player);
  if (!plan->warriors.empty()) {
    co_yield MoveAll(plan->warriors, clearing);
    co_yield PlayFXAt(FXNames::DecreaseWarrior, player);
  }
  if (plan->officer) {
    co_yield Make<Move>(*plan->officer, *InsurgentsOf(player).officerPile, match);
    co_yield PlayFXAt(FX::IncreaseOfficer, player);
  }
  // Comes after all moves, because both the removals and the arrivals can change who rules the
  // clearing.
  co_yield Make<AssignNodeRulingFactions>(std::vector{&clearing}, match);
  co_yield FireEvent("PostRevolt", match);
  co_yield sequence.Stop();
}

// Writes one line for each faction that has lost pieces, then one for the base. If two factions
// lose 2 and 3 pieces, that makes two lines, and the total of 5 earns the achievement. Must follow
// rise(), because the last base is recognized by the empty buildings area.
Steps<ActionPtr> Revolt::tell(const Plan* plan, UndoNode* undo) {
  OrderedMap<Factions, Pieces> losses;
  for (Entity* piece : plan->enemies) losses[Faction(*piece)].push_back(piece);
  for (const auto& [faction, pieces] : losses) {
    KavonGameLog line("Log.Revolt.destruction");
    line.WithFaction(faction, match).WithObject("[pieces]", LogBuilder::GetPieces(pieces));
    co_yield AddGameLog(std::move(line), match, undo);
  }
  const int rallied = static_cast<int>(plan->warriors.size());
  KavonGameLog founding(rallied > 0 ? "Log.Revolt.additions" : "log.revolt.base");
  co_yield AddGameLog(founding.WithFaction(player).WithAmt(rallied), match, undo);

  std::vector<std::string> achievements;
  if (std::ssize(plan->enemies) >= piecesForAchievement) achievements.emplace_back("big_base_destruction");
  if (player.buildingsArea->Children().empty()) {
    co_yield FireEvent("AllBasesPlaced", match);
    achievements.emplace_back("all_bases");
  }
  if (!achievements.empty()) co_yield GeneralAchievementEvent(player.accountID, std::move(achievements), match);
}

Steps<ActionPtr> FenlowUndoRevolt(UndoNode* node) {
  FenlowAlliancePlayer& player = InsurgentsOf(*node);
  KavonMatch& match = player.match;
  auto* clearing = dynamic_cast<KavonBoardNode*>(Noted(*node, KavonAttributes::ChosenEntity));
  if (!clearing) co_return;

  // Takes back the warriors and the base that the revolt placed. All warriors in the clearing are the player's, because
  // the enemy pieces that the revolt removed return only after this loop.
  const int drawsBefore = player.AdditionalDraws();
  int warriors = node->GetAttributeValue(KavonAttributes::OverrideRollAmount, 0);
  // Loops over a copy, because each move takes a piece out of the clearing's own list.
  for (Entity* piece : Pieces(clearing->Children())) {
    // The type is tested first, so that only warriors count down. With 3 noted and four in the
    // clearing, three go back and one stays.
    if (PieceType(*piece) == PieceTypes::Warrior && warriors-- > 0) {
      co_yield Make<Move>(*piece, *player.warriorArea, match);
    } else if (BuildingType(*piece) == BuildingTypes::Base) {
      co_yield Make<Move>(*piece, *player.buildingsArea, match);
      if (player.AdditionalDraws() < drawsBefore) co_yield PlayFXAt(FXNames::DecreaseCardDraw, player);
    }
  }
  co_yield MoveAll(Noted(*node, KavonAttributes::ChosenTargets), *clearing);
  for (Entity* card : Noted(*node, KavonAttributes::PossibleAvailableSelections)) {
    co_yield Each(TakeBackDiscard(card, player.supporters));
  }
  // Noted only if the revolt made an officer; otherwise nobody is moved.
  if (Entity* officer = Noted(*node, KavonAttributes::ChosenCardForExhausting)) {
    co_yield Make<Move>(*officer, *player.warriorArea, match);
    co_yield PlayFXAt(FX::DecreaseOfficer, player);
  }
  if (KavonPlayerEntity* ostrel = match.GetPlayerForFaction(Factions::OstrelBryx)) {
    co_yield ChangeAttribute(*ostrel, KavonAttributes::FieldHospitalLocations,
                             node->GetAttributeValue(KavonAttributes::FieldHospitalLocations, {}));
  }
}

}  // namespace game
