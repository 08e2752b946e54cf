#include "client/match/hud/prompt_line.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <functional>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/piece_data.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/presence.h"
#include "client/match/pump/match_hub.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/selection/offers.h"
#include "client/match/selection/responder.h"
#include "client/match/sequences/turn_pace.h"
#include "client/match/sequences/watching.h"
#include "client/shell/service/foreign_words.h"
#include "client/ui/audio/sounds.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/entities/entity_names.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "platform/ui/rich_text.h"
#include "platform/ui/text_styles.h"
#include "runtime/clock.h"

namespace client::match {
namespace {

constexpr double secondsForEachText = 0.15;
constexpr double secondsBetweenEqualTexts = 0.2;
constexpr double secondsForAReason = 3;
constexpr std::size_t shownDeeds = 3;

bool isInHand(const EntityComponent* entity) {
  return entity && entity->Parent() && entity->Parent()->EntityName() == EntityNames::Hand;
}

// Returns whether `fits` returns true for anything that the step offers.
bool asksFor(const SelectionNode& step, const std::function<bool(EntityID offered)>& fits) {
  const auto* list = step.As<IEntityListSelection>();
  return list && std::ranges::any_of(list->AvailableSelections(), fits);
}

bool isPartners(EntityID id) {
  const EntityComponent* entity = MatchEntities().Find(id);
  const EntityComponent* owner = entity ? MatchEntities().GetPlayerByAccount(entity->OwningPlayerID()) : nullptr;
  return owner && IsPartner(*owner);
}

// Returns whether everything that the step offers, apart from Undo, belongs to the player's partners.
bool offersOnlyPartners(const SelectionNode& step) {
  return asksFor(step, isPartners) &&
         !asksFor(step, [](EntityID id) { return id != UndoAbilityID() && !isPartners(id); });
}

AbilityID abilityOf(EntityID offered) {
  const EntityComponent* entity = MatchEntities().Find(offered);
  return entity ? entity->GetAttributeValue(CoreAttributes::AbilityIDAttribute) : AbilityID();
}

bool claimsDominance(EntityID offered) { return abilityOf(offered) == game::abilities::ClaimDominanceAbility; }

// After crafting, the Skerra Dynasties are offered the dominance card itself instead of its ability.
bool playsDominance(EntityID offered) {
  const EntityComponent* entity = MatchEntities().Find(offered);
  return abilityOf(offered) == game::abilities::ActivateDominanceAbility ||
         (entity &&
          std::ranges::count(entity->GetAttributeValue(KavonAttributes::CardTraits, {}), CardTrait::DominanceCard) > 0);
}

// Returns whether the text may suggest this while there is something else to do. Undo isn't suggested, and neither is a
// dominance card: to play one ends the player's scoring.
bool isSuggested(EntityID offered) {
  return offered != UndoAbilityID() && !claimsDominance(offered) && !playsDominance(offered);
}

// Returns whether the text may suggest only to craft a card from the hand.
bool offersOnlyCrafts(const SelectionNode& step) {
  return !asksFor(step, [](EntityID id) {
    return isSuggested(id) && MatchEntities().Find(id) && abilityOf(id) != game::abilities::CardCraftAbility;
  });
}

// Returns the end of a text key: ".nothing" if nothing is left that the text may suggest, ".cards" if only cards and
// their abilities are left, otherwise ".more". Two abilities of cards count as ".more": that to craft the card, and
// that of a wanderer's character.
std::string whatIsLeft(const SelectionNode& step) {
  if (!step.IsRoot() || !step.As<IEntityListSelection>()) return ".more";
  const auto isOfACard = [&](EntityID id) {
    if (abilityOf(id) == game::abilities::CardCraftAbility) return false;
    const EntityComponent* card = MatchEntities().Find(id);
    while (card && !Is(*card, KavonEntityFlags::Card)) card = card->Parent();
    return card && !(card->Parent() && card->Parent()->EntityName() == EntityNames::ActiveCardArea);
  };
  if (!asksFor(step, isSuggested)) return ".nothing";
  return asksFor(step, [&](EntityID id) { return isSuggested(id) && !isOfACard(id); }) ? ".more" : ".cards";
}

bool isAway(const EntityComponent& player) {
  const auto* presence = Finder::TryFind<PlayerOnlineStatusMonitor>();
  return presence && !KavonMatchHub::Get().Options().IsOfflineMatch() && !IsComputer(player) &&
         !presence->IsOnline(player.OwningPlayerID());
}

// Returns whether this press is the second click of a double click on a place of the board, and the first click has
// already chosen that place. Then the prompt line needn't explain to the player why the second click did nothing.
bool isSecondOfTwo(EntityID pressed) {
  const EntityComponent* place = PlaceOnMap(MatchEntities().Find(pressed));
  return place && KavonSelectionResponder::Get().HasJustChosen(place->ID());
}

// Returns a text that tells the player why the press did nothing. Empty if the prompt line already says how to go on.
std::string whyNot(const SelectionNode& step, const EntityComponent& pressed) {
  if (KavonSelectionResponder::Get().AsksInPrompt()) return L::LT("prompts.refused.prompt");
  if (HasNothingToChoose(step)) return {};
  const bool asksOnBoard = asksFor(step, [](EntityID offered) { return PlaceOnMap(MatchEntities().Find(offered)); });
  if (isInHand(&pressed)) {
    const bool asksForCard = asksFor(step, [](EntityID offered) { return isInHand(MatchEntities().Find(offered)); });
    return L::LT(asksOnBoard || asksForCard ? "prompts.refused" : "prompts.refused.board");
  }
  if (!asksOnBoard) return L::LT("prompts.refused.board");
  const EntityComponent& player = OrThrow(MatchEntities().GetActiveLocalPlayer());
  const std::string key = "prompts.refused." + step.Kind();
  const bool rules = pressed.GetOne<FactionData>().Faction() == player.GetOne<FactionData>().Faction();
  for (const std::string& more :
       {EntityValues().Fill(player, ".{Faction}"), std::string(rules ? ".ruled" : ".unruled")})
    if (L::Has(key + more)) return L::LT(key + more);
  return L::LT(L::Has(key) ? key : "prompts.refused");
}

}  // namespace

void SelectionPromptRenderer::start() {
  steps = KavonSelectionResponder::Get().OnPromptLine.Listen(
      [this](const SelectionNode* node) { node ? SetSelectionPromptText(*node) : ResetSelectionPromptText(); });
  if (auto* presence = Finder::TryFind<PlayerOnlineStatusMonitor>())
    comings = presence->OnStatusChanged.Listen([this] { DirtyUpdate(); });
  presses = KavonSelectionResponder::Get().OnAttemptSubmitSelection.Listen([this](EntityID id) { pressed(id); });
  // Some questions are asked in a dialog, and set no text in the prompt line. So the old text about what another player
  // is doing must be removed here.
  questions = Selection::Get().SelectionBegan.Listen([this](RootSelection&) {
    if (std::exchange(activity, std::nullopt)) queue({});
    toldDeeds.clear();
    isNew = true;
  });
}

void SelectionPromptRenderer::SetSelectionPromptText(const SelectionNode& node) {
  auto prompt = node.Prompt();
  if (!prompt || prompt->id.empty()) prompt = node.Root().Prompt();
  activity.reset();
  if (const std::string key = WordsForPartners(node); !key.empty() && asksFor(node, isPartners))
    return queue(offersOnlyPartners(node) ? L::LT(key) : L::LT("prompts.partners", {prompt->DisplayText()}));
  // The rules may have only one text for all steps of a question, or for several abilities. So look for a more precise
  // text first: one for the player's situation, then one for this kind of step, then one for the chosen ability.
  const EntityComponent& player = OrThrow(MatchEntities().GetActiveLocalPlayer());
  const std::string left = whatIsLeft(node);
  const char* dominance = asksFor(node, playsDominance) ? ".play" : asksFor(node, claimsDominance) ? ".claim" : "";
  std::vector<std::string> variants = {left + dominance, left, ".scores.{MayScore}", ".{Means}"};
  if (offersOnlyCrafts(node)) variants.push_back(".crafts");
  // A march has two moves, and the rules ask for both with the same text. The text for the second one offers to
  // skip it, which a lesson may not allow.
  if (player.GetAttributeValue(KavonAttributes::MidMarch, false) && KavonSelectionResponder::Get().ValidateAdvance())
    variants.push_back(".second");
  for (const std::string& variant : variants)
    if (const std::string key = EntityValues().Fill(player, (prompt ? prompt->id : "") + variant); L::Has(key))
      return queue(LocalizableTextVariables(key, prompt ? prompt->textVars : TextVariables()).DisplayText());
  const EntityComponent* first = MatchEntities().Find(ChosenFirst(node));
  // If no card of the hand may be added, the decree is complete, even if there is an addition left.
  const bool isComplete = node.Kind() == "SkerraAddToDecree" &&
                          !asksFor(node, [](EntityID id) { return isInHand(MatchEntities().Find(id)); });
  for (const std::string& name : {EntityValues().Fill(player, node.Kind() + (isComplete ? ".0" : ".{Means}")),
                                  node.Kind(), first ? first->EntityName() : ""})
    if (const std::string key = "prompts.step." + name; L::Has(key)) return queue(L::LT(key));
  queue(prompt ? prompt->DisplayText() : "");
}

void SelectionPromptRenderer::Tell(std::string deed) {
  teller = OrThrow(Data()->GetOne<ActivePlayerData>().CurrentTurnPlayer()).ID();
  isNew |= deed == asked;
  activity = deed;
  toldDeeds.push_back(deed);
  if (toldDeeds.size() > shownDeeds) toldDeeds.pop_front();
  queue(std::move(deed));
}

void SelectionPromptRenderer::ResetSelectionPromptText() {
  queue(activity.value_or(""));
  DirtyUpdate();
}

void SelectionPromptRenderer::DirtyUpdate() {
  if (!Data() || Selection::Get().CurrentOffer()) return;
  const EntityComponent* player = Data()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
  if (player && !IsComputer(*player)) toldDeeds.clear();
  const std::string text = whatOthersDo();
  if (std::exchange(activity, text) == text) return;
  teller = {};
  queue(text);
}

// Returns what another player is doing. The rules send a text about what a person is asked. For a computer player there
// is usually no such text, so this names the phase of the turn, until Tell() says more.
std::string SelectionPromptRenderer::whatOthersDo() const {
  const auto& seats = Data()->GetOne<ActivePlayerData>();
  const EntityComponent* player = seats.CurrentTurnPlayer();
  const auto& told = Data()->GetOne<OpponentActivityData>().ActivityText();
  if (told && !told->id.empty() && !seats.LocalPlayerSelection()) {
    const EntityComponent* asked = seats.SelectionPlayer();
    if (!asked || asked == seats.ActiveLocalPlayer() || !isAway(*asked)) return told->DisplayText();
    return L::LT(KavonMatchHub::Get().Options().IsLive() ? "hud.turn.away" : "hud.turn.away.bymail",
                 {AsPlainText(ShownName(asked->GetOne<NameLookup>().Name()))});
  }

  if (!player) return {};
  if (player == seats.ActiveLocalPlayer() && !IsComputer(*player)) return {};
  if (activity && player->ID() == teller) return *activity;
  EntityValues values;
  return L::LT(values.Fill(*player, "hud.turn.{TurnPhase}"), {L::LT(values.Fill(*player, "factionnames.{Faction}"))});
}

void SelectionPromptRenderer::queue(std::string text) {
  // An empty text that hasn't been shown yet isn't needed if another follows.
  if (!promptTexts.empty() && promptTexts.back().empty()) promptTexts.pop_back();
  if (promptTexts.empty() || promptTexts.back() != text) promptTexts.push_back(std::move(text));
  if (showing.Ended()) showing = Start(showInTurn());
}

Steps<Wait> SelectionPromptRenderer::showInTurn() {
  // Wait a frame: when a step ends, its text is removed, but the next step often sets a new text in the same frame.
  co_yield NextFrame{};
  while (!promptTexts.empty()) {
    const std::string last = std::exchange(asked, promptTexts.front());
    promptTexts.pop_front();
    explaining.Stop();
    // The new text may be like the last one, or differ only by a number. So that the player notices it, the line
    // disappears for a moment.
    if (std::exchange(isNew, false) && !last.empty() && !asked.empty()) {
      show({});
      co_yield Each(TimeToRead(secondsBetweenEqualTexts));
    }
    showLastDeeds();
    show(asked);
    if (!asked.empty()) co_yield Seconds{secondsForEachText};
  }
}

void SelectionPromptRenderer::show(const std::string& text, bool isReason) {
  promptText->SetText(text);
  showsReason = isReason;
  showFrame();
}

// While the prompt line is hidden, its frame is transparent but stays active. So dialogs keep away from its place, and
// don't have to move when the line is shown again.
void SelectionPromptRenderer::showFrame() const {
  frame->SetActive(!promptText->Text().empty());
  OrThrow(frame->Find<CanvasGroup>()).alpha = hidden == 0 || showsReason ? 1 : 0;
}

void SelectionPromptRenderer::showLastDeeds() const {
  // Large letters need the whole line for the sentence.
  const bool hasLast = teller && asked == activity && toldDeeds.size() > 1 && LetterScale() == 1;
  lastDeeds->Object().SetActive(hasLast);
  if (hasLast) lastDeeds->SetText(fmt::format("{}", fmt::join(toldDeeds.begin(), toldDeeds.end() - 1, "<br>")));
}

Subscription SelectionPromptRenderer::Hide() {
  const auto change = [line = Ref<SelectionPromptRenderer>(this)](int by) {
    if (!line) return;
    line->hidden += by;
    line->showFrame();
  };
  change(1);
  return Subscription(this, [change](void*) { change(-1); });
}

// A single press leads to several calls in the same frame: first for the pressed object, then for the objects that
// contain it. Only the first call counts, because the player meant the pressed object.
void SelectionPromptRenderer::pressed(EntityID entity) {
  if (std::exchange(pressedIn, Clock::Main().FrameCount()) == Clock::Main().FrameCount()) return;
  explaining.Stop();
  explaining = Start(explainIfRefused(entity));
}

Steps<Wait> SelectionPromptRenderer::explainIfRefused(EntityID pressed) {
  const KavonSelectionResponder& responder = KavonSelectionResponder::Get();
  const std::uint64_t before = responder.ChoiceVersion();
  const bool counts = responder.TakesInput() && !isSecondOfTwo(pressed);
  co_yield NextFrame{};
  const SelectionNode* step = Selection::Get().CurrentChoice();
  const EntityComponent* thing = MatchEntities().Find(pressed);
  if (!isInHand(thing)) thing = PlaceOnMap(thing);
  const bool isRefused = counts && step && thing && responder.ChoiceVersion() == before && !responder.FiltersActive();
  if (!isRefused) co_return show(asked);
  const std::string reason = whyNot(*step, *thing);
  co_yield Each(explain(reason.empty() ? asked : reason));
}

void SelectionPromptRenderer::Explain(const std::string& reason) {
  explaining.Stop();
  explaining = Start(explain(reason));
}

Steps<Wait> SelectionPromptRenderer::explain(std::string reason) {
  AudioUtil::Play("Refuse");
  show(reason, /*isReason=*/true);
  co_yield Seconds{secondsForAReason};
  show(asked);
}

DESCRIBE_RECORD(SelectionPromptRenderer, void, MEMBER(promptText, "promptText"), MEMBER(lastDeeds, "lastDeeds"),
                MEMBER(frame, "frame"))

}  // namespace client::match
