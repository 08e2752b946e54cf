#pragma once

#include <string>
#include <variant>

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
// What was scored since the match began is kept, or dropped.
struct SaveProgressEvent {};
struct RevertProgressEvent {};

using ChallengeEvent = std::variant<GeneralEvent, CampaignGameFinishedEvent, SaveProgressEvent, RevertProgressEvent>;

// What is stored of a challenge.
struct ChallengeModel {
  int ChallengeID = 0;
  int Progress = 0;
  int LastCheckedProgress = 0;  // as far as the player has been shown it
  int LastSyncedProgress = 0;   // as far as the service knows it

  // Takes in the total of another source: what that has gained beyond the synced progress is added to ours.
  void CombineProgress(int other);

  RECORD(ChallengeModel);
};

struct ChallengeDefinition {
  enum class Kind { Achievement, Scenario };

  Kind kind;
  // The general event that an achievement counts; the scenario that is to be won.
  std::string Name;
  int Required = 1;
  ChallengeModel model;
  // What the store's game service calls it; empty where that doesn't know it.
  std::string StoreID;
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
