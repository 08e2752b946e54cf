#include "client/match/pump/match_hub.h"

#include <stdexcept>
#include <utility>

#include "client/core/data/subscriber.h"
#include "client/core/data/value_data.h"
#include "client/match/data/game_options_data.h"
#include "client/match/host/varne_match.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/message_queue.h"
#include "client/match/sequences/watching.h"
#include "client/online/session/session_provider.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/sequence_messages.h"
#include "runtime/log.h"

namespace client::match {
namespace {

AccountID onlineUser() {
  const auto* host = Finder::TryFind<VarneMatch>();
  return host ? host->User() : AccountID();
}

}  // namespace

DESCRIBE_RECORD(KavonMatchHub, void)

KavonMatchHub& KavonMatchHub::Get() { return Finder::FindOrThrow<KavonMatchHub>(); }

void KavonMatchHub::SetGameData(DataCompositionPtr data) {
  matchData = std::move(data);
  if (auto* provider = Object().Find<SubscriptionProvider>()) provider->SetData(matchData);
}

GameID KavonMatchHub::Game() const { return matchData->GetOne<IDComponent<GameID>>().ID; }

GameOptionsData& KavonMatchHub::Options() const { return matchData->GetOne<GameOptionsData>(); }

std::vector<AccountID> KavonMatchHub::LocalPersons() const {
  if (const AccountID user = onlineUser()) return {user};
  std::vector<AccountID> persons;
  for (const EntityComponent* player : MatchEntities().AllPlayers())
    if (!IsComputer(*player)) persons.push_back(player->OwningPlayerID());
  return persons;
}

// Waits for the first state of the match, which arrives in a SequenceMessage, and tells the message queue which match
// this is. Until then, the queue ignores all messages. But it doesn't miss the first state. The session hub first calls
// the listeners for SequenceMessage, such as this one, and then those for its base classes, such as the queue's.
void KavonMatchHub::onStart() {
  listening = SessionProvider::Find().AddListener<SequenceMessage>([this](const SequenceMessage& message) {
    const auto* state = dynamic_cast<const SerializedGameState*>(message.msg.get());
    if (!state || !matchData) return;
    listening = nullptr;
    try {
      initialize(*state);
    } catch (...) {
      ReportStuckMatch();
      throw;
    }
  });
  showsSkerraCosmetic = KavonPrefs().UseSkerraZozuzevarezCosmetic.Get();
}

void KavonMatchHub::initialize(const SerializedGameState& state) {
  if (state.gameID != Game()) LogError("Got a SerializedGameState for a GameID other than the one we were expecting");
  Finder::FindOrThrow<KavonGameMessageQueue>().MatchFound(state.gameID);

  const auto tree = std::make_shared<KavonEntities>(state.entities, onlineUser());
  // The screen and all questions rely on the board and the local player.
  if (!(tree->Board() && tree->GetActiveLocalPlayer()))
    throw std::invalid_argument("The match has no board, or no seat for the user.");
  EntitiesProvider::Find().Initialize(tree);
  ViewManager::Get().OnDeserialize();
  OfflineChallenges::Get().MatchStarted(Game());
  MatchArrived.Raise();
}

}  // namespace client::match
