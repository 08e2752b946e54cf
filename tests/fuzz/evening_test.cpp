/*
 * Plays random evenings on the client and checks it whenever it has settled. Spend() draws a plan
 * that suits the place, pursue() works through it, act() and befall() add stray input and trouble,
 * and rest() waits for calm and then runs the checks. Steps go through take(), which lets time
 * pass, launches the client again if it has quit, and records the match at the table, on which the
 * check of saved matches relies. The choices here are drawn from one seeded generator, so an
 * additional draw changes the rest of an evening. Finally the home screen is compared with that of
 * a new launch.
 */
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
#include "client/online/account/login_prefs.h"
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
#include "game/match/kavon_match.h"
#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "runtime/log.h"
#include "runtime/scene.h"
#include "support/player/sight.h"
#include "tutorials/register.h"

namespace client::menus {
namespace {

using match::Sighted;
using standin::Account;

// What the players may be about to do: the names of the controls that lead there, in order, and "write" to fill in
// fields.
using Plan = std::deque<std::string>;
// pursue() looks for these names at the end of a control's way. A plan is not exchanged when the
// place changes, so one that starts at home can go on at the table. The first one stands here
// twice, and so is drawn twice as often as any other.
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
    {"Buttons/Online", "Content/Game", "Join", "Back", "Back"},
    {"Buttons/Online", "Content/Game", "Join", "Back", "Back", "Buttons/Settings", "Scale/Dropdown"},
    {"Buttons/Online", "Content/Game", "Join", "Back", "Back", "Buttons/Play", "Solo", "Details"},
    {"Buttons/Online", "Content/Game", "Join", "Back", "Back", "Buttons/Play", "Solo", "Start", "Buttons/Deny"},
    {"Buttons/Online", "Game/Play"},
    {"Buttons/Online", "Create", "Details"},
    {"Buttons/Online", "Create", "Create"},
    {"Buttons/Online", "Chat/Open", "write"},
    {"Buttons/Online", "Find"},
    {"Buttons/Settings", "Scale/Dropdown"},
    {"Buttons/Settings", "Feedback", "write"},
    {"Buttons/Settings", "Agreement"},
    {"Tools/Account", "Content/Logout", "Buttons/Confirm"},
    {"Tools/Account", "Content/Logout", "Buttons/Confirm", "Tools/Account", "write", "Buttons/Confirm"},
    {"Tools/Account", "write", "Buttons/Confirm", "Toggles/Accept", "Buttons/Confirm"},
    {"Tools/Account", "Change Password", "write", "Buttons/Confirm"},
    {"Tools/Friends", "Buttons/Add", "write"},
    {"Tools/Friends", "Friend/Play"},
    {"Tools/Friends", "Response/Accept"},
    {"Tools/Leaderboards"},
    {"Tools/News"},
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

bool isFaded(const SceneObject* object) {
  for (; object; object = object->Parent())
    if (const auto* group = object->Find<CanvasGroup>(); group && group->alpha < 0.5f) return true;
  return false;
}

// A multiset, so that an entry which is shown twice differs from one that is shown once when two
// screens are compared.
std::multiset<std::string> textsOnScreen() {
  std::multiset<std::string> texts;
  for (const Label* label : Scenes::Main().FindAll<Label>())
    if (!label->Text().empty() && !isFaded(&label->Object()))
      texts.insert(WayTo(&label->Object()) + ": " + label->Text());
  return texts;
}

// Returns whatever can be pressed, and text fields and drop-down lists.
std::vector<Sighted> thingsOnScreen() {
  std::vector<Sighted> things = match::ChoosableOnScreen();
  std::vector<PointerHit> hits;
  for (Selectable* control : Selectable::All()) {
    if (!dynamic_cast<TextInput*>(control) && !dynamic_cast<Dropdown*>(control)) continue;
    // Only the middle is tried. A field counts if the foremost hit there leads to the field
    // itself, so one that is covered by a dialog is left out.
    const vec2 middle = match::ScreenAreaOf(control->Object()).Center();
    hits.clear();
    EventSystem::Current()->RaycastAll(middle, hits);
    if (!hits.empty() && HandlerFor<PressHandler>(hits.front().object.Get()) == &control->Object())
      things.push_back({&control->Object(), middle});
  }
  return things;
}

// Ada and Eve share a device for an evening. They click, tap, type and drag, and leave things open, while others call
// them and the network fails now and then. Whenever they rest, everything must be as a person expects it.
class EveningWalk : public VisitTest, public testing::WithParamInterface<int> {
 protected:
  // The members are initialized before this body runs, so the accounts of Eve and Cleo exist by
  // now. friendOf() must agree with the friendship that is made here.
  EveningWalk() {
    tutorials::RegisterTutorials(tutorials::Hints::Told);
    service.social.Befriend(eve, cleo);
    openTable();
  }
  // The seed and the number of the evening are what it takes to draw the same choices again.
  ~EveningWalk() override {
    if (HasFailure()) fmt::print("VORN_SEED={}, evening {}:\n{}", fuzz::Seed(), GetParam(), diary);
  }

  template <class List>
  auto& pick(List& list) {
    // The list must not be empty. The result refers into the list and lives no longer than it.
    return list[chance.Next(static_cast<int>(std::size(list)))];
  }

  // Each time they follow a plan, then do or meet with something else, and then rest.
  void Spend(int plans) {
    for (; plans > 0 && !HasFailure(); --plans) {
      hand.Change();
      note("goes on by " + hand.Describe());
      plan = pick(Whereabouts::Now() == Place::Match ? plansAtTable : plansAtHome);
      // A plan that gets stuck is dropped after 16 steps. One with five entries can thus spend
      // eleven steps on waiting and detours.
      for (int steps = 0; steps < 16 && !plan.empty(); ++steps) take(&EveningWalk::pursue);
      // The loop includes zero, so one to four other things happen.
      for (int steps = chance.Next(4); steps >= 0; --steps)
        take(chance.Next(2) ? &EveningWalk::befall : &EveningWalk::act);
      rest();
    }
  }

  void ExpectHomeAsAfterANewStart() {
    note("goes home");
    impatient = true;
    ASSERT_NO_FATAL_FAILURE(Recover());
    // Both readings take the same way through textsAtHome(), so a difference comes from what the
    // running client has kept or missed, and not from the route.
    const std::multiset<std::string> before = textsAtHome();
    Launch();
    EXPECT_THAT(textsAtHome(), testing::ContainerEq(before));
  }

 private:
  // Stays on the landing menu until nothing has come up for more than a minute. In that time the client renews its
  // token and its lists.
  void stayAtHome() {
    // If another screen comes up, even after 69 seconds, they go home again and the 70 seconds
    // start anew.
    do ASSERT_TRUE(GoHome()) << Screen();
    while (runUntil([this] { return Screen() != "Landing"; }, 70));
  }
  // Goes to the queues and back first, because the client then asks for whatever is new.
  std::multiset<std::string> textsAtHome() {
    stayAtHome();
    // This can't be an ASSERT, which returns without a value and so needs a void function.
    EXPECT_TRUE(press("Landing", "Buttons/Online") && press("Online Games", "Find") && reach("Matchmaking"))
        << Screen();
    // The second stay gives the answers time to arrive before the texts are read.
    stayAtHome();
    return textsOnScreen();
  }

  // ---- What they do

  void take(void (EveningWalk::*step)()) {
    // In seconds. The short ones let the next step come while the last one is still taking effect.
    static constexpr double pauses[] = {0, 0.1, 0.3, 0.7, 0.7, 1, 2, 4};
    (this->*step)();
    runFor(pick(pauses));
    if (hasQuit) Launch();
    // This is done after each step, because a match they visit between two rests may be over and
    // gone by the next one.
    lookAtTable();
  }

  void pursue() {
    // The entry is used up even if there is no field to write into.
    if (plan.front() == "write") return plan.pop_front(), write();
    const std::vector<Sighted> things = thingsOnScreen();
    // The slash makes the first name match as a whole: "Solo" fits ".../Solo", but not
    // ".../NotSolo".
    const auto next = std::ranges::find_if(
        things, [this](const Sighted& each) { return WayTo(each.object.Get()).ends_with('/' + plan.front()); });
    if (next != things.end()) {
      plan.pop_front();
      point(*next);
    } else if (things.empty() || chance.Next(2)) {
      // The entry stays in the plan, here and below, so the next step looks for it again. If there
      // are things to press, half of the tries wait, a quarter press anything and a quarter strike
      // Escape, which may clear the way.
      runFor(2);  // it may come later
    } else {
      chance.Next(2) ? point(pick(things)) : stroke(Key::Escape);
    }
  }

  void act() {
    static constexpr Key keys[] = {Key::Escape, Key::Return, Key::Space, Key::Tab,
                                   Key::Up,     Key::Down,   Key::Left,  Key::Right};
    static constexpr GamepadButton buttons[] = {GamepadButton::South, GamepadButton::East, GamepadButton::Start,
                                                GamepadButton::Up,    GamepadButton::Down, GamepadButton::LeftShoulder};
    const std::vector<Sighted> things = thingsOnScreen();
    // With nothing on the screen, only 0 and 1 can come up, a key or a gamepad button. The other
    // choices are for fields and things, and two of them pick from the list, which must not be
    // empty then.
    const int choice = chance.Next(things.empty() ? 2 : 5);
    if (choice == 0) return stroke(pick(keys));
    if (choice == 2) return write();
    if (choice == 3) return point(pick(things));
    if (choice == 4) return drag(pick(things), pick(things).point);
    const GamepadButton button = pick(buttons);
    note("presses " + EnumUtil::ToString(button));
    script().Press(button);
    Platform::Main().RunScript();
  }

  void stroke(Key key) {
    // The note is written before the input runs, so if that fails, the diary already names the
    // step.
    note("strikes " + EnumUtil::ToString(key));
    script().Stroke(key);
    Platform::Main().RunScript();
  }

  void point(const Sighted& thing) {
    note("clicks on " + WayTo(thing.object.Get()));
    // Collected before the press, so that a second click can go to where something stood, whatever
    // the press has opened or closed.
    const std::vector<Sighted> things = thingsOnScreen();
    hand.Press(*thing.object, thing.point);
    // One press in six is followed by another click: half of the time on the same thing, else on
    // anything that was there before.
    if (hasQuit || chance.Next(6)) return;
    const Sighted& next = chance.Next(2) ? thing : pick(things);
    note("... and at once on " + WayTo(next.object.Get()));
    script().Click(next.point);
    Platform::Main().RunScript();
  }

  void drag(const Sighted& thing, vec2 to) {
    note("drags " + WayTo(thing.object.Get()));
    script().Move(thing.point).Do([](InputState& state) { state.mouseButtons.Press(InputState::MouseButton::Left); });
    script().Move((thing.point + to) / 2.f).Wait(5);
    Platform::Main().RunScript();
    // The script is run in two parts, so that something can happen while the button is held down.
    // The second part releases it in any case.
    if (chance.Next(2)) befall();
    script().Move(to).Do([](InputState& state) { state.mouseButtons.Release(InputState::MouseButton::Left); });
    Platform::Main().RunScript();
  }

  // Fills in the fields on the screen: in forms with what belongs there, elsewhere with the name of somebody whom only
  // this user knows.
  void write() {
    const Account& writer = self() ? *self() : chance.Next(2) ? ada : eve;
    // The first match wins, so the order counts. A way with both "Change Password/" and "/Old/"
    // gets the present password. Without "/Old/" it gets the new one, although "Password" fits as
    // well.
    const std::pair<std::string_view, std::string> texts[] = {{"/Old/", writer.password},
                                                              {"Change Password/", "Abcdefg1"},
                                                              {"Create Account/", "Abcdefg1"},
                                                              {"Password", writer.password},
                                                              {"Email", writer.email},
                                                              {"/Chat/", "Hello"},
                                                              {"/Seat ", "Guest"}};
    for (const Sighted& field : thingsOnScreen()) {
      // The list was made before the first press. Since then the client may have quit, or the
      // field may be gone.
      if (hasQuit || !field.object || !field.object->Find<TextInput>()) continue;
      const std::string way = WayTo(field.object.Get());
      const auto text = std::ranges::find_if(texts, [&](const auto& each) { return way.find(each.first) != way.npos; });
      note("writes into " + way);
      hand.Press(*field.object, field.point);
      // expectNoSecrets() searches for the friend's name after a change of user, so a draft that
      // is still shown then can be noticed.
      script().Type(text != std::end(texts) ? text->second : self() ? friendOf(*self()).screenName : "Nobody");
      if (chance.Next(8) == 0) befall();
      Platform::Main().RunScript();
      // Now and then a form is left half filled in.
      if (chance.Next(8) == 0) return;
    }
  }

  // ---- What befalls them

  // Returns the account that is signed in, or nullptr.
  Account* self() {
    return AccountProvider::Token() ? service.accounts.Find(AccountProvider::LocalAccountID()) : nullptr;
  }
  // This compares addresses, so it needs the account itself and not a copy. Anybody but Eve gets
  // Bob.
  Account& friendOf(const Account& who) { return &who == &eve ? cleo : bob; }

  void befall() {
    static constexpr ivec2 sizes[] = {{940, 528}, {1280, 720}, {1000, 1000}, {1920, 1080}};
    // With nobody signed in, it happens to Ada's account.
    Account& me = self() ? *self() : ada;
    switch (chance.Next(12)) {
      case 0:
        note("(a match by turns calls)");
        return call(me, "Casual");
      case 1:
        note("(a live match calls)");
        return call(me, "Live");
      case 2:
        note("(a live match calls, and they go there)");
        call(me, "Live");
        // The wait also ends when the client quits. The button is only pressed once the
        // notification has come up within 12 seconds.
        if (!runUntil([this] { return hasQuit || Screen() == "Live Notification"; }, 12) || hasQuit) return;
        Aim("Panel/Buttons/Confirm");
        return Platform::Main().RunScript();
      case 3:
      case 4:
        note("(the tables in the lobby fill up, and another one opens)");
        // This goes through a copy, because joining may change the list of open tables.
        for (const standin::Lobby::Waiting& waiting : std::vector(service.lobby.Open()))
          for (const Account* guest : {&dan, &fay}) service.lobby.Join(waiting.plan.id, {guest});
        return openTable();
      case 5:
        note("(the others give up)");
        for (const auto& game : service.games.All())
          if (!game->IsOver()) game->Resign(friendOf(me));
        return;
      case 6:
        note("(somebody invites them)");
        if (!service.social.AreFriends(dan, me)) service.social.Invite(dan, me);
        return;
      case 7:
        note("(their token is void)");
        me.signature += "+";
        return;
      case 8:
        note("(their password is changed elsewhere)");
        // write() reads the password from the account, so they know the new one when they sign in
        // again. As the text grows each time, it always differs from the one before.
        me.password += "e", me.signature += "+";
        return service.network.HangUp();
      case 9:
        note("(all lines break)");
        return service.network.HangUp();
      case 10:
        note("(the services are away for some seconds)");
        service.network.GoAway();
        runFor(3);
        // The services are back before this returns, so no check at a rest meets them away.
        return service.network.ComeBack();
      default:
        note("(the window gets another size)");
        Window::Main().Resize(pick(sizes), false);
    }
  }

  void openTable() { service.lobby.Create({.plan = {.players = {{&dan}}}, .humanSeats = 3}); }

  void call(Account& me, const std::string& matchType) {
    // The opponent is the user's own friend, so that a name left behind by a match can be traced
    // to its owner.
    Account& other = friendOf(me);
    service.games.Start({.players = {{&me, {}, /*isOnTheWay=*/false}, {&other}}, .matchType = matchType})
        .PlayFor(other);
  }

  // ---- What must be true whenever they rest

  // Waits until the same prompt has been in front for two seconds, and can be used. Then checks the screen.
  void rest() {
    // Only compared and never followed, because the prompt may be destroyed while time passes.
    const SceneObject* front = nullptr;
    // The first pass always runs, even if there is no prompt and both sides are null. If the same
    // prompt is still there and usable after it, the wait is over after two seconds.
    for (double seconds = 0; seconds == 0 || front != FrontMost() || !isFree(); seconds += 2) {
      if (seconds > longestWait) {
        ADD_FAILURE() << "Nothing can be done" << where() << ", input is blocked: " << ui::InputIsBlocked();
        return Picture("evening");
      }
      front = FrontMost();
      runFor(2);
      // Without checks, `saved` and `played` stay as they are, and the next rest compares with the
      // same state.
      if (hasQuit) return;
    }
    note(Screen() == "Message" ? "reads: " + Text("Panel/Content/Message") : "rests");
    expectDarknessBehindDialogs();
    expectNoSecrets();
    expectSavedMatches();
    // This comes last, because it strikes keys and may thereby change what the other checks look
    // at.
    expectThatKeysArrive();
    if (HasFailure()) Picture("evening");
  }

  std::string where() const { return " on " + Screen() + " at " + EnumUtil::ToString(Whereabouts::Now()); }

  std::vector<Selectable*> controlsInFront() {
    std::vector<Selectable*> controls;
    if (const SceneObject* front = FrontMost()) controls = front->FindAllBelow<Selectable>();
    std::erase_if(controls, [](const Selectable* each) { return !ui::IsUsable(each) || isFaded(&each->Object()); });
    return controls;
  }

  bool isFree() {
    // If the prompt in front has usable controls, something within it must be open to a press.
    // Otherwise anything on the screen will do. FrontMost() is only dereferenced in the first
    // case, in which it can't be null.
    const bool isAsked = !controlsInFront().empty();
    return !ui::InputIsBlocked() && std::ranges::any_of(match::ChoosableOnScreen(), [&](const Sighted& thing) {
      return !isAsked || thing.object->IsBelow(*FrontMost());
    });
  }

  void expectDarknessBehindDialogs() {
    // This is checked both ways: a background that stays dark after the last prompt fails, and so
    // does a prompt without one. Scopes that have no prompter or no background are passed over.
    for (const KavonModalScope scope : EnumUtil::Values<KavonModalScope>())
      if (const auto* prompter = KavonGenericPrompter::For(scope); prompter && prompter->modalBackground)
        EXPECT_EQ(prompter->modalBackground->Find<CanvasGroup>()->alpha > 0.01f, prompter->IsPrompting())
            << "It is dark, or is not, in " << EnumUtil::ToString(scope) << where();
  }

  // After a lost sign-in, the user may still see what they were doing, so nothing is checked.
  void expectNoSecrets() {
    // With Ada signed in, the loop looks for Cleo, and with Eve for Bob. After a sign-out that is
    // meant to last, self() is null and differs from both, so neither name may be read.
    if (!self() && !LoginPrefs().StaysSignedOut.Get()) return;
    for (const Account* owner : {&ada, &eve})
      for (const std::string& text : textsOnScreen())
        if (self() != owner && text.find(friendOf(*owner).screenName) != text.npos)
          ADD_FAILURE() << "What belongs to " << owner->screenName << " is read" << where() << ": " << text;
  }

  // A saved match may only disappear if they have been at its table since they last rested.
  void expectSavedMatches() {
    // At the first rest `saved` is still empty, so nothing can be missing.
    std::set<GameID> now;
    for (const auto& [game, entry] : Finder::FindOrThrow<SaveMetaDataProvider>().GameData().MatchData) now.insert(game);
    for (const GameID& game : saved)
      EXPECT_TRUE(now.contains(game) || played.contains(game)) << "A saved match is gone" << where();
    saved = std::move(now);
    played.clear();
    // They may still sit at a table. Its match has to be noted again after the clearing, or it
    // would count as lost if it ended during the next step.
    lookAtTable();
  }
  void lookAtTable() {
    if (const auto* host = Finder::TryFind<match::KavonVarneMatch>()) played.insert(host->Rules().gameID);
  }

  void expectThatKeysArrive() {
    const SceneObject* front = FrontMost();
    if (ui::IsTyping() || Dropdown::Opened() || std::ranges::none_of(controlsInFront(), ui::CanBeNavigatedTo)) return;
    script().Stroke(Key::Down).Wait(5).Stroke(Key::Down).Wait(5);
    Platform::Main().RunScript();
    // If the strokes have brought up another prompt or blocked the input, the selection tells
    // nothing about the prompt that was to be checked.
    if (hasQuit || FrontMost() != front || ui::InputIsBlocked()) return;
    const Selectable* selected = ui::SelectedControl();
    EXPECT_TRUE(ui::FindOnEventSystem<ui::InputContextManager>()->ActiveContext().Contains(selected))
        << "Keys act on " << (selected ? WayTo(&selected->Object()) : "nothing") << where();
  }

  // Whatever is logged as worse than a warning fails the evening, unless it contains one of the
  // parts below, which the trouble made by befall() can cause.
  const Subscription errors = ListenToLog([](const LogEntry& entry) {
    // Parts of the errors that are logged when requests fail and connections break.
    static constexpr const char* troubles[] = {"[ErrorInfo: ", "has broken: ", "reconnected 3 times",
                                               "Trying to send a message", "online match didn't come"};
    const auto explains = [&](const char* trouble) { return entry.Text.find(trouble) != entry.Text.npos; };
    if (entry.Kind != LogKind::Log && entry.Kind != LogKind::Warning && std::ranges::none_of(troubles, explains))
      ADD_FAILURE() << entry.Text << '\n' << entry.StackTrace;
  });
  // Seed 2 and evening 3 give 203. As long as there are fewer than 100 evenings, no two seeds
  // share a number.
  SeededRandom chance{static_cast<int>(fuzz::Seed()) * 100 + GetParam()};
  // Ada knows Bob, and Eve knows Cleo, and nobody else may read of them. Dan and Fay are known to all.
  Account& eve = service.accounts.Add("Eve");
  Account& cleo = service.accounts.Add("Cleo");
  Account& dan = service.accounts.Add("Dan");
  Account& fay = service.accounts.Add("Fay");
  // The steps that are still to be taken, with the next one in front.
  Plan plan;
  std::set<GameID> saved, played;  // at the last rest, and since then
};

TEST_P(EveningWalk, LeavesNothingBehindAndLosesNothing) {
  ASSERT_NO_FATAL_FAILURE(Arrive());
  Prefs().ShowTutorialClient.Set(true);
  KavonPrefs().SeenSecondWendrikCreate.Set(false);
  Spend(8);
  // After a failure the comparison is left out, as it would only add to the first finding.
  if (!HasFailure()) ExpectHomeAsAfterANewStart();
}

// The end is not included, so these are the evenings 1, 2 and 3.
INSTANTIATE_TEST_SUITE_P(, EveningWalk, testing::Range(1, 4));

}  // namespace
}  // namespace client::menus
