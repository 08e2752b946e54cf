/*
 * Sets up the factions one after another, in a way that can be resumed. The playmat's turn
 * location says what is done: dealing and each faction's set-up are skipped once it has reached
 * their number. Meanwhile CurrentTurnPlayer names whoever is setting up, so FirstPlayer keeps the
 * account that begins the game, until it is put back at the end. ResetTurnTimer() also serves the
 * change of turns in MatchAction.
 */
#include "game/turn/setup_players.h"

#include <algorithm>

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/entity_actions.h"
#include "engine/actions/events.h"
#include "engine/match/game_options.h"
#include "foundation/attributes/core_attributes.h"
#include "game/attributes.h"
#include "game/board/assign_node_ruling_factions.h"
#include "game/cards/draw.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/entities/player_setup_action.h"
#include "game/setup/faction_utils.h"
#include "game/setup/match_init_data.h"
#include "game/turn/checkpoints.h"

namespace game {
namespace {

using PlayerSetupActionUtils::SetTurnOnPlaymat;

constexpr int startingHand = 3;

// Follows the fixed faction order, not the seating, and leaves out factions that nobody plays.
std::vector<KavonPlayerEntity*> inSetupOrder(const KavonMatch& match) {
  std::vector<KavonPlayerEntity*> players;
  for (Factions faction : KavonMatch::FactionSetupOrder) {
    if (KavonPlayerEntity* player = match.GetPlayerForFaction(faction)) players.push_back(player);
  }
  return players;
}

// At its harder levels, the automated decree faction gets the bird ambush card before anybody can draw it.
Steps<ActionPtr> reserveBirdAmbush(KavonMatch* match) {
  const KavonPlayerEntity* bot = match->GetPlayerForFaction(Factions::ElectricSkerra);
  // Stays null without a bot too, so the one check below covers both cases.
  const Entity* personality = bot ? bot->GetChild(EntityNames::TickwellPersonality) : nullptr;
  const auto isHard = [](const Entity* card) {
    const auto difficulty = card->GetAttributeValue(KavonAttributes::VornbotDifficulty);
    return difficulty == VornbotDifficulty::Challenging || difficulty == VornbotDifficulty::Nightmare;
  };
  if (!personality || std::ranges::none_of(personality->Children(), isHard)) co_return;
  const std::vector<Entity*>& deck = match->playmat->deck->Children();
  const auto ambush = std::ranges::find(deck, archetypes::AmbushBird, [](Entity* card) { return ArchID(*card); });
  if (ambush != deck.end()) co_yield Make<Move>(**ambush, *bot->GetChild(EntityNames::BirdDecree), *match);
}

bool drawsStartingHand(const KavonPlayerEntity& player) {
  return !FactionUtils::IsTickwellFaction(player.faction) && player.NotDisabled("InitialDraw") &&
         !player.tpMatchInitData->skipDraw;
}

}  // namespace

Steps<ActionPtr> SetupPlayers::execute() {
  KavonPlaymat& playmat = *match.playmat;
  co_yield ChangeAttribute(playmat, KavonAttributes::Phase, Phases::Setup);
  // In a resumed set-up, this is the player whose faction was being set up, because setUpFaction()
  // stores it.
  co_yield match.PassToPlayerAction(
      *match.GetPlayerEntity(playmat.GetAttributeValue(KavonAttributes::CurrentTurnPlayer)));

  const std::vector<KavonPlayerEntity*> players = inSetupOrder(match);
  if (checkpoint() == SetupCheckpoints::NotStarted) {
    co_yield Each(dealHands());
    // Must come before the save below. Otherwise a resumed match would deal the hands a second
    // time.
    co_yield SetTurnOnPlaymat(match, SetupCheckpoints::HandsDealt);
    // Records who has the first turn, because from now on the active player is the one who is setting up.
    co_yield ChangeAttribute(playmat, KavonAttributes::FirstPlayer, match.activeAccountID);
    saveForAll(players.front()->accountID);
  }

  for (KavonPlayerEntity* player : players) {
    // A faction with the number 50, for example, is set up while the location is 1, and skipped
    // once it is 50 or more. So the numbers must rise along the set-up order, or a later faction
    // with a lower number would be left out.
    if (checkpoint() >= KavonMatch::NextSetupPlayerTurnNumForFaction(player->faction)) continue;
    co_yield Each(setUpFaction(player));
  }

  co_yield SetTurnOnPlaymat(match, SetupCheckpoints::Complete);
  const AccountID noted = playmat.GetAttributeValue(KavonAttributes::FirstPlayer);
  const AccountID first = noted ? noted : match.activeAccountID;
  // Must be restored before the save. With the location at Complete, a resumed match skips the
  // set-up, and would begin with the last faction that was set up.
  co_yield ChangeAttribute(playmat, KavonAttributes::CurrentTurnPlayer, first);
  match.activeAccountID = first;
  co_yield FireEvent("SetupComplete", match);
  saveForAll(first);
}

Steps<ActionPtr> SetupPlayers::dealHands() {
  co_yield Each(reserveBirdAmbush(&match));
  // Each player draws the whole hand before the next one draws, so the order of the players
  // decides who gets which cards.
  for (KavonPlayerEntity* player : match.players) {
    if (!drawsStartingHand(*player)) continue;
    for (int drawn = 0; drawn < startingHand; ++drawn) co_yield Make<Draw>(*player);
  }
}

Steps<ActionPtr> SetupPlayers::setUpFaction(KavonPlayerEntity* player) {
  const std::shared_ptr<PlayerSetupAction> setup = player->GetSetupActions();
  if (setup->RequiresPlayerInput()) co_yield match.PassToPlayerAction(*player);
  // Set even if the faction needs no input and the match wasn't passed to its player.
  co_yield ChangeAttribute(*match.playmat, KavonAttributes::CurrentTurnPlayer, player->accountID);
  co_yield setup;
  co_yield ClearUndoStack(match);
  // Set-up can place pieces, so the rulers are worked out again before the next faction begins.
  co_yield Make<AssignNodeRulingFactions>(match);
  co_yield ResetTurnTimer(*player);
}

// Read anew at each call, because the location changes while execute() waits for its steps.
std::optional<int> SetupPlayers::checkpoint() const {
  return match.playmat->GetAttributeValue(KavonAttributes::PlayerTurnLocation);
}

// Saves the match, and records that all players except SaveData::viewer have seen the current state.
void SetupPlayers::saveForAll(const AccountID& nextPlayer) {
  if (!match.saveData) return;
  const auto state = match.WholeState()->GetState();
  match.SavePlayerTurn({.nextPlayer = nextPlayer,
                        .gameState = state,
                        .startOfTurn = true,
                        .clearDisplayActions = true,
                        .clearAllPlayersDisplayActionsOnReset = true});
}

ActionPtr ResetTurnTimer(KavonPlayerEntity& player) {
  const auto steps = [&player]() -> Steps<ActionPtr> {
    // Loops over a copy, because the coroutine is suspended at each change. The flag is cleared
    // for every seat that has it, but only `player` gets a new timer.
    for (KavonPlayerEntity* seat : std::vector(player.match.players)) {
      if (seat->GetAttributeValue(CoreAttributes::AITakesPlayerTurn, false)) {
        co_yield ChangeAttribute(*seat, CoreAttributes::AITakesPlayerTurn, false);
      }
    }
    co_yield ChangeAttribute(player, CoreAttributes::PlayerTurnTimer,
                             TurnTimerSeconds(player.match.matchInitData->options));
  };
  return AsAction(steps, player.match);
}

}  // namespace game
