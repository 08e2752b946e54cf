/*
 * Shows cards on the HUD of a running match and checks what a player could read of them. The
 * fixture starts one person against one computer and waits for the first question, so both tests
 * begin with a HUD that is set up. One test lays faces below "Own" by hand and leaves the judging
 * to the flaw inspection, while the other fills the real hand and probes the screen with raycasts.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/match/magnifier/zarq_manager.h"
#include "client/ui/views/unit_view.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/content/kavon_archetypes.h"
#include "game/entities/entity_names.h"
#include "hud_test.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/event_system.h"
#include "support/inspection/flaws.h"

namespace client::match {
namespace {

class CardsTest : public HudTest {
 protected:
  CardsTest() {
    StartMatch(Settings({Person(Factions::OstrelBryx), Computer(Factions::SkerraDynasties)}));
    Settle();
  }

  // The text is replaced before the temporary entity is made from the attributes, so the face
  // shows `textKey` and not the archetype's own text.
  void Lay(const Archetype& archetype, const std::string& textKey, const std::string& face) {
    const auto attributes = archetype.SerializeAttributes();
    attributes->SetAttribute(KavonAttributes::GameText, std::make_shared<LocalizableText>(textKey));
    SceneObject& made = Content::Main().Load<Template>("match/faces/" + face)->Instantiate(&Hud("Own"));
    made.Find<UnitView>()->Init(&Tree().CreateTemporaryEntity(EntityNames::Playable, *attributes), nullptr);
  }

  // Returns whether the beginning of the part, and the point at `share` of its width, are on the screen and not covered
  // by another card.
  static bool LiesOpen(const SceneObject& card, std::string_view part, float share) {
    const auto corners = RectOf(OrThrow(FindChild(card, part))).WorldCorners();
    const vec2 size = vec2(corners[2] - corners[0]);
    // With a share of 0.4, a part 100 wide that starts at x = 200 is probed at x = 205 near its
    // lower edge and at x = 240 near its upper one.
    return std::ranges::all_of(std::array{vec2(0.05f), vec2(share, 0.95f)}, [&](vec2 place) {
      const vec2 point = vec2(corners[0]) + size * place;
      std::vector<PointerHit> hits;
      EventSystem::Current()->RaycastAll(point, hits);
      // The first hit is the frontmost object. A neighbour lying on top gives its own CardZarq
      // there, and a point below the screen's edge fails by its negative y.
      return point.y >= 0 && !hits.empty() && hits.front().object->FindAbove<CardZarq>() == card.Find<CardZarq>();
    });
  }
};

TEST_F(CardsTest, TheTextsOfAutomatedOpponentsAndOfCoalitionsFitTheirCards) {
  for (const auto& [id, card] : KavonArchetypes::Instance().All()) {
    const auto text = card->GetAttributeValue(KavonAttributes::GameText);
    if (!text) continue;
    if (card->HasAttribute(KavonAttributes::VornbotTrait) || card->HasAttribute(KavonAttributes::VornbotDifficulty))
      Lay(*card, text->id, "card_personality");
    if (const std::string coalition = text->id + ".override.wendrik"; L::Has(coalition))
      for (const char* face : {"card", "card_tall"}) Lay(*card, coalition, face);
  }
  RunFor(0.1);
  // Without enough faces the inspection would find no flaws and prove nothing.
  EXPECT_GT(Hud("Own").Children().size(), 40u);
  EXPECT_THAT(inspection::FlawsBelow(Hud("Own")), testing::IsEmpty());
}

TEST_F(CardsTest, TenCardsInTheHandLieInARowThatShowsTheSuitOfEachAndHowItsNameBegins) {
  EntityComponent& hand = *Tree().GetPlayerPile(Factions::OstrelBryx, EntityNames::Hand);
  // The sizes rise because the loop only adds cards: two moves lead from 5 to 7, three more to 10.
  for (const std::size_t cards : {5, 7, 10}) {
    while (hand.Children().size() < cards) Move(*Tree().GetPlaymatPile(EntityNames::Deck)->Children()[0], hand);
    Hud("Own").FindAbove<PlayerUILoader>()->InitFromContext({Tree()});
    RunFor(1);
    const auto faces = Hud("Own/Player/Hand").FindAllBelow<CardZarq>();
    ASSERT_EQ(faces.size(), cards);
    for (const CardZarq* face : faces)
      for (const auto& [part, share] : {std::pair("Paper/Title", 0.4f), {"Paper/Suit", 0.95f}, {"Paper/Cost", 0.5f}})
        EXPECT_TRUE(LiesOpen(face->Object(), part, share)) << part << " in a hand of " << cards;
  }
}

}  // namespace
}  // namespace client::match
