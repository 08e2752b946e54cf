#include "framework/match/model/match_timeline.h"

#include <algorithm>

#include "client/match/data/playmat_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/pump/message_queue.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/sequences/watching.h"
#include "client/online/session/session_provider.h"
#include "client/shell/service/foreign_words.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/sequence_messages.h"
#include "framework/match/model/simple_entities.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::match {
namespace {

// Converts the results of a match on this device to the message that a service sends at the end of a match.
GameEnded endOf(const GameResults& results) {
  GameEnded end;
  for (const GameResultsEntry& entry : results.results)
    if (entry.didWin) end.winnerList.push_back(entry.accountID);
  end.draw = end.winnerList.empty();
  return end;
}

// Returns the name of the person who plays, or of the faction if a computer plays.
std::string nameOf(const EntityComponent& player) {
  const std::string person = EntityValues().Fill(player, "{Person}");
  return person.empty() ? L::LT(EntityValues().Fill(player, "factionnames.{Faction}")) : EscapedName(ShownName(person));
}

}  // namespace

void MatchTimeline::onStart() {
  SessionProvider& hub = SessionProvider::Find();
  listening = {hub.AddListener<SequenceMessage>([this](const SequenceMessage& message) {
                 if (message.msg) hear(*message.msg);
               }),
               hub.AddListener<GameEnded>([this](const GameEnded& message) { hear(message); })};
}

void MatchTimeline::hear(const IGameMessage& message) {
  if (const auto* state = dynamic_cast<const SerializedGameState*>(&message)) {
    // A match that was reloaded sends its whole state again.
    timeline = std::make_unique<TrueTimelineMatchData>([](const SerializedGameState& given) {
      return std::make_unique<SimpleEntities>(given.playerAccounts, given.entities);
    });
    options = state->gameOptions;
    return timeline->Initialize(*state);
  }
  if (!Now()) return;
  OnMessage.Raise(message);
  if (const auto* ended = dynamic_cast<const GameEnded*>(&message)) {
    end.End(*ended, KavonMatchHub::Get().LocalPersons());
  } else if (const auto* results = dynamic_cast<const GameResults*>(&message)) {
    end.End(endOf(*results), KavonMatchHub::Get().LocalPersons());
  }
  timeline->Apply(message);
}

void TurnLabel::onUpdate() {
  const auto* match = Finder::TryFind<MatchTimeline>();
  const KavonEntities* entities = TryMatchEntities();
  if (!match || !entities) {
    shownSeat = nullptr;
    return;
  }
  // Uses only what the table has shown so far. The messages about a computer's turn and the last dice arrive before the
  // table shows them.
  EntityComponent* const player = entities->Playmat()->GetOne<ActivePlayerData>().CurrentTurnPlayer();
  const auto* waiting = Finder::TryFind<client::match::KavonGameMessageQueue>();
  const auto outcome = waiting && waiting->Count() > 0 ? std::nullopt : match->End().Outcome();
  EntityComponent* const named = outcome || !player ? entities->GetActiveLocalPlayer() : player;
  if (shownOutcome == outcome && shownSeat == named) return;
  shownOutcome = outcome;
  shownSeat = named;

  const bool isOthers = named && !IsPlayedHere(named->OwningPlayerID());
  signs->SetShown("Own", !outcome && !isOthers);
  if (outcome)
    label->SetText(L::LT("framework.outcome." + EnumUtil::ToString(*outcome)));
  else if (isOthers)
    label->SetText(L::LT("framework.turn.other", {nameOf(*named)}));
  else
    label->SetText(L::LT("framework.turn.own"));
}

DESCRIBE_RECORD(MatchTimeline, void)
DESCRIBE_RECORD(TurnLabel, void, MEMBER(label, "label"), MEMBER(signs, "signs"))

}  // namespace framework::match
