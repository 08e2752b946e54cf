/*
 * Runs one hint at a time in a started three-faction match and checks which steps arrive, who
 * receives them and what stays on screen. StartTable has to come first. Tell builds a hint for the
 * wanderer and passes it to Send, which clears the recorded messages and steps, runs the action
 * and returns the script keys. What a test then reads from messages, shown, Said or Standing
 * therefore comes from the last hint alone. The last test runs its hint directly, because it looks
 * at an attribute of the player and not at messages.
 */
#include "game/rules/first_time_hints.h"

#include "engine/messages/messages.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/messages/sequence_messages.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/records/playmat_records.h"
#include "game/setup/game_options.h"
#include "tutorials/lesson_test.h"

namespace tutorials {
namespace {

using enum Factions;
using enum FirstTimeHints;

// LessonTest checks the text of every step that is sent.
class FirstTimeHint : public LessonTest {
 protected:
  // The match type goes into the options before StartLesson, because the match is created from
  // them.
  void StartTable(std::string_view matchType = KavonMatchTypes::SoloType) {
    const auto settings = Settings({Wendrik, OstrelBryx, FenlowAlliance});
    settings->options[TCGameOptions::MatchType] = matchType;
    StartLesson(settings);
    FinishSetup();
  }

  // Returns the keys of the sequences that the hint sends. Only the wanderer may get them.
  std::vector<std::string> Send(ActionPtr hint) {
    // Both lists have to be emptied before the action runs. The base class fills shown while
    // messages arrive, and Standing adds up all that is in it.
    shown.clear();
    messages.clear();
    match->Run("hint", std::move(hint));
    std::vector<std::string> keys;
    for (const auto& [to, message] : messages) {
      // The cast to a reference throws if a hint sends anything but a SequenceMessage, so a stray
      // message of another kind fails the test.
      const auto* sent = dynamic_cast<SequenceMessage&>(*message).msg.get();
      const auto* start = dynamic_cast<const StartSequence*>(sent);
      const bool startsHint = start && start->name == "OneTimeTutorialAction";
      // Only the start of a hint and its tutorial events are tied to the wanderer's account. Other
      // messages in the sequence may go to anyone.
      if (startsHint || dynamic_cast<const TutorialEvent*>(sent)) EXPECT_EQ(to, Player(Wendrik).accountID);
      if (!startsHint) continue;
      // A start without attributes, or without a script type, yields an empty key. That is how the
      // action that hides a hint shows up in the results.
      keys.push_back(start->attributes ? start->attributes->GetAttributeValue(CoreAttributes::TutorialScriptType, "")
                                       : "");
    }
    return keys;
  }
  std::vector<std::string> Tell(FirstTimeHints hint, Aim about = {}) {
    return Send(game::FirstTimeHint(hint, Player(Wendrik), about));
  }

  // Each call adds another item to the wanderer's hand.
  Entity& Item(ItemTypes type) {
    KavonEntity& item = Place(Invalid, PieceTypes::Item, *Player(Wendrik).hand);
    item.SetAttribute(KavonAttributes::ItemType, type);
    return item;
  }
};

// All cases share one match. The table is built in full before the loop, so the tea pot and the
// coins are already in hand when the first hint is sent.
TEST_F(FirstTimeHint, EachHasItsKeyAndLeavesOnlyWhatTheRulesHide) {
  StartTable();
  match->playmat->SetAttribute(KavonAttributes::CombatDetails, Make<CombatInfo>());  // some hints point at a battle
  const struct {
    FirstTimeHints hint;
    const char* key;
    Aim about = {};
    // The ids that are still on screen after the hint, as Standing returns them. Empty means that
    // the hint clears up after itself.
    std::set<int> standing = {};
  } cases[] = {{MartialLaw, "MartialLaw", Node(3)},
               {WarriorSupply, "WarriorSupply"},
               {BaseRemoved, "BaseRemoved"},
               {FiveSupporters, "FiveSupporters"},
               {FirstLostSympathy, "FirstLostSympathy"},
               {OutrageSeeHand, "OpenOutrageHand{0}", Player(OstrelBryx)},
               {NoRoosts, "NoRoosts"},
               {FirstLostGarden, "FirstLostGarden"},
               {NoItemToCraft, "NoItemToCraft"},
               {FirstTimeDiscarding, "FirstTimeDiscarding", {}, {1003}},
               {FirstScoredBattleVP, "FirstScoredBattleVP"},
               {FirstRollCappedByWarriors, "FirstRollCappedByWarriors"},
               {FirstDieSwap, "FirstDieSwap"},
               {FirstDefenselessEnemy, "FirstDefenselessEnemy"},
               {MoveToKeepArea, "MoveToKeep"},
               {WendrikSelect, "WendrikSelect", {}, {1000}},
               {WendrikDefenseless, "WendrikDefenseless"},
               {WendrikItemAcquire, "TeaPot", Item(ItemTypes::TeaPot)},
               {WendrikItemAcquire, "CoinStack", Item(ItemTypes::GoldStack)},
               {WendrikAlly, "WendrikAlly", Player(FenlowAlliance)},
               {WendrikAllyAttack, "WendrikAllyAttack"},
               {WendrikFirstTimeRevoltDamage, "WendrikFirstTimeRevoltDamage", {}, {1002}},
               {WendrikRepairBrokenItem, "WendrikRepairBrokenItem"},
               {WendrikSlipWarning, "WendrikSlipWarning"},
               {BuyEbblingServices, "BuyFirstEbblingService"},
               {TwoWendrikInformation, "TwoWendrikInformation"}};
  for (const auto& [hint, key, about, standing] : cases) {
    SCOPED_TRACE(key);
    // The hint must start exactly one sequence. The key is compared as sent, so a placeholder such
    // as {0} is still unfilled in it.
    EXPECT_THAT(Tell(hint, about), ElementsAre(key));
    EXPECT_THAT(FirstTimeHintKeys, testing::Contains(key));
    EXPECT_THAT(Said(), Not(IsEmpty()));
    EXPECT_EQ(Standing(), standing);
    // Only a hint that leaves something standing needs the hiding action. For FirstTimeDiscarding
    // that is step 1003.
    if (standing.empty()) continue;
    EXPECT_THAT(Send(HideFirstTimeHint(hint, Player(Wendrik))), ElementsAre(""));
    // Send has emptied shown, so the first entry belongs to the hiding action. It must carry the
    // id of the step that was left standing.
    EXPECT_EQ(shown.at(0).id, *standing.begin());
  }
  // The same hint has a key for the tea pot and the coins above, but a boot must start no sequence
  // at all.
  EXPECT_THAT(Tell(WendrikItemAcquire, Item(ItemTypes::Boot)), IsEmpty());
}

TEST_F(FirstTimeHint, IsForNoComputerAndForNoSharedDevice) {
  StartTable(KavonMatchTypes::PassAndPlayType);
  Tell(MartialLaw, Node(3));
  EXPECT_THAT(messages, IsEmpty());

  // A fresh match of the default type, so that the silence below can only come from the player
  // being a computer and not from the shared device.
  StartTable();
  Player(Wendrik).SetAttribute(TCAttributes::IsAIPlayer, true);
  Tell(MartialLaw, Node(3));
  EXPECT_THAT(messages, IsEmpty());
}

TEST_F(FirstTimeHint, TheServicesCantBeClosedFromTheFirstStepToTheLast) {
  StartTable();
  Tell(BuyEbblingServices);
  // Stops the test here on a wrong count, because front() and back() need a list that isn't empty.
  ASSERT_EQ(shown.size(), 15u);
  EXPECT_EQ(shown.front().name, "CloseBuyEbblingServices");
  EXPECT_EQ(shown.back().kind, TutorialStepKind::HideTutorialAction);
  EXPECT_EQ(shown.back().id, shown.front().id);
  EXPECT_FALSE(shown.front().selectionStepTwoOnly);
  // 14 of the 15 steps belong to the second selection step only, the closing one included. The
  // first step is the exception, so it applies from the start.
  EXPECT_EQ(std::ranges::count(shown, true, &KavonTutorialAction::selectionStepTwoOnly), 14);
}

TEST_F(FirstTimeHint, PointsAtWhatItSpeaksOf) {
  StartTable();
  Tell(TwoWendrikInformation);
  std::vector<Entity*> ruins;
  for (const KavonTutorialAction& step : shown) {
    if (step.name == "RuinOnBoard") ruins.push_back(&Find(step.entity));
  }
  EXPECT_THAT(Clearings(ruins), ElementsAre(3, 5, 6, 7));

  Tell(OutrageSeeHand, Player(OstrelBryx));
  // The name of the step has the faction filled in, whereas the key of the sequence keeps its {0}.
  EXPECT_EQ(shown.at(1).name, "OpenOutrageHandOstrelBryx");

  Tell(WendrikRepairBrokenItem);
  EXPECT_EQ(Find(shown.front().entity).name, "WendrikRepairAbility");
}

TEST_F(FirstTimeHint, InALessonRepairIsOfferedOnceItIsHintedAt) {
  StartTable(KavonMatchTypes::TutorialType);
  match->Run("hint", game::FirstTimeHint(WendrikRepairBrokenItem, Player(Wendrik)));
  // If the attribute is unset, the default is an empty list, which fails here. LessonTest reads
  // the same attribute to tell which abilities the screen shows.
  EXPECT_THAT(Player(Wendrik).GetAttributeValue(KavonAttributes::OverridePossibleAvailableSelections, {}),
              ElementsAre(abilities::WendrikRepairAbility));
}

}  // namespace
}  // namespace tutorials
