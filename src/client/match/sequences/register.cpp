/*
 * Fills the tables that link message classes to commands, and sequence names to sequence classes.
 * The entries are the only place here where a name meets its class, so a new sequence class needs
 * a line in RegisterSequences() before its name can lead to it.
 */
#include "client/match/pump/command_tables.h"
#include "client/match/sequences/banner.h"
#include "client/match/sequences/faction_image.h"
#include "client/match/sequences/pass_to_player.h"
#include "client/match/sequences/reveals.h"
#include "client/match/sequences/scoring_sequences.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/turn_sequences.h"
#include "game/match/presentation_names.h"
#include "game/records/game_messages.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterSequences() {
  components::Register<BannerBehaviour, PromptFactionImage, TurnPace>();

  // PassToPlayerSequence searches its children for messages in this container only. PassToPlayer
  // must therefore keep arriving in it, and would no longer be found there if it came as a command
  // of its own.
  MessageCommands::Register<GameMessage, KavonGameMessageContainer>();
  MessageCommands::Register<MarkForOutrage, MarkForOutrageCommand>();
  MessageCommands::Register<RevealHand, RevealHandCommand>();

  SequenceCommands::Register<PassToPlayerSequence>(SequenceNames::PassToPlayer);
  SequenceCommands::Register<StartTurnSequence>("StartTurn");
  SequenceCommands::Register<RunParallelSequence>("RunParallel");
  SequenceCommands::Register<PlayerTurnSequence>(SequenceNames::PlayerTurn);
  SequenceCommands::Register<SetupWarriorsSequence>("SetupWarriors");
  SequenceCommands::Register<BirdsongLumberSequence>("BirdsongLumber");
  SequenceCommands::Register<EscalatedDaylightSequence>("EscalatedDaylight");
  SequenceCommands::Register<TurmoilSequence>("Turmoil");
  SequenceCommands::Register<RevoltSequence>("Revolt");
  SequenceCommands::Register<OneTimeTutorialActionSequence>("OneTimeTutorialAction");

  SequenceCommands::Register<SkerraEveningScoreSequence>("SkerraEveningScore");
  SequenceCommands::Register<EbblingScoreDividendsSequence>("EbblingScoreDividends");
  SequenceCommands::Register<MechanicalOstrelEveningScoreSequence>("MechanicalOstrelEveningScore");
  SequenceCommands::Register<MechanicalOstrelBuildSequence>("MechanicalOstrelBuild");
  // The key needn't resemble the class name, as here. A misspelt literal still compiles, so
  // compare it with the name that the sequence really carries.
  SequenceCommands::Register<ElectricSkerraRelentlessSequence>("Relentless");
  SequenceCommands::Register<ElectricSkerraWarTaxSequence>(SequenceNames::WarTax);
}

}  // namespace client::match
