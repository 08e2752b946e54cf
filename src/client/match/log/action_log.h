#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/match.h"
#include "client/ui/text/rich_text_localizer.h"
#include "engine/entities/game_log.h"
#include "platform/scene/scene_event.h"
#include "platform/scene/template.h"
#include "platform/ui/scroll_bar.h"

namespace client::match {

// The service through which the action log reads the entities of a running match.
class IPlaymatProvider {
 public:
  virtual ~IPlaymatProvider() = default;

  // Returns whether the state of the match has arrived.
  virtual bool Initialized() const = 0;
  virtual std::vector<const IHasAttributes*> PlaymatChildrenNamed(std::string_view entityName) const = 0;
};

// Returns the text of an entry in the user's language.
std::string TextOf(const SerializedGameLog& log);

// One row of the action log.
class ActionLogEntry : public Component {
 public:
  Ref<RichTextLocalizer> body;

  virtual void Init(const SerializedGameLog& gameLog);

  RECORD(ActionLogEntry);
};

// Shows the game log as a list, the newest entry at the bottom. It keeps all entries, but has rows only while it is
// open: for the newest few, and for older ones as the person scrolls up to them.
class AttributeActionLog : public Component {
 public:
  TemplatePtr entryTemplate;  // has an ActionLogEntry on its root object
  // The object that opens and closes. If empty, this component's own object.
  Ref<SceneObject> panel;
  Ref<SceneObject> logContainer;
  Ref<ScrollBar> scrollbar;
  // Active while the list is scrolled to the top and there are older entries.
  Ref<SceneObject> logsAvailableIndicator;
  // How many rows the log has when it opens.
  int logsToPopulate = 5;
  // Scrolling to the top adds one older entry, and this many more. 0 adds all older entries.
  int historyLogsToLoad = 2;
  // If true, reads the entries that the match has stored, as soon as there is a match. Otherwise, somebody must call
  // Initialize().
  bool initializeOnStart = true;

  // Returns whether Initialize() was called. Until then, new entries are stored, but not shown.
  bool Initialized() const { return initialized; }
  void Initialize(const std::vector<SerializedGameLog>& logs);
  void AddLogs(const std::vector<SerializedGameLog>& logs);

  // Opens or closes the log and its panel.
  void Event_ToggleExpanded();
  // Called after entries were added. Scrolls to them, unless the user has scrolled up to read.
  void Event_ScrollToBottom();
  // Adds older entries, if there are any.
  void ShowMore();
  // Called at each drag and turn of the wheel. Adds older entries if the list is scrolled to the top.
  void HandleDragOrScroll();

  RECORD(AttributeActionLog);

 protected:
  AttributeActionLog() = default;
  void onUpdate() override;

  virtual std::string logEntityName() const { return "LogHolder"; }
  virtual void addLog(const SerializedGameLog& log);
  virtual void initializeLog(ActionLogEntry& entry, int index) { entry.Init(gameLogs[index]); }
  virtual void closed() {}
  // Records for Event_ScrollToBottom() whether the user has scrolled up.
  void beforeRowsGrow();

  bool expanded = false;
  std::vector<SerializedGameLog> gameLogs;                    // in the order in which they came
  std::map<int, Ref<ActionLogEntry>> instantiatedLogEntries;  // by their LogIndex

 private:
  void readStoredLogs();
  void showFrom(int first);
  void showOlder();
  // Creates the row for an entry of `gameLogs`, below all others. Returns nullptr if the entry has a row already.
  SceneObject* instantiateLog(int index);
  void cleanLogs();
  Steps<Wait> loadHistory();
  Steps<Wait> scrollToBottom();
  // A list that is entirely visible is at both ends.
  bool atTop() const;
  bool atBottom() const;

  bool initialized = false;
  // Rows were made for this stretch of `gameLogs`.
  int shownBegin = 0;
  int shownEnd = 0;
  bool shouldScrollToBottom = true;
  // While this runs, the view counts as being at the bottom.
  RoutineHandle scrolling;
  RoutineHandle historyLoad;
};

// Raises an event when the user drags its object, or turns the wheel over it.
class DragOrScrollRelay final : public Component, public DragHandler, public ScrollHandler {
 public:
  SceneEvent<> OnDragOrScroll;

  void Dragged(PointerData&) override { OnDragOrScroll.Raise(); }
  void Scrolled(PointerData&) override { OnDragOrScroll.Raise(); }

  RECORD(DragOrScrollRelay);
};

}  // namespace client::match
