/*
 * Runs a headless Platform over a temporary content folder that the test fills, and gathers every
 * log entry other than a plain one in complaints. Files go in through Write(), then Start() builds
 * the platform from the folder. Create() and RunFrame() reach through app, so they need Start()
 * first.
 */
#pragma once

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <memory>
#include <string>
#include <vector>

#include "platform/app.h"
#include "runtime/log.h"
#include "runtime/scene.h"
#include "support/temporary_folder.h"

namespace platform {

// A platform without a screen, over a content folder that the test fills: Write("ui/frame.svg", ...), then Start().
class PlatformTest : public testing::Test {
 protected:
  PlatformTest() {
    Write("note.txt", "There is always something.");
    runtime::SetLogToStderr(false);
    log = runtime::ListenToLog([this](const runtime::LogEntry& entry) {
      if (entry.Kind != runtime::LogKind::Log) complaints.push_back(entry.Text);
    });
  }
  ~PlatformTest() override {
    // The platform goes while the listener and the folder still exist, so what it logs on closing
    // still lands in complaints and stays off stderr.
    app.reset();
    runtime::SetLogToStderr(true);
  }

  void Write(const std::string& file, const std::string& text) {
    std::filesystem::create_directories((folder / file).parent_path());
    std::ofstream(folder / file) << text;
  }

  Platform& Start(ivec2 size = {200, 100}) {
    Options options;
    options.headless = true;
    options.size = size;
    options.content = folder;
    app = std::make_unique<Platform>(std::move(options));
    return *app;
  }

  SceneObject& Create(std::string name) { return app->MainLoop().AllScenes().Active().Create(std::move(name)); }
  void RunFrame() { app->MainLoop().RunFrame(); }

  const TemporaryFolder temporary;
  const std::filesystem::path folder = temporary.Path();
  std::vector<std::string> complaints;  // all but plain log entries
  Subscription log;
  std::unique_ptr<Platform> app;
};

}  // namespace platform
