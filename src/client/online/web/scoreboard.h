#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/online/online.h"
#include "foundation/commands/failable.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"

namespace client::online {

struct ScoreboardEntry {
  std::string screenname;
  int score = 0;
  int rank = 0;

  std::string ToString() const;
  RECORD(ScoreboardEntry);
};

struct Scoreboard {
  std::string game;
  std::vector<ScoreboardEntry> scores;

  std::string ToString() const;
  RECORD(Scoreboard);
};

// Selects rows of a scoreboard.
struct ScoreboardQuery {
  // The base address of the service.
  std::string url;
  // The game whose scoreboard it is; empty for the global one of all games.
  std::string client;
  // How many rows to skip from the top, and how many to return.
  int top = 0;
  int number = 0;
  // If set, the rows around this account are requested.
  AccountID relativeTo;
  // If set, only these accounts are listed.
  std::optional<std::vector<AccountID>> friends;
};

// Requests rows of a scoreboard. Anybody may do that, so no token is sent.
class FetchScoreboard final : public IFailable {
 public:
  explicit FetchScoreboard(ScoreboardQuery query) : query(std::move(query)) {}

  ErrorInfo Status() const override { return status; }
  // Returns nullopt after a failure. An answer that isn't a scoreboard is a failure, too.
  const std::optional<online::Scoreboard>& Scoreboard() const { return scoreboard; }

 private:
  Steps<Wait> execute() override;

  const ScoreboardQuery query;
  std::optional<online::Scoreboard> scoreboard;
  ErrorInfo status;
};

}  // namespace client::online
