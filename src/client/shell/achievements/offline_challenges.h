#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/shell/achievements/challenge_definition.h"
#include "client/shell/achievements/complex_event.h"
#include "client/shell/achievements/levels.h"
#include "foundation/ids/typed_id.h"
#include "foundation/util/ordered_map.h"
#include "runtime/component.h"
#include "runtime/event.h"

namespace client::shell {

struct SyncChallenges;

// The service that counts the player's progress in challenges. It stores the progress on the device, and needs no
// online service. The progress belongs to the account that signed in last. If nobody has ever signed in on this device,
// the first account that signs in will get the progress.
//
// What a match scores is provisional until a SaveProgressEvent adds it to the progress. Progress is *checked* once the
// player has been shown it, and *synced* once the service at "ChallengeURL" has received it.
class OfflineChallenges : public Component {
 public:
  static OfflineChallenges& Get();

  // All challenges, with the progress of the current account. Pointers to them stay valid while this service exists.
  const std::vector<ChallengeDefinition>& Challenges() const { return challenges; }
  bool IsChallengeComplete(std::string_view scenario) const;
  // Returns all completed achievements, even if the player hasn't been told yet that they are completed.
  std::vector<const ChallengeDefinition*> CompletedAchievements() const;
  PlayerLevel CurrentLevel() const;

  // ---- Scoring

  // Whether events count for the challenges now.
  virtual bool ChallengesActive() const { return true; }
  // Returns the indices of the challenges that events count for now. By default, events count for a challenge until the
  // player has been shown that it is completed.
  virtual std::vector<std::size_t> ActiveChallenges();
  // Scores an event in all active challenges. If it completes one of the match's ComplexEvents, which depend on several
  // events, that one is scored, too. Does nothing while ChallengesActive() is false, unless `bypassCheck` is set.
  void FireEvent(const ChallengeEvent& event, bool bypassCheck = false);
  // Like FireEvent(), but scores several events at once. The score is only stored at the end of the frame, because a
  // match may report many events in one frame.
  void FireEvents(const std::vector<GeneralEvent>& deeds);
  // Called when a match begins or is entered again, or when its result arrives outside of it. Drops what the previous
  // match has scored but not saved. A match that is entered again continues with its stored score and ComplexEvents.
  void MatchStarted(const GameID& game);
  // Returns whether the match reports this deed of a player for the first time. Entering a match again repeats the
  // latest deeds.
  bool IsNewDeed(const SequenceID& deed);
  // Deletes the data of an earlier match when a new one begins under its identifier.
  void ForgetMatch(const GameID& game) { complexEvents.erase(game); }
  // Called when a lesson is over or a scenario was won. Counts even while ChallengesActive() is false. Does nothing if
  // it was already marked.
  void MarkChallengeComplete(const std::string& scenario);

  // Raised when an achievement has just been completed. The player hasn't been shown it yet. Also raised when another
  // account has signed in, which has its own achievements.
  Event<> ChallengeCompleted;

  // Called when the player has been shown the challenges of a kind. Marks their progress as checked, and stores and
  // syncs it. Returns those that count as completed from now on.
  std::vector<const ChallengeDefinition*> UpdateChallenges(ChallengeDefinition::Kind shown);

  // For trying things out: sets the progress of the challenges at the places from `start` to `end`, counted from 1.
  void CheatChallengeProgress(int progress, int start, int end);
  // Makes the service forget all progress. Only what is gained from now on is sent to it.
  void CheatResetChallenges();
  // Completes all challenges before this one, and resets this one and all after it.
  void CheatChallengeToActive(int challengeID);

  // ---- Accounts, and the service

  // Called when somebody has signed in. The first account on this device takes over progress made without one.
  void SwitchAccount(const AccountID& account);
  // Call this after SwitchAccount(). Adds the progress that the online service has stored for the account, and then
  // sends the progress that the service doesn't have. A failure is only logged.
  //
  // After a success, progress from elsewhere is marked as already shown to the player, so that it isn't announced as
  // new. What was gained on this device stays new until the player has seen it, except for scenarios.
  Steps<Wait> FetchProgress();
  // Begins to send the progress that the service doesn't have yet, and returns at once. Nothing is sent if no service
  // is configured or nobody is signed in. After a failure, the next call tries again. A call during an attempt starts
  // another attempt after it.
  void TryToSyncProgressWithServer();

 protected:
  explicit OfflineChallenges(std::vector<ChallengeDefinition> definitions);

  // Creates the ComplexEvents of a new match: events that depend on several others. Each needs its own EventID.
  virtual ComplexEvents InitialComplexEvents() const { return {}; }
  // Marks all progress in challenges of this kind as already shown to the player.
  void markProgressAsChecked(ChallengeDefinition::Kind kind);

 private:
  void onAwake() override { load(); }
  void onLateUpdate() override;

  ChallengeDefinition* find(int challengeID);
  void score(const ChallengeEvent& event);
  void process(ChallengeDefinition& challenge, const ChallengeEvent& event);
  void check(ChallengeDefinition& challenge);

  void load();
  void save();
  void write();
  void writeEvents();
  ComplexEvents eventsOf(const GameID& game);

  void settleReport(const SyncChallenges& totals);
  void merge(const SyncChallenges& totals);
  Steps<Wait> sync();

  std::vector<ChallengeDefinition> challenges;
  // The records as they are stored, including those of challenges that this version doesn't know.
  std::vector<ChallengeModel> stored;
  OrderedMap<GameID, ComplexEvents> complexEvents;
  GameID currentMatch;

  RoutineHandle syncing;
  bool wantsSync = false, wantsReset = false;
  bool hasNewDeeds = false;
};

}  // namespace client::shell
