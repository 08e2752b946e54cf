#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <typeinfo>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"

// A challenge is something to be done so many times: an achievement, or the win of a lesson or scenario.

namespace client::shell {

// The rules tell that a player has done something, such as "craft".
struct GeneralEvent {
  std::string generalEvent;
  bool playerGained = false;  // it was the person at this device
};
struct CampaignGameFinishedEvent {
  bool youWon = false;
  std::string scenario;
};
// The match is over. Only now can be told what happened in the whole of it.
struct MatchEndedEvent {};
// What was scored since the match began is kept, or dropped.
struct SaveProgressEvent {};
struct RevertProgressEvent {};

// Any event, one of these or of a room above, for as long as a call lasts.
class ChallengeEvent {
 public:
  template <class T>
    requires(!std::same_as<T, ChallengeEvent>)
  ChallengeEvent(const T& event) : type(typeid(T)), event(&event) {}

  // None when it is of another class.
  template <class T>
  const T* As() const {
    return type == typeid(T) ? static_cast<const T*>(event) : nullptr;
  }

 private:
  const std::type_info& type;
  const void* event;
};

// What is stored of a challenge.
struct ChallengeModel {
  int ChallengeID = 0;
  int Progress = 0;
  int LastCheckedProgress = 0;  // as far as the player has been shown it
  int LastSyncedProgress = 0;   // as far as the service knows it

  // Takes in the total of another source: what that has gained beyond the synced progress is added to ours.
  void CombineProgress(int other);
  // Takes in what another running copy of the program has stored of the same challenge.
  void TakeHigher(const ChallengeModel& other);

  RECORD(ChallengeModel);
};

struct ChallengeDefinition {
  // Of the last kind only a few are open at a time: see OfflineChallenges::ActiveChallenges().
  enum class Kind { Achievement, Scenario, Rolling };

  Kind kind;
  // The general event that an achievement counts; the scenario that is to be won.
  std::string Name;
  int Required = 1;
  // How much an event counts.
  std::function<int(const ChallengeEvent& event)> scoreEvent;
  ChallengeModel model;
  // What the store's game service calls it; empty where that doesn't know it.
  std::string StoreID;
  // At most one such is open at a time.
  bool Special = false;
  // Of the running match. It is never stored.
  int TurnProgress = 0;

  bool Completed() const { return model.Progress >= Required; }
  // Only this counts as done, for marks, locks and levels.
  bool LastCheckedProgressCompleted() const { return model.LastCheckedProgress >= Required; }
  bool HasBeenChecked() const { return model.LastCheckedProgress >= model.Progress; }

  void Process(const ChallengeEvent& event);
};

ChallengeDefinition GeneralChallenge(int id, std::string generalEvent, int amount);
ChallengeDefinition WinCampaignGame(int id, std::string scenario);

}  // namespace client::shell
