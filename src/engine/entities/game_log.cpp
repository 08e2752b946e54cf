/*
 * Adds entries to the game log and cancels them again. The action creates the entity that keeps
 * the log if there is none, numbers the entry, stores it in an attribute of that entity and then
 * plays an effect with the same snapshot. Given an undo node, it first notes the entry's number
 * there. Undoing reads these numbers and adds a cancelling entry for each.
 */
#include "engine/entities/game_log.h"

#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/match/match.h"
#include "engine/tc_attributes.h"
#include "engine/undo/undo_node.h"

namespace engine {

// clang-format off
DESCRIBE_RECORD(SerializedGameLog, void,
                MEMBER(attributes, "attributes"))

DESCRIBE(GameLogEffect, EffectMessage,
         MEMBER(log, "log"))
// clang-format on

namespace {

// How many older entries are kept when a new one is added.
constexpr std::size_t maxLogs = 200;

class LogAction : public Action {
 public:
  LogAction(GameLog log, IHasGameLogs& match, UndoNode* undoNode)
      : Action(match.self()), log(std::move(log)), matchWithGameLogs(match), undoNode(undoNode) {}

 private:
  Steps<ActionPtr> execute() override {
    if (!matchWithGameLogs.LogHolder()) {
      // This must come before the other steps, because storedLogs() dereferences the holder.
      matchWithGameLogs.LogHolder() = &Create<Entity>(match, matchWithGameLogs.GetLogHolderName());
      co_yield Make<AddEntity>(*matchWithGameLogs.LogHolder());
    }
    if (undoNode) {
      std::vector<int> indices = undoNode->GetAttributeValue(TCAttributes::LogIndices, {});
      // add() works out this number again, so no other entry may be added before it runs.
      indices.push_back(nextIndex(storedLogs()));
      co_yield undoNode->ChangeAttribute(TCAttributes::LogIndices, std::move(indices));
    }
    co_yield Play(Make<GameLogEffect>(add()), match);
  }

  std::vector<SerializedGameLog> storedLogs() const {
    return matchWithGameLogs.LogHolder()->GetAttributeValue(TCAttributes::GameLogs, {});
  }

  // Returns the index for a new entry, which is one higher than the index of the last entry.
  static int nextIndex(const std::vector<SerializedGameLog>& logs) {
    // Counts on from the last entry, not from the size, so that dropping old entries never repeats
    // a number: if entries 1 to 201 are stored, the next one is 202.
    return logs.empty() ? 0 : logs.back().attributes->GetAttributeValue(TCAttributes::LogIndex, 0) + 1;
  }

  SerializedGameLog add() {
    std::vector<SerializedGameLog> logs = storedLogs();
    // Set before the snapshot is taken, so that the stored entry has its number.
    log.SetAttribute(TCAttributes::LogIndex, nextIndex(logs));
    const SerializedGameLog added{log.Snapshot()};
    // If 201 entries are stored, the oldest is dropped and the new one makes 201 again.
    if (logs.size() > maxLogs) logs.erase(logs.begin(), logs.end() - maxLogs);
    logs.push_back(added);
    matchWithGameLogs.LogHolder()->SetAttribute(TCAttributes::GameLogs, std::move(logs));
    return added;
  }

  GameLog log;
  IHasGameLogs& matchWithGameLogs;
  UndoNode* undoNode;
};

}  // namespace

std::string SerializedGameLog::ToString() const {
  const auto text = attributes ? attributes->GetAttributeValue(TCAttributes::LogText) : nullptr;
  return "SerializedGameLog: " + (text ? text->DisplayText() : "");
}

GameLog::GameLog(std::string_view text, TextVariables variables) {
  SetAttribute(TCAttributes::LogText, Make<LocalizableTextVariables>(text, std::move(variables)));
}

ActionPtr AddGameLog(GameLog log, IHasGameLogs& match, UndoNode* undoNode) {
  return Make<LogAction>(std::move(log), match, undoNode);
}

Steps<ActionPtr> UndoGameLogs(IHasGameLogs* match, UndoNode* undoNode) {
  for (const int index : undoNode->GetAttributeValue(TCAttributes::LogIndices, {})) {
    GameLog cancel("Cancel.GameLog", {"[index]", index});
    cancel.SetAttribute(TCAttributes::ActionLogUndoIndex, index);
    // Without an undo node, the cancelling entry isn't noted as part of the step.
    co_yield AddGameLog(cancel, *match);
  }
}

}  // namespace engine
