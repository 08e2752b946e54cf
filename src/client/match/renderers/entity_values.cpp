#include "client/match/renderers/entity_values.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "client/core/data/text_data.h"
#include "client/core/scene/or_throw.h"
#include "client/match/data/card_description.h"
#include "client/match/data/game_options_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/data/template_lookup.h"
#include "client/match/factions/wendrik/wendrik_values.h"
#include "client/match/model/entity_kinds.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/pump/match_hub.h"
#include "client/match/sequences/watching.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "game/records/playmat_records.h"
#include "game/turn/checkpoints.h"
#include "platform/ui/rich_text.h"

namespace client::match {
namespace {

bool hasFlavor(const EntityComponent& entity, std::string_view flavor) {
  const auto* lookup = entity.TryGetOne<TemplateLookupData>();
  return lookup && lookup->Flavors().contains(std::string(flavor));
}

// ---- Computed values

// Returns how many more cards a player draws because pieces have left their slots on the tracks. Counts the entity
// itself, if it is a track, and all tracks below it.
int extraDraws(const EntityComponent& entity, EntityValues& values) {
  const auto* track = entity.TryGetOne<TrackInfoData>();
  int extra = track && track->MaxCount() >= 0 ? track->TotalDrawRate() - 1 : 0;
  for (const EntityComponent* pile : entity.Children())
    if (pile->TryGetOne<TrackInfoData>()) extra += extraDraws(*values.DependOn(pile), values);
  return extra;
}

std::string draws(const EntityComponent& entity, EntityValues& values) {
  return std::to_string(1 + extraDraws(entity, values));
}

std::string trackPoints(const EntityComponent& entity, EntityValues& values) {
  const auto* track = entity.TryGetOne<TrackInfoData>();
  if (!track) return {};
  if (values.Fill(entity, "{MayScore}") == "false") return "0";
  return std::to_string(
      std::max(0, track->GetTrackInfoForSlot(track->MaxCount() - track->CurrentCount() - 1).victoryPoints));
}

std::string nextCost(const EntityComponent& entity, EntityValues&) {
  const auto* track = entity.TryGetOne<TrackInfoData>();
  if (!track || track->CurrentCount() == 0 || track->MaxCount() < 0) return {};
  return std::to_string(track->GetTrackInfoForSlot(track->MaxCount() - track->CurrentCount()).cost);
}

std::string placed(const EntityComponent& entity, EntityValues&) {
  const auto* track = entity.TryGetOne<TrackInfoData>();
  return track && track->MaxCount() >= 0 ? std::to_string(track->MaxCount() - track->CurrentCount()) : "";
}

// While the decree is being carried out, returns "Now" for its current column and "Done" for exhausted cards. Otherwise
// returns an empty text: cards stay exhausted until the next birdsong, but players needn't see that after the decree.
// Selection phase 2 is the first column, phase 3 the second, and so on.
std::string decreeState(const EntityComponent& entity, EntityValues& values) {
  const int phase = values.DependOn(MatchEntities().Playmat())->GetAttributeValue(KavonAttributes::SelectionPhase, 0);
  if (phase < 2) return {};
  if (Is(entity, KavonEntityFlags::Card))
    return std::ranges::count(OrEmpty(entity.GetAttributeValue(KavonAttributes::StatusList)), Statuses::Exhausted)
               ? "Done"
               : "";
  const auto column = entity.GetAttributeValue(KavonAttributes::DecreeList);
  return !OrEmpty(column).empty() && static_cast<int>(column->front()) == phase - 2 ? "Now" : "";
}

std::ptrdiff_t tokensOnBoard(TokenTypes type, EntityValues& values) {
  std::ptrdiff_t tokens = 0;
  for (const EntityComponent* clearing : MatchEntities().Clearings()) {
    tokens += std::ranges::count_if(values.DependOn(clearing)->Children(), [type](const EntityComponent* piece) {
      return piece->GetAttributeValue(KavonAttributes::TokenType) == type;
    });
  }
  return tokens;
}

std::string woodOnBoard(const EntityComponent&, EntityValues& values) {
  return std::to_string(tokensOnBoard(TokenTypes::Wood, values));
}

// Returns how many actions the player has left. The traders have funds instead. For them, returns "Post" if they have a
// trade post on the board and can score points for the funds that they keep, otherwise an empty text.
std::string means(const EntityComponent& player, EntityValues& values) {
  if (player.GetOne<FactionData>().Faction() != Factions::EbblingCompany)
    return values.Fill(player, "{RemainingActions}");
  return tokensOnBoard(TokenTypes::TradePost, values) > 0 && values.Fill(player, "{MayScore}") == "true" ? "Post" : "";
}

// Returns the player who is buying something from the traders, or nullptr.
const EntityComponent* buyer(EntityValues& values) {
  const auto purchase =
      values.DependOn(MatchEntities().Playmat())->GetAttributeValue(KavonAttributes::EbblingServiceInformation);
  return purchase ? MatchEntities().GetPlayerByAccount(purchase->playerBuyingService) : nullptr;
}

// Returns the text of a card as it applies to the player who has it, or who is buying it from the traders. If nobody
// has the card, the player who holds the device counts. But in another player's turn, somebody may just be using that
// card, so its text then promises the points even if the player who holds the device scores no more.
std::string cardText(const EntityComponent& card, EntityValues& values) {
  const auto* description = card.TryGetOne<CardDescriptionFromAttribute>();
  if (!description) {
    const std::string withNumbers = values.Fill(card, "{GameTextWithVars}");
    return withNumbers.empty() ? values.Fill(card, "{GameText}") : withNumbers;
  }
  const KavonEntities& entities = MatchEntities();
  EntityComponent* original = entities.Find(RealID(card));
  const EntityComponent* viewer = original ? GetParentPlayer(*original) : nullptr;
  if (viewer && viewer == entities.GetPlayerByFaction(Factions::EbblingCompany)) {
    if (const EntityComponent* customer = buyer(values)) viewer = customer;
  }
  const bool mayBeUsedByOthers = !viewer && values.Fill(*entities.GetActiveLocalPlayer(), "{HasTurn}") == "false";
  if (!viewer) viewer = entities.GetActiveLocalPlayer();
  const std::string scores = mayBeUsedByOthers ? "" : values.Fill(*viewer, ".scores.{MayScore}");
  if (const std::string key = description->GetKeyForFaction(Factions::Invalid) + scores; !scores.empty() && L::Has(key))
    return L::LT(key);
  values.DependOn(entities.GetPlayerPile(Factions::SkerraDynasties, EntityNames::ActiveLeader));
  return description->GetDescriptionForFaction(
      viewer ? viewer->GetAttributeValue(KavonAttributes::Faction, Factions::Invalid) : Factions::Invalid);
}

// Returns "true" if the supply has run out of an item that the card gives.
std::string isSoldOut(const EntityComponent& card, EntityValues& values) {
  const auto* crafting = card.TryGetOne<CraftingData>();
  const EntityComponent* supply = values.DependOn(MatchEntities().GetPlaymatPile(EntityNames::ItemArea));
  if (!crafting || !supply) return {};
  const bool lacksOne = std::ranges::any_of(crafting->Items(), [&](ItemTypes type) {
    return std::ranges::none_of(supply->Children(), [type](const EntityComponent* item) {
      return item->GetAttributeValue(KavonAttributes::ItemType) == type;
    });
  });
  return lacksOne ? "true" : "false";
}

std::string cardKind(const EntityComponent& card, EntityValues&) {
  if (Is(card, KavonEntityFlags::Personality))
    return card.GetAttributeValue(KavonAttributes::VornbotTrait, false) ? "Trait" : "Difficulty";
  if (hasFlavor(card, "Identity")) return "Character";
  for (const char* kind : {"Ambush", "Dominance", "Quest", "Leader", "Favor", "Persistent", "OneTime"})
    if (hasFlavor(card, kind)) return kind;
  return "Plain";
}

std::string hasTurn(const EntityComponent& player, EntityValues& values) {
  const auto& active = values.DependOn(MatchEntities().Playmat())->GetOne<ActivePlayerData>();
  return active.CurrentTurnPlayer() == &player ? "true" : "false";
}

// Returns the name of the person who plays, if several persons take part. In an online match, the user's own name is
// left out.
std::string person(const EntityComponent& player, EntityValues&) {
  const GameOptionsData& options = KavonMatchHub::Get().Options();
  const bool isTold =
      options.IsPassAndPlay() || (!options.IsOfflineMatch() && &player != MatchEntities().GetActiveLocalPlayer());
  return isTold && !IsComputer(player) ? player.GetOne<NameLookup>().Name() : "";
}

std::string personInText(const EntityComponent& player, EntityValues& values) {
  return AsPlainText(person(player, values));
}

std::string seatName(const EntityComponent& player, EntityValues& values) {
  const std::string name = person(player, values);
  return name.empty() ? L::LT(values.Fill(player, "factionnames.{Faction}")) : name;
}

std::string side(const EntityComponent& player, EntityValues& values) {
  values.DependOn(MatchEntities().GetActiveLocalPlayer());
  return IsPartner(player) ? "Partner" : "";
}

std::string opponent(const EntityComponent& player, EntityValues& values) {
  return IsComputer(player) ? values.Fill(player, "{Faction}") : "Player";
}

std::string turnPhase(const EntityComponent&, EntityValues& values) {
  const auto& turn = values.DependOn(MatchEntities().Playmat())->GetOne<TurnPhaseData>();
  return std::string(EnumUtil::ToString(turn.Phase().value_or(Phases::Setup)));
}

std::string isEscalated(const EntityComponent&, EntityValues& values) {
  return values.DependOn(MatchEntities().Playmat())->GetOne<TurnPhaseData>().IsEscalatedDaylight() ? "true" : "false";
}

// Always "false" after the set-up, when it no longer matters.
std::string playsFirst(const EntityComponent& player, EntityValues& values) {
  const EntityComponent& playmat = *values.DependOn(MatchEntities().Playmat());
  const bool settingUp =
      playmat.GetAttributeValue(KavonAttributes::PlayerTurnLocation, 0) < game::SetupCheckpoints::Complete;
  return settingUp && MatchEntities().AllPlayers().front() == &player ? "true" : "false";
}

// Returns whether to show an ability: those of birdsong in their player's birdsong, the others at any other time.
std::string isDue(const EntityComponent& ability, EntityValues& values) {
  const EntityComponent& player = OrThrow(OrThrow(ability.Parent()).Parent());
  const bool birdsong = hasTurn(player, values) == "true" && turnPhase(ability, values) == "Birdsong";
  const bool ofBirdsong = ability.GetAttributeValue(KavonAttributes::AbilityType) == AbilityTypes::BirdsongActivated;
  return birdsong == ofBirdsong ? "true" : "false";
}

std::string mayScore(const EntityComponent& piece, EntityValues& values) {
  const EntityComponent* player = &piece;
  while (player && !Is(*player, KavonEntityFlags::Player)) player = player->Parent();
  if (!player) return "true";
  const Suits dominance =
      values.DependOn(player)->GetAttributeValue(KavonAttributes::ActivatedDominance, Suits::Invalid);
  return dominance == Suits::Invalid ? "true" : "false";
}

std::string ruler(const EntityComponent& clearing, EntityValues& values) {
  return L::LT(values.Fill(clearing, "factionnames.{RulingFaction}"));
}

std::string localFaction(const EntityComponent&, EntityValues& values) {
  const EntityComponent* local = MatchEntities().GetActiveLocalPlayer();
  return local ? values.Fill(*local, "{Faction}") : "";
}

std::string figure(const EntityComponent& entity, EntityValues& values) {
  const auto faction = entity.GetAttributeValue(KavonAttributes::Faction, Factions::Invalid);
  const bool isPlayer = Is(entity, KavonEntityFlags::Player);
  const bool isCosmetic = isPlayer ? HasCosmeticLook(faction) : hasFlavor(entity, "Cosmetic");
  return values.Fill(entity, isCosmetic ? "{Faction}Cosmetic" : "{Faction}");
}

std::string imageName(const EntityComponent& entity, EntityValues&) {
  const auto* image = entity.TryGetOne<ImageLookup>();
  return image ? image->ImageName() : "";
}

std::string entityName(const EntityComponent& entity, EntityValues&) { return entity.EntityName(); }

constexpr std::pair<std::string_view, std::string (*)(const EntityComponent&, EntityValues&)> workedOut[] = {
    {"Entity", entityName},          // the entity's name in the rules, such as "MarchAbility"
    {"ImageName", imageName},        // the name of the entity's picture, such as "Hostile" for a relationship
    {"Figure", figure},              // the name of a player's or warrior's picture in art/warriors/
    {"CardText", cardText},          // what a card does
    {"IsSoldOut", isSoldOut},        // whether the supply lacks an item that the card gives: "true" or "false"
    {"CardKind", cardKind},          // the name of the card's frame in art/frames/
    {"Draws", draws},                // how many cards a player draws each evening; for a track, 1 plus its extra cards
    {"TrackPoints", trackPoints},    // the points of the track's last empty slot, or "0" if its owner can't score
    {"NextCost", nextCost},          // the cost of the next piece on the track; empty if none is left
    {"Placed", placed},              // how many pieces have left the track
    {"DecreeState", decreeState},    // during the decree: "Now" for the current column, "Done" for a finished card
    {"HasTurn", hasTurn},            // whether it is the player's turn: "true" or "false"
    {"PlaysFirst", playsFirst},      // during the set-up, whether the player will begin: "true" or "false"
    {"Means", means},                // how many actions the player has left. For the traders, see means()
    {"Person", person},              // the name of the person who plays. Labels must not interpret tags in it
    {"PersonInText", personInText},  // like {Person}, but escaped for labels that interpret tags
    {"SeatName", seatName},          // {Person}, or the name of the player's faction if that is empty
    {"Opponent", opponent},          // the player's faction if a computer plays it, otherwise "Player"
    {"Side", side},                  // "Partner" if the player wins together with the one at this device, or empty
    {"IsDue", isDue},                // whether to show a player's ability in this phase: "true" or "false"
    {"MayScore", mayScore},          // "false" if the entity's player has activated a dominance card, else "true"
    {"Ruler", ruler},                // the name of the faction that rules the clearing
    {"IsEscalated", isEscalated},    // for every entity, whether the daylight is escalated: "true" or "false"
    {"TurnPhase", turnPhase},        // for every entity, the phase of the current turn
    {"LocalFaction", localFaction},  // for every entity, the faction of the player at this device
    {"WoodOnBoard", woodOnBoard},    // for every entity, the number of wood tokens in all clearings
    {"WandererDraws", WendrikValues::WandererDraws},
    {"Refreshes", WendrikValues::Refreshes},
    {"Swords", WendrikValues::Swords},
    {"ItemState", WendrikValues::ItemState},
    {"QuestPoints", WendrikValues::QuestPoints},
    {"TimesPossible", WendrikValues::TimesPossible},
    {"Finds", WendrikValues::Finds},
};

// ---- Attributes

template <class... Members>
std::string memberOf(const IAttribute& attribute, std::size_t index) {
  std::string name;
  const auto read = [&](const auto* list) {
    if (list && index < OrEmpty(list->Value()).size()) name = EnumUtil::ToString((*list->Value())[index]);
  };
  (read(dynamic_cast<const Attribute<std::shared_ptr<std::vector<Members>>>*>(&attribute)), ...);
  return name;
}

using PriceList = OrderedMap<EbblingService, int>;

std::string priceOf(const PriceList& prices, std::string_view serviceName) {
  for (const auto& [service, price] : prices)
    if (EnumUtil::ToString(service) == serviceName) return std::to_string(price);
  return {};
}

template <class Text>
const Text* textIn(const IAttribute& attribute) {
  const auto* typed = dynamic_cast<const Attribute<std::shared_ptr<Text>>*>(&attribute);
  return typed ? typed->Value().get() : nullptr;
}

std::string attributeOf(const EntityComponent& entity, std::string_view name) {
  const std::size_t bracket = name.find('[');
  for (const IAttribute& attribute : entity.Attributes()) {
    if (attribute.Definition().Name() != name.substr(0, bracket)) continue;
    if (const auto* prices = dynamic_cast<const Attribute<std::shared_ptr<PriceList>>*>(&attribute))
      return priceOf(OrEmpty(prices->Value()), name.substr(bracket + 1, name.size() - bracket - 2));
    if (bracket != name.npos) {
      std::size_t index = 0;
      std::from_chars(name.data() + bracket + 1, name.data() + name.size(), index);
      return memberOf<Suits, ItemTypes, Statuses, DecreeTypes>(attribute, index);
    }
    if (const auto* text = textIn<LocalizableText>(attribute)) return text->DisplayText();
    if (const auto* text = textIn<LocalizableTextVariables>(attribute)) return text->DisplayText();
    return attribute.ValueAsString();
  }
  return {};
}

}  // namespace

std::string EntityValues::Fill(const EntityComponent& entity, std::string_view pattern) {
  std::string filled;
  for (std::size_t open, close; (close = pattern.find('}', open = pattern.find('{'))) != pattern.npos;) {
    filled += pattern.substr(0, open);
    filled += valueOf(entity, pattern.substr(open + 1, close - open - 1));
    pattern.remove_prefix(close + 1);
  }
  return filled += pattern;
}

const EntityComponent* EntityValues::DependOn(const EntityComponent* entity) {
  if (entity && !std::ranges::count(dependencies, entity)) dependencies.push_back(entity);
  return entity;
}

std::string EntityValues::valueOf(const EntityComponent& entity, std::string_view name) {
  if (const std::size_t slash = name.find('/'); slash != name.npos) {
    const EntityComponent* pile = pileOf(entity, name.substr(0, slash));
    return pile && !pile->Children().empty() ? valueOf(*DependOn(pile->Children()[0]), name.substr(slash + 1)) : "";
  }
  if (name.starts_with('#')) return countOf(entity, name.substr(1));
  for (const auto& [known, workOut] : workedOut)
    if (known == name) return workOut(entity, *this);
  return attributeOf(entity, name);
}

std::string EntityValues::countOf(const EntityComponent& entity, std::string_view pileAndFlavor) {
  const std::size_t colon = pileAndFlavor.find(':');
  const EntityComponent* pile = pileOf(entity, pileAndFlavor.substr(0, colon));
  if (!pile) return {};
  return std::to_string(std::ranges::count_if(pile->Children(), [&](const EntityComponent* child) {
    return colon == pileAndFlavor.npos || hasFlavor(*child, pileAndFlavor.substr(colon + 1));
  }));
}

// Returns the pile called `name`, or the entity itself if `name` is empty.
const EntityComponent* EntityValues::pileOf(const EntityComponent& entity, std::string_view name) {
  if (name.empty()) return &entity;
  const auto* piles = entity.TryGetOne<NamedPilesData>();
  return DependOn(piles ? piles->Find(name) : nullptr);
}

}  // namespace client::match
