/*
 * Connects the pump to the component and command registries. RegisterPump() calls
 * RegisterMatchMessages(), registers the pump's components, and then pairs message types with the
 * commands that handle them. Messages that only carry text for the log share one command,
 * LogFromServerCommand, which is defined here.
 */
#include <string>

#include "client/core/logging/ai_info_message.h"
#include "client/match/pump/command_tables.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/match_messages.h"
#include "client/match/pump/message_consumer.h"
#include "client/ui/entities/entity_commands.h"
#include "engine/messages/messages.h"
#include "foundation/commands/atomic_action.h"
#include "foundation/messages/match_state.h"
#include "platform/scene/components.h"
#include "runtime/log.h"

namespace client::match {
namespace {

// Writes a message of the server to the client's log.
struct LogFromServerCommand : AtomicAction {
  explicit LogFromServerCommand(const ServerLoggingMessage& sent)
      : LogFromServerCommand("From server: ", sent.message) {}
  explicit LogFromServerCommand(const AIInfoMessage& sent)
      : LogFromServerCommand("From the server's AI: ", sent.Message) {}

  // The action keeps its own copy of the text, so it doesn't need the message when it runs. Of the
  // prefix it copies only the pointer, which is enough for string literals. An empty text logs
  // nothing.
  LogFromServerCommand(const char* prefix, std::string text)
      : AtomicAction([prefix, text] {
          if (!text.empty()) LogError(prefix + text);
        }) {}
};

}  // namespace

void RegisterPump() {
  RegisterMatchMessages();
  components::Register<KavonGameMessageQueue, MatchCommandQueue, KavonMatchMessageConsumer, KavonMatchHub>();

  MessageCommands::Register<EntityAdded, MirrelEntityAddedCommand>();
  MessageCommands::Register<EntityIntroduced, MirrelEntityIntroducedCommand>();
  MessageCommands::Register<EntityMoved, MirrelEntityMovedCommand>();
  MessageCommands::Register<EntityDestroyed, MirrelEntityDestroyedCommand>();
  MessageCommands::Register<AttributeModified, MirrelAttributeModifiedCommand>();
  // Both types can share the command because it has a constructor for each.
  MessageCommands::Register<ServerLoggingMessage, LogFromServerCommand>();
  MessageCommands::Register<AIInfoMessage, LogFromServerCommand>();
}

}  // namespace client::match
