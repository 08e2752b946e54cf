#pragma once

#include "ai/automated/preferences.h"
#include "ai/automated/script_steps.h"
#include "game/factions/tickwell/automated_alliance_player.h"

// The script of Automated Alliance, the automated opponent that plays the insurgents.
namespace ai {

// The bot begins without pieces on the map, so its setup places none.
using AutomatedAllianceSetup = ScriptedSetup;

// The steps that several phases of this bot have in common.
class AutomatedAllianceAction : public SeatAction<AutomatedAlliancePlayer> {
 public:
  using SeatAction::SeatAction;

 protected:
  struct SpreadOptions {
    bool gainVP = true;
    bool logSympathy = true;
  };
  // Places a sympathy token next to other sympathy, in a clearing of the order card's suit. If there is none, uses any
  // other clearing that allows it. If no token can be placed, the bot scores points instead, unless `gainVP` is false.
  Steps<ActionPtr> spreadSympathy(SpreadOptions options);
  // Revolts in a sympathetic clearing of the order card's suit, if the bot still has the base for that clearing in its
  // supply. If the match was saved during a revolt and is now resumed, finishes that revolt instead.
  Steps<ActionPtr> revolt();

  bool hasRevolted = false;

 private:
  KavonBoardNode* nextSympathy() const;
};

// The first phase of the bot's turn. The bot revolts, unless the order card is a bird card. If there was no revolt, the
// bot spreads sympathy instead ("public pity").
class AutomatedAllianceBirdsongAction : public AutomatedAllianceAction {
 public:
  using AutomatedAllianceAction::AutomatedAllianceAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> publicPity();
};

// Spreads sympathy. If the bot has drawn a bird card as its order card, it then revolts in a clearing of any suit.
class AutomatedAllianceDaylightAction : public AutomatedAllianceAction {
 public:
  using AutomatedAllianceAction::AutomatedAllianceAction;

 private:
  Steps<ActionPtr> execute() override;
};

// In each clearing with a base, pays with all of the bot's warriors there to spread sympathy, if there are enough. Then
// recruits one warrior at each base.
class AutomatedAllianceEveningAction : public AutomatedAllianceAction {
 public:
  using AutomatedAllianceAction::AutomatedAllianceAction;

 private:
  Steps<ActionPtr> execute() override;
  Steps<ActionPtr> organize();
  Steps<ActionPtr> recruit();
};

}  // namespace ai
