/*
 * Asks the wanderer's questions about items, quests and identity. Most item questions share one
 * command class, which is told its purpose at registration; the purpose selects the prompt's
 * template and its description. Subclasses for aid and exploring reuse askForItems and then adjust
 * the prompt, which exists only after that call. Entities that can't be chosen are still shown,
 * with a changed set of attributes that makes them look exhausted or disabled.
 */
#include "client/match/factions/wendrik/wendrik_commands.h"

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/match/data/piece_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/factions/wendrik/ally_damage.h"
#include "client/match/factions/wendrik/satchel.h"
#include "client/match/moves/battle_form.h"
#include "client/match/nodes/entity_target_nodes.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/selection/common_commands.h"
#include "client/match/selection/entity_list_command.h"
#include "client/match/selection/hints.h"
#include "client/match/sequences/watching.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "game/records/playmat_records.h"
#include "platform/scene/components.h"

namespace client::match {
namespace {

// Returns the entity's attributes, with another value for one of them.
MutableAttributes changed(const EntityComponent& entity, const auto& key, auto value) {
  // Works on a separate set of attributes, so that only the displayed copy looks different and the
  // entity in the match model keeps its real state.
  MutableAttributes attributes;
  attributes.UpdateWith(entity.Attributes());
  attributes.SetAttribute(key, std::move(value));
  return attributes;
}

// Asks the player to pick items in a prompt. `purpose`, such as "Repair", decides what the prompt's button says.
class WendrikItemSelectionCommand : public PickManyCommand {
 public:
  WendrikItemSelectionCommand(SelectionNode& node, std::string purpose)
      : PickManyCommand(node), purpose(std::move(purpose)) {}

 protected:
  // Offering and asking are separate steps, so that a subclass can offer its own selection of
  // items and still open the same prompt.
  void enterNode() override {
    offerEntities();
    askForItems();
  }

  void askForItems() {
    // These tags select the prompt's template. For "Repair" they are "WendrikItemSelection",
    // "Repair" and the name of the local player's faction.
    std::vector<std::string> flavors{"WendrikItemSelection", purpose, EnumUtil::ToString(localFaction())};
    // Two different tests: the tag depends on whether the playmat's data reports a battle, the
    // scope on whether the battle scene is in use.
    if (entities.Playmat()->GetOne<CombatInfoData>().InBattle()) flavors.push_back("InBattle");
    ask(InBattleScene() ? KavonModalScope::CombatSelections : KavonModalScope::PlaymatSelections, std::move(flavors));
    // The description is optional. For "Repair" the key is "prompts.wendrikitems.Repair", and a
    // purpose without such a text simply gets none.
    if (const std::string key = "prompts.wendrikitems." + purpose; L::Has(key))
      prompt->PromptData->Add<BasicDescription>(L::LT(key));
    // Nothing else on the screen says why a card or a revolt harms the wanderer.
    const EntityComponent* striker = entities.Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
    if (striker && entities.GetActiveLocalPlayer()->GetAttributeValue(KavonAttributes::DamageThreeItems, false))
      prompt->PromptData->Add<BasicDescription>(
          L::LT("prompts.wendrikitems.struck", {L::LT(EntityValues().Fill(*striker, "factionnames.{Faction}"))}));
  }

  // Needs an open prompt, so call it only after askForItems.
  void setTitle(const std::string& key) const { prompt->PromptData->GetOne<BasicName>().SetName(L::LT(key)); }

 private:
  const std::string purpose;
};

// Asks for items when a wanderer aids another player. The prompt shows that player's faction, and the card to give
// stays marked in the hand.
class WendrikAidSelectionCommand final : public WendrikItemSelectionCommand {
 public:
  using WendrikItemSelectionCommand::WendrikItemSelectionCommand;

 private:
  // The base class must go first, because everything below changes the prompt that it opens.
  void enterNode() override {
    WendrikItemSelectionCommand::enterNode();
    prompt->ShowCounter = false;
    // Without aid information the list of cards is empty and nothing is marked.
    const AidInfo aid = OrEmpty(entities.Playmat()->GetAttributeValue(KavonAttributes::AidInformation));
    for (const EntityID& card : aid.cardsToGive) hint(card, Hints::Discard);

    // If the aided player can't be found, the prompt keeps its general title and shows no faction.
    const EntityComponent* aided = entities.GetPlayerByAccount(aid.playerToAid);
    if (!aided) return;
    const Factions faction = aided->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
    prompt->PromptData->Add<FactionData>(std::optional(faction));
    prompt->PromptData->Add<BasicDescription>(promptText());
    setTitle("prompts.aid." + EnumUtil::ToString(faction));
    // The title set just above becomes the argument of the hostile text, so this must run after
    // setTitle. Automated players keep the plain title even at relationship 0.
    auto& title = prompt->PromptData->GetOne<BasicName>();
    if (RelationshipTo(*aided) == 0 && !IsAutomated(*aided))
      title.SetName(L::LT("prompts.aid.hostile", {title.Name()}));
  }
};

// Shows all items of the explored ruin. Those that can't be taken look exhausted.
class WendrikExploreItemSelectionCommand final : public WendrikItemSelectionCommand {
 public:
  using WendrikItemSelectionCommand::WendrikItemSelectionCommand;

 private:
  // Splits the items by weight: up to 1 can be taken, anything heavier is only shown. With weights
  // 1 and 2, the first item is offered and the second appears exhausted after it.
  void enterNode() override {
    std::vector<EntityID> tooHeavy;
    for (const auto& [item, weight] : nodeAs<KnapsackEntityListTargetNode>().Weights()) {
      if (weight > 1) {
        tooHeavy.push_back(item);
      } else {
        offerEntity(item);
      }
    }
    // Read before the heavy items are shown, so that it tells only whether something was offered.
    const bool findsAny = !choices.empty();
    for (const EntityID& item : tooHeavy) {
      // Replaces the whole status list, so the item looks exhausted whatever its real statuses
      // are.
      const MutableAttributes spent =
          changed(entities[item], KavonAttributes::StatusList, std::vector{Statuses::Exhausted});
      showEntity(entities[item], &spent);
    }
    askForItems();
    prompt->ShowCounter = false;
    if (findsAny) return;
    // Only reached when every item is too heavy or there are none. The prompt still opens, so that
    // the player sees the result of exploring.
    setTitle("prompts.wendrikitems.novalidchoices");
    prompt->TemplateLookupTags.push_back("NothingToTake");
  }
};

// Asks for a quest. All open quests are shown, dimmed where they can't be completed.
class WendrikChooseQuestCommand final : public PickOneCommand {
 public:
  using PickOneCommand::PickOneCommand;

 private:
  // The loop runs over the pile and not over the choices of the node, which is why quests that
  // can't be completed appear too. Their order is that of the pile. A missing pile is an error.
  void enterNode() override {
    for (const EntityComponent* quest : OrThrow(entities.GetPlaymatPile(EntityNames::AvailableQuests)).Children()) {
      if (Offers(Node(), quest->ID())) {
        offerEntity(quest->ID());
      } else {
        const MutableAttributes dimmed = changed(*quest, KavonAttributes::Disabled, true);
        showEntity(*quest, &dimmed);
      }
    }
    ask(KavonModalScope::PlaymatReveals, {"Quests"});
  }
};

// Starts the lesson from whenSeen, so that it doesn't run before the reveal is on view.
class WendrikIdentitySelectionCommand final : public ArchetypeRevealSelectionCommand {
 public:
  using ArchetypeRevealSelectionCommand::ArchetypeRevealSelectionCommand;

 private:
  Steps<Wait> whenSeen() override { return runLesson(2); }
};

// Registers a factory, because these commands need a purpose besides the node. The factory keeps
// only the pointer and builds a command from it each time the question comes up, so `purpose` must
// stay valid for as long as the registration, as a string literal does.
template <class T = WendrikItemSelectionCommand>
void registerItemChoice(const std::string& kind, const char* purpose) {
  SelectionCommands::Register(kind, [purpose](SelectionNode& node) { return std::make_shared<T>(node, purpose); });
}

}  // namespace

// The first argument of each item choice is the kind of question, the second its purpose. They
// often differ, and the purpose is part of template tags and text keys, so changing one affects
// which prompt and texts are found. The aid command serves two kinds that differ only in purpose.
void RegisterWendrikCommands() {
  components::Register<WendrikAllyDamagePromptBehaviour, WendrikSatchelToggle, ShowWendrikSatchel>();
  registerItemChoice<WendrikAidSelectionCommand>("AidExhaustChoice", "AidExhaust");
  registerItemChoice<WendrikAidSelectionCommand>("AidTradeChoice", "AidTake");
  registerItemChoice<WendrikExploreItemSelectionCommand>("ExploreItemChoice", "ExploreItem");
  registerItemChoice("AssignBattleDamageWendrik", "Damage");
  registerItemChoice("WendrikDiscardChoice", "Discard");
  registerItemChoice("RefreshChoice", "Refresh");
  registerItemChoice("RepairChoice", "Repair");
  registerItemChoice("PayForServiceExhaustChoice", "Service");
  SelectionCommands::Register<WendrikChooseQuestCommand>("ChooseQuest");
  SelectionCommands::Register<WendrikIdentitySelectionCommand>("WendrikIdentitySelection");
  SelectionCommands::Register<BasicEntityListSelectionCommand>("WendrikDaylight");
}

}  // namespace client::match
