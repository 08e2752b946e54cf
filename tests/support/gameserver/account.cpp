#include "support/gameserver/account.h"

#include <map>
#include <memory>

#include "support/gameserver/game_server.h"
#include "support/service/plain.h"

namespace standin {
namespace {

constexpr int settingsAttribute = 10230;
constexpr int rewardsAttribute = 10630;

json::value achievement(const char* id, const char* name, int reached, int needed, int coins) {
  const json::object reward{{"rewardType", "Coins"}, {"rewardAmount", coins}, {"name", "NoReward"}};
  const json::object rewards{{"name", rewardsAttribute}, {"value", json::array{json::value(reward)}}};
  return json::object{{"achievement", json::object{{"achievementID", id},
                                                   {"name", json::object{{"id", name}}},
                                                   {"attributes", json::array{json::value(rewards)}}}},
                      {"activations", reached},
                      {"activationsNeeded", needed},
                      {"activatedDttm", 0}};
}

}  // namespace

void KeepAccounts(GameServer& server) {
  // By the accounts' ids.
  const auto settings = std::make_shared<std::map<std::string, json::value>>();
  const auto tell = [settings](const Account& account) {
    const json::object attribute{{"name", settingsAttribute}, {"value", (*settings)[account.id]}};
    return std::vector{
        Envelope("AccountPropertiesUpdated",
                 json::object{{"accountID", account.id}, {"attributes", json::array{json::value(attribute)}}})};
  };
  server.OnSignIn([settings, tell](const Account& account) {
    return settings->contains(account.id) ? tell(account) : std::vector<std::string>();
  });
  server.On("SetAccountSettings", [settings, tell](const Account& account, const json::value& message) {
    (*settings)[account.id] = Member(message, "settings").as_object();
    return tell(account);
  });
  server.On("GetAchievements", [](const Account&, const json::value&) {
    const json::array list{
        achievement("a0000000-0000-0000-0000-000000000001", "framework.achievement.regular", 2, 5, 10),
        achievement("a0000000-0000-0000-0000-000000000002", "framework.achievement.first", 1, 1, 5)};
    return std::vector{Envelope("ListAchievements", json::object{{"achievements", list}})};
  });
}

}  // namespace standin
