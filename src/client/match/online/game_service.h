#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "client/online/web/web_request.h"
#include "engine/match/save_data.h"

// Requests to the game service.

namespace client::match {

// Returns a request in the name of the user. `path` is appended to the setting GameURL; its variable parts must be
// escaped.
std::shared_ptr<KvlWebRequestCommand> GameServiceRequest(const std::string& path);
// Like GameServiceRequest(), but for a request that only reads data, and changes nothing at the service.
std::shared_ptr<KvlWebRequestCommand> GameServiceQuery(const std::string& path,
                                                       std::size_t longestAnswer = HttpRequest().longestAnswer);
// Adds a parameter to the path that tells the service which program is asking. Most requests need it.
std::string ForThisGame(const std::string& path);

// Returns what the answer says about a seat or a game: true for a success, and false for status 404. Any other answer,
// such as a refused token or a web page, returns nullopt, because a later request may succeed.
std::optional<bool> YesOrNo(const WebResponseData& answer);
// Returns whether the user has a seat, from the answer to CheckActiveInGame(). Like YesOrNo(), but the service has no
// particular status for "no" here, so every refusal counts as "no", unless the token was refused.
std::optional<bool> HasSeat(const WebResponseData& answer);

// Returns whether the service was too busy to handle the request, or had an error of its own.
bool IsBusy(const WebResponseData& answer);

// Returns the status of a request. If the service was busy, or a web page came in place of its answer, the code is
// NetworkError, as if the service couldn't have been reached.
ErrorInfo FailureOf(const KvlWebRequestCommand& request);

// Returns a request that succeeds if the user has a seat in the running game.
std::shared_ptr<KvlWebRequestCommand> CheckActiveInGame(GameID game);

// Gives up the seat, without entering the game.
std::shared_ptr<KvlWebRequestCommand> ResignFromGameRequest(GameID game);

// Removes a finished game from the list of the user's games.
class ResignCasualGame final : public IFailable {
 public:
  // With `notifyOnFailure`, the user sees a spinner during the request, and a message if it fails.
  ResignCasualGame(GameID game, bool notifyOnFailure) : game(game), notifyOnFailure(notifyOnFailure) {}

  // Succeeds also if the game was no longer listed.
  ErrorInfo Status() const override { return error; }
  // Returns false if another device had removed the game before, and nullopt if the service didn't say.
  std::optional<bool> HadSeat() const { return hadSeat; }

 private:
  Steps<Wait> execute() override;

  const GameID game;
  const bool notifyOnFailure;
  std::optional<bool> hadSeat;
  ErrorInfo error;
};

// Returns whether the user has been shown how this game has ended. MarkResultsShown() records that with the account, so
// both functions throw when nobody is signed in.
bool WereResultsShown(GameID game);
void MarkResultsShown(GameID game);

// Lists the user's online games, including finished ones. Also deletes what MarkResultsShown() has recorded about games
// that are no longer listed.
class GetReconnectableGames final : public IFailable {
 public:
  // Empty without a service or a network, and nullopt after a failure.
  std::optional<std::vector<SaveMetaData>> Games;

  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;

  ErrorInfo error;
};

}  // namespace client::match
