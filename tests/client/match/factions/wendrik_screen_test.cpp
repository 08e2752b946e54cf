/*
 * Plays the Wendrik through the client and checks that items, quests, numbers and texts on screen
 * follow the rules. Most tests equip the seat, let the fixture lead the pawn to a clearing with a
 * ruin, and begin at the daylight question. From there they act by clicks, keys or submitted
 * selections, or change the rules by cheats, and compare the screen with fixed values or with the
 * player object of the rules. The last test instead plays a longer match with random answers and
 * compares both sides again and again.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <set>
#include <string>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/factions/wendrik/satchel.h"
#include "client/match/hud/hud_test.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/prompts/selection_prompts.h"
#include "client/match/renderers/value_renderers.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/views/unit_view.h"
#include "client/ui/views/update_manager.h"
#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/sequence.h"
#include "engine/match/match_thread.h"
#include "game/abilities/costs.h"
#include "game/attributes.h"
#include "game/cheat_utils.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/pieces.h"
#include "game/factions/wendrik/item_care.h"
#include "game/factions/wendrik/item_damage.h"
#include "game/factions/wendrik/wendrik_player.h"
#include "game/match/kavon_match.h"
#include "platform/app.h"
#include "platform/ui/toggle.h"
#include "runtime/clock.h"
#include "support/inspection/flaws.h"
#include "support/player/sight.h"

namespace client::match {
namespace {

using ItemTypes::Boot;
using ItemTypes::Crossbow;
using ItemTypes::GoldStack;
using ItemTypes::Hammer;
using ItemTypes::Sack;
using ItemTypes::Sword;
using ItemTypes::TeaPot;
using ItemTypes::Torch;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class WendrikScreen : public HudTest {
 protected:
  // Positions among the children of the board. The second one also tells the match settings in
  // which ruin the items of a test are hidden.
  static constexpr int middleForest = 14, foxRuin = 5;

  // Moves the pawn to the fox clearing with a ruin, where a warrior of the Ostrel stands.
  void StartDaylight(const std::function<void(KavonPlayerMatchInitData&)>& equip) {
    const auto settings = Settings({Person(Factions::Wendrik), Computer(Factions::OstrelBryx)});
    settings->kavonPlayers[0]->startingCharacter = WendrikCharacters::Mender;
    // This comes after the default character and before the start, so a test can still replace the
    // Mender, as the one about quests does.
    equip(*settings->kavonPlayers[0]);
    StartMatch(settings);
    Clock::Main().SetTimeScale(4);
    // The pawn goes to node 14 first and then to node 5. Each time the match is played until the
    // node is offered, since it cannot be submitted earlier.
    for (const int node : {middleForest, foxRuin}) {
      const EntityID place = Tree().Board()->Children()[node]->ID();
      PlayUntil([&] { return Offers(*Question(), place); });
      ASSERT_TRUE(KavonSelectionResponder::Get().AttemptSubmitSelection(place));
      RunFor(0.5);
    }
    PlayUntil([&] { return Question()->Kind() == "WendrikDaylight"; });
  }

  WendrikPlayer& Wanderer() const {
    return dynamic_cast<WendrikPlayer&>(*Rules().GetPlayerForFaction(Factions::Wendrik));
  }
  static SceneObject& ButtonOf(std::string_view ability) {
    const auto views = Hud("Own/Player/Abilities").FindAllBelow<EntityView>();
    const auto found = std::ranges::find(views, ability, [](auto* view) { return view->Data()->EntityName(); });
    return OrThrow(found == views.end() ? nullptr : *found).Object();
  }
  static std::string Stat(const std::string& name) { return TextOf(Hud("Own/Player/Panel/Stats"), name + "/Value"); }

  void GiveTurnTo(Factions faction) {
    const AccountID player = Rules().GetPlayerForFaction(faction)->accountID;
    // Only the attribute that names the current player is changed; the steps of a turn are not
    // played.
    Rules().Run(MatchThread::Cheats, ChangeAttribute(*Rules().playmat, KavonAttributes::CurrentTurnPlayer, player));
    RunFor(0.5);
  }

  // Returns the type of an item, or the name of any other entity.
  static std::string NameOf(const EntityComponent& entity) {
    const auto type = entity.GetAttributeValue(KavonAttributes::ItemType);
    return type ? EnumUtil::ToString(*type) : entity.GetOne<NameLookup>().Name();
  }
  static std::vector<std::string> Glowing() {
    std::vector<std::string> names;
    for (const Sighted& thing : ChoosableOnScreen())
      if (thing.glows) names.push_back(NameOf(*thing.entity));
    return names;
  }
  static std::size_t ShownInPrompt() { return dynamic_cast<EntitiesPrompt&>(*OpenPrompts().at(0)).Choices.size(); }

  // Clicks on what glows under this name, or on a button that says it.
  void Click(const std::string& name) {
    // The whole screen is searched for flaws before each click, so tests that click check their
    // screens along the way. A glowing thing is matched by its name and anything else by what it
    // says. The first match is taken: with two swords and a boot, "Sword" means the first sword.
    EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());
    const std::vector<Sighted> sighted = ChoosableOnScreen();
    const auto found = std::ranges::find_if(
        sighted, [&](const Sighted& thing) { return thing.glows ? NameOf(*thing.entity) == name : thing.Says(name); });
    ASSERT_NE(found, sighted.end()) << name;
    Platform::Main().Script().Click(found->point);
    RunFor(1);
    ASSERT_TRUE(Settle());
    RunFor(1);
  }

  // Each item as the views below the object show it: "Boot Exhausted".
  static std::multiset<std::string> ItemsShownIn(const SceneObject& top) {
    // A multiset, because equal items count one by one: two fresh boots have to give two entries.
    std::multiset<std::string> items;
    for (const UnitView* view : top.FindAllBelow<UnitView>()) {
      const SceneObject* tile = FindChild(view->Object(), "Picture");
      if (!tile || !Is(*view->Data(), KavonEntityFlags::Item)) continue;
      std::string item = NameOf(*view->Data());
      // The order of the words is fixed, so an item with both reads "Boot Exhausted Damaged",
      // exactly as ItemsOf spells it from the rules. Another order in one of the two would make
      // equal items differ. Both signs must exist below the tile, since the result of FindChild is
      // used unchecked.
      for (const std::string wear : {"Exhausted", "Damaged"})
        if (FindChild(*tile, wear)->ActiveSelf()) item += " " + wear;
      items.insert(item);
    }
    return items;
  }
  static std::multiset<std::string> ItemsOf(const WendrikPlayer& wanderer) {
    std::multiset<std::string> items;
    for (const Entity* item : wanderer.AllItems())
      items.insert(EnumUtil::ToString(ItemType(*item)) + (IsExhausted(*item) ? " Exhausted" : "") +
                   (IsDamaged(*item) ? " Damaged" : ""));
    return items;
  }
};

TEST_F(WendrikScreen, AllOpenQuestsAreShownAndTheChosenOneIsCompleted) {
  StartDaylight([](auto& seat) {
    seat.startingCharacter = WendrikCharacters::Agitator;
    seat.startingItems = {Torch, Hammer, Boot, Boot, TeaPot};
    seat.startingQuests = {archetypes::BootPairMouse, archetypes::TorchHammerFox, archetypes::TeaBootFox};
  });
  const auto shown = [](const char* part, const char* name) {
    std::vector<std::string> texts;
    for (const Label* label : Hud(part).FindAllBelow<Label>())
      if (label->Name() == name && label->Object().ActiveInHierarchy()) texts.push_back(label->Text());
    return texts;
  };
  const auto points = [shown] { return shown("Own/Player/Crafted/Quests", "Points"); };
  // Three quests are open, but the pawn stands in a fox clearing and one quest is for the mouse,
  // so only two can be completed here.
  EXPECT_EQ(TextOf(ButtonOf("WendrikQuestAbility"), "Sign/Times/Number"), "2");
  EXPECT_EQ(Stat("RefreshInHud"), "5");
  EXPECT_THAT(points(), ElementsAre("+1", "+1", "+1"));

  Click("quest");
  EXPECT_EQ(ShownInPrompt(), 3u);
  EXPECT_THAT(Glowing(), ElementsAre("Light the Forge", "Visit the Sick"));
  Click("Visit the Sick");
  Click("Score points");

  EXPECT_THAT(ItemsShownIn(SeatOf(Factions::Wendrik)),
              UnorderedElementsAre("Torch", "Hammer", "Boot", "Boot Exhausted", "TeaPot Exhausted"));
  EXPECT_EQ(Stat("RefreshInHud"), "3");
  EXPECT_EQ(Stat("QuestsDone"), "1");
  // With one fox quest done, the other is worth a point more. A new quest has filled the third
  // place, and its worth is left open because the test does not choose it.
  EXPECT_THAT(points(), ElementsAre("+1", "+2", testing::_));

  EXPECT_THAT(shown("Own/Player/Panel", "Next"), ElementsAre("1 aid: +1"));
  Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card wendrik hand roadbootsfox"));
  RunFor(0.5);
  const auto promises = [] {
    std::set<std::string> found;
    for (EntityTooltip* tooltip : Hud("Own/Player").FindAllBelow<EntityTooltip>())
      if (const std::string text = tooltip->GetLocalizedTooltip();
          text.find("score") != text.npos || text.find("point") != text.npos)
        found.insert(text);
    for (const UnitView* card : Hud("Own/Player").FindAllBelow<UnitView>())
      if (const std::string text = EntityValues().Fill(*card->Data(), "{CardText}"); text.find("score") != text.npos)
        found.insert(text);
    return found;
  };
  // A promise must be found first, or the empty result in the coalition would prove nothing. The
  // card put into the hand above supplies it.
  EXPECT_THAT(promises(), testing::Contains("Take a boot and score 1 point."));
  EntityComponent& wanderer = *Tree().GetPlayerByFaction(Factions::Wendrik);
  MutableAttributes coalition;
  coalition.SetAttribute(KavonAttributes::ActivatedDominance, Suits::Fox);
  // The coalition is set on the client's own copy of the player, not by an action of the rules, so
  // the test itself has to hand the player to the UpdateManager.
  wanderer.ModifyAttribute(coalition.GetAttribute(KavonAttributes::ActivatedDominance));
  UpdateManager::Get().Add(wanderer);
  RunFor(0.5);
  EXPECT_THAT(points(), ElementsAre("+0", "+0", "+0")) << "in a coalition";
  EXPECT_THAT(shown("Own/Player/Panel", "Next"), IsEmpty());
  EXPECT_THAT(promises(), IsEmpty());

  const auto promisesPoints = [](const EntityComponent* card) {
    return EntityValues().Fill(*card, "{CardText}").find("and score") != std::string::npos;
  };
  const auto& deck = Tree().GetPlaymatPile(EntityNames::Deck)->Children();
  // The texts depend on whose turn it is: on the Wendrik's own turn no card of the deck promises
  // points any more, while on the turn of the Ostrel some do.
  EXPECT_FALSE(std::ranges::any_of(deck, promisesPoints));
  GiveTurnTo(Factions::OstrelBryx);
  EXPECT_TRUE(std::ranges::any_of(deck, promisesPoints)) << "Somebody else may be using a card that nobody has";
}

TEST_F(WendrikScreen, WhoeverAidsAHostileFactionReadsThatItStaysSo) {
  StartDaylight([](auto& seat) { seat.startingItems = {Torch, Boot, Boot}; });
  Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card wendrik hand roadbootsfox"));
  for (Entity* marker : Wanderer().tokensArea->Children())
    Rules().Run(MatchThread::Cheats, ChangeAttribute(*marker, KavonAttributes::RelationshipStatus, 0));
  RunFor(0.5);
  Click("aid");
  // Takes the first choice offered until a prompt opens, but at most three times, so the loop ends
  // even if none appears. The ASSERT after it guards the access to the first prompt.
  for (int steps = 0; steps < 3 && OpenPrompts().empty(); ++steps) {
    const auto offered = Question()->As<IEntityListSelection>()->AvailableSelections();
    ASSERT_TRUE(KavonSelectionResponder::Get().AttemptSubmitSelection(offered.front()));
    ASSERT_TRUE(Settle());
  }
  ASSERT_FALSE(OpenPrompts().empty());
  EXPECT_EQ(OpenPrompts()[0]->PromptData->GetOne<BasicName>().Name(), "You aid Ostrel Bryx, who stay hostile");
  EXPECT_THAT(inspection::FlawsOnScreen(), IsEmpty());
}

TEST_F(WendrikScreen, WhoeverIsStruckWithoutABattleReadsByWhom) {
  StartDaylight([](auto& seat) { seat.startingItems = {Torch, Boot, Boot, Sword}; });
  GiveTurnTo(Factions::OstrelBryx);
  // The turn that it interrupts must not go on afterwards.
  const auto waitForEver = []() -> Steps<ActionPtr> {
    while (true) co_yield nullptr;
  };
  const auto strike = [&] {
    return ThreeHitsForWendriks({Wanderer().Wendrik()}, Rules().GetPlayerForFaction(Factions::OstrelBryx), false);
  };
  MatchThread& thread = Rules().GetThread(MatchThread::Main);
  // The waiting action goes in first and the strike on top of it, so the strike runs first and the
  // thread then stays with the wait. The other way round, the wait would hold up the strike.
  thread.PushAction(AsAction(waitForEver, Rules()));
  const ActionPtr striking = AsAction(strike, Rules());
  striking->context = Context(Wanderer());
  thread.PushAction(striking);
  thread.Run();
  PlayUntil([] { return !OpenPrompts().empty(); });
  EXPECT_EQ(OpenPrompts()[0]->PromptData->GetOne<BasicDescription>().Description(),
            "Ostrel Bryx strikes everybody else in your clearing.");
}

TEST_F(WendrikScreen, AKindThatWasFoundBeforeIsShownButCannotBeTaken) {
  StartDaylight([](auto& seat) {
    // One torch for each of the three explorations below.
    seat.startingItems = {Torch, Torch, Torch};
    seat.startingRuinItems = {{foxRuin, Sword}, {foxRuin, Sword}, {foxRuin, Boot}};
  });
  Click("explore");
  EXPECT_THAT(Glowing(), ElementsAre("Sword", "Sword", "Boot"));
  Click("Sword");
  Click("take");
  EXPECT_EQ(Stat("SwordsInHud"), "1");

  const auto knowsThatNothingIsLeft = [] {
    return ButtonOf("WendrikExploreAbility").Find<EntityTooltip>()->GetLocalizedTooltip() ==
           L::LT("tooltip.ability.wendrikexploreability.finds.nothing");
  };
  EXPECT_FALSE(knowsThatNothingIsLeft());
  Click("explore");
  // After the first sword is taken, the other sword and the boot are left: two are shown, but only
  // the boot glows. Once the boot is gone too, the sword alone is shown and nothing glows.
  EXPECT_EQ(ShownInPrompt(), 2u);
  EXPECT_THAT(Glowing(), ElementsAre("Boot"));
  Click("Boot");
  Click("take");

  EXPECT_TRUE(knowsThatNothingIsLeft());
  Click("explore");
  EXPECT_EQ(ShownInPrompt(), 1u);
  EXPECT_THAT(Glowing(), IsEmpty());
  Click("take none");
  EXPECT_EQ(Question()->Kind(), "WendrikDaylight");
  EXPECT_EQ(Wanderer().AllItems().size(), 5u);
}

TEST_F(WendrikScreen, ByKeysTheSecondPressTakesTheItemThatTheFirstHasChosen) {
  StartDaylight([](auto& seat) { seat.startingRuinItems = {{foxRuin, Sword}, {foxRuin, Boot}}; });
  const std::size_t before = Wanderer().AllItems().size();
  const auto stroke = [&](Key key) {
    Platform::Main().Script().Stroke(key);
    RunFor(4);
  };
  stroke(Key::Left);
  // The ability is submitted directly instead of being clicked, so the item is chosen and taken by
  // keys alone, without the pointer.
  ASSERT_TRUE(KavonSelectionResponder::Get().AttemptSubmitSelection(
      ButtonOf("WendrikExploreAbility").Find<EntityView>()->EntityId()));
  ASSERT_TRUE(Settle());
  RunFor(4);
  stroke(Key::Return);
  EXPECT_EQ(Wanderer().AllItems().size(), before);
  stroke(Key::Return);
  EXPECT_EQ(Wanderer().AllItems().size(), before + 1);
}

TEST_F(WendrikScreen, CoinsTellOfTheDrawOnlyWhenItChanges) {
  StartDaylight([](auto& seat) { seat.startingItems = {GoldStack, Boot}; });
  WendrikPlayer& wanderer = Wanderer();
  Entity* const coins = wanderer.goldArea->Children().front();
  const auto told = [&](game::ChainedAction::Sequence deed) {
    Rules().Run(MatchThread::Cheats, engine::AsSequence(engine::AsAction(std::move(deed), Rules()), "Any"));
    std::set<std::string> texts;
    // Looks forty times, a tenth of a second apart, because a text in the flight layer may be gone
    // by the time of a single look at the end. The set keeps a text that is seen in several looks
    // only once.
    for (int moment = 0; moment < 40; ++moment) {
      RunFor(0.1);
      for (const Label* label : ViewManager::Get().flightLayer->FindAllBelow<Label>())
        if (label->Text().starts_with("Draws")) texts.insert(label->Text());
    }
    return texts;
  };
  const auto damage = [&] { return game::DamageItems(&wanderer, {coins}); };
  const auto repair = [&] { return game::Repair(&wanderer, coins, {.logEntry = false}); };
  const auto refresh = [&] { return game::Refresh(&wanderer, coins); };
  const auto exhaust = [&]() -> Steps<ActionPtr> { co_yield Make<game::ExhaustItem>(GoldStack, Rules()); };
  // These steps build on each other and cannot be reordered. The coins add to the draw only while
  // they are neither damaged nor exhausted. After the exhaustion they are damaged as well, the
  // refresh removes just one of the two states, and only the final repair makes them count again.
  EXPECT_THAT(told(damage), ElementsAre("Draws fewer"));
  EXPECT_THAT(told(repair), ElementsAre("Draws more"));
  EXPECT_THAT(told(exhaust), ElementsAre("Draws fewer"));
  EXPECT_THAT(told(damage), IsEmpty()) << "they were exhausted already";
  EXPECT_THAT(told(refresh), IsEmpty()) << "they are still damaged";
  EXPECT_THAT(told(repair), ElementsAre("Draws more"));
}

TEST_F(WendrikScreen, AnOverfullSatchelSaysSoUntilItemsAreLeftBehind) {
  StartDaylight([](auto& seat) {
    seat.startingItems = {Sack, GoldStack, Boot, Boot, Boot, Sword, Sword, Sword, Hammer, Hammer, Torch, Crossbow};
  });
  const auto tooMany = [] { return TextOf(Hud("Own/Player/Panel/Faction/Pack/Satchel"), "TooMany/Number"); };
  // Twelve items are given. Without the sack and the coins, which have their own places, ten are
  // left for the satchel, so 2 too many means room for eight.
  EXPECT_EQ(tooMany(), "2");
  // One draw is the base, and the single stack of coins adds one.
  EXPECT_EQ(Stat("CardDrawInHud"), "+2");
  const SceneObject& satchel = Hud("Own/Player/Panel/Faction/Pack/Satchel");
  RestOn(OrThrow(FindChild(satchel, "TooMany")));
  ASSERT_TRUE(Shown());
  EXPECT_FALSE(ShownCovers(satchel));

  PlayUntil([&] { return Question()->Kind() == "WendrikDiscardChoice"; });
  RunFor(1);
  Click("Torch");
  Click("Crossbow");
  Click("leave");
  EXPECT_EQ(tooMany(), "");
  EXPECT_EQ(Wanderer().FreshItems(Torch) + Wanderer().FreshItems(Crossbow), 0);
}

TEST_F(WendrikScreen, TheSatchelNamesItsItemsOnDemandAndTheNumberOfThoseWithoutRoomLeadsThere) {
  StartDaylight([](auto& seat) { seat.startingItems = {Boot, Boot, Boot, Sword, Sword, Hammer, Torch}; });
  SceneObject& satchel = Hud("Own/Player/Panel/Faction/Pack/Satchel");
  const auto names = [&] {
    RunFor(0.5);
    std::vector<std::string> found;
    for (const Label* label : satchel.FindAllBelow<Label>())
      if (label->Name() == "Name") found.push_back(label->Text());
    return found;
  };
  EXPECT_THAT(names(), IsEmpty());
  satchel.FindBelow<ShowWendrikSatchel>()->Event_ShowSatchel();
  EXPECT_THAT(names(), UnorderedElementsAre("Boot", "Boot", "Boot", "Sword", "Sword", "Hammer", "Torch"));
  EXPECT_THAT(inspection::FlawsBelow(satchel), IsEmpty());
  satchel.FindBelow<Toggle>()->Flip();
  EXPECT_THAT(names(), IsEmpty());
}

TEST_F(WendrikScreen, APageOpensAboveAQuestionAndLeavesItStanding) {
  StartDaylight([](auto& seat) { seat.startingRuinItems = {{foxRuin, Sword}, {foxRuin, Boot}}; });
  Click("explore");
  Press(SeatOf(Factions::OstrelBryx));
  RunFor(1);
  // Nothing of the question may glow while the page covers it. The same two items glow again after
  // Escape, which shows that the question was neither answered nor cancelled.
  EXPECT_THAT(Glowing(), IsEmpty());

  Platform::Main().Script().Stroke(Key::Escape);
  RunFor(2);
  EXPECT_THAT(Glowing(), ElementsAre("Sword", "Boot"));
}

TEST_F(WendrikScreen, PanelAndDrawerKeepUpWithTheRules) {
  KavonPrefs().QuickBattle.Set(true);
  const auto settings =
      Settings({Person(Factions::Wendrik), Computer(Factions::SecondWendrik), Computer(Factions::OstrelBryx)});
  settings->kavonPlayers[0]->startingItems = {Boot, Boot, Sword, Sword, Torch, Hammer, TeaPot, GoldStack, Sack};
  // A high target keeps the match from being won while the loop still needs it.
  settings->scoreToWin = 99;
  StartMatch(settings);
  Clock::Main().SetTimeScale(10);
  const Factions own = *Tree().GetActiveLocalPlayer()->GetAttributeValue(KavonAttributes::Faction);
  std::set<std::string> seen;
  const auto isInjured = [&] {
    return std::ranges::any_of(seen, [](const std::string& item) { return item.find("Damaged") != item.npos; });
  };
  // Plays at least 70 steps and then up to 300 until a damaged item has been seen. Settle comes
  // last in the condition, so a round looks at a match at rest, and one that does not settle ends
  // the loop. The random answer stands in the loop header because continue would skip it in the
  // body, leaving questions of other kinds unanswered.
  for (int step = 0; (step < 70 || (step < 300 && !isInjured())) && Settle(); ++step, AnswerAtRandom()) {
    if (Question()->Kind() != "WendrikDaylight") continue;
    for (const Factions faction : {Factions::Wendrik, Factions::SecondWendrik}) {
      auto& wanderer = dynamic_cast<WendrikPlayer&>(*Rules().GetPlayerForFaction(faction));
      const auto shown = ItemsShownIn(SeatOf(faction));
      // An ASSERT, because once screen and rules have drifted apart, the later steps would mostly
      // report the same difference again.
      ASSERT_EQ(shown, ItemsOf(wanderer)) << step;
      seen.insert(shown.begin(), shown.end());
      if (faction != own) continue;

      EXPECT_EQ(Stat("SwordsInHud"), std::to_string(wanderer.UndamagedSwords()));
      EXPECT_EQ(Stat("RefreshInHud"), std::to_string(wanderer.GetRefreshAmount()));
      EXPECT_EQ(Stat("CardDrawInHud"), "+" + std::to_string(1 + wanderer.AdditionalDraws()));
      const bool mayAid = IsLive(ButtonOf("WendrikAidAbility"));
      // An aid takes a card and an unexhausted item, so the smaller number is the limit: 2 cards
      // and 5 items give 2. While the button is dead, it may not show a number.
      const auto aids = std::min(wanderer.GetCardsForAiding().size(), wanderer.GetAllUnexhaustedItems().size());
      EXPECT_EQ(TextOf(ButtonOf("WendrikAidAbility"), "Sign/Times/Number"), mayAid ? std::to_string(aids) : "");
    }
  }
  // Without an injury on the way, the comparisons above would not have covered damaged items.
  EXPECT_TRUE(isInjured());
}

}  // namespace
}  // namespace client::match
