/*
 * Keeps the entries of the game log and shows a stretch of them as rows in a scrolling list.
 * Entries are stored in `gameLogs` whether the log is open or not, while rows are made when it
 * opens and destroyed when it closes. The range from `shownBegin` up to `shownEnd` grows at its
 * end when entries arrive, and at its beginning when the user asks for older ones. Following new
 * entries takes two steps: beforeRowsGrow() decides whether to follow, and Event_ScrollToBottom()
 * later acts on that.
 */
#include "client/match/log/action_log.h"

#include <algorithm>
#include <stdexcept>

#include "client/core/scene/or_throw.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/renderers/entity_values.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "game/rules/kavon_game_log.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/layout.h"
#include "platform/ui/rich_text.h"
#include "platform/ui/scroll_view.h"

namespace client::match {
namespace {

// Values of the scroll bar that count as its ends.
constexpr float bottom = 0.01f;
constexpr float top = 0.999f;

// The rules call both wanderers "Wendrik", and add their characters. This gives the second one the name that it has
// everywhere else on the screen.
void nameSecondWendrik(TextVariables& variables) {
  const KavonEntities* entities = TryMatchEntities();
  const EntityComponent* second = entities ? entities->GetPlayerByFaction(Factions::SecondWendrik) : nullptr;
  if (!second) return;
  const std::string character = LowerCase(EntityValues().Fill(*second, "vorn.wendrik.{WendrikCharacter}"));
  // The endings give "[character name]" and "[character name 2]". If the second one holds this
  // player's character, only "[faction name 2]" is replaced.
  for (const std::string end : {"]", " 2]"}) {
    const std::string* key = variables.stringMap.Find("[character name" + end);
    if (key && *key == character) variables.WithVar("[faction name" + end, "secondWendrikWithColor");
  }
}

// Entries without attributes or without an index get 0. As this is the key of the row, only the
// first of them gets one.
int logIndexOf(const SerializedGameLog& log) {
  return log.attributes ? log.attributes->GetAttributeValue(TCAttributes::LogIndex, 0) : 0;
}

}  // namespace

std::string TextOf(const SerializedGameLog& log) {
  const auto stored = log.attributes ? log.attributes->GetAttributeValue(TCAttributes::LogText) : nullptr;
  if (!stored) return "";
  LocalizableTextVariables text = *stored;
  const Value* person = text.textVars.varMap.Find(std::string(KavonGameLog::PersonPlaceholder));
  // A person that isn't stored as a string keeps the value it has.
  if (const std::string* name = person ? person->As<std::string>() : nullptr)
    text.textVars.WithObject(KavonGameLog::PersonPlaceholder, AsPlainText(*name));
  nameSecondWendrik(text.textVars);
  return text.DisplayText();
}

// SetLocKey() receives the finished sentence here, not a key.
void ActionLogEntry::Init(const SerializedGameLog& gameLog) { OrThrow(body.Get()).SetLocKey(TextOf(gameLog)); }

// ---- Entries

void AttributeActionLog::onUpdate() {
  // Tries again in each frame until the match is ready or somebody has called Initialize().
  if (initializeOnStart && !initialized) readStoredLogs();
  if (logsAvailableIndicator) logsAvailableIndicator->SetActive(expanded && shownBegin > 0 && atTop());
}

void AttributeActionLog::readStoredLogs() {
  const auto* provider = Finder::TryFind<IPlaymatProvider>();
  if (!provider || !provider->Initialized()) return;
  initializeOnStart = false;  // only one attempt
  const std::vector<const IHasAttributes*> holders = provider->PlaymatChildrenNamed(logEntityName());
  // Zero holders are as wrong as two. The flag is already off here, so the error is thrown once
  // and not in each frame.
  if (holders.size() != 1)
    throw std::runtime_error(fmt::format("The playmat has {} entities named {}", holders.size(), logEntityName()));
  Initialize(holders[0]->GetAttributeValue(TCAttributes::GameLogs, {}));
}

void AttributeActionLog::Initialize(const std::vector<SerializedGameLog>& logs) {
  AddLogs(logs);
  // Set after AddLogs(), so that a first batch is only stored and addLog() makes no rows for it.
  initialized = true;
}

void AttributeActionLog::AddLogs(const std::vector<SerializedGameLog>& logs) {
  for (const SerializedGameLog& log : logs) addLog(log);
}

void AttributeActionLog::addLog(const SerializedGameLog& log) {
  gameLogs.push_back(log);
  // Starting at `shownEnd` also gives rows to entries that were stored earlier without one.
  if (expanded && initialized) showFrom(shownEnd);
}

// ---- Rows

void AttributeActionLog::Event_ToggleExpanded() {
  expanded = !expanded;
  (panel ? *panel : Object()).SetActive(expanded);
  if (!expanded) {
    // Runs while the rows still exist, so an override can still use them.
    closed();
    return cleanLogs();
  }
  // With 12 entries and 5 rows to populate, this starts at index 7. With 3 entries, it starts at
  // 0.
  shownBegin = std::max(static_cast<int>(gameLogs.size()) - logsToPopulate, 0);
  showFrom(shownBegin);
  scrolling = Start(scrollToBottom());
}

// Must run before rows are added, because they change the scroll bar. A scroll that is still under
// way counts as following, or a quick series of entries would leave the view behind.
void AttributeActionLog::beforeRowsGrow() { shouldScrollToBottom = atBottom() || !scrolling.Ended(); }

void AttributeActionLog::showFrom(int first) {
  beforeRowsGrow();
  shownEnd = static_cast<int>(gameLogs.size());
  for (int index = first; index < shownEnd; ++index) instantiateLog(index);
}

void AttributeActionLog::showOlder() {
  shouldScrollToBottom = false;
  // If `shownBegin` is 10 and 2 more are to be loaded, this is 7, so rows 9, 8 and 7 are added.
  const int first = historyLogsToLoad == 0 ? 0 : std::max(shownBegin - 1 - historyLogsToLoad, 0);
  RectTransform& rows = RectOf(OrThrow(logContainer.Get()));
  // Growth from 300 to 420 with a pivot of 0.5 shifts the view by 60.
  const float height = rows.Size().y;
  // Counts down and puts each row first, which keeps the rows in the order of the log.
  while (shownBegin > first)
    if (SceneObject* row = instantiateLog(--shownBegin)) row->SetSiblingIndex(0);
  // Without this, the height read below would not yet include the new rows.
  RebuildLayout(*logContainer);
  // The rows that are being read stay where they are.
  if (auto* view = logContainer->FindAbove<ScrollView>()) view->Shift({0, (rows.Size().y - height) * rows.Pivot().y});
}

void AttributeActionLog::ShowMore() {
  if (expanded && initialized && shownBegin > 0) showOlder();
}

SceneObject* AttributeActionLog::instantiateLog(int index) {
  const int key = logIndexOf(gameLogs[index]);
  if (instantiatedLogEntries.contains(key)) {
    LogWarning("Recieved duplicate log entry: {}, skipping instantiation", TextOf(gameLogs[index]));
    return nullptr;
  }
  SceneObject& row = OrThrow(entryTemplate.get()).Instantiate(logContainer.Get());
  ActionLogEntry& entry = OrThrow(row.Find<ActionLogEntry>());
  initializeLog(entry, index);
  instantiatedLogEntries.emplace(key, &entry);
  return &row;
}

void AttributeActionLog::cleanLogs() {
  // The map is emptied too. Otherwise, the entries would count as duplicates when the log opens
  // again.
  for (const auto& [key, entry] : std::exchange(instantiatedLogEntries, {}))
    if (entry) entry->Object().Destroy();
}

// ---- Scrolling

bool AttributeActionLog::atTop() const { return scrollbar && (scrollbar->Value() >= top || scrollbar->Size() >= 1); }
bool AttributeActionLog::atBottom() const {
  // Without a scroll bar, the list is at the bottom but never at the top, so scrollToBottom() ends
  // and HandleDragOrScroll() loads nothing.
  return !scrollbar || scrollbar->Value() <= bottom || scrollbar->Size() >= 1;
}

void AttributeActionLog::HandleDragOrScroll() {
  // Several drags can arrive while one load waits for its frame, and they must not each add a
  // batch. atTop() also ensures that there is a scroll bar for loadHistory() to read.
  if (expanded && initialized && atTop() && historyLoad.Ended()) historyLoad = Start(loadHistory());
}

Steps<Wait> AttributeActionLog::loadHistory() {
  const float before = scrollbar->Value();
  co_yield NextFrame{};
  // Add no older entries if the user has just scrolled down, away from the top.
  if (scrollbar && scrollbar->Value() >= before) showOlder();
}

void AttributeActionLog::Event_ScrollToBottom() {
  if (expanded && shouldScrollToBottom) scrolling = Start(scrollToBottom());
}

Steps<Wait> AttributeActionLog::scrollToBottom() {
  // The layout must compute the heights of new rows first.
  co_yield NextFrame{};
  co_yield NextFrame{};
  // Sets the position at least once, and again in each frame until the bar stays at the bottom,
  // since the list may still be growing.
  do {
    if (scrollbar) scrollbar->SetValue(0);
    co_yield NextFrame{};
  } while (!atBottom());
}

DESCRIBE_RECORD(ActionLogEntry, void, MEMBER(body, "body"))
// clang-format off
DESCRIBE_RECORD(AttributeActionLog, void,
                MEMBER(entryTemplate, "entryTemplate"),
                MEMBER(panel, "panel"),
                MEMBER(logContainer, "logContainer"),
                MEMBER(scrollbar, "scrollbar"),
                MEMBER(logsAvailableIndicator, "logsAvailableIndicator"),
                MEMBER(logsToPopulate, "logsToPopulate"),
                MEMBER(historyLogsToLoad, "historyLogsToLoad"),
                MEMBER(initializeOnStart, "initializeOnStart"),
                MEMBER(expanded, "expanded"),
                OPERATION(Event_ToggleExpanded, "Event_ToggleExpanded"),
                OPERATION(Event_ScrollToBottom, "Event_ScrollToBottom"),
                OPERATION(HandleDragOrScroll, "HandleDragOrScroll"))
// clang-format on
DESCRIBE_RECORD(DragOrScrollRelay, void, MEMBER(OnDragOrScroll, "onDragOrScroll"))

}  // namespace client::match
