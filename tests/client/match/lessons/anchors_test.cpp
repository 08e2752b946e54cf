/*
 * Checks two things that lessons rely on: that the names a step can send lead to something real,
 * and that a dialog is put where it covers least. For the first, a match is started for its HUD,
 * and the prefabs a step can point into are instantiated beside it. The names are then tried
 * against TutorialAnchors and IsCallToAction, and the ways registered for them are followed
 * through the HUD or those prefabs. The second part is a plain table of cases for ClearestCorner
 * and needs no match.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "client/match/hud/hud_test.h"
#include "client/match/lessons/calls_to_action.h"
#include "client/match/lessons/kept_in_sight.h"
#include "client/match/lessons/tutorial_anchors.h"
#include "game/lessons/tutorial_constants.h"
#include "platform/content/content.h"
#include "platform/scene/template.h"

namespace client::match {
namespace {

using namespace TutorialConstants;

class LessonAnchors : public HudTest {
 protected:
  // The match is needed for its HUD, since ways that begin with a slash are searched from there.
  LessonAnchors() { StartMatch(Settings({Person(Factions::Wendrik), Computer(Factions::SkerraDynasties)})); }

  // Returns the tops of all that a step can point at. Their parent is inactive, so that no component starts.
  static std::vector<SceneObject*> everyTop() {
    SceneObject& shelf = Scenes::Main().Active().Create("Shelf");
    shelf.SetActive(false);
    // The path is that of a template. Passing a parent at once puts the copy under the inactive
    // shelf from its first moment.
    const auto make = [&](const std::string& path, SceneObject* parent) {
      return &Content::Main().Load<Template>(path)->Instantiate(parent);
    };
    // The last two entries are children rather than roots, because ways into them are written from
    // the window and from a single slot. A way that began at the root of those prefabs would not
    // be found.
    std::vector tops{make("match/board/clearing", &shelf),
                     make("match/hud/ability_button", &shelf),
                     make("match/players/drawer", &shelf),
                     make("prompts/match/revealed_hand", &shelf),
                     FindChild(*make("match/battle/scene", &shelf), "Window"),
                     FindChild(*make("prompts/match/services", &shelf), "Panel/Choices/Slot")};
    for (const std::string faction : {"ostrel", "skerra", "fenlow", "wendrik", "vessa", "ebbling"})
      tops.push_back(make("match/players/" + faction + "_panel", &shelf));
    // A page is made inside a prompt of its own, under Panel/Pages, and the prompt is what goes
    // into the list. So one way can run from the prompt's own frame into the page of a faction.
    // The page itself needs no entry.
    for (const std::string faction : {"ostrel", "skerra", "fenlow", "vessa", "mechanical_ostrel"}) {
      tops.push_back(make("prompts/match/player_pages", &shelf));
      make("match/pages/" + faction, FindChild(*tops.back(), "Panel/Pages"));
    }
    return tops;
  }
};

// Works from both ends. The list of names catches a constant that has no anchor, and the loop over
// the registered ways catches a path that broke when an object in a prefab was renamed or moved. A
// new constant has to be added here by hand to be covered.
TEST_F(LessonAnchors, EveryNameThatALessonCanSendIsCarriedBySomething) {
  for (const char* name : {WarriorsInHud,
                           ActionsCounter,
                           OpponentPortrait,
                           CardDrawInHud,
                           ShopInHud,
                           Bases,
                           Officers,
                           Quests,
                           OutcastInHud,
                           TradePostsInHud,
                           PaymentsFundsAndCommitments,
                           LostSouls,
                           Acolytes,
                           Reveals,
                           HatedOutcast,
                           BigXHighlight,
                           RuleBanner,
                           ClearingBanner,
                           WoodInHud,
                           RollAdvantage,
                           TotalHits,
                           Building,
                           WorkshopOnBoard,
                           SawmillOnBoard,
                           BuildingSlot,
                           Score,
                           ActionPanel,
                           HighlightWorkshop,
                           HighlightSawmill,
                           HighlightRecruiter,
                           RoostOnBoard,
                           TradePostOnBoard,
                           InfoPanelTrack,
                           SupporterArea,
                           SympathyCost,
                           ItemsOnPlayer,
                           BrokenHeart,
                           QuestBook,
                           WendrikActionPanel,
                           ItemPanel,
                           RuinOnBoard,
                           NonSatchelItems,
                           EveningActions,
                           LowerRightSatchelSlot,
                           DecreeHighlight,
                           FenlowWarriors,
                           AbilityHighlight,
                           Defenseless,
                           RecruitDecree,
                           PriorityNumber,
                           EbblingFunds,
                           EbblingPayments,
                           EbblingCommitments,
                           GardenOnBoard,
                           VessasReveals,
                           EbblingFundsPanel,
                           GardenSetup,
                           LostSoulsLabel,
                           HighlightService,
                           ServiceCostLabel,
                           OutrageSymbol,
                           "action_focus",
                           "field_focus",
                           "building_focus",
                           "sympathy_focus",
                           "power_focus",
                           "trait_focus",
                           "garden_focus"})
    EXPECT_TRUE(TutorialAnchors::Get().Knows(name)) << name;
  // These names ask the player to do something and are looked up apart from the anchors, so they
  // are tried with IsCallToAction and not with Knows.
  for (const char* name : {OpenInfoPanel, ResolveDialog, FindBuildDialog, OpenStore, OpenOutrageHand,
                           DismissDecreeAssignment, ReshowDecreeAssignment, DayNightCycle, ZarqEntity, PromptZarqEntity,
                           OpenLostSouls, OpenQuestBookAuto, "OpenOutrageHandOstrelBryx"})
    EXPECT_TRUE(IsCallToAction(name)) << name;
  // The name goes on where OpenStore ends. It must be refused, so comparing just the beginning of
  // a name would not do for this call.
  EXPECT_FALSE(IsCallToAction("OpenStoreroom"));

  const std::vector<SceneObject*> tops = everyTop();
  for (const auto& [name, ways] : TutorialAnchors::Get().ways) {
    for (const std::string& way : ways) {
      // A dot holds no path to follow, so there is nothing to look up.
      if (way == ".") continue;
      // A way with a leading slash is searched from the HUD, without the slash. Others count as
      // good as soon as one of the tops has such a child, so a way that fits one faction's panel
      // need not fit the rest.
      const bool leadsSomewhere =
          way.starts_with('/') ? FindChild(*TutorialAnchors::Get().hud, way.substr(1)) != nullptr
                               : std::ranges::any_of(tops, [&](SceneObject* top) { return FindChild(*top, way); });
      EXPECT_TRUE(leadsSomewhere) << name << ": " << way;
    }
  }
}

TEST(DialogPlace, IsWhereItCoversLeast) {
  // The dialog in these cases measures 100 by 100, so its lower left corner can lie between 0 and
  // 1200 across and between 0 and 600 up. Home is (600, 0), at the middle of the bottom edge.
  const Rect room{0, 0, 1300, 700};
  // An obstacle is a rectangle, given by corner and size, and a weight. The hand spans 500 to 800
  // across and 0 to 100 up, so a dialog at (600, 0) lies on it and one at (600, 100) just clears
  // it. The lower half ends at 590, which leaves a band 110 high for a dialog of 100.
  const Obstacle hand{{500, 0, 300, 100}, 100}, lowerHalf{{0, 0, 1300, 590}, 100}, trifle{{600, 0, 100, 100}, 1},
      seat{{200, 0, 380, 100}, 25};
  // Without a present place the search starts from home. With one, the dialog stays put over a
  // weight of 1 but leaves for 25, even where just its edge is covered: at 550 it overlaps the
  // seat, which ends at 580, by 30. A present place outside the room is brought back in, as from
  // 900 to 600.
  const struct {
    const char* what;
    std::vector<Obstacle> obstacles;
    std::optional<vec2> now;
    vec2 expected;
  } cases[] = {
      {"at home on an empty screen", {}, {}, {600, 0}},
      {"right above what is in the way", {hand}, {}, {600, 100}},
      {"in the only free band", {lowerHalf}, {}, {600, 600}},
      {"on the lesser of two evils", {lowerHalf, {{0, 590, 1300, 110}, 1}}, {}, {600, 600}},
      {"stays for a trifle", {trifle}, vec2(600, 0), {600, 0}},
      {"leaves for what matters", {hand}, vec2(600, 0), {600, 100}},
      {"leaves the edge of a player's panel", {seat}, vec2(550, 0), {600, 0}},
      {"comes back into a window that has shrunk", {}, vec2(600, 900), {600, 600}},
  };
  // Places are floating point numbers, so they are compared by distance and not for equality.
  for (const auto& each : cases)
    EXPECT_LT(glm::distance(ClearestCorner({100, 100}, room, each.obstacles, each.now), each.expected), 0.01f)
        << each.what;
}

}  // namespace
}  // namespace client::match
