/*
 * Follows a platform token from the login request to its use in headers, its storage on disk and
 * its removal. Requests fetch a token from the local server, and the accounts provider holds the
 * current one, the remembered one and the password. SignIn sets a current token without
 * credentials, Remember stores it with them, Out ends the sign-in but keeps what is stored, and
 * Forget drops that too. StartServices acts as a restart, so whatever is still known after it came
 * from the disk. Tests set the server's answer first, because the path keeps its last answer for
 * later requests.
 */
#include "client/online/account/login_prefs.h"
#include "client/online/account/password_requests.h"
#include "client/online/account/token_requests.h"
#include "client/online/platform_client_test.h"
#include "foundation/commands/decorators.h"
#include "foundation/util/text.h"
#include "platform/storage/files.h"

namespace client::online {
namespace {

using testing::Not;

class TokenTest : public PlatformClientTest {
 protected:
  std::filesystem::path TokenFile() const { return device->persistentFolder / "token.json"; }
  std::string LoginAddress() const { return server.Address("/login"); }

  // Loading is a command that fills the shared Secret, so it must finish before the text is
  // revealed. The result is empty once the password is forgotten.
  std::string Password() {
    const auto password = std::make_shared<Secret>();
    Finish(CommandExecutor::Get().Execute(AsCommand(accounts->LoadPassword(password))));
    return password->Reveal();
  }

  const Credentials bob{"bob@example.org", "Open5esame"};
};

TEST(SecretTest, ItPrintsAsStars) {
  const Secret password = "Open5esame";
  EXPECT_EQ(fmt::format("{} {}", password, TextOf(password)), "*** ***");
  EXPECT_EQ(password.Reveal(), "Open5esame");
}

TEST_F(TokenTest, ItIsPassedOnAsItCameAndRememberedEncipheredButNeverCurrentAfterARestart) {
  SignIn();
  EXPECT_EQ(AccountProvider::Username(), "Bob+1234");
  EXPECT_EQ(accounts->State(), SignInState::In);
  // The header carries the text exactly as the server sent it, character for character.
  EXPECT_THAT(AccountProvider::TokenHeader().Find("kvl_platform_token"), testing::Pointee(bobsTokenText));
  EXPECT_FALSE(exists(TokenFile())) << "it was got for no credentials";
  accounts->Remember(bob);
  const std::string stored = files::Read(TokenFile());
  EXPECT_THAT(stored, Not(HasSubstr("s1gned")));

  StartServices();
  // The token read from disk is available as LocalToken, but it doesn't count as a sign-in until
  // the server has confirmed one.
  EXPECT_EQ(accounts->State(), SignInState::Out);
  EXPECT_EQ(JSON::ToJSON(accounts->LocalToken()), bobsTokenText);
  // Loading must not write the file anew, so its bytes are the same as before the restart.
  EXPECT_EQ(files::Read(TokenFile()), stored);
  accounts->Forget();
  // Both must be gone: a token left in memory or a file left on disk fails the check.
  EXPECT_FALSE(accounts->LocalToken() || exists(TokenFile()));
}

TEST_F(TokenTest, ANameBeyondAsciiComesThroughAServerThatReadsHeadersAsLatin1) {
  const auto zoes = JSON::Parse<PlatformTokenPtr>(
      R"({"accountID":"b0b00000-0000-4000-8000-000000000001","username":"zoe@example.org","signature":"s",)"
      R"("attributes":{"client":{"ScreenName":"Zoë 🦊","ScreenNameID":"1234"}}})");
  const std::string header = *AccountProvider::TokenHeader(zoes).Find("kvl_platform_token");
  // Characters beyond ASCII are written as JSON escapes, so the header is plain ASCII and reads
  // the same in any encoding. The fox, U+1F98A, lies beyond 16 bits and takes two: 0xF98A remains
  // after subtracting 0x10000, its upper ten bits give d83e and its lower ten dd8a.
  EXPECT_THAT(header, HasSubstr(R"("Zo\u00eb \ud83e\udd8a")"));
  EXPECT_EQ(JSON::ToJSON(JSON::Parse<PlatformTokenPtr>(header)), JSON::ToJSON(zoes));
}

TEST_F(TokenTest, WhatCannotBeWrittenIsLoggedAndTheSignInHolds) {
  // A folder with something in it stands where each file should go, so neither file can be written
  // there.
  for (const char* name : {"token.json", "keyring.json"})
    std::filesystem::create_directories(device->persistentFolder / name / "in the way");
  server.Answer("/login", {.body = bobsTokenText});
  EXPECT_TRUE(Run<AuthenticatePlatformNoSession>(LoginAddress(), bob)->Status().Succeeded());
  EXPECT_EQ(accounts->State(), SignInState::In);
  EXPECT_THAT(TakeComplaints(), testing::IsSupersetOf({HasSubstr("A secret can't be kept"), HasSubstr("The token")}));
}

TEST_F(TokenTest, AFileThatCannotBeReadIsDeleted) {
  // This is a token the server could send, but it isn't enciphered, so as a stored file it counts
  // as unreadable.
  files::Write(TokenFile(), bobsTokenText);
  StartServices();
  EXPECT_FALSE(accounts->LocalToken() || exists(TokenFile()));
  EXPECT_THAT(TakeComplaints(), ElementsAre("The stored token can't be read, and is deleted."));
}

TEST_F(TokenTest, AValidOneNamesAnAccountAndIsSigned) {
  const PlatformTokenPtr token = TokenOf(bobID);
  // The username may be empty, unlike the signature and the account id.
  token->username = "";
  EXPECT_TRUE(IsValid(token));
  token->signature = "";
  EXPECT_FALSE(IsValid(token) || IsValid(nullptr) || IsValid(TokenOf("")) || IsValid(TokenOf("nonsense")));
}

TEST(FriendCodeTest, ItBeginsAtTheLastPlus) {
  for (const auto& [name, bare] : {std::pair{"Bob+1234", "Bob"}, {"A+B+7", "A+B"}, {"Bob", "Bob"}, {"", ""}})
    EXPECT_EQ(StripFriendCode(name), bare);
}

TEST_F(TokenTest, EachAnswerGivesItsStatusToTheRequestAndToTheLogin) {
  // A request and a login read the same answer differently. For status 400 with "Account is
  // banned." the request reports 403 and the login 400; for 500 with HTML the request reports -1
  // and the login 500. A missing locKey means that there is no ResponseError, while an empty one
  // means an error without a key. Where no message is given, the login's must be empty.
  struct Case {
    TestAnswer answer;
    int ofRequest;
    std::optional<std::string> locKey;
    int ofLogin;
    std::string message;
  };
  const Case cases[] = {
      {{.body = "x"}, -1, {}, -1},
      {{.body = bobsTokenText, .cutAfter = 20}, -1, {}, -1},
      {{.status = 401, .body = R"({"Code":7,"LocKey":"verify"})"}, 401, "verify", 401},
      {{.status = 403, .body = "Account is banned."}, 403, "error.accounts.banned", 403, "Account is banned."},
      {{.status = 400, .body = "Account is banned."}, 403, "error.accounts.banned", 400},
      {{.status = 403, .body = R"({"message":"No"})"}, 403, "", 403, R"({"message":"No"})"},
      {{.status = 500, .body = "<html>"}, -1, {}, 500}};
  for (const Case& each : cases) {
    SCOPED_TRACE(each.answer.body);
    server.Answer("/login", each.answer);
    const auto request = Run<GetPlatformToken>(LoginAddress(), "bob", "pw");
    EXPECT_EQ(request->Status().Code, each.ofRequest);
    EXPECT_EQ(request->ResponseCode(), each.answer.status);
    EXPECT_EQ(request->ResponseError() ? std::optional(request->ResponseError()->LocKey) : std::nullopt, each.locKey);

    const ErrorInfo login = Run<AuthenticatePlatformNoSession>(LoginAddress(), bob)->Status();
    EXPECT_EQ(login.Code, each.ofLogin);
    EXPECT_EQ(login.Message, each.message);
    // A failed attempt must leave no token in the request and none as the current one.
    EXPECT_FALSE(request->Token() || AccountProvider::Token());
  }
  TakeComplaints();
}

TEST_F(TokenTest, ALoginPostsItsFormOnceAndLogsNoSecret) {
  std::string logged;
  const Subscription listening = ListenToLog([&](const LogEntry& entry) { logged += entry.Text; });
  server.Answer("/login", {.body = bobsTokenText});
  // The second login succeeds as well, but the server sees a single POST.
  for (int logins = 0; logins < 2; ++logins)
    EXPECT_TRUE(
        Run<AuthenticatePlatformNoSession>(LoginAddress(), Credentials{"b@c", "Open&5esame"})->Status().Succeeded());
  EXPECT_EQ(AccountProvider::LocalAccountID(), bobID);
  ASSERT_THAT(Requests(), ElementsAre("POST /login"));
  // The @ and the & must be escaped; a bare & would end the password after "Open" and begin
  // another field.
  EXPECT_THAT(server.Requests()[0].body,
              testing::MatchesRegex("username=b%40c&password=Open%265esame&format=json&deviceID=.+"));
  EXPECT_THAT(logged, testing::AllOf(HasSubstr("Success"), Not(HasSubstr("5esame")), Not(HasSubstr("s1gned"))));
}

TEST_F(TokenTest, ALoginThatNobodyAnswersFails) {
  EXPECT_EQ(Run<AuthenticatePlatformNoSession>(deadAddress, bob)->Status().Code, KvlWebRequestCommand::NetworkError);
}

TEST_F(TokenTest, AnAnswerThatComesAfterTheLoginWasGivenUpSignsNobodyIn) {
  server.Answer("/login", {.body = bobsTokenText, .delay = 0.1});
  const auto login = std::make_shared<AuthenticatePlatformNoSession>(LoginAddress(), bob);
  // The login is interrupted at 0.01, well before the answer at 0.1. Running on for 0.4 gives the
  // late answer time to arrive, and the count of requests shows that the login had really been
  // sent.
  Finish(CommandExecutor::Get().Execute(login | InterruptAfter(0.01)));
  RunFor(0.4);
  EXPECT_THAT(Requests(), testing::SizeIs(1));
  EXPECT_FALSE(AccountProvider::Token());
}

TEST_F(TokenTest, OnlyARefusalThatIsExplainedForgetsAndAnotherSignInMakesAnAnswerStale) {
  const std::string explained = R"({"Text":"No"})", ofFirewall = "<html>Forbidden</html>";
  // The first five must keep what is remembered: four statuses that don't refuse the credentials,
  // and a 403 whose HTML body doesn't come from the login service. The last three, 401, 403 and
  // 426 with an explanation, must forget it.
  for (const auto& [status, body] : {std::pair{408, explained},
                                     {429, explained},
                                     {500, explained},
                                     {503, explained},
                                     {403, ofFirewall},
                                     {401, explained},
                                     {403, explained},
                                     {426, explained}}) {
    SCOPED_TRACE(fmt::format("{} {}", status, body));
    // Remembers Bob anew in each round, since an earlier refusal may have removed him, and then
    // leaves nobody signed in.
    SignIn();
    accounts->Remember(bob);
    accounts->Out();
    server.Answer("/login", {.status = status, .body = body});
    Run<AuthenticatePlatformNoSession>(LoginAddress(), Credentials{"ada@example.org", "pw"});
    EXPECT_TRUE(LoginPrefs().RememberAutoLogin.Get()) << "somebody else was refused";
    Run<AuthenticatePlatformNoSession>(LoginAddress(), bob);
    const bool forgets = body == explained && (status == 401 || status == 403 || status == 426);
    EXPECT_EQ(LoginPrefs().RememberAutoLogin.Get(), !forgets);
    EXPECT_EQ(Password().empty(), forgets);
    EXPECT_EQ(accounts->LocalToken() == nullptr, forgets);
    // The name stays in both cases; forgetting takes the password, the token and the automatic
    // login.
    EXPECT_EQ(LoginPrefs().RememberedUser.Get(), bob.Username);
  }

  server.Answer("/login", {.body = bobsTokenText, .delay = 0.1});
  const auto login = std::make_shared<AuthenticatePlatformNoSession>(LoginAddress(), bob);
  // Started without waiting for it, so that Ada signs in while Bob's answer is still held back.
  // His login must then fail and leave her token in place.
  const RoutineHandle running = CommandExecutor::Get().Execute(login);
  SignIn(adaID);
  Finish(running);
  EXPECT_TRUE(login->Status().Failed());
  EXPECT_EQ(AccountProvider::LocalAccountID(), adaID);
  TakeComplaints();
}

TEST_F(TokenTest, WhatTheProvidersRequestBringsIsTheTokenAlsoWhenItIsNone) {
  server.Answer("/login", {.body = bobsTokenText});
  const auto note = [&](ApiStatus status, const auto&) { notes.push_back(EnumUtil::ToString(status)); };
  Finish(provider->GetToken(LoginAddress(), "bob@example.org", "pw", note));
  EXPECT_TRUE(AccountProvider::Token());

  SetNetwork(Reachability::None);
  // Listens only from now on, so the first successful request leaves no "emptied" note.
  const Subscription emptied = provider->Friends.OnUpdated.Listen(Note("emptied"));
  Finish(provider->GetToken(LoginAddress(), "bob@example.org", "pw", note));
  EXPECT_FALSE(AccountProvider::Token());
  SignIn();
  Finish(provider->GetToken(LoginAddress(), "ada@example.org", "pw", nullptr));
  // In the failed request the token is cleared, and the friends with it, before the callback gets
  // 900952. The last two notes come from the sign-in and the final request, which has no callback.
  EXPECT_THAT(TakeNotes(), ElementsAre("Success", "emptied", "900952", "emptied", "emptied"));
  EXPECT_THAT(Requests(), testing::SizeIs(1));
}

TEST_F(TokenTest, AGuestAndAPlayerOfTheStoreAreKnownByWhatTheirFormsHold) {
  server.Answer("/login", {.body = bobsTokenText});
  SignIn(adaID);
  const Subscription emptied = provider->Friends.OnUpdated.Listen(Note("emptied"));
  Finish(provider->GetGuestToken(LoginAddress(), "device-1", nullptr));
  EXPECT_EQ(AccountProvider::LocalAccountID(), bobID);
  accounts->Out();
  Finish(provider->GetGooglePlayToken(LoginAddress(), {"p1", "Bob", "proof"}, "device-1", nullptr));
  EXPECT_THAT(TakeNotes(), testing::Contains("emptied"));
  ASSERT_THAT(Requests(), testing::SizeIs(2));
  EXPECT_EQ(server.Requests()[0].body, "uniqueID=device-1&format=json");
  EXPECT_EQ(server.Requests()[1].body, "gpID=p1&gpTicket=proof&gpName=Bob&uniqueID=device-1&format=json");

  // The given text is posted as it is, without the form fields the other requests add.
  const auto request = Run<GetPlatformTokenWithJSONPost>(LoginAddress(), std::string(R"({"ticket":7})"));
  EXPECT_EQ(request->Token()->accountID, bobID);
  EXPECT_EQ(server.Requests()[2].body, R"({"ticket":7})");
}

TEST_F(TokenTest, APasswordIsChangedWithTheTokenAndARefusalBringsItsText) {
  SignIn();
  server.Answer("/account/v2/changepassword", {.status = 204});
  server.Answer("/account/v2/recoverpassword", {.status = 400, .body = " unknown"});
  // The quote in the old password tests the escaping. The body identifies the user by the token,
  // which goes in as a JSON object and not as a string; the username isn't sent.
  EXPECT_TRUE(Run<ChangePassword>(server.Address(""), "old\"", Credentials{bob.Username, "new"})->Status().Succeeded());
  EXPECT_EQ(Run<ResetPassword>(server.Address(""), "b&c")->Status().Code, 400);
  EXPECT_THAT(Requests(),
              ElementsAre("POST /account/v2/changepassword", "GET /account/v2/recoverpassword?username=b%26c"));
  EXPECT_EQ(server.Requests()[0].body,
            R"({"token":)" + bobsTokenText + R"(,"old_password":"old\"","new_password":"new"})");
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("recoverpassword")));
}

}  // namespace
}  // namespace client::online
