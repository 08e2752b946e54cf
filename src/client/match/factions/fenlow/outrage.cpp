#include "client/match/factions/fenlow/outrage.h"

#include <memory>
#include <string>
#include <vector>

#include "client/match/moves/battle_form.h"
#include "client/match/selection/prompt_commands.h"
#include "client/match/sequences/reveals.h"
#include "client/match/sequences/watching.h"
#include "client/shell/prompts/prompter.h"
#include "game/attributes.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"

namespace client::match {
namespace {

class AllianceOutrageSelectionCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  bool autoAdvance() override { return takeOnlyChoice(); }

  void enterNode() override {
    offerEntities();
    ask(InBattleScene() ? KavonModalScope::CombatSelections : KavonModalScope::PlaymatSelections,
        {"OutrageSelection", "Hideable"});
  }
};

bool insurgentsHoldTheDevice() {
  const EntityComponent* local = MatchEntities().GetActiveLocalPlayer();
  return local && local->GetAttributeValue(KavonAttributes::Faction) == Factions::FenlowAlliance && !IsComputer(*local);
}

}  // namespace

// The player's data stores whether the insurgents have looked at the hand. This component can't store it, because it is
// created again whenever the device is handed to another player.
void OutrageCauseRenderer::DirtyUpdate() {
  icon->SetActive(Data() && Data()->GetOne<OutrageCauseData>().CausedOutrage() &&
                  Data()->GetAttributeValue(KavonAttributes::OutrageHand) && insurgentsHoldTheDevice());
}

void OutrageCauseRenderer::ShowOutragePrompt() {
  if (Data() && (!ShowPrompt || ShowPrompt->Completed())) Start(showHand());
}

Steps<Wait> OutrageCauseRenderer::showHand() {
  const auto outrage = Shared(Data()->GetOne<OutrageCauseData>());
  ShowPrompt = std::make_shared<RevealHandWithAttributeCommand>(
      Data()->ID(), KavonAttributes::OutrageHand, outrage->Prompt, std::vector<std::string>{"RevealHand"});
  co_yield ShowPrompt;
  if (DialogIsOpen()) co_return;  // the dialog for passing on the device has closed the prompt, not the player
  outrage->SetCausedOutrage(false);
  DirtyUpdate();
}

DESCRIBE_RECORD(OutrageCauseRenderer, void, MEMBER(icon, "icon"), OPERATION(ShowOutragePrompt, "ShowOutragePrompt"))

void RegisterOutrage() {
  components::Register<OutrageCauseRenderer>();
  SelectionCommands::Register<AllianceOutrageSelectionCommand>("OutrageSelection");
}

}  // namespace client::match
