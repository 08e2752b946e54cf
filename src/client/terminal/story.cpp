/*
 * Tells a match as indented text, made from the entries of the game log that its messages carry.
 * Hear ignores other messages, and End adds the result and a ranking. `hasLines` records whether
 * anything has been written, so that the story doesn't open with an empty line.
 */
#include "client/terminal/story.h"

#include <fmt/format.h>

#include <algorithm>
#include <ostream>

#include "client/terminal/plain_text.h"
#include "engine/entities/game_log.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/util/text.h"
#include "game/attributes.h"

namespace client::terminal {
namespace {

// Returns the entry of the game log that a message contains, or nullptr.
const ReadOnlyAttributes* logEntryIn(const NetworkMessageEvent& message) {
  // The entry lies three layers deep. Each cast gives nullptr for another type, and the next step
  // passes that on, so an unrelated message ends as nullptr.
  const auto* sequence = dynamic_cast<const SequenceMessage*>(&message);
  const auto* played = sequence ? dynamic_cast<const EffectPlayed*>(sequence->msg.get()) : nullptr;
  const auto* effect = played ? dynamic_cast<const GameLogEffect*>(played->effectMessage.get()) : nullptr;
  return effect ? effect->log.attributes.get() : nullptr;
}

std::string sentence(std::string_view key, Factions faction, int number) {
  const TextVariables variables =
      TextVariables("[X]", number).WithVar("[faction name]", "factionnames." + TextOf(faction));
  return LocalizableTextVariables(key, variables).DisplayText();
}

}  // namespace

void Story::Begin(const KavonMatch&) {
  if (!seed) return;
  out << LocalizableTextVariables("story.seed", {"[X]", *seed}).DisplayText() << '\n';
  hasLines = true;
}

void Story::Hear(const AccountID&, const MessagePtr& message) {
  const ReadOnlyAttributes* entry = logEntryIn(*message);
  if (!entry) return;
  const std::optional<LogHeaders> header = entry->GetAttributeValue(KavonAttributes::LogHeaderType);
  // A Header starts a new paragraph at the margin. Other kinds of header are indented by two
  // spaces, and entries without a header by four.
  if (header == LogHeaders::Header) {
    if (hasLines) out << '\n';
  } else {
    out << (header ? "  " : "    ");
  }
  out << PlainText(entry->GetAttributeValue(TCAttributes::LogText)->DisplayText()) << '\n';
  hasLines = true;
}

void Story::End(const Outcome& outcome) {
  std::string_view result = outcome.byDominance ? "story.won.dominance" : "story.won";
  if (outcome.winner == Factions::Invalid) result = "story.undecided";
  out << '\n' << sentence(result, outcome.winner, outcome.turns) << '\n';

  std::vector<Outcome::Score> ranking = outcome.scores;
  // A stable sort keeps factions with equal points in the order of their seats: points of 10, 30
  // and 10 list the second seat, then the first, then the third.
  std::ranges::stable_sort(ranking, std::greater(), &Outcome::Score::points);
  for (const auto& [faction, points] : ranking) {
    out << "  " << sentence(points == 1 ? "story.points.one" : "story.points", faction, points) << '\n';
  }
}

}  // namespace client::terminal
