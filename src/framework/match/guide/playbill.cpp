/*
 * Reads the playbill texts out of the match's options and shows them above a fixed picture of the
 * match's start. Playbill hides its look, waits in announce() until both the match's entities and
 * its MatchTimeline exist, and then unpacks the options with PlaybillTexts::In(). With a cast, it
 * copies the entities, fills the rows and only then shows the look. Tree() hands that copy to the
 * EntityObjects below, whose PlaybillLines fill their texts from its entities.
 */
#include "framework/match/guide/playbill.h"

#include <string_view>
#include <utility>

#include "client/core/scene/or_throw.h"
#include "client/match/data/piece_data.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/renderers/entity_values.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "framework/match/model/match_timeline.h"
#include "framework/match/model/simple_entities.h"
#include "game/attributes.h"
#include "game/setup/packer_utils.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/label.h"

namespace framework::match {
namespace {

constexpr std::string_view textsPrefix = "Playbill", castPrefix = "Cast";

// Adds the faction to each player, because the portraits need it.
class CastConfigurator final : public ISimpleEntityConfigurator {
 public:
  void ConfigurePlayer(EntityComponent& player, int) override {
    // The faction comes from the player's own attribute, so this attribute must be set before the
    // copy is made.
    player.Composition()->Add<FactionData>(player.GetAttribute(KavonAttributes::Faction));
  }
};

}  // namespace

// The part before the first dot chooses the target, and the rest is the path within it: "Cast.0"
// gives the segments "Cast" and "0", so the value becomes entry 0 of `cast`. Options with other
// prefixes are skipped.
PlaybillTexts PlaybillTexts::In(const OrderedMap<std::string, std::string>& options) {
  PlaybillTexts playbill;
  for (const auto& [name, value] : options) {
    const std::vector<std::string_view> segments = Split(name, '.');
    const PackerUtils::Segments rest = PackerUtils::Segments(segments).subspan(1);
    if (segments.front() == textsPrefix) PackerUtils::UnpackStringDictPair(rest, value, playbill.texts);
    if (segments.front() == castPrefix) PackerUtils::UnpackSmallDataList(rest, value, playbill.cast);
  }
  return playbill;
}

// Must write the same prefixes that In() reads, so that a text named "title" travels as
// "Playbill.title".
void PlaybillTexts::PackInto(OrderedMap<std::string, std::string>& options) const {
  PackerUtils::PackStringDict(
      textsPrefix, texts, options,
      [](const std::string& name, const std::string& text, PackerUtils::Options& packed) { packed[name] = text; });
  PackerUtils::PackArraylike(castPrefix, cast, options, PackerUtils::PackSmallData<PlaybillRole>);
}

// Returns nullptr until announce() has made the copy, and for good if the options have no cast.
const Entities* Playbill::Tree() const { return entities.get(); }

void Playbill::onStart() {
  look->SetActive(false);
  Start(announce());
}

Steps<Wait> Playbill::announce() {
  while (!TryMatchEntities() || !Finder::TryFind<MatchTimeline>()) co_yield NextFrame{};
  const KavonEntities& match = *TryMatchEntities();
  const PlaybillTexts playbill = PlaybillTexts::In(Finder::FindOrThrow<MatchTimeline>().Options());
  if (playbill.cast.empty()) co_return;

  std::vector<AccountID> accounts;
  for (const EntityComponent* player : match.AllPlayers()) accounts.push_back(player->OwningPlayerID());
  // The copy must exist before the look is activated below, because the objects under it take
  // their entities from Tree().
  entities = std::make_shared<SimpleEntities>(std::move(accounts), match, std::make_shared<CastConfigurator>());

  const std::string* heading = playbill.texts.Find("title");
  title->SetText(heading ? L::LT(*heading) : "");
  // The shorter list decides: with four rows and a cast of two, the last two rows keep the texts
  // they have in the scene.
  for (std::size_t row = 0; row < rows.size() && row < playbill.cast.size(); ++row) {
    rows[row].role->SetText(L::LT(playbill.cast[row].role));
    rows[row].aside->SetText(L::LT(playbill.cast[row].aside));
  }
  look->SetActive(true);
}

void PlaybillLine::modelChanged() {
  // Placeholders are filled before the key is looked up, so a key such as "warriors.{#}" becomes
  // "warriors.3" for an entity with three children, and each number can have its own text.
  const auto fill = [this](const std::string& pattern) { return EntityValues().Fill(*Model(), pattern); };
  OrThrow(Object().Find<Label>()).SetText(value.empty() ? L::LT(fill(key)) : L::LT(fill(key), {fill(value)}));
}

DESCRIBE_RECORD(PlaybillRole, void, MEMBER(role, "role"), MEMBER(aside, "aside"))
DESCRIBE_RECORD(Playbill::Row, void, MEMBER(role, "role"), MEMBER(aside, "aside"))
DESCRIBE_RECORD(Playbill, void, MEMBER(title, "title"), MEMBER(rows, "rows"), MEMBER(look, "look"))
DESCRIBE_RECORD(PlaybillLine, void, MEMBER(key, "key"), MEMBER(value, "value"))

}  // namespace framework::match
