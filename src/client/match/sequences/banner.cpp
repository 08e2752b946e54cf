/*
 * Shows a message through the prompt system and closes it once it has been seen. Banner's
 * constructor starts the display routine and keeps its handle, while BannerBehaviour fills the
 * template from the prompt's data and adds the reading time to the opening animation. Banner then
 * checks the prompt and the handle once per frame, so a display that ends early also ends the
 * waiting.
 */
#include "client/match/sequences/banner.h"

#include <fmt/format.h>

#include <utility>
#include <vector>

#include "client/match/data/piece_data.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/moves/battle_form.h"
#include "client/match/sequences/turn_pace.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/prompts/prompter.h"
#include "foundation/commands/command_util.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// The coroutine takes `opening` by value, because it runs after AnimateOpen() has returned.
Steps<Wait> openAndStand(Steps<Wait> opening, float seconds) {
  co_yield Each(std::move(opening));
  co_yield Each(TimeToRead(seconds));
}

// Takes its own copies of the prompt and the handle, because the Banner may be destroyed while
// this still runs.
Steps<Wait> closeWhenSeen(PromptPtr prompt, RoutineHandle display) {
  while (!prompt->TheySeenMe && !display.Ended()) co_yield NextFrame{};
  prompt->Dismiss();
}

void showOrHide(Label& label, std::string text) {
  label.Object().SetActive(!text.empty());
  label.SetText(std::move(text));
}

// An empty key stays empty instead of being looked up, so that showOrHide() hides the label.
std::string textOfKey(const std::string& key) { return key.empty() ? key : L::LT(key); }

}  // namespace

// `display` is started with the member `prompt`, so `prompt` must stay declared before it in the
// class.
Banner::Banner(std::string flavor, DataCompositionPtr data, KavonModalScope scope)
    : scope(scope),
      prompt(std::make_shared<FlavoredDismissablePrompt>(std::move(data), std::vector{std::move(flavor)})),
      display(Execute(DisplayKavonPrompt(scope, prompt, {.ShowModalBG = false}))) {}

Banner::~Banner() {
  // After Close() has handed the banner to closeWhenSeen(), dismissing it here would take it away
  // before it has been read.
  if (!leftStanding) prompt->Dismiss();
}

bool Banner::IsUp() {
  const auto* prompter = KavonGenericPrompter::For(KavonModalScope::BehindUI);
  return prompter && prompter->IsPrompting();
}

// Also true while the prompter has no current prompt. An ended display or a missing prompter gives
// false, so that Close() doesn't wait for a banner that can't appear.
bool Banner::isWaiting() const {
  const auto* prompter = KavonGenericPrompter::For(scope);
  return !display.Ended() && prompter && prompter->CurrentPrompt() != prompt.get();
}

Steps<Wait> Banner::UntilSeen() const {
  while (!prompt->TheySeenMe && !display.Ended()) co_yield NextFrame{};
}

Steps<Wait> Banner::Close() const {
  if (PlayerOnlyWatches()) {
    while (isWaiting()) co_yield NextFrame{};
    leftStanding = true;
    Execute(AsCommand(closeWhenSeen(prompt, display)));
    co_return;
  }
  co_yield Each(UntilSeen());
  prompt->Dismiss();
  while (!display.Ended()) co_yield NextFrame{};
}

KavonModalScope BattleBannerScope() {
  return UseQuickBattle() ? KavonModalScope::BehindUI : KavonModalScope::CombatSelections;
}

Steps<Wait> BannerBehaviour::AnimateOpen() { return openAndStand(PromptAnims::AnimateOpen(), stands); }

void BannerBehaviour::initialize() {
  for (auto* line : Scenes::Main().FindAll<SelectionPromptRenderer>()) silence.push_back(line->Hide());
  const DataComposition& data = *prompt->PromptData;
  const auto* name = data.TryGetOne<NameLookup>();
  showOrHide(*title, name ? name->Name() : textOfKey(titleKey));
  const auto* description = data.TryGetOne<DescriptionLookup>();
  showOrHide(*message, description ? description->Description() : textOfKey(messageKey));

  const auto* score = data.TryGetOne<VictoryPointsData>();
  const int gained = score ? score->VictoryPoints().value_or(0) : 0;
  // A gain of 2 gives "+2", and a loss of 3 gives "-3". Missing data, a missing value and 0 all
  // hide the label's parent, and with it everything around the number.
  points->SetText(fmt::format("{:+}", gained));
  points->Object().Parent()->SetActive(gained != 0);

  if (const auto* image = data.TryGetOne<ImageLookup>()) {
    picture->SetShown(Content::Main().Load<Picture>(image->ImageName()));
  }
}

DESCRIBE_RECORD(BannerBehaviour, PromptAnims, MEMBER(title, "title"), MEMBER(message, "message"),
                MEMBER(points, "points"), MEMBER(picture, "picture"), MEMBER(titleKey, "titleKey"),
                MEMBER(messageKey, "messageKey"), MEMBER(stands, "stands"))

}  // namespace client::match
