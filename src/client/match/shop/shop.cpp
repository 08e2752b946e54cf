/*
 * Runs the shop panel with its view of the discard pile, and shows the rules of cooperative
 * matches and challenges. Button events start prompts, and the handle of the last one is kept, so
 * that another press does nothing while it is open. The texts of a challenge are put together from
 * the match data and the options whenever they are asked for. The records at the end connect the
 * members and events with the names used outside the code.
 */
#include "client/match/shop/shop.h"

#include <algorithm>
#include <memory>
#include <ranges>
#include <string>

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/match/data/game_options_data.h"
#include "client/match/hud/player_pages.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/watching.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/server_flows.h"
#include "client/ui/views/entity_view.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "game/rules/rule_numbers.h"
#include "game/setup/standard_decks.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

// Empty unless the match is a challenge.
std::string challengeRules() {
  const auto* rules = KavonMatchHub::Get().MatchData()->TryGetOne<BasicDescription>();
  return rules ? rules->Description() : "";
}

// Returns the challenge's rules. If its goal is to rule the northern clearings, adds how many of them the player rules
// now.
std::string challengeAsItStands() {
  // The text is found through the category: "abc" leads to "abc.now". Categories without such a
  // text get the plain rules, so its presence alone decides whether progress is shown.
  const std::string progress = KavonMatchHub::Get().Options().Category + ".now";
  if (!L::Has(progress)) return challengeRules();
  const EntityComponent& player = *MatchEntities().GetActiveLocalPlayer();
  // Counts the clearings whose ruling faction is the player's. Only the first NorthernClearings
  // entries are looked at, so this depends on the northern ones being first in the list. One that
  // the player rules further back adds nothing.
  const auto ruled = std::ranges::count(
      MatchEntities().Clearings() | std::views::take(NorthernClearings),
      player.GetAttributeValue(KavonAttributes::Faction, Factions::Invalid), [](const EntityComponent* clearing) {
        return clearing->GetAttributeValue(KavonAttributes::RulingFaction, Factions::Invalid);
      });
  return challengeRules() + "<br><br>" + L::LT(progress, {std::to_string(ruled)});
}

// Checks the options, but also looks for the cards, because a scenario may deal some in a match that usually has none.
bool hasDominanceCards() {
  const GameOptionsData& options = KavonMatchHub::Get().Options();
  const auto players = std::ranges::count_if(MatchEntities().AllPlayers(),
                                             [](const EntityComponent* player) { return !IsAutomated(*player); });
  // Automated opponents are left out of the number of players. The pile is looked at only if the
  // options alone don't promise the cards.
  return StandardDecks::HaveDominanceCards(players, options.IsTutorial(), options.IsCoop) ||
         !OrThrow(MatchEntities().GetPlaymatPile(EntityNames::DominanceArea)).Children().empty();
}

}  // namespace

Steps<Wait> RunViewDiscardFlow() {
  const auto prompt = std::make_shared<SelectCardPrompt>();
  for (EntityComponent* card : OrThrow(MatchEntities().GetPlaymatPile(EntityNames::Discard)).Children())
    prompt->Choices.push_back(card);
  // The last card of the pile comes first in the prompt. Only the list of choices is turned round,
  // not the pile itself.
  std::ranges::reverse(prompt->Choices);
  prompt->PromptData = Compose(BasicName(L::LT("shop.discard.title")));
  prompt->TemplateLookupTags = {"Discard"};
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, prompt);
}

void ShopPromptBehaviour::initialize() {
  for (EntityView* view : Object().FindAllBelow<EntityView>()) view->InitFromContext({MatchEntities()});
  // Decided once, when the panel is set up.
  dominance->SetActive(hasDominanceCards());
  // A click beside the panel must not leave a question by accident.
  besidePanel->SetInteractable(!Prompt()->Step);
}

void ShopPromptBehaviour::Event_OnViewDiscard() {
  // Execute() starts the flow without waiting for it, so the handle is what stops a second click
  // from opening the pile twice.
  if (viewingDiscard.Ended()) viewingDiscard = Execute(RunViewDiscardFlow());
}

void ShopButton::Event_Show() {
  // Does nothing without a match, or while the previous shop prompt is still open. `OpenShop` may
  // be null before the first press, so that is checked before Completed().
  if (!TryMatchEntities() || (OpenShop && !OpenShop->Completed())) return;
  OpenShop = DisplayKavonPrompt(ScopeOfPages(), std::make_shared<ShopPrompt>());
  Execute(OpenShop);
}

void CoopRulesRenderer::onStart() {
  // The template is needed only in a cooperative match, so a missing one raises an error only
  // there.
  if (KavonMatchHub::Get().Options().IsCoop) OrThrow(coopTemplate.get()).Instantiate(&Object());
}

void ChallengeRulesRenderer::onStart() {
  // Without rules, nothing is created. The text goes to the label of the new copy, so the template
  // keeps its own.
  if (const std::string rules = challengeRules(); !rules.empty())
    OrThrow(rulesTemplate->Instantiate(&Object()).FindBelow<Label>()).SetText(rules);
}

void ChallengeButton::onStart() {
  // Hidden at first, because the rules come with the match data. When the match arrives, the
  // button appears only if there are rules to show.
  Object().SetActive(false);
  arriving = KavonMatchHub::Get().MatchArrived.Listen([this] { Object().SetActive(!challengeRules().empty()); });
}

// Built anew for each call, so that the number of ruled clearings is up to date.
std::string ChallengeButton::GetLocalizedTooltip() { return challengeAsItStands(); }

void ChallengeButton::Event_Show() {
  if (showing.Ended()) showing = Execute(ShowMessage(challengeAsItStands(), "hud.challenge", ScopeOfPages()));
}

// The strings are the names by which members and events are found from outside, so they have to
// stay the same when something is renamed here.
DESCRIBE_RECORD(ShopPromptBehaviour, void, MEMBER(besidePanel, "besidePanel"), MEMBER(dominance, "dominance"),
                OPERATION(Event_OnViewDiscard, "Event_OnViewDiscard"))
DESCRIBE_RECORD(ShopButton, void, OPERATION(Event_Show, "Event_Show"))
DESCRIBE_RECORD(CoopRulesRenderer, void, MEMBER(coopTemplate, "coopTemplate"))
DESCRIBE_RECORD(ChallengeRulesRenderer, void, MEMBER(rulesTemplate, "rulesTemplate"))
DESCRIBE_RECORD(ChallengeButton, void, OPERATION(Event_Show, "Event_Show"))

}  // namespace client::match
