/*
 * Plays sequences that tell the player why a score has changed or what an automated opponent does.
 * There are two patterns. The overrides of runAnimationCommands play their animations first, and
 * then open a banner if pointsScoredIn() finds a positive number. The overrides of executeSequence
 * work around the whole inherited playback: where they use a banner, they open it before that call
 * and close it after. Points and reasons come from the attributes of the sequence, and in one case
 * also from the building tracks in the entity tree.
 */
#include "client/match/sequences/scoring_sequences.h"

#include <fmt/format.h>

#include <algorithm>
#include <string>
#include <utility>

#include "client/match/data/piece_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/sequences/banner.h"
#include "client/ui/entities/entity_commands.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"

namespace client::match {
namespace {

// Returns a text such as "3 Sawmills", or an empty one for a type that isn't in `tracks`.
std::string buildingsOnTheMap(BuildingTypes type) {
  static constexpr struct {
    BuildingTypes type;
    const char* pile;
    const char* title;
  } tracks[] = {
      {BuildingTypes::Sawmill, EntityNames::Sawmills, "playerinfo.ostrelbryx.sawmillstitle"},
      {BuildingTypes::Workshop, EntityNames::Workshops, "playerinfo.ostrelbryx.workshopstitle"},
      {BuildingTypes::Recruiter, EntityNames::Recruiters, "playerinfo.ostrelbryx.recruiterstitle"},
  };
  for (const auto& track : tracks) {
    // The pile may be missing. It is then skipped like a track of another type, so the result is
    // an empty text.
    const EntityComponent* pile = MatchEntities().GetPlayerPile(Factions::MechanicalOstrel, track.pile);
    if (track.type != type || !pile) continue;
    const auto& slots = pile->GetOne<TrackInfoData>();
    // The track holds the buildings that are still to be built, so those on the map are the
    // difference. With 5 slots and 2 buildings left on the track, the text starts with 3.
    return fmt::format("{} {}", slots.MaxCount() - slots.CurrentCount(), L::LT(track.title));
  }
  return {};
}

// Returns how many points the player gets in this sequence. The sequence's attribute VictoryPoints contains the number,
// but a player who has activated a dominance card doesn't get the points. Then the sequence doesn't change the score,
// and this function returns 0.
int pointsScoredIn(const SequenceCommand& sequence) {
  return std::ranges::any_of(sequence.sequence, ChangesScore)
             ? sequence.GetAttributeValue(KavonAttributes::VictoryPoints, 0)
             : 0;
}

}  // namespace

bool ChangesScore(const CommandPtr& command) {
  // The cast gives null for an empty pointer and for other kinds of command, so both count as no
  // change. The attribute may also be null, and is checked before its definition is read.
  const auto* change = dynamic_cast<const MirrelAttributeModifiedCommand*>(command.get());
  return change && change->attribute && change->attribute->Definition().Key() == KavonAttributes::VictoryPoints.Key();
}

Steps<Wait> SkerraEveningScoreSequence::runAnimationCommands(std::vector<CommandPtr> commands) {
  co_yield Each(KavonGenericSequence::runAnimationCommands(std::move(commands)));
  // `commands` has been moved from by now. This works because pointsScoredIn() reads the
  // sequence's own list and attributes instead.
  const int points = pointsScoredIn(*this);
  if (points <= 0) co_return;
  const std::string roosts = std::to_string(GetAttributeValue(KavonAttributes::BuildableSpots, 0));
  const std::string reason = L::LT("prompts.skerrascoreroosts.label", {roosts});
  const Banner banner("SkerraScoreRoostsPrompt", Compose(VictoryPointsData(points), BasicDescription(reason)));
  co_yield Each(banner.Close());
}

Steps<Wait> EbblingScoreDividendsSequence::runAnimationCommands(std::vector<CommandPtr> commands) {
  co_yield Each(KavonGenericSequence::runAnimationCommands(std::move(commands)));
  const int points = pointsScoredIn(*this);
  if (points <= 0) co_return;
  const Banner banner("EbblingScoreDividends", Compose(VictoryPointsData(points)));
  co_yield Each(banner.Close());
}

Steps<Wait> MechanicalOstrelEveningScoreSequence::executeSequence() {
  const int points = GetAttributeValue(KavonAttributes::VictoryPoints, 0);
  // Both values are read before the inherited playback, so the banner counts the buildings as they
  // stand when the sequence starts. Without a building type, None matches no track and the reason
  // stays empty.
  const std::string reason = buildingsOnTheMap(GetAttributeValue(KavonAttributes::BuildingType, BuildingTypes::None));
  const Banner banner("MechanicalOstrelScorePrompt", Compose(VictoryPointsData(points), BasicDescription(reason)));
  co_yield Each(KavonGenericSequence::executeSequence());
  co_yield Each(banner.Close());
}

Steps<Wait> MechanicalOstrelBuildSequence::executeSequence() {
  co_yield Each(KavonGenericSequence::executeSequence());
  co_yield Seconds{1};
}

Steps<Wait> ElectricSkerraRelentlessSequence::executeSequence() {
  const Banner banner("ElectricSkerraRelentless");
  co_yield Each(banner.UntilSeen());
  co_yield Each(KavonGenericSequence::executeSequence());
  co_yield Each(banner.Close());
}

// The taxed player loses the points, so the banner shows them with a minus.
Steps<Wait> ElectricSkerraWarTaxSequence::executeSequence() {
  // The attribute holds the tax as a positive number: a tax of 2 is shown as -2. If it is missing,
  // 1 is assumed.
  const int tax = GetAttributeValue(KavonAttributes::VictoryPoints, 1);
  const Banner banner("ElectricSkerraWarTax", Compose(VictoryPointsData(-tax)), BattleBannerScope());
  co_yield Each(KavonGenericSequence::executeSequence());
  co_yield Each(banner.Close());
}

}  // namespace client::match
