#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>
#include <string>

#include "client/match/selection/selection_command.h"
#include "platform/content/content.h"

namespace client::match {
namespace {

// Questions that need no command of their own, because a choice on the board is enough.
const std::set<std::string> onTheBoard = {"AllianceDaylight", "AllianceEvening", "EbblingDaylight",
                                          "EstablishTradePostClearingChoice"};

// Reads the kinds from the source code of the rules, because no single match asks them all. A kind is assigned to a
// picker, or it is the one word in capitals and small letters among the arguments of a function that makes a picker.
std::set<std::string> kindsOfTheRules() {
  const std::regex spelled(
      R"re((?:[.>]kind = |Kind = |\b(?:ChooseExactly|chooseOne|chooseFunds|askInAid)\([^;"]*)"([A-Z]\w+)")re");
  std::set<std::string> kinds;
  for (const auto& file : std::filesystem::recursive_directory_iterator(Content::FindFolder() / "../src/game")) {
    if (!file.is_regular_file()) continue;
    std::stringstream source;
    source << std::ifstream(file.path()).rdbuf();
    for (std::string statement; std::getline(source, statement, ';');) {
      std::smatch found;
      if (statement.find('"') != statement.npos && std::regex_search(statement, found, spelled)) kinds.insert(found[1]);
    }
  }
  return kinds;
}

TEST(SelectionKinds, EachCommandIsForAKindThatTheRulesSend) {
  RegisterMatch();
  const std::set<std::string> sent = kindsOfTheRules();
  for (const std::string& kind : onTheBoard) EXPECT_TRUE(sent.contains(kind)) << kind;
  for (const std::string& kind : SelectionCommands::Kinds())
    EXPECT_TRUE(sent.contains(kind) || kind.starts_with("Test")) << kind;
}

TEST(SelectionKinds, EachKindThatTheRulesSendHasItsCommand) {
  RegisterMatch();
  const std::set<std::string> served = SelectionCommands::Kinds();
  for (const std::string& kind : kindsOfTheRules()) EXPECT_NE(served.contains(kind), onTheBoard.contains(kind)) << kind;
}

}  // namespace
}  // namespace client::match
