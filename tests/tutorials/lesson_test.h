#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/lessons/tutorial_step.h"
#include "game/played_match_test.h"
#include "tutorials/script/lesson.h"

namespace tutorials {

// A lesson from its preset, without any client. The learner chooses what the lesson's filters leave open; where they
// leave the choice free, the computer makes it, at its highest level.
//
//   StartLesson("Tutorial01");
//   PlayThroughTurn(0);
//   EXPECT_EQ(Warriors(OstrelBryx, Node(7)), 1);
//   EXPECT_TRUE(PlayToTheEnd());
//   EXPECT_THAT(NeverRan(), IsEmpty());
//
// The test fails for a step whose text doesn't read as English, for one that points at nothing, and for a filter that
// asks for what isn't offered. With VORN_TRANSCRIPT=1 it prints what a learner would read and do.
class LessonTest : public PlayedMatchTest {
 protected:
  LessonTest();

  // As the menus hand it to a match.
  static std::shared_ptr<KavonMatchInitData> Preset(const std::string& scenario);
  // The seed decides all that is left to chance.
  void StartLesson(const std::string& scenario, int seed = 1);
  void StartLesson(std::shared_ptr<KavonMatchInitData> preset);

  // ---- Playing

  // Answers one question.
  void Follow();
  void FollowUntil(const std::function<bool()>& isThere);
  // Up to the learner's first question in a later turn. Turns count those of all players, from 0 on.
  void PlayThroughTurn(int turn);
  // Whether the learner has won.
  bool PlayToTheEnd();

  // Answers a question that no filter steers. The computer plays for points: where a lesson has other goals, its test
  // knows better.
  virtual void ChooseFreely();

  // Plays the lesson through that turn twice, the second time leaving it and coming back after each thing that the game
  // logs. The same cues must run, and the same things be hidden, disabled and offered. The second match is left open.
  void ExpectLeavingMakesNoDifference(const std::string& scenario, int throughTurn);

  // ---- What has happened

  // The numbers of the cues that have run, and of the others.
  std::set<int> Ran() const;
  std::set<int> NeverRan() const;
  // The keys of the dialogs that were shown, in their order.
  std::vector<std::string> Said() const;
  // The ids of the dialogs and highlights that were shown and aren't hidden yet.
  std::set<int> Standing() const;
  // As "101 2/5", with " done" for one that is completed.
  std::vector<std::string> Goals() const;

  std::vector<KavonTutorialAction> shown;

 private:
  void afterMessage(const MessagePtr& message) override;
  void see(const KavonTutorialAction& step);
  bool obeyFilter();
  void obeyChoiceOfTargets(const EntityID& first, const EntityID& second);
  std::vector<std::string> restrictions() const;

  SelectionPtr question;
};

}  // namespace tutorials
