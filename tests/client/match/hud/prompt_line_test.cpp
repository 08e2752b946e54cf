/*
 * Plays seeded random matches for six factions and checks the prompt line of the HUD against the
 * question being asked. Each round answers one question at random; the text is judged only where
 * the question is a root and selects from a list of entities. Cheats add craftable cards on the
 * way, so that the wording about crafting and about going on gets exercised.
 */
#include <fmt/format.h>

#include <algorithm>
#include <string>

#include "client/match/hud/hud_test.h"
#include "client/match/selection/offers.h"
#include "foundation/attributes/core_attributes.h"
#include "game/cheat_utils.h"
#include "game/content/ability_ids.h"
#include "game/match/kavon_match.h"

namespace client::match {
namespace {

using enum Factions;

class PromptLine : public HudTest, public testing::WithParamInterface<std::pair<Factions, const char*>> {};

// The player gets a crafted card, which can often be used when nothing else is possible any more, and now and then
// cards that are cheap to craft.
TEST_P(PromptLine, SendsOnOnlyThoseWhoCanDoNothingElse) {
  const auto& [faction, name] = GetParam();
  // The computer takes Ostrel Bryx unless the person has it, so the two seats never share a
  // faction.
  StartMatch(Settings({Person(faction), Computer(faction == OstrelBryx ? SkerraDynasties : OstrelBryx)}, /*seed=*/7));
  for (int step = 0; step < 120 && RunToQuestion() && !HasFailure(); ++step) {
    if (step == 20)
      Rules().Run(MatchThread::Cheats,
                  CheatUtils::ReadCheat(Rules(), fmt::format("card {} persistent handpeek", name)));
    // With step % 40 == 10 these cards come at steps 10, 50 and 90.
    for (const char* cheap : {"roadbootsfox", "counterhitbird", "hitwardbird"})
      if (step % 40 == 10)
        Rules().Run(MatchThread::Cheats, CheatUtils::ReadCheat(Rules(), fmt::format("card {} hand {}", name, cheap)));
    if (Question()->IsRoot() && Question()->As<IEntityListSelection>()) {
      RunFor(1);
      const std::string line = TextOf(Hud("PromptLine"), "Frame/Text");
      // Only the last sentence can send the player on. A line without ". " is taken whole, from
      // position 0.
      const std::size_t stop = line.rfind(". ");
      const std::string end = line.substr(stop == line.npos ? 0 : stop + 2);
      const bool sendsOn = end.starts_with("Go on") && end.find(", or ") == end.npos;
      // With nothing to choose, the line must not begin with "Choose". Otherwise its last sentence
      // must not be a bare "Go on", while one that continues with ", or " may stand.
      EXPECT_FALSE(HasNothingToChoose(*Question()) ? line.starts_with("Choose") : sendsOn) << line;

      const bool offersToCraft = std::ranges::any_of(
          Question()->As<IEntityListSelection>()->AvailableSelections(), [this](const EntityID& offered) {
            const EntityComponent* entity = Tree().Find(offered);
            const auto ability = entity ? entity->GetAttributeValue(CoreAttributes::AbilityIDAttribute) : AbilityID();
            return ability == game::abilities::CraftAbility || ability == game::abilities::CardCraftAbility;
          });
      // Only a contradiction fails: a line that says nothing about crafting passes either way.
      EXPECT_FALSE(line.find(offersToCraft ? "can't craft" : "may craft") != line.npos) << line;
    }
    AnswerAtRandom();
  }
}

INSTANTIATE_TEST_SUITE_P(, PromptLine,
                         testing::Values(std::pair(OstrelBryx, "ostrel"), std::pair(SkerraDynasties, "skerra"),
                                         std::pair(FenlowAlliance, "fenlow"), std::pair(Wendrik, "wendrik"),
                                         std::pair(EbblingCompany, "ebbling"), std::pair(VessaCult, "vessa")));

}  // namespace
}  // namespace client::match
