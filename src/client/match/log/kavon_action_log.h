#pragma once

#include <set>
#include <string_view>
#include <vector>

#include "client/match/log/action_log.h"
#include "client/ui/views/entity_view.h"
#include "foundation/commands/command.h"
#include "platform/ui/event_handlers.h"

namespace client::match {

// A row with headings, a button that flies to its place, and one on which the magnifier shows its card.
class KavonActionLogEntry final : public ActionLogEntry, public MoveHandler {
 public:
  // Seen behind every other row.
  Ref<SceneObject> tintBacker;
  Ref<SceneObject> focusButton;
  Ref<EntityView> cardZarqButton;
  float headerFontSize = 32;
  float subheaderFontSize = 28;
  // Off: no row has either button. Counts before Init().
  bool enableButtons = true;

  void Init(const SerializedGameLog& gameLog) override;
  void Event_ZoomToArea();
  // Marks it as taken back.
  void Event_Undo();
  // Up from the first row leads to older ones.
  void Moved(MoveData& move) override;

  RECORD(KavonActionLogEntry);

 private:
  void onDestroy() override;

  EntityID focusEntity;
  EntityID dummyCardEntity;
};

// The log of this game. An entry that takes another one back has no row: the other one is marked, whenever it
// gets its row.
class KavonActionLog final : public AttributeActionLog {
 public:
  // Off where the board is not in sight.
  bool enableButtons = true;

  // Flies there, and marks the place for as long as the log is open.
  void ShowPlace(EntityID place);

  RECORD(KavonActionLog);

 private:
  void closed() override;
  void addLog(const SerializedGameLog& log) override;
  void initializeLog(ActionLogEntry& entry, int index) override;

  std::set<int> undone;  // by their LogIndex
  Subscription placeShown;
};

// Lets the log read what a continued match has stored.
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
