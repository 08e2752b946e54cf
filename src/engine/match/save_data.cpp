/*
 * Describes the records of saved matches for JSON, derives their file names, and trims what the
 * viewer has already seen. SaveData is the match itself and SaveMetaData its entry in a list. Both
 * build their names from the ID and the scenario in the same way, so either one leads to the same
 * file as long as these two members agree. `viewer` isn't among the described members, so it has
 * to be set again after loading before ViewerHasCaughtUp() can find that person's entry.
 */
#include "engine/match/save_data.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "foundation/util/text.h"

namespace engine {
namespace {

// Returns the name that older versions gave to the file of a match. It begins with the scenario, if any. This may be
// any text, and is left out if it could lead to another folder.
std::string legacyFileName(const GameID& gameID, std::string_view scenario) {
  // The scenario "intro" gives "intro-" and the ID, while "a/b" or "a..b" gives the ID alone. The
  // colon is refused because it can follow a drive letter on Windows.
  const bool plain = scenario.find_first_of("/\\:") == scenario.npos && scenario.find("..") == scenario.npos;
  return scenario.empty() || !plain ? gameID.ToString() : fmt::format("{}-{}", scenario, gameID.ToString());
}

}  // namespace

// clang-format off
DESCRIBE_RECORD(PlayerSaveData, void,
                MEMBER(lastState, "lastState"),
                MEMBER(displayActions, "displayActions"),
                MEMBER(actionsBeforeCurrentState, "actionsBeforeCurrentState"),
                MEMBER(told, "told"))

DESCRIBE_RECORD(PlayerInfoSaveData, void,
                MEMBER(accountID, "accountID"),
                MEMBER(screenName, "screenName"),
                MEMBER(isHuman, "isHuman"),
                MEMBER(aiLevel, "aiLevel"))

DESCRIBE_RECORD(SaveData, void,
                MEMBER(gameID, "gameID"),
                MEMBER(currentState, "currentState"),
                MEMBER(activePlayer, "activePlayer"),
                MEMBER(selectionPlayers, "selectionPlayers"),
                MEMBER(playerStates, "playerStates"),
                MEMBER(turnNumber, "turnNumber"),
                MEMBER(lastPlayed, "lastPlayed"),
                MEMBER(createdAt, "createdAt"),
                MEMBER(orderedPlayers, "orderedPlayers"),
                MEMBER(scenarioKey, "scenarioKey"),
                MEMBER(matchType, "matchType"))

DESCRIBE_RECORD(SaveMetaData, void,
                MEMBER(gameID, "gameID"),
                MEMBER(options, "options"),
                MEMBER(names, "names"),
                MEMBER(activePlayer, "activePlayer"),
                MEMBER(selectionPlayers, "selectionPlayers"),
                MEMBER(turnNumber, "turnNumber"),
                MEMBER(createdAt, "createdAt"),
                MEMBER(lastMove, "lastMove"),
                MEMBER(lastPlayed, "lastPlayed"),
                MEMBER(scenarioKey, "scenarioKey"),
                MEMBER(gameName, "gameName"),
                MEMBER(gameResults, "gameResults"),
                MEMBER(matchType, "matchType"))
// clang-format on

std::string PlayerInfoSaveData::ToString() const {
  return fmt::format("PlayerInfoSaveData({},{},{},{})", accountID.ToString(), screenName, TrueOrFalse(isHuman),
                     aiLevel);
}

// Does nothing if the viewer has no entry in `playerStates`. Otherwise the stored state moves
// forward and the messages that it makes superfluous go, so both must change together: a state
// without its later messages, or with messages from before it, would show the match wrongly.
void SaveData::ViewerHasCaughtUp() {
  PlayerSaveData* view = playerStates.Find(viewer);
  if (!view) return;
  view->lastState = currentState;
  const auto first = view->displayActions.begin();
  // With 5 messages, of which 3 came before the current state, the first 3 go and the last 2 stay.
  // The count must never exceed the number of messages, or the range would end beyond the vector.
  view->displayActions.erase(first, first + view->actionsBeforeCurrentState);
  // The remaining messages all came after the state. Without the reset, a second call would delete
  // them too.
  view->actionsBeforeCurrentState = 0;
}

std::string SaveData::GetSaveFileName() const { return gameID.ToString(); }
std::string SaveData::GetLegacyFilename() const { return legacyFileName(gameID, scenarioKey); }

std::string SaveMetaData::NameForAccountID(const AccountID& account) const {
  // Searches from the front, so the first entry wins if an account is listed twice.
  const auto found = std::ranges::find(names, account, &AccountIDUsernameMetadata::accountID);
  return found == names.end() ? "" : found->username;
}

// Must return the same text as SaveData::GetSaveFileName(), or the list entry would no longer lead
// to its match.
std::string SaveMetaData::GetSaveFileName() const { return gameID.ToString(); }
std::string SaveMetaData::GetLegacySaveFileName() const { return legacyFileName(gameID, scenarioKey); }

std::string SaveMetaData::ToString() const {
  // Works for both names and account IDs, since it only needs their ToString(). An empty list
  // becomes an empty text between two commas.
  const auto texts = [](const auto& items) {
    std::vector<std::string> texts;
    for (const auto& item : items) texts.push_back(item.ToString());
    return fmt::format("{}", fmt::join(texts, ","));
  };
  return fmt::format("SaveMetaData({},{},{},{},{},{},{},{},{},{},{}", gameID.ToString(), gameName, matchType,
                     scenarioKey, texts(names), activePlayer.ToString(), texts(selectionPlayers), turnNumber, createdAt,
                     lastMove, lastPlayed);
}

}  // namespace engine
