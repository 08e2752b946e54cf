#include "client/match/hud/prompt_line.h"

#include <utility>

#include "client/core/data/text_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/selection.h"
#include "client/match/online/presence.h"
#include "client/match/pump/match_hub.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/selection/offers.h"
#include "client/match/selection/responder.h"
#include "client/match/sequences/watching.h"
#include "client/shell/service/foreign_words.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/scene/canvas.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"
#include "platform/ui/rich_text.h"

namespace client::match {
namespace {

constexpr double secondsForEachText = 0.15;

}  // namespace

void SelectionPromptRenderer::start() {
  steps = KavonSelectionResponder::Get().OnPromptLine.Listen(
      [this](const SelectionNode* node) { node ? SetSelectionPromptText(*node) : ResetSelectionPromptText(); });
  if (auto* presence = Finder::TryFind<PlayerOnlineStatusMonitor>())
    comings = presence->OnStatusChanged.Listen([this] { DirtyUpdate(); });
  // A question that is asked in a prompt has no text here, and must not leave that of another seat standing.
  questions = Selection::Get().SelectionBegan.Listen([this](RootSelection&) {
    if (std::exchange(activity, std::nullopt)) queue({});
  });
}

void SelectionPromptRenderer::SetSelectionPromptText(const SelectionNode& node) {
  auto prompt = node.Prompt();
  if (!prompt || prompt->id.empty()) prompt = node.Root().Prompt();
  activity.reset();
  // The rules word some questions only as a whole, and some abilities alike. Such a step may have a text by its kind
  // and the actions left, or by the ability that it belongs to.
  const EntityComponent& player = OrThrow(MatchEntities().GetActiveLocalPlayer());
  const EntityComponent* first = MatchEntities().Find(ChosenFirst(node));
  for (const std::string& name : {EntityValues().Fill(player, node.Kind() + ".{RemainingActions}"), node.Kind(),
                                  first ? first->EntityName() : ""})
    if (const std::string key = "prompts.step." + name; L::Has(key)) return queue(L::LT(key));
  queue(prompt ? prompt->DisplayText() : "");
}

void SelectionPromptRenderer::ResetSelectionPromptText() {
  queue({});
  DirtyUpdate();
}

void SelectionPromptRenderer::DirtyUpdate() {
  if (!Data() || Selection::Get().CurrentOffer()) return;
  const std::string text = whatOthersDo();
  if (std::exchange(activity, text) != text) queue(text);
}

// The rules tell what a person is being asked, but not what a computer is: of that, only the phase is known.
std::string SelectionPromptRenderer::whatOthersDo() const {
  const auto& seats = Data()->GetOne<ActivePlayerData>();
  const EntityComponent* player = seats.CurrentTurnPlayer();
  const auto* presence = Finder::TryFind<PlayerOnlineStatusMonitor>();
  if (player && presence && KavonMatchHub::Get().Options().IsLive() && !IsComputer(*player) &&
      player != seats.ActiveLocalPlayer() && !presence->IsOnline(player->OwningPlayerID()))
    return L::LT("hud.turn.away", {AsPlainText(ShownName(player->GetOne<NameLookup>().Name()))});
  const auto& told = Data()->GetOne<OpponentActivityData>().ActivityText();
  if (told && !told->id.empty() && !seats.LocalPlayerSelection()) return told->DisplayText();

  if (!player) return {};
  if (player == seats.ActiveLocalPlayer() && !IsComputer(*player)) return {};
  EntityValues values;
  return L::LT(values.Fill(*player, "hud.turn.{TurnPhase}"), {L::LT(values.Fill(*player, "factionnames.{Faction}"))});
}

void SelectionPromptRenderer::queue(std::string text) {
  // A gap that hasn't been seen yet would only make the line blink, and the next text late.
  if (!promptTexts.empty() && promptTexts.back().empty()) promptTexts.pop_back();
  if (promptTexts.empty() || promptTexts.back() != text) promptTexts.push_back(std::move(text));
  if (showing.Ended()) showing = Start(showInTurn());
}

Steps<Wait> SelectionPromptRenderer::showInTurn() {
  // One step ends and the next begins within a frame.
  co_yield NextFrame{};
  while (!promptTexts.empty()) {
    const std::string text = std::move(promptTexts.front());
    promptTexts.pop_front();
    promptText->SetText(text);
    showFrame();
    if (!text.empty()) co_yield Seconds{secondsForEachText};
  }
}

// Its place stays its own: a dialog that moved there would have to leave again.
void SelectionPromptRenderer::showFrame() const {
  frame->SetActive(!promptText->Text().empty());
  OrThrow(frame->Find<CanvasGroup>()).alpha = hidden == 0 ? 1 : 0;
}

Subscription SelectionPromptRenderer::HideForTutorial() {
  const auto change = [line = Ref<SelectionPromptRenderer>(this)](int by) {
    if (!line) return;
    line->hidden += by;
    line->showFrame();
  };
  change(1);
  return Subscription(this, [change](void*) { change(-1); });
}

DESCRIBE_RECORD(SelectionPromptRenderer, void, MEMBER(promptText, "promptText"), MEMBER(frame, "frame"))

}  // namespace client::match
