/*
 * Sets up the console object and implements its built-in commands. A line that the user enters
 * arrives through OnCheat and goes to run(), which gathers the words of all IConsoleWords
 * components on the object and below it, and calls the first one that fits. A line that fits no
 * word is treated as a setting to change or take back. A command may refuse by throwing, because
 * the listener catches exceptions and logs them. The sign-in commands sign out the current account
 * before they ask the account service for a token.
 */
#include "client/menus/startup/console.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <iterator>
#include <optional>
#include <stdexcept>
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
#include "foundation/util/text.h"
#include "game/cheat_utils.h"
#include "game/match/kavon_match.h"
#include "platform/app.h"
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

// These functions test ways to sign in that no screen of this game offers. They send the request to an address of the
// account service.
Steps<Wait> signInAsRemembered(std::string address) {
  // LoadPassword fills this shared object while the coroutine waits, so the password can be read
  // only after the next line has finished. The address is a parameter by value for a similar
  // reason: a reference could dangle once the caller's string is gone.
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
  // The callback copies the address, because it may run after this function has returned. An empty
  // player means failure. The function then stops before Out(), so the current account stays
  // signed in.
  Device::Main().bridge.gameService->SignIn([address](const std::optional<GameService::Player>& player) {
    if (!player) return LogInfo("The sign-in to the store has failed.");
    AccountProvider::Find().Out();
    PlatformProvider::Find().GetGooglePlayToken(address, *player, DeviceUniqueIdentifier::ID(), tellAnswer);
  });
}

// `words` is the address, followed by the JSON object that is sent there.
Steps<Wait> signInWithJson(std::string words) {
  // Only the first space separates, so the JSON may contain spaces itself. "URL {"a": 1}" gives
  // "URL" and "{"a": 1}". Without a space, `end` is npos: the whole line is the address, and an
  // empty object is sent.
  const std::size_t end = words.find(' ');
  const auto request = std::make_shared<GetPlatformTokenWithJSONPost>(words.substr(0, end),
                                                                      end == words.npos ? "{}" : words.substr(end + 1));
  AccountProvider::Find().Out();
  co_yield request;
  // The old account is already signed out here. If the answer has no valid token, nobody is signed
  // in by this command, and only the status is logged.
  if (IsValid(request->Token())) AccountProvider::Find().In(request->Token());
  tellAnswer(static_cast<ApiStatus>(request->ResponseCode()), request->ResponseError());
}

// Either manager may be absent, for example when no table is loaded. Its statistics are then left
// out, and the command is no error.
void tellOfTable() {
  if (const auto* pools = Finder::TryFind<PoolManager>()) LogInfo(pools->GetStatistics());
  if (const auto* updates = Finder::TryFind<UpdateManager>()) LogInfo(updates->GetStatistics());
}

void showKeys() {
  // Loads the current locale again with the opposite of the present Disabled() state, so that
  // entering the word twice brings the texts back.
  Execute(std::make_shared<InitLocalization>(TextLocalization::CurrentLocale, !L::Localizer().Disabled()));
}

void redraw() {
  const auto* match = Finder::TryFind<EntitiesProvider>();
  // Started only for an initialized match. At other times the command does nothing.
  if (match && match->Initialized()) Execute(ViewManager::Get().DeserializeOverTime());
}

// Runs a cheat in the current match, unless it is an online match, where it would affect other people.
void cheat(const std::string& line) {
  const auto* host = Finder::TryFind<KavonVarneMatch>();
  // A host with a User() counts as an online match. Having no match at all gets the same answer.
  if (!host || host->User()) return LogInfo("Cheats are for a match that only this device plays.");
  KavonMatch& match = host->Rules();
  match.Run(MatchThread::Cheats, CheatUtils::ReadCheat(match, line));
}

class LogAutoOpenWithConfig final : public LogAutoOpen {
  // The preference is read at each call and not stored, so a change made during the run counts
  // from the next call on.
  bool shouldOpen() const override { return !Prefs().DisableBugManager.Get(); }
};

// Does its work once, when it starts on the event system's object, which must also hold the
// InputDetector. It changes the detector for the present and the preference for later, because
// setUpDevice() copies that preference to the detector at start-up. Adding it twice just sets the
// same values again.
class KavonGlobalGamepadDisabler final : public Component {
  void onStart() override {
    OrThrow(Object().Find<InputDetector>()).GamepadInputEnabled = false;
    KavonPrefs().AllowGamePadInput.Set(false);
  }
};

// Returns null for an unknown key, because change() treats that as an ordinary typing mistake.
// Exceptions other than runtime_error pass through to the listener in onAwake().
SettingDefinition* settingOf(const std::string& key) {
  try {
    return &PrefsManager::Find(key);
  } catch (const std::runtime_error&) {
    return nullptr;
  }
}

// The exception ends the command before it changes anything. For "achieve x", the listener in
// onAwake() logs: That can't be done: "x" is no number.
int numberIn(const std::string& text) {
  if (const auto number = TryParseNumber<int>(text)) return *number;
  throw std::invalid_argument(fmt::format("\"{}\" is no number.", text));
}

// Returns whether a line is this word, with the argument that it needs.
bool fits(const ConsoleWord& each, std::string_view line) {
  // A word without an argument must be the whole line: "help me" doesn't fit "help".
  if (each.argument.empty()) return line == each.word;
  // The space keeps longer words apart: "achieve 3" fits "achieve", but "achieved 3" doesn't.
  // "achieve" alone doesn't fit either, and run() passes it to change() as a key.
  return line.starts_with(each.word) && line.substr(each.word.size()).starts_with(' ');
}

// Both listens for lines and offers words, so allWords() finds it like any other source of
// commands. It must be on the object that has the Cheats component, or onAwake() throws.
class ConsoleWords final : public Component, public IConsoleWords {
  void onAwake() override {
    listening = OrThrow(Object().Find<Cheats>()).OnCheat.Listen([this](const std::string& line) {
      try {
        run(line);
      } catch (const std::exception& refusal) {
        LogInfo("That can't be done: {}", refusal.what());
      }
    });
  }

  // The order matters, because run() takes the first word that fits. "achieve nothing" and
  // "achieve up to" must stay before "achieve", which would otherwise take "nothing" as its
  // argument and refuse it as no number. The words are views, so an entry needs text that outlives
  // this call, such as a literal.
  std::vector<ConsoleWord> Words() override {
    using Text = const std::string&;
    constexpr bool forDevelopers = true;
    return {
        {"help", "", "lists these words", [this](Text) { help(); }},
        {"device", "", "tells about the machine", [](Text) { LogInfo(ReadDeviceInformation().GetInfo()); }},
        {"hierarchy", "", "shows all objects, and switches them off and on",
         [this](Text) { flip(hierarchy, "diagnostics/hierarchy"); }},
        {"bounds", "", "draws the boxes that pointers meet, and those by which things are placed",
         [this](Text) { flip(bounds, "diagnostics/bounds"); }},
        {"rules", "", "tries sample rules for options, and logs what they find",
         [this](Text) { flip(rules, "diagnostics/rules"); }},
        {"rays", "", "tells what lies under each press", [this](Text) { flip(rays, "diagnostics/rays"); }},
        {"input", "", "tells which keys, buttons and controls count now", [](Text) { LogInfo(DescribeInput()); }},
        {"pools", "", "tells what the table has lent out, and what waits to be drawn", [](Text) { tellOfTable(); }},
        {"redraw", "",
         "puts all pieces of a match on the table anew, some a frame: was a wrong picture only a picture?",
         [](Text) { redraw(); }},
        {"ai", "", "has computer players log what they think, and stop that",
         [](Text) { Debug::EnableLoggingForAI(!Debug::LogsAI()); }},
        {"keys", "", "shows the keys of all texts in their place, or the texts again", [](Text) { showKeys(); }},
        {"nogamepad", "", "switches gamepads off, such as one that drifts",
         [](Text) { EventSystem::Current()->Object().Add<KavonGlobalGamepadDisabler>(); }},
        {"status", "TEXT", "tells the user's friends what the user is doing",
         [](Text doing) { PlatformProvider::Find().SetUserStatus(doing); }},
        {"tell", "ID TEXT", "writes a line to the account of a friend. From then on, what friends write is logged",
         [this](Text words) { tell(words); }},
        {"ping", "", "asks the social service for an answer", [this](Text) { ping(); }},
        {"save", "KEY", "keeps what was changed of a preference",
         [](Text key) { PrefsManager::GetConfig<IRevertableSetting>(key).Save(); }},

        {"cheat", "LINE", "changes a match that only this device plays: see game/cheat_utils.h", cheat, forDevelopers},
        {"clear saves", "", "deletes all saved matches",
         [](Text) { Finder::FindOrThrow<SaveMetaDataProvider>().ClearSaves(); }, forDevelopers},
        {"achieve nothing", "", "has the service forget all progress in challenges",
         [](Text) { OfflineChallenges::Get().CheatResetChallenges(); }, forDevelopers},
        {"achieve up to", "ID", "as if all challenges before this one were done, and none from it on",
         [](Text id) { OfflineChallenges::Get().CheatChallengeToActive(numberIn(id)); }, forDevelopers},
        {"achieve", "PLACE", "completes the challenge at this place of the list, from 1",
         [](Text place) { achieve(numberIn(place)); }, forDevelopers},
        {"ackall", "", "settles all notifications that wait", [](Text) { Notifications::Find().AcknowledgeAll(); },
         forDevelopers},
        {"renew", "URL", "signs in with the remembered password, at an address of the account service",
         [](Text address) { Execute(signInAsRemembered(address)); }, forDevelopers},
        {"guest", "URL", "signs in as this device, without an account", signInAsGuest, forDevelopers},
        {"store", "URL", "signs in as the store's player", signInByStore, forDevelopers},
        {"json", "URL OBJECT", "signs in by what that address answers to this object",
         [](Text words) { Execute(signInWithJson(words)); }, forDevelopers},
        {"crash", "", "crashes the program, to see what is reported",
         [this](Text) { Object().Add<TriggerTestCrash>(); }, forDevelopers},
    };
  }

  // Gathers the words anew for each use, so components that were added to the console later are
  // included. The order in which they are found also decides between words that fit the same line.
  std::vector<ConsoleWord> allWords() const {
    std::vector<ConsoleWord> all;
    for (IConsoleWords* each : Object().FindAllBelow<IConsoleWords>())
      std::ranges::move(each->Words(), std::back_inserter(all));
    return all;
  }

  void help() const {
    std::string list;
    for (const ConsoleWord& each : allWords())
      if (mayRun(each))
        list += fmt::format("{}{}{}: {}\n", each.word, each.argument.empty() ? "" : " ", each.argument, each.help);
    LogInfo("{}KEY=VALUE: changes a preference, or an entry of the configuration, for this run\nKEY: takes that back",
            list);
  }

  // The argument has to match exactly. Words that aren't for developers pass without a look at the
  // arguments.
  static bool mayRun(const ConsoleWord& word) {
    return !word.forDevelopers || std::ranges::count(Platform::Main().Settings().arguments, DeveloperArgument) > 0;
  }

  void run(const std::string& line) {
    const std::vector<ConsoleWord> words = allWords();
    const auto word = std::ranges::find_if(words, [&](const ConsoleWord& each) { return fits(each, line); });
    // Permission is checked after the search, so a developer's word is refused by name and isn't
    // mistaken for an unknown setting.
    if (word == words.end()) return change(line);
    if (!mayRun(*word))
      return LogInfo("\"{}\" changes the player's own data. It works only in a program started with --developer.",
                     word->word);
    // Skips the word and one space: for "tell 12 hello" it cuts 5 characters and passes "12
    // hello". A word without an argument ends the line, so for "help" the start would be 5 in a
    // text of length 4, and substr would throw. The minimum makes it 4, which gives an empty
    // argument.
    word->run(line.substr(std::min(line.size(), word->word.size() + 1)));
  }

  void hearPlatform() {
    using namespace incoming;
    PlatformProvider& platform = PlatformProvider::Find();
    if (!platform.Connected()) LogInfo("The social service isn't connected.");
    // The assignment replaces the subscriptions of an earlier call, so that repeated commands
    // don't log each message several times. The handlers are added even while the service isn't
    // connected.
    heard = {platform.AddHandler<ChatReceived>([](const ChatReceived& line) {
               // If the recipient is the other user, the line was written by this user.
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
    // Handlers come before the message, so that a quick answer is heard too. They are added even
    // if the text is missing: "tell 12" sends nothing, but starts the logging.
    hearPlatform();
    const std::size_t end = words.find(' ');
    if (end != words.npos) PlatformProvider::Find().SendChatMessage(words.substr(0, end), words.substr(end + 1));
  }

  void ping() {
    // Without this, no handler would log the Pong.
    hearPlatform();
    PlatformProvider::Find().Ping();
  }

  // Completes the challenge at this place in the list, from 1.
  static void achieve(int challenge) {
    constexpr int asMuchAsItTakes = 999;
    OfflineChallenges::Get().CheatChallengeProgress(asMuchAsItTakes, challenge, challenge);
  }

  // Changes a setting ("KEY=VALUE"), or undoes that change ("KEY").
  static void change(const std::string& line) {
    // Only the first equals sign separates: "KEY=a=b" sets KEY to "a=b", and "KEY=" sets an empty
    // text. Without one, the whole line is the key.
    const std::size_t equals = line.find('=');
    const std::string key = line.substr(0, equals);
    SettingDefinition* setting = settingOf(key);
    if (!setting) return LogInfo("The console doesn't know \"{}\". The word \"help\" lists what it knows.", key);
    const bool changes = equals != line.npos;
    // Preferences that can be reverted carry out the change themselves. Other settings are changed
    // by key in the Configuration. Neither way saves, and for the first kind the word "save" can
    // do so later.
    if (auto* preference = dynamic_cast<IRevertableSetting*>(setting))
      changes ? preference->SetTextWithoutSave(line.substr(equals + 1)) : preference->Revert();
    else if (changes)
      Configuration::Find()->SetWithoutSave(key, line.substr(equals + 1));
    else
      Configuration::Find()->DeleteWithoutSave(key);
  }

  // The first call creates the tool, and the next destroys it. `tool` isn't cleared here: the code
  // relies on a Ref testing false once its object is destroyed. Persist keeps the tool through
  // changes of scene.
  static void flip(Ref<SceneObject>& tool, const char* path) {
    if (tool) return tool->Destroy();
    tool = &Content::Main().Load<Template>(path)->Instantiate();
    Scenes::Main().Persist(*tool);
  }

  // One for each tool that flip() switches. It is empty while the tool is off.
  Ref<SceneObject> hierarchy, bounds, rays, rules;
  Subscription listening;
  // Filled by hearPlatform(). Until "tell" or "ping" is first used, it is empty and the console
  // logs no chat.
  std::vector<Subscription> heard;
};

}  // namespace

void SetUpConsole() {
  SceneObject& console = Content::Main().Load<Template>("ui/console")->Instantiate();
  // The automatic opening uses the same parameter as the toggle in the template, so both control
  // one state. The template must contain a ToggleParameter, or this throws.
  console.Add<LogAutoOpenWithConfig>().openParam = OrThrow(console.Find<ToggleParameter>()).parameterName;
  console.Add<ConsoleWords>();
  Scenes::Main().Persist(console);
}

}  // namespace client::menus
