/*
 * Decides which data components an entity carries, depending on its kind.
 * KavonEntities::introduce() calls AddDataComponents() when it has classified an entity and the
 * kind has changed. Many components are given just the attribute that they present, others the
 * whole entity, its piles or the KavonEntities. Piles and ability containers also reach up to
 * their parent, which must already have its own components by then.
 */
#include "client/match/model/entity_data.h"

#include "client/match/data/card_description.h"
#include "client/match/data/player_data.h"
#include "client/match/data/playmat_data.h"
#include "client/match/data/presentation_data.h"
#include "client/match/data/selection_filters.h"
#include "client/match/data/template_lookup.h"
#include "client/match/model/kavon_entities.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"

namespace client::match {

// Adds components without looking for ones that are already there, so the caller must not repeat
// it for the same kind. introduce() makes sure of that by comparing the old kind with the new one.
void AddDataComponents(EntityComponent& entity, KavonEntityFlags kind, const KavonEntities& entities) {
  namespace Key = KavonAttributes;
  using Kind = KavonEntityFlags;
  DataComposition& data = *entity.Composition();
  // The explicit `auto&` makes this return the entity's own attribute. With a plain `auto`, it
  // would return a copy, and a component that kept a reference to it would be left with a dangling
  // one.
  const auto of = [&](const auto& key) -> auto& { return entity.GetAttribute(key); };
  // Null for an entity at the top of the tree, so the cases below check it before they use it.
  EntityComponent* const parent = entity.Parent();

  // The kinds are flags, but the switch compares whole values. A combination such as Warrior |
  // Pawn would match no case and add nothing.
  switch (kind) {
    case Kind::Playmat:
      data.Add<NamedPilesData>(entity);
      data.Add<TurnPhaseData>(entity);
      data.Add<CombatInfoData>(entity, entities);
      data.Add<FishData>(of(Key::CurrentRiverFish));
      // KavonEntities keeps the active local player in this component and fetches it with
      // GetOne(), so its constructor depends on the playmat having it.
      data.Add<ActivePlayerData>(entity, entities);
      data.Add<OpponentActivityData>(of(Key::NonSelectionPromptText));
      break;

    case Kind::Board:
      // GetPlaymatPile() searches these piles after those of the playmat.
      data.Add<NamedPilesData>(entity);
      break;

    case Kind::BoardNode:
      data.Add<SuitData>(of(Key::Suit));
      data.Add<FactionData>(of(Key::RulingFaction));
      data.Add<HintIconData>();
      data.Add<DeliveryPresentsData>(of(Key::DeliveryChallengePresents));
      break;

    case Kind::Player: {
      data.Add<FactionData>(of(Key::Faction));
      // Must come before AllItemsData and PlayerImageData, which are built from it. The piles
      // enter it when their own entities are introduced, in the case for PlayArea below.
      const auto& piles = data.Add<NamedPilesData>(entity);
      data.Add<PlayerVictoryPointData>(entity);
      data.Add<PlayerActionData>(of(Key::RemainingActions));
      data.Add<PossibleAbilitiesData>(entity, entities);
      data.Add<AllItemsData>(piles);
      data.Add<PlayerTemplateLookupData>(entity);
      data.Add<HiddenUIElementsData>(of(Key::HiddenVisualElements));
      data.Add<PlayerImageData>(piles, of(Key::Faction));
      data.Add<PendingBattleDamageData>();
      // If an outrage revealed this player's hand before the match was resumed, the insurgents may still look at it.
      data.Add<OutrageCauseData>(of(Key::OutrageHand).HasValue()).Prompt =
          L::LT("kavon.varne.abilities.FenlowAllianceAbilities.OutrageHand");
      // The faction is tested only at this moment. A later change of the attribute neither adds
      // nor removes the prices, because introduce() returns early while the kind stays the same.
      if (of(Key::Faction).Value() == Factions::EbblingCompany) {
        data.Add<ServicePricesData>(of(Key::EbblingServicePrices));
      }
      break;
    }

    case Kind::PlayArea:
    case Kind::ItemArea:
      // This is what lets GetPlayerPile() and GetPlaymatPile() find a pile. If the parent has no
      // NamedPilesData, the pile still gets its TrackInfoData but isn't registered anywhere.
      if (auto* piles = parent ? parent->TryGetOne<NamedPilesData>() : nullptr) piles->RegisterPile(entity);
      data.Add<TrackInfoData>(entity);
      break;

    case Kind::Card:
      data.Add<CardDescriptionFromAttribute>(entity, entities);
      data.Add<SuitData>(of(Key::Suit));
      data.Add<CraftingData>(entity);
      data.Add<VictoryPointsData>(of(Key::VictoryPoints));
      data.Add<ImageFromAttribute>(of(Key::CardImage));
      data.Add<DecreeListData>(of(Key::DecreeList));
      data.Add<StatusData>(of(Key::StatusList));
      data.Add<CardTemplateLookupData>(entity);
      break;

    case Kind::Building:
    case Kind::Ruin:
      data.Add<SuitData>(of(Key::Suit));
      data.Add<ImageFromAttribute>(of(Key::BuildingType));
      data.Add<VictoryPointsData>(of(Key::VictoryPoints));
      data.Add<CostData>(of(Key::Cost));
      data.Add<FactionData>(of(Key::Faction));
      data.Add<DrawRateData>(of(Key::DrawRate));
      data.Add<BuildingTemplateLookupData>(entity);
      break;

    case Kind::Token:
      data.Add<ImageFromAttribute>(of(Key::TokenType));
      data.Add<FactionData>(of(Key::Faction));
      data.Add<TokenTemplateLookupData>(entity);
      break;

    case Kind::Item:
      data.Add<ItemTypeData>(of(Key::ItemType));
      data.Add<ItemSourceData>(of(Key::ItemSource));
      data.Add<ImageFromAttribute>(of(Key::ItemType));
      data.Add<StatusData>(of(Key::StatusList));
      data.Add<ItemTemplateLookupData>(entity);
      break;

    case Kind::AbilitiesContainer:
      if (parent) {
        // The abilities are attached to the parent, for example a player, and not to the
        // container, which gets no component here.
        const auto& abilities = parent->Composition()->Add<AbilityData>(entity);
        // A parent without a template lookup is skipped. The lookup is added in the parent's own
        // case, so the parent has to be introduced before its container.
        if (auto* lookup = parent->TryGetOne<TemplateLookupData>()) lookup->IntroduceAbilities(abilities);
      }
      break;

    case Kind::Ability:
      data.Add<AbilityTemplateLookupData>(entity);
      break;

    case Kind::RelationshipMarker:
      data.Add<FactionData>(of(Key::Faction));
      data.Add<RelationshipData>(of(Key::RelationshipStatus));
      data.Add<RelationshipMarkerTemplateLookupData>(entity);
      break;

    case Kind::Warrior:
    case Kind::Pawn:
      data.Add<WarriorAndPawnTemplateLookupData>(entity);
      data.Add<FactionData>(of(Key::Faction));
      break;

    case Kind::SelectionFilters:
      data.Add<SelectionFiltersData>(entity);
      break;

    case Kind::Personality:
      data.Add<ImageFromAttribute>(of(Key::CardImage));
      data.Add<PersonalityTemplateLookupData>();
      break;

    // Such an entity keeps just what createEntity() gave it: its name and its kind.
    case Kind::None:
      break;
  }
}

}  // namespace client::match
