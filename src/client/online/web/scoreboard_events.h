#pragma once

#include <string>
#include <utility>

#include "client/online/online.h"
#include "foundation/commands/failable.h"

// What earns points on the scoreboard. An event is first counted in the preference "Scoreboard#" + account, so that it
// outlasts a lost connection and the end of the program, and leaves it once the service has it.
namespace client::online {

// Posts one event for the user of the current token. Without an address that succeeds, and nothing is sent.
class PostScoreboardEvent final : public IFailable {
 public:
  PostScoreboardEvent(std::string url, std::string client, std::string event, int delta)
      : url(std::move(url)), client(std::move(client)), event(std::move(event)), delta(delta) {}

  // It fails when another try may do better: no answer, a token that isn't taken, 408, 429, or 500 and above. Any other
  // refusal is for good, and counts as a success.
  ErrorInfo Status() const override { return status; }

 private:
  Steps<Wait> execute() override;

  const std::string url;
  const std::string client;
  const std::string event;
  const int delta;
  ErrorInfo status = CoreErrors::UNEXPECTED_EXCEPTION;
};

class RecordScoreboardEvent final : public Command {
 public:
  RecordScoreboardEvent(std::string event, int delta, std::string account, std::string url, std::string client,
                        bool flushWhenDone)
      : event(std::move(event)),
        delta(delta),
        account(std::move(account)),
        url(std::move(url)),
        client(std::move(client)),
        flushWhenDone(flushWhenDone) {}

 private:
  Steps<Wait> execute() override;

  const std::string event;
  const int delta;
  const std::string account;
  const std::string url;
  const std::string client;
  const bool flushWhenDone;
};

// Posts what is recorded, one by one, while the person with whom it began is signed in. What fails stays recorded,
// and so does what is recorded meanwhile. A flush waits for another that is running, so nothing is posted twice.
class FlushScoreboardEvents final : public Command {
 public:
  FlushScoreboardEvents(std::string account, std::string url, std::string client)
      : account(std::move(account)), url(std::move(url)), client(std::move(client)) {}

 private:
  Steps<Wait> execute() override;

  const std::string account;
  const std::string url;
  const std::string client;
};

}  // namespace client::online
