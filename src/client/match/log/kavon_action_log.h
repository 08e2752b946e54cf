#pragma once

#include <set>
#include <string_view>
#include <vector>

#include "client/match/log/action_log.h"
#include "client/ui/views/entity_view.h"
#include "foundation/commands/command.h"
#include "platform/ui/event_handlers.h"
#include "platform/ui/live.h"

namespace client::match {

// A row of the log, which can also be a heading. It can have two buttons. `focusButton` moves the camera to the place
// where the event happened. While the pointer rests on `cardZarqButton`, the magnifier shows the card that the entry is
// about.
class KavonActionLogEntry final : public ActionLogEntry, public MoveHandler {
 public:
  // A background that is active if the LogIndex of the entry is even.
  Ref<SceneObject> tintBacker;
  Ref<SceneObject> focusButton;
  Ref<EntityView> cardZarqButton;
  float headerFontSize = 32;
  float subheaderFontSize = 28;
  // If false, the row has neither `focusButton` nor `cardZarqButton`. Must be set before Init().
  bool enableButtons = true;

  void Init(const SerializedGameLog& gameLog) override;
  void Event_ZoomToArea();
  // Marks the entry as undone.
  void Event_Undo();
  // If the player moves the selection up from the first row, adds rows with older entries.
  void Moved(MoveData& move) override;

  RECORD(KavonActionLogEntry);

 private:
  void onDestroy() override;

  EntityID focusEntity;
  EntityID dummyCardEntity;
};

// Belongs on what the open log must leave free at its lower end: the player's crafted cards, some of which are choices.
class FreeBelowLog final : public Component {
 public:
  RECORD(FreeBelowLog);

 private:
  const Listed<FreeBelowLog> listed{*this};
};

// The log of this game. An entry that undoes another one has no row of its own. Instead, the other one is marked, as
// soon as it has a row.
class KavonActionLog final : public AttributeActionLog {
 public:
  // Whether rows can have buttons. Must be false where the board can't be seen.
  bool enableButtons = true;

  // Moves the camera to the place, and marks the place for a moment. A lasting mark would hide that the place can be
  // chosen, and look like a part of what a computer does next.
  void ShowPlace(EntityID place);
  // Closes the log if it covers any of these objects.
  void Uncover(const std::vector<SceneObject*>& objects);

  RECORD(KavonActionLog);

 private:
  void onUpdate() override;
  void closed() override;
  void addLog(const SerializedGameLog& log) override;
  void initializeLog(ActionLogEntry& entry, int index) override;
  Steps<Wait> mark(EntityID place) const;

  std::set<int> undone;  // the LogIndex of each entry that was undone
  RoutineHandle marking;
  bool hasMovedCamera = false;
  bool wasExpanded = false;
  bool isInFront = false;
};

// Lets the log read the entries that a resumed match has stored.
class MatchPlaymatProvider final : public Component, public IPlaymatProvider {
 public:
  bool Initialized() const override;
  std::vector<const IHasAttributes*> PlaymatChildrenNamed(std::string_view entityName) const override;

  RECORD(MatchPlaymatProvider);
};

// Adds an entry to the log of the playmat.
class GameLogEffectCommand final : public Command {
 public:
  explicit GameLogEffectCommand(const GameLogEffect& message) : log(message.log) {}

 private:
  Steps<Wait> execute() override;

  const SerializedGameLog log;
};

}  // namespace client::match
