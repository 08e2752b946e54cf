/*
 * Compares the board on the screen with the entity tree by turning both into maps from picture
 * path to count. For a board node, picturesOfTree derives the wanted counts from attributes and
 * children, while picturesShown adds up the visible images below the node's view. BoardDifferences
 * then reports the paths whose counts differ. The paths built on the one side and those accepted
 * by tellsOfTheTree on the other must stay in step, or a correct board is reported as wrong.
 */
#include "support/client/board_differences.h"

#include <fmt/format.h>

#include <algorithm>
#include <map>

#include "client/match/layouts/stacked_layout.h"
#include "client/match/model/kavon_entities.h"
#include "client/ui/views/view_manager.h"
#include "game/attributes.h"
#include "platform/content/picture.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

namespace Attr = KavonAttributes;
using Pictures = std::map<std::string, int>;

constexpr const char* freeSlot = "art/buildings/None";

std::string pictureOfPiece(const EntityComponent& piece) {
  using Kind = KavonEntityFlags;
  const auto word = [&](const auto& key) { return piece.GetAttribute(key).ValueAsString(); };
  // A piece without a suit adds nothing to its path, rather than the text of the invalid value.
  const std::string suit =
      piece.GetAttributeValue(Attr::Suit, Suits::Invalid) == Suits::Invalid ? "" : word(Attr::Suit);
  if (Is(piece, Kind::Warrior)) return "art/warriors/" + word(Attr::Faction);
  if (Is(piece, Kind::Building | Kind::Ruin)) return "art/buildings/" + word(Attr::BuildingType) + suit;
  if (Is(piece, Kind::Token)) return "art/tokens/" + word(Attr::TokenType) + suit;
  if (Is(piece, Kind::Item))
    return word(Attr::ItemType) == "Torch" ? "art/markers/Scorched" : "art/item_tiles/" + word(Attr::ItemType);
  // Whatever gets this far is taken for a wanderer. Its picture depends on the player's character,
  // so its faction must belong to a player of the match.
  const EntityComponent* player = MatchEntities().GetPlayerByFaction(*piece.GetAttributeValue(Attr::Faction));
  return "art/wanderers/" + word(Attr::Faction) +
         EnumUtil::ToString(player->GetAttributeValue(Attr::WendrikCharacter, WendrikCharacters::Unknown));
}

Pictures picturesOfTree(const EntityComponent& node) {
  Pictures pictures;
  int room = node.GetAttributeValue(Attr::BuildableSpots, 0);
  for (const EntityComponent* piece : node.Children()) {
    ++pictures[pictureOfPiece(*piece)];
    // Buildings and ruins take up one spot each, other pieces none: with 3 spots, a building, a
    // ruin and a warrior leave 1 free slot.
    room -= Is(*piece, KavonEntityFlags::Building | KavonEntityFlags::Ruin);
  }
  if (room) pictures[freeSlot] = room;
  if (const Suits suit = node.GetAttributeValue(Attr::Suit, Suits::Invalid); suit != Suits::Invalid)
    for (const char* folder : {"art/suits/", "art/clearings/"}) pictures[folder + EnumUtil::ToString(suit)] = 1;
  const Factions ruler = node.GetAttributeValue(Attr::RulingFaction, Factions::Invalid);
  if (ruler != Factions::Invalid && node.GetAttributeValue(Attr::NodeType) == NodeTypes::Clearing)
    pictures["art/banners/" + EnumUtil::ToString(ruler)] = 1;
  return pictures;
}

bool tellsOfTheTree(const Image& image) {
  if (!image.ActiveAndEnabled() || !image.Shown()) return false;
  const std::string& path = image.Shown()->Path();
  // This must come before the list of folders, which would accept the path because of its
  // art/clearings/ prefix.
  if (path == "art/clearings/Wash") return false;
  // The path of a free slot also starts with art/buildings/, so it is decided here. The slot
  // counts as free only if there is no unit view below its parent.
  if (path == freeSlot) return !image.Object().Parent()->FindBelow<UnitView>();
  // Other images of suits are hints, and item tiles that aren't on a unit show costs.
  if (path.starts_with("art/suits/")) return image.Name() == "Suit";
  if (path.starts_with("art/item_tiles/")) return image.Object().FindAbove<UnitView>();
  const char* const folders[] = {"art/warriors/",  "art/wanderers/", "art/buildings/",      "art/tokens/",
                                 "art/clearings/", "art/banners/",   "art/markers/Scorched"};
  return std::ranges::any_of(folders, [&](const char* folder) { return path.starts_with(folder); });
}

// Returns how many pieces the image stands for: the number shown next to it, or 1 if there is none.
int standsFor(const Image& image) {
  const auto* stack = image.Object().FindAbove<StackedViewsLayout>();
  const Label* count = stack ? stack->Object().FindBelow<Label>() : nullptr;
  // The label's text has to start with a number, since std::stoi throws otherwise.
  return count ? std::stoi(count->Text()) : 1;
}

// Images with the same path add up: a stack labelled 3 and a single piece of the same kind give 4.
Pictures picturesShown(const SceneObject& node) {
  Pictures pictures;
  for (const Image* image : node.FindAllBelow<Image>())
    if (tellsOfTheTree(*image)) pictures[image->Shown()->Path()] += standsFor(*image);
  return pictures;
}

}  // namespace

std::vector<std::string> BoardDifferences() {
  std::vector<std::string> differences;
  for (const EntityComponent* node : MatchEntities().Board()->Children()) {
    if (!Is(*node, KavonEntityFlags::BoardNode)) continue;
    const EntityView* view = ViewManager::Get().FindContainer(node->ID());
    if (!view) {
      differences.push_back(node->EntityName() + " has no view");
      continue;
    }
    Pictures shown = picturesShown(view->Object());
    Pictures wanted = picturesOfTree(*node);
    // Adds the pictures that are shown but not wanted, with a count of 0, and leaves existing
    // counts alone. The loop below then finds differences of both kinds: if 2 of one path are
    // shown and 3 wanted, it reports "2, not 3", and a stray picture gives "1, not 0".
    for (const auto& [path, count] : shown) wanted.try_emplace(path, 0);
    for (const auto& [path, count] : wanted)
      if (shown[path] != count)
        differences.push_back(fmt::format("{} shows {} of {}, not {}", view->Name(), shown[path], path, count));
  }
  return differences;
}

}  // namespace client::match
