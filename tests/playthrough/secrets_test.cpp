/*
 * Puts enlarged cards on the screen of a running match and compares what SecretsOnScreen() reports
 * with what the viewer may see. The tests first run to a question, get a card through cardOf, show
 * it through enlarge and then ask the audit. One test shows no card but switches the active
 * player, and another asks the scripted player for its faults instead.
 */
#include <gmock/gmock.h>

#include <stdexcept>
#include <string_view>

#include "client/match/magnifier/zarq_manager.h"
#include "client/match/model/kavon_entities.h"
#include "client/ui/views/unit_view.h"
#include "client/ui/views/view_manager.h"
#include "game/entities/entity_names.h"
#include "runtime/scene.h"
#include "support/client/client_match_test.h"
#include "support/player/audit.h"
#include "support/player/scripted_player.h"

namespace client::match {
namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::IsEmpty;
using enum Factions;

// Tests that the audit finds a card that the screen gives away.
class Secrets : public ClientMatchTest {
 protected:
  // Shows the card as the magnifier does.
  static SceneObject& enlarge(EntityComponent& card) {
    // Without a ZarqManager in the scene, at(0) throws and the test fails here.
    SceneObject& canvas = Scenes::Main().FindAll<ZarqManager>().at(0)->Object();
    SceneObject& face = Content::Main().Load<Template>("match/faces/card")->Instantiate(&canvas);
    face.Find<UnitView>()->Layer = ViewLayers::Zarq;
    face.Find<UnitView>()->Init(&card, nullptr);
    return face;
  }
  // Answers questions at random until the pile holds a card. The reference is taken once and read
  // again after each answer, so it must follow the pile as it changes.
  EntityComponent& cardOf(Factions faction, std::string_view pile) {
    const auto& cards = Tree().GetPlayerPile(faction, pile)->Children();
    while (RunToQuestion() && cards.empty()) AnswerAtRandom();
    if (cards.empty()) throw std::runtime_error("No card ever came there");
    return *cards[0];
  }
};

TEST_F(Secrets, AreTheHandsAndSupportersOfOthersButNotTheTradersHand) {
  StartMatch(Settings({Person(OstrelBryx), Computer(FenlowAlliance), Computer(EbblingCompany)}));
  ASSERT_TRUE(RunToQuestion());
  // The last number is how many secrets the audit must report while one such card is enlarged.
  const struct {
    Factions faction;
    std::string_view pile;
    std::size_t faults;
  } cases[] = {{OstrelBryx, EntityNames::Hand, 0},
               {EbblingCompany, EntityNames::Hand, 0},
               {FenlowAlliance, EntityNames::Hand, 1},
               {FenlowAlliance, EntityNames::Supporters, 1}};
  for (const auto& [faction, pile, faults] : cases) {
    EntityComponent& card = cardOf(faction, pile);
    // Each card is shown twice, first itself and then a temporary entity made from it, and both
    // must be judged alike.
    for (EntityComponent* shown : {&card, &Tree().CreateTemporaryEntity(card.EntityName(), card)}) {
      SceneObject& face = enlarge(*shown);
      EXPECT_EQ(SecretsOnScreen().size(), faults) << card.GetPath();
      face.Destroy();
      // A destroyed object stays in the tree until its frame ends, so the match runs on before the
      // next face appears.
      RunFor(0.1);
    }
  }
}

TEST_F(Secrets, AHandThatStaysWhenTheDeviceIsPassedIsOne) {
  StartMatch(Settings({Person(OstrelBryx), Person(SkerraDynasties)}));
  ASSERT_TRUE(RunToQuestion());
  RunFor(1);
  EXPECT_THAT(SecretsOnScreen(), IsEmpty());
  // Nothing runs between this switch and the check, so the hand still on screen now belongs to
  // somebody other than the active player.
  Tree().SetActiveLocalPlayer(Tree().GetPlayerByFaction(SkerraDynasties)->OwningPlayerID());
  EXPECT_THAT(SecretsOnScreen(), Contains(HasSubstr("Own/Player/Hand")));
}

TEST_F(Secrets, TheScriptedPlayerTellsOfOne) {
  StartMatch(Settings({Person(OstrelBryx), Computer(SkerraDynasties)}));
  ASSERT_TRUE(RunToQuestion());
  // The face is never destroyed, so it is still there while the player plays.
  enlarge(cardOf(SkerraDynasties, EntityNames::Hand));
  ScriptedPlayer player(1);
  player.Play(1);
  EXPECT_THAT(player.Faults(), Contains(HasSubstr("The secret")));
}

}  // namespace
}  // namespace client::match
