/*
 * Walks through dialogs with Goto, GoBack and the back key, and checks by name which one is left
 * on screen. The fixture builds a click shield and four dialogs in the active scene and shows
 * Home, from where the tests start. Shown lets everything settle before it looks, so calling it
 * also finishes a transition.
 */
#include "client/shell/dialogs/dialog_renderer.h"

#include <gtest/gtest.h>

#include <string>

#include "client/shell/prompts/prompting_test.h"
#include "client/ui/animation/blocking_animation.h"
#include "platform/scene/canvas.h"

namespace client::shell {
namespace {

struct Home final : DefaultDialogRenderer {};
// A type of its own, since Goto and ThenContinueTo can pick their target by type.
struct Login final : DialogRenderer, IInterstitial {};
struct Friends final : DialogRenderer {};

class Dialogs : public PromptingTest {
 protected:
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
    shield.SetTag(Finder::Tag);
    shield.Add<ClickShield>();
    Execute(home.Show());
    Settle();
  }

  // All that show, once nothing moves.
  std::string Shown() {
    Settle();
    // Names are joined without a separator, so two visible dialogs fail a comparison with one
    // name.
    std::string names;
    for (const auto* dialog : Scenes::Main().FindAll<DialogRenderer>())
      if (dialog->Visible()) names += dialog->Object().Name();
    return names;
  }
  bool ClicksAreStopped() const { return shield.Find<CanvasGroup>()->blocksRaycasts; }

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
  friends.ReactToBackKey();
  EXPECT_EQ(Shown(), "Menu");

  // This visit names no place to continue to. If the one from the first visit were still kept,
  // Friends would open again.
  menu.Goto(login);
  Settle();
  login.ContinueOrHide(/*setReturnTo=*/true);
  EXPECT_EQ(Shown(), "") << "where to continue counts once";
  EXPECT_EQ(continued, 1);
}

TEST_F(Dialogs, WhereBackLeads) {
  home.Goto(menu);
  Settle();
  // Going to itself must not make the menu its own way back, or skipping it below would never
  // reach Home.
  menu.Goto(menu);
  menu.canBack = false;
  menu.ReactToBackKey();
  EXPECT_EQ(Shown(), "Menu");

  menu.Goto(friends, /*skipOnReturn=*/true);
  Settle();
  friends.GoBack();
  EXPECT_EQ(Shown(), "Home");
}

TEST_F(Dialogs, ARingOfInterstitialsLeadsBackToTheDefault) {
  menu.isInterstitial = true;
  DialogRenderer* const way[] = {&menu, &login, &menu, &friends};
  // The menu is entered from Home and again from the login. Both are passed over on return, so
  // following them alone would circle between the two.
  for (DialogRenderer* next : way) {
    DialogRenderer::Top()->Goto(*next);
    Settle();
  }
  friends.GoBack();
  EXPECT_EQ(Shown(), "Home");
}

TEST_F(Dialogs, ClicksAreStoppedOnlyOnTheWayAlsoWhenTheDialogGoes) {
  home.Goto(menu);
  EXPECT_TRUE(ClicksAreStopped());
  Settle();
  EXPECT_FALSE(ClicksAreStopped());

  menu.Goto(friends);
  // The dialog that is being left disappears in the middle of the transition, and the shield must
  // still open.
  menu.Object().Destroy();
  Settle();
  EXPECT_FALSE(ClicksAreStopped());
}

TEST_F(Dialogs, OneThatIsShownWhileItHidesStays) {
  home.Hide();
  Execute(home.Show());
  EXPECT_EQ(Shown(), "Home");
}

}  // namespace
}  // namespace client::shell
