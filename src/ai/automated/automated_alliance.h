#pragma once

#include "ai/automated/preferences.h"
#include "ai/automated/script_steps.h"
#include "game/factions/tickwell/automated_alliance_player.h"

// The script of the automated insurgents.
namespace ai {

// They begin with nothing on the map.
using AutomatedAllianceSetup = ScriptedSetup;

// What their phases have in common.
class AutomatedAllianceAction : public SeatAction<AutomatedAlliancePlayer> {
 public:
  using SeatAction::SeatAction;

 protected:
  struct SpreadOptions {
    bool gainVP = true;
    bool logSympathy = true;
  };
  // Places a token in a clearing of the order next to its sympathy, else anywhere. When it can't, it scores instead.
  Steps<ActionPtr> spreadSympathy(SpreadOptions options);
  // Revolts in a sympathetic clearing of the order whose base it still holds, or finishes the revolt that a resumed
  // match was left in.
  Steps<ActionPtr> revolt();

  bool hasRevolted = false;

 private:
  KavonBoardNode* nextSympathy() const;
};

// A revolt, unless the order is a bird; and without one, sympathy out of public pity.
class AutomatedAllianceBirdsongAction : public AutomatedAllianceAction {
 public:
  using AutomatedAllianceAction::AutomatedAllianceAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> publicPity();
};

// Sympathy, and for a bird a revolt in any suit.
class AutomatedAllianceDaylightAction : public AutomatedAllianceAction {
 public:
  using AutomatedAllianceAction::AutomatedAllianceAction;

 private:
  Steps<ActionPtr> execute() override;
};

// Trades the warriors of its crowded bases for sympathy, and recruits at each base.
class AutomatedAllianceEveningAction : public AutomatedAllianceAction {
 public:
  using AutomatedAllianceAction::AutomatedAllianceAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> organize();
  Steps<ActionPtr> recruit();
};

}  // namespace ai
