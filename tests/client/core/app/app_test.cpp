/*
 * Tests what the application does around its edges: quitting, changing the screen size, running
 * out of memory, keeping a log, reporting errors and showing diagnostics. Each test adds the
 * services it needs, moves time on with RunFrames or Pass, and then checks what listeners heard or
 * what a file holds. Bystander, Spoiler and deny play the slow, the failing and the refusing
 * participant. TakeComplaints hands over what was logged as a problem since the last call, so
 * tests also use it to drop complaints they expect.
 */
#include <thread>

#include "client/core/app/diagnostics_display.h"
#include "client/core/app/exit_application_control.h"
#include "client/core/app/game_managers.h"
#include "client/core/app/memory.h"
#include "client/core/logging/device_log.h"
#include "client/core/logging/error_reporter.h"
#include "client/core/screen/set_resolution.h"
#include "client/core/services_test.h"
#include "foundation/commands/execute_enumerator.h"
#include "platform/scene/template.h"
#include "platform/ui/label.h"

namespace client::core {
namespace {

using AppTest = ServicesTest;

// Takes three frames to prepare for quitting or a new screen size, and records what it hears.
struct Bystander : Component,
                   IGameManager,
                   IBlockingApplicationQuitHandler,
                   IApplicationQuitHandler,
                   IScreenResizeHandler {
  // Serves both quitting and resizing. The size is read after the three frames, so the entry shows
  // whether the old resolution was still in force when the preparation ended.
  Steps<Wait> getReady() {
    for (int frame = 0; frame < 3; ++frame) co_yield NextFrame{};
    heard.push_back("ready at " + ScreenResolution::Current().ToString());
  }
  CommandPtr HandleBlockingApplicationQuit() override { return AsCommand(getReady()); }
  void HandleApplicationQuit() override { heard.push_back("quit"); }
  Steps<Wait> PreScreenResize() override { return getReady(); }
  void PostScreenResize() override { heard.push_back("resized to " + ScreenResolution::Current().ToString()); }

  std::vector<std::string> heard;
};

// Throws from both handlers, to show that one failing participant keeps neither the others from
// being told nor the application from quitting.
struct Spoiler : Component, IBlockingApplicationQuitHandler, IApplicationQuitHandler {
  CommandPtr HandleBlockingApplicationQuit() override { throw std::runtime_error("blocking"); }
  void HandleApplicationQuit() override { throw std::runtime_error("plain"); }
};

// Takes the pointer by value, so the coroutine itself keeps the request alive until it runs.
Steps<Wait> deny(std::shared_ptr<ExitApplicationRequest> request) {
  request->Deny();
  co_return;
}

TEST_F(AppTest, QuittingAsksWaitsTellsAndEndsWhoeverFails) {
  services->Add<ExitApplicationControl>();
  services->Add<Spoiler>();
  Bystander& bystander = services->Add<Bystander>();
  services->Add<GameManagers>();
  Subscription veto = services->Add<SubscribableEndorser<ExitApplicationRequest>>().Subscribe(deny);
  std::vector<bool> refusals;
  const Subscription watching = app->OnQuitting.Listen([&](auto& request) { refusals.push_back(request.refused); });

  app->Quit();
  // Far more than the three frames that Bystander needs, so an empty list means that it was never
  // asked.
  RunFrames(9);
  EXPECT_THAT(bystander.heard, IsEmpty());
  EXPECT_EQ(GameManagers::GetMgr<Bystander>(), &bystander);

  veto.reset();
  app->Quit();
  RunFrame();
  // Comes while Bystander is still getting ready. It must not start a second round, so "ready" is
  // heard once.
  app->Quit();
  RunFrames(9);
  EXPECT_THAT(bystander.heard, ElementsAre("ready at 1920x1080", "quit"));
  // Three calls of Quit give four entries. Each call is refused at first, even without a veto,
  // because the handlers have to finish; the quit that then follows by itself goes through.
  EXPECT_THAT(refusals, ElementsAre(true, true, true, false));
  EXPECT_EQ(GameManagers::GetMgr<Bystander>(), nullptr);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("blocking"), HasSubstr("plain")));
}

TEST_F(AppTest, AForcedQuitAsksNobody) {
  services->Add<ExitApplicationControl>();
  Bystander& bystander = services->Add<Bystander>();
  // Would refuse a normal quit, as in the test above. A forced one ignores it but still waits for
  // the blocking handlers, and the second call adds nothing.
  const Subscription veto = services->Add<SubscribableEndorser<ExitApplicationRequest>>().Subscribe(deny);
  ExitApplicationControl::GlobalForceQuit();
  ExitApplicationControl::GlobalForceQuit();
  RunFrames(9);
  EXPECT_THAT(bystander.heard, ElementsAre("ready at 1920x1080", "quit"));
}

TEST_F(AppTest, TheManagersMakeTheirObjectFindable) {
  EXPECT_THROW(GameManagers::Get(), std::runtime_error);
  SceneObject& object = Create("Managers");
  Bystander& first = object.Add<Bystander>();
  // A second manager of the same type only causes a complaint; the first one stays the one that is
  // found.
  object.Add<Bystander>();
  object.Add<GameManagers>();
  EXPECT_EQ(Finder::TryFind<Bystander>(), &first);
  EXPECT_THROW(GameManagers::GetMgr<Spoiler>(), std::runtime_error);
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Duplicate GameManager")));
}

TEST_F(AppTest, TheScreenChangesOnceAllAreReady) {
  Bystander& bystander = services->Add<Bystander>();
  // These settings are already in force, so there is nothing to do and nobody is asked to prepare.
  EXPECT_FALSE(ScreenResolutionUtil::Apply(ScreenSettings::Current()));
  // True means that the change was accepted, not that it is done: Bystander still sees 1920x1080
  // three frames later.
  EXPECT_TRUE(ScreenResolutionUtil::Apply({{1280, 720}, true}));
  RunFrames(9);
  EXPECT_THAT(bystander.heard, ElementsAre("ready at 1920x1080", "resized to 1280x720"));

  EXPECT_TRUE(ScreenResolutionUtil::DefaultFilterWithNative({1024, 768}));
  // Has the same 4:3 shape as 1024 by 768 above, so the shape alone doesn't decide.
  EXPECT_FALSE(ScreenResolutionUtil::DefaultFilterWithNative({1000, 750}));
  EXPECT_FALSE(ScreenResolutionUtil::DefaultFilterWithNative({3440, 1440}));
  EXPECT_TRUE(ScreenResolutionUtil::MaxSixteenByNineFilter({1920, 1080}));
  // As high as the accepted size above, but 2:1 and therefore wider than 16:9.
  EXPECT_FALSE(ScreenResolutionUtil::MaxSixteenByNineFilter({2160, 1080}));
  // 1366 by 768 is only nearly 16:9, so the comparison needs some tolerance. 3840 by 2160 is
  // exactly 16:9, but "4K" goes first. A height of zero must give an empty name too.
  const std::pair<ScreenResolution, std::string> names[] = {{{1024, 768}, "4:3"},  {{2560, 1600}, "16:10"},
                                                            {{1366, 768}, "16:9"}, {{3840, 2160}, "4K"},
                                                            {{2400, 1080}, ""},    {{800, 0}, ""}};
  for (const auto& [size, name] : names) EXPECT_EQ(ScreenResolutionUtil::NameOf(size), name) << size.ToString();
}

TEST_F(AppTest, TwoCallsForMemoryAreOneCleanup) {
  MemoryWatchdog& watchdog = services->Add<MemoryWatchdog>();
  int cleanups = 0;
  // Fails in the middle of the cleanup, which must still reach OnPostMemoryWarning and drop unused
  // content.
  const Subscription failing = watchdog.OnMemoryWarningResolution.Listen([] { throw std::runtime_error("no"); });
  const Subscription counting = watchdog.OnPostMemoryWarning.Listen([&](auto) { ++cleanups; });
  // A weak pointer keeps nothing alive, so the template can go as soon as the content lets go of
  // it.
  const std::weak_ptr<const Template> unused = Content::Main().Load<Template>("missing");
  // Drops what loading a missing template may have logged, so that the count at the end is about
  // the failing listener alone.
  TakeComplaints();
  RunFrame();

  app->OnLowMemory.Raise();
  app->OnLowMemory.Raise();
  RunFrames(3);
  EXPECT_EQ(cleanups, 1);
  EXPECT_TRUE(unused.expired());
  EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(AppTest, TheLogIsKeptForTwoRuns) {
  const std::string marker = "Log: ----- Start of New Session -----";
  services->Add<DeviceOutputLogProvider>();
  LogInfo("a");
  LogInfo("b");
  LogWarning("m");
  TakeComplaints();
  // The start marker is written at once, while ordinary messages wait until some time has passed.
  EXPECT_EQ(files::Read(DataFile("output_log_fresh.txt")), marker);
  Pass(31);
  // Only the warning ends with a line break; plain messages follow each other directly.
  EXPECT_EQ(files::Read(DataFile("output_log_fresh.txt")), marker + "Log: aLog: bWarning: m\n");
  // No time passes after this, so it reaches the file only if the restart writes what is still
  // waiting.
  LogInfo("last");

  Restart();
  auto& log = services->Add<DeviceOutputLogProvider>();
  LogInfo("c");
  EXPECT_EQ(log.TryRetrieveLogs(), marker + "Log: aLog: bWarning: m\nLog: last" + marker + "Log: c");
  log.ClearLogs();
  // Clearing removes the earlier run and the marker but leaves "c", which was logged since. After
  // OutputLog the same clearing takes "c" as well, or the last check would find it twice.
  EXPECT_EQ(log.TryRetrieveLogs(), "Log: c");
  log.OutputLog();
  log.ClearLogs();
  LogInfo("c");
  EXPECT_EQ(log.TryRetrieveLogs(), "Log: c") << "it repeats nothing that is still there";
}

TEST_F(AppTest, AnExceptionIsInTheFileAtOnceAndItsRepetitionsAreCounted) {
  auto& log = services->Add<DeviceOutputLogProvider>();
  LogInfo("before");
  for (int frame = 0; frame < 5000; ++frame) LogException(std::make_exception_ptr(std::runtime_error("broken")));
  const std::string written = files::Read(DataFile("output_log_fresh.txt"));
  // No time has passed, so the exception itself caused the writing, and it took the waiting
  // "before" along.
  EXPECT_THAT(written, HasSubstr("Log: beforeException: std::runtime_error: broken\n"));
  LogInfo("after");
  // The first of the 5000 is written out and the other 4999 are only counted.
  EXPECT_THAT(log.TryRetrieveLogs(), testing::EndsWith("\n(repeated 4999 times)\nLog: after"));
  // Written out in full, 5000 lines of 38 characters would take 190,000.
  EXPECT_LT(log.TryRetrieveLogs().size(), 50'000u);
  TakeComplaints();
}

TEST_F(AppTest, TheLogLosesNothingOfEightThreadsAndSurvivesAFailingDisk) {
  auto& log = services->Add<DeviceOutputLogProvider>();
  log.ClearLogs();
  // A directory with the name of the log file makes writing fail. Two rounds of failure must give
  // a single complaint.
  std::filesystem::create_directory(DataFile("output_log_fresh.txt"));
  for (int round = 0; round < 2; ++round) {
    LogInfo("lost");
    Pass(31);
  }
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("The log can't be written")));
  // Also removes the directory, so that the log can be written again.
  log.ClearLogs();

  // The array belongs to the loop, so its threads are joined when the loop ends, before time moves
  // on.
  for (std::jthread threads[8]; std::jthread & thread : threads)
    thread = std::jthread([&] {
      // The number and the thread's address make each message unique, so none is counted as a
      // repetition. Each has one #, which makes 800.
      for (int i = 0; i < 100; ++i) LogInfo("#{} of {}", i, fmt::ptr(&thread));
    });
  Pass(31);
  EXPECT_EQ(std::ranges::count(files::Read(DataFile("output_log_fresh.txt")), '#'), 800);
}

TEST_F(AppTest, AnErrorIsReportedAgainOnlyAfterItHasStayedAway) {
  auto& reporter = services->Add<ClientErrorReporter>();
  std::vector<ClientErrorReporter::Report> reports;
  int failures = 0;
  // Registered first and failing each time with a new text. The second handler must still be
  // called, and these failures must not become reports themselves, or the counts would be higher.
  const Subscription failing =
      reporter.RegisterErrorHandler([&](auto&) { throw std::runtime_error(std::to_string(++failures)); });
  const Subscription keeping = reporter.RegisterErrorHandler([&](auto& report) { reports.push_back(report); });

  std::vector<std::size_t> counts;
  // The error is reported at first, is kept quiet after two pauses of 3 seconds and is reported
  // again after 15.
  for (const double pause : {0.1, 3.0, 3.0, 15.0}) {
    Pass(pause);
    LogError("again");
    LogWarning("no error");
    RunFrames(3);
    counts.push_back(reports.size());
  }
  EXPECT_THAT(counts, ElementsAre(1, 1, 1, 2));
  EXPECT_EQ(reports[0].errorMessage, "again");
  EXPECT_EQ(reports[0].additionalInfo, "Active Scene: \n\nRunning Commands: \n\nPending Commands: \n");
  TakeComplaints();
}

TEST_F(AppTest, TheDiagnosticsShowOnAltM) {
  // The folders stay mounted only as long as these subscriptions live, so they are kept to the end
  // of the test.
  const Subscription own = Content::Main().Mount("diagnostics", Content::FindFolder() / "diagnostics");
  const Subscription ui = Content::Main().Mount("ui", Content::FindFolder() / "ui");
  const Subscription fonts = Content::Main().Mount("fonts", Content::FindFolder() / "fonts");
  auto& display =
      *Content::Main().Load<Template>("diagnostics/DiagnosticsDisplay")->Instantiate().Find<TextDiagnosticDisplay>();
  app->Script().Stroke(Key::M);
  app->RunScript();
  EXPECT_FALSE(display.panel->ActiveSelf());

  app->Script().Do([](InputState& input) { input.keys.Press(Key::LeftAlt); }).Stroke(Key::M);
  app->RunScript();
  // Thirty frames of 0.1 seconds give the 10 frames per second that are expected below.
  for (int frame = 0; frame < 30; ++frame) Pass(0.1);
  EXPECT_TRUE(display.panel->ActiveSelf());
  EXPECT_THAT(display.fpsText->Text(), testing::StartsWith("FPS: 10\n"));
  EXPECT_EQ(display.pingText->Text(), "");
  struct Network : Component, INetworkLatency {
    int LatencyAverage() const override { return 42; }
  };
  // Added after the display, which must therefore look for it again instead of only once at the
  // start.
  services->Add<Network>();
  Pass(1);
  EXPECT_EQ(display.pingText->Text(), "Ping: 42");
}

}  // namespace
}  // namespace client::core
