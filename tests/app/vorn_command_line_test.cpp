#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "app/command_line.h"

namespace app {
namespace {

TEST(CommandLine, KeepsNoKeysWhereOthersCanReadThem) {
  std::vector<std::string> line{"vorn",  "--link=vorn://play?key=sesame", "--frames=3", "--token=sesame", "-t",
                                "sesame"};
  std::vector<char*> arguments;
  for (std::string& each : line) arguments.push_back(each.data());
  const platform::Options options = ReadCommandLine(static_cast<int>(arguments.size()), arguments.data());
  EXPECT_EQ(options.link, "vorn://play?key=sesame");
  EXPECT_EQ(options.token, "sesame");
  for (const std::string& argument : line) EXPECT_EQ(argument.find("sesame"), argument.npos) << argument;
  EXPECT_EQ(line[2], "--frames=3");
}

}  // namespace
}  // namespace app
