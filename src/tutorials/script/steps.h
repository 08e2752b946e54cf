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

// The beats that the client shows. Texts are keys. A step with an id stays on the screen until that id is hidden.
namespace tutorials {

// A step as a script writes it. Each of its words answers a changed copy:
//
//   Highlight(2, RuleBanner).On(Node(7)).Described("tutorial.ruleFlag").AtStageTwo()
class Step {
 public:
  explicit Step(KavonTutorialAction record) : record(std::move(record)) {}

  // ---- What it points at. Where the subject isn't found, it points at nothing.

  Step On(Subject what) const;
  // A part of the prompt that the step with that id has opened.
  Step InPrompt(int id) const;
  Step OnNamed(std::string targetEntityName) const;
  Step Described(std::string_view text) const;

  // ---- When: once the player's next choice has come to its first stage (the ability), or its second (the target)

  Step AtStageOne() const;
  Step AtStageTwo() const;

  // ---- A dialog

  Step WithID(int id) const;
  Step WithImage(std::string image) const;
  Step WithVariables(TextVariables variables) const;
  Step Tagged(std::string tag) const;
  Step AboveReveals() const;
  Step Blocking() const;

  // As a beat, it is sent.
  ActionPtr operator()(const Stage& stage) const;

  const KavonTutorialAction& Record() const { return record; }

 private:
  template <class Value>
  Step with(Value KavonTutorialAction::* field, std::type_identity_t<Value> value) const;

  KavonTutorialAction record;
  Subject subject;
};

// Who speaks, with the portrait of a faction.
struct Speaker {
  Factions faction;

  // Nothing more is shown until the player has clicked it away.
  Step Says(std::string_view text) const;
  // Stays while the player does what it asks for.
  Step Asks(int id, std::string_view text) const;
  // Stays, and is gone through with WaitForContinue() and UpdateDialog().
  Step Explains(int id, std::string_view text) const;
};
inline constexpr Speaker Ostrel{Factions::OstrelBryx};
inline constexpr Speaker Skerra{Factions::SkerraDynasties};
inline constexpr Speaker Fenlow{Factions::FenlowAlliance};
inline constexpr Speaker Wanderer{Factions::Wendrik};
inline constexpr Speaker Vessa{Factions::VessaCult};
inline constexpr Speaker Ebbling{Factions::EbblingCompany};

// Nobody speaks it; the tag chooses its look.
Step Narration(std::string_view text, std::string tag);
Step UpdateDialog(int id, std::string_view text);
Step WaitForContinue(int id);

// The names are those of TutorialConstants.
Step Highlight(int id, std::string name);
// Nothing more is shown until the player has done it.
Step CallToAction(int id, std::string name);
Step Focus(int id, std::string name);
Step ShowHint(int id, std::vector<std::string> flavors = {});
Step DisableClientAction(int id, std::string name);

// Several steps as one beat.
struct Together {
  std::vector<Step> steps;

  ActionPtr operator()(const Stage& stage) const { return Perform({steps.begin(), steps.end()}, stage); }
};

Step Hide(int id);
Together Hide(int first, std::same_as<int> auto... more) { return {{Hide(first), Hide(more)...}}; }

// Those that are written there as such; not what a function may send.
std::vector<Step> StepsAmong(const std::vector<Beat>& beats);

}  // namespace tutorials
