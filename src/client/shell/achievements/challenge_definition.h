#pragma once

#include <concepts>
#include <functional>
#include <string>
#include <typeinfo>

#include "client/shell/shell.h"
#include "foundation/json/class_info.h"

// A challenge is something to be done a certain number of times: an achievement, a finished lesson or a won scenario.

namespace client::shell {

// Fired when a player has done something, such as "craft".
struct GeneralEvent {
  std::string generalEvent;
  bool playerGained = false;  // whether a person at this device did it
};
struct CampaignGameFinishedEvent {
  bool youWon = false;
  std::string scenario;
};
// Fired when the match is over, for challenges that can only be decided then, such as never discarding a card.
struct MatchEndedEvent {};
// These events add the score of the match to the progress, or drop the score.
struct SaveProgressEvent {};
struct RevertProgressEvent {};

// A reference to an event of any class, including classes that this library doesn't know. Functions that receive a
// ChallengeEvent must not keep it, because the event may be destroyed when they return.
class ChallengeEvent {
 public:
  template <class T>
    requires(!std::same_as<T, ChallengeEvent>)
  ChallengeEvent(const T& event) : type(typeid(T)), event(&event) {}

  // Returns nullptr if the event is of another class.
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
  int LastCheckedProgress = 0;  // the progress that the player has been shown
  int LastSyncedProgress = 0;   // the progress that the service knows

  // Adds progress that was made elsewhere, for example on another device. `other` is the total progress there. The part
  // of it up to LastSyncedProgress is already included in Progress. So if `other` is 5 and LastSyncedProgress is 3,
  // this adds 2.
  void CombineProgress(int other);
  // Takes over higher values that another running copy of the program has stored for the same challenge.
  void TakeHigher(const ChallengeModel& other);

  RECORD(ChallengeModel);
};

struct ChallengeDefinition {
  // Only a few Rolling challenges are open at a time: see OfflineChallenges::ActiveChallenges().
  enum class Kind { Achievement, Scenario, Rolling };

  Kind kind;
  // The general event that an achievement counts, or the scenario that has to be won.
  std::string Name;
  int Required = 1;
  // How much an event counts.
  std::function<int(const ChallengeEvent& event)> scoreEvent;
  ChallengeModel model;
  // The identifier of the achievement in the store's game service; empty if the service doesn't know it.
  std::string StoreID;
  // At most one Rolling challenge with this mark is open at a time.
  bool Special = false;
  // What the running match has scored. It isn't part of the progress yet.
  int TurnProgress = 0;

  bool Completed() const { return model.Progress >= Required; }
  // Whether the player has been shown that the challenge is completed. The marks and locks in the menus and the
  // player's level depend on this.
  bool LastCheckedProgressCompleted() const { return model.LastCheckedProgress >= Required; }
  bool HasBeenChecked() const { return model.LastCheckedProgress >= model.Progress; }

  void Process(const ChallengeEvent& event);
};

ChallengeDefinition GeneralChallenge(int id, std::string generalEvent, int amount);
ChallengeDefinition WinCampaignGame(int id, std::string scenario);

}  // namespace client::shell
