#pragma once

#include <string>

#include "client/match/match.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/tooltips/tooltip_source.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "foundation/commands/command.h"
#include "platform/scene/template.h"
#include "runtime/event.h"

namespace platform {
class Button;
}

// What lies beside the board for everybody: the supply of items, the open dominance cards and the discards.

namespace client::match {

// Shows the discard pile, the newest card first, and ends when the player has put it away.
Steps<Wait> RunViewDiscardFlow();

// While a question asks for a dominance card, those in it glow and take taps.
class ShopPromptBehaviour final : public PromptBehaviour<ShopPrompt> {
 public:
  // All around the panel: closes it, too, while nothing is asked.
  Ref<Button> besidePanel;
  // Open dominance cards and how to claim one; hidden in a match without any.
  Ref<SceneObject> dominance;

  // Does nothing while the discards are shown.
  void Event_OnViewDiscard();

  RECORD(ShopPromptBehaviour);

 private:
  void initialize() override;

  RoutineHandle viewingDiscard;
};

class ShopButton final : public Component {
 public:
  // Does nothing until the last one has closed.
  void Event_Show();

  // What shows the shop, or last did.
  CommandPtr OpenShop;

  RECORD(ShopButton);
};

// Adds the rules of playing as a team below its object, in a match that is played so.
class CoopRulesRenderer final : public Component {
 public:
  TemplatePtr coopTemplate;

  RECORD(CoopRulesRenderer);

 private:
  void onStart() override;
};

// The same for what a challenge asks and changes.
class ChallengeRulesRenderer final : public Component {
 public:
  TemplatePtr rulesTemplate;

  RECORD(ChallengeRulesRenderer);

 private:
  void onStart() override;
};

// On the HUD: tells a challenge's goal and rules as its tooltip, and in a message. Its object hides in any other match.
class ChallengeButton final : public Component, public IKavonTooltipSource {
 public:
  std::string GetLocalizedTooltip() override;
  // Does nothing until the last message has closed.
  void Event_Show();

  RECORD(ChallengeButton);

 private:
  void onStart() override;

  Subscription arriving;
  RoutineHandle showing;
};

}  // namespace client::match
