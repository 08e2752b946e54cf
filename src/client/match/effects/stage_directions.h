#pragma once

#include <string>
#include <utility>

#include "client/match/match.h"
#include "foundation/commands/command.h"
#include "foundation/messages/client_events.h"
#include "foundation/messages/effects.h"
#include "platform/ui/live.h"
#include "runtime/component.h"

// Messages by which the host of a match can control what the client shows, for example hide the prompt line. This
// game's rules never send them, but a lesson or a game service may.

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

// Activates or deactivates the object that has a SetObjectActiveRenderer with this key.
struct SetObjectActive : GameMessage {
  std::string id;
  bool active = false;

  DESCRIBED(SetObjectActive);
};

// Gives its object a key. A SetObjectActive message with this key activates or deactivates the object.
class SetObjectActiveRenderer final : public Component {
 public:
  std::string key;

  RECORD(SetObjectActiveRenderer);

 private:
  const Listed<SetObjectActiveRenderer> listed{*this};
};

// Switches the highlight with this key in the HighlightRenderer on or off.
struct ShowHighlightMessage : ClientAction {
  std::string key;
  bool show = false;

  ShowHighlightMessage() = default;
  ShowHighlightMessage(std::string key, bool show) : key(std::move(key)), show(show) {}
  DESCRIBED(ShowHighlightMessage);
};

// The service of a scene that has a camera and popups of its own. If there is none, or if it returns nullptr, the
// game's camera and popups are used.
class IStageDirector {
 public:
  virtual ~IStageDirector() = default;
  virtual CommandPtr MoveCamera(const CameraTransitionEffect& effect) = 0;
  virtual CommandPtr Popup(const ShowPopup& popup) = 0;
};

// Hides the prompt line, or shows it again.
struct SetPrompt : ClientAction {
  bool enabled = true;

  DESCRIBED(SetPrompt);
};

void RegisterStageDirections();

}  // namespace client::match
