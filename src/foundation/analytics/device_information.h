#pragma once

#include <string>

namespace foundation {

// The device that the program runs on, as the platform describes it.
struct DeviceInformation {
  std::string deviceType;
  std::string deviceModel;
  std::string operatingSystem;
  std::string graphicsDeviceName;
  std::string graphicsDeviceVersion;
  int graphicsMemorySize = 0;  // in MB
  int graphicsShaderLevel = 0;
  std::string processorType;
  int processorFrequency = 0;  // in MHz
  int processorCount = 0;
  int systemMemorySize = 0;  // in MB

  // A report of several lines for the log.
  std::string GetInfo() const;
};

}  // namespace foundation
