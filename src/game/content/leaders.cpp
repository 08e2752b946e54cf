/*
 * Adds the leaders of the decree faction from a table, and after them a single archetype for the
 * sworn vizier. Each leader carries its two decree columns in DecreeList, so the vizier's
 * archetype names no column itself.
 */
#include <fmt/format.h>

#include <initializer_list>
#include <memory>
#include <utility>

#include "game/content/catalogue.h"

namespace game {
namespace {

using namespace archetypes;
using namespace KavonAttributes;
using CoreAttributes::Name;
using enum DecreeTypes;

struct Leader {
  ArchetypeID id;
  std::string_view name;
  // The same word as the name but with a capital letter, since text keys and pictures are spelled
  // differently.
  std::string_view picture;
  std::initializer_list<DecreeTypes> viziers;  // the columns of the decree for the first and the second vizier card
};

constexpr Leader leaders[] = {
    {ArtificerLeader, "artificer", "Artificer", {Move, Recruit}},
    {RallierLeader, "rallier", "Rallier", {Battle, Recruit}},
    {VanguardLeader, "vanguard", "Vanguard", {Move, Battle}},
    {WreckerLeader, "wrecker", "Wrecker", {Move, Build}},
};

}  // namespace

void AddLeaders(KavonArchetypes& content) {
  for (const auto& [id, name, picture, viziers] : leaders) {
    auto leader = std::make_unique<KavonArchetype>(id);
    // The name artificer gives the keys vorn.skerra.artificer and vorn.skerra.artificer.text.
    leader->Has(ArchID, id)
        .Has(Name, Text(fmt::format("vorn.skerra.{}", name)))
        .Has(GameText, Text(fmt::format("vorn.skerra.{}.text", name)))
        .Has(Faction, Factions::SkerraDynasties)
        .Has(DecreeList, viziers)
        .Has(CardImage, std::string(picture));
    content.Add(std::move(leader));
  }

  // The vizier is made apart from the table because it has no rules text, picture or DecreeList,
  // but has an Index and a suit.
  auto vizier = std::make_unique<KavonArchetype>(SwornVizier);
  vizier->Has(ArchID, SwornVizier)
      .Has(Name, Text("vorn.skerra.swornvizier"))
      .Has(Faction, Factions::SkerraDynasties)
      .Has(Index, 2)
      .Has(Suit, Suits::Bird);
  content.Add(std::move(vizier));
}

}  // namespace game
