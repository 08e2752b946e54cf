/*
 * Checks what the client does about the network while it starts: nothing at all without a service,
 * an offer when a newer version is published, and the fetching of an expansion file that has to be
 * whole. The tests publish answers or faults, launch, and follow the start by the name of the
 * active scene up to the landing menu. The requests that the network records show what was asked
 * for and how often. Complaints that a test provokes are taken within it.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>

#include "client/menus/updates/expansion_gate.h"
#include "client/online/web/web_request.h"
#include "client/shell/service/server_flows.h"
#include "client/shell/settings/prefs.h"
#include "foundation/commands/command_util.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"
#include "support/menus/publishing_test.h"

namespace client::menus {
namespace {

namespace fs = std::filesystem;
using testing::ContainsRegex;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

std::string sceneName() { return Scenes::Main().Active().Name(); }

// ---- The game as it is delivered

int openSockets() {
  // A descriptor can be closed between its listing and its reading. With an error code
  // read_symlink then returns an empty path, which isn't counted, where it would otherwise throw.
  std::error_code closed;
  return static_cast<int>(std::ranges::count_if(fs::directory_iterator("/proc/self/fd"), [&](const auto& entry) {
    return fs::read_symlink(entry, closed).string().starts_with("socket:");
  }));
}

using WithoutAService = MenusTest;

TEST_F(WithoutAService, TheClientStartsAtOnceAndTalksToNobody) {
  // The test process may have sockets of its own, so only those beyond this number count as talk.
  const int socketsBefore = openSockets();
  Launch();
  Prefs().ShowTutorialClient.Set(false);
  int signsOfTalk = 0;
  // Looks at every draw, because a short request could begin and end between two checks of the
  // test. Both an additional socket and a web request among the commands are counted.
  const Subscription watching = Loop::Main().OnDraw.Listen([&] {
    signsOfTalk += openSockets() > socketsBefore;
    for (const CommandPtr& command : CommandRegistry::GetAllCommands())
      signsOfTalk += dynamic_cast<KvlWebRequestCommand*>(command.get()) != nullptr;
  });

  ASSERT_TRUE(RunUntil([] { return sceneName() == "Splash"; }, 0.2));
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }, 4));
  // Here the wait is meant to run out: for 12 seconds nothing may take the place of the landing
  // menu.
  EXPECT_FALSE(RunUntil([&] { return Screen() != "Landing"; }, 12));
  EXPECT_FALSE(At("Announcement/Box").ActiveInHierarchy());
  EXPECT_FALSE(At("Tools/News/Pip").ActiveInHierarchy());
  EXPECT_EQ(Text("Version"), "Version 1.28.0.1373");

  EXPECT_EQ(Screen(), "Landing");
  EXPECT_EQ(signsOfTalk, 0);
  EXPECT_THAT(TakeComplaints(), IsEmpty());
}

TEST_F(WithoutAService, ReturnClosesTheSentenceThoughTheMouseHasOpenedIt) {
  LaunchToLanding();
  // The click makes the mouse the device used last. Return has to close the message all the same,
  // without a key that first brings back the selection.
  Click("Logo");
  Execute(ShowMessage("news.none"));
  Await("Message");
  Stroke(Key::Return);
  Settle();
  EXPECT_EQ(Screen(), "Landing");
}

TEST_F(WithoutAService, ThePermissionIsAskedForUntilTheUserWantsNoReminder) {
  // Never grants the permission, so the client has a reason to ask at each start. The count lies
  // outside because every launch gets a new object, which the device owns.
  struct OnExternalStorage : Permissions {
    bool Has(std::string_view) override { return false; }
    void Request(std::string_view) override { ++*requests; }
    bool InstalledOnExternalStorage() override { return true; }
    int* requests = nullptr;
  };
  int requests = 0;
  // One list of answers for each launch. The third launch ends with the user refusing the reminder
  // too, so the fourth has to reach the splash without a question. Confirm is pressed in two
  // launches, yet only one request may come of it.
  const std::vector<std::string> answersByLaunch[] = {{"Deny", "Confirm"}, {"Confirm"}, {"Deny", "Deny", "Ok"}, {}};
  for (const auto& answers : answersByLaunch) {
    Launch();
    auto system = std::make_unique<OnExternalStorage>();
    system->requests = &requests;
    Device::Main().bridge.permissions = std::move(system);
    for (const std::string& answer : answers) {
      ASSERT_TRUE(RunUntil([&] { return !Screen().empty(); }, 1));
      Settle();
      Picture("permission " + Screen());
      Click("Panel/Buttons/" + answer);
    }
    ASSERT_TRUE(RunUntil([] { return sceneName() == "Splash"; }, 1));
  }
  EXPECT_EQ(requests, 1);
}

// ---- A newer version

using Updates = PublishingTest;

TEST_F(Updates, ANewerVersionIsOffered) {
  Configure(standin::PublishUpdate(service.network, 1, 28, 1));
  Launch();
  Prefs().ShowTutorialClient.Set(false);
  // The platform decides which file is asked for, so it is set right after Launch, before the
  // request goes out.
  Device::Main().facts.platform = PlatformKind::Android;
  Await("Confirm Or Cancel");
  Picture("update");
  EXPECT_THAT(Text("Panel/Content/Message"), HasSubstr("1.28.1 is out, and you have 1.28.0."));
  // The number changes from request to request, so only its form is compared.
  EXPECT_THAT(service.network.Requests("/update/")[0].target, ContainsRegex("^/update/android.json\\?cb=[0-9]{1,6}$"));
  Click("Panel/Buttons/Confirm");
  EXPECT_THAT(opened, ElementsAre("https://example.org/vorn"));
  Await("Landing");

  LaunchToLanding();
  RunUntil([] { return false; }, 5);
  EXPECT_EQ(Screen(), "Landing") << "It is offered once";
}

TEST_F(Updates, AForcedOneEndsTheProgramWhateverTheAnswer) {
  Configure(standin::PublishUpdate(service.network, 2, 0, 0, /*forceClose=*/true));
  Launch();
  Await("Confirm Or Cancel");
  bool quits = false;
  const Subscription listening = Platform::Main().OnQuitting.Listen([&](Platform::QuitRequest&) { quits = true; });
  Click("Panel/Buttons/Deny");
  EXPECT_TRUE(quits);
  // The start has not gone on behind the question: the client is still in its first scene when it
  // is told to quit.
  EXPECT_EQ(sceneName(), "Main");
  EXPECT_THAT(opened, IsEmpty());
}

TEST_F(Updates, WithoutANewerVersionStartUpGoesOn) {
  // Version 1.28.0 is no newer than the client's own 1.28.0, so not even forceClose may hold up
  // the start.
  Configure(standin::PublishUpdate(service.network, 1, 28, 0, /*forceClose=*/true));
  hurries = true;
  const auto reachesSplash = [&] {
    Launch();
    return RunUntil([] { return sceneName() == "Splash"; }, 8);
  };
  EXPECT_TRUE(reachesSplash());
  // From here on a newer version is there to be found. The splash can be reached without an answer
  // only because the request for it fails.
  standin::PublishUpdate(service.network, 2, 0, 0);
  for (const standin::Fault fault : {standin::Fault::Corrupt, standin::Fault::HangUp, standin::Fault::Ignore}) {
    const int struck = service.network.Struck();
    service.network.Fail({.fault = fault, .about = "/update/", .times = standin::Failure::Always});
    EXPECT_TRUE(reachesSplash()) << static_cast<int>(fault);
    // Shows that the fault has really met a request; otherwise the start could succeed without
    // having been disturbed.
    EXPECT_GT(service.network.Struck(), struck);
    service.network.StopFailing();
  }
}

// ---- The expansion file

class ExpansionGate : public PublishingTest {
 protected:
  ExpansionGate() {
    // The pattern repeats after 251 bytes, which puts 400 % 251 = 149 at byte 400. If the rest of
    // a partial file were wrongly fetched from the beginning, a 0 would stand there and the
    // comparison would fail.
    for (int at = 0; at < 1000; ++at) whole += static_cast<char>(at % 251);
    // Lets a test put a file in place before the client has made the folder.
    fs::create_directories(file.parent_path());
    Configure(standin::PublishExpansion(service.network, whole));
  }

  bool passes() {
    return RunUntil([] { return sceneName() != "Expansion"; }, 10);
  }
  static std::optional<std::string> recorded() { return Device::Main().preferences.Get<std::string>("ObbVersion"); }
  static SceneObject& gate(std::string_view path) {
    // Works only while the scene with the gate is loaded, as both lookups are dereferenced at
    // once.
    return *FindChild(Scenes::Main().Find<BoardgamesObbBehaviour>()->Object(), path);
  }
  bool showsError() {
    return RunUntil([] { return gate("Error").ActiveInHierarchy(); }, 15);
  }
  void press(const std::string& button) {
    const auto corners = RectOf(gate(button)).WorldCorners();
    Platform::Main().Script().Click(vec2(corners[0] + corners[2]) / 2.0f);
    Platform::Main().RunScript();
  }

  std::string whole;
  const fs::path file = home.Path() / "data/expansion/main.1373.vorn.obb";
};

TEST_F(ExpansionGate, FetchesWhatTheFileLacks) {
  // Each case gives what lies on the disk and the Range header of every request that must follow,
  // with "" for none. The first request never has a range, and it is the only one if the file is
  // missing or whole. With 400 bytes present, the second asks for "bytes=400-". If those 400 were
  // wrong, the joined file fails its check and a third request fetches everything anew.
  const struct {
    const char* about;
    std::string present;
    std::vector<std::string> ranges;  // of each request
  } cases[] = {{"missing", "", {""}},
               {"partial", whole.substr(0, 400), {"", "bytes=400-"}},
               {"longer", whole + "more", {"", ""}},
               {"corrupt", std::string(1000, 'x'), {"", ""}},
               {"partial and corrupt", std::string(400, 'x'), {"", "bytes=400-", ""}},
               {"whole", whole, {""}}};
  for (const auto& [about, present, ranges] : cases) {
    SCOPED_TRACE(about);
    const std::size_t before = service.network.Requests(".obb").size();
    Launch();
    // An older version on record makes the client look at the file again. The case before has
    // recorded the current one, with which the file would not be asked about at all.
    Device::Main().preferences.Set("ObbVersion", std::string("1.27.0.1200"));
    if (!present.empty()) files::Write(file, present, files::Durable::No);
    ASSERT_TRUE(passes());
    EXPECT_EQ(files::Read(file), whole);
    EXPECT_EQ(recorded(), "1.28.0.1373");

    std::vector<std::string> asked;
    for (const TestRequest& request : service.network.Requests(".obb"))
      asked.push_back(request.headers.Find("Range") ? *request.headers.Find("Range") : "");
    // The network keeps the requests of all cases, so those made before this launch are skipped.
    EXPECT_EQ(std::vector(asked.begin() + static_cast<int>(before), asked.end()), ranges);
  }
  // The two come from the corrupt cases. Both end up with 1000 bytes, the right length, so only
  // the checksum can tell that the content is wrong.
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("checksum"), HasSubstr("checksum")));
}

TEST_F(ExpansionGate, AnInstalledFileIsNotAskedAboutAgain) {
  Launch();
  ASSERT_TRUE(passes());
  // A file left by an earlier version. The next start has to remove it, though it no longer asks
  // the store about the current one.
  const fs::path old = file.parent_path() / "main.1200.vorn.obb";
  files::Write(old, "old", files::Durable::No);
  LaunchToLanding();
  EXPECT_THAT(service.network.Requests(".obb"), SizeIs(1));
  EXPECT_FALSE(fs::exists(old));
}

TEST_F(ExpansionGate, LetsNobodyPassWithADamagedFile) {
  // The store hands out 1000 wrong bytes but announces the checksum of the right file, so no
  // download can pass.
  standin::PublishExpansion(service.network, std::string(1000, 'x'), whole);
  Launch();
  RunUntil([] { return false; }, 0.5);
  Picture("expansion");
  // The numbers are totals: six requests until the error shows, and six more after the first
  // Retry. The right file is published just before the second Retry, so the third attempt
  // succeeds.
  for (const std::size_t downloads : {6, 12}) {
    ASSERT_TRUE(showsError());
    Settle();
    Picture("expansion error");
    EXPECT_THAT(gate("Error/Content/Message").Find<Label>()->Text(), HasSubstr("damaged"));
    EXPECT_THAT(service.network.Requests(".obb"), SizeIs(downloads));
    EXPECT_EQ(recorded(), std::nullopt);
    // A damaged file is neither kept nor recorded, or the next start would take it for installed.
    EXPECT_FALSE(fs::exists(file));
    if (downloads == 12) standin::PublishExpansion(service.network, whole);
    press("Error/Buttons/Retry");
  }
  EXPECT_TRUE(passes());
  EXPECT_EQ(files::Read(file), whole);
  TakeComplaints();
}

TEST_F(ExpansionGate, NobodyHasToWaitForASlowStore) {
  // The 1000 bytes come one at a time with pauses, so the download is still under way when Play is
  // pressed.
  service.network.On("GET", standin::ExpansionPath,
                     [this](const TestRequest&) { return TestAnswer{.body = whole, .pause = 1, .pieceSize = 1}; });
  Launch();
  ASSERT_TRUE(RunUntil([this] { return fs::exists(file); }, 10));
  Picture("expansion slow");
  EXPECT_FALSE(gate("Error").ActiveInHierarchy());
  press("Download/Play");
  EXPECT_TRUE(passes());
  // Playing on without the whole file records no version, so a later start will look at the file
  // again.
  EXPECT_EQ(recorded(), std::nullopt);
}

TEST_F(ExpansionGate, TellsOfAStoreThatIsGoneIsLeftOutAndTriesAgainByKey) {
  service.network.GoAway();
  Launch();
  ASSERT_TRUE(showsError());
  EXPECT_THAT(gate("Error/Content/Message").Find<Label>()->Text(), HasSubstr("connection"));
  EXPECT_THAT(TakeComplaints(), SizeIs(1));
  // Play goes on without the file, while Retry would ask the store again.
  press("Error/Buttons/Play");
  EXPECT_TRUE(passes());

  Launch();
  ASSERT_TRUE(showsError());
  TakeComplaints();
  service.network.ComeBack();
  Settle();
  Stroke(Key::Right);
  // Only put into the script here; passes() runs it and sees the scene change that follows.
  Platform::Main().Script().Stroke(Key::Return);
  EXPECT_TRUE(passes());
}

}  // namespace
}  // namespace client::menus
