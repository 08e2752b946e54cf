#include "client/menus/startup/console.h"

#include <cstdlib>
#include <optional>
#include <string>
#include <vector>

#include "client/core/app/device_identifier.h"
#include "client/core/localization/text_localization.h"
#include "client/core/logging/log_auto_open.h"
#include "client/core/scene/or_throw.h"
#include "client/core/settings/configuration.h"
#include "client/match/host/local_host.h"
#include "client/online/account/account_provider.h"
#include "client/online/account/login_prefs.h"
#include "client/online/social/platform_provider.h"
#include "client/online/web/notifications.h"
#include "client/shell/achievements/offline_challenges.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/service/crash_reports.h"
#include "client/shell/settings/init_localization.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/console/command_line.h"
#include "client/ui/console/console_opening.h"
#include "client/ui/console/debug_tools.h"
#include "client/ui/console/input_report.h"
#include "client/ui/entities/entities.h"
#include "client/ui/navigation/input_detector.h"
#include "client/ui/pools/pool_manager.h"
#include "client/ui/views/update_manager.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/logging/debug.h"
#include "game/cheat_utils.h"
#include "game/match/kavon_match.h"
#include "platform/device/device.h"
#include "platform/device/report.h"
#include "platform/scene/components.h"
#include "platform/scene/template.h"
#include "platform/ui/event_system.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene.h"

namespace client::menus {
namespace {

void tellAnswer(ApiStatus status, const std::optional<AuthResponseError>&) {
  LogInfo("The account service answers: {}", EnumUtil::ToString(status));
}

constexpr std::string_view saving = "save ", achieving = "achieve ", achievingUpTo = "achieve up to ",
                           asGuest = "guest ", asStorePlayer = "store ", withJson = "json ", cheating = "cheat ",
                           renewing = "renew ", doing = "status ", telling = "tell ";

// These try the ways of signing in for which this game has no screen, at an address of the account service.
Steps<Wait> signInAsRemembered(std::string address) {
  const auto password = std::make_shared<Secret>();
  co_yield Each(AccountProvider::Find().LoadPassword(password));
  AccountProvider::Find().Out();
  PlatformProvider::Find().GetToken(std::move(address), LoginPrefs().RememberedUser.Get(), *password, tellAnswer);
}

void signInAsGuest(const std::string& address) {
  AccountProvider::Find().Out();
  PlatformProvider::Find().GetGuestToken(address, DeviceUniqueIdentifier::ID(), tellAnswer);
}

void signInByStore(const std::string& address) {
  Device::Main().bridge.gameService->SignIn([address](const std::optional<GameService::Player>& player) {
    if (!player) return LogInfo("The store knows no player.");
    AccountProvider::Find().Out();
    PlatformProvider::Find().GetGooglePlayToken(address, *player, DeviceUniqueIdentifier::ID(), tellAnswer);
  });
}

// The address is followed by the object that is sent there.
Steps<Wait> signInWithJson(std::string words) {
  const std::size_t end = words.find(' ');
  const auto request = std::make_shared<GetPlatformTokenWithJSONPost>(words.substr(0, end),
                                                                      end == words.npos ? "{}" : words.substr(end + 1));
  AccountProvider::Find().Out();
  co_yield request;
  if (IsValid(request->Token())) AccountProvider::Find().In(request->Token());
  tellAnswer(static_cast<ApiStatus>(request->ResponseCode()), request->ResponseError());
}

void tellOfTable() {
  if (const auto* pools = Finder::TryFind<PoolManager>()) LogInfo(pools->GetStatistics());
  if (const auto* updates = Finder::TryFind<UpdateManager>()) LogInfo(updates->GetStatistics());
}

void showKeys() {
  Execute(std::make_shared<InitLocalization>(TextLocalization::CurrentLocale, !L::Localizer().Disabled()));
}

void redraw() {
  const auto* match = Finder::TryFind<EntitiesProvider>();
  if (match && match->Initialized()) Execute(ViewManager::Get().DeserializeOverTime());
}

// Not where others play along, by mail.
void cheat(std::string_view line) {
  const auto* host = Finder::TryFind<KavonVarneMatch>();
  if (!host || host->User()) return LogInfo("Cheats are for a match that only this device plays.");
  KavonMatch& match = host->Rules();
  match.Run(MatchThread::Cheats, CheatUtils::ReadCheat(match, line));
}

class LogAutoOpenWithConfig final : public LogAutoOpen, public components::BuiltIn {
  bool shouldOpen() const override { return !Prefs().DisableBugManager.Get(); }
};

class KavonGlobalGamepadDisabler final : public Component, public components::BuiltIn {
  void onStart() override {
    OrThrow(Object().Find<InputDetector>()).GamepadInputEnabled = false;
    KavonPrefs().AllowGamePadInput.Set(false);
  }
};

class ConsoleWords final : public Component, public components::BuiltIn {
  void onAwake() override {
    listening = OrThrow(Object().Find<Cheats>()).OnCheat.Listen([this](const std::string& word) { run(word); });
  }

  void run(const std::string& word) {
    for (IConsoleWords* more : Object().FindAllBelow<IConsoleWords>())
      if (more->Run(word)) return;
    if (word == "device") return LogInfo(ReadDeviceInformation().GetInfo());
    if (word == "crash") {
      Object().Add<TriggerTestCrash>();
      return;
    }
    if (word == "nogamepad") {
      EventSystem::Current()->Object().Add<KavonGlobalGamepadDisabler>();
      return;
    }
    if (word == "hierarchy") return flip(hierarchy, "diagnostics/hierarchy");
    if (word == "bounds") return flip(bounds, "diagnostics/bounds");
    if (word == "rays") return flip(rays, "diagnostics/rays");
    if (word == "rules") return flip(rules, "diagnostics/rules");
    if (word == "pools") return tellOfTable();
    if (word == "input") return LogInfo(DescribeInput());
    if (word == "redraw") return redraw();
    if (word == "keys") return showKeys();
    if (word == "ai") return Debug::EnableLoggingForAI(!Debug::LogsAI());
    if (word == "ackall") return Notifications::Find().AcknowledgeAll();
    if (word.starts_with(renewing)) {
      Execute(signInAsRemembered(word.substr(renewing.size())));
      return;
    }
    if (word.starts_with(asGuest)) return signInAsGuest(word.substr(asGuest.size()));
    if (word.starts_with(asStorePlayer)) return signInByStore(word.substr(asStorePlayer.size()));
    if (word.starts_with(withJson)) {
      Execute(signInWithJson(word.substr(withJson.size())));
      return;
    }
    if (word.starts_with(doing)) return PlatformProvider::Find().SetUserStatus(word.substr(doing.size()));
    if (word.starts_with(telling)) return tell(word.substr(telling.size()));
    if (word == "ping") return ping();
    if (word.starts_with(cheating)) return cheat(std::string_view(word).substr(cheating.size()));
    if (word == "clear saves") return Finder::FindOrThrow<SaveMetaDataProvider>().ClearSaves();
    if (word == "achieve nothing") return OfflineChallenges::Get().CheatResetChallenges();
    if (word.starts_with(achievingUpTo))
      return OfflineChallenges::Get().CheatChallengeToActive(std::atoi(word.c_str() + achievingUpTo.size()));
    if (word.starts_with(achieving)) return achieve(std::atoi(word.c_str() + achieving.size()));
    if (word.starts_with(saving)) return PrefsManager::GetConfig<IRevertableSetting>(word.substr(saving.size())).Save();
    const std::size_t equals = word.find('=');
    change(word.substr(0, equals), equals == word.npos ? std::nullopt : std::optional(word.substr(equals + 1)));
  }

  void hearPlatform() {
    using namespace incoming;
    PlatformProvider& platform = PlatformProvider::Find();
    if (!platform.Connected()) LogInfo("The social service isn't connected.");
    heard = {platform.AddHandler<ChatReceived>([](const ChatReceived& line) {
               const bool isOwn = line.to == line.GetOtherUserID();
               LogInfo("{} {}: {}", isOwn ? "To" : "From", line.GetOtherUsername(), line.message);
             }),
             platform.AddHandler<AccountOffline>(
                 [](const AccountOffline& away) { LogInfo("{} isn't online.", away.accountID); }),
             platform.AddHandler<incoming::Pong>([](const incoming::Pong& answer) {
               LogInfo("The social service answers after {} ms.", Clock::Main().UtcMilliseconds() - answer.time);
             })};
  }

  void tell(const std::string& words) {
    hearPlatform();
    const std::size_t end = words.find(' ');
    if (end != words.npos) PlatformProvider::Find().SendChatMessage(words.substr(0, end), words.substr(end + 1));
  }

  void ping() {
    hearPlatform();
    PlatformProvider::Find().Ping();
  }

  // By its place in the list, from 1.
  static void achieve(int challenge) {
    constexpr int asMuchAsItTakes = 999;
    OfflineChallenges::Get().CheatChallengeProgress(asMuchAsItTakes, challenge, challenge);
  }

  static void change(const std::string& key, const std::optional<std::string>& value) {
    if (auto* preference = dynamic_cast<IRevertableSetting*>(&PrefsManager::Find(key)))
      value ? preference->SetTextWithoutSave(*value) : preference->Revert();
    else if (value)
      Configuration::Find()->SetWithoutSave(key, *value);
    else
      Configuration::Find()->DeleteWithoutSave(key);
  }

  static void flip(Ref<SceneObject>& tool, const char* path) {
    if (tool) return tool->Destroy();
    tool = &Content::Main().Load<Template>(path)->Instantiate();
    Scenes::Main().Persist(*tool);
  }

  Ref<SceneObject> hierarchy, bounds, rays, rules;
  Subscription listening;
  std::vector<Subscription> heard;
};

}  // namespace

void SetUpConsole() {
  SceneObject& console = Content::Main().Load<Template>("ui/console")->Instantiate();
  console.Add<LogAutoOpenWithConfig>().openParam = OrThrow(console.Find<ToggleParameter>()).parameterName;
  console.Add<ConsoleWords>();
  Scenes::Main().Persist(console);
}

}  // namespace client::menus
