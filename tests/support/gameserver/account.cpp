/*
 * Keeps settings and achievements for the accounts of the test server, in memory only.
 * KeepAccounts registers handlers that share one map from account ids to what is kept. Saving
 * settings raises a counter, and all achievement progress is computed from that counter whenever a
 * message is built. The helpers above the handlers only build these messages; the handlers alone
 * change what is kept.
 */
#include "support/gameserver/account.h"

#include <algorithm>
#include <map>
#include <memory>

#include "support/gameserver/game_server.h"
#include "support/service/plain.h"

namespace standin {
namespace {

constexpr int settingsAttribute = 10230;
constexpr int rewardsAttribute = 10630;

// What the server remembers of one account. `changes` counts the saved settings, and `hasQuests`
// stays true from the first request for daily quests on.
struct Kept {
  json::object settings;
  int changes = 0;
  bool hasQuests = false;
};

json::object achievement(int number, const char* name, int coins) {
  const json::object reward{{"rewardType", "Coins"}, {"rewardAmount", coins}, {"name", "NoReward"}};
  const json::object rewards{{"name", rewardsAttribute}, {"value", json::array{json::value(reward)}}};
  // The number becomes the last digit of the id, so it must have a single digit for the id to keep
  // its length.
  return {{"achievementID", "a0000000-0000-0000-0000-00000000000" + std::to_string(number)},
          {"name", json::object{{"id", name}}},
          {"attributes", json::array{json::value(rewards)}}};
}

// Caps the progress at what is needed: after 7 changes, an achievement that needs 5 reports 5 of
// 5.
json::object progressOn(json::object achievement, int reached, int needed) {
  return {{"achievement", std::move(achievement)},
          {"activations", std::min(reached, needed)},
          {"activationsNeeded", needed},
          {"activatedDttm", Now()}};
}

json::object neverContent(const Kept& account) {
  return progressOn(achievement(1, "Never Content", 10), account.changes, 5);
}

const json::object& atHome() {
  // Built once and shared. progressOn takes its achievement by value, so it wraps a copy and this
  // one stays as it is.
  static const json::object once = achievement(2, "Making Yourself at Home", 5);
  return once;
}

std::string achievementsOf(const Kept& kept) {
  json::array list{json::value(neverContent(kept)), json::value(progressOn(atHome(), kept.changes, 1))};
  // This achievement counts the changes from before the quests were requested too, so it can be
  // complete when it first appears.
  if (kept.hasQuests) list.push_back(progressOn(achievement(3, "Something New Today", 2), kept.changes, 1));
  return Envelope("ListAchievements", json::object{{"achievements", list}});
}

std::string settingsOf(const Account& account, const Kept& kept) {
  const json::object attribute{{"name", settingsAttribute}, {"value", kept.settings}};
  return Envelope("AccountPropertiesUpdated",
                  json::object{{"accountID", account.id}, {"attributes", json::array{json::value(attribute)}}});
}

// Returns a message that suggests the Guide, for users who keep changing their settings instead of playing.
std::string suggestion() {
  const json::object notification{{"id", "50000000-0000-0000-0000-000000000001"},
                                  {"title", "All set?"},
                                  {"text", "The Guide shows you the forest, and your first battle."}};
  return Envelope("ScenarioSuggested", json::object{{"notification", notification},
                                                    {"behaviorType", "Normal"},
                                                    {"scenarioID", "3f6a1d52-7c0e-4b8b-9d57-1e0c9a4b7f10"}});
}

}  // namespace

void KeepAccounts(GameServer& server) {
  // The keys are the ids of the accounts.
  const auto accounts = std::make_shared<std::map<std::string, Kept>>();
  // Each handler holds the shared pointer, so the map lives as long as one of them does.
  server.OnSignIn([accounts](const Account& account) {
    const Kept& kept = (*accounts)[account.id];
    // An account that has never saved settings gets no message, rather than one with empty
    // settings.
    return kept.changes ? std::vector{settingsOf(account, kept)} : std::vector<std::string>();
  });
  server.On("SetAccountSettings", [accounts](const Account& account, const json::value& message) {
    Kept& kept = (*accounts)[account.id];
    // Replaces the settings as a whole: one that is missing from the message is gone afterwards.
    kept.settings = Member(message, "settings").as_object();
    std::vector<std::string> news{settingsOf(account, kept)};
    // The count must go up before the progress is built, which reports the new number. The first
    // change sends the settings, the completed achievement and a progress of 1 of 5. The fifth
    // sends the settings, 5 of 5 and the suggestion, which does not come again with the sixth.
    if (++kept.changes == 1) news.push_back(Envelope("AchievementCompleted", json::object{{"achievement", atHome()}}));
    news.push_back(Envelope("AchievementProgress", neverContent(kept)));
    if (kept.changes == 5) news.push_back(suggestion());
    return news;
  });
  server.On("GetAchievements", [accounts](const Account& account, const json::value&) {
    return std::vector{achievementsOf((*accounts)[account.id])};
  });
  server.On("GetDailyQuests", [accounts](const Account& account, const json::value&) {
    Kept& kept = (*accounts)[account.id];
    // Set before the list is built, so that this answer already contains the achievement for
    // quests, as do later answers to GetAchievements.
    kept.hasQuests = true;
    return std::vector{achievementsOf(kept)};
  });
}

}  // namespace standin
