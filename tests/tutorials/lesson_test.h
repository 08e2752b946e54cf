#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "game/lessons/tutorial_step.h"
#include "game/played_match_test.h"
#include "tutorials/script/lesson.h"

namespace tutorials {

// Plays a lesson from its preset, without any client. The learner chooses what the lesson's filters demand. Where they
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

  // Returns the settings of a match as the menus make them for this lesson.
  static std::shared_ptr<KavonMatchInitData> Preset(const std::string& scenario);
  // The seed decides all that is left to chance.
  void StartLesson(const std::string& scenario, int seed = 1);
  void StartLesson(std::shared_ptr<KavonMatchInitData> preset);

  // ---- Playing

  // Answers one question.
  void Follow();
  void FollowUntil(const std::function<bool()>& isThere);
  // Plays until the learner's first question in a later turn. The turns of all players are counted, from 0 on.
  void PlayThroughTurn(int turn);
  // Returns whether the learner has won.
  bool PlayToTheEnd();

  // Lets the computer answer a question for which the lesson has no filter. It plays for points, so tests of lessons
  // with other goals override this.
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
  // Returns each goal as "101 2/5" (its id and progress), with " done" if it is completed.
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
