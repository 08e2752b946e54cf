#pragma once

#include <string>
#include <utility>

#include "client/online/online.h"
#include "foundation/commands/failable.h"

// Events that earn points on the scoreboard. Each is first stored in the preference "Scoreboard#" + account, so that it
// survives a lost connection and the end of the program. It is removed once the service has received it.
namespace client::online {

// Posts one event to the scoreboard for the signed-in user. If `url` is empty, this succeeds without sending anything.
class PostScoreboardEvent final : public IFailable {
 public:
  PostScoreboardEvent(std::string url, std::string client, std::string event, int delta)
      : url(std::move(url)), client(std::move(client)), event(std::move(event)), delta(delta) {}

  // Returns a failure only if another attempt may succeed: after no answer, a refused token, or a status of 408, 429,
  // or 500 and above. Any other refusal is final, and counts as a success.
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

// Posts the recorded events one by one, as long as the same user is signed in. Events that fail stay recorded, and so
// do those that are recorded meanwhile. A flush waits for another one that is running, so nothing is posted twice.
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
