/*
 * Lets another program follow and play a match through lines of JSON. Everything written goes
 * through `say`, which makes one line of each value. Answer reads lines until readAnswer accepts
 * one; readAnswer rejects a line by throwing, and Answer reports the reason and reads on, so a bad
 * line never ends the match.
 */
#include "client/terminal/json_lines.h"

#include <fmt/format.h>

#include <istream>
#include <ostream>

#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/game_flow.h"
#include "foundation/messages/selection_request.h"
#include "foundation/util/text.h"
#include "game/match/answer_check.h"
#include "game/match/kavon_match.h"

namespace client::terminal {
namespace {

// Returns the message in a line of input. If the line isn't a valid answer, throws an exception that says why.
Value readAnswer(std::string_view line, const AccountID& asked, const SelectionMessage& question) {
  const auto envelope = JSON::Parse<Value::Map>(line);
  const Value* from = envelope.Find("from");
  const Value* message = envelope.Find("message");
  if (!from || !from->As<std::string>() || !message) {
    throw std::invalid_argument("It must be {\"from\": account, \"message\": answer}.");
  }
  if (AccountID(*from->As<std::string>()) != asked) {
    throw std::invalid_argument(fmt::format("No question is open for this account, but for {}.", asked.ToString()));
  }
  // A resignation doesn't answer the question, so it skips the check of the answer. It still has
  // to come from the account that is asked.
  if (message->AsObject<ResignPBMGame>()) return *message;
  CheckGameAnswer(question, *message);
  return *message;
}

}  // namespace

void JsonLines::Begin(const KavonMatch& match) {
  Value::List seats;
  for (const KavonPlayerEntity* player : match.players) {
    seats.push_back(
        Value::Map{{"account", player->accountID}, {"faction", player->faction}, {"human", !player->IsAI()}});
  }
  Value::Map line{{"match", match.gameID}};
  if (seed) line["seed"] = *seed;
  line["seats"] = std::move(seats);
  say(line);
}

void JsonLines::Hear(const AccountID& to, const MessagePtr& message) { say({{"to", to}, {"message", message}}); }

Value JsonLines::Answer(const AccountID& asked, const SelectionMessage& question) {
  // `say` ends lines without flushing. If the question stayed in the buffer, this side and the
  // program that should answer could wait for each other forever.
  streams.out.flush();
  for (std::string line; std::getline(streams.in, line);) {
    // Counts empty lines too, and goes on counting across questions, so that the number in a
    // complaint is the line's place in the whole input.
    ++linesRead;
    if (line.find_first_not_of(" \t\r") == line.npos) continue;
    try {
      return readAnswer(line, asked, question);
    } catch (const std::exception& fault) {
      Complain(streams.error, fmt::format("Line {} of the input is ignored. {}", linesRead, fault.what()));
    }
  }
  throw Refusal(
      fmt::format("The input has ended while {} is being asked question {}.", asked.ToString(), question.counter));
}

void JsonLines::End(const Outcome& outcome) {
  Value::Map points;
  for (const Outcome::Score& score : outcome.scores) points[TextOf(score.faction)] = score.points;
  const Value winner = outcome.winner == Factions::Invalid ? Value() : Value(outcome.winner);
  say({{"result", Value::Map{{"winner", winner}, {"points", std::move(points)}, {"turns", outcome.turns}}}});
}

void JsonLines::say(const Value::Map& line) { streams.out << JSON::ToJSON(line) << '\n'; }

}  // namespace client::terminal
