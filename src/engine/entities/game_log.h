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

// Shows the players a new entry.
struct GameLogEffect : EffectMessage {
  SerializedGameLog log;

  GameLogEffect() = default;
  explicit GameLogEffect(SerializedGameLog log) : log(std::move(log)) {}
  DESCRIBED(GameLogEffect);
};

// An entry of the game log: a text, and whatever else the game says about it.
class GameLog : public ObjectAttributes {
 public:
  explicit GameLog(std::string_view text, TextVariables variables = {});
};

// A match that keeps a log.
class IHasGameLogs {
 public:
  virtual ~IHasGameLogs() = default;

  // The match itself.
  virtual Match& self() = 0;
  // The entity that keeps the log. Where there is none, the first entry makes one, and calls it by that name.
  virtual Entity*& LogHolder() = 0;
  virtual std::string GetLogHolderName() const = 0;
};

// Adds an entry: `co_yield AddGameLog(GameLog("Log.Reshuffle"), match);`. One that belongs to a step that can be taken
// back goes with it: `co_yield AddGameLog(log, match, undoNode);`.
ActionPtr AddGameLog(GameLog log, IHasGameLogs& match, UndoNode* undoNode = nullptr);

// Takes back the entries of a step. They stay in the log; a new entry for each tells that it doesn't count any more.
Steps<ActionPtr> UndoGameLogs(IHasGameLogs* match, UndoNode* undoNode);

}  // namespace engine
