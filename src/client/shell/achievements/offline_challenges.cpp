#include "client/shell/achievements/offline_challenges.h"

#include <algorithm>
#include <exception>
#include <memory>
#include <utility>

#include "client/online/account/account_provider.h"
#include "client/online/social/achievements.h"
#include "client/online/web/client_version.h"
#include "client/online/web/web_request.h"
#include "client/shell/achievements/sync_challenges.h"
#include "client/shell/analytics/analytics_manager.h"
#include "client/shell/analytics/analytics_messages.h"
#include "client/shell/settings/prefs.h"
#include "engine/tc_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "platform/device/device.h"
#include "runtime/log.h"

namespace client::shell {
namespace {

struct ChallengesModel {
  std::vector<ChallengeModel> challenges;

  RECORD(ChallengesModel);
};
DESCRIBE_RECORD(ChallengesModel, void, MEMBER(challenges, "challenges"))

// The device stores the state of each match's ComplexEvents: events that depend on several others. This is the maximum
// number of matches, including ended ones. The match entered least recently is forgotten first.
constexpr std::size_t mostMatches = 50;
// A deed is something that a player has done and that may count for a challenge. When a player enters a match again,
// the match reports its latest deeds again. To count each deed only once, this many of the latest deeds are remembered
// for each match. The match hardly ever repeats more than that.
constexpr std::size_t mostDeeds = 50;

std::string progressKey() { return Prefs().LastAccount.Get() + ".ChallengeProgress"; }
std::string eventsKey() { return Prefs().LastAccount.Get() + ".ChallengeEventsV1"; }
// The key of the last report to the service. The report is stored until the service has answered it.
std::string reportKey() { return Prefs().LastAccount.Get() + ".ChallengeReport"; }

bool canReachService() { return !Prefs().ChallengeURL.Get().empty() && AccountProvider::Token(); }
std::string progressAddress() { return Prefs().ChallengeURL.Get() + "progress?client=" + ClientVersion::Main().Client; }

std::shared_ptr<KvlWebRequestCommand> askForTotals() {
  return std::make_shared<KvlWebRequestCommand>(
      HttpRequest{.address = progressAddress(), .headers = AccountProvider::TokenHeader(), .onlyReads = true});
}

std::shared_ptr<KvlWebRequestCommand> post(const SyncChallenges& report) {
  return std::make_shared<SubmitWWWPostingJSON>(progressAddress(), JSON::ToJSON(report),
                                                AccountProvider::TokenHeader());
}

int levelOnThisDevice() { return Prefs().GetLastAccountInt("SelectedTray", -1); }
int levelAtTheService() {
  const AccountProvider& accounts = AccountProvider::Find();
  return accounts.Initialized() ? accounts.Account().GetAttributeValue(TCAttributes::Level, -1) : -1;
}

// A value that is stored with each match. It is a ComplexEvent only because the state of each ComplexEvent is stored.
template <int Number, class T>
class KeptWithMatch final : public ComplexEvent {
 public:
  KeptWithMatch() : ComplexEvent(Number) {}

  static T& In(const ComplexEvents& events) {
    const auto own = std::ranges::find(events, Number, [](const auto& each) { return each->EventID; });
    return dynamic_cast<KeptWithMatch&>(**own).kept;
  }

 private:
  bool Process(const ChallengeEvent&) override { return false; }
  std::string Write() const override { return JSON::ToJSON(kept); }
  void Read(std::string_view json) override { kept = JSON::Parse<T>(json); }

  T kept;
};

// Two values that are stored with each match: the score so far for each challenge, by the challenge's ID, and the IDs
// of the latest message sequences that have reported what players did.
using ScoreOfMatch = KeptWithMatch<0, OrderedMap<int, int>>;
using LatestDeeds = KeptWithMatch<-1, std::vector<SequenceID>>;

// May be called again, because the store ignores achievements that it already has.
void unlockInStore(const ChallengeDefinition& challenge) {
  if (challenge.StoreID.empty() || !challenge.Completed()) return;
  if (auto* store = Finder::TryFind<EngineSocialProvider>()) store->UnlockAchievement(challenge.StoreID);
}

}  // namespace

OfflineChallenges::OfflineChallenges(std::vector<ChallengeDefinition> definitions)
    : challenges(std::move(definitions)) {}

OfflineChallenges& OfflineChallenges::Get() { return Finder::FindOrThrow<OfflineChallenges>(); }

ChallengeDefinition* OfflineChallenges::find(int challengeID) {
  const auto found = std::ranges::find(challenges, challengeID,
                                       [](const ChallengeDefinition& each) { return each.model.ChallengeID; });
  return found == challenges.end() ? nullptr : &*found;
}

bool OfflineChallenges::IsChallengeComplete(std::string_view scenario) const {
  const auto found = std::ranges::find(challenges, scenario, &ChallengeDefinition::Name);
  return found != challenges.end() && found->LastCheckedProgressCompleted();
}

std::vector<const ChallengeDefinition*> OfflineChallenges::CompletedAchievements() const {
  std::vector<const ChallengeDefinition*> completed;
  for (const ChallengeDefinition& challenge : challenges)
    if (challenge.kind == ChallengeDefinition::Kind::Achievement && challenge.Completed())
      completed.push_back(&challenge);
  return completed;
}

PlayerLevel OfflineChallenges::CurrentLevel() const {
  return LevelFor(
      static_cast<int>(std::ranges::count_if(challenges, &ChallengeDefinition::LastCheckedProgressCompleted)));
}

// ---- Scoring

std::vector<std::size_t> OfflineChallenges::ActiveChallenges() {
  std::vector<std::size_t> active;
  for (std::size_t place = 0; place < challenges.size(); ++place)
    if (!challenges[place].LastCheckedProgressCompleted()) active.push_back(place);
  return active;
}

void OfflineChallenges::FireEvent(const ChallengeEvent& event, bool bypassCheck) {
  if (!bypassCheck && !ChallengesActive()) return;
  const std::size_t before = CompletedAchievements().size();
  score(event);
  event.As<SaveProgressEvent>() ? save() : writeEvents();
  if (CompletedAchievements().size() > before) ChallengeCompleted.Raise();
}

void OfflineChallenges::FireEvents(const std::vector<GeneralEvent>& deeds) {
  if (deeds.empty() || !ChallengesActive()) return;
  for (const GeneralEvent& deed : deeds) score(deed);
  hasNewDeeds = true;
}

void OfflineChallenges::onLateUpdate() {
  if (std::exchange(hasNewDeeds, false)) writeEvents();
}

void OfflineChallenges::score(const ChallengeEvent& event) {
  for (const std::size_t place : ActiveChallenges()) process(challenges[place], event);
  if (!complexEvents.contains(currentMatch)) return;
  for (const auto& each : ComplexEvents(complexEvents[currentMatch]))
    if (each->Process(event)) score(*each);
}

void OfflineChallenges::process(ChallengeDefinition& challenge, const ChallengeEvent& event) {
  const bool wasCompleted = challenge.Completed();
  challenge.Process(event);
  if (wasCompleted || !challenge.Completed()) return;
  const auto [level, completed, required] = CurrentLevel();
  AnalyticsManager::Log<AnalyticsChallengeComplete>(challenge.model.ChallengeID, challenge.Name,
                                                    AnalyticsChallengeComplete::Rank{level, completed, required});
}

void OfflineChallenges::MatchStarted(const GameID& game) {
  currentMatch = game;
  const ComplexEvents events = eventsOf(game);
  complexEvents.erase(game);
  complexEvents[game] = events;
  const OrderedMap<int, int> scored = ScoreOfMatch::In(events);
  score(RevertProgressEvent{});
  for (const auto& [id, amount] : scored)
    if (ChallengeDefinition* challenge = find(id)) challenge->TurnProgress = amount;
}

bool OfflineChallenges::IsNewDeed(const SequenceID& deed) {
  if (!complexEvents.contains(currentMatch)) return true;
  std::vector<SequenceID>& latest = LatestDeeds::In(complexEvents[currentMatch]);
  if (std::ranges::count(latest, deed)) return false;
  if (latest.size() >= mostDeeds) latest.erase(latest.begin());
  latest.push_back(deed);
  return true;
}

ComplexEvents OfflineChallenges::eventsOf(const GameID& game) {
  if (!complexEvents.contains(game)) {
    ComplexEvents initial = InitialComplexEvents();
    initial.push_back(std::make_shared<ScoreOfMatch>());
    initial.push_back(std::make_shared<LatestDeeds>());
    if (complexEvents.size() >= mostMatches) complexEvents.erase(GameID(complexEvents.begin()->first));
    complexEvents[game] = initial;
  }
  return complexEvents[game];
}

void OfflineChallenges::CheatChallengeProgress(int progress, int start, int end) {
  for (int place = std::max(start, 1); place <= std::min(end, static_cast<int>(challenges.size())); ++place) {
    ChallengeDefinition& challenge = challenges[place - 1];
    challenge.model.Progress = std::clamp(progress, 0, challenge.Required);
  }
  write();
  ChallengeCompleted.Raise();
}

void OfflineChallenges::CheatResetChallenges() {
  for (ChallengeDefinition& challenge : challenges) challenge.model.LastSyncedProgress = challenge.model.Progress;
  wantsReset = true;
  write();
  TryToSyncProgressWithServer();
}

void OfflineChallenges::CheatChallengeToActive(int challengeID) {
  for (ChallengeDefinition& challenge : challenges) challenge.model = {.ChallengeID = challenge.model.ChallengeID};
  CheatResetChallenges();
  for (ChallengeDefinition& challenge : challenges) {
    if (challenge.model.ChallengeID >= challengeID) break;
    challenge.model.Progress = challenge.model.LastCheckedProgress = challenge.Required;
  }
  write();
  TryToSyncProgressWithServer();
}

void OfflineChallenges::MarkChallengeComplete(const std::string& scenario) {
  const auto found = std::ranges::find(challenges, scenario, &ChallengeDefinition::Name);
  if (found == challenges.end() || found->LastCheckedProgressCompleted()) return;
  process(*found, CampaignGameFinishedEvent{.youWon = true, .scenario = scenario});
  process(*found, SaveProgressEvent{});
  check(*found);
  save();
}

void OfflineChallenges::check(ChallengeDefinition& challenge) {
  if (const ChallengeModel& model = challenge.model; model.LastCheckedProgress != model.Progress)
    LogInfo("{} increased from {} to {} out of {}", challenge.Name, model.LastCheckedProgress, model.Progress,
            challenge.Required);
  challenge.model.LastCheckedProgress = challenge.model.Progress;
}

std::vector<const ChallengeDefinition*> OfflineChallenges::UpdateChallenges(ChallengeDefinition::Kind shown) {
  std::vector<const ChallengeDefinition*> completed;
  for (ChallengeDefinition& challenge : challenges) {
    if (challenge.kind != shown) continue;
    if (challenge.Completed() && !challenge.LastCheckedProgressCompleted()) completed.push_back(&challenge);
    check(challenge);
  }
  save();
  TryToSyncProgressWithServer();
  return completed;
}

void OfflineChallenges::markProgressAsChecked(ChallengeDefinition::Kind kind) {
  for (ChallengeDefinition& challenge : challenges)
    if (challenge.kind == kind) challenge.model.LastCheckedProgress = challenge.model.Progress;
  save();
}

// ---- Storage

void OfflineChallenges::load() {
  ReadComplexEvents(Device::Main().preferences.Get<std::string>(eventsKey()).value_or(""),
                    [this](const GameID& match) { return eventsOf(match); });
  stored.clear();
  try {
    const std::string text = Device::Main().preferences.Get<std::string>(progressKey()).value_or("");
    if (!text.empty()) stored = JSON::Parse<ChallengesModel>(text).challenges;
  } catch (const std::exception& error) {
    LogError("[OfflineChallenges] deserialize exception:{}", error.what());
  }
  for (ChallengeDefinition& challenge : challenges) {
    const int id = challenge.model.ChallengeID;
    const auto record = std::ranges::find(stored, id, &ChallengeModel::ChallengeID);
    challenge.model = record != stored.end() ? *record : stored.emplace_back(ChallengeModel{.ChallengeID = id});
  }
}

// Before writing, takes over any higher progress that another running copy of the program has stored.
void OfflineChallenges::save() {
  CatchAndLog([this] {
    ChallengesModel others;
    if (JSON::TryDeserialize(Device::Main().preferences.GetSaved<std::string>(progressKey()).value_or(""), others))
      for (const ChallengeModel& other : others.challenges)
        if (ChallengeDefinition* own = find(other.ChallengeID)) own->model.TakeHigher(other);
  });
  write();
}

void OfflineChallenges::write() {
  for (ChallengeModel& record : stored)
    if (const ChallengeDefinition* challenge = find(record.ChallengeID)) record = challenge->model;
  Device::Main().preferences.Set(progressKey(), JSON::ToJSON(ChallengesModel{stored}));
  writeEvents();
}

void OfflineChallenges::writeEvents() {
  Preferences& preferences = Device::Main().preferences;
  if (complexEvents.contains(currentMatch)) {
    OrderedMap<int, int>& amounts = ScoreOfMatch::In(complexEvents[currentMatch]);
    amounts.clear();
    for (const ChallengeDefinition& challenge : challenges)
      if (challenge.TurnProgress != 0) amounts[challenge.model.ChallengeID] = challenge.TurnProgress;
  }
  if (!complexEvents.empty()) preferences.Set(eventsKey(), WriteComplexEvents(complexEvents));
  preferences.Save();
}

// ---- Accounts, and the service

void OfflineChallenges::SwitchAccount(const AccountID& account) {
  const std::string before = Prefs().LastAccount.Get();
  if (before == account.ToString()) return;
  // The answer to a running sync would be about the previous account.
  syncing.Stop();
  score(RevertProgressEvent{});
  currentMatch = {};

  const std::string keyBefore = progressKey();
  const std::vector<ChallengeModel> recordsBefore = stored;
  Prefs().LastAccount.Set(account.ToString());
  // Matches may have begun before anybody signed in on this device. The first account that signs in continues them, and
  // needs their scores in `complexEvents`. So these are only cleared if there was an earlier account.
  if (!before.empty()) complexEvents.clear();
  load();
  if (!before.empty()) return ChallengeCompleted.Raise();

  for (const ChallengeModel& anonymous : recordsBefore) {
    ChallengeDefinition* challenge = find(anonymous.ChallengeID);
    if (!challenge) continue;
    ChallengeModel& own = challenge->model;
    own.CombineProgress(anonymous.Progress);
    // Challenges that were marked as done stay marked. Progress that was reported during a link's match, which signs in
    // for that match only, isn't reported again.
    own.TakeHigher(anonymous);
  }
  Device::Main().preferences.Set(keyBefore, std::string());
  save();
}

Steps<Wait> OfflineChallenges::FetchProgress() {
  if (canReachService()) {
    const std::string account = Prefs().LastAccount.Get();
    // Until our own report of progress is answered, it isn't known whether the service's totals include it.
    while (!syncing.Ended()) co_yield NextFrame{};
    const auto call = askForTotals();
    co_yield call;
    if (account != Prefs().LastAccount.Get()) co_return;
    if (!call->Response().Success()) {
      LogWarning("[KavonLogin].GetChallenge Got Error from KvlWebRequestCommand: {}", call->Status().ToString());
      co_return;
    }
    if (call->Response().Code == 200) {
      if (const auto totals = JSON::Deserialize<SyncChallenges>(call->Response().Text())) merge(*totals);
    }
    markProgressAsChecked(ChallengeDefinition::Kind::Scenario);
  }
  TryToSyncProgressWithServer();
}

// Marks the last report as synced if the service has received it. `totals` is the progress that the service has stored.
// For example, if 3 was synced before and the report added 2, the total must be at least 5. The service counts a report
// as a whole or not at all, so the totals of all challenges in the report must be high enough.
void OfflineChallenges::settleReport(const SyncChallenges& totals) {
  Preferences& preferences = Device::Main().preferences;
  const auto report = JSON::Deserialize<SyncChallenges>(preferences.Get<std::string>(reportKey()).value_or(""));
  if (!report) return;
  preferences.Set(reportKey(), std::string());
  const auto hasCounted = [&](const SyncChallengeData& gain) {
    const auto total = std::ranges::find(totals.progress, gain.key, &SyncChallengeData::key);
    const ChallengeDefinition* challenge = find(gain.key);
    return challenge && total != totals.progress.end() &&
           total->value >= challenge->model.LastSyncedProgress + gain.value;
  };
  if (std::ranges::all_of(report->progress, hasCounted))
    for (const auto& [id, gained] : report->progress) find(id)->model.LastSyncedProgress += gained;
}

void OfflineChallenges::merge(const SyncChallenges& totals) {
  settleReport(totals);
  for (const auto& [id, total] : totals.progress) {
    ChallengeDefinition* challenge = find(id);
    if (!challenge) continue;
    const ChallengeDefinition before = *challenge;
    challenge->model.CombineProgress(total);
    // What was completed on this device, or only by both devices together, stays new until the player has seen it.
    const bool isNew = challenge->Completed() && (before.Completed() || total < challenge->Required);
    if (challenge->model.Progress > before.model.Progress && !isNew) check(*challenge);
    // The service already knows this total. If LastSyncedProgress were lower, the difference would be sent to the
    // service as new progress.
    challenge->model.LastSyncedProgress = std::max(challenge->model.LastSyncedProgress, total);
  }
}

void OfflineChallenges::TryToSyncProgressWithServer() {
  std::ranges::for_each(challenges, unlockInStore);
  wantsSync = true;
  if (syncing.Ended()) syncing = Start(sync());
}

Steps<Wait> OfflineChallenges::sync() {
  Preferences& preferences = Device::Main().preferences;
  while (std::exchange(wantsSync, false) && canReachService()) {
    if (!preferences.Get<std::string>(reportKey()).value_or("").empty()) {
      const auto call = askForTotals();
      co_yield call;
      if (!call->Response().Success()) continue;
      const auto totals = JSON::Deserialize<SyncChallenges>(call->Response().Text());
      settleReport(totals ? *totals : SyncChallenges());
      save();
    }
    SyncChallenges report;
    report.Level = levelOnThisDevice();
    if (wantsReset) {
      for (const ChallengeDefinition& challenge : challenges)
        report.progress.push_back({challenge.model.ChallengeID, 0});
      const auto reset = post(report);
      co_yield reset;
      if (reset->Status().Failed()) continue;
      wantsReset = false;
      report.progress.clear();
    }
    for (const ChallengeDefinition& challenge : challenges) {
      const ChallengeModel& record = challenge.model;
      if (record.Progress > record.LastSyncedProgress)
        report.progress.push_back({record.ChallengeID, record.Progress - record.LastSyncedProgress});
    }
    if (report.progress.empty() && report.Level == levelAtTheService()) co_return;

    preferences.Set(reportKey(), JSON::ToJSON(report));
    preferences.Save();
    const auto call = post(report);
    co_yield call;
    if (call->Response().IsOutcomeUnknown()) continue;
    preferences.Set(reportKey(), std::string());
    if (call->Status().Failed()) continue;
    // Only adds the progress that was sent. The player may have made more progress during the request, and the service
    // doesn't know that part yet.
    for (const auto& [id, sent] : report.progress) find(id)->model.LastSyncedProgress += sent;
    save();
  }
}

}  // namespace client::shell
