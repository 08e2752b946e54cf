#pragma once

#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "support/meeting/lockstep.h"
#include "support/menus/menus_test.h"
#include "support/player/scripted_player.h"

namespace client::menus {

struct Person {
  std::string name, email, password;
};
inline const Person Ada{"Adaline", "ada@example.org", "Acorn5inAutumn"};
inline const Person Bob{"Bobby", "bob@example.org", "Beech7inWinter"};

// The files that the service's process shares with the processes of the persons.
struct MeetingFolder {
  std::filesystem::path Home(const Person& person) const { return path / "homes" / person.name; }
  std::filesystem::path Authority() const { return path / "authority.pem"; }
  // The tree of entities and the results of the newest game, as the service has last written them.
  std::filesystem::path Tree() const { return path / "tree.json"; }
  std::filesystem::path Results() const { return path / "results.json"; }

  std::filesystem::path path;
};

// Ada or Bob at their own client, in a process that runs in step with the service's. Each knows of the other only what
// the screen shows. A sitting lasts from the program's start to its end.
class PersonTest : public MenusTest {
 protected:
  enum class Sitting {
    First,            // registers, plays a whole live game, and begins a turn-by-turn game
    TakeTurn,         // follows a notice to the table, and takes a turn there
    Resign,           // resigns instead of taking a turn
    HearOfResigning,  // reads that the other person has resigned, and looks at the table
    SeeTheEnd,        // follows a notice to the results
    FindMatch,        // finds a match through a queue; Bob leaves the queue's screen before that
    PlayTogether,     // plays a match to which Ada has invited Bob
  };
  // Runs one sitting. The names of its pictures begin with `number` and the person's name.
  void Sit(const Person& person, Sitting sitting, const MeetingFolder& common, int number);

 private:
  void adaMeetsBob();
  void bobMeetsAda();
  void takeTurn();
  void resign();
  void hearOfResigning();
  void seeTheEnd();
  void findMatch();
  void playTogether();

  void registerAndSignIn();
  void awaitFriend();
  void setUpGame(bool live);
  void joinGame();
  void write(const std::string& line);
  void read(const std::string& line);
  void greet();
  void playLive();
  void watchTimeRunLow();
  void checkResults();
  void seeLeaderboard();
  void sendFeedback();
  void playUntil(std::function<bool()> condition);
  void playWhileAsked();
  void leaveTable();
  void awaitTable();
  void awaitNotice(std::string_view screen, const std::string& saying);
  std::vector<std::string> differencesFromTheService() const;

  void go(std::string_view button, std::string_view screen);
  void await(const std::string& what, const std::function<bool()>& condition);
  void picture(const std::string& name);

  const Person* self = nullptr;
  const Person* other = nullptr;
  MeetingFolder shared;
  std::optional<lockstep::Follower> follower;
  std::optional<match::ScriptedPlayer> player;
  std::string picturePrefix;
  int pictures = 0;
};

}  // namespace client::menus
