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

// Messages that only the rules engine sends.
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

// Another player takes the device.
struct PassToPlayer : GameMessage {
  AccountID accountID;
  std::string username;

  DESCRIBED(PassToPlayer);
};

// Has the clients write a line to their logs.
struct ServerLoggingMessage : EffectMessage {
  std::string message;

  DESCRIBED(ServerLoggingMessage);
};

}  // namespace engine
