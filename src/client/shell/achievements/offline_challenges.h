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

// The service that counts what the player does towards challenges. It keeps that on this device, for the account that
// signed in last or for nobody, and needs no service.
//
// What a match scores is provisional until a SaveProgressEvent adds it to the progress. It is *checked* once the player
// has been shown it, and *synced* once the service at "ChallengeURL" has taken it.
class OfflineChallenges : public Component {
 public:
  static OfflineChallenges& Get();

  // They stay where they are for as long as the service lives; their progress is that of the current account.
  const std::vector<ChallengeDefinition>& Challenges() const { return challenges; }
  bool IsChallengeComplete(std::string_view scenario) const;
  // Whether or not the player has been shown that.
  std::vector<const ChallengeDefinition*> CompletedAchievements() const;
  PlayerLevel CurrentLevel() const;

  // ---- Scoring

  // Whether events count now.
  virtual bool ChallengesActive() const { return true; }
  // The places of those that score events now: here, all that aren't done yet.
  virtual std::vector<std::size_t> ActiveChallenges();
  // Scores an event in each of these, and has the complex events of the match hear it.
  void FireEvent(const ChallengeEvent& event, bool bypassCheck = false);
  // The same for what a player has done. That is stored at the end of the frame, as a match may tell a lot in one.
  void FireEvents(const std::vector<GeneralEvent>& deeds);
  // A match begins, or is entered again: what the one before has scored and not saved counts no longer. Its own score
  // and its complex events go on from where they were.
  void MatchStarted(const GameID& game);
  // Whether the match tells of this for the first time: whoever enters it again sees once more what happened last.
  bool IsNewDeed(const SequenceID& deed);
  // It begins anew, under an identifier that an earlier match has had.
  void ForgetMatch(const GameID& game) { complexEvents.erase(game); }
  // A lesson or scenario was won, in whatever kind of match. Again it changes nothing.
  void MarkChallengeComplete(const std::string& scenario);

  // Something has just been completed; the player has yet to be shown it.
  Event<> ChallengeCompleted;

  // The player has been shown those of a kind: marks their progress as checked, stores it and syncs it. Answers the
  // challenges that this has completed.
  std::vector<const ChallengeDefinition*> UpdateChallenges(ChallengeDefinition::Kind shown);

  // For trying things out: sets the progress of the challenges at these places, which count from 1.
  void CheatChallengeProgress(int progress, int start, int end);
  // The service forgets all that it knows, and hears only of what is gained from now on.
  void CheatResetChallenges();
  // As if all challenges before this one were done, and none from it on.
  void CheatChallengeToActive(int challengeID);

  // ---- Accounts, and the service

  // Somebody has signed in. The first account on this device takes over what was done before.
  void SwitchAccount(const AccountID& account);
  // After SwitchAccount(): takes in what the service has of the account, and syncs. A failure is only logged. All
  // progress then counts as checked, achievements only with `checksAchievements`.
  Steps<Wait> FetchProgress(bool checksAchievements = true);
  // Sends what the service hasn't heard yet, if there is one and somebody is signed in; what fails goes with the next
  // attempt. It returns at once. An attempt during another one waits for that.
  void TryToSyncProgressWithServer();

 protected:
  explicit OfflineChallenges(std::vector<ChallengeDefinition> definitions);

  // New ones for a match. Each has a number of its own.
  virtual ComplexEvents InitialComplexEvents() const { return {}; }
  void markAllProgressAsChecked(bool achievementsToo = true);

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
  // The records as they are stored, with those of challenges that this version doesn't know.
  std::vector<ChallengeModel> stored;
  OrderedMap<GameID, ComplexEvents> complexEvents;
  GameID currentMatch;

  RoutineHandle syncing;
  bool wantsSync = false, wantsReset = false;
  bool hasNewDeeds = false;
};

}  // namespace client::shell
