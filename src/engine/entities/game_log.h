#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/actions/action.h"
#include "foundation/attributes/object_attributes.h"
#include "foundation/json/class_info.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/effects.h"

// The game log tells the players what happened in the match. It is kept by an entity and saved with it.
namespace engine {

class UndoNode;

// An entry of the game log as it is stored and sent.
struct SerializedGameLog {
  std::shared_ptr<ReadOnlyAttributes> attributes;

  std::string ToString() const;
  RECORD(SerializedGameLog);
};

// Shows the players a new entry of the game log.
struct GameLogEffect : EffectMessage {
  SerializedGameLog log;

  GameLogEffect() = default;
  explicit GameLogEffect(SerializedGameLog log) : log(std::move(log)) {}
  DESCRIBED(GameLogEffect);
};

// An entry of the game log: a text, and any other attributes that the game adds.
class GameLog : public ObjectAttributes {
 public:
  explicit GameLog(std::string_view text, TextVariables variables = {});
};

// A match that keeps a log.
class IHasGameLogs {
 public:
  virtual ~IHasGameLogs() = default;

  virtual Match& self() = 0;
  // Returns the entity that keeps the log. If it is null, AddGameLog() creates the entity, with the name that
  // GetLogHolderName() returns, and stores it in the returned reference.
  virtual Entity*& LogHolder() = 0;
  virtual std::string GetLogHolderName() const = 0;
};

// Adds an entry to the game log: `co_yield AddGameLog(GameLog("Log.Reshuffle"), match);`. If the entry belongs to a
// step that can be undone, pass the undo node of that step, so that the entry is undone as well.
ActionPtr AddGameLog(GameLog log, IHasGameLogs& match, UndoNode* undoNode = nullptr);

// Undoes the log entries of a step. They stay in the log, but for each of them a new entry says that it no longer
// counts.
Steps<ActionPtr> UndoGameLogs(IHasGameLogs* match, UndoNode* undoNode);

}  // namespace engine
