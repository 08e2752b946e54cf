#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/match/match.h"
#include "client/online/web/web_request.h"
#include "engine/match/save_data.h"

// What the game service is asked.

namespace client::match {

// One question, in the name of the user. The path follows the setting GameURL; what varies in it must be escaped.
std::shared_ptr<KvlWebRequestCommand> GameServiceRequest(const std::string& path);
// One that changes nothing there.
std::shared_ptr<KvlWebRequestCommand> GameServiceQuery(const std::string& path,
                                                       std::size_t longestAnswer = HttpRequest().longestAnswer);
// The path with the name of this game, which the service wants to know in most requests.
std::string ForThisGame(const std::string& path);

// What the answer says of a seat or a game: a 404 is a no. All else, such as a token that is refused, says neither, and
// may be better in a moment.
std::optional<bool> YesOrNo(const WebResponseData& answer);
// The same of an answer to CheckActiveInGame. No status is agreed on for its no, so any refusal is one.
std::optional<bool> HasSeat(const WebResponseData& answer);

// Whether the service was too busy to say anything of what it was asked.
bool IsBusy(const WebResponseData& answer);

// Why a request has failed. Where the service was busy, or a page came in place of its answer, that is a NetworkError,
// as if it couldn't have been reached.
ErrorInfo FailureOf(const KvlWebRequestCommand& request);

// Succeeds while the user has a seat in the game.
std::shared_ptr<KvlWebRequestCommand> CheckActiveInGame(GameID game);

// Gives up the seat, without entering the game.
std::shared_ptr<KvlWebRequestCommand> ResignFromGameRequest(GameID game);

// Takes a game that is over off the user's list.
class ResignCasualGame final : public IFailable {
 public:
  // Whoever waits for it sees so, and is told where it fails.
  ResignCasualGame(GameID game, bool notifyOnFailure) : game(game), notifyOnFailure(notifyOnFailure) {}

  // Also a success where the game wasn't listed any more.
  ErrorInfo Status() const override { return error; }
  // What the service has said: a no means that another device has dismissed the game before.
  std::optional<bool> HadSeat() const { return hadSeat; }

 private:
  Steps<Wait> execute() override;

  const GameID game;
  const bool notifyOnFailure;
  std::optional<bool> hadSeat;
  ErrorInfo error;
};

// Whether the user has been shown how this game has ended. The mark is kept with the account, so both throw when
// nobody is signed in.
bool WereResultsShown(GameID game);
void MarkResultsShown(GameID game);

// Lists the user's online games, the finished ones among them. The marks of results that have been seen are kept for
// these games only.
class GetReconnectableGames final : public IFailable {
 public:
  // Empty without a service or a network. None after a failure.
  std::optional<std::vector<SaveMetaData>> Games;

  ErrorInfo Status() const override { return error; }

 private:
  Steps<Wait> execute() override;

  ErrorInfo error;
};

}  // namespace client::match
