/*
 * Formats device data as text in three sections, with one tab-indented line for each field. It
 * queries nothing itself, so the fields must be filled beforehand.
 */
#include "foundation/analytics/device_information.h"

#include <fmt/format.h>

namespace foundation {

std::string DeviceInformation::GetInfo() const {
  // Unset fields still get their line, with 0 or nothing after the label.
  std::string report = "GENERAL:\n";
  report += fmt::format("\tDevice Type: {}\n", deviceType);
  report += fmt::format("\tDevice Model: {}\n", deviceModel);
  report += fmt::format("\tOperating System: {}\n", operatingSystem);
  report += fmt::format("\tGraphics Device Name: {}\n", graphicsDeviceName);
  report += fmt::format("\tGraphics Device Version: {}\n", graphicsDeviceVersion);
  report += fmt::format("\tGraphics Memory Size: {}\n", graphicsMemorySize);
  report += fmt::format("\tGraphics Shader Level: {}\n", graphicsShaderLevel);
  report += "CPU:\n";
  report += fmt::format("\tProcessor Type: {}\n", processorType);
  // A frequency of 3200 is printed as "Processor Frequency: 3200 MHz".
  report += fmt::format("\tProcessor Frequency: {} MHz\n", processorFrequency);
  report += fmt::format("\tLogical Processors: {}\n", processorCount);
  report += "MEM:\n";
  report += fmt::format("\tMemory Size: {} MB\n", systemMemorySize);
  return report;
}

}  // namespace foundation
