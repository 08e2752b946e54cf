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

// The shop shows what lies beside the board for all players: the supply of items, the dominance cards that can be
// claimed, and the discards.

namespace client::match {

// Shows the discard pile, the newest card first, and ends when the player has put it away.
Steps<Wait> RunViewDiscardFlow();

// Controls the shop. While a question asks for a dominance card, those in the shop glow and can be tapped.
class ShopPromptBehaviour final : public PromptBehaviour<ShopPrompt> {
 public:
  // A button that covers everything around the panel. It closes the shop, unless a question has opened it.
  Ref<Button> besidePanel;
  // Shows the dominance cards that can be claimed, and how. Hidden in a match without dominance cards.
  Ref<SceneObject> dominance;

  // Shows the discards, unless they are already shown.
  void Event_OnViewDiscard();

  RECORD(ShopPromptBehaviour);

 private:
  void initialize() override;

  RoutineHandle viewingDiscard;
};

class ShopButton final : public Component {
 public:
  // Does nothing while the shop is open.
  void Event_Show();

  // The command that shows the shop. It stays here after it has ended.
  CommandPtr OpenShop;

  RECORD(ShopButton);
};

// In a cooperative match, shows the rules for such matches. Creates `coopTemplate`, which contains them, as a child of
// this component's object.
class CoopRulesRenderer final : public Component {
 public:
  TemplatePtr coopTemplate;

  RECORD(CoopRulesRenderer);

 private:
  void onStart() override;
};

// In a challenge, shows the goal and the special rules on a new child of its object.
class ChallengeRulesRenderer final : public Component {
 public:
  TemplatePtr rulesTemplate;

  RECORD(ChallengeRulesRenderer);

 private:
  void onStart() override;
};

// A button on the HUD that shows the goal and rules of a challenge, as a tooltip and in a message. Its object is hidden
// in any other match.
class ChallengeButton final : public Component, public IKavonTooltipSource {
 public:
  std::string GetLocalizedTooltip() override;
  // Shows the goal and the rules in a message. Does nothing while that message is already open.
  void Event_Show();

  RECORD(ChallengeButton);

 private:
  void onStart() override;

  Subscription arriving;
  RoutineHandle showing;
};

}  // namespace client::match
