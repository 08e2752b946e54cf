#pragma once

#include <string_view>

#include "ai/ai.h"
#include "game/entities/player_setup_action.h"
#include "game/factions/seat_action.h"
#include "game/factions/tickwell/vornbotic_player.h"
#include "game/rules/kavon_game_log.h"

// What the scripts of all automated opponents do alike.
//
// A match may be saved in the midst of a script's battle, or of what follows from it, since others are asked there. So
// a script strikes a battle off its list before it fights it, and a resumed one begins with ReactionsToBattle().
namespace ai {

// A set-up that asks nothing, and so is never left half done.
class ScriptedSetup : public PlayerSetupAction {
 public:
  explicit ScriptedSetup(VornboticPlayer& bot) : PlayerSetupAction(bot.match), bot(bot) {}

  bool RequiresPlayerInput() const final { return false; }

 private:
  Steps<ActionPtr> execute() final;
  virtual Steps<ActionPtr> placePieces() { co_return; }

  VornboticPlayer& bot;
};

// Invalid without an order card.
Suits OrderSuit(const VornboticPlayer& bot);
// A line of the log about what the bot does in a clearing.
KavonGameLog LogAt(std::string_view key, const VornboticPlayer& bot, const Entity& clearing);
KavonGameLog LogRecruits(const VornboticPlayer& bot, const Entity& clearing, int warriors);

// Attacks the owner of a piece, and lets the others react. The hospital at the keep waits for the end of the step.
Steps<ActionPtr> Attack(VornboticPlayer* bot, Entity* piece);
ActionPtr ReactionsToBattle(VornboticPlayer& bot);

// Moves warriors to a neighbour, and pays for the outrage that this may cause.
Steps<ActionPtr> March(VornboticPlayer* bot, KavonBoardNode* from, KavonBoardNode* to, int warriors);
// Places so many warriors, as far as the supply has them. They seem to come out of the building, if there is one.
Steps<ActionPtr> Muster(VornboticPlayer* bot, KavonBoardNode* clearing, Entity* building, int warriors);
// Places a building of the supply, and tells of it.
Steps<ActionPtr> Erect(VornboticPlayer* bot, Entity* building, KavonBoardNode* clearing);
// Notes down who rules there now.
ActionPtr UpdateRuler(KavonBoardNode& clearing);

// The point that the hardest level scores each evening.
Steps<ActionPtr> ScoreNightmare(VornboticPlayer* bot);

}  // namespace ai
