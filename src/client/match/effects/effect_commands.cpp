/*
 * Shows a named effect of the rules at an entity, with its sound, picture and text.
 * HandleAttributes() stores what belongs to the sequence: its name, a count of coins and an
 * overriding source. execute() then collects flavors in a context and passes it to a
 * RunVFXFendril, either in present(), with the real entity, or with a temporary one from
 * describe(). Both ways wait in whileItBlocks(), so the command can end while the effect is still
 * visible.
 */
#include "client/match/effects/effect_commands.h"

#include <utility>
#include <vector>

#include "client/match/data/basic_image.h"
#include "client/match/data/piece_data.h"
#include "client/match/effects/effect_looks.h"
#include "client/match/effects/run_effect.h"
#include "client/match/effects/table_sounds.h"
#include "client/match/effects/targeted_effect.h"
#include "client/match/layouts/layout_pile.h"
#include "client/match/model/kavon_entities.h"
#include "client/match/moves/effect_units.h"
#include "client/ui/views/view_manager.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/localization/localizer.h"
#include "game/attributes.h"
#include "game/entities/entity_names.h"
#include "game/match/presentation_names.h"
#include "game/records/game_messages.h"

namespace client::match {
namespace {

// Takes the pointer by value, so that the coroutine shares ownership of the effect while it is
// suspended. An effect that doesn't block right after it is started costs no frame.
Steps<Wait> whileItBlocks(std::shared_ptr<RunVFXFendril> effect) {
  Execute(effect);
  while (effect->Blocking()) co_yield NextFrame{};
}

void anchorAt(KavonMoveContext& context, EntityView& view, const std::string& fxName) {
  context.FXAnchorView = &view;
  context.FXAnchorTransform = &FXPlaceIn(view, fxName);
}

}  // namespace

// Attributes that are missing from the message become an empty set, because the other methods read
// `details` without checking for null.
KavonPlayFXUnit::KavonPlayFXUnit(const KavonPlayFX& message)
    : Location(message.locationID),
      FXName(message.fxName),
      details(message.attributes ? message.attributes : std::make_shared<ReadOnlyAttributes>()) {}

// This message brings at most a text. It is stored under the attribute that describe() reads, so
// from here on both kinds of message are treated alike.
KavonPlayFXUnit::KavonPlayFXUnit(const PlayFXUnit& message) : Location(message.locationID), FXName(message.fx) {
  const auto text = std::make_shared<MutableAttributes>();
  if (message.text) text->SetAttribute(KavonAttributes::NonSelectionPromptText, message.text);
  details = text;
}

void KavonPlayFXUnit::HandleAttributes(const std::string& name, const ReadOnlyAttributes& attributes) {
  sequenceName = name;
  // Has to be counted before the sequence moves any coins, since execute() compares this number
  // with the one it finds later.
  coinsBefore = coinsOnTrack();
  const auto sources = attributes.GetAttributeValue(KavonAttributes::AnimationSourceOverrides);
  // Without an override for this entity, `source` keeps its default, and present() looks for
  // another origin.
  if (sources && sources->contains(Location)) source = sources->at(Location);
}

Steps<Wait> KavonPlayFXUnit::execute() {
  // The rules send these effects for each of a wanderer's coins, but only those on the track draw cards.
  const bool isAboutDraws = FXName == "IncreaseCardDraw" || FXName == FXNames::DecreaseCardDraw;
  // With 2 coins before and 2 now, no coin came to or left the track, so the command ends before
  // any sound. From 2 to 3 it goes on. The first test is about whether a count exists, not whether
  // it is zero: without it, two missing counts would be equal and would suppress the effect at
  // entities that have no track.
  if (isAboutDraws && coinsBefore && coinsBefore == coinsOnTrack()) co_return;

  const EffectLook* look = FindEffectLook(FXName);
  const auto context = std::make_shared<KavonMoveContext>();
  context->sequenceName = sequenceName;
  context->WithFlavor(FXName);
  context->WithFlavors(details->GetAttributeValue(KavonAttributes::VFXTags, {}));
  // A name without a look still runs, with the name itself and the tags as flavors.
  if (look) {
    PlayTableSound(look->sound);
    if (!look->flavor.empty()) context->WithFlavor(std::string(look->flavor));
  }

  EntityView* element = ViewManager::Get().Find(Location);
  if (const EntityFXLocator* locator = element ? EntityFXLocator::Of(*element) : nullptr) locator->TryPlayFX(FXName);
  if (FXName == FXNames::PresentEntity) {
    co_yield Each(present(context));
  } else if (element) {
    anchorAt(*context, *element, FXName);
    const DataCompositionPtr data = describe(look);
    co_yield Each(whileItBlocks(std::make_shared<RunVFXFendril>(context, &data->GetOne<EntityComponent>())));
    // Comes after the wait, so the points set off when the effect on the board has stopped
    // blocking.
    if (FXName == FXNames::VPOnBoard || FXName == FXNames::RemovalVPOnBoard) sendToScore();
  }
}

// Shows the player an entity, such as an opponent's card. If no view shows its face, a temporary view is created.
Steps<Wait> KavonPlayFXUnit::present(std::shared_ptr<KavonMoveContext> context) {
  const ViewManager& views = ViewManager::Get();
  EntityComponent* entity = MatchEntities().Find(Location);
  if (!entity) co_return;

  EntityView* origin = views.Find(source);
  auto* unit = dynamic_cast<UnitView*>(views.Find(Location));
  // A view in a hidden pile doesn't count as showing the entity, so it is neither added to the
  // context nor used to find the origin.
  if (unit && !dynamic_cast<HiddenPile*>(unit->Parent())) {
    context->AddView(0, *unit);
    if (!origin) origin = unit->Parent();
  }
  // The last resort for the origin is the nearest ancestor with a view. If the parent has none but
  // the grandparent does, the grandparent is taken.
  for (EntityComponent* above = entity->Parent(); above && !origin; above = above->Parent()) {
    origin = views.Find(above->ID());
  }
  if (!origin) co_return;
  anchorAt(*context, *origin, FXName);
  co_yield Each(whileItBlocks(std::make_shared<RunVFXFendril>(context, entity)));
}

// Points that were won on the board fly to the panel that counts them.
void KavonPlayFXUnit::sendToScore() const {
  const auto faction = details->GetAttributeValue(KavonAttributes::Faction);
  const EntityComponent* winner = faction ? MatchEntities().GetPlayerByFaction(*faction) : nullptr;
  const ViewManager& views = ViewManager::Get();
  // The flight needs a view at both ends. It is started without waiting, so it doesn't prolong
  // this command.
  if (winner && views.Find(Location) && views.Find(winner->ID()))
    Execute(std::make_shared<TargetedEffect>(Location, winner->ID(), ""));
}

// Returns how many coins the wanderer has on the track for coins. Returns nullopt for an effect at anything else.
std::optional<std::size_t> KavonPlayFXUnit::coinsOnTrack() const {
  const EntityComponent* target = MatchEntities().Find(Location);
  const auto* piles = target ? target->TryGetOne<NamedPilesData>() : nullptr;
  const EntityComponent* track = piles ? piles->Find(EntityNames::GoldArea) : nullptr;
  // An empty track gives 0, which differs from nullopt: execute() can still compare it.
  return track ? std::optional(track->Children().size()) : std::nullopt;
}

// Returns an entity that exists only for this effect. It holds what the effect shows, such as a picture and a text.
DataCompositionPtr KavonPlayFXUnit::describe(const EffectLook* look) const {
  DataCompositionPtr data = Compose(std::make_shared<EntityComponent>(EntityID(), AccountID()));
  if (const auto faction = details->GetAttributeValue(KavonAttributes::Faction)) data->Add<FactionData>(faction);

  // A text from the message takes precedence over the caption of the look.
  if (const auto text = details->GetAttributeValue(KavonAttributes::NonSelectionPromptText)) {
    data->Add<BasicDescription>(text->DisplayText());
  } else if (look && !look->caption.empty()) {
    data->Add<BasicDescription>(L::LT(look->caption));
  }

  if (look && !look->picture.empty()) {
    const std::vector<std::string> tags = details->GetAttributeValue(KavonAttributes::VFXTags, {});
    // For "services/" and a first tag "Riverboats", the image is "art/services/Riverboats".
    // Without tags no image is added, which also keeps tags[0] from being read in an empty list. A
    // picture such as "markers/Hit" needs no tag.
    const bool byTag = look->picture.ends_with('/');
    if (!byTag || !tags.empty()) data->Add<BasicImage>("art/" + std::string(look->picture) + (byTag ? tags[0] : ""));
  }
  return data;
}

}  // namespace client::match
