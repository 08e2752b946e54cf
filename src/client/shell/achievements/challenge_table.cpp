#include "client/shell/achievements/challenge_table.h"

#include <fmt/format.h>

#include <string_view>

#include "game/factions/wendrik/wendrik_achievements.h"

namespace client::shell {
namespace {

struct AchievementRow {
  int id;
  const char* event;
  int amount = 1;
};

// The texts of an achievement are "achievement.<event>" and "achievement.<event>.text". Its ID in the store contains
// the number of its row, so the order of the rows must not change. A faction's "win" event is also fired for
// matches that the faction finishes without winning.
constexpr AchievementRow achievementRows[] = {
    {1001, "dominance_win"},
    {1002, "coalition_win"},
    {1003, "grand_decree"},
    {1004, "all_bases"},
    {1005, "collector"},
    {1006, "mighty_army"},
    {1008, "ostrel_win", 25},
    {1010, "skerra_win", 25},
    {1007, "fenlow_win", 25},
    {1009, "wendrik_win", 25},
    {1011, "sneak_attack"},
    {1012, "relationship_increase"},
    {1013, "wendrik_commander"},
    {1014, "craft", 50},
    {1015, "big_base_destruction"},
    {1016, "avoid_turmoil"},
    {1017, "overwork_twoturns"},
    {1018, "wrecking_ball"},
    {1019, ChallengerEvent},
    {1020, "cult_win", 25},
    {1021, "ebbling_win", 25},
    {1022, "tradepost_all_rivers"},
    {1023, "crusaded", 15},
    {1024, "services_sold", 100},
    {1025, "conspiracy_thrice"},
    {1026, game::WendrikAchievements::ScorchedEarth},
    {1027, game::WendrikAchievements::WardenEnlisted, 10},
};

// Scenarios whose names are numbered from 1.
struct ScenarioSeries {
  int firstID;
  std::string_view pattern;
  int count = 1;

  std::string Name(int index) const { return fmt::format(fmt::runtime(pattern), index + 1); }
};

constexpr ScenarioSeries mainCampaign{2001, "Campaign{:02}", 41};
constexpr ScenarioSeries scenarioSeries[] = {
    {2101, "Tutorial{:02}", 5},     {2106, "MechaTutorial"},          {2107, "TutorialR{:02}", 2}, mainCampaign,
    {2201, "WinterCampaign{}", 11}, {2301, "TickwellCampaign{}", 12}, {2401, "CampaignR{}", 12},
};

}  // namespace

std::vector<ChallengeDefinition> KavonChallenges() {
  std::vector<ChallengeDefinition> all;
  for (const AchievementRow& row : achievementRows) {
    all.push_back(GeneralChallenge(row.id, row.event, row.amount));
    all.back().StoreID = fmt::format("VornAchievement_{:02}", all.size());
  }
  for (const ScenarioSeries& series : scenarioSeries)
    for (int index = 0; index < series.count; ++index)
      all.push_back(WinCampaignGame(series.firstID + index, series.Name(index)));
  return all;
}

std::vector<std::string> MainCampaignScenarios() {
  std::vector<std::string> names;
  for (int index = 0; index < mainCampaign.count; ++index) names.push_back(mainCampaign.Name(index));
  return names;
}

}  // namespace client::shell
