#pragma once

#include <concepts>
#include <string>
#include <string_view>
#include <vector>

#include "game/lessons/tutorial_constants.h"
#include "game/lessons/tutorial_step.h"
#include "tutorials/script/stage.h"

namespace foundation {
class TextVariables;
}

// Steps are the elements of a lesson's script that the client shows, such as dialogs and highlights. Texts are given by
// their keys. What a step with an id shows stays on the screen until Hide() is called with that id. But a dialog may be
// clicked away before that, and what is shown at a stage disappears when that stage ends.
namespace tutorials {

// A step of a lesson that the client shows. Its functions return a changed copy:
//
//   Highlight(2, RuleBanner).On(Node(7)).Described("tutorial.ruleFlag").AtStageTwo()
class Step {
 public:
  explicit Step(KavonTutorialAction record) : record(std::move(record)) {}

  // ---- What the step points at. If the subject isn't found, it points at nothing.

  Step On(Subject what) const;
  // Points at a part of the prompt that the step with this id has opened.
  Step InPrompt(int id) const;
  Step OnNamed(std::string targetEntityName) const;
  Step Described(std::string_view text) const;

  // ---- When it is shown: at the first step of a choice, such as an ability (stage one), or at a later one (stage two)

  Step AtStageOne() const;
  Step AtStageTwo() const;

  // ---- Settings of a dialog

  Step WithID(int id) const;
  Step WithImage(std::string image) const;
  Step WithVariables(TextVariables variables) const;
  Step Tagged(std::string tag) const;
  Step AboveReveals() const;
  Step Blocking() const;

  // Returns the action that sends the step to the client. So a step can be a Beat, an element of a script.
  ActionPtr operator()(const Stage& stage) const;

  const KavonTutorialAction& Record() const { return record; }

 private:
  template <class Value>
  Step with(Value KavonTutorialAction::* field, std::type_identity_t<Value> value) const;

  KavonTutorialAction record;
  Subject subject;
};

// The speaker of a dialog, shown with the portrait of a faction.
struct Speaker {
  Factions faction;

  // Shows a dialog. Nothing more is shown until the player has clicked it away.
  Step Says(std::string_view text) const;
  // Shows a dialog that stays while the player does what it asks for.
  Step Asks(int id, std::string_view text) const;
  // Shows a dialog that stays. WaitForContinue() and UpdateDialog() lead through its texts.
  Step Explains(int id, std::string_view text) const;
};
inline constexpr Speaker Ostrel{Factions::OstrelBryx};
inline constexpr Speaker Skerra{Factions::SkerraDynasties};
inline constexpr Speaker Fenlow{Factions::FenlowAlliance};
inline constexpr Speaker Wanderer{Factions::Wendrik};
inline constexpr Speaker Vessa{Factions::VessaCult};
inline constexpr Speaker Ebbling{Factions::EbblingCompany};

// Shows a dialog without a speaker. `tag` determines its look.
Step Narration(std::string_view text, std::string tag);
Step UpdateDialog(int id, std::string_view text);
Step WaitForContinue(int id);

// `name` is one of TutorialConstants; for Focus(), the names are in content/match/lessons/lessons.json.
Step Highlight(int id, std::string name);
// Asks the player to do what `name` stands for. Nothing more is shown until they have done it, unless the client has
// nothing to do there: see client/match/lessons/calls_to_action.cpp.
Step CallToAction(int id, std::string name);
Step Focus(int id, std::string name);
Step ShowHint(int id, std::vector<std::string> flavors = {});
Step DisableClientAction(int id, std::string name);

// Several steps that a script can use like a single one.
struct Together {
  std::vector<Step> steps;

  ActionPtr operator()(const Stage& stage) const { return Perform({steps.begin(), steps.end()}, stage); }
};

Step Hide(int id);
Together Hide(int first, std::same_as<int> auto... more) { return {{Hide(first), Hide(more)...}}; }

// Returns the steps in the list, including those inside a Together. A beat may also be a function that creates steps
// when it is called. Such steps aren't included.
std::vector<Step> StepsAmong(const std::vector<Beat>& beats);

}  // namespace tutorials
