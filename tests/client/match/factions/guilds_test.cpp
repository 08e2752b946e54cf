/*
 * Plays matches in the client with scripted clicks and checks the prompt line, attribute values
 * filled into text patterns, and the pieces on screen. A test first starts a match for one
 * faction, then usually gives random answers until the wanted question comes up, and from there
 * clicks what can be chosen. Starting, answering and clicking all end by settling on a question,
 * so the next step can read the prompt straight away. One test needs no match and resolves a
 * prompt object directly.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/factions/ebbling/prices_prompt.h"
#include "client/match/factions/ebbling/trade_post_renderer.h"
#include "client/match/hud/prompt_line.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/nodes/choices.h"
#include "client/match/nodes/selection.h"
#include "client/match/renderers/entity_values.h"
#include "client/match/selection/offers.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/entity_actions.h"
#include "engine/pickers/entity_pickers.h"
#include "game/attributes.h"
#include "game/cheat_utils.h"
#include "game/factions/ebbling/ebbling_company_player.h"
#include "game/factions/ebbling/funds.h"
#include "game/factions/vessa/vessa_prompts.h"
#include "game/match/kavon_match.h"
#include "platform/app.h"
#include "platform/ui/label.h"
#include "runtime/object_path.h"
#include "runtime/scene.h"
#include "support/client/client_match_test.h"
#include "support/player/sight.h"

namespace client::match {
namespace {

using enum Factions;
using testing::ElementsAre;

class Guilds : public ClientMatchTest {
 protected:
  // The person under test plays against one computer player. The time scale of 10 is set before
  // settling, so the run to the first question is already sped up.
  void start(Factions faction) {
    StartMatch(Settings({Person(faction), Computer(OstrelBryx)}));
    Clock::Main().SetTimeScale(10);
    settle();
  }
  // Reaching a question is not enough, because the screen may still be changing, so the client
  // runs on for a while before anything is read or clicked.
  void settle() {
    ASSERT_TRUE(RunToQuestion());
    RunFor(3);
  }
  void answerUntil(const std::string& kind) {
    // The order of the conditions matters: RunToQuestion must succeed before Question() is read.
    // After 100 answers the loop gives up, and the check on the kind below then fails instead of
    // the test running on without end.
    for (int answers = 0; answers < 100 && RunToQuestion() && Question()->Kind() != kind; ++answers) AnswerAtRandom();
    settle();
    ASSERT_EQ(Question()->Kind(), kind);
  }

  // Clicks the first choosable thing that matches, waits until the pointer script has ended, then
  // settles. The sightings are kept in a named vector because the found iterator points into it.
  void click(const std::function<bool(const Sighted&)>& wanted) {
    const std::vector<Sighted> sighted = ChoosableOnScreen();
    const auto found = std::ranges::find_if(sighted, wanted);
    ASSERT_NE(found, sighted.end());
    Platform::Main().Script().Move(found->point).Click(found->point);
    RunUntil([] { return Platform::Main().Script().Ended(); });
    settle();
  }
  void clickButton(const std::string& word) {
    click([&](const Sighted& each) { return each.Says(word); });
  }

  static std::string line() { return Scenes::Main().FindAll<SelectionPromptRenderer>().at(0)->promptText->Text(); }
  // Fills the pattern's braces with values of the player of that faction, so a test can compare
  // several values as one string.
  std::string shown(Factions faction, const std::string& pattern) {
    return EntityValues().Fill(*Tree().GetPlayerByFaction(faction), pattern);
  }
};

TEST_F(Guilds, PricesAreThoseThatWereClickedAndOtherwiseStay) {
  start(EbblingCompany);
  answerUntil("EbblingSetPrices");
  // The same price stands under more than one service, so the parent's name has to match as well
  // as the object's own.
  const auto setPrice = [&](const std::string& service, const std::string& price) {
    click(
        [&](const Sighted& each) { return each.object->Name() == price && each.object->Parent()->Name() == service; });
  };
  const std::string prices =
      "{EbblingServicePrices[HandCard]}{EbblingServicePrices[Riverboats]}{EbblingServicePrices[Mercenaries]}";

  // The later click on HandCard wins, so 3 becomes 2. A second click on 4 leaves Mercenaries at 4
  // and doesn't clear it. Riverboats is never clicked and stays at 1, which gives "214".
  setPrice("HandCard", "3");
  setPrice("HandCard", "2");
  setPrice("Mercenaries", "4");
  setPrice("Mercenaries", "4");
  clickButton("confirm");
  EXPECT_EQ(shown(EbblingCompany, prices), "214");

  // Undo brings the question back with the earlier prices gone: only Riverboats is set this time,
  // and the 2 and 4 are back to 1, giving "131".
  clickButton("undo");
  ASSERT_EQ(Question()->Kind(), "EbblingSetPrices");
  setPrice("Riverboats", "3");
  clickButton("confirm");
  EXPECT_EQ(shown(EbblingCompany, prices), "131");
}

TEST(EbblingSetPricesPrompt, HoldsOutForThePricesOfALesson) {
  using enum EbblingService;
  EbblingSetPricesPrompt prompt;
  prompt.Prices = {{HandCard, 1}, {Riverboats, 1}, {Mercenaries, 1}};
  // Riverboats has no required price, so it can't hold the prompt back. HandCard already matches
  // at 1, while Mercenaries stands at 1 against 3 and is therefore the next one required.
  prompt.RequiredPrices = {{HandCard, 1}, {Mercenaries, 3}};
  prompt.Resolve();
  EXPECT_FALSE(prompt.Resolved());
  EXPECT_EQ(prompt.NextRequired(), Mercenaries);

  prompt.Prices[Mercenaries] = 3;
  prompt.Resolve();
  EXPECT_TRUE(prompt.Resolved());
}

TEST_F(Guilds, TheQuestionForFundsNamesTheCardThatTheyPayFor) {
  start(EbblingCompany);
  answerUntil("EbblingDaylight");
  auto& trader = *Rules().GetPlayerOfType<EbblingCompanyPlayer>();
  // Moves one piece from the warrior area of each of the two players into the trader's funds.
  for (KavonPlayerEntity* owner : Rules().players)
    Rules().Run("funds", Make<DrawCard>(*owner->warriorArea, *trader.funds, Rules()));
  const auto commit = Make<CommitFunds>(trader, 1);
  // Must be set before the action runs, since the question takes the card's name from it.
  commit->paysFor = trader.hand->Children().front()->entityID;
  Rules().Run("craft", commit);
  settle();
  ASSERT_EQ(Question()->Kind(), "EbblingSelectFund");
  const std::string card = Tree()[commit->paysFor].GetOne<NameLookup>().Name();
  // The prompt before it may still be closing.
  EXPECT_TRUE(RunUntil(
      [&] {
        // Only labels active in the scene count. The text around the name ties the match to the
        // payment phrase, not just to any mention of the card.
        return std::ranges::any_of(Scenes::Main().FindAll<Label>(), [&](const Label* label) {
          return label->Object().ActiveInHierarchy() && label->Text().find(" for " + card + ". ") != std::string::npos;
        });
      },
      30));
}

TEST_F(Guilds, WithoutFundsTheTradersAreToldToGoOnUnlessACraftedCardIsLeftToUse) {
  // The first word of each entry says where the card goes, and the expected line below is picked
  // by it: only "persistent handpeek" leaves a crafted card to use.
  for (const std::string card : {"hand dominancefox", "persistent handpeek"}) {
    start(EbblingCompany);
    answerUntil("EbblingDaylight");
    Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card ebbling " + card));
    auto& trader = *Rules().GetPlayerOfType<EbblingCompanyPlayer>();
    Rules().Run("points", ChangeAttribute(trader, KavonAttributes::VictoryPoints, 10));
    // Each round recruits with the first glowing target until the funds count reads "0". A failed
    // ASSERT inside a click leaves only that helper, so HasFailure is what ends the loop then.
    while (shown(EbblingCompany, "{#Funds}") != "0" && !HasFailure()) {
      clickButton("recruit");
      click(&Sighted::glows);
    }
    EXPECT_FALSE(HasNothingToChoose(*Question()));
    EXPECT_EQ(line(), card.starts_with("hand")
                          ? "Nothing left to pay with. Go on to the evening."
                          : "Nothing left to pay with. Use a crafted card, or go on to the evening.");
    Restart();
  }
}

TEST_F(Guilds, ATradePostLeavesItsSlotAndAddsACraft) {
  start(EbblingCompany);
  // A post needs a clearing that they rule, so all warriors go to one.
  while (RunToQuestion() && Question()->Kind() == "EntityListTargetInformation") {
    const auto step = Question()->Share();
    auto& clearings = *step->As<IEntityListSelection>();
    const EntityID first = clearings.AvailableSelections().front();
    clearings.Select(first);
    step->Root().Advance();
  }
  answerUntil("EbblingDaylight");
  EXPECT_EQ(line(), "Choose an action to pay with funds.") << "what is kept scores only with a trade post";
  // Lists the crafts left for a suit, followed by the active parts of each slot in order. One
  // craft with the first slot built reads "1", "InPlay", "InSupply", "InSupply".
  const auto rowOf = [](Suits suit) {
    std::vector<std::string> row;
    for (const TradePostRenderer* posts : Scenes::Main().FindAll<TradePostRenderer>()) {
      if (posts->suit != suit) continue;
      row.push_back(posts->craftsLeft->Text());
      for (const auto& slot : posts->slots)
        for (const char* part : {"InSupply", "InPlay", "Destroyed", "Used"})
          if (FindChild(*slot, part)->ActiveInHierarchy()) row.push_back(part);
    }
    return row;
  };

  clickButton("post");
  Suits suit = Suits::Invalid;
  click([&](const Sighted& each) {
    // The search stops at the first match, so the suit kept here is that of the target that gets
    // clicked.
    if (each.glows) suit = each.entity->GetAttributeValue(KavonAttributes::Suit, Suits::Invalid);
    return each.glows;
  });
  EXPECT_THAT(rowOf(suit), ElementsAre("1", "InPlay", "InSupply", "InSupply"));
  EXPECT_THAT(line(), testing::HasSubstr("Every 2 that you keep score a point"));
  // Any other suit will do to show that its row is untouched: Mouse if the post went to Fox,
  // otherwise Fox.
  EXPECT_THAT(rowOf(suit == Suits::Fox ? Suits::Mouse : Suits::Fox),
              ElementsAre("0", "InSupply", "InSupply", "InSupply"));

  clickButton("undo");
  EXPECT_THAT(rowOf(suit), ElementsAre("0", "InSupply", "InSupply", "InSupply"));
}

TEST_F(Guilds, TheOutcastIsTheSuitThatWasClicked) {
  start(VessaCult);
  answerUntil("ChooseOutcast");
  click([](const Sighted& each) {
    // The suit is read only for glowing targets, as && stops at the first false.
    return each.glows && each.entity->GetAttributeValue(KavonAttributes::Suit) == Suits::Mouse;
  });
  EXPECT_EQ(shown(VessaCult, "{TokensArea/OutcastType} {TokensArea/Suit}"), "Outcast Mouse");
}

TEST_F(Guilds, WhoHasPlayedDominanceIsPromisedNothingForGardensNorForAnotherSuchCard) {
  start(VessaCult);
  KavonPlayerEntity& cult = *Rules().GetPlayerForFaction(VessaCult);
  // Puts a choice from the cult's hand under the given prompt and returns the line shown for it,
  // so the same prompt can be compared before and after dominance is set.
  const auto ask = [&](const std::string& prompt) {
    const auto pick = std::make_shared<SelectedFrom>(cult.hand->Children(), Rules());
    pick->Ask(cult, prompt);
    Rules().Run("ask", pick);
    settle();
    return line();
  };
  EXPECT_EQ(ask(game::VessaPrompts::Score), "Choose a card to spend. The gardens of its suit score.");
  Rules().Run("dominance", ChangeAttribute(cult, KavonAttributes::ActivatedDominance, Suits::Fox));
  EXPECT_EQ(ask(game::VessaPrompts::Score), "Choose a card to spend. You score no more points.");
  EXPECT_EQ(ask("kavon.varne.abilities.ClaimDominanceAbility"),
            "Choose a card to spend. You can't play a second dominance card.");
}

}  // namespace
}  // namespace client::match
