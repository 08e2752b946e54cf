#pragma once

#include <array>
#include <chrono>
#include <string>
#include <string_view>

#include "client/core/localization/locale.h"
#include "client/shell/shell.h"
#include "foundation/util/enum_names.h"

namespace client::shell {
namespace KavonConstants {

VORN_ENUM(QualityLevel, Low, Medium, High);
VORN_ENUM(UIScale, Small, Large);
VORN_ENUM(FriendStatuses, InviteSent, InviteReceived, Owned, Unowned);
VORN_ENUM(AIDifficultyLevels, Easy, Medium, Hard);
VORN_ENUM(ChallengeDifficulties, Normal, Heroic, Legendary);

namespace MapNames {
constexpr std::string_view Fall = "Fall";
constexpr std::string_view Winter = "Winter";
constexpr std::string_view Lake = "Lake";
constexpr std::string_view Mountain = "Mountain";
}  // namespace MapNames

constexpr std::array supportedLocales{Locale::en_US, Locale::fr_FR, Locale::it_IT, Locale::de_DE, Locale::es_ES,
                                      Locale::zh_CN, Locale::pl_PL, Locale::cs_CZ, Locale::ru_RU, Locale::ja_JP};
constexpr std::array<std::chrono::seconds, 2> TurnTimerAmounts{std::chrono::minutes(5), std::chrono::days(5)};
// The localization keys of the difficulty levels, in the order of AIDifficultyLevels.
constexpr std::array<std::string_view, 3> AIDifficultyLevelNames{
    "gameoptions.AIdifficultyEasy", "gameoptions.AIdifficultyMedium", "gameoptions.AIdifficultyHard"};

// The names by which the services know this client and this game.
constexpr std::string_view PlatformClient = "kavon";
constexpr std::string_view LobbyGameID = "Kavon";

constexpr std::string_view DemoScenarioName = "Demo";
constexpr std::string_view FriendType = "Friend";
constexpr std::string_view CameraEntityName = "KavonCamera";

constexpr int MaxMatchPlayers = 4;
constexpr int TopLeaderboardCount = 20;
constexpr int NearLeaderboardCount = 5;

// The large interface is the layout of a phone (2), the small one that of a tablet (1).
constexpr int UIScaleToPlatform(UIScale scale) { return scale == UIScale::Large ? 2 : 1; }
constexpr UIScale PlatformToUIScale(int platform) { return platform == 2 ? UIScale::Large : UIScale::Small; }

// Returns whether the text has the form "name@domain.end".
bool IsEmail(std::string_view text);
// A lower-case letter, an upper-case letter and a digit.
bool HasWhatPasswordMustContain(std::string_view text);
// A name with its friend code: "Ann+1234".
bool IsScreenName(std::string_view text);

}  // namespace KavonConstants

// Returns the time limit of a turn as a text for the user, such as "5 days". Exactly one day is written as 24 hours,
// and exactly one hour as 60 minutes.
std::string GetTimerDisplayString(std::chrono::duration<double> timer);

}  // namespace client::shell
