/*
 * Creates the faction's pieces for a new game and answers questions about them by looking at where
 * they are. The entity tree holds the state: the buildings still on a track are those left to
 * place, and the front one goes next. The table of building kinds ties a type to its track's name,
 * so the tracks have to be created before the buildings that are put on them. Apart from the tree,
 * the code remembers just a pointer to the keep.
 */
#include "game/factions/ostrel/ostrel_properties.h"

#include <algorithm>

#include "game/attributes.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/factions/equipment.h"
#include "game/factions/tracks.h"
#include "game/match/kavon_match.h"
#include "runtime/log.h"

namespace game {
namespace {

constexpr int warriors = 25;
constexpr int buildingsPerTrack = 6;
constexpr int woodTokens = 8;

struct BuildingKind {
  BuildingTypes type;
  const char* name;
  const char* track;
};
// The order here is the order in which the tracks and the buildings of each round are created. A
// type without a row has no track, and the functions below then return nullptr, 0 or the seat.
constexpr BuildingKind buildingKinds[] = {
    {BuildingTypes::Sawmill, EntityNames::Sawmill, EntityNames::Sawmills},
    {BuildingTypes::Workshop, EntityNames::Workshop, EntityNames::Workshops},
    {BuildingTypes::Recruiter, EntityNames::Recruiter, EntityNames::Recruiters},
};

}  // namespace

Entity* IOstrelPlayerProperties::Keep() {
  // Only a successful search is remembered. After a failure, the next call searches all three
  // places again.
  if (keep) return keep;
  const KavonPlaymat& playmat = *self().match.playmat;
  std::vector<Entity*> found;
  for (Entity* place : std::initializer_list<Entity*>{playmat.board, self().tokensArea, playmat.box}) {
    for (Entity* entity : place->Descendents()) {
      if (entity->name == EntityNames::Keep) found.push_back(entity);
    }
  }
  if (found.size() == 1) {
    keep = found.front();
  } else {
    LogError("Unable to find the keep!");
  }
  return keep;
}

KavonBoardNode* IOstrelPlayerProperties::ClearingWithKeep() {
  // Keep() fills the field that the cast then reads. In the supply or the box, the parent isn't a
  // clearing, so the cast gives nullptr.
  return Keep() ? dynamic_cast<KavonBoardNode*>(keep->Parent()) : nullptr;
}

namespace IOstrelPlayerPropertiesUtils {

void CommonOstrelInitialize(IOstrelPlayerProperties& player, bool shouldCreateWood) {
  KavonPlayerEntity& seat = player.self();
  for (const BuildingKind& kind : buildingKinds) {
    CreateArea(seat, kind.track)->SetAttribute(KavonAttributes::TrackInfo, player.GetTrackInfo(kind.type));
  }
  CreateToken(seat, TokenTypes::Keep, EntityNames::Keep, *seat.tokensArea);
  CreateWarriors(seat, warriors, *seat.warriorArea);
  // Six rounds of three kinds make 18 buildings, created in the order sawmill, workshop,
  // recruiter, sawmill and so on.
  for (int round = 0; round < buildingsPerTrack; ++round) {
    for (const BuildingKind& kind : buildingKinds) {
      KavonEntity& building = CreateBuilding(seat, kind.type, kind.name, *SupplyForBuildingType(player, kind.type));
      Create<Entity>(seat.match, EntityNames::Abilities).MoveTo(building);
    }
  }
  for (int made = 0; shouldCreateWood && made < woodTokens; ++made) {
    CreateToken(seat, TokenTypes::Wood, EntityNames::Wood, *seat.tokensArea);
  }
  CreateFactionAbilities(seat);
}

KavonPlayArea* SupplyForBuildingType(IOstrelPlayerProperties& player, BuildingTypes type) {
  const auto* kind = std::ranges::find(buildingKinds, type, &BuildingKind::type);
  return kind == std::end(buildingKinds) ? nullptr : FindChild<KavonPlayArea>(player.self(), kind->track);
}

Entity* EntityForBuildingType(IOstrelPlayerProperties& player, BuildingTypes type) {
  const KavonPlayArea* track = SupplyForBuildingType(player, type);
  // An empty track means that all buildings of the type have been placed.
  return track && !track->Children().empty() ? track->Children().front() : nullptr;
}

int GetVPForBuilding(IOstrelPlayerProperties& player, BuildingTypes type, WhichBuildingSlot which) {
  const KavonPlayArea* area = SupplyForBuildingType(player, type);
  if (!area) return 0;
  const Track track(*area);
  return (which == WhichBuildingSlot::NextBuildingSlot ? track.Next() : track.LastUncovered()).victoryPoints;
}

Entity& GetRemoveDestination(IOstrelPlayerProperties& player, Entity& piece, KavonPlayerEntity& causePlayer) {
  KavonPlayerEntity& seat = player.self();
  if (PieceType(piece) == PieceTypes::Warrior) return seat.GetWarriorRemoveDestination(causePlayer);
  // The keep is a token too, so this test must come before the one for tokens. Otherwise, a lost
  // keep would return to the supply.
  if (TokenType(piece) == TokenTypes::Keep) return *seat.match.playmat->box;
  if (PieceType(piece) == PieceTypes::Token) return *seat.tokensArea;
  if (KavonPlayArea* track = SupplyForBuildingType(player, BuildingType(piece))) return *track;
  return seat;
}

bool HasPiecesOnBoard(IOstrelPlayerProperties& player) {
  KavonPlayerEntity& seat = player.self();
  return std::ranges::any_of(std::array{PieceTypes::Warrior, PieceTypes::Building, PieceTypes::Token},
                             [&](PieceTypes type) { return !seat.GetActivePieces(type, seat.faction).empty(); });
}

}  // namespace IOstrelPlayerPropertiesUtils

}  // namespace game
