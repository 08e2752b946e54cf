#include "client/match/lessons/tutorial_prompt.h"

#include <algorithm>
#include <optional>
#include <string_view>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/battle/battle_director.h"
#include "client/match/hud/prompt_line.h"
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/create_input_context.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/lessons/tutorial_constants.h"
#include "game/lessons/tutorial_step.h"
#include "platform/app.h"
#include "platform/content/content.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"
#include "runtime/scene.h"

namespace client::match {
namespace {

// The tags of dialogs that introduce a lesson. If a tag has a faction, the dialog shows the portrait of that faction,
// unless the lesson sets another picture.
constexpr std::pair<std::string_view, std::optional<Factions>> introductions[] = {
    {TutorialConstants::IntroDialog, std::nullopt},
    {TutorialConstants::CatDialog, Factions::OstrelBryx},
    {TutorialConstants::SkerraDialog, Factions::SkerraDynasties},
    {TutorialConstants::FenlowDialog, Factions::FenlowAlliance},
    {TutorialConstants::WendrikDialog, Factions::Wendrik},
    {TutorialConstants::VessaDialog, Factions::VessaCult},
    {TutorialConstants::EbblingDialog, Factions::EbblingCompany},
};

// Returns the picture's path. `image` names a faction or a card.
std::string picturePathOf(const std::string& image) {
  if (image.empty()) return {};
  return (EnumUtil::TryParse<Factions>(image) ? "art/portraits/" : "art/cards/") + image;
}

// Returns whether Return, Enter or Space was pressed for the dialog. Returns false while a control is selected, because
// the keys then press that control.
bool continueKeyWasPressed() {
  const EventSystem* events = EventSystem::Current();
  if (events && events->Selected()) return false;
  const auto& keys = Platform::Main().Input().keys;
  const bool pressed = keys.Pressed(Key::Return) || keys.Pressed(Key::KeypadEnter) || keys.Pressed(Key::Space);
  auto* contexts = FindOnEventSystem<InputContextManager>();
  return pressed && (!contexts || contexts->TakesPress(nullptr));
}

}  // namespace

TutorialPrompt::TutorialPrompt(const KavonTutorialAction& step)
    : Text(step.text),
      Portrait(picturePathOf(step.image)),
      endsWithContinue(step.dialogType == TutorialDialogType::ClickToContinue) {
  AwaitsContinue = endsWithContinue;
  TemplateLookupTags = step.tags;
  for (const auto& [look, faction] : introductions) {
    if (std::ranges::count(step.tags, look) == 0) continue;
    TemplateLookupTags.push_back("Introduction");
    if (faction && Portrait.empty()) Portrait = picturePathOf(EnumUtil::ToString(*faction));
  }
  if (std::ranges::count(step.tags, "NoAvatar") > 0) Portrait.clear();
}

void TutorialPrompt::Continue() {
  if (endsWithContinue) return Dismiss();
  AwaitsContinue = false;
}

void TutorialPromptBehaviour::initialize() {
  const std::string& picture = Prompt()->Portrait;
  portrait->Object().SetActive(!picture.empty());
  if (!picture.empty()) portrait->SetShown(Content::Main().Load<Picture>(picture));
  for (auto* line : Scenes::Main().FindAll<SelectionPromptRenderer>()) silence.push_back(line->Hide());
  draw();
}

void TutorialPromptBehaviour::onUpdate() {
  if (!prompt) return;
  draw();
  // While a page or a question covers the button, keys go there instead.
  const auto* button = buttons->FindBelow<Selectable>();
  const bool isInFront = button && !IsOutOfSight(*button);
  OrThrow(buttons->Find<CreateHeirarchicalInputContext>()).SetEnabled(isInFront);
  if (prompt->TheySeenMe && isInFront && continueKeyWasPressed()) Event_Continue();
}

void TutorialPromptBehaviour::draw() {
  buttons->SetActive(Prompt()->AwaitsContinue);
  const bool isNew = std::exchange(drawn, Prompt()->Text) != Prompt()->Text;
  // The words may change while the dialog is open, because they depend on the device that the player uses.
  const std::uint64_t words = L::Localizer().Version();
  if (std::exchange(drawnWords, words) == words && !isNew) return;
  text->SetText(drawn ? drawn->DisplayText() : "");
  if (!isNew) return;
  if (auto* contexts = FindOnEventSystem<InputContextManager>()) contexts->PressGuard.Begin();
}

void TutorialPromptBehaviour::Event_Continue() {
  if (Prompt()->AwaitsContinue && !BattleDirector::WasJustHurried()) Prompt()->Continue();
}

DESCRIBE_RECORD(TutorialPromptBehaviour, void, MEMBER(text, "text"), MEMBER(portrait, "portrait"),
                MEMBER(buttons, "buttons"), OPERATION(Event_Continue, "Event_Continue"))

}  // namespace client::match
