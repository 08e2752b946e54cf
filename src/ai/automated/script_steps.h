#pragma once

#include <string_view>

#include "ai/ai.h"
#include "game/entities/player_setup_action.h"
#include "game/factions/seat_action.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/rules/kavon_game_log.h"

// Steps that the scripts of several automated opponents share.
//
// The match may be saved while another player is asked something, during a script's battle or after it. A resumed
// script must not fight that battle again, so a script notes each battle before it begins. A resumed script first calls
// ReactionsToBattle(), because the other players may not have reacted yet.
namespace ai {

// A setup that asks no questions, and therefore can't be interrupted halfway.
class ScriptedSetup : public PlayerSetupAction {
 public:
  explicit ScriptedSetup(VornboticPlayer& bot) : PlayerSetupAction(bot.match), bot(bot) {}

  bool RequiresPlayerInput() const final { return false; }

 private:
  Steps<ActionPtr> execute() final;
  virtual Steps<ActionPtr> placePieces() { co_return; }

  VornboticPlayer& bot;
};

// Returns the suit of the bot's order card, or Invalid if it has none.
Suits OrderSuit(const VornboticPlayer& bot);
// A line of the log about what the bot does in a clearing.
KavonGameLog LogAt(std::string_view key, const VornboticPlayer& bot, const Entity& clearing);
KavonGameLog LogRecruits(const VornboticPlayer& bot, const Entity& clearing, int warriors);

// Attacks the owner of a piece, and then lets the other players react.
Steps<ActionPtr> Attack(VornboticPlayer* bot, Entity* piece);
// Lets the other players react to the bot's battle. One reaction isn't included: the field hospital for warriors that
// were lost at the keep. It is handled separately, later in the match.
ActionPtr ReactionsToBattle(VornboticPlayer& bot);

// Moves warriors to a neighboring clearing, and pays for the outrage that this may cause.
Steps<ActionPtr> March(VornboticPlayer* bot, KavonBoardNode* from, KavonBoardNode* to, int warriors);
// Places this many warriors, or as many as the supply has. They are shown coming out of `building`, if it isn't null.
Steps<ActionPtr> Muster(VornboticPlayer* bot, KavonBoardNode* clearing, Entity* building, int warriors);
// Moves a building from the supply to the clearing, and logs it.
Steps<ActionPtr> Erect(VornboticPlayer* bot, Entity* building, KavonBoardNode* clearing);
// Updates which faction rules the clearing.
ActionPtr UpdateRuler(KavonBoardNode& clearing);

// Gives the bot one point if it plays at the hardest level (Nightmare) and nobody has won yet. Called each evening.
Steps<ActionPtr> ScoreNightmare(VornboticPlayer* bot);

}  // namespace ai
