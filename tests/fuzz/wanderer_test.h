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

// Ada or Bob at their own client, in a process that follows the service's. They press what stands on their screens, as
// chance has it, and answer what they are asked. All that matters of it stands in their diary, line by line: what they
// did, and to which match or sentence.
class WandererTest : public MenusTest {
 protected:
  ~WandererTest() override { TakeComplaints(); }
  void Launch() override;

  // One sitting. It ends when they close the program, or when they have rested for a while; that begins at this time,
  // in seconds since 1970. The diary names the sentences that they read by these keys, and quotes any other.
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

  // Whether they have come to a table.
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
  std::string table;    // where they sit
};

}  // namespace client::menus
