/*
 * Provides the cult's part of the interface: a label with the acolyte rule, a button for revealed
 * cards, and the question about the outcast. The label is filled once at the start from the rules
 * of the running match, while the button follows the player's data and is updated whenever that
 * changes. Both components and the command take effect only after RegisterVessaViews has run.
 */
#include "client/match/factions/vessa/vessa_views.h"

#include <memory>
#include <string>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/data/attribute_data.h"
#include "client/match/host/local_host.h"
#include "client/match/selection/prompt_commands.h"
#include "client/match/sequences/reveals.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/factions/vessa/vessa_cult_player.h"
#include "game/match/kavon_match.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

class VessasSelectOutcastCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  void enterNode() override {
    // The options are offered before the prompt is opened. The description can only be added
    // afterwards, because it goes into the data of the prompt that ask() returns.
    offerButtons("OutcastOption");
    ask<VessasSelectOutcastPrompt>(KavonModalScope::PlaymatSelections, {"OutcastSelection"})
        .PromptData->Add<BasicDescription>(L::LT("prompts.outcast.description"));
  }
};

}  // namespace

// Shows by which rule the cult gains acolytes in this match. No message contains this setting, so it is read from the
// match that `host` runs. That match may be some moves ahead of what the screen shows, but the setting never changes.
void AcolyteRuleRenderer::onStart() {
  // Without a match object or a cult player, the label falls back to the revenge text. The chosen
  // key is only a stem: ".title" and ".description" are appended to it, so both texts must exist
  // for either rule.
  const auto* host = Finder::TryFind<KavonVarneMatch>();
  const auto* cult = host ? host->Rules().GetPlayerOfType<VessaCultPlayer>() : nullptr;
  const std::string rule =
      cult && cult->ConquestRuleEnabled() ? "playerinfo.vessacult.conquest" : "playerinfo.vessacult.revenge";
  OrThrow(Object().Find<Label>()).SetText("<b>" + L::LT(rule + ".title") + "</b> " + L::LT(rule + ".description"));
}

// A missing attribute counts as an empty list, so the button is hidden then, as it is without
// data.
void RevealedHandButton::DirtyUpdate() {
  button->SetActive(Data() && !OrEmpty(Data()->GetAttributeValue(KavonAttributes::RevealedHand)).empty());
}

void RevealedHandButton::Event_OnReveal() {
  if (!Data()) return;
  // This must come before the assignment below, which drops this component's reference to the
  // earlier command, so that it could no longer be closed from here.
  if (ShowPrompt) ShowPrompt->Close();
  ShowPrompt = std::make_shared<RevealHandWithAttributeCommand>(
      Data()->ID(), KavonAttributes::RevealedHand, "prompts.revealed.title", std::vector<std::string>{"RevealHand"});
  Execute(ShowPrompt);
}

DESCRIBE_RECORD(AcolyteRuleRenderer, void)
DESCRIBE_RECORD(RevealedHandButton, void, MEMBER(button, "button"), OPERATION(Event_OnReveal, "Event_OnReveal"))

void RegisterVessaViews() {
  components::Register<AcolyteRuleRenderer, RevealedHandButton>();
  SelectionCommands::Register<VessasSelectOutcastCommand>("ChooseOutcast");
}

}  // namespace client::match
