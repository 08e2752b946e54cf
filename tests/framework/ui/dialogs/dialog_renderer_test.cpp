/*
 * Tests how dialogs replace, cover and return to one another, and what the click shield and the
 * canvas do meanwhile. The fixture builds four dialogs in a scene and shows the home dialog before
 * each test. The tests then navigate with calls such as Goto, Push and GoBack, and compare the
 * names of the visible dialogs with what they expect. Dialogs open and close over time, so a check
 * of the end state has to come after Settle(), which Shown() calls itself.
 */
#include "framework/ui/dialogs/dialog_renderer.h"

#include <gtest/gtest.h>

#include <string>

#include "client/ui/animation/blocking_animation.h"
#include "client/ui/navigation/client_input_test.h"
#include "foundation/commands/command_util.h"
#include "framework/ui/dialogs/dialog_canvas.h"
#include "framework/ui/dialogs/dialog_stack.h"
#include "platform/scene/canvas.h"
#include "platform/scene/transform.h"

namespace framework::ui {
namespace {

struct Home final : DefaultDialogRenderer {};
struct Login final : DialogRenderer, IInterstitial {};
struct Friends final : DialogRenderer {};

class Dialogs : public ClientInputTest {
 protected:
  // The look is switched off before its components are added, so a new dialog starts hidden. The
  // dialog component sits on the parent object, which stays active.
  template <class T = DialogRenderer>
  static T& Make(std::string name) {
    SceneObject& object = Scenes::Main().Active().Create(std::move(name));
    object.SetTag(Finder::Tag);
    SceneObject& look = object.CreateChild("Look");
    look.SetActive(false);
    look.Add<CanvasGroup>();
    look.Add<BoolBlockingAnimation>();
    T& dialog = object.Add<T>();
    dialog.animator = &look.Add<Animator>();
    dialog.animator->SetController(Content::Main().Load<AnimatorController>("animations/prompt"));
    return dialog;
  }

  Dialogs() {
    RegisterFrameworkUi();
    shield.SetTag(Finder::Tag);
    shield.Add<ClickShield>();
    Execute(home.Show());
    Settle();
  }

  // Waits longer than a dialog takes to close and the next one to open.
  void Settle() { RunFor(0.6); }
  // Returns all visible dialogs, once nothing moves.
  std::string Shown() {
    Settle();
    // The names are joined without a separator, so "MenuFriends" means that two dialogs are
    // visible.
    std::string names;
    for (const auto* dialog : Scenes::Main().FindAll<DialogRenderer>())
      if (dialog->Visible()) names += dialog->Object().Name();
    return names;
  }
  bool ClicksAreStopped() const { return shield.Find<CanvasGroup>()->blocksRaycasts; }

  // These initializers run in this order before the constructor body, so the objects exist by the
  // time it tags the shield and shows home.
  SceneObject& shield = Scenes::Main().Active().Create("Shield");
  DialogRenderer& menu = Make("Menu");
  Home& home = Make<Home>("Home");
  Login& login = Make<Login>("Login");
  Friends& friends = Make<Friends>("Friends");
};

TEST_F(Dialogs, GoingBackPassesOverTheLoginThatLedOn) {
  home.Goto(menu);
  EXPECT_EQ(Shown(), "Menu");
  int continued = 0;
  DialogRenderer::Top()->Goto<Login>().ThenContinueTo<Friends>([&] { ++continued; });
  EXPECT_EQ(Shown(), "Login");
  login.ContinueOrHide(/*setReturnTo=*/true);
  EXPECT_EQ(Shown(), "Friends");
  // Login is an interstitial, so the way back from friends skips it and ends at the menu.
  friends.ReactToBackKey();
  EXPECT_EQ(Shown(), "Menu");

  menu.Goto(login);
  Settle();
  login.ContinueOrHide(/*setReturnTo=*/true);
  EXPECT_EQ(Shown(), "") << "where to continue counts once";
  EXPECT_EQ(continued, 1);
}

TEST_F(Dialogs, WhereBackLeads) {
  home.Goto(menu);
  Settle();
  // Going to itself must not make the menu its own way back, or the return from friends below
  // would not reach home.
  menu.Goto(menu);
  menu.canBack = false;
  menu.ReactToBackKey();
  EXPECT_EQ(Shown(), "Menu");

  menu.Goto(friends, /*skipOnReturn=*/true);
  Settle();
  friends.GoBack();
  EXPECT_EQ(Shown(), "Home");
}

TEST_F(Dialogs, TheBackKeyLeadsHomeFromOneThatNothingHasLedTo) {
  // Home is hidden rather than left with Goto, so friends has no predecessor to return to.
  home.Hide();
  Settle();
  Execute(friends.Show());
  EXPECT_EQ(Shown(), "Friends");
  friends.ReactToBackKey();
  EXPECT_EQ(Shown(), "Home");
}

TEST_F(Dialogs, ARingOfInterstitialsLeadsBackToTheDefault) {
  menu.isInterstitial = true;
  DialogRenderer* const way[] = {&menu, &login, &menu, &friends};
  for (DialogRenderer* next : way) {
    DialogRenderer::Top()->Goto(*next);
    Settle();
  }
  // The way back runs through menu, login and menu again, which are all to be skipped. The search
  // has to leave this circle and end at the default dialog.
  friends.GoBack();
  EXPECT_EQ(Shown(), "Home");
}

TEST_F(Dialogs, OneInFrontOfAnotherLeadsBackToThat) {
  home.Goto(menu);
  Settle();
  // Push leaves the menu visible behind the new dialog, whereas the Goto further down replaces it.
  EXPECT_EQ(&menu.Push<Friends>(), &friends);
  EXPECT_EQ(Shown(), "MenuFriends");
  EXPECT_EQ(DialogRenderer::Top(), &friends);
  friends.GoBack();
  EXPECT_EQ(Shown(), "Menu") << "home doesn't show as well";
  EXPECT_EQ(DialogRenderer::Top(), &menu);

  menu.Goto(login);
  EXPECT_EQ(Shown(), "Login");
  login.GoBack();
  EXPECT_EQ(Shown(), "Menu");
}

TEST_F(Dialogs, TheStackKeepsThoseInFrontApartAndWhatIsBehindDead) {
  SceneObject& canvas = Scenes::Main().Active().Create("Canvas");
  canvas.SetTag(Finder::Tag);
  canvas.Add<UpdateManager>();
  canvas.Add<DialogRendererStack>();
  canvas.Add<CanvasInteractionController>();
  // The cast gives both elements of the braced list the same type, without which it can't be
  // deduced.
  for (DialogRenderer* each : {&menu, static_cast<DialogRenderer*>(&friends)}) {
    each->Object().Add<ManagedDataProvider>();
    each->Object().Add<ModalDialog>();
  }
  const auto depths = [&] { return vec2(TransformOf(menu).LocalPosition().z, TransformOf(friends).LocalPosition().z); };
  const auto isDead = [&] { return !canvas.Find<CanvasGroup>()->interactable; };

  Execute(menu.ShowOnStack());
  Settle();
  Execute(friends.ShowOnStack());
  Settle();
  EXPECT_EQ(depths(), vec2(-500, -1000));
  EXPECT_TRUE(isDead());
  menu.Hide();
  Settle();
  // The menu goes back to 0, while friends keeps its -1000 and doesn't move into the free place.
  EXPECT_EQ(depths(), vec2(0, -1000));
  EXPECT_TRUE(isDead()) << "the other one still stands there";
  friends.Hide();
  Settle();
  EXPECT_FALSE(isDead());
}

TEST_F(Dialogs, ClicksAreStoppedOnlyOnTheWayAlsoWhenTheDialogGoes) {
  home.Goto(menu);
  EXPECT_TRUE(ClicksAreStopped());
  Settle();
  EXPECT_FALSE(ClicksAreStopped());

  menu.Goto(friends);
  // The menu is destroyed while the change to friends is still running. The shield has to be
  // lifted all the same.
  menu.Object().Destroy();
  Settle();
  EXPECT_FALSE(ClicksAreStopped());
}

// This happens if a click has had to wait for the end of a long frame.
TEST_F(Dialogs, OneThatIsLeftAsItOpensDoesNotOpenLater) {
  home.Hide();
  Settle();
  Execute(home.Show());
  home.Goto(menu);
  EXPECT_EQ(Shown(), "Menu");
  // Shown() only asks the dialogs whether they are visible, so this also checks that the look of
  // home was really left switched off.
  EXPECT_FALSE(home.animator->Object().ActiveSelf());
}

TEST_F(Dialogs, OneThatIsShownWhileItHidesStays) {
  home.Hide();
  Execute(home.Show());
  EXPECT_EQ(Shown(), "Home");
}

}  // namespace
}  // namespace framework::ui
