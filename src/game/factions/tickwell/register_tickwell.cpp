/*
 * Registers the four classes of automated opponents with Seats, each under its class name and with
 * the single faction that it plays. Their base class VornboticPlayer has no entry of its own.
 */
#include "game/entities/seats.h"
#include "game/factions/tickwell/automated_alliance_player.h"
#include "game/factions/tickwell/electric_skerra_player.h"
#include "game/factions/tickwell/mechanical_ostrel_player.h"
#include "game/factions/tickwell/wendbot_player.h"
#include "game/match/kavon_match.h"

namespace game {

void RegisterAutomatedOpponents() {
  Seats::Add<MechanicalOstrelPlayer>("MechanicalOstrelPlayer", {Factions::MechanicalOstrel});
  Seats::Add<ElectricSkerraPlayer>("ElectricSkerraPlayer", {Factions::ElectricSkerra});
  Seats::Add<AutomatedAlliancePlayer>("AutomatedAlliancePlayer", {Factions::AutomatedAlliance});
  Seats::Add<WendbotPlayer>("WendbotPlayer", {Factions::Wendbot});
}

}  // namespace game
