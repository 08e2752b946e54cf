/*
 * Gives the questions that need no views of their own their prompts, camera moves and hints. A
 * question whose choices are entities on the screen builds on the entity list command and inherits
 * its handling of taps; the others offer their choices first and then open a prompt with ask().
 * The number of warriors to move is different: idle() shows its prompt, waits for it and answers
 * with the number. RegisterCommonCommands() ties each class to the names of its questions.
 */
#include "client/match/selection/common_commands.h"

#include <algorithm>
#include <memory>
#include <string>

#include "client/core/data/value_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/data/template_lookup.h"
#include "client/match/effects/run_effect.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/nodes/choice_roots.h"
#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/hints.h"
#include "client/match/sequences/watching.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "game/records/playmat_records.h"
#include "game/setup/faction_utils.h"

namespace client::match {
namespace {

class AidOpponentSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  // Flies to the clearing with the player's own pawn, wherever the offered entities are. If no
  // clearing has it, the camera moves as for any entity list. FactionData is read only from pawns,
  // because the kind is checked first.
  CommandPtr moveCamera() override {
    for (const EntityComponent* clearing : entities.Clearings())
      for (const EntityComponent* piece : clearing->Children())
        if (Is(*piece, KavonEntityFlags::Pawn) && piece->GetOne<FactionData>().Faction() == localFaction())
          return flyTo(clearing->ID(), "Default");
    return BasicEntityListSelectionCommand::moveCamera();
  }
};

// Asks for a dominance card, and opens the shop, where these cards are shown.
class ChooseDominanceSelectionCommand final : public BasicEntityListSelectionCommand {
 public:
  using BasicEntityListSelectionCommand::BasicEntityListSelectionCommand;

 private:
  // The shop's prompt only shows the cards. Its result isn't read: the inherited idle() waits for
  // the choice, so the base class must set up its marks here, too.
  void enterNode() override {
    BasicEntityListSelectionCommand::enterNode();
    display(KavonModalScope::PlaymatReveals, std::make_shared<ShopPrompt>(localFaction()));
  }
};

class CompleteQuestOptionCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  // Copies the points and the effect tags from each button's attributes into components of the
  // button, before ask() opens the prompt that shows the buttons.
  void enterNode() override {
    for (EntityComponent* reward : offerButtons("QuestOption")) {
      reward->Composition()->Add<VictoryPointsData>(reward->GetAttribute(KavonAttributes::VictoryPoints));
      reward->Composition()->Add<VFXTagsTemplateLookupData>(reward->GetAttribute(KavonAttributes::VFXTags));
    }
    ask(KavonModalScope::PlaymatReveals, {"Quests", "QuestOption"});
  }
};

class BuyEbblingServicesCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  // This question begins a turn, so the map may still show where others have played.
  CommandPtr moveCamera() override { return KavonSelectionCommand::moveCamera(); }

  void enterNode() override {
    // Names a button after its service. Each button must have the attribute, because value() needs
    // one.
    const auto nameOf = [](const ReadOnlyAttributes& button) {
      return std::string(EnumUtil::ToString(button.GetAttributeValue(KavonAttributes::EbblingService).value()));
    };
    for (EntityComponent* service : offerButtons(nameOf)) {
      service->Composition()->Add<CostData>(service->GetAttribute(KavonAttributes::Cost));
      service->Composition()->Add<ServiceTemplateLookupData>(*service);
    }
    const char* payment = FactionUtils::IsWanderer(localFaction()) ? "prompts.buyservices.wendrik.description"
                                                                   : "prompts.buyservices.description";
    // The text about payment goes into the data of the prompt that ask() returns, since it depends
    // on the player's faction and not on the node.
    ask<BuyEbblingServicesPrompt>(KavonModalScope::PlaymatSelections, {"BuyEbblingServices"})
        .PromptData->Add<BasicDescription>(L::LT(payment));
  }
  Steps<Wait> whenSeen() override { return runLesson(2); }
};

class SelectAPlayerCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  bool autoAdvance() override { return takeOnlyChoice(); }
  void enterNode() override {
    offerEntities();
    const auto& question = ask<SelectAPlayerPrompt>(KavonModalScope::PlaymatSelections);
    // Some questions have an additional text about automated opponents, such as "An automated opponent scores 1 point
    // instead." It is shown if the player can choose an automated opponent.
    const std::string key = (Node().Prompt() ? Node().Prompt()->id : "") + ".automated";
    // A prompt with the ID "p" looks for the text "p.automated". Without a prompt, the key is just
    // ".automated". Has() is asked first, so a question without such a text gets no description.
    const auto isAutomated = [this](EntityID offered) { return IsAutomated(entities[offered]); };
    if (L::Has(key) && std::ranges::any_of(list().AvailableSelections(), isAutomated))
      question.PromptData->Add<BasicDescription>(L::LT(key));
  }
};

class SelectFromDiscardCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  void enterNode() override {
    offerEntities();
    ask(KavonModalScope::PlaymatReveals);
  }
};

// Asks for a number instead of an entity. The map shows the move while the prompt is open, and
// both ends of the move come from the playmat, not from the node.
class SelectNumberToMoveCommand final : public KavonSelectionCommand {
 public:
  using KavonSelectionCommand::KavonSelectionCommand;

 private:
  IntChoiceRequiredNode& amount() const { return nodeAs<IntChoiceRequiredNode>(); }
  // Without the attribute the result is an empty MoveInfo, so the callers needn't check for a
  // missing move.
  MoveInfo move() const { return OrEmpty(entities.Playmat()->GetAttributeValue(KavonAttributes::MoveInformation)); }

  // If at least 3 and at most 3 warriors must move, there is nothing to choose: answers 3 and
  // returns true, so the player isn't asked.
  bool autoAdvance() override {
    if (amount().MinAmount() != amount().MaxAmount()) return false;
    answer(amount().MinAmount());
    return true;
  }

  CommandPtr moveCamera() override { return flyTo(move().nodeToMoveTo, "Dialog"); }

  void enterNode() override {
    hint(move().nodeToMoveTo, Hints::MoveTo);
    hintMovingPieces();
    showPromptLine();
    startFendrilHint(move().nodeToMoveFrom, move().nodeToMoveTo);
  }

  // Shows footsteps from `start` to `end` while the player chooses how many warriors to move.
  void startFendrilHint(EntityID start, EntityID end) {
    const ViewManager& views = ViewManager::Get();
    auto* const from = dynamic_cast<ContainerView*>(views.Find(start));
    auto* const to = dynamic_cast<ContainerView*>(views.Find(end));
    // The cast gives null for a view that isn't a container, too. The footsteps are only a hint,
    // so the question goes on without them.
    if (!from || !to) return;
    const auto way = std::make_shared<KavonMoveContext>("", from, to);
    way->WithFlavor("MoveHint");
    const auto steps = std::make_shared<RunVFXFendril>(way);
    Execute(steps);
    // The callback interrupts the footsteps when the subscription ends. Its copy of the pointer
    // keeps them alive until then, after this method has returned.
    keep(Subscription(steps.get(), [steps](void*) { steps->Interrupt(); }));
  }

  // Returns whose warriors are moved: if a wanderer moves together with an ally, the ally's.
  Factions movingFaction() const {
    // Only a wanderer's ally is looked up. Without an ally, a wanderer moves under their own
    // faction, as everyone else does. An ally whose faction isn't set gives Invalid.
    const EntityComponent* ally =
        FactionUtils::IsWanderer(localFaction()) ? entities.GetPlayerByAccount(move().alliedPlayer) : nullptr;
    return ally ? ally->GetOne<FactionData>().Faction().value_or(Factions::Invalid) : localFaction();
  }

  Steps<Wait> idle() override {
    const auto prompt = std::make_shared<SelectIntegerForEntityPrompt>(amount().MinAmount(), amount().MaxAmount());
    // The faction is used twice: as data for the prompt, and as the first of the tags that select
    // its template. All this, and the lesson's number, must be set before display().
    prompt->PromptData = Compose(IDComponent(amount().SourceEntity()), FactionData(std::optional(movingFaction())));
    prompt->TemplateLookupTags = {std::string(EnumUtil::ToString(movingFaction())), Node().Kind()};
    if (const SelectionFiltersData* filters = ActiveSelectionFilters()) prompt->FilteredChoice = filters->FilteredInt();
    display(KavonModalScope::PlaymatSelections, prompt);
    // The result is read only after the prompt is resolved, and only if the player hasn't
    // dismissed it. Dismissing it declines the question.
    co_yield Each(untilResolved());
    prompt->Dismissed() ? decline() : answer(prompt->Result());
  }
};

}  // namespace

void ArchetypeRevealSelectionCommand::enterNode() {
  // The buttons must be offered before ask() opens the prompt for them.
  offerButtons(EntityNames::Playable);
  ask(KavonModalScope::PlaymatSelections, {Node().Kind()});
}

void RegisterCommonCommands() {
  using SelectionCommands::Register;
  // Choosing a clearing needs nothing beyond the entity list, so two names share this class.
  Register<BasicEntityListSelectionCommand>("BasicEntityList");
  Register<BasicEntityListSelectionCommand>("ChooseClearingToMoveTo");
  Register<SelectNumberToMoveCommand>("MoveNumber");
  Register<ChooseDominanceSelectionCommand>("ChooseDominance");
  Register<SelectAPlayerCommand>("SelectAPlayer");
  Register<SelectFromDiscardCommand>("SelectFromDiscard");
  Register<ArchetypeRevealSelectionCommand>("SkerraLeaderSelection");
  Register<AidOpponentSelectionCommand>("AidOpponentChoice");
  Register<CompleteQuestOptionCommand>("CompleteQuestOptions");
  Register<BuyEbblingServicesCommand>("BuyEbblingService");
}

}  // namespace client::match
