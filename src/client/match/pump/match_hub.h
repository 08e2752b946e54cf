#pragma once

#include <vector>

#include "client/core/data/data_composition.h"
#include "client/match/match.h"
#include "foundation/ids/typed_id.h"
#include "foundation/json/class_info.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace foundation {
struct SerializedGameState;
}

namespace client::match {

class GameOptionsData;

// The service that knows which match is running. It builds the entity tree from the first state of the match, and binds
// the views to it. Later states wait in the message queue, like any other message.
class KavonMatchHub : public Component {
 public:
  // Throws outside of a match's scene.
  static KavonMatchHub& Get();

  // Returns data about the match: an IDComponent<GameID> and the GameOptionsData. For a local match, it also contains
  // the scenario's name (a BasicName), and for a challenge the rules (a BasicDescription). It is set before the first
  // state arrives, and is published to the subscribers below this object.
  const DataCompositionPtr& MatchData() const { return matchData; }
  void SetGameData(DataCompositionPtr data);
  GameID Game() const;
  GameOptionsData& Options() const;
  // The persons at this device: the user in an online match, and in a local one everybody but the computers.
  std::vector<AccountID> LocalPersons() const;
  // Whether the Skerra Dynasties have their alternative look, as the user had chosen when the match began.
  bool ShowsSkerraCosmetic() const { return showsSkerraCosmetic; }

  // Raised when the entity tree and its views exist, but are still hidden by the curtain: the time to place the camera.
  // The first sequence plays when the curtain has gone.
  Event<> MatchArrived;
  // Raised before and after the screen changes to the next player of a shared device. If the next player is a computer,
  // PassTurnEnd isn't raised.
  Event<> PassTurnBegin;
  Event<> PassTurnEnd;

  RECORD(KavonMatchHub);

 private:
  void onStart() override;
  void onDestroy() override { listening = nullptr; }
  void initialize(const SerializedGameState& state);

  DataCompositionPtr matchData;
  Subscription listening;
  bool showsSkerraCosmetic = false;
};

}  // namespace client::match
