/*
 * Registers the log's components and pairs the message that carries a log entry with its command.
 */
#include "client/match/log/deed_teller.h"
#include "client/match/log/kavon_action_log.h"
#include "client/match/pump/command_tables.h"
#include "platform/scene/components.h"

namespace client::match {

void RegisterActionLog() {
  components::Register<ActionLogEntry, DeedTeller, DragOrScrollRelay, FreeBelowLog, KavonActionLog, KavonActionLogEntry,
                       MatchPlaymatProvider>();
  // The command takes its entry from the message when constructed, and passes it to AddLogs() when
  // executed.
  MessageCommands::Register<GameLogEffect, GameLogEffectCommand>();
}

}  // namespace client::match
