/*
 * Checks how the command line takes keys in. ReadCommandLine passes the token and the link on in
 * the options and wipes the key from the caller's own argument strings, whatever the spelling.
 * Arguments that lack a value or aren't known end in std::invalid_argument, whose text mustn't
 * repeat a key.
 */
#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "app/command_line.h"

namespace app {
namespace {

TEST(CommandLine, KeepsNoKeysWhereOthersCanReadThem) {
  const std::vector<std::string> spellings[] = {
      {"--token=sesame"}, {"--token", "sesame"}, {"-t", "sesame"}, {"-t=sesame"}, {"-tsesame"}};
  for (const std::vector<std::string>& spelling : spellings) {
    std::vector<std::string> line{"vorn", "--link=vorn://play?key=sesame", "--frames=3"};
    line.insert(line.end(), spelling.begin(), spelling.end());
    std::vector<char*> arguments;
    // The pointers lead into the strings of `line`, so what is overwritten through them shows in
    // `line` below.
    for (std::string& each : line) arguments.push_back(each.data());
    const platform::Options options = ReadCommandLine(static_cast<int>(arguments.size()), arguments.data());
    EXPECT_EQ(options.link, "vorn://play?key=sesame");
    EXPECT_EQ(options.token, "sesame");
    for (const std::string& argument : line) EXPECT_EQ(argument.find("sesame"), argument.npos) << argument;
    EXPECT_EQ(line[2], "--frames=3");
  }
}

TEST(CommandLine, TakesNoOtherOptionForAKey) {
  const auto read = [](const char* option) {
    // `--headless` comes next, so an option that took its neighbour for a value wouldn't throw.
    const char* line[] = {"vorn", option, "--headless"};
    return platform::Options::FromCommandLine(3, line);
  };
  for (const char* option : {"--token", "--link", "-t"}) EXPECT_THROW(read(option), std::invalid_argument) << option;
  EXPECT_TRUE(read("--token=").headless) << "an empty value is none";
}

TEST(CommandLine, RepeatsNoKeyThatItDoesNotUnderstand) {
  // "sesame" stands alone, as if "open sesame" had been typed without quotes.
  std::string program = "vorn", option = "--token=open", rest = "sesame";
  std::vector<char*> arguments{program.data(), option.data(), rest.data()};
  try {
    ReadCommandLine(3, arguments.data());
    FAIL() << "It took an unknown argument";
  } catch (const std::invalid_argument& error) {
    EXPECT_EQ(std::string_view(error.what()).find("sesame"), std::string_view::npos) << error.what();
  }
}

}  // namespace
}  // namespace app
