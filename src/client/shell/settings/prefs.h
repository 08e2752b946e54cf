#pragma once

#include <array>
#include <string>
#include <string_view>

#include "client/core/settings/configuration.h"
#include "client/core/settings/pref_definition.h"
#include "client/online/account/login_prefs.h"
#include "client/shell/shell.h"

namespace client::shell {

// Settings that "game.cfg" can have, and the preferences that any board game has: `Prefs().MusicVolume.Set(0.8f)`.
// Existing files contain these keys, so their spelling must not change.
struct PrefsTable {
  // The online services, except for the account service, which is in LoginPrefs(). None has an address by default, and
  // a service without an address is never called.
  ConfigDefinition<std::string> PlatformScoreboardURL{"PlatformScoreboardURL"};
  ConfigDefinition<std::string> PlatformScoreboardClient{"PlatformScoreboardClient"};
  ConfigDefinition<std::string> SocialService{"SocialService"};
  const ConfigDefinition<std::string>& NotificationURL = LoginPrefs().NotificationURL;
  ConfigDefinition<std::string> MatchmakingURL{"MatchmakingURL"};
  ConfigDefinition<std::string> GameURL{"GameURL"};
  const ConfigDefinition<std::string>& ChallengeURL = LoginPrefs().ChallengeURL;
  ConfigDefinition<std::string> LobbyURL{"LobbyURL"};
  ConfigDefinition<std::string> EulaAgreementUrl{"EulaAgreementUrl"};
  ConfigDefinition<std::string> VersionURL{"versionURL"};
  ConfigDefinition<std::string> UpdateCheckURL{"UpdateCheckURL"};  // {0}: the platform, {1}: a random number
  ConfigDefinition<std::string> BroadcastingAssetURL{"BroadcastingAssetURL"};
  ConfigDefinition<std::string> BroadcastingLocalizationURL{"BroadcastingLocalizationURL"};
  ConfigDefinition<std::string> BroadcastingVersionURL{"BroadcastingVersionURL"};
  ConfigDefinition<std::string> OlvyBytesURL{"OlvyBytesURL"};
  ConfigDefinition<std::string> OlvyBytesImageURL{"OlvyBytesImageURL"};
  ConfigDefinition<std::string> AnalyticsURL{"AnalyticsURL"};

  // Values that are sent to the services.
  ConfigDefinition<std::string> Environment{"Environment", "Prod"};
  ConfigDefinition<std::string> AnalyticsGame{"AnalyticsGame", "morrit"};
  // Needn't be secret, because every copy of the program contains it.
  ConfigDefinition<std::string> FeedbackNotificationAPIKey{"FeedbackNotificationAPIKey",
                                                           "0e9c4f21-7a3d-4b65-8e10-c2f6a9d4b358"};
  ConfigDefinition<std::string> IOSAppSecret{"IOSAppSecret"};
  ConfigDefinition<std::string> AndroidAppSecret{"AndroidAppSecret"};
  ConfigDefinition<std::string> UWPAppSecret{"UWPAppSecret"};
  ConfigDefinition<std::string> WindowsAppSecret{"WindowsAppSecret"};
  ConfigDefinition<std::string> MacAppSecret{"MacAppSecret"};

  // Switches.
  ConfigDefinition<bool> AnalyticsEnabled{"AnalyticsEnabled", true};
  ConfigDefinition<bool> NetworkLogging{"NetworkLogging"};
  // Whether the user may enter a game that is hosted without encryption, where anybody who listens in can read their
  // token.
  ConfigDefinition<bool> AllowInsecureGameSessions{"AllowInsecureGameSessions"};
  ConfigDefinition<bool> DisableEngineSocial{"DisableEngineSocial"};
  ConfigDefinition<bool> AllowDiagnostics{"AllowDiagnostics"};
  ConfigDefinition<bool> DisableBugManager{"DisableBugManager", true};
  ConfigDefinition<bool> EnableMultiTouch{"EnableMultiTouch", true};
  ConfigDefinition<bool> DemoBuild{"DemoBuild"};
  ConfigDefinition<bool> SupportLegacySaveFiles{"SupportLegacySaves"};

  // For preferences that clients for test servers store separately: see LoginPrefsTable::SettingNamespace.
  const PrefScope namespaced = LoginPrefs().namespaced;
  // The names of the people who share this device.
  std::array<PrefDefinition<std::string>, 4> RememberedPassAndPlayUser{
      PrefDefinition<std::string>{"rememberedPassAndPlay0", "", namespaced},
      PrefDefinition<std::string>{"rememberedPassAndPlay1", "", namespaced},
      PrefDefinition<std::string>{"rememberedPassAndPlay2", "", namespaced},
      PrefDefinition<std::string>{"rememberedPassAndPlay3", "", namespaced}};
  PrefDefinition<int> SignificantEventCount{"significantEventCount", 0, namespaced};
  PrefDefinition<bool> LastLoginHadGamesToContinue{"LastLoginHadGamesToContinue", false, namespaced};
  PrefDefinition<Locale> SavedLocale{"SavedLocale", Locale::xx_XX, namespaced};

  // Preferences of the account that is signed in.
  PrefDefinition<int> SelectedTray{"SelectedTray", -1, PerAccount};
  PrefDefinition<std::string> ProcessedGameResults{"processedGameResults", "", PerAccount};  // ids, comma-separated

  // Sound and picture.
  PrefDefinition<float> MusicVolume{"musicVolume", 0.5f};
  PrefDefinition<bool> MusicMuted{"musicMuted"};
  PrefDefinition<float> SFXVolume{"sfxVolume", 1};
  PrefDefinition<bool> SFXMuted{"sfxMuted"};
  PrefDefinition<bool> VSync{"vSync"};
  ScreenPrefsDefinition Screen;
  PrefDefinition<int> QualityPreference{"QualityPreference", -1};  // negative: none was chosen

  // Other choices.
  PrefDefinition<bool> ShowTutorialClient{"showTutorial", true};
  PrefDefinition<bool> ShowPrompts{"showPrompts", true};
  PrefDefinition<int> SoloAILevel{"SoloAILevel"};
  PrefDefinition<int> NumPnPPlayers{"NumPnPPlayers", 4};
  AccountsPrefDefinition BlockedAccountIDs{"blockedUserIDs"};
  PrefDefinition<bool> ForceUpdatePrompt{"ForceUpdatePrompt"};
  PrefDefinition<bool> ForceAnalyticsOffline{"ForceAnalyticsOffline"};

  // What was seen, asked or fetched already.
  PrefDefinition<bool> PromptForAndroidPermissions{"PromptForAndroidPermissions", true};
  PrefDefinition<std::string> DismissedMOTD{"DismissedMOTD", "0"};
  PrefDefinition<std::string> CachedMOTDVersion{"BroadcastingCachedVersion"};
  PrefDefinition<std::string> SeenCatalogTitles{"SeenCatalogTitles"};
  PrefDefinition<std::string> RecentLobbyChatTimestamp{"RecentLobbyChatTimestamp", "-1"};
  PrefDefinition<std::string> CurrentDownloadedOlvyByteImages{"CurrentDownloadedOlvyByteImages"};

  // The identifier of the account that signed in last.
  PrefDefinition<std::string> LastAccount{"LastAccount"};
  // Read and write numbers that belong to the account that signed in last. Unlike the preferences of an account, they
  // are also available while it is signed out. The first account to sign in takes over the numbers that were stored
  // without an account.
  int GetLastAccountInt(std::string_view name, int defaultValue) const;
  void SetLastAccountInt(std::string_view name, int value) const;
};
PrefsTable& Prefs();

// The settings and preferences that only this game has.
struct KavonPrefsTable {
  ConfigDefinition<std::string> ObbURL{"ObbURL"};
  ConfigDefinition<std::string> SwitchboardURL{"SwitchboardURL"};

  // How the game is played and shown.
  PrefDefinition<bool> AdvancedMode{"AdvancedMode"};
  PrefDefinition<bool> QuickBattle{"QuickBattle"};
  PrefDefinition<bool> AllowUndo{"AllowUndo", true};
  // Whether the warriors of the Skerra dynasties look like birds.
  PrefDefinition<bool> UseSkerraZozuzevarezCosmetic{"UseSkerraZozuzevarezCosmetic"};
  PrefDefinition<bool> AllowGamePadInput{"AllowGamePadInput", true};
  PrefDefinition<int> PlatformOverride{"PlatformOverride", -1};  // the chosen layout: 1 for a tablet, 2 for a phone

  // The last match that was set up on this device. The seats are those of the last match against the computer.
  PrefDefinition<bool> OfflineCoopMode{"offlineCoopMode"};
  PrefDefinition<int> OfflineGameAILevel{"offlineGameAILevel", 1};
  PrefDefinition<int> OfflineChosenMap{"offlineChosenMap"};
  PrefDefinition<int> OfflineGamePlayer0Factions{"OfflineGamePlayer0Factions", 0};
  PrefDefinition<int> OfflineGamePlayer1Factions{"OfflineGamePlayer1Factions", 1};
  PrefDefinition<int> OfflineGamePlayer2Factions{"OfflineGamePlayer2Factions", 2};
  PrefDefinition<int> OfflineGamePlayer3Factions{"OfflineGamePlayer3Factions", 3};
  PrefDefinition<int> OfflineGamePlayer1Type{"offlineGamePlayer1Type", 1};
  PrefDefinition<int> OfflineGamePlayer2Type{"offlineGamePlayer2Type", 1};
  PrefDefinition<int> OfflineGamePlayer3Type{"offlineGamePlayer3Type", 1};
  // Who sits where when the device is shared, with the characters of automated wanderers, such as
  // "Human:OstrelBryx:Unknown,Tickwell:Wendbot:Mender". Empty until that has been set up.
  PrefDefinition<std::string> PassAndPlaySeats{"passAndPlaySeats"};
  PrefDefinition<int> OfflineGamePlayer1WendbotCharacter{"offlineGamePlayer1WendbotCharacter", -1};
  PrefDefinition<int> OfflineGamePlayer2WendbotCharacter{"offlineGamePlayer2WendbotCharacter", -1};
  PrefDefinition<int> OfflineGamePlayer3WendbotCharacter{"offlineGamePlayer3WendbotCharacter", -1};

  // The scenario of the challenge that was played last: the menu of challenges opens there. The faction that was chosen
  // last stays chosen where a challenge allows it.
  PrefDefinition<std::string> LastChallenge{"lastChallenge"};
  PrefDefinition<int> LastChallengeFaction{"lastChallengeFaction", -1};

  // The last match that was set up online, and a filter for the list of online matches.
  PrefDefinition<bool> OnlineCoopMode{"onlineCoopMode"};
  PrefDefinition<int> OnlineGameAILevel{"onlineGameAILevel", 1};
  PrefDefinition<int> OnlineChosenMap{"onlineChosen"};
  PrefDefinition<bool> OnlineGameRandomFactions{"onlineGameRandomFactions"};
  PrefDefinition<bool> PreferLiveGame{"PreferLiveGame"};
  PrefDefinition<bool> ShowOnlinePasswordGames{"ShowOnlinePasswordGames", true};

  // Most of these remember what the user has already seen, so that it isn't shown again.
  PrefDefinition<std::string> SeenTutorialEvents{"SeenTutorialEvents"};  // each name between two "|"
  PrefDefinition<bool> SeenTutorialPracticeGamePrompt{"SeenTutorialPracticeGamePrompt"};
  PrefDefinition<bool> SeenPostTutorialChallengePrompt{"SeenPostTutorialChallengePrompt"};
  PrefDefinition<bool> SeenSecondWendrikCreate{"SeenSecondWendrikCreate"};
  PrefDefinition<std::string> SeenOlvybyteAlerts{"seenOlvybyteAlerts"};
  PrefDefinition<std::string> SeenOlvybytesTiles{"seenOlvybytesTiles"};
  PrefDefinition<std::string> LastOlvybytesPopupTimestamp{"LastOlvybytesPopupTimestamp"};
  PrefDefinition<bool> PDRButtonVisible{"PDRButtonVisibile"};
};
KavonPrefsTable& KavonPrefs();

// Creates PrefsTable and KavonPrefsTable, so that PrefsManager can find their keys. Also registers
// ActivateWithIntPrefDefinition.
void RegisterSettings();

}  // namespace client::shell
