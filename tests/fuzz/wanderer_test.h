#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/util/seeded_random.h"
#include "support/meeting/lockstep.h"
#include "support/meeting/person_test.h"
#include "support/menus/menus_test.h"

namespace client::menus {

// Ada or Bob at their own client, in a process that runs in step with the service's. They press random things on their
// screens, and answer what they are asked. All that matters is in their diary, line by line: what they did, and to
// which match or sentence.
class WandererTest : public MenusTest {
 protected:
  ~WandererTest() override { TakeComplaints(); }
  void Launch() override;

  // Runs the program once, until they close it or have rested for a while. That rest begins at `restsAt`, in seconds
  // since 1970. The diary contains the keys of `sentences` that they read, and quotes any other sentence.
  void Wander(double restsAt, std::vector<std::string> sentences);

  static constexpr double SecondsOfRest = 70;
  std::filesystem::path Diary(const Person& person) const { return common.Home(person) / "diary"; }

  MeetingFolder common{home.Path()};
  const Person* self = nullptr;

 private:
  void note(const std::string& line) const;
  void live(double seconds);
  bool isAsked() const;
  void answer();
  std::string keyOf(const std::string& text) const;
  bool press(std::string_view path);

  // Records in the diary when they have come to a table.
  void lookAround();
  void act();
  void goBack();
  void signIn();
  void chooseMatch();
  void createMatch();
  void useRoom();
  void leaveTable();

  std::vector<std::string> keys;
  std::optional<lockstep::Follower> follower;
  SeededRandom chance{1};
  std::string leaving;  // the match from which they are about to be asked whether they leave it
  std::string table;    // the match at whose table they sit
};

}  // namespace client::menus
