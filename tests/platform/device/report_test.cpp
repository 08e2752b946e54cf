/*
 * Checks the text of the device report and how a shader level is read from a driver's version
 * text.
 */
#include "platform/device/report.h"

#include "platform/device/device.h"
#include "platform/platform_test.h"
#include "platform/window/screen.h"

namespace platform {
namespace {

using DeviceReportTest = PlatformTest;

TEST_F(DeviceReportTest, TellsTheFactsOfTheMachine) {
  Start();
  Device device({.home = folder});
  // Fixed facts replace those of the machine, so the text is the same wherever the test runs. The
  // report takes no argument and must find this device by itself.
  device.facts = {.type = DeviceType::Desktop,
                  .model = "Box",
                  .operatingSystem = "Plain 1",
                  .processor = "Mill",
                  .processorCount = 4,
                  .processorMHz = 1800,
                  .memoryMB = 2048};
  EXPECT_EQ(ReadDeviceInformation().GetInfo(),
            "GENERAL:\n\tDevice Type: Desktop\n\tDevice Model: Box\n\tOperating System: Plain 1\n"
            "\tGraphics Device Name: software\n\tGraphics Device Version: \n\tGraphics Memory Size: 0\n"
            "\tGraphics Shader Level: 0\nCPU:\n\tProcessor Type: Mill\n\tProcessor Frequency: 1800 MHz\n"
            "\tLogical Processors: 4\nMEM:\n\tMemory Size: 2048 MB\n");
}

TEST(GraphicsFactsTest, TheShaderLevelIsReadFromTheDriversWords) {
  // The first number counts, as its whole part and one decimal: "4.60" gives 46, and the later 7.1
  // is ignored. Without digits on both sides of the point the level is 0.
  const std::pair<const char*, int> cases[] = {
      {"4.60 (build 7.1)", 46}, {"OpenGL ES GLSL ES 3.20", 32}, {"", 0}, {"4.", 0}, {".5", 0}, {"n.a.", 0}};
  for (const auto& [words, level] : cases) EXPECT_EQ(ShaderLevelOf(words), level) << words;
}

}  // namespace
}  // namespace platform
