#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/engine.h"
#include "foundation/messages/client_events.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/message.h"

namespace foundation {
class ReadOnlyAttributes;
}

// Messages from the rules to the clients.
namespace engine {

struct PostMulligan : GameMessage {
  DESCRIBED(PostMulligan);
};

struct ShowCutScene : ClientAction {
  // Without a key, the cut scene goes away.
  std::optional<std::string> cutSceneKey;

  DESCRIBED(ShowCutScene);
};

struct TutorialEvent : ClientAction {
  std::vector<std::shared_ptr<ReadOnlyAttributes>> tutorialActions;  // one for each step

  DESCRIBED(TutorialEvent);
};

// The device is passed to another player.
struct PassToPlayer : GameMessage {
  AccountID accountID;
  std::string username;

  DESCRIBED(PassToPlayer);
};

// Makes the clients write a line to their logs.
struct ServerLoggingMessage : EffectMessage {
  std::string message;

  DESCRIBED(ServerLoggingMessage);
};

}  // namespace engine
