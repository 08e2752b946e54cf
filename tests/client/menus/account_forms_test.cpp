#include <gmock/gmock.h>

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "client/core/logging/device_log.h"
#include "client/menus/account/eula.h"
#include "client/menus/account/form.h"
#include "client/menus/account/push_registration.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/crash_reports.h"
#include "client/shell/service/feedback.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "foundation/util/text.h"
#include "platform/ui/button.h"
#include "platform/ui/event_system.h"
#include "platform/ui/rich_text.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"
#include "runtime/log.h"
#include "support/menus/online_test.h"

namespace client::menus {
namespace {

using standin::Fault;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using testing::SizeIs;
using testing::StartsWith;

// The helpers work on whichever form is open. Registration, sign-in and password change lay out
// their fields under the same paths, so a test must have reached the right screen before it calls
// them.
class AccountForms : public OnlineTest {
 protected:
  using Names = std::vector<std::string>;

  // Pairs fields and texts by index, and texts must be at least as long as fields because its
  // length is not checked. SetText goes past keyboard, focus and selection, so tests about typing
  // have to use the platform's script instead.
  void put(const Names& fields, const Names& texts) {
    for (std::size_t i = 0; i < fields.size(); ++i) input(fields[i]).SetText(texts[i]);
  }
  // The result is dereferenced unchecked, so the field must exist on the open screen. "Screen
  // Name" is a field of the registration only, for example.
  TextInput& input(const std::string& field) { return *At("Panel/Content/" + field).FindBelow<TextInput>(); }
  // Works on its own copy of the list and drops each field whose warning is hidden. What remains
  // keeps the order of the argument, so expected lists have to be written in that order too.
  Names marked(Names fields) {
    std::erase_if(fields,
                  [this](const auto& field) { return !At("Panel/Content/" + field + "/Warning").ActiveSelf(); });
    return fields;
  }
  bool sendable() { return At("Panel/Buttons/Confirm").Find<Button>()->Interactable(); }

  // Starts from the landing screen with nobody signed in. The account tool then leads to the
  // sign-in form, and the way to a new account is found there.
  void openRegistration() {
    LaunchToLanding();
    Click("Tools/Account");
    Click("Panel/Content/More/New");
  }
  // Reads the newest feedback request, so at least one must have been sent before, since back() on
  // an empty list is undefined.
  Value::Map lastReport() { return JSON::Parse<Value::Map>(service.network.Requests("submitfeedback").back().body); }

  // The order counts: put matches the typed texts to these names by index, and marked returns its
  // result in the same order.
  const Names registration{"Email", "Screen Name", "Password", "Retype"};
  const Names change{"Old", "Password", "Retype"};
};

TEST(FieldRules, CountCharactersNotBytes) {
  // The second sample has 2 + 61 = 63 characters, the longest that passes. With 62 letters it has
  // 64 and is refused below.
  for (const std::string& good : {std::string("Abcdefg1"), "A1" + std::string(61, 'c')})
    EXPECT_TRUE(IsValidPassword(good)) << good;
  // Each sample breaks one rule: seven characters, seven characters that take eight bytes in
  // UTF-8, no capital, no small letter, no digit. A count of bytes would let the second one
  // through.
  for (const char* bad : {"Abcdef1", "Abcdéf1", "abcdefg1", "ABCDEFG1", "Abcdefgh"})
    EXPECT_FALSE(IsValidPassword(bad)) << bad;
  EXPECT_FALSE(IsValidPassword("A1" + std::string(62, 'c')));
  // Four characters in six bytes are too few, and one more letter makes the five that suffice. A
  // count of bytes would accept both.
  EXPECT_FALSE(IsValidScreenName("Zoéé"));
  EXPECT_TRUE(IsValidScreenName("Zoéée"));
  EXPECT_FALSE(IsValidScreenName(std::string(21, 'a')));
}

TEST_F(AccountForms, RegistrationMarksWhatIsWrongAndNamesTheFirstFault) {
  // The error is the part of the text's key after "login.error.", and an empty one means that the
  // error line is blank. Cases that leave out the later members expect no marks, no error and a
  // form that cannot be sent.
  struct Case {
    Names typed, wrong;
    std::string error;
    bool sendable = false;
  };
  // A form with an empty field is unfinished, not wrong: nothing is marked, but it cannot be sent.
  // When several things are wrong, the message goes by rank and not by the order of the fields:
  // the address comes first, then passwords that differ, then a weak password, then the name. So
  // "Adel" with "abcdefg1" marks both fields but speaks of the password.
  const Case cases[] = {{{"", "", "", ""}},
                        {{"a@b.c", "", "Abcdefg1", "Abcdefg1"}},
                        {{"a@b.c", "Adele", "Abcdefg1", ""}},
                        {{"a@b.c", "Adele", "Abcdefg1", "Abcdefg1"}, {}, "", true},
                        {{"a@b.c", "Adel", "Abcdefg1", "Abcdefg1"}, {"Screen Name"}, "invalidUsername"},
                        {{"a@b.c", "Adele🦊", "Abcdefg1", "Abcdefg1"}, {"Screen Name"}, "unshownName"},
                        {{"a@b.c", "עדלעדל", "Abcdefg1", "Abcdefg1"}, {"Screen Name"}, "unshownName"},
                        {{"a@b.c", "Adel", "abcdefg1", "abcdefg1"}, {"Screen Name", "Password"}, "invalidPassword"},
                        {{"a@b.c", "Adele", "abc", "ab"}, {"Password", "Retype"}, "passwordMismatch"},
                        {{"a@b", "Adel", "abc", "ab"}, registration, "invalidEmail"}};
  openRegistration();
  // All cases run on one open form, so marks and errors left by one case must also vanish when the
  // next is put in.
  for (const Case& each : cases) {
    SCOPED_TRACE(testing::PrintToString(each.typed));
    put(registration, each.typed);
    EXPECT_EQ(marked(registration), each.wrong);
    EXPECT_EQ(Text("Panel/Content/Error"), each.error.empty() ? "" : L::LT("login.error." + each.error));
    EXPECT_EQ(sendable(), each.sendable);
  }
  Settle();
  Picture("create_account");
}

TEST_F(AccountForms, AFailedRegistrationComesBackAsItWasAndAGoodOneSignsIn) {
  // The blanks around the name are deliberate: the account and the request further down must hold
  // "Adele" without them, while the form accepts the name as typed.
  const Names typed{"adele@example.org", " Adele ", "Abcdefg1", "Abcdefg1"};
  const auto failure = [](const std::string& why) { return L::LT("dialogmessages.registration.failure", {why}); };
  openRegistration();
  // Each row holds the status, the body and the message expected for it. The reason may come as
  // "Message", "Text" or "message", or as a bare string that is itself the key of a text. Markup
  // in the service's words has to appear as plain text. 429 and 503 have messages of their own,
  // and a body that is no JSON gives the failure without a reason.
  const std::tuple<int, std::string, std::string> refusals[] = {
      {400, R"({"Message":"Taken <size=900>"})", failure(AsPlainText("Taken <size=900>"))},
      {400, R"("login.error.invalidUsername")", failure(L::LT("login.error.invalidUsername"))},
      {409, R"({"Code":409,"Text":"Taken."})", failure("Taken.")},
      {409, R"({"message":"Taken."})", failure("Taken.")},
      {429, R"({"Code":429})", L::LT("dialogmessages.registration.toomanyrequests")},
      {503, R"({"Code":503})", L::LT("dialogmessages.registration.authunavailable")},
      {500, "<html>", failure(L::LT("dialogmessages.registration.noreason"))}};
  for (const auto& [status, body, message] : refusals) {
    // A fault without .about meets the next request, whatever it is, and is used up by it. That is
    // why the click after the loop reaches a service that works again.
    service.network.Fail({.fault = Fault::Refuse, .status = status, .text = body});
    put(registration, typed);
    Click("Panel/Buttons/Confirm");
    EXPECT_EQ(TakeMessage(), message);
    EXPECT_EQ(input("Email").Text(), typed[0]);
    EXPECT_EQ(input("Password").Text(), typed[2]);
  }
  TakeComplaints();

  // Nothing is filled in again here. The form that came back from the last refusal must still hold
  // all four texts, or this click could not create the account.
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.registration.thanksnewaccount"));
  Await("Agreement");
  EXPECT_EQ(service.accounts.At(typed[0]).screenName, "Adele");
  // Compares the whole body as text, so the order of the members, the empty FullName and the
  // language are fixed by this as well.
  EXPECT_EQ(service.network.Requests("createaccount?format=json").back().body,
            R"({"FullName":"","username":"adele@example.org","password":"Abcdefg1","ScreenName":"Adele",)"
            R"("Language":"en_US"})");
}

TEST_F(AccountForms, AnAgreementOfManyPagesIsShownWhole) {
  LaunchToLanding();
  // Each of the 10,000 blanks becomes "terms ", which makes 60,000 characters. The usual text is
  // read first, because the next line replaces it in the localizer.
  const std::string usual = L::LT("eula.text"), own = Replace(std::string(10'000, ' '), " ", "terms ");
  L::Localizer().SetPairs({{"eula.text", own}});
  Execute(DisplayKavonPrompt(KavonModalScope::Menus, std::make_shared<EulaPrompt>(/*actionRequired=*/true)));
  Await("Agreement");
  EXPECT_EQ(Text("Panel/Content/Terms/Viewport/Content/Text"), own);
  Stroke(Key::Down);
  EXPECT_EQ(EventSystem::Current()->Selected(), &At("Panel/Content/Toggles/Accept"));
  // Up goes from the toggle back to the terms, and Down then has to scroll them rather than jump
  // to the toggle again, so the position falls below 1.
  Stroke(Key::Up);
  Stroke(Key::Down);
  EXPECT_LT(At("Panel/Content/Terms").Find<ScrollView>()->NormalizedPosition().y, 1);
  // Left leads to the toggle from any place in the terms, so nobody has to scroll through
  // thousands of lines by keys to accept them.
  Stroke(Key::Left);
  EXPECT_EQ(EventSystem::Current()->Selected(), &At("Panel/Content/Toggles/Accept")) << "its end may be far away";
  // The localizer is reached through a global access and may be used after this test, so the usual
  // text goes back. A failed EXPECT does not leave the test, so this line is still reached after
  // one.
  L::Localizer().SetPairs({{"eula.text", usual}});
}

TEST_F(AccountForms, ARegistrationWithoutAnAnswerTimesOut) {
  openRegistration();
  // The request is taken but never answered. Moving the clock by 30 seconds below brings on the
  // timeout without a real wait.
  service.network.Fail({.fault = Fault::Ignore});
  put(registration, {"adele@example.org", "Adele", "Abcdefg1", "Abcdefg1"});
  Click("Panel/Buttons/Confirm");
  Clock::Main().Advance(30);
  EXPECT_EQ(TakeMessage(), L::LT("disconnect.timeout"));
  EXPECT_EQ(Screen(), "Create Account");
  // Without an answer, the account may exist or not. The client therefore tries to sign in with
  // what was typed, and the refusal of that attempt is the one complaint expected.
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("userpassauth"))) << "It has looked for the account";
}

TEST_F(AccountForms, ARegistrationThatReachesNobodySaysSo) {
  openRegistration();
  // Nothing is expected to listen on port 1, so the connection fails at once, which has to read
  // differently from a service that stays silent. It is set after the launch, so that only the
  // registration runs into it.
  Configuration::Find()->SetWithoutSave("PlatformAuthURL", "http://127.0.0.1:1");
  put(registration, {"adele@example.org", "Adele", "Abcdefg1", "Abcdefg1"});
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(TakeMessage(), L::LT("network.checkConnection"));
}

TEST_F(AccountForms, ANewPasswordIsRememberedOnlyOnceTheServiceHasIt) {
  standin::Account& ada = LaunchSignedIn("Ada");
  // A copy, because the account's own password changes several times below while the device must
  // go on remembering this one.
  const std::string old = ada.password;
  Click("Tools/Account");
  Click("Panel/Content/Change Password");

  // An empty field again keeps the form from being judged. Of a weak password and a differing
  // repetition only the repetition is marked here, unlike in the registration, which marks both.
  // The last case is complete and well formed, but its old password is not the one that the device
  // remembers.
  const std::pair<Names, Names> faults[] = {{{"", "", ""}, {}},
                                            {{old, "weak", ""}, {}},
                                            {{old, "weak", "weak"}, {"Password"}},
                                            {{old, "weak", "wea"}, {"Retype"}},
                                            {{"Another1x", "Abcdefg1", "Abcdefg1"}, {"Old"}}};
  for (const auto& [typed, wrong] : faults) {
    put(change, typed);
    EXPECT_EQ(marked(change), wrong) << testing::PrintToString(typed);
    EXPECT_FALSE(sendable());
  }
  Picture("change_password");

  const auto submit = [&] {
    put(change, {old, "Abcdefg1", "Abcdefg1"});
    Click("Panel/Buttons/Confirm");
    return TakeMessage();
  };
  // The device still remembers the former password, so the form accepts it and the refusal comes
  // from the service.
  ada.password = "Changed3lsewhere";
  EXPECT_EQ(submit(), L::LT("dialogmessages.login.errors.invalidlogin"));
  // Before the refusal, an old password unknown to the device was marked as wrong. After it the
  // device's memory no longer counts, and the form has to let through what it cannot check.
  put(change, {ada.password, "Abcdefg1", "Abcdefg1"});
  EXPECT_TRUE(sendable()) << "the service knows better than this device";
  // Makes the typed old password right again, so that the next refusal comes only from the fault
  // set below and the last submit can succeed.
  ada.password = old;
  service.network.Fail({.fault = Fault::Refuse, .about = "changepassword", .status = 400, .text = "No."});
  EXPECT_EQ(submit(), L::LT("dialogmessages.passwordpolicy"));
  // A refused change must leave the remembered password alone, or the device could not sign in by
  // itself any more.
  EXPECT_EQ(RememberedPassword(), old);
  TakeComplaints();

  EXPECT_EQ(submit(), L::LT("dialogmessages.changepassword.success"));
  EXPECT_EQ(ada.password, "Abcdefg1");
  EXPECT_EQ(RememberedPassword(), "Abcdefg1");
  EXPECT_EQ(Screen(), "Account");

  // The account screen is still open here. Signing out has to close it and lead back to the
  // landing screen without a click.
  AccountProvider::Find().Out();
  AccountProvider::Find().Forget();
  Await("Landing");
}

TEST_F(AccountForms, WhomTheServiceKnowsByAnotherNameStaysSignedInAlsoWithANewPassword) {
  standin::Account& ada = service.accounts.Add("Ada");
  ada.username = "ada";
  LaunchToLanding();
  SignIn(ada);
  // Changes the signature that the service gives out and waits until the client's token carries
  // it. That happens only if the client signs in again by itself with what it remembers. There may
  // be no token at a given moment, hence the check before the access.
  const auto isRenewed = [&](const char* signature) {
    ada.signature = signature;
    return RunUntil([&] { return AccountProvider::Token() && AccountProvider::Token()->signature == signature; }, 100);
  };
  EXPECT_TRUE(isRenewed("signed-anew"));

  Click("Tools/Account");
  Click("Panel/Content/Change Password");
  put(change, {ada.password, "Abcdefg1", "Abcdefg1"});
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.changepassword.success"));
  // This renewal comes after the change, so it must use the new password. The signature differs
  // from the earlier one, so a token from before cannot fulfil it.
  EXPECT_TRUE(isRenewed("signed-again"));
  TakeComplaints();
}

// However people replace a password that was rejected, and whatever interrupts them, the service gets the new one.
TEST_F(AccountForms, TheServiceGetsThePasswordThatWasTyped) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  // Sends the text as key input to whatever has the focus, so it adds to, replaces or misses the
  // old text just as it would for a person.
  const auto type = [&](const std::string& text) {
    Platform::Main().Script().Type(text);
    Settle();
  };
  // Presses the held keys, strokes the key and releases them again. Without the release, the
  // modifiers would still be down for the text that is typed next.
  const auto stroke = [&](Key key, const std::vector<Key>& held) {
    const auto hold = [&](void (InputState::Buttons<Key>::*change)(Key)) {
      // The step copies the keys and the member pointer, so it does not depend on these locals
      // when the script comes to run it.
      Platform::Main().Script().Do([=](InputState& state) {
        for (const Key each : held) (state.keys.*change)(each);
      });
    };
    hold(&InputState::Buttons<Key>::Press);
    Stroke(key);
    hold(&InputState::Buttons<Key>::Release);
    Settle();
  };
  const auto into = [](const std::string& field) { return "Panel/Content/" + field + "/Input"; };
  // Returns a function that outlives this call, so key and held are captured by value. The rest
  // are locals of the test and can be captured by reference.
  const auto afterKeys = [&](Key key, const std::vector<Key>& held) {
    return [&, key, held](const std::string& field, const std::string& password) {
      Click(into(field));
      stroke(key, held);
      type(password);
    };
  };

  using Type = std::function<void(const std::string& field, const std::string& password)>;
  // Each way starts with a rejected text in the field and must leave exactly the new password
  // there. A remnant of the old text or a lost character would make the service receive something
  // else.
  const std::pair<const char*, Type> ways[] = {
      {"by Tab",
       [&](const std::string& field, const std::string& password) {
         // Tab needs a place to start from. For "Password" that is the field before it, and for
         // "Retype" the focus is still in "Password" from the call before.
         if (field == "Password") Click(into("Old"));
         Stroke(Key::Tab);
         type(password);
       }},
      {"by an arrow after a click beside it",
       [&](const std::string& field, const std::string& password) {
         // Goes down until the field has the focus, at most five times, so that a field that
         // cannot be reached ends in a failed check and not in an endless loop. The slip that is
         // typed there must be gone after the way back by arrow.
         for (int i = 0; i < 5 && !input(field).IsFocused(); ++i) Stroke(Key::Down);
         type("slip");
         Click("Panel/Content/Error");
         Stroke(Key::Down);
         type(password);
       }},
      {"after a double click",
       [&](const std::string& field, const std::string& password) {
         // Aim and Click hit the same spot one right after the other, which makes the double
         // click.
         Aim(into(field));
         Click(into(field));
         type(password);
       }},
      {"after two quick taps of a finger",
       [&](const std::string& field, const std::string& password) {
         const auto corners = RectOf(At(into(field))).WorldCorners();
         // Corners 0 and 2 lie opposite each other, so half their sum is the middle of the field.
         const vec2 place = vec2(corners[0] + corners[2]) / 2.0f;
         Platform::Main().Script().Tap(place).Wait(3).Tap(place);
         Settle();
         type(password);
       }},
      {"after Control+Backspace", afterKeys(Key::Backspace, {Key::LeftControl})},
      {"after Control+Shift+Left", afterKeys(Key::Left, {Key::LeftControl, Key::LeftShift})},
      {"after Shift+Home", afterKeys(Key::Home, {Key::LeftShift})},
      {"after Control+A", afterKeys(Key::A, {Key::LeftControl})},
      {"from a table",
       [&](const std::string& field, const std::string& password) {
         // Cells copied from a table may bring a line break along. It must not become part of the
         // password, which is compared without it below.
         Device::Main().SetClipboardText(password + "\r\n");
         Click(into(field));
         stroke(Key::A, {Key::LeftControl});
         stroke(Key::V, {Key::LeftControl});
       }},
      {"with a dialog in its middle", [&](const std::string& field, const std::string& password) {
         Click(into(field));
         stroke(Key::A, {Key::LeftControl});
         // For "Abcdefg1" this types "Abcd", lets a dialog take the focus, and then types "efg1".
         // The second part has to continue the first, so the field must not select its whole text
         // when the focus returns.
         type(password.substr(0, 4));
         Execute(ShowMessage("network.checkConnection", {}, KavonModalScope::Application));
         TakeMessage();
         type(password.substr(4));
       }}};
  Click("Tools/Account");
  int number = 0;
  for (const auto& [name, typeAnew] : ways) {
    SCOPED_TRACE(name);
    Click("Panel/Content/Change Password");
    for (const std::string& field : change) {
      Click(into(field));
      // The old password is read from the account each time, since the round before has changed
      // it. The blank and the hyphen in "we ak-1" split it into words, so a key that deletes or
      // selects only one word would leave a remnant.
      type(field == "Old" ? ada.password : "we ak-1");
    }
    // A click beside the fields takes the focus away, so each way begins with fields that were
    // left with a rejected text.
    Click("Panel/Content/Error");
    // The number gives each round its own password, from "Abcdefg1" to "Abcdefg10". A round whose
    // change fails therefore cannot pass on the password of the one before.
    const std::string password = "Abcdefg" + std::to_string(++number);
    for (const char* field : {"Password", "Retype"}) typeAnew(field, password);
    Click("Panel/Buttons/Confirm");
    TakeMessage();
    EXPECT_EQ(ada.password, password);
  }
}

TEST_F(AccountForms, ByKeysAloneTabAndReturnAfterTheLastFieldSendTheForm) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  Click("Tools/Account");
  Click("Panel/Content/Change Password");
  // Clicks into the first field and then onto plain text, so the mouse was used last and no field
  // has the focus when the keys take over.
  for (const char* place : {"Old/Input", "Rule"}) Click(std::string("Panel/Content/") + place);
  Stroke(Key::Down);  // switches from the mouse to keys
  // The first repetition differs from "Abcdefg2", so Tab and Return must not send the form. The
  // second round finds it still open and sends it in the same way.
  for (const char* retyped : {"Abcdefg3", "Abcdefg2"}) {
    EXPECT_EQ(Screen(), "Change Password") << "also after a slip";
    put(change, {ada.password, "Abcdefg2", retyped});
    for (int i = 0; i < 5 && !input("Retype").IsFocused(); ++i) Stroke(Key::Tab);
    Platform::Main().Script().Stroke(Key::Tab).Wait(5).Stroke(Key::Return);
    Settle();
  }
  TakeMessage();
  EXPECT_EQ(ada.password, "Abcdefg2");
}

TEST_F(AccountForms, ReturnAfterTheLastFieldLeadsToTheOneThatIsWrong) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  Click("Tools/Account");
  Click("Panel/Content/Change Password");
  Settle();
  // Only one field is spoiled per round: the repetition no longer matches, or the old password is
  // not the remembered one. Return is pressed in "Retype" both times, so in the first round the
  // focus has to stay and in the second it has to move to "Old".
  for (const char* wrong : {"Retype", "Old"}) {
    put(change, {ada.password, "Abcdefg2", "Abcdefg2"});
    input(wrong).SetText("Abcdefg3");
    input("Retype").Focus();
    Stroke(Key::Return);
    EXPECT_TRUE(input(wrong).IsFocused()) << wrong;
  }
}

TEST_F(AccountForms, APasswordThatWasMistypedIsWrittenAnewWhereNobodyReadsIt) {
  // The second case has a short name and a differing repetition, yet the focus goes to the
  // repetition. The third has equal passwords, and there Return leads to the address.
  const std::pair<Names, const char*> cases[] = {{{"a@b.c", "Adele", "Abcdefg1", "Abcdefg2"}, "Retype"},
                                                 {{"a@b.c", "Adel", "Abcdefg1", "Abcdefg2"}, "Retype"},
                                                 {{"a@b", "Adele", "Abcdefg1", "Abcdefg1"}, "Email"}};
  openRegistration();
  for (const auto& [typed, wrong] : cases) {
    put(registration, typed);
    input("Retype").Focus();
    Stroke(Key::Return);
    EXPECT_TRUE(input(wrong).IsFocused()) << testing::PrintToString(typed);
  }
  // With differing passwords the two password fields lead to each other: Tab goes from the
  // repetition to the password, and Return goes back.
  put(registration, cases[1].first);
  input("Retype").Focus();
  Stroke(Key::Tab);
  EXPECT_TRUE(input("Password").IsFocused()) << "either may be the wrong one";
  Stroke(Key::Return);
  EXPECT_TRUE(input("Retype").IsFocused());
}

TEST_F(AccountForms, TabStillReachesEachFieldWhileOneIsWrong) {
  openRegistration();
  for (const Names& typed :
       {Names{"a@b.c", "Adel", "Abcdefg1", "Abcdefg1"}, {"a@b.c", "Adele", "Abcdefg1", "Abcdefg2"}}) {
    put(registration, typed);
    input("Retype").Focus();
    int tabs = 0;
    // Eight strokes are ample for four fields. Since Tab leads from a wrong repetition back to the
    // password, the focus could circle between these two and never reach "Email"; the limit turns
    // that into a failed check.
    for (; tabs < 8 && !input("Email").IsFocused(); ++tabs) Stroke(Key::Tab);
    EXPECT_LT(tabs, 8) << testing::PrintToString(typed);
  }
}

TEST_F(AccountForms, APageInPlaceOfTheAnswerChangesNothing) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  // A public network may answer with a page of its own and status 200. The status alone must
  // therefore not count as success, or the device would remember a password that the service never
  // got.
  service.network.Fail(
      {.fault = Fault::Refuse, .about = "changepassword", .status = 200, .text = "\r\n<html>Wi-Fi</html>"});
  Click("Tools/Account");
  Click("Panel/Content/Change Password");
  put({"Old", "Password", "Retype"}, {ada.password, "Abcdefg1", "Abcdefg1"});
  Click("Panel/Buttons/Confirm");
  EXPECT_EQ(TakeMessage(), L::LT("dialogmessages.changepassword.unreachable"));
  EXPECT_EQ(RememberedPassword(), ada.password);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("A page came"), HasSubstr("userpassauth")))
      << "It has looked whether the new one holds";
}

TEST_F(AccountForms, WhatNeedsASignInGoesWithIt) {
  standin::Account& ada = LaunchSignedIn("Ada");
  for (const char* way : {"Tools/Friends", "Tools/Account"}) {
    Click(way);
    if (Screen() == "Account") Click("Panel/Content/Change Password");
    // The password and the signature change together at the service, and the connection is cut.
    // The client can then neither go on with its token nor get a new one with the remembered
    // password, so the screens that need a sign-in have to close.
    ada.password += "e";  // on another device
    ada.signature += "+";
    service.network.HangUp();
    EXPECT_TRUE(RunUntil([this] { return Screen() == "Landing"; }, 30)) << Screen();
    EXPECT_EQ(Text("User"), L::LT("login.lost"));
    // Uses the password as it is now, so that the second round again starts from somebody signed
    // in.
    SignIn(ada);
  }
  TakeComplaints();
}

TEST_F(AccountForms, TheAgreementGoesWithTheSignInThatItIsFor) {
  standin::Account& ada = service.accounts.Add("Ada");
  LaunchToLanding();
  Click("Tools/Account");
  // The sign-in form uses the same paths as the other forms. Ada has not accepted the agreement
  // yet, so signing in leads to it and not back to the landing screen.
  put({"Email", "Password"}, {ada.email, ada.password});
  Click("Panel/Buttons/Confirm");
  Await("Agreement");
  ada.password += "e";  // on another device
  ada.signature += "+";
  service.network.HangUp();
  // The agreement belongs to a sign-in that no longer holds, so it has to close without an answer.
  EXPECT_TRUE(RunUntil([this] { return Screen() == "Landing"; }, 30)) << Screen();
  EXPECT_EQ(Text("User"), L::LT("login.lost"));
  TakeComplaints();
}

TEST_F(AccountForms, TheAgreementOfTheSettingsIsOnlyToRead) {
  LaunchToLanding();
  Click("Buttons/Settings");
  Click("Panel/Content/Pages/General/Rows/More/Agreement");
  // Only the text is shown here, since there is nothing to accept. Back returns to the settings
  // from which it was opened.
  EXPECT_FALSE(At("Panel/Content/Toggles").ActiveSelf());
  EXPECT_FALSE(At("Panel/Buttons/Confirm").ActiveSelf());
  Picture("agreement_to_read");
  Click("Panel/Buttons/Back");
  EXPECT_EQ(Screen(), "Settings");
}

TEST_F(AccountForms, FeedbackOfAGuestNeedsAnAddressAndIsKeptWithTheLogUntilItHasArrived) {
  LaunchToLanding();
  // A mark to search for: it must turn up in the report and be gone from the stored logs once the
  // report has arrived.
  LogInfo("The-fox-fell-over");
  auto& logs = Finder::FindOrThrow<DeviceOutputLogProvider>();
  logs.OutputLog();
  const auto open = [this] { Click("Panel/Content/Pages/General/Rows/More/Feedback"); };
  const auto send = [this] {
    Click("Panel/Buttons/Confirm");
    return TakeMessage();
  };
  Click("Buttons/Settings");
  open();
  // A text left with Back was never sent, so the next person who opens the form as a guest must
  // not see it.
  Fill("Panel/Content/Text", "Whatever somebody else has begun to write");
  Click("Panel/Buttons/Back");
  open();
  EXPECT_EQ(input("Text").Text(), "");
  Fill("Panel/Content/Text", "More otters");
  EXPECT_FALSE(sendable());
  Fill("Panel/Content/Email", "guest@example.org");
  Click("Panel/Content/Logs");
  Picture("feedback");
  service.network.Fail({.fault = Fault::Refuse, .about = "submitfeedback"});
  EXPECT_EQ(send(), L::LT("dialogmessages.feedback.timeout"));
  // Nothing is filled in again after the refusal. The text, the address and the choice to add the
  // logs must all have been kept, as the report that arrives is checked for each of them.
  open();
  EXPECT_EQ(send(), L::LT("dialogmessages.feedback.success"));
  open();
  EXPECT_EQ(input("Text").Text(), "");
  Stroke(Key::Escape);
  TakeComplaints();

  Value::Map report = lastReport();
  EXPECT_EQ(report["text"], Value("More otters"));
  EXPECT_EQ(report["email"], Value("guest@example.org"));
  EXPECT_THAT(*report["outputLogs"].As<std::string>(), HasSubstr("The-fox-fell-over"));
  EXPECT_THAT(logs.TryRetrieveLogs(), Not(HasSubstr("The-fox-fell-over")));
  EXPECT_EQ(Screen(), "Settings");
}

TEST_F(AccountForms, FeedbackThatHasNotArrivedComesBackOnlyToWhoeverWroteItUntilTheyClearIt) {
  const standin::Account &ada = LaunchSignedIn("Ada"), &bob = service.accounts.Add("Bob");
  const auto open = [this] {
    Click("Buttons/Settings");
    Click("Panel/Content/Pages/General/Rows/More/Feedback");
  };
  const auto close = [this] {
    while (Screen() != "Landing") Stroke(Key::Escape);
  };
  const auto shown = [&] {
    open();
    const std::string text = input("Text").Text();
    close();
    return text;
  };
  // Once before the program has signed her in by itself, and once after that.
  for (const bool isEarly : {true, false}) {
    SCOPED_TRACE(isEarly);
    service.network.GoAway();
    LaunchToLanding();
    if (!isEarly) {
      service.network.ComeBack();
      AwaitSignIn();
    }
    open();
    EXPECT_EQ(At("Panel/Content/Email").ActiveSelf(), isEarly);
    if (isEarly) Fill("Panel/Content/Email", ada.email);
    Fill("Panel/Content/Text", "More otters");
    if (!isEarly) service.network.Fail({.fault = Fault::Refuse, .about = "submitfeedback"});
    Click("Panel/Buttons/Confirm");
    TakeMessage();
    close();
    service.network.ComeBack();
    AwaitSignIn();
    EXPECT_EQ(shown(), "More otters");
    // The unsent text belongs to Ada, so neither Bob nor a guest on the same device may see it. It
    // has to survive both, because it is hers to clear afterwards.
    SignInAtOnce(bob);
    EXPECT_EQ(shown(), "");
    AccountProvider::Find().Out();
    AccountProvider::Find().Forget();
    EXPECT_EQ(shown(), "") << "a guest";
    // Also prepares the next round: Ada is remembered again, so the next launch can sign her in by
    // itself.
    SignIn(ada);
    open();
    Fill("Panel/Content/Text", "");
    close();
    EXPECT_EQ(shown(), "") << "She has cleared it";
  }
  TakeComplaints();
}

TEST_F(AccountForms, AReportOfSomebodySignedInNamesTheAccount) {
  const standin::Account& ada = LaunchSignedIn("Ada");
  // Runs the command without a form. The address given here must lose to that of the account, as
  // is checked below.
  const auto sending = std::make_shared<SendFeedback>(
      Feedback{.text = "Rude", .type = "UserReport", .email = "x@y.z", .additionalData = {{"userreported", "Bob"}}});
  Execute(sending);
  ASSERT_TRUE(RunUntil([&] { return sending->Completed(); }));
  EXPECT_TRUE(sending->Status().Succeeded());

  Value::Map report = lastReport();
  Names keys;
  for (const auto& [key, value] : report) keys.push_back(key);
  // Compares the order as well: the additional data comes first, then the fixed members.
  // "outputLogs" is missing because this report carries no logs.
  EXPECT_THAT(keys, ElementsAre("userreported", "text", "model", "os", "version", "serverVersion", "deviceID",
                                "feedbackType", "screenName", "screenNameID", "accountID", "email"));
  EXPECT_EQ(report["email"], Value(ada.email));
  EXPECT_EQ(report["accountID"], Value(ada.id));
  EXPECT_NE(report["serverVersion"], Value("unknown"));
}

TEST_F(AccountForms, ADeviceWithPushMessagesRegistersItsToken) {
  struct Push : PushMessages {
    void CheckAvailable(std::function<void(bool)> done) override { done(true); }
  };
  LaunchToLanding();
  Device::Main().bridge.pushMessages = std::make_unique<Push>();
  SignIn(service.accounts.Add("Ada"));
  // Push messages are available, but there is no token yet, so the sign-in alone must not register
  // anything. The token that is raised next sets off the request.
  EXPECT_THAT(service.network.Requests("registerdevice"), IsEmpty());

  Device::Main().bridge.pushMessages->OnToken.Raise("device-7");
  EXPECT_TRUE(RunUntil(
      [this] {
        return !service.network.Requests("registerdevice?deviceType=GCM&deviceID=device-7&game=kavon").empty();
      },
      5));
}

TEST_F(AccountForms, ErrorsAreReportedOnlyWithASecretAndAFailedReportMakesNoOther) {
  LaunchToLanding();
  // Logged before a secret is set and before reporting is set up, so it must not be among the
  // reports counted below.
  LogError("Unreported");
  Settle();
  Device::Main().facts.platform = PlatformKind::Android;
  Configuration::Find()->SetWithoutSave("AndroidAppSecret", "s3cret");
  SetupCrashReporting();

  service.network.Fail({.fault = Fault::Refuse, .about = "customreport"});
  LogError("First");
  LogError("Second");
  // Waits the full two seconds for a third request that must not come. If the refusal of a report
  // were reported as an error itself, each failure would produce the next.
  EXPECT_FALSE(RunUntil([this] { return service.network.Requests("customreport").size() > 2; }, 2));
  const std::vector<TestRequest> reports = service.network.Requests("customreport");
  ASSERT_THAT(reports, SizeIs(2));
  EXPECT_EQ(*reports[1].headers.Find("app-secret"), "s3cret");
  EXPECT_THAT(reports[1].body, StartsWith(R"({"logs":[{"type":"handledError","timestamp":")"));
  EXPECT_THAT(reports[1].body, HasSubstr(R"("userId":"Unknown","exception":{"type":"Exception","message":"Second")"));
  // These are the three errors logged by the test, so the refused report adds no complaint of its
  // own.
  EXPECT_THAT(TakeComplaints(), SizeIs(3));
}

}  // namespace
}  // namespace client::menus
