#include "client/match/lessons/calls_to_action.h"

#include <algorithm>
#include <memory>
#include <string>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/hud/player_pages.h"
#include "client/match/lessons/tutorial_anchors.h"
#include "client/match/lessons/tutorial_effects.h"
#include "client/match/lessons/tutorial_prompt.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/ui/navigation/input_context.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "game/attributes.h"
#include "game/lessons/tutorial_constants.h"
#include "runtime/clock.h"
#include "runtime/log.h"

namespace client::match {
namespace {

using Step = KavonTutorialAction;

// Not every card can be magnified without a pointer, so the dialog offers to go on after this many seconds.
constexpr double secondsToMagnify = 8;
// The lesson goes on when the card has been put away, or after this time.
constexpr double secondsToReadCard = 4;

// Returns "OpenLostSouls" for "OpenLostSouls{0}", for example.
std::string stemOf(std::string_view name) { return std::string(name.substr(0, name.find('{'))); }

void logMissingCall(const Step& step) {
  LogError("Attempted to trigger call to action {} but could none is registered", step.name);
}

EntityID playerOf(const Step& step) { return step.entity ? step.entity : MatchEntities().GetActiveLocalPlayer()->ID(); }

TutorialMark::Targets partOfPlayer(const std::string& anchor, EntityID player) {
  return [=] { return TutorialAnchors::Get().FindAt(anchor, ViewManager::Get().Find(player)); };
}

bool showsCards(const IPrompt& prompt) { return std::ranges::count(prompt.TemplateLookupTags, "RevealHand") > 0; }

// Selects the button, because players who use keys can do nothing else now. A press at that moment is ignored, because
// it wasn't meant for the button.
Subscription selectAndPointAt(TutorialEffects* effects, TutorialMark::Targets button) {
  const std::vector<SceneObject*> places = button();
  auto* const control = places.empty() ? nullptr : places.front()->FindAbove<Selectable>();
  if (control && SelectIfAllowed(control)) OrThrow(FindOnEventSystem<InputContextManager>()).PressGuard.Begin();
  return effects->PointAt(std::move(button));
}

enum class Closing { Free, OnlyWhenAsked };

Steps<Wait> waitUntilOpened(TutorialEffects* effects, int id, TutorialMark::Targets button, PromptTest isWanted,
                            Closing closing) {
  const Subscription pointer = selectAndPointAt(effects, std::move(button));
  Panel* panel = nullptr;
  while (!(panel = FindOpenPanel(isWanted))) co_yield NextFrame{};
  effects->Adopt(id, *panel, closing == Closing::OnlyWhenAsked ? KeepOpen(*panel) : nullptr);
}

Steps<Wait> openInfoPanel(TutorialEffects* effects, Step step) {
  const auto faction = MatchEntities()[playerOf(step)].GetAttributeValue(KavonAttributes::Faction);
  const auto isPage = [faction](const IPrompt& prompt) {
    const auto* page = dynamic_cast<const PlayerInformationPrompt*>(&prompt);
    return page && page->Faction == faction;
  };
  return waitUntilOpened(effects, step.id.value(), partOfPlayer(step.name, playerOf(step)), isPage,
                         Closing::OnlyWhenAsked);
}

Steps<Wait> openStore(TutorialEffects* effects, Step step) {
  return waitUntilOpened(effects, step.id.value(), partOfPlayer(step.name, playerOf(step)), IsPromptOf<ShopPrompt>,
                         Closing::Free);
}

Steps<Wait> openLostSouls(TutorialEffects* effects, Step step) {
  return waitUntilOpened(effects, step.id.value(), partOfPlayer(stemOf(step.name), playerOf(step)), showsCards,
                         Closing::OnlyWhenAsked);
}

// Waits until the player opens a hand. The step's name ends with the faction whose hand it is.
Steps<Wait> openOutrageHand(TutorialEffects* effects, Step step) {
  co_yield NextFrame{};  // by then, the button that opens the hand is active
  const std::string anchor = stemOf(TutorialConstants::OpenOutrageHand);
  const auto faction = EnumUtil::TryParse<Factions>(step.name.substr(anchor.size()));
  const EntityComponent* cause = faction ? MatchEntities().GetPlayerByFaction(*faction) : nullptr;
  EntityView* const drawer = cause ? ViewManager::Get().Find(cause->ID()) : nullptr;
  if (!drawer ||
      std::ranges::none_of(TutorialAnchors::Get().Find(anchor, drawer->Object()), &SceneObject::ActiveInHierarchy))
    co_return logMissingCall(step);
  co_yield Each(
      waitUntilOpened(effects, step.id.value(), partOfPlayer(anchor, cause->ID()), showsCards, Closing::Free));
}

Steps<Wait> findBuildDialog(TutorialEffects* effects, Step step) {
  Panel* const dialog = FindOpenPanel(IsPromptOf<OstrelBryxSelectBuildingPrompt>);
  if (!dialog) co_return logMissingCall(step);
  effects->Adopt(step.id.value(), *dialog, nullptr);
}

// Asks the player to close the panel of an earlier step. Does nothing if the player has already closed it. Also does
// nothing if the earlier step was about something that is always on the screen, because then there is no panel.
Steps<Wait> resolveDialog(TutorialEffects* effects, Step step) {
  const Ref<Panel> panel = effects->ReleasePanel();
  if (!IsOpen(panel)) co_return;
  const Subscription pointer = selectAndPointAt(effects, [panel, anchor = step.name] {
    return panel ? TutorialAnchors::Get().Find(anchor, panel->Object()) : std::vector<SceneObject*>();
  });
  while (panel) co_yield NextFrame{};
  // Select another control. Otherwise, the next press of a key would open the panel again. A press at this moment is
  // ignored, because it isn't meant for the new control either.
  auto& contexts = OrThrow(FindOnEventSystem<InputContextManager>());
  contexts.RefreshSelection();
  contexts.PressGuard.Begin();
}

// Returns the object that shows the card, or nullptr. A card on a player's open page comes first.
SceneObject* viewOfCard(EntityID card) {
  if (const Panel* page = FindOpenPanel(IsPromptOf<PlayerInformationPrompt>))
    for (EntityView* view : page->Object().FindAllBelow<EntityView>())
      if (view->EntityId() == card) return &view->Object();
  EntityView* const view = ViewManager::Get().Find(card);
  return view ? &view->Object() : nullptr;
}

Steps<Wait> magnify(TutorialEffects* effects, Step step) {
  const EntityID card = step.entity;
  if (!viewOfCard(card)) co_return logMissingCall(step);
  auto& magnifier = Finder::FindOrThrow<ZarqManager>();
  bool seen = false, putAway = false;
  const Subscription opening = magnifier.OnZarqBegin.Listen([&](EntityID shown) { seen |= shown == card; });
  const Subscription closing = magnifier.OnZarqEnd.Listen([&](EntityID shown) { putAway |= shown == card; });
  Subscription pointer = effects->PointAt([card] { return std::vector{viewOfCard(card)}; });
  for (const double end = Clock::Main().Time() + secondsToMagnify; !seen && Clock::Main().Time() < end;)
    co_yield NextFrame{};

  const std::shared_ptr<TutorialPrompt> dialog = effects->NewestDialog();
  if (!dialog) co_return;
  for (dialog->AwaitsContinue = true; !seen && dialog->AwaitsContinue && !dialog->Resolved();) co_yield NextFrame{};
  dialog->AwaitsContinue = false;
  pointer.reset();
  for (const double end = Clock::Main().Time() + secondsToReadCard; seen && !putAway && Clock::Main().Time() < end;)
    co_yield NextFrame{};
}

// The decree and the quests are always on the screen, so the player can't open or close them. If a step asks for that,
// this only highlights them while the player reads the dialog.
Steps<Wait> lookAt(TutorialEffects* effects, Step step) {
  const Subscription highlight = effects->Highlight(partOfPlayer(step.name, playerOf(step)));
  co_yield Each(TutorialEffects::WaitForContinue(effects->NewestDialog()));
}

// Does nothing. The step asks the player to turn to the next phase on a player's page, but the page shows all three
// phases at once.
Steps<Wait> turnToNextPhase(TutorialEffects*, Step) { return {}; }

struct CallToAction {
  std::string_view name;
  Steps<Wait> (*run)(TutorialEffects*, Step);
};

constexpr CallToAction callsToAction[] = {
    {TutorialConstants::OpenInfoPanel, openInfoPanel},
    {TutorialConstants::OpenStore, openStore},
    {TutorialConstants::OpenLostSouls, openLostSouls},
    {TutorialConstants::OpenOutrageHand, openOutrageHand},
    {TutorialConstants::FindBuildDialog, findBuildDialog},
    {TutorialConstants::ResolveDialog, resolveDialog},
    {TutorialConstants::ZarqEntity, magnify},
    {TutorialConstants::PromptZarqEntity, magnify},
    {TutorialConstants::OpenQuestBookAuto, lookAt},
    {TutorialConstants::DismissDecreeAssignment, lookAt},
    {TutorialConstants::ReshowDecreeAssignment, lookAt},
    {TutorialConstants::DayNightCycle, turnToNextPhase},
};

const CallToAction* callNamed(std::string_view name) {
  for (const CallToAction& call : callsToAction)
    if (name == call.name || (call.name.ends_with("{0}") && name.starts_with(stemOf(call.name)))) return &call;
  return nullptr;
}

}  // namespace

Steps<Wait> RunCallToAction(TutorialEffects* effects, KavonTutorialAction step) {
  if (const CallToAction* call = callNamed(step.name)) return call->run(effects, std::move(step));
  logMissingCall(step);
  return {};
}

bool IsCallToAction(std::string_view name) { return callNamed(name); }

}  // namespace client::match
