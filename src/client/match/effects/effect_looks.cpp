#include "client/match/effects/effect_looks.h"

#include <algorithm>

#include "client/match/data/piece_data.h"
#include "platform/content/picture.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/image.h"
#include "platform/ui/label.h"

namespace client::match {
namespace {

// The flavors of the effects:
//
// - `sign`: a picture and a word that rise
// - `points`: a number in a wreath
// - `burst`: a ring that bursts around a picture, for an effect on a whole clearing
// - `puff`: dust
// - `present`: the entity itself, which is held up
constexpr std::string_view sign = "Sign", points = "Points", burst = "Burst", puff = "Puff", present = "Present";

constexpr EffectLook looks[] = {
    {"PresentEntity", present, "", "", "CardPlay"},

    // Points.
    {"IncreaseVP", puff, "", "", "Points"},
    {"VPOnBoard", points, "markers/Points"},
    {"RemovalVPOnBoard", points, "markers/Points"},
    {"TurmoilVP", sign, "markers/Points", "effect.pointslost", "PointsLost"},
    {"WarTax", sign, "markers/Points", "effect.pointslost", "PointsLost"},

    // Effects of several factions.
    {"BattleClearing", burst, "abilities/BattleAbility"},
    {"Casualties", sign, "markers/Hit"},
    {"FavorClearing", burst, "markers/Hit", "effect.favor", "Hit"},
    {"CraftExhaust", sign, "items/Hammer", "", "Craft"},
    {"Recruit", puff},
    {"IncreaseCardDraw", sign, "abilities/EbblingDrawAbility", "effect.moredraws"},
    {"DecreaseCardDraw", sign, "abilities/EbblingDrawAbility", "effect.fewerdraws"},

    // The industry.
    {"ProduceLumber", puff},
    {"Overwork", sign, "tokens/Wood", "effect.overwork"},
    {"FieldHospitalKeep", sign, "tokens/Keep", "effect.fieldhospital"},

    // The uprising.
    {"RevoltClearing", burst, "effects/Flame", "", "Ambush"},
    {"TriggerOutrage", burst, "tokens/Sympathy", "effect.outrage", "Notice"},
    {"IncreaseOfficer", sign, "markers/Officer", "effect.onemore"},
    {"DiscardOfficers", sign, "markers/Officer"},
    {"DiscardSupporters", sign, "markers/Supporter"},

    // The wanderer.
    {"UseAid", sign, "abilities/WendrikAidAbility", "effect.aid"},
    {"UseCraft", sign, "items/Hammer", "", "Craft"},
    {"UseDayLabor", sign, "abilities/SalvagerAbility", "effect.salvage"},
    {"UseExplore", sign, "items/Torch", "effect.explore"},
    {"UseHideout", sign, "abilities/HideoutAbility"},
    {"UseRepair", sign, "items/Hammer", "effect.repair", "Craft"},
    {"UseSteal", sign, "abilities/StealAbility", "effect.steal"},
    {"UseStrike", burst, "items/Crossbow", "", "Hit"},
    {"Explore", puff},
    {"CompleteQuest", sign, "abilities/WendrikQuestAbility", "effect.quest", "Notice"},
    {"IncreaseRelationship", sign, "markers/Friendly", "effect.friendlier"},
    {"DecreaseRelationship", sign, "markers/Hostile", "effect.hostile"},

    // The traders and the cult.
    {"ShowPurchasedService", sign, "services/", "effect.bought", "Coins"},
    {"Convert", burst, "markers/Acolyte", "effect.convert"},
    {"Sanctify", burst, "buildings/Garden", "effect.sanctify"},
    {"CultScore", puff},

    // Effects that aren't shown, because a number or a tile on a panel changes, which says the same.
    {"IncreaseWarrior"},
    {"DecreaseWarrior"},
    {"IncreaseWood"},
    {"DecreaseWood"},
    {"DecreaseOfficer"},
    {"IncreaseRefresh"},
    {"DecreaseRefresh"},
    {"IncreaseSword"},
    {"DecreaseSword"},
    {"IncreaseRelationshipUI"},
    {"DecreaseRelationshipUI"},
    {"IncreaseFoxTradePost"},
    {"IncreaseMouseTradePost"},
    {"IncreaseRabbitTradePost"},
    {"DecreaseFoxTradePost"},
    {"DecreaseMouseTradePost"},
    {"DecreaseRabbitTradePost"},
    {"Exhaust"},

    // Not shown, because a player who undoes a step knows what it was.
    {"UndoVPOnBoard"},
    {"UndoLandtithe"},
    {"UndoOverwork"},
    {"UndoPurchasedService"},
    {"UndoUseDayLabor"},
    {"UndoUseRepair"},
};

}  // namespace

std::span<const EffectLook> EffectLooks() { return looks; }

const EffectLook* FindEffectLook(std::string_view name) {
  const auto* found = std::ranges::find(looks, name, &EffectLook::name);
  return found == std::end(looks) ? nullptr : found;
}

void EffectRenderer::DirtyUpdate() {
  if (!Data()) return;
  const auto* image = Data()->TryGetOne<ImageLookup>();
  picture->Object().SetActive(image);
  if (image) picture->SetShown(Content::Main().Load<Picture>(image->ImageName()));
  const auto* text = Data()->TryGetOne<DescriptionLookup>();
  captionFrame->SetActive(text);
  if (text) caption->SetText(text->Description());
}

DESCRIBE_RECORD(EffectRenderer, void, MEMBER(picture, "picture"), MEMBER(caption, "caption"),
                MEMBER(captionFrame, "captionFrame"))

}  // namespace client::match
