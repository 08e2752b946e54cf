#pragma once

#include <gtest/gtest.h>

#include "runtime/log_watch.h"
#include "runtime/loop.h"
#include "runtime/scene.h"

namespace runtime {

// A test with a loop of its own. Its clock only moves with Frame(), or as far as loop.RunUntil() needs it to; an error
// in the log that wasn't expected fails the test.
class LoopTest : public testing::Test {
 protected:
  // Ends the loop before the members of the test are destroyed, because components may use them to their end.
  void TearDown() override { loop.End(); }

  // Moves the clock, then runs a frame.
  void Frame(double seconds = 0) {
    loop.Time().Advance(seconds);
    loop.RunFrame();
  }
  void Frames(int count, double seconds = 0) {
    for (int frame = 0; frame < count; ++frame) Frame(seconds);
  }

  // An active object in the active scene.
  SceneObject& NewObject(std::string name = "Object") { return scenes.Active().Create(std::move(name)); }

  LogWatch log;
  Loop loop{Clock::Kind::Simulated};
  Scenes& scenes = loop.AllScenes();
};

}  // namespace runtime
