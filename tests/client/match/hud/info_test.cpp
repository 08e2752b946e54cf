/*
 * Plays matches through the HUD with a scripted mouse, finger and keys, and checks what tooltips,
 * enlarged cards, log, shop and music tell the player. Most tests start at the first free choice
 * of action, reached by StartDaylight, and then alternate between an input, a stretch of run time
 * and a look at the texts or areas on the screen. The waiting times are part of what is tested, as
 * tooltips, music and marks depend on them. Where a test needs a rare state, it changes the entity
 * tree or adds log lines directly instead of playing up to it.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <vector>

#include "client/core/data/text_data.h"
#include "client/match/camera/camera_locations.h"
#include "client/match/log/kavon_action_log.h"
#include "client/match/magnifier/beside.h"
#include "client/match/magnifier/zarq_manager.h"
#include "client/match/selection/hints.h"
#include "client/match/selection/surroundings.h"
#include "client/match/shop/shop.h"
#include "client/match/tooltips/sources.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/audio/background_audio.h"
#include "client/ui/views/container_view.h"
#include "client/ui/views/unit_view.h"
#include "engine/tc_attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/cheat_utils.h"
#include "game/entities/entity_names.h"
#include "game/match/kavon_match.h"
#include "game/rules/kavon_game_log.h"
#include "hud_test.h"
#include "platform/app.h"
#include "platform/scene/canvas.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/event_system.h"
#include "platform/ui/rich_text.h"
#include "support/inspection/flaws.h"
#include "support/player/sight.h"

namespace client::match {
namespace {

using testing::AllOf;
using testing::Contains;
using testing::HasSubstr;
using testing::MatchesRegex;
using testing::Not;

// The expected corners follow from a gap of 10 to the anchor and a margin of 20 to the screen's
// sides. In the first case the anchor's middle is x = 450, so a box 200 wide starts at 350, and
// its bottom is 150 + 10 = 160. In the second there is no room above, so y = 540 - 10 - 80 = 450,
// and x is held at 1000 - 20 - 200 = 780.
TEST(CornerBeside, ABoxGoesAboveOrBelowOrAsideAndStaysOnTheScreen) {
  const struct {
    Rect anchor;
    vec2 box, corner;
  } cases[] = {
      {{400, 100, 100, 50}, {200, 80}, {350, 160}},    // above
      {{940, 540, 50, 50}, {200, 80}, {780, 450}},     // below, and in from the right
      {{0, 0, 50, 50}, {200, 80}, {20, 60}},           // in from the left
      {{700, 200, 100, 200}, {200, 300}, {490, 150}},  // aside, towards the middle
      {{100, 200, 100, 200}, {200, 700}, {210, -120}}  // too high: its top is kept
  };
  // In the last case the box is taller than the screen: its top is held at 600 - 20 = 580, which
  // puts its corner at 580 - 700 = -120.
  for (const auto& [anchor, box, corner] : cases) EXPECT_EQ(CornerBeside(anchor, box, {1000, 600}), corner) << anchor.x;
}

class MatchInfo : public HudTest {
 protected:
  // The prompt is compared as a whole, so questions with any other wording are passed on the way.
  void StartDaylight() {
    StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
    PlayUntil([] { return TextOf(Hud("PromptLine"), "Frame/Text") == "Choose an action."; });
  }
  // The name must belong to an ability that the panel shows at the time of the call.
  static SceneObject& Ability(std::string_view name) {
    const auto views = Hud("Own/Player/Abilities").FindAllBelow<EntityView>();
    return (*std::ranges::find(views, name, [](auto* view) { return view->Data()->EntityName(); }))->Object();
  }
  // Goes through the pointer, which stays on the object afterwards. Tests of tooltips depend on
  // that, so Press can't stand in for it.
  void Click(const SceneObject& object) {
    Platform::Main().Script().Click(PointOn(object));
    RunFor(0.6);
  }
  // Takes nullptr as "nothing is open" and gives an empty list, so that a missing tooltip fails an
  // expectation on its texts in the ordinary way.
  static std::vector<std::string> TextsIn(const SceneObject* top) {
    std::vector<std::string> texts;
    if (top)
      for (const Label* label : top->FindAllBelow<Label>()) texts.push_back(label->Text());
    return texts;
  }
};

TEST_F(MatchInfo, ATooltipOpensAfterARestAlsoOnADimmedButtonAndUnlessALessonForbidsIt) {
  StartDaylight();
  Press(Ability("RecruitAbility"));
  ASSERT_TRUE(Settle());
  ASSERT_FALSE(IsLive(Ability("RecruitAbility")));
  // After 0.2 seconds it is too early; the 0.3 seconds that follow make up the half second after
  // which the tooltip has to be open.
  RestOn(Ability("RecruitAbility"), 0.2);
  EXPECT_FALSE(Shown());
  RunFor(0.3);
  EXPECT_THAT(TextsIn(Shown()), Contains(HasSubstr("recruiter")));

  // The click puts the tooltip away, and the pointer still lying there must not bring it back,
  // however long it rests.
  Click(Ability("RecruitAbility"));
  EXPECT_FALSE(Shown());
  RunFor(2);
  EXPECT_FALSE(Shown());

  RestOn(Hud("Undo"));
  EXPECT_THAT(TextsIn(Shown()), Contains(HasSubstr("Takes back")));
  EXPECT_FALSE(ShownCovers(Hud("Own/Player/Abilities"))) << "the abilities above it can still be read";
  // A battle does this when it opens.
  Scenes::Main().FindAll<ZarqManager>().at(0)->PutAway();
  // The pointer hasn't left Undo, so being put away has to outlast two more seconds of rest.
  RunFor(2);
  EXPECT_FALSE(Shown());
  // Besides showing that the prompt has no tooltip, this takes the pointer off Undo, so that the
  // last rest below is a new arrival there.
  RestOn(Hud("PromptLine"));
  EXPECT_FALSE(Shown());

  // The ban is put on the playmat first, and then a selection entity with FilterDone set is
  // introduced. Both are in place before the pointer arrives, so the closed tooltip is due to them
  // and not to a short rest.
  Tell(*Tree().Playmat(), KavonAttributes::TutorialDisabledActions, std::vector<std::string>{"Tooltips"});
  Tell(Tree().Introduce(Tree().Add(EntityID::New(), {}, {}).ID(), EntityNames::SelectionAttrsEnt, {}),
       CoreAttributes::FilterDone, true);
  RestOn(Hud("Undo"));
  EXPECT_FALSE(Shown());
}

TEST_F(MatchInfo, AnOpenTooltipFollowsWhatItIsAbout) {
  StartDaylight();
  // Looked up by key, so the test holds when the wording changes.
  const std::string lacking = L::LT("tooltip.ability.recruitability.off");
  RestOn(Ability("RecruitAbility"));
  ASSERT_TRUE(Shown());
  EXPECT_THAT(TextsIn(Shown()), Not(Contains(HasSubstr(lacking))));
  // Press leaves the pointer alone, so the same tooltip stays open and has to change its text by
  // itself once the ability is off.
  Press(Ability("RecruitAbility"));
  ASSERT_TRUE(Settle());
  EXPECT_THAT(TextsIn(Shown()), Contains(HasSubstr(lacking)));
}

TEST_F(MatchInfo, AFingerThatHasReadATooltipPressesNothing) {
  StartDaylight();
  const SceneObject& log = *FindChild(Hud("Corner/Log"), "Panel");
  // A swipe that ends where it began is a touch held still for the given number of frames.
  const auto touch = [&](int frames) {
    const vec2 button = PointOn(Hud("Corner/ShowLog"));
    Platform::Main().Script().Swipe(button, button, frames);
    Platform::Main().RunScript();
    RunFor(0.5);
  };
  // Sixty frames are long enough to read the tooltip, so lifting the finger must not open the log.
  // Three frames are a tap and do open it.
  touch(60);
  EXPECT_FALSE(log.ActiveSelf());
  touch(3);
  EXPECT_TRUE(log.ActiveSelf());
}

TEST_F(MatchInfo, TheMusicChangesWithAPhaseThatLasts) {
  StartDaylight();
  // Sets the phase, lets it last for the given time and names the track that then plays.
  const auto musicAfter = [&](Phases phase, double seconds) {
    Tell(*Tree().Playmat(), KavonAttributes::Phase, phase);
    RunFor(seconds);
    return Finder::FindOrThrow<BackgroundAudio>().ActiveTrack("Music");
  };
  EXPECT_EQ(musicAfter(Phases::Evening, 4), "FallEvening");
  // One second of Birdsong is too short to change the track, so the evening's music goes on. The
  // four seconds of the other two phases are enough.
  EXPECT_EQ(musicAfter(Phases::Birdsong, 1), "FallEvening");
  EXPECT_EQ(musicAfter(Phases::Daylight, 4), "Fall");
}

TEST_F(MatchInfo, OnlyACardThatLiesOpenIsEnlargedAndOnlyWhileItIsThere) {
  // Two persons share the device here, so handing it on turns the hand in view into a secret one.
  StartMatch(Settings({Person(Factions::OstrelBryx), Person(Factions::SkerraDynasties)}));
  ASSERT_TRUE(Settle());
  const CardZarq& card = *Hud("Own/Player/Hand").FindAllBelow<CardZarq>().back();
  RestOn(*FindChild(card.Object(), "Paper"));
  ASSERT_TRUE(Shown());
  EXPECT_EQ(Shown()->FindBelow<UnitView>()->Data(), card.CardAtRest());
  EXPECT_THAT(TextsIn(Shown()), Contains(TextOf(card.Object(), "Paper/Title")));

  // The device is handed on under a mouse that lies still.
  Tree().SetActiveLocalPlayer(Player(Factions::SkerraDynasties).OwningPlayerID());
  Hud("Own").FindAbove<PlayerUILoader>()->InitFromContext({Tree()});
  RunFor(0.1);
  // The pointer hasn't moved, so the enlarged card has to close because its owner is no longer the
  // one looking.
  EXPECT_FALSE(Shown());

  const EntityComponent* secret = Tree().GetPlayerPile(Factions::OstrelBryx, EntityNames::Hand);
  // With an empty hand the loop below would pass without having checked a card.
  ASSERT_FALSE(secret->Children().empty());
  // Looks at the faces in the whole scene, not just those in the hand. A face that gives no card
  // at rest reveals nothing and is passed over.
  for (const CardZarq* each : Scenes::Main().FindAll<CardZarq>())
    if (const EntityComponent* open = each->CardAtRest()) EXPECT_NE(open->Parent(), secret);
}

TEST_F(MatchInfo, TheDifficultyOfAnAutomatedOpponentIsEnlargedAsTheCardThatItIs) {
  StartMatch(Settings({Person(Factions::FenlowAlliance), Computer(Factions::MechanicalOstrel)}));
  const EntityComponent* pile = Tree().GetPlayerPile(Factions::MechanicalOstrel, EntityNames::TickwellPersonality);
  ASSERT_FALSE(pile->Children().empty());
  // Enlarges the entity directly, so the test needs neither a pointer nor a face of this card on
  // the HUD.
  const SceneObject& enlarged = Scenes::Main().FindAll<ZarqManager>().at(0)->Enlarge(*pile->Children()[0]);
  RunFor(0.1);
  EXPECT_THAT(TextsIn(&enlarged), Contains("Difficulty"));
}

TEST_F(MatchInfo, TheTooltipOfWhatIsSelectedOpensUntilAKeyPutsItAway) {
  StartDaylight();
  // A key is stroked before the selection, so that keys and not the mouse are the latest input
  // when the waiting begins.
  Platform::Main().Script().Stroke(Key::Right);
  RunFor(0.3);
  EventSystem::Current()->Select(&Hud("Corner/Shop"));
  // As with the pointer, 0.2 seconds are too short and 0.5 in total are enough.
  RunFor(0.2);
  EXPECT_FALSE(Shown());
  RunFor(0.3);
  EXPECT_THAT(TextsIn(Shown()), Contains(HasSubstr("item supply")));
  Platform::Main().Script().Stroke(Key::F1);
  RunFor(0.5);
  EXPECT_FALSE(Shown());
  // Having been put away once must not silence the tooltips for good: after a second stroke, the
  // next selected button explains itself again.
  Platform::Main().Script().Stroke(Key::F1);
  EventSystem::Current()->Select(&Hud("Corner/Settings"));
  RunFor(0.5);
  EXPECT_THAT(TextsIn(Shown()), Contains(HasSubstr("Settings")));
}

TEST_F(MatchInfo, AButtonThatTurnsGreyUnderTheFocusExplainsItselfOnlyToWhoGoesThere) {
  StartDaylight();
  // Turns Undo grey without needing a state of the match in which nothing can be taken back.
  KavonPrefs().AllowUndo.Set(false);
  Platform::Main().Script().Stroke(Key::Right);
  RunFor(0.3);
  SceneObject& button = Hud("Undo");
  ASSERT_FALSE(IsLive(button));
  // This selection is made by code, as when the focus merely happens to be there. Even a full
  // second must not open a tooltip.
  EventSystem::Current()->Select(&button);
  RunFor(1);
  EXPECT_FALSE(Shown());
  // The focus is set next to Undo, so that a single stroke to the left goes there by the player's
  // own doing.
  EventSystem::Current()->Select(&Hud("PhaseButton"));
  Platform::Main().Script().Stroke(Key::Left);
  RunFor(1);
  // If the stroke led elsewhere, the tooltip found below would belong to another button.
  ASSERT_EQ(EventSystem::Current()->Selected(), &button);
  EXPECT_TRUE(Shown());
}

TEST_F(MatchInfo, ACardUnderTheFocusIsEnlargedUntilAKeyPutsItAway) {
  StartDaylight();
  Platform::Main().Script().Stroke(Key::Right);
  RunFor(0.3);
  const CardZarq& card = *Hud("Own/Player/Hand").FindAllBelow<CardZarq>().front();
  // The hint is held by the subscription, so the variable has to live until the end of the test.
  const Subscription glow = KavonHintManager::Get().Hold(card.CardAtRest()->ID(), Hints::Strong);
  RunFor(0.1);
  EventSystem::Current()->Select(&card.Object().FindBelow<Selectable>()->Object());
  RunFor(0.5);
  ASSERT_TRUE(Shown());
  // Compares the entities themselves, so another card with the same title wouldn't do.
  EXPECT_EQ(Shown()->FindBelow<UnitView>()->Data(), card.CardAtRest());
  Platform::Main().Script().Stroke(Key::F1);
  RunFor(0.2);
  EXPECT_FALSE(Shown());
}

TEST_F(MatchInfo, WhileOthersPlayACardIsEnlargedOnlyForWhoGoesThere) {
  StartDaylight();
  Platform::Main().Script().Stroke(Key::Right);
  RunFor(0.3);
  // The offer is withdrawn before the turn passes to the opponent, so no question of the player's
  // own is left open while the focus moves.
  Selection::Get().EndOfferSilently();
  Tell(*Tree().Playmat(), KavonAttributes::CurrentTurnPlayer, Player(Factions::SkerraDynasties).OwningPlayerID());
  const auto cards = Hud("Own/Player/Hand").FindAllBelow<CardZarq>();
  // The first card gets the focus from code and stays small. The stroke to the right then moves on
  // to the second, and that one is enlarged.
  EventSystem::Current()->Select(&cards.at(0)->Object().FindBelow<Selectable>()->Object());
  RunFor(0.5);
  EXPECT_FALSE(Shown());
  Platform::Main().Script().Stroke(Key::Right);
  RunFor(0.5);
  ASSERT_TRUE(Shown());
  EXPECT_EQ(Shown()->FindBelow<UnitView>()->Data(), cards.at(1)->CardAtRest());
}

TEST_F(MatchInfo, ARuinTellsItsItemsOnlyToThoseWhoHaveSeenThem) {
  StartMatch(Settings({Person(Factions::Wendrik), Computer(Factions::OstrelBryx)}));
  ASSERT_TRUE(Settle());
  for (RuinsTooltipSource* source : Scenes::Main().FindAll<RuinsTooltipSource>()) {
    EntityComponent* ruin = source->Object().Find<EntityView>()->Data();
    // A view may have no entity behind it; the search goes on until a ruin with one is found.
    if (!ruin) continue;
    // An empty ruin would have no item to tell, whoever had seen it, so one is moved in.
    if (ruin->Children().empty()) Move(*Tree().GetPlaymatPile(EntityNames::ItemArea)->Children()[0], *ruin);
    // The person at the screen plays Wendrik. The first round names only the opponent as having
    // seen the items, so no sprite may appear; the second replaces that list with Wendrik alone,
    // and the sprite has to be there.
    for (const Factions seer : {Factions::OstrelBryx, Factions::Wendrik}) {
      Tell(*ruin, KavonAttributes::ContentsSeenByPlayers, std::vector{Player(seer).ID()});
      EXPECT_EQ(source->GetLocalizedTooltip().find("<sprite") != std::string::npos, seer == Factions::Wendrik);
    }
    // One ruin is enough. Reaching the end of the loop means that none was shown, which counts as
    // a failure.
    return;
  }
  FAIL() << "No ruin is shown";
}

TEST_F(MatchInfo, AnItemTellsWhoeverHasCraftedItThatAWandererCanTakeIt) {
  const std::string isForTrade = L::LT("tooltip.item.fortrade");
  // The first opponent is the counterexample: without a wanderer in the match the crafted item
  // says nothing about trade. Both Wendrik and Wendbot make the text appear.
  for (const Factions opponent : {Factions::SkerraDynasties, Factions::Wendrik, Factions::Wendbot}) {
    StartMatch(Settings({Person(Factions::OstrelBryx), Computer(opponent)}));
    ASSERT_TRUE(Settle());
    EntityComponent& item = *Tree().GetPlaymatPile(EntityNames::ItemArea)->Children()[0];
    const auto tooltip = [&] { return EntityValues().Fill(item, "{ItemState}"); };
    // Before it is crafted the item lies in the common area and says nothing, whoever the opponent
    // is.
    EXPECT_EQ(tooltip(), "");
    Move(item, *Tree().GetPlayerPile(Factions::OstrelBryx, EntityNames::ItemArea));
    EXPECT_EQ(tooltip(), opponent == Factions::SkerraDynasties ? "" : isForTrade);
  }
}

TEST_F(MatchInfo, TheLogCallsTheSecondWandererByTheNameOnTheBoards) {
  StartMatch(Settings({Person(Factions::Wendrik), Computer(Factions::SecondWendrik), Computer(Factions::OstrelBryx)}));
  PlayUntil([] { return TextOf(Hud("PhaseButton"), "Label") == "To Evening"; });
  const auto wanderer = [this](Factions faction) -> const Entity& { return *Rules().GetPlayerForFaction(faction); };
  const Entity &first = wanderer(Factions::Wendrik), &second = wanderer(Factions::SecondWendrik);
  KavonGameLog entry("Log.Aid");
  // Each of the two is once the one who aids and once the one aided, because a name could be right
  // in one place and wrong in the other.
  entry.WithFaction(second).WithFaction2(first).SetAttribute(TCAttributes::LogIndex, 1000);
  KavonGameLog reverse("Log.Aid");
  reverse.WithFaction(first).WithFaction2(second).SetAttribute(TCAttributes::LogIndex, 1001);
  Click(Hud("Corner/ShowLog"));
  Hud("Corner/Log").Find<KavonActionLog>()->AddLogs({{entry.Snapshot()}, {reverse.Snapshot()}});
  const std::vector<std::string> texts = TextsIn(&Hud("Corner/Log"));
  // The pattern has to match the whole text, so the open ends and gaps leave room for markup
  // around the names.
  EXPECT_THAT(texts, Contains(MatchesRegex(".*Second Wendrik.* to aid .*Wendrik the .*")));
  EXPECT_THAT(texts, Contains(MatchesRegex(".*Wendrik the .* to aid .*Second Wendrik.*")));
  EXPECT_THAT(texts, Contains(MatchesRegex(".*Second Wendrik.* sets out as .*")));
}

TEST_F(MatchInfo, TheLogFollowsTheMatchAndMarksWhatWasTakenBackWhetherItIsOpenOrNot) {
  // Counts texts and not actions, since one action may write several lines.
  const auto takenBack = [] {
    return std::ranges::count_if(TextsIn(&Hud("Corner/Log")),
                                 [](const std::string& text) { return text.find("Taken back") != text.npos; });
  };
  const auto recruitAndUndo = [&] {
    Press(Ability("RecruitAbility"));
    Settle();
    Press(Hud("Undo"));
    Settle();
  };
  // The first undo happens while the log is closed and the second while it is open, so both ways
  // of keeping up are covered.
  StartDaylight();
  recruitAndUndo();
  Click(Hud("Corner/ShowLog"));
  const auto once = takenBack();
  EXPECT_GT(once, 0);

  recruitAndUndo();
  Press(Ability("RecruitAbility"));
  ASSERT_TRUE(Settle());
  // If the first undo marked two lines, four are expected now. The third recruiting stands and
  // must add none, which the last line confirms.
  EXPECT_EQ(takenBack(), 2 * once);
  const std::vector<std::string> texts = TextsIn(&Hud("Corner/Log"));
  EXPECT_THAT(texts.back(), AllOf(HasSubstr("recruit"), Not(HasSubstr("Taken back"))));
  EXPECT_THAT(texts, Not(Contains(HasSubstr("was taken back"))));

  // A row shows a copy of its card, wherever that is by now.
  const EntityComponent* card = Tree().GetPlayerPile(Factions::SkerraDynasties, EntityNames::Hand)->Children()[0];
  GameLog entry("Log.Reshuffle");
  // The high index puts the made line last, which is why the last card face in the log is the one
  // to rest on.
  entry.SetAttribute(TCAttributes::LogIndex, 1000);
  entry.SetAttribute(KavonAttributes::ActionLogCard, card->ID());
  Hud("Corner/Log").Find<KavonActionLog>()->AddLogs({{entry.Snapshot()}});
  RunFor(0.5);
  RestOn(Hud("Corner/Log").FindAllBelow<CardZarq>().back()->Object());
  ASSERT_TRUE(Shown());
  // The enlarged card has to be an entity of its own with the name of the original, which still
  // lies in the opponent's hand.
  const EntityID copy = RealID(*Shown()->FindBelow<UnitView>()->Data());
  EXPECT_NE(copy, card->ID());
  EXPECT_THAT(TextsIn(Shown()), Contains(card->GetOne<NameLookup>().Name()));

  Click(Hud("Corner/Log/Panel/Close"));
  EXPECT_TRUE(TextsIn(&Hud("Corner/Log")).empty());
  // The copy belongs to the open log and has to leave the tree with it, or closed logs would leave
  // entities behind.
  EXPECT_FALSE(Tree().Find(copy));
}

TEST_F(MatchInfo, TheShopShowsTheSupplyTheOpenCardsAndTheDiscardsAndStaysClosed) {
  StartDaylight();
  EntityComponent& deck = *Tree().GetPlaymatPile(EntityNames::Deck);
  EntityComponent& open = *deck.Children()[0];
  // `open` is a reference to the entity and not to a place in the deck, so it stays the same card
  // after the move.
  Move(open, *Tree().GetPlaymatPile(EntityNames::DominanceArea));
  RunFor(0.25);
  // Together with the time that Move runs, the crown is measured about 0.35 seconds after the card
  // has come.
  EXPECT_GT(TransformOf(Hud("Discard/Open/Crown")).LocalScale().x, 1.2);
  // The front card is taken each time, as the deck closes up after a move. Seven cards go, which
  // is the number of choices expected in the discards below.
  for (int card = 0; card < 7; ++card) Move(*deck.Children()[0], *Tree().GetPlaymatPile(EntityNames::Discard));

  Click(Hud("Discard/Open/Crown"));
  ShopPromptBehaviour& shop = *Scenes::Main().FindAll<ShopPromptBehaviour>().at(0);
  const auto viewsOf = [&](std::string_view way) {
    return FindChild(shop.Object(), way)->Find<ContainerView>()->Views();
  };
  EXPECT_EQ(viewsOf("Panel/Piles/Items/Pile").size(), 12);
  EXPECT_EQ(viewsOf("Panel/Piles/Dominance/Pile").at(0)->Data(), &open);
  EXPECT_THAT(TextsIn(&shop.Object()), Not(Contains(HasSubstr("as a team"))));

  // A card that a question offers also glows in the shop.
  const Subscription offer = KavonHintManager::Get().Hold(open.ID(), Hints::Strong);
  RunFor(0.1);
  EXPECT_TRUE(std::ranges::any_of(ChoosableOnScreen(),
                                  [&](const Sighted& each) { return each.glows && each.entity == &open; }));

  // Asked for twice in a row, the discards may still open only once. A second prompt would show in
  // the count after the first Escape.
  shop.Event_OnViewDiscard();
  shop.Event_OnViewDiscard();
  RunFor(0.6);
  EXPECT_EQ(dynamic_cast<SelectCardPrompt&>(*OpenPrompts().back()).Choices.size(), 7);
  // The first Escape closes the discards and leaves the shop; the second closes the shop as well,
  // and nothing may open again within the second that follows.
  for (const std::size_t left : {1, 0}) {
    Platform::Main().Script().Stroke(Key::Escape);
    RunFor(1);
    EXPECT_EQ(OpenPrompts().size(), left);
  }
}

TEST_F(MatchInfo, TheShopOfATeamHasItsRules) {
  const auto settings = Settings(
      {Person(Factions::FenlowAlliance), Person(Factions::SkerraDynasties), Computer(Factions::MechanicalOstrel)});
  // The mode has to be set before the match starts, since the match is built from these settings.
  settings->SetCooperativeMode(true);
  StartMatch(settings);
  ASSERT_TRUE(Settle());
  // Outside a challenge its button can't be used; the next test covers the opposite.
  EXPECT_FALSE(IsLive(Hud("Drawers/Challenge")));
  Press(Hud("Corner/Shop"));
  // The first phrase may stand inside a longer text, while the two headings have to be the whole
  // text of a label.
  EXPECT_THAT(TextsIn(&Scenes::Main().FindAll<ShopPromptBehaviour>().at(0)->Object()),
              AllOf(Contains(HasSubstr("as a team")), Contains("Item Supply"), Not(Contains("Dominance Cards"))));
}

TEST_F(MatchInfo, AChallengeTellsItsGoalFromTheHud) {
  const auto settings = Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)});
  settings->gameType = "Challenge";
  settings->category = "challenge.presents";
  settings->description = "challenge.presents.normal";
  settings->difficulty = "Normal";
  StartMatch(settings);
  ASSERT_TRUE(Settle());
  RestOn(Hud("Drawers/Challenge"));
  // The goal can be read from the tooltip alone, before the click opens the prompt.
  EXPECT_THAT(TextsIn(Shown()), Contains(HasSubstr("presents appear")));
  Click(Hud("Drawers/Challenge"));
  EXPECT_EQ(OpenPrompts().size(), 1);
  // Inspects the whole screen, so the open prompt is checked together with the HUD around it.
  EXPECT_THAT(inspection::FlawsOnScreen(), testing::IsEmpty());
}

TEST_F(MatchInfo, KeysGoIntoTheLogAsItOpensAndBackAsItCloses) {
  StartDaylight();
  const auto stroke = [&](Key key) {
    Platform::Main().Script().Stroke(key);
    RunFor(0.5);
  };
  const auto selected = [] { return EventSystem::Current()->Selected(); };
  const SceneObject& log = Hud("Corner/Log");
  // Forty lines are more than the log lays out at once, which the step to older lines below
  // depends on.
  for (int index = 1; index <= 40; ++index) {
    GameLog entry("Log.Reshuffle");
    entry.SetAttribute(TCAttributes::LogIndex, 1000 + index);
    log.Find<KavonActionLog>()->AddLogs({{entry.Snapshot()}});
  }
  stroke(Key::Left);
  EventSystem::Current()->Select(&Hud("Corner/ShowLog"));
  stroke(Key::Return);
  // Opening the log with a key has to take the focus along into it.
  ASSERT_TRUE(selected()->IsBelow(log));
  const std::size_t newest = selected()->SiblingIndex();
  // Rows run from old to new, so the newest is the last child and the focus starts there.
  EXPECT_EQ(newest + 1, selected()->Parent()->Children().size());
  // There is nothing below the newest row, and the focus must not slip out to the HUD.
  stroke(Key::Down);
  EXPECT_TRUE(selected()->IsBelow(log));
  // If the newest row is at index 19, it takes 19 strokes to reach the first.
  for (std::size_t above = newest; above > 0; --above) stroke(Key::Up);
  EXPECT_EQ(selected()->SiblingIndex(), 0) << "what the log covers is in nobody's way";
  // Held by reference, because its index is about to change.
  const Ref<SceneObject> first = selected();
  // If ten older rows come in above, the row that was first moves to index 10 and the focus goes
  // to index 9, directly above it.
  stroke(Key::Up);
  EXPECT_GT(first->SiblingIndex(), 0) << "older ones have come above it";
  EXPECT_EQ(selected()->SiblingIndex() + 1, first->SiblingIndex());
  stroke(Key::Escape);
  // Closing hands the focus back to the button that opened the log, so the keys go on from there.
  EXPECT_EQ(selected(), &Hud("Corner/ShowLog"));
}

TEST_F(MatchInfo, TheLogShowsABuildingByItsClearingWhileItStands) {
  StartDaylight();
  const EntityComponent* sawmill = nullptr;
  // Goes through the pieces in the clearings, so what it finds stands on the map; the spare one is
  // taken from the player's pile.
  for (const EntityComponent* clearing : Tree().Clearings())
    for (const EntityComponent* piece : clearing->Children())
      if (piece->GetAttributeValue(KavonAttributes::BuildingType) == BuildingTypes::Sawmill) sawmill = piece;
  const EntityComponent* spare = Tree().GetPlayerPile(Factions::OstrelBryx, EntityNames::Sawmills)->Children()[0];
  int index = 1000;
  // The order matters: the spare building gets the lower index and the standing one the higher, so
  // their rows are the last but one and the last.
  for (const EntityComponent* place : {spare, sawmill}) {
    GameLog entry("Log.Reshuffle");
    entry.SetAttribute(TCAttributes::LogIndex, ++index);
    entry.SetAttribute(KavonAttributes::ZoomArea, place->ID());
    Hud("Corner/Log").Find<KavonActionLog>()->AddLogs({{entry.Snapshot()}});
  }
  const vec3 clearing = TransformOf(ViewManager::Get().FindContainer(sawmill->Parent()->ID())->Object()).Position();
  auto& camera = CameraControlProvider::Get();
  // Aims at the point opposite the clearing, kept within the camera's bounds and at its least
  // height, so that as little as possible of the map is in view.
  camera.Place(camera.Bounded({{-clearing.x, -clearing.z}, camera.minHeight}));
  // If the clearing were in view already, the click below would prove nothing.
  ASSERT_FALSE(CameraLocationManager::Get().SeesWell(clearing));
  Click(Hud("Corner/ShowLog"));
  const auto rows = Hud("Corner/Log").FindAllBelow<KavonActionLogEntry>();
  // The spare building is in no clearing, so its row has nothing to lead to.
  EXPECT_FALSE((*(rows.end() - 2))->focusButton->ActiveSelf());
  Click(*rows.back()->focusButton);
  EXPECT_TRUE(CameraLocationManager::Get().SeesWell(clearing));
}

TEST_F(MatchInfo, TheLogMarksAPlaceOnlyForAMomentSoThatItIsSeenToBeAChoice) {
  StartDaylight();
  const EntityComponent& place = *Tree().Clearings().front();
  const auto isMarked = [&] {
    return ViewManager::Get().FindContainer(place.ID())->Object().FindBelow<KavonHinter>()->IsOn(Hints::Meant);
  };
  Click(Hud("Corner/ShowLog"));
  Hud("Corner/Log").Find<KavonActionLog>()->ShowPlace(place.ID());
  // The mark is still on after two seconds and has to be gone after five.
  RunFor(2);
  EXPECT_TRUE(isMarked());
  RunFor(3);
  EXPECT_FALSE(isMarked());
}

TEST_F(MatchInfo, TheOpenLogLeavesCraftedCardsFree) {
  StartDaylight();
  // Measured anew at each call, because the panel changes its size during the test.
  const auto areaOfLog = [] { return ScreenAreaOf(*FindChild(Hud("Corner/Log"), "Panel")); };
  Click(Hud("Corner/ShowLog"));
  const Rect before = areaOfLog();
  for (int line = 0; line < 20; ++line) {
    GameLog entry("Log.Reshuffle");
    entry.SetAttribute(TCAttributes::LogIndex, 1000 + line);
    Hud("Corner/Log").Find<KavonActionLog>()->AddLogs({{entry.Snapshot()}});
  }
  // The cheat runs through the rules, so the card reaches the area in front of the player as in a
  // real match.
  Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), "card ostrel persistent handpeek"));
  RunFor(2);
  const EntityComponent& pile = OrThrow(Tree().GetPlayerPile(Factions::OstrelBryx, EntityNames::PersistentArea));
  const Rect card = ScreenAreaOf(ViewManager::Get().FindContainer(pile.ID())->Views().at(0)->Object());
  // Heights grow upwards, so the card's upper edge may at most touch the lower edge of the log.
  EXPECT_LE(card.Max().y, areaOfLog().y);
  // The upper edge stays where it was: the panel makes room by drawing up its lower edge, not by
  // moving.
  EXPECT_EQ(areaOfLog().Max().y, before.Max().y);
  const auto rows = Hud("Corner/Log").FindAllBelow<KavonActionLogEntry>();
  // The shorter panel must still end with the newest line and not cut it off.
  EXPECT_GE(ScreenAreaOf(rows.back()->Object()).y, areaOfLog().y) << "The newest line can still be seen";
}

TEST_F(MatchInfo, TheLogClosesOverWhatALessonPointsAt) {
  StartDaylight();
  const SceneObject& panel = *FindChild(Hud("Corner/Log"), "Panel");
  Click(Hud("Corner/ShowLog"));
  auto& lessons = Finder::FindOrThrow<ISelectionLessons>();
  // Points at something the log doesn't cover, so it may stay open. This shows that the closing
  // below depends on the place and not on the lesson as such.
  const Subscription elsewhere = lessons.PointAt(Hud("PhaseButton"));
  EXPECT_TRUE(panel.ActiveSelf());
  // The opponent's seat lies beneath the open panel, so the log has to give way at once, without
  // any time being run.
  const Subscription beneath = lessons.PointAt(SeatOf(Factions::SkerraDynasties));
  EXPECT_FALSE(panel.ActiveSelf());
}

TEST_F(MatchInfo, TheLogShowsAPersonsNameLetterForLetter) {
  StartDaylight();
  KavonGameLog entry("Log.AISwap.Resign");
  // The name looks like markup. Put into the line as it is, it would change the size of the text
  // and vanish from view.
  entry.WithObject(KavonGameLog::PersonPlaceholder, "<size=90>Ada");
  entry.SetAttribute(TCAttributes::LogIndex, 1000);
  Hud("Corner/Log").Find<KavonActionLog>()->AddLogs({{entry.Snapshot()}});
  Click(Hud("Corner/ShowLog"));
  // The label is expected to hold the name in the form that AsPlainText gives it, which shows the
  // brackets as letters.
  EXPECT_THAT(TextsIn(&Hud("Corner/Log")).back(), testing::StartsWith(AsPlainText("<size=90>Ada") + " has resigned"));
}

}  // namespace
}  // namespace client::match
