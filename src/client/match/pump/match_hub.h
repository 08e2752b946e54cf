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

// The service that knows which match this is. From the first state it builds the tree and has the views bound to it;
// later states go through the pump like any message.
class KavonMatchHub : public Component {
 public:
  // Throws outside of a match's scene.
  static KavonMatchHub& Get();

  // An IDComponent<GameID>, the GameOptionsData and, of a local match, the scenario as a BasicName; of a challenge, its
  // rules as a BasicDescription. It is there before the match arrives, and is published to the subscribers below this
  // object.
  const DataCompositionPtr& MatchData() const { return matchData; }
  void SetGameData(DataCompositionPtr data);
  GameID Game() const;
  GameOptionsData& Options() const;
  // The persons at this device: the user in an online match, and in a local one everybody but the computers.
  std::vector<AccountID> LocalPersons() const;
  // Whether the dynasties have their other look, as the user wished when the match began.
  bool ShowsSkerraCosmetic() const { return showsSkerraCosmetic; }

  // The tree and its views are there and the curtain is still down: the time to place the camera. The first sequence
  // plays when the curtain has gone.
  Event<> MatchArrived;
  // Around the handing over of the device to another person.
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
