/*
 * Puts the decisions of a battle to the player and sends back the answers. In the selections of
 * cards and losses, a command first offers the entities to choose from and then asks, with a modal
 * scope and the tags of a prompt template. The question about the warden is a yes or no: the
 * command and the prompt's behaviour share one prompt object, the behaviour writes the answer into
 * it, and the waiting command reads it and passes on 1 or 0. The registration at the end ties each
 * command to the name of its selection.
 */
#include "client/match/battle/battle_selections.h"

#include <memory>

#include "client/core/data/text_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/moves/battle_form.h"
#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/prompt_commands.h"
#include "client/match/selection/responder.h"
#include "client/ui/prompts/prompt_behaviour.h"
#include "platform/scene/components.h"

namespace client::match {

struct EnlistWardenPrompt final : SelectionPrompt {
  bool Result = false;

  void Resolve(bool enlists) {
    // The first answer stands, so a second click can't change Result. Result is written before
    // markResolved(), so that a command waiting for the resolution reads the final value.
    if (Resolved() || ComesAsSurprise) return;
    Result = enlists;
    markResolved();
  }
};

class EnlistWardenPromptBehaviour final : public PromptBehaviour<EnlistWardenPrompt> {
 public:
  void Event_Confirm() { answer(true); }
  void Event_Cancel() { answer(false); }

  RECORD(EnlistWardenPromptBehaviour);

 private:
  void answer(bool enlists) const {
    // The responder checks the same 1 or 0 that the command later sends. If it refuses, the prompt
    // stays unresolved and the command keeps waiting.
    if (KavonSelectionResponder::Get().ValidateSelection(enlists ? 1 : 0)) Prompt()->Resolve(enlists);
  }
};

DESCRIBE_RECORD(EnlistWardenPromptBehaviour, void, OPERATION(Event_Confirm, "Event_Confirm"),
                OPERATION(Event_Cancel, "Event_Cancel"))

namespace {

// The scope passed in counts only in a quick battle. The battle scene uses CombatSelections for
// every question.
KavonModalScope overBattle(KavonModalScope inQuickBattle) {
  return UseQuickBattle() ? inQuickBattle : KavonModalScope::CombatSelections;
}

class PlayAmbushSelection final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  void enterNode() override {
    offerEntities();
    ask(overBattle(KavonModalScope::PlaymatReveals), {"AmbushSelection"});
  }
};

class PlayInterruptSelection final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

  // In a battle, a prompt shows the crafted cards. Otherwise, the player chooses one where it lies.
  static SelectionCommandPtr Create(SelectionNode& node) {
    if (MatchEntities().Playmat()->GetOne<CombatInfoData>().InBattle()) {
      return std::make_shared<PlayInterruptSelection>(node);
    }
    return std::make_shared<BasicEntityListSelectionCommand>(node);
  }

 private:
  void enterNode() override {
    offerEntities();
    ask(overBattle(KavonModalScope::PlaymatReveals), {"Interrupts"});
  }
};

class AssignBattleDamageSelectionCommand final : public PickManyCommand {
 public:
  using PickManyCommand::PickManyCommand;

 private:
  void enterNode() override {
    offerEntities();
    const std::string faction = EnumUtil::ToString(localFaction());
    ask(overBattle(KavonModalScope::PlaymatSelections), {faction, "AssignBattleDamageSelection"}, "Damage");
  }
};

class EnlistWardenSelectionCommand final : public KavonSelectionCommand {
 public:
  using KavonSelectionCommand::KavonSelectionCommand;

 private:
  Steps<Wait> idle() override {
    // The prompt is shared with the display. This reference keeps it alive across the waits, so
    // that Result can still be read after them.
    const auto prompt = std::make_shared<EnlistWardenPrompt>();
    prompt->PromptData = Compose(BasicName(promptText()));
    prompt->TemplateLookupTags = {"EnlistWarden"};
    display(overBattle(KavonModalScope::BehindUI), prompt);
    co_yield Each(untilNoticed());
    // Result is false until the player answers, so reading it before this wait ends would count as
    // a refusal.
    co_yield Each(untilResolved());
    answer(prompt->Result ? 1 : 0);
  }
};

}  // namespace

void RegisterBattleSelections() {
  components::Register<EnlistWardenPromptBehaviour>();
  SelectionCommands::Register<PlayAmbushSelection>("PlayAmbush");
  // Registered with a factory instead of a type, because the class of the command depends on
  // whether a battle is going on at that moment.
  SelectionCommands::Register("PlayInterrupt", PlayInterruptSelection::Create);
  SelectionCommands::Register<AssignBattleDamageSelectionCommand>("AssignBattleDamange");
  SelectionCommands::Register<EnlistWardenSelectionCommand>("EnlistWarden");
}

}  // namespace client::match
