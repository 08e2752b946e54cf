#include "client/match/log/kavon_action_log.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/magnifier/beside.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/prompts/selection_behaviours.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/responder.h"
#include "client/match/sequences/watching.h"
#include "client/shell/prompts/prompter.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

// The sorting order of the open log. The prompts of questions have 150 to 180, and the dialogs of lessons over them
// 190.
constexpr int inFrontOfQuestions = 185, behindQuestions = 95;

// Returns whether the player has opened a page, the shop or cards, and not put them aside. These lie in front of the
// log and of questions.
bool looksSomethingUp() {
  const auto* prompter = KavonGenericPrompter::For(KavonModalScope::PlaymatReveals);
  const IPrompt* shown = prompter ? prompter->CurrentPrompt() : nullptr;
  const auto* question = dynamic_cast<const SelectionPrompt*>(shown);
  const auto* aside = SelectionPromptBehaviour::Minimized();
  return shown && !(question && question->Step) && !(aside && aside->Prompt() == shown);
}

}  // namespace

void KavonActionLogEntry::Init(const SerializedGameLog& gameLog) {
  ActionLogEntry::Init(gameLog);
  const ReadOnlyAttributes& entry = OrThrow(gameLog.attributes.get());
  if (const std::optional<LogHeaders> header = entry.GetAttributeValue(KavonAttributes::LogHeaderType)) {
    Label& label = OrThrow(body->Object().Find<Label>());
    label.SetStyle("heading");
    label.SetAligned(Alignment::Center);
    label.SetFontSize(header == LogHeaders::Header ? headerFontSize : subheaderFontSize);
  }
  tintBacker->SetActive(entry.GetAttributeValue(TCAttributes::LogIndex, 0) % 2 == 0);

  KavonEntities* const entities = enableButtons ? TryMatchEntities() : nullptr;
  const EntityComponent* place =
      entities ? PlaceOnMap(entities->Find(entry.GetAttributeValue(KavonAttributes::ZoomArea))) : nullptr;
  focusEntity = place ? place->ID() : EntityID();
  focusButton->SetActive(place != nullptr);

  const EntityComponent* card =
      entities ? entities->Find(entry.GetAttributeValue(KavonAttributes::ActionLogCard)) : nullptr;
  cardZarqButton->Object().SetActive(card != nullptr);
  if (!card) return;
  // The button shows a copy of the card, because the text of the card itself depends on the player who has it. If the
  // card is in a hand by now, its text could reveal whose hand that is.
  EntityComponent& copy = entities->CreateTemporaryEntity(card->EntityName(), card->Attributes());
  dummyCardEntity = copy.ID();
  cardZarqButton->Init(&copy, nullptr);
}

void KavonActionLogEntry::onDestroy() {
  if (KavonEntities* entities = dummyCardEntity ? TryMatchEntities() : nullptr) entities->Remove(dummyCardEntity);
}

void KavonActionLogEntry::Event_ZoomToArea() { OrThrow(Object().FindAbove<KavonActionLog>()).ShowPlace(focusEntity); }

void KavonActionLogEntry::Moved(MoveData& move) {
  if (move.direction == MoveDirection::Up && Object().SiblingIndex() == 0)
    OrThrow(Object().FindAbove<KavonActionLog>()).ShowMore();
}

void KavonActionLogEntry::Event_Undo() { body->SetLocKey(L::LT("actionlog.undone", {body->LocKey()})); }

void KavonActionLog::addLog(const SerializedGameLog& log) {
  const std::optional<int> target = OrThrow(log.attributes.get()).GetAttributeValue(TCAttributes::ActionLogUndoIndex);
  if (!target) {
    AttributeActionLog::addLog(log);
    return Event_ScrollToBottom();
  }
  const auto row = instantiatedLogEntries.find(*target);
  if (!undone.insert(*target).second || row == instantiatedLogEntries.end()) return;
  beforeRowsGrow();  // the text that marks an entry as undone may need another line
  dynamic_cast<KavonActionLogEntry&>(*row->second).Event_Undo();
  Event_ScrollToBottom();
}

void KavonActionLog::onUpdate() {
  AttributeActionLog::onUpdate();
  const bool opens = !std::exchange(wasExpanded, expanded) && expanded;
  if (!expanded || !panel) return;
  // If the player has opened the log over a question in a prompt, it lies in front of that. Otherwise, Escape would
  // leave the question instead of closing the log. A question that comes back after it was put aside lies in front.
  isInFront = (opens || isInFront) && KavonSelectionResponder::Get().AsksInPrompt() &&
              !SelectionPromptBehaviour::QuestionIsAside();
  if (auto* canvas = panel->Find<Canvas>())
    canvas->sortingOrder = isInFront && !looksSomethingUp() ? inFrontOfQuestions : behindQuestions;
  constexpr float gap = 8;
  float bottom = 0;
  for (const FreeBelowLog* free : Listed<FreeBelowLog>::All())
    if (IsLive(*free)) bottom = std::max(bottom, RectOf(*free).Size().y + gap);
  RectTransform& area = RectOf(*panel);
  if (std::abs(area.OffsetMin().y - bottom) < 1) return;
  beforeRowsGrow();
  area.SetOffsets({0, bottom}, {0, 0});
  Event_ScrollToBottom();
}

void KavonActionLog::ShowPlace(EntityID place) {
  marking.Stop();
  marking = Start(mark(place));
  hasMovedCamera = true;
  Execute(CameraLocationManager::Get().GoToLocationCommand(place, "Default", true, true));
}

Steps<Wait> KavonActionLog::mark(EntityID place) const {
  constexpr double secondsToFind = 4;
  const Subscription marked = KavonHintManager::Get().Hold(place, Hints::Meant);
  co_yield RealSeconds{secondsToFind};
}

void KavonActionLog::Uncover(const std::vector<SceneObject*>& objects) {
  if (!expanded || !panel) return;
  const auto isCovered = [&](const SceneObject* object) {
    const Rect covered = ScreenAreaOf(*object).Intersection(ScreenAreaOf(*panel));
    return covered.width > 0 && covered.height > 0;
  };
  if (std::ranges::any_of(objects, isCovered)) Event_ToggleExpanded();
}

void KavonActionLog::closed() {
  marking.Stop();
  if (!std::exchange(hasMovedCamera, false)) return;
  CameraLocationManager& camera = CameraLocationManager::Get();
  if (camera.IsWherePlayerLeftIt()) return;  // they have moved it since
  Execute(IsOwnTurn() ? camera.FlightBack(MatchEntities().GetActiveLocalPlayerID()) : camera.GoToFullBoardCommand());
}

void KavonActionLog::initializeLog(ActionLogEntry& entry, int index) {
  auto& row = dynamic_cast<KavonActionLogEntry&>(entry);
  row.enableButtons = enableButtons;
  AttributeActionLog::initializeLog(row, index);
  if (undone.contains(gameLogs[index].attributes->GetAttributeValue(TCAttributes::LogIndex, 0))) row.Event_Undo();
}

bool MatchPlaymatProvider::Initialized() const { return TryMatchEntities() != nullptr; }

std::vector<const IHasAttributes*> MatchPlaymatProvider::PlaymatChildrenNamed(std::string_view entityName) const {
  std::vector<const IHasAttributes*> named;
  for (const EntityComponent* child : MatchEntities().Playmat()->Children())
    if (child->EntityName() == entityName) named.push_back(child);
  return named;
}

Steps<Wait> GameLogEffectCommand::execute() {
  Finder::FindOrThrow<KavonActionLog>().AddLogs({log});
  co_return;
}

DESCRIBE_RECORD(KavonActionLogEntry, ActionLogEntry, MEMBER(tintBacker, "tintBacker"),
                MEMBER(focusButton, "focusButton"), MEMBER(cardZarqButton, "cardZarqButton"),
                MEMBER(headerFontSize, "headerFontSize"), MEMBER(subheaderFontSize, "subheaderFontSize"),
                OPERATION(Event_ZoomToArea, "Event_ZoomToArea"))
DESCRIBE_RECORD(FreeBelowLog, void)
DESCRIBE_RECORD(KavonActionLog, AttributeActionLog, MEMBER(enableButtons, "enableButtons"))
DESCRIBE_RECORD(MatchPlaymatProvider, void)

}  // namespace client::match
