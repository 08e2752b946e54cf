#pragma once

#include <string>
#include <utility>

#include "client/match/match.h"
#include "foundation/commands/command.h"
#include "foundation/messages/client_events.h"
#include "foundation/messages/effects.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

// What whoever runs the rules may ask of the screen beside the game's own effects. This game's rules never do; a game
// service may.

namespace client::match {

struct AnimationDelayEffect : EffectMessage {
  int duration = 0;  // in seconds

  DESCRIBED(AnimationDelayEffect);
};

// What a computer player has thought, as text for a file.
struct AIDetailLoggingMessage : EffectMessage {
  std::string message;

  DESCRIBED(AIDetailLoggingMessage);
};

// Switches a part of the screen on or off: what has a SetObjectActiveRenderer with this key.
struct SetObjectActive : GameMessage {
  std::string id;
  bool active = false;

  DESCRIBED(SetObjectActive);
};

// Gives its object a name for that.
class SetObjectActiveRenderer final : public Component {
 public:
  std::string key;

  RECORD(SetObjectActiveRenderer);

 private:
  const Listed<SetObjectActiveRenderer> listed{*this};
};

// Switches what stands under that key in the HighlightRenderer.
struct ShowHighlightMessage : ClientAction {
  std::string key;
  bool show = false;

  ShowHighlightMessage() = default;
  ShowHighlightMessage(std::string key, bool show) : key(std::move(key)), show(show) {}
  DESCRIBED(ShowHighlightMessage);
};

// The service of a scene that has a camera and popups of its own. Without one, or where it answers none, the game's are
// used.
class IStageDirector {
 public:
  virtual ~IStageDirector() = default;
  virtual CommandPtr MoveCamera(const CameraTransitionEffect& effect) = 0;
  virtual CommandPtr Popup(const ShowPopup& popup) = 0;
};

// Has the prompt line be silent, or speak again.
struct SetPrompt : ClientAction {
  bool enabled = true;

  DESCRIBED(SetPrompt);
};

void RegisterStageDirections();

}  // namespace client::match
