#include <fmt/format.h>
#include <gmock/gmock.h>

#include <algorithm>
#include <deque>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/host/local_host.h"
#include "client/match/magnifier/beside.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/navigation/axial_navigator.h"
#include "client/ui/navigation/input_context.h"
#include "foundation/commands/finder.h"
#include "foundation/util/seeded_random.h"
#include "fuzz/damage.h"
#include "fuzz/visit_test.h"
#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "runtime/scene.h"
#include "support/player/sight.h"
#include "tutorials/register.h"

namespace client::menus {
namespace {

using standin::Account;
using standin::Line;

// What they may have in mind at home or at a table: names of what leads there, one after the other, and "write".
using Plan = std::deque<std::string>;
const std::vector<Plan> plansAtHome = {
    {"Buttons/Play", "Solo", "Start", "Corner/Settings", "Save"},
    {"Buttons/Play", "Solo", "Start", "Corner/Settings", "Save"},
    {"Buttons/Play", "Solo", "Continue"},
    {"Buttons/Play", "Solo", "New Game", "Start", "Buttons/Deny"},
    {"Buttons/Play", "Solo", "Details"},
    {"Buttons/Play", "Solo", "Seat 3/Settings"},
    {"Buttons/Play", "Pass and Play", "Start"},
    {"Buttons/Play", "Pass and Play", "Continue"},
    {"Buttons/Play", "Challenges", "Play"},
    {"Buttons/Lessons", "Tutorial01"},
    {"Buttons/Online", "Content/Game", "Join", "Back", "Back", "Buttons/Settings", "Scale/Dropdown"},
    {"Buttons/Online", "Content/Game", "Join", "Back", "Back", "Buttons/Play", "Solo", "Details"},
    {"Buttons/Online", "Content/Game", "Join", "Back", "Back", "Buttons/Play", "Solo", "Start", "Buttons/Deny"},
    {"Buttons/Online", "Content/Game", "Join", "Back", "Back"},
    {"Buttons/Online", "Game/Play"},
    {"Buttons/Online", "Create", "Details"},
    {"Buttons/Online", "Create", "Create"},
    {"Buttons/Online", "Chat/Open", "write"},
    {"Buttons/Online", "Find"},
    {"Tools/Friends", "Buttons/Add", "write"},
    {"Tools/Friends", "Friend/Play"},
    {"Tools/Friends", "Response/Accept"},
    {"Tools/Account", "Content/Logout", "Buttons/Confirm", "Tools/Account", "write", "Buttons/Confirm"},
    {"Tools/Account", "write", "Buttons/Confirm", "Toggles/Accept", "Buttons/Confirm"},
    {"Tools/Account", "Content/Logout", "Buttons/Confirm"},
    {"Tools/Account", "Change Password", "write", "Buttons/Confirm"},
    {"Tools/Account", "write", "Buttons/Confirm"},
    {"Tools/Leaderboards"},
    {"Tools/News"},
    {"Buttons/Settings", "Scale/Dropdown"},
    {"Buttons/Settings", "Feedback", "write"},
    {"Buttons/Settings", "Agreement"},
};
const std::vector<Plan> plansAtTable = {
    {"Corner/Settings", "Save"},
    {"Corner/Settings", "Resign", "Buttons/Confirm"},
    {"Corner/Settings", "Resign"},
    {"Corner/Settings", "Scale/Dropdown"},
    {"Corner/Settings", "Feedback", "write"},
    {"Corner/Shop", "Discards"},
    {"Corner/ShowLog"},
    {"Chat/Open", "write"},
    {"Player/Panel/Header"},
};

// What the log says of requests that have failed, and of lines that are lost.
constexpr const char* troubles[] = {"[ErrorInfo: ", "has broken: ", "The online match didn't come"};

std::string wayOf(const SceneObject* object) {
  std::string way;
  for (; object && object->Parent(); object = object->Parent()) way = '/' + object->Name() + way;
  return way;
}

bool isPartOf(const SceneObject* object, const SceneObject& top) {
  while (object && object != &top) object = object->Parent();
  return object;
}

bool isFaded(const SceneObject* object) {
  for (; object; object = object->Parent())
    if (const auto* group = object->Find<CanvasGroup>(); group && group->alpha < 0.5f) return true;
  return false;
}

std::multiset<std::string> textsOnScreen() {
  std::multiset<std::string> texts;
  for (const Label* label : Scenes::Main().FindAll<Label>())
    if (!label->Text().empty() && !isFaded(&label->Object()))
      texts.insert(wayOf(&label->Object()) + ": " + label->Text());
  return texts;
}

std::set<GameID> savedMatches() {
  std::set<GameID> saved;
  for (const auto& [game, entry] : Finder::FindOrThrow<SaveMetaDataProvider>().GameData().MatchData) saved.insert(game);
  return saved;
}

// Ada and Eve share a device, and an evening. They click, tap, type, drag, and leave things lying open, while others
// call them, and the network has its moods. Whenever they rest, all is as a person expects it.
class EveningWalk : public VisitTest, public testing::WithParamInterface<int> {
 protected:
  EveningWalk() {
    tutorials::RegisterTutorials(tutorials::Hints::Told);
    openTable();
  }
  ~EveningWalk() override {
    if (HasFailure() || std::getenv("TALK"))
      fmt::print("VORN_SEED={}, evening {}:\n{}", fuzz::Seed(), GetParam(), diary);
  }

  void Launch() override {
    // The others would play on to the end first.
    for (const auto& game : service.games.All()) game->Resign(bob), game->Resign(cleo);
    VisitTest::Launch();
    hasQuit = false;
    quitting = Platform::Main().OnQuitting.Listen(
        [this](const Platform::QuitRequest& request) { hasQuit = hasQuit || !request.refused; });
  }

  void runFor(double seconds) {
    runUntil([this] { return hasQuit; }, seconds);
  }
  template <class List>
  auto& pick(List& list) {
    return list[chance.Next(static_cast<int>(std::size(list)))];
  }

  // Each time they are about something, and then something else comes.
  void Spend(int errands) {
    for (; errands > 0 && !HasFailure(); --errands) {
      plan = pick(Whereabouts::Now() == Place::Match ? plansAtTable : plansAtHome);
      for (int steps = 0; steps < 16 && !plan.empty(); ++steps) take([this] { pursue(); });
      for (int steps = chance.Next(4); steps >= 0; --steps) take([this] { chance.Next(2) ? befall() : act(); });
      rest();
    }
  }

  void ExpectHomeAsAfterANewStart() {
    note("goes home");
    letGo();
    impatient = true;
    ASSERT_NO_FATAL_FAILURE(Recover());
    const std::multiset<std::string> before = textsAtHome();
    Launch();
    EXPECT_THAT(textsAtHome(), testing::ContainerEq(before));
  }

  // Ada knows Bob, and Eve knows Cleo. Nobody else has to read of them.
  Account& eve = service.accounts.Add("Eve");
  Account& cleo = service.accounts.Add("Cleo");

 private:
  // Until nothing more has come for a minute: a token is renewed once in that time, and lists are.
  void stayAtHome() {
    do ASSERT_TRUE(GoHome()) << Screen();
    while (runUntil([this] { return Screen() != "Landing"; }, 70));
  }
  // The client asks for whatever is new on the way to the queues and back.
  std::multiset<std::string> textsAtHome() {
    stayAtHome();
    EXPECT_TRUE(press("Landing", "Buttons/Online") && press("Online Games", "Find") && reach("Matchmaking"))
        << Screen() << Text("Panel/Content");
    stayAtHome();
    return textsOnScreen();
  }

  void note(const std::string& line) {
    diary += fmt::format("{:7.1f} [{}] {}\n", Clock::Main().RealTime(), hasQuit ? "" : Screen(), line);
  }
  InputScript& script() { return Platform::Main().Script(); }

  // ---- What they do

  template <class Step>
  void take(Step step) {
    static constexpr double pauses[] = {0, 0.1, 0.3, 0.7, 0.7, 1, 2, 4};
    step();
    runFor(pick(pauses));
    if (hasQuit) note("starts the program anew"), Launch();
    keepTrackOfSaves();
  }

  void pursue() {
    if (plan.front() == "write") return plan.pop_front(), write();
    const std::vector<match::Sighted> all = things();
    const auto next = std::ranges::find_if(
        all, [this](const match::Sighted& each) { return wayOf(each.object.Get()).ends_with('/' + plan.front()); });
    if (next != all.end()) {
      plan.pop_front();
      point(*next);
    } else if (all.empty() || chance.Next(2)) {
      runFor(2);  // it may yet come
    } else {
      chance.Next(2) ? point(pick(all)) : stroke(Key::Escape);
    }
  }

  void act() {
    static constexpr Key keys[] = {Key::Escape, Key::Return, Key::Space, Key::Tab,
                                   Key::Up,     Key::Down,   Key::Left,  Key::Right};
    static constexpr GamepadButton buttons[] = {GamepadButton::South, GamepadButton::East, GamepadButton::Start,
                                                GamepadButton::Up,    GamepadButton::Down, GamepadButton::LeftShoulder};
    switch (chance.Next(5)) {
      case 0:
        return write();
      case 1:
        return stroke(pick(keys));
      case 2: {
        const GamepadButton button = pick(buttons);
        note("gamepad: " + EnumUtil::ToString(button));
        script().Press(button);
        return Platform::Main().RunScript();
      }
      default:
        const std::vector<match::Sighted> all = things();
        if (!all.empty()) chance.Next(2) ? point(pick(all)) : drag(pick(all).point, pick(all).point);
    }
  }

  void stroke(Key key) {
    note(EnumUtil::ToString(key));
    script().Stroke(key);
    Platform::Main().RunScript();
  }

  // Whatever can be pressed, and fields and lists.
  std::vector<match::Sighted> things() {
    std::vector<match::Sighted> all = match::ChoosableOnScreen();
    std::vector<PointerHit> hits;
    for (Selectable* control : Selectable::All()) {
      if (!dynamic_cast<TextInput*>(control) && !dynamic_cast<Dropdown*>(control)) continue;
      const vec2 middle = match::ScreenAreaOf(control->Object()).Center();
      hits.clear();
      EventSystem::Current()->RaycastAll(middle, hits);
      if (!hits.empty() && isPartOf(hits.front().object.Get(), control->Object()))
        all.push_back({&control->Object(), middle});
    }
    return all;
  }

  void point(const match::Sighted& thing) {
    const bool isFinger = chance.Next(3) == 0;
    note((isFinger ? "taps " : "clicks ") + wayOf(thing.object.Get()));
    isFinger ? script().Tap(thing.point) : script().Click(thing.point);
    Platform::Main().RunScript();
  }

  void drag(vec2 from, vec2 to) {
    note(fmt::format("drags from {:.0f}, {:.0f} to {:.0f}, {:.0f}", from.x, from.y, to.x, to.y));
    script().Move(from).Do([](InputState& state) { state.mouseButtons.Press(InputState::MouseButton::Left); });
    script().Move((from + to) / 2.f).Wait(5);
    Platform::Main().RunScript();
    if (chance.Next(2)) befall();
    script().Move(to);
    letGo();
  }

  void letGo() {
    script().Do([](InputState& state) { state.mouseButtons.Release(InputState::MouseButton::Left); });
    Platform::Main().RunScript();
  }

  // In forms what belongs there; and elsewhere the name of somebody whom only they know.
  void write() {
    const Account& writer = self() ? *self() : chance.Next(2) ? ada : eve;
    const std::pair<std::string_view, std::string> texts[] = {{"/Old/", writer.password},
                                                              {"Change Password/", "Abcdefg1"},
                                                              {"Create Account/", "Abcdefg1"},
                                                              {"Password", writer.password},
                                                              {"Email", writer.email},
                                                              {"/Chat/", "Hello"},
                                                              {"/Seat ", "Guest"}};
    for (TextInput* field : Scenes::Main().FindAll<TextInput>()) {
      if (!ui::IsUsable(field)) continue;
      const std::string way = wayOf(&field->Object());
      const auto text = std::ranges::find_if(texts, [&](const auto& each) { return way.find(each.first) != way.npos; });
      note("writes into " + way);
      script().Click(match::ScreenAreaOf(field->Object()).Center());
      Platform::Main().RunScript();
      if (hasQuit) return;
      script().Type(text != std::end(texts) ? text->second : self() ? friendOf(*self()).screenName : "Nobody");
      if (chance.Next(8) == 0) befall();
      Platform::Main().RunScript();
      if (hasQuit || chance.Next(8) == 0) return;
    }
  }

  // ---- What befalls them

  Account* self() {
    return AccountProvider::Token() ? service.accounts.Find(AccountProvider::LocalAccountID()) : nullptr;
  }
  Account& friendOf(const Account& who) { return &who == &eve ? cleo : bob; }

  void befall() {
    Account& me = self() ? *self() : ada;
    Account& other = friendOf(me);
    switch (chance.Next(14)) {
      case 0:
        return begin(me, "Live");
      case 1:
      case 2:
        return begin(me, "Casual");
      case 3:
      case 4:
      case 5:
        note("(the tables in the lobby fill up, and another one opens)");
        for (const standin::Lobby::Waiting& waiting : std::vector(service.lobby.Open()))
          service.lobby.Join(waiting.plan.id, {&dan}), service.lobby.Join(waiting.plan.id, {&fay});
        return openTable();
      case 6:
        note("(the others give up)");
        for (const auto& game : service.games.All())
          if (!game->IsOver()) game->Resign(bob), game->Resign(cleo);
        return;
      case 7:
        note("(a friend invites them)");
        if (!service.social.AreFriends(dan, me)) service.social.Invite(dan, me);
        return;
      case 8:
        note("(their token is void)");
        me.signature += "+";
        return;
      case 9:
        if (chance.Next(2)) return;
        note("(their password is changed elsewhere)");
        me.password += "e", me.signature += "+";
        return service.network.HangUp();
      case 10:
        note("(all lines break)");
        return service.network.HangUp();
      case 11:
        note("(the services are away for some seconds)");
        service.network.GoAway();
        runFor(3);
        return service.network.ComeBack();
      case 12:
        note("(a friend is there)");
        visitor = service.Visit(Line::Platform, other);
        return;
      default: {
        static constexpr ivec2 sizes[] = {{960, 540}, {1280, 720}, {1280, 720}, {1000, 1000}, {1920, 1080}};
        const ivec2 size = pick(sizes);
        note(fmt::format("(the window becomes {} x {})", size.x, size.y));
        Window::Main().Resize(size, false);
      }
    }
  }

  void openTable() { service.lobby.Create({.plan = {.players = {{&dan}}}, .humanSeats = 3}); }

  void begin(Account& me, const std::string& matchType) {
    note(fmt::format("({} is called to a match: {})", me.screenName, matchType));
    service.games.Start({.players = {{&me, {}, /*isOnTheWay=*/false}, {&friendOf(me)}}, .matchType = matchType})
        .PlayFor(friendOf(me));
  }

  // ---- What holds whenever they rest

  // For as long as it takes until the same stands in front for two seconds, and can be used.
  void rest() {
    letGo();
    const SceneObject* front = nullptr;
    for (double seconds = 0; seconds == 0 || front != FrontMost() || !isFree(); seconds += 2) {
      front = FrontMost();
      runFor(2);
      if (hasQuit) return;
      if (seconds < longestWait) continue;
      ADD_FAILURE() << "Nothing can be done" << where() << ", input is blocked: " << ui::InputIsBlocked();
      return Picture("evening");
    }
    keepTrackOfSaves();
    note("rests");
    expectDarknessBehindDialogs();
    expectNoSecrets();
    expectSaves();
    expectThatKeysArrive();
    if (HasFailure()) Picture("evening");
  }

  std::string where() const { return " on " + Screen() + " at " + EnumUtil::ToString(Whereabouts::Now()); }

  std::vector<Selectable*> controlsInFront() {
    std::vector<Selectable*> controls;
    if (const SceneObject* front = FrontMost())
      for (Selectable* control : front->FindAllBelow<Selectable>())
        if (ui::IsUsable(control) && !isFaded(&control->Object())) controls.push_back(control);
    return controls;
  }

  bool isFree() {
    const bool hasControls = !controlsInFront().empty();
    return !ui::InputIsBlocked() && std::ranges::any_of(match::ChoosableOnScreen(), [&](const match::Sighted& thing) {
      return !hasControls || isPartOf(thing.object.Get(), *FrontMost());
    });
  }

  void expectDarknessBehindDialogs() {
    for (const KavonModalScope scope : EnumUtil::Values<KavonModalScope>()) {
      const auto* prompter = KavonGenericPrompter::For(scope);
      if (!prompter || !prompter->modalBackground) continue;
      EXPECT_EQ(prompter->modalBackground->Find<CanvasGroup>()->alpha > 0.01f, prompter->IsPrompting())
          << "Darkness of " << EnumUtil::ToString(scope) << where();
    }
  }

  // Who is signed out by somebody else still sees what they were writing, and the table at which they sat.
  void expectNoSecrets() {
    if (!Whereabouts::InMenus()) return;
    for (const Account* owner : {&ada, &eve})
      for (const std::string& text : textsOnScreen())
        if (self() != owner && (self() || text.find("/Text Area/") == text.npos) &&
            text.find(friendOf(*owner).screenName) != text.npos)
          ADD_FAILURE() << "What belongs to " << owner->screenName << " is read" << where() << ": " << text;
  }

  void expectThatKeysArrive() {
    const std::vector<Selectable*> controls = controlsInFront();
    if (ui::IsTyping() || Dropdown::Opened() || std::ranges::none_of(controls, ui::CanBeNavigatedTo)) return;
    const SceneObject* front = FrontMost();
    script().Stroke(Key::Down).Wait(5).Stroke(Key::Down).Wait(5);
    Platform::Main().RunScript();
    if (hasQuit || FrontMost() != front || ui::InputIsBlocked()) return;
    const Selectable* selected = ui::SelectedControl();
    if (!ui::BesideEventSystem<ui::InputContextManager>()->ActiveContext().Contains(selected))
      ADD_FAILURE() << "Keys act on " << (selected ? wayOf(&selected->Object()) : "nothing") << where();
  }

  // A saved match goes with its table, and not before.
  void keepTrackOfSaves() {
    if (const auto* host = Finder::TryFind<match::KavonVarneMatch>()) played.insert(host->Rules().gameID);
  }
  void expectSaves() {
    const std::set<GameID> now = savedMatches();
    for (const GameID& game : saved)
      EXPECT_TRUE(now.contains(game) || played.contains(game)) << "A saved match is gone" << where();
    saved = now;
    played.clear();
    keepTrackOfSaves();
  }

  std::string diary;
  const Subscription errors = ListenToLog([](const LogEntry& entry) {
    const auto explains = [&](const char* trouble) { return entry.Text.find(trouble) != entry.Text.npos; };
    if (entry.Kind != LogKind::Log && entry.Kind != LogKind::Warning && std::ranges::none_of(troubles, explains))
      ADD_FAILURE() << entry.Text << '\n' << entry.StackTrace;
  });
  SeededRandom chance{static_cast<int>(fuzz::Seed()) * 100 + GetParam()};
  // Known to all.
  Account& dan = service.accounts.Add("Dan");
  Account& fay = service.accounts.Add("Fay");
  Plan plan;
  std::set<GameID> saved, played;
  standin::PeerPtr visitor;
  Subscription quitting;
  bool hasQuit = false;
};

TEST_P(EveningWalk, LeavesNothingBehindAndLosesNothing) {
  service.social.Befriend(eve, cleo);
  ASSERT_NO_FATAL_FAILURE(Arrive());
  Prefs().ShowTutorialClient.Set(true);
  KavonPrefs().SeenSecondWendrikCreate.Set(false);
  Spend(12);
  if (!HasFailure()) ExpectHomeAsAfterANewStart();
}

INSTANTIATE_TEST_SUITE_P(, EveningWalk, testing::Range(1, 5));

}  // namespace
}  // namespace client::menus
