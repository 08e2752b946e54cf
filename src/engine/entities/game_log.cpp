#include "engine/entities/game_log.h"

#include <algorithm>

#include "engine/actions/entity_actions.h"
#include "engine/actions/message_action.h"
#include "engine/match.h"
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

using GameLogs = std::vector<SerializedGameLog>;

// How many older entries stay when one is added.
constexpr std::size_t maxLogs = 200;

int nextGameLogIndex(const GameLogs& logs) {
  int next = 0;
  for (const SerializedGameLog& log : logs) {
    next = std::max(next, log.attributes->GetAttributeValue(TCAttributes::LogIndex, 0) + 1);
  }
  return next;
}

class LogAction : public Action {
 public:
  LogAction(GameLog log, IHasGameLogs& match, UndoNode* undoNode)
      : Action(match.self()), log(std::move(log)), matchWithGameLogs(match), undoNode(undoNode) {}

 private:
  Steps<ActionPtr> execute() override {
    if (!matchWithGameLogs.LogHolder()) {
      matchWithGameLogs.LogHolder() = &Create<Entity>(match, matchWithGameLogs.GetLogHolderName());
      co_yield Make<AddEntity>(*matchWithGameLogs.LogHolder());
    }
    if (undoNode) {
      std::vector<int> indices = undoNode->GetAttributeValue(TCAttributes::LogIndices, {});
      indices.push_back(nextGameLogIndex(logs()));
      co_yield undoNode->ChangeAttribute(TCAttributes::LogIndices, std::move(indices));
    }
    co_yield Play(Make<GameLogEffect>(add()), match);
  }

  GameLogs logs() const { return matchWithGameLogs.LogHolder()->GetAttributeValue(TCAttributes::GameLogs, {}); }

  SerializedGameLog add() {
    GameLogs kept = logs();
    log.SetAttribute(TCAttributes::LogIndex, nextGameLogIndex(kept));
    SerializedGameLog added{log.SerializeAttributes()};
    if (kept.size() > maxLogs) kept.erase(kept.begin(), kept.end() - maxLogs);
    kept.push_back(added);
    matchWithGameLogs.LogHolder()->SetAttribute(TCAttributes::GameLogs, std::move(kept));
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
    co_yield AddGameLog(cancel, *match);
  }
}

}  // namespace engine
