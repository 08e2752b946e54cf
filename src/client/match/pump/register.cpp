#include "client/match/pump/register.h"

#include <string>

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

struct ServerLoggingMessageCommand : AtomicAction {
  explicit ServerLoggingMessageCommand(const ServerLoggingMessage& sent)
      : AtomicAction([text = sent.message] {
          if (!text.empty()) LogError("From server: " + text);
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
  MessageCommands::Register<ServerLoggingMessage, ServerLoggingMessageCommand>();
}

}  // namespace client::match
