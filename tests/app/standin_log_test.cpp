/*
 * Sets the logger up from an XML file in a temporary folder, then from a path with no file, and
 * checks what reaches the log file in both cases.
 */
#include <gmock/gmock.h>

#include <stdexcept>

#include "foundation/util/text.h"
#include "platform/storage/files.h"
#include "support/logging/logger.h"
#include "support/temporary_folder.h"

namespace standin {
namespace {

TEST(Logging, GoesWhereAnXmlFileSaysAndOnWithoutOne) {
  const TemporaryFolder folder;
  const std::string config = folder / "log.xml";
  const std::string setup = R"(<?xml version="1.0" encoding="UTF-8"?>
<log4j:configuration xmlns:log4j="http://jakarta.apache.org/log4j/">
  <appender name="File" class="FileAppender">
    <param name="File" value="FOLDER/${environment}-${PortNumber}.log"/>
    <layout class="PatternLayout"><param name="ConversionPattern" value="%p %c ${pid} %m%n"/></layout>
  </appender>
  <root><level value="INFO"/><appender-ref ref="File"/></root>
</log4j:configuration>)";
  platform::files::Write(config, foundation::Replace(setup, "FOLDER", folder.Path().string()));
  // Port 7350 and environment "test" make the file name test-7350.log, and 12 is what ${pid}
  // prints.
  InitializeLogger(config, 7350, "test", 12);
  foundation::Debug::LogDebug("too much");
  foundation::Debug::LogWarning("a warning");
  foundation::Debug::LogException(std::make_exception_ptr(std::runtime_error("a fault")));

  testing::internal::CaptureStdout();
  // The failed setup reports to stdout and leaves the earlier one in force, so the next entry
  // still lands in the same file.
  InitializeLogger(folder / "missing.xml", 7350, "test", 12);
  EXPECT_THAT(testing::internal::GetCapturedStdout(), testing::StartsWith("Caught error: "));
  foundation::Debug::Log("still here");
  // The debug entry is missing because the root level is INFO.
  EXPECT_THAT(platform::files::Read(folder / "test-7350.log"),
              testing::MatchesRegex("WARN Varne 12 a warning\nFATAL Varne 12 .*a fault\nINFO Varne 12 still here\n"));
  foundation::Debug::InitializeLoggerWithOverride(nullptr);
}

}  // namespace
}  // namespace standin
