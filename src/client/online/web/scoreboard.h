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

// Which rows of which table.
struct ScoreboardQuery {
  // The base address of the service.
  std::string url;
  // Whose table. Empty for the global one of all games.
  std::string client;
  int top = 0;
  int number = 0;
  // The rows around this account.
  AccountID relativeTo;
  // Only these accounts.
  std::optional<std::vector<AccountID>> friends;
};

// Anybody may ask: no token is sent.
class FetchScoreboard final : public IFailable {
 public:
  explicit FetchScoreboard(ScoreboardQuery query) : query(std::move(query)) {}

  ErrorInfo Status() const override { return status; }
  // None after a failure, which an answer that is no table is too.
  const std::optional<online::Scoreboard>& Scoreboard() const { return scoreboard; }

 private:
  Steps<Wait> execute() override;

  const ScoreboardQuery query;
  std::optional<online::Scoreboard> scoreboard;
  ErrorInfo status;
};

}  // namespace client::online
