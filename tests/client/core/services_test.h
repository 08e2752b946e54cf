#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "client/core/core.h"
#include "foundation/commands/command_executor.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "platform/device/device.h"
#include "platform/platform_test.h"
#include "platform/storage/files.h"

namespace client::core {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

// A desktop with its own folders, and an object for services. Any warning or error fails the test, unless
// TakeComplaints() takes it.
class ServicesTest : public PlatformTest {
 protected:
  ServicesTest() {
    RegisterCore();
    Restart();
  }
  ~ServicesTest() override {
    end();
    EXPECT_THAT(complaints, IsEmpty());
  }

  // Starts the program again. Only what was written to files is left.
  void Restart(ivec2 size = {1920, 1080}) {
    end();
    Start(size);
    device.emplace(
        DeviceSettings{.platform = PlatformKind::Linux, .home = folder, .network = Reachability::LocalNetwork});
    services = &Create("Services");
    services->SetTag(Finder::Tag);
    services->Add<CommandExecutor>();
  }

  std::filesystem::path DataFile(const std::string& name) const { return device->persistentFolder / name; }
  void RunFrames(int frames) {
    while (frames-- > 0) RunFrame();
  }
  void Pass(double seconds) {
    Clock::Main().Advance(seconds);
    RunFrame();
  }
  std::vector<std::string> TakeComplaints() { return std::exchange(complaints, {}); }

  std::optional<Device> device;
  SceneObject* services = nullptr;

 private:
  void end() {
    if (app) app->MainLoop().End();
    L::SetLocalizer(nullptr);
    device.reset();
    app.reset();
  }
};

}  // namespace client::core
