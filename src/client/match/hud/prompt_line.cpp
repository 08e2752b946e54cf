#include "client/match/hud/prompt_line.h"

#include <utility>

#include "client/match/nodes/selection.h"
#include "client/match/selection/responder.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

constexpr double secondsForEachText = 0.15;

}  // namespace

void SelectionPromptRenderer::start() {
  steps = KavonSelectionResponder::Get().OnPromptLine.Listen(
      [this](const SelectionNode* node) { node ? SetSelectionPromptText(*node) : ResetSelectionPromptText(); });
}

void SelectionPromptRenderer::SetSelectionPromptText(const SelectionNode& node) {
  auto prompt = node.Prompt();
  if (!prompt || prompt->id.empty()) prompt = node.Root().Prompt();
  selectionString = prompt ? prompt->DisplayText() : "";
  queue(selectionString);
}

void SelectionPromptRenderer::ResetSelectionPromptText() {
  selectionString.clear();
  queue({});
}

void SelectionPromptRenderer::versionChanged() {
  if (!selectionString.empty() || Selection::Get().CurrentOffer()) return;
  if (Data()->GetOne<ActivePlayerData>().LocalPlayerSelection()) return;
  queue(Model()->ActivityText() ? Model()->ActivityText()->DisplayText() : "");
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
    frame->SetActive(!text.empty());
    if (!text.empty()) co_yield Seconds{secondsForEachText};
  }
}

DESCRIBE_RECORD(SelectionPromptRenderer, void, MEMBER(promptText, "promptText"), MEMBER(frame, "frame"))

}  // namespace client::match
