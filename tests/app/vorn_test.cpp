/*
 * Runs the terminal client within the test, from its arguments to its exit code, and checks what
 * it prints. Vorn() gives terminal::Run string streams. Its input is a Partner, which parses the
 * last printed line as a question whenever more input is wanted and gets the answer from a
 * callback, so a question must be printed before its answer is read. Each test has a log watch and
 * a folder of its own, where matches are saved, resumed or damaged. Many tests compare whole
 * outputs, which works because a seed fixes the match and atRandom repeats its answers.
 */
#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <set>
#include <sstream>

#include "ai/register.h"
#include "app/terminal_system.h"
#include "client/terminal/command_line.h"
#include "client/terminal/local_match.h"
#include "client/terminal/plain_text.h"
#include "client/terminal/save_file.h"
#include "client/terminal/terminal.h"
#include "engine/actions/action.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "foundation/messages/selection_answers.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/util/shuffle.h"
#include "foundation/util/text.h"
#include "game/setup/game_options.h"
#include "game/setup/match_init_data.h"
#include "platform/storage/files.h"
#include "runtime/log_watch.h"
#include "runtime/loop.h"
#include "support/temporary_folder.h"

namespace client::terminal {
namespace {

namespace files = platform::files;
using testing::ContainsRegex;
using testing::HasSubstr;
using testing::StartsWith;

// Drops the piece behind the last newline, which is empty if the text ends in one: "a\nb\n" gives
// "a" and "b". Text without a final newline loses its last line.
std::vector<std::string> linesOf(std::string_view text) {
  std::vector<std::string> lines;
  for (std::string_view line : Split(text, '\n')) lines.emplace_back(line);
  lines.pop_back();
  return lines;
}

// Returns the first line with a key, a tag or a placeholder, with a gap where a word is missing, or with two articles.
// Empty if there is none.
std::string FirstLineThatIsNoEnglish(std::string_view story) {
  // The branches in turn: a bracket, brace, `$` or `_`; a dot between two letters, as in a key;
  // two spaces after another character; a space before a full stop or comma; an article before
  // another article or a number. The second space needs a character before the first, so the
  // indentation of the points at the end of a story passes.
  static const testing::Matcher<const std::string&> isNoEnglish =
      ContainsRegex("[][<>{}$_]|[A-Za-z]\\.[A-Za-z]|[^ ]  | [.,]| (a|its|the) (a|the|[0-9]+) ");
  // Kept across calls, since matches repeat many sentences and the pattern is slow to try. Only
  // good lines go in, so a bad one is reported each time.
  static std::set<std::string> known;
  for (const std::string& line : linesOf(story)) {
    if (known.contains(line)) continue;
    if (isNoEnglish.Matches(line)) return line;
    known.insert(line);
  }
  return "";
}

// A question as another program sees it.
struct Question {
  AccountID to;
  std::shared_ptr<SelectionMessage> message;

  // An answer is one JSON object on a line of its own. It names the account that was asked; the
  // newline ends it.
  std::string Line(Value answer) const {
    return JSON::ToJSON(Value::Map{{"from", to}, {"message", std::move(answer)}}) + "\n";
  }

  // Returns a random answer that the question allows.
  std::string AnyAnswer(SeededRandom& random) const {
    // Both ends are included: from 0 to 2 draws from Next(3), which gives 0, 1 or 2. The
    // question's counter goes back with the choice, because an answer with another counter is
    // ignored.
    const auto choose = [&](int from, std::ptrdiff_t to) {
      const int choice = from + random.Next(static_cast<int>(to) - from + 1);
      return Line(Make<GameCustomChoice>(message->gameID, choice, message->counter));
    };
    if (auto* number = dynamic_cast<IntChoiceRequired*>(message.get())) return choose(number->min, number->amount);
    if (auto* texts = dynamic_cast<CustomChoiceRequired*>(message.get()))
      return choose(0, std::ssize(texts->buttons) - 1);
    if (auto* cards = dynamic_cast<ArchetypeCustomChoiceRequired*>(message.get()))
      return choose(0, std::ssize(cards->buttons) - 1);

    // The cast to a reference throws std::bad_cast for any other kind of question, so a new kind
    // is noticed here instead of getting a wrong answer.
    const auto& offer = dynamic_cast<SelectionWithTargetsRequired&>(*message);
    // With `ignoreFirst`, the player may pass unless a step is forced. Where only the undo is left, a player who never
    // passed would repeat and undo the same action for ever.
    const auto isForced = [](const auto& step) { return dynamic_cast<EntityListTargetInformation&>(*step).forced; };
    // Call this only when `targetMap` isn't empty, because it reads the first entry. The order of
    // the condition below sees to that.
    const auto mayPass = [&] {
      return !offer.forced && (!offer.ignoreFirst || std::ranges::none_of(offer.targetMap.begin()->second, isForced));
    };
    // Without targets, passing is the only answer. Otherwise, where it is allowed, one answer in
    // four passes. A pass has an empty entity and no responses.
    if (offer.targetMap.empty() || (mayPass() && random.Next(4) == 0)) {
      return Line(Make<SelectionWithTargets>(offer, EntityID(), TargetResponses()));
    }
    const auto& [entity, steps] = offer.targetMap.begin()[random.Next(static_cast<int>(offer.targetMap.size()))];
    TargetResponses responses;
    for (const auto& step : steps) {
      const auto& list = dynamic_cast<EntityListTargetInformation&>(*step);
      std::vector<EntityID> targets = list.validTargets;
      // Shuffling and then cutting gives a random choice without repeats. The minimum keeps resize
      // from adding empty IDs: with two valid targets and three to select, both are taken.
      Shuffle(targets, 0, random.Next());
      targets.resize(std::min<std::size_t>(targets.size(), list.numberToSelect));
      // A step without `selected` gets no response, though it has used up a random number as well.
      if (list.selected) responses.push_back(Make<EntityListTargetResponse>(targets));
    }
    return Line(Make<SelectionWithTargets>(offer, entity, responses));
  }
};

// The input of Vorn, from a program that reads what Vorn prints, and answers the latest question. An empty answer ends
// the input.
class Partner : public std::streambuf {
 public:
  using Answering = std::function<std::string(const Question&)>;

  // Keeps a reference to the output, which must outlive this buffer.
  Partner(std::ostringstream& out, Answering answering) : out(out), answering(std::move(answering)) {}

 private:
  // The stream calls this when the last answer is read to its end, so an answer of several lines
  // is consumed whole before the next question is looked for. Something must have been printed by
  // then.
  int_type underflow() override {
    // Without a callback the input is empty from the start, which suits matches between computers.
    if (!answering) return traits_type::eof();
    std::string_view printed = out.view();
    // Takes off the final newline, so that rfind finds the one before the last line: "a\nb" gives
    // "b". If there is only one line, rfind returns npos, and adding 1 wraps it to 0, the start of
    // the text.
    printed.remove_suffix(1);
    const auto line = JSON::Parse<Value::Map>(printed.substr(printed.rfind('\n') + 1));
    const auto carried = line.at("message").AsObject<SequenceMessage>()->msg;
    answer =
        answering({AccountID(*line.at("to").As<std::string>()), std::dynamic_pointer_cast<SelectionMessage>(carried)});
    // The stream reads straight from this string, so it has to be a member that stays unchanged
    // until the next call.
    setg(answer.data(), answer.data(), answer.data() + answer.size());
    // to_int_type keeps a character beyond ASCII from being mistaken for the end of the input.
    return answer.empty() ? traits_type::eof() : traits_type::to_int_type(answer.front());
  }

  std::ostringstream& out;
  Answering answering;
  std::string answer;
};

// Answers this many questions, or all if it is -1.
Partner::Answering atRandom(int questions = -1) {
  // The generator starts from the same number in each new callback, so two runs that ask the same
  // questions get the same answers. The tests that compare two runs rely on it.
  return [random = SeededRandom(7), questions](const Question& question) mutable {
    // The count is compared before it is lowered: from 25, it answers 25 questions and ends the
    // input at the next. From -1 it only moves away from 0.
    return questions-- == 0 ? "" : question.AnyAnswer(random);
  };
}

// GoogleTest builds this anew for each test, so no test sees the files of another.
class VornTest : public testing::Test {
 protected:
  struct Printed {
    ExitCode code;
    std::string out;
    std::string error;
  };

  VornTest() { ai::RegisterAI(); }

  // Splits the command line at spaces and drops empty words, so an argument can't contain a space,
  // nor can the path of the temporary folder. Without `answering`, the first read finds the end of
  // the input.
  static Printed Vorn(std::string_view commandLine, Partner::Answering answering = {}) {
    std::vector<std::string> arguments;
    for (std::string_view word : Split(commandLine, ' ')) {
      if (!word.empty()) arguments.emplace_back(word);
    }
    std::ostringstream out;
    std::ostringstream error;
    Partner partner(out, std::move(answering));
    std::istream in(&partner);
    // By default a stream swallows an exception from its buffer and only sets badbit. With this
    // mask it passes the exception on to whoever reads, so a failed cast or parse in Partner
    // doesn't look like the end of the input.
    in.exceptions(std::ios::badbit);
    const ExitCode code = terminal::Run(arguments, {in, out, error}, app::TerminalSystem());
    return {code, std::move(out).str(), std::move(error).str()};
  }

  // A refusal prints nothing to the output and exactly one line to the error stream. A second
  // complaint fails the test too.
  static void ExpectRefusal(const Printed& printed, std::string_view reason) {
    EXPECT_EQ(printed.code, Refused);
    EXPECT_EQ(printed.out, "");
    EXPECT_THAT(linesOf(printed.error), testing::ElementsAre(HasSubstr(reason)));
  }

  // Begins with a space, to be appended to a command line.
  std::string SaveFlag() const { return " --save " + folder.Path().string(); }
  // The one file in the folder.
  std::filesystem::path SaveFile() const {
    // Counts everything in the folder, so a lock or an unfinished file left there fails the test.
    // If the folder is empty, at() throws and the test ends here.
    const std::vector<std::filesystem::path> all(std::filesystem::directory_iterator(folder.Path()), {});
    EXPECT_EQ(all.size(), 1u);
    return all.at(0);
  }

  // Begins a match of these presets, and leaves it at the first question. Returns its file.
  std::filesystem::path LeftInAWindow(const std::string& presets, const std::string& scenario) const {
    // Stands for a player who closes the window when first asked. The exception leaves PlayMatch,
    // and what was saved before stays in the folder.
    struct Leaver final : Audience {
      Value Answer(const AccountID&, const SelectionMessage&) override { throw Refusal("The window was closed."); }
    } leaver;
    const app::TerminalSystem system;
    const std::string all = system.ReadFile(system.ContentFolder() / "presets" / (presets + ".json"));
    for (const auto& preset : JSON::Parse<std::vector<std::shared_ptr<KavonMatchInitData>>>(all)) {
      if (preset->scenarioName != scenario) continue;
      preset->options[TCGameOptions::MatchType] = preset->gameType;
      preset->options[TCGameOptions::Scenario] = scenario;
      for (const auto& seat : preset->kavonPlayers) seat->accountID = AccountID::New();
      // Nothing names `loop` again: what counts is that it exists while PlayMatch runs.
      const Loop loop{Clock::Kind::Simulated};
      EXPECT_THROW(PlayMatch(preset, leaver, SaveInFolder(folder.Path(), system)), Refusal);
    }
    // If no preset has this scenario, no match has begun, and SaveFile reports the empty folder.
    return SaveFile();
  }

  LogWatch log;
  TemporaryFolder folder;
};

TEST_F(VornTest, TellsAWholeMatchInPlainEnglish) {
  for (const char* commandLine : {"--seed 1", "--seed 2 --map Winter", "--seed 3 --option RandomSuits=true"}) {
    const Printed story = Vorn(commandLine);
    EXPECT_EQ(story.code, Done);
    EXPECT_EQ(story.error, "");
    // Without `--seat` three factions play, so the story must end with the winner's sentence and
    // three indented lines of points.
    EXPECT_THAT(story.out, ContainsRegex("wins.* in turn [0-9]+\\.\n(  [A-Za-z ]+: [0-9]+ points?\n){3}$"));
    EXPECT_EQ(FirstLineThatIsNoEnglish(story.out), "");
  }
}

TEST_F(VornTest, IconsAreCountedAndNamed) {
  Vorn("--seed 1 --seat OstrelBryx --json --seat SkerraDynasties:human");  // loads the texts
  const auto icon = [](std::string_view name) { return fmt::format("<sprite name=\"{}\">", name); };
  // Equal icons are added up even if others stand between them: two of "ostrel" become "2
  // warriors" at the place of the first, and the comma left over disappears. A building gets an
  // article instead of a number.
  EXPECT_EQ(PlainText("<color=#a8472b>It</color> loses " + icon("ostrel") + ", " + icon("Wood") + ", " +
                      icon("ostrel") + icon("CatSawmill") + ", alas."),
            "It loses 2 warriors, 1 wood and a sawmill, alas.");
  // A lone "<" and a tag that is cut off stay as they are.
  EXPECT_EQ(PlainText("1 < 2 <sprite name=\""), "1 < 2 <sprite name=\"");
}

TEST_F(VornTest, ASeedFixesEveryByte) {
  const Printed first = Vorn("--json --seed 5");
  EXPECT_NE(Vorn("--json --seed 6").out, first.out);
  // Saving mustn't change the output. That includes the match's ID in the first line, so this must
  // come from the seed too. Comparing within EXPECT_TRUE keeps a failure from printing two whole
  // matches.
  EXPECT_TRUE(Vorn("--json --seed 5" + SaveFlag()).out == first.out);
}

TEST_F(VornTest, EachOfManyGamesIsTheMatchOfItsSeed) {
  // The time is the last column, behind two spaces. It differs from run to run and is cut off
  // before lines are compared.
  const auto withoutTime = [](const std::string& line) { return line.substr(0, line.rfind("  ")); };
  const std::vector<std::string> lines = linesOf(Vorn("--games 3 --seed 10").out);
  // Three matches, with the seeds 10, 11 and 12, and a line that sums them up. The third must
  // equal a lone match of seed 12, so nothing may carry over from the matches before it.
  ASSERT_EQ(lines.size(), 4u);
  EXPECT_THAT(lines[2], StartsWith("seed 12 "));
  EXPECT_EQ(withoutTime(lines[2]), withoutTime(linesOf(Vorn("--games 1 --seed 12").out).at(0)));
  EXPECT_THAT(lines[3], ContainsRegex("^3 matches in .* questions a second; largest memory [1-9]"));
}

// Plays each pair of factions in both orders and all three in every order, at all levels and on both maps. The fixture
// notices every error.
TEST_F(VornTest, TwoHundredMatchesOfEveryMixAreWon) {
  std::vector<std::string> factions = {"FenlowAlliance", "OstrelBryx", "SkerraDynasties"};
  for (int seed = 1; seed <= 200; ++seed) {
    // Each order serves an even seed with two seats and the odd one after it with three. There are
    // six orders, so after twelve seeds they start again, just when `seed / 12` changes the map:
    // seeds 1 to 11 are played on Fall, 12 to 23 on Winter.
    if (seed % 2 == 0) std::ranges::next_permutation(factions);
    std::string commandLine = fmt::format("--seed {} --map {}", seed, seed / 12 % 2 ? "Winter" : "Fall");
    // Drawn from the seed, so the command line in a failure's message is the same in every run.
    SeededRandom levels(seed);
    for (int seat = 0; seat < 2 + seed % 2; ++seat) {
      commandLine += fmt::format(" --seat {}:{}", factions[seat], levels.Next(3));
    }
    const Printed story = Vorn(commandLine);
    EXPECT_EQ(story.code, Done) << commandLine;
    EXPECT_TRUE(story.out.find(" wins ") != story.out.npos) << commandLine;
    EXPECT_EQ(FirstLineThatIsNoEnglish(story.out), "") << commandLine;
    // Stops at the first match that logs something, so the message names the command line
    // responsible.
    ASSERT_TRUE(log.Entries().empty()) << commandLine;
  }
}

TEST_F(VornTest, AutomatedOpponentsPlayAtTheirDifficultiesAloneOrAsASide) {
  // The flag says whether the story must mention a nightmare, as it does where an opponent has
  // difficulty 3.
  const std::pair<const char*, bool> cases[] = {
      {"--seat MechanicalOstrel:0 --seat ElectricSkerra:1 --seat AutomatedAlliance:2 --seat Wendbot:2", false},
      {"--seat MechanicalOstrel:3 --seat Wendrik --seat AutomatedAlliance --map Winter", true},
      {"--seat OstrelBryx --seat ElectricSkerra --seat Wendbot:3 --option CooperativeMode=true", true},
  };
  for (const auto& [seats, hasNightmare] : cases) {
    SCOPED_TRACE(seats);
    const Printed story = Vorn(fmt::format("--seed 1 {}", seats));
    EXPECT_EQ(story.code, Done);
    EXPECT_TRUE(story.out.find(" wins ") != story.out.npos);
    EXPECT_EQ(story.out.find("nightmare") != story.out.npos, hasNightmare);
    EXPECT_EQ(FirstLineThatIsNoEnglish(story.out), "");
  }
}

TEST_F(VornTest, RefusesWhatMakesNoSense) {
  // Each command line comes with a part of the reason it must be refused for. For example, two
  // games from seed 2147483647 would need the seed 2147483648, which is too large for an int of 32
  // bits.
  const std::pair<const char*, const char*> cases[] = {
      {"--colour", "takes no \"--colour\""},
      {"--seed 1 --size=800x600", "A match on the terminal takes no \"--size\""},  // only the window takes it
      {"--seed", "--seed takes N"},
      {"--json=yes", "takes no value"},
      {"--seed 99999999999", "whole number"},
      {"--games 0", "1 or more"},
      {"--games 2 --seed 2147483647", "don't fit"},
      {"--games 2 --json", "doesn't go with --games"},
      {"--map Lake", "no map \"Lake\""},
      {"--option ChosenMap=Moon", "no map \"Moon\""},
      {"--option Timers", "KEY=VALUE"},
      {"--option Timers=abc", "number of seconds"},
      {"--option Timers=0", "number of seconds"},
      {"--option RandomSuit=true", "no option \"RandomSuit\""},
      {"--option RandomSuits=no", "true or false"},
      {"--save --json", "--save takes DIR"},
      {"--seat Nobody", "no faction \"Nobody\""},
      {"--seat DunmereDuchy", "rules of DunmereDuchy aren't built"},
      {"--seat OstrelBryx:3", "level from 0 to 2"},
      {"--seat Wendbot:4", "difficulty from 0 to 3"},
      {"--seat Wendbot:human", "is automated"},
      {"--seat OstrelBryx --seat MechanicalOstrel", "can't play in one match"},
      {"--seat Wendbot --seat SecondWendrik", "can't play in one match"},
      {"--option CooperativeMode=true", "needs two sides"},
      {"--option CooperativeMode=true --seat Wendbot --seat ElectricSkerra", "needs two sides"},
      {"--seat OstrelBryx --seat ostrelbryx", "only one seat"},
      {"--seat OstrelBryx:human", "--json"},
      {"--resume /nowhere.json", "can't be read"},
      {"--resume x --map Winter", "doesn't go with --map"},
      {"--save /dev/null/x", "Nothing can be saved"},
  };
  for (const auto& [commandLine, reason] : cases) {
    SCOPED_TRACE(commandLine);
    ExpectRefusal(Vorn(commandLine), reason);
  }
}

TEST(VornArguments, OnlyTheTerminalsOwnKeepTheWindowShut) {
  using Arguments = std::vector<std::string>;
  // "--seeds" only begins like a terminal flag, so names must be compared whole, up to a "=".
  for (const Arguments& window : {Arguments{}, {"--headless", "--frames=3"}, {"--size=800x600"}, {"--seeds"}})
    EXPECT_FALSE(AsksForTerminal(window)) << testing::PrintToString(window);
  // The flag counts behind others as well, here behind `--headless`, which alone doesn't ask for
  // the terminal.
  for (const char* flag :
       {"--terminal", "--seat", "--map=Fall", "--option", "--seed=1", "--games", "--json", "--save", "--resume"})
    EXPECT_TRUE(AsksForTerminal(Arguments{"--headless", flag})) << flag;
}

TEST_F(VornTest, ARefusalQuotesLittle) {
  // About a million characters. An error that quoted its argument in full would be as long.
  const std::string flood(1 << 20, 'x');
  const Printed refusal = Vorn("--map " + flood);
  ExpectRefusal(refusal, "Choose Fall or Winter");
  EXPECT_LT(refusal.error.size(), 500u);

  // The first call sends a line from an account with an enormous name, the second ends the input.
  // Both complaints together must stay short.
  const Printed ignored = Vorn("--json --seed 4 --seat OstrelBryx:human", [&, lines = 1](const Question&) mutable {
    return lines-- > 0 ? fmt::format(R"({{"from": "{}", "message": 1}})", flood) + "\n" : "";
  });
  EXPECT_THAT(ignored.error, HasSubstr("is ignored"));
  EXPECT_LT(ignored.error.size(), 1000u);
}

TEST_F(VornTest, HelpsInShortToo) { EXPECT_THAT(Vorn("-h").out, HasSubstr("--resume")); }

TEST_F(VornTest, TheStoryNamesTheSeedThatTellsItAgain) {
  const std::string seats = "--seat OstrelBryx:0 --seat SkerraDynasties:0 --option DefendKeep=false";
  const std::string story = Vorn(seats).out;
  const std::string first = linesOf(story).at(0);
  ASSERT_THAT(first, ContainsRegex("seed [0-9]+\\.$"));
  // The text from the last space on is " 123.", for example. The full stop goes, and the space
  // stays to separate the number from `--seed`.
  const std::string seed = Replace(first.substr(first.rfind(' ')), ".", "");
  EXPECT_TRUE(Vorn("--seat OstrelBryx:0 --seat SkerraDynasties:0 --seed" + seed).out == story);
}

TEST_F(VornTest, AnotherProgramPlaysASeat) {
  const Printed match = Vorn("--json --seed 4 --seat FenlowAlliance:2 --seat SkerraDynasties:human", atRandom());
  EXPECT_EQ(match.code, Done);
  // No complaint means that each random answer was accepted, so this also checks that AnyAnswer
  // keeps to what a question allows.
  EXPECT_EQ(match.error, "");
  const std::vector<std::string> lines = linesOf(match.out);
  // The first line introduces the match, with its seats in the order of the command line. Messages
  // follow, and the last line is the result.
  EXPECT_THAT(lines.front(),
              ContainsRegex(R"(^\{"match":"[-0-9a-f]{36}","seed":4,"seats":\[)"
                            R"(\{"account":"[-0-9a-f]{36}","faction":"FenlowAlliance","human":false\},)"
                            R"(\{"account":"[-0-9a-f]{36}","faction":"SkerraDynasties","human":true\}]\}$)"));
  EXPECT_THAT(lines.at(1), StartsWith(R"({"to":null,"message":{"name":"SequenceMessage","value":)"));
  EXPECT_THAT(lines.back(),
              ContainsRegex(R"(^\{"result":\{"winner":"[A-Za-z]+","points":)"
                            R"(\{"FenlowAlliance":[0-9]+,"SkerraDynasties":[0-9]+\},"turns":[0-9]+\}\}$)"));
}

TEST_F(VornTest, WhatIsNoAnswerChangesNothing) {
  const char* commandLine = "--json --seed 4 --seat OstrelBryx:human --seat SkerraDynasties";
  int nonsense = 0;
  const Printed disturbed = Vorn(commandLine, [&, sense = atRandom(20)](const Question& question) {
    const SelectionMessage& asked = *question.message;
    const std::string answer = sense(question);
    // The end of the input must stay empty: nonsense sent here would be read as another answer and
    // add to the count.
    if (answer.empty()) return answer;
    nonsense += 7;
    // Seven bad lines: two of broken or unsuitable JSON, a message of the wrong type, an answer
    // from a stranger, one with the wrong counter, a choice out of range and an unknown entity.
    // The real answer comes last, because once it is accepted the question is no longer open.
    return "{\"from\": \n[]\n" + question.Line("Yes") +
           Replace(answer, question.to.ToString(), asked.gameID.ToString()) +
           question.Line(Make<GameCustomChoice>(asked.gameID, 0, asked.counter + 1)) +
           question.Line(Make<GameCustomChoice>(asked.gameID, 99, asked.counter)) +
           question.Line(Make<SelectionWithTargets>(asked, EntityID(asked.gameID.Value()), TargetResponses())) + answer;
  });
  EXPECT_TRUE(disturbed.out == Vorn(commandLine, atRandom(20)).out);
  EXPECT_EQ(disturbed.code, Refused);
  const std::vector<std::string> complaints = linesOf(disturbed.error);
  // One complaint for each bad line and one for the end of the input: 20 answers make 141.
  EXPECT_EQ(std::ssize(complaints), nonsense + 1);
  EXPECT_THAT(complaints.back(), HasSubstr("The input has ended"));
}

TEST_F(VornTest, AMatchThatWasLeftGoesOnFromItsFile) {
  Vorn("--json --seed 8 --map Winter --seat OstrelBryx --seat FenlowAlliance:human --seat SkerraDynasties" + SaveFlag(),
       atRandom(25));
  const std::string resume = "--json --seed 8 --resume " + SaveFile().string();
  // Resuming saves to the same file, so the state at which the match was left is kept here and
  // written back for the second run.
  const std::string left = files::Read(SaveFile());
  const Printed rest = Vorn(resume, atRandom());
  EXPECT_EQ(rest.code, Done);
  EXPECT_EQ(rest.error, "");
  // The file is named after the match's ID, which the first line of the resumed match shows again.
  EXPECT_THAT(rest.out.substr(0, 100), HasSubstr(SaveFile().stem().string()));
  EXPECT_TRUE(rest.out.find(R"("ChosenMap":"Winter")") != rest.out.npos);
  EXPECT_TRUE(files::Read(SaveFile()) != left) << "It is saved there again";
  files::Write(SaveFile(), left, files::Durable::No);
  EXPECT_TRUE(Vorn(resume, atRandom()).out == rest.out);
}

// In this challenge, points don't win, and the deck has cards of its own.
TEST_F(VornTest, AChallengeThatWasLeftInAWindowKeepsItsRules) {
  const std::filesystem::path file = LeftInAWindow("KavonOfflineMatches", "Campaign33");
  EXPECT_EQ(ReadSaveFile(file, app::TerminalSystem())->scenarioName, "Campaign33");
}

TEST_F(VornTest, ALessonNeedsAWindow) {
  const std::filesystem::path file = LeftInAWindow("KavonTutorialMatches", "Tutorial01");
  // ExpectRefusal wants an empty output, so the lesson must be refused before anything is asked.
  ExpectRefusal(Vorn("--json --resume " + file.string(), atRandom(1)), "lesson");
}

TEST_F(VornTest, AMatchOfComputersIsSavedAsWell) {
  const Printed whole = Vorn("--seed 9" + SaveFlag());
  const std::filesystem::path file = SaveFile();
  // Looks like the remains of a save that was interrupted. Resuming must clear it away, because
  // SaveFile below expects a single file again.
  files::Write(file.string() + ".a1B2c3.2147483647.unfinished", "what a killed program has left");
  const Printed rest = Vorn("--resume " + file.string());
  EXPECT_EQ(rest.code, Done);
  EXPECT_THAT(rest.out, HasSubstr(" wins "));
  // The last save lies late in the match, so the rest is much shorter than the whole. A match that
  // began anew would fail here.
  EXPECT_LT(rest.out.size(), whole.out.size() / 2);
  const std::string firstMessage = linesOf(Vorn("--json --resume " + SaveFile().string()).out).at(1);
  EXPECT_THAT(firstMessage.substr(0, 200), HasSubstr("SerializedGameState"));
}

TEST_F(VornTest, AMatchThatIsOpenInAWindowIsLeftToIt) {
  Vorn("--json --seed 8 --seat OstrelBryx:human --seat SkerraDynasties" + SaveFlag(), atRandom(10));
  // Looked up before the lock is taken, since a lock file would count as a second file.
  const std::filesystem::path file = SaveFile();
  const std::string resume = "--json --resume " + file.string();
  // Holds the lock beside the save, as a window with this match would. The path is copied because
  // replace_extension changes it in place.
  auto claim = platform::FileLock::TryTake(std::filesystem::path(file).replace_extension(".lock"));
  ExpectRefusal(Vorn(resume, atRandom(3)), "open elsewhere");
  // Dropping the claim frees the lock. The same command then plays on until its three answers are
  // used up.
  claim = nullptr;
  EXPECT_THAT(Vorn(resume, atRandom(3)).error, HasSubstr("The input has ended"));
}

TEST_F(VornTest, ADamagedFileIsRefusedAndLeftAsItIs) {
  Vorn("--json --seed 8 --seat OstrelBryx:human --seat SkerraDynasties" + SaveFlag(), atRandom(10));
  const std::filesystem::path file = SaveFile();
  const std::string good = files::Read(file);
  // The first three aren't saves at all, and the fourth breaks off in the middle. The rest are
  // still valid JSON, but with a renamed key or a number that names nothing, so parsing alone
  // wouldn't find the damage. Each is made from `good`, so the damage doesn't add up.
  for (const std::string& damaged :
       {std::string(), std::string("{}"), std::string("[1]"), good.substr(0, good.size() / 2),
        Replace(good, "\"Board\"", "\"Bored\""), Replace(good, "\"Roosts\"", "\"Roasts\""),
        Replace(good, "\"activePlayer\"", "\"nobody\""), Replace(good, "\"name\":500040", "\"name\":1")}) {
    files::Write(file, damaged, files::Durable::No);
    ExpectRefusal(Vorn("--json --resume " + file.string() + SaveFlag()), "is damaged");
    EXPECT_TRUE(files::Read(file) == damaged);
  }
}

}  // namespace
}  // namespace client::terminal
