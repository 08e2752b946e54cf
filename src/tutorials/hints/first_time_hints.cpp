/*
 * Turns a moment in the rules into an action that explains it to one player. Tell builds a private
 * stage for the player, lets write choose the texts and effects, and wraps them in a sequence that
 * carries the hint's key. A hint with an empty key is dropped, which is how write declines a
 * moment. HideDialog sends a separate sequence without a key to remove a dialog that is still on
 * the screen. Both take the dialog's id from standingID, so what one puts up the other can find.
 */
#include "tutorials/hints/first_time_hints.h"

#include <algorithm>

#include "engine/actions/decorators.h"
#include "engine/actions/sequence.h"
#include "engine/entities/ability.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/localization/localizable_text.h"
#include "game/board/kavon_board.h"
#include "game/entities/kavon_playmat.h"
#include "game/rules/kavon_game_log.h"
#include "game/setup/match_init_data.h"
#include "tutorials/script/screenplay.h"

namespace tutorials::TutorialCampaignEmitter {
namespace {

using namespace TutorialConstants;

// What write returns to Tell. HideDialog fills in the beats alone, so there the key stays empty on
// purpose.
struct Hint {
  std::string key;  // one of FirstTimeHintKeys; if empty, there is no hint
  // Played in this order. A beat that shows something under an id needs a later Hide with the same
  // id, here or through HideDialog.
  std::vector<Beat> beats;
};

// The id of a dialog that stays until the rules hide it.
int standingID(FirstTimeHints hint) {
  // The ids must agree with what write shows. WendrikSelect and WendrikFirstTimeRevoltDamage have
  // their own, while FirstTimeDiscarding falls to the default, 1003. A new hint that stays on the
  // screen gets 1003 as well unless it has a case here.
  switch (hint) {
    case FirstTimeHints::WendrikSelect:
      return 1000;
    case FirstTimeHints::WendrikFirstTimeRevoltDamage:
      return 1002;
    default:
      return 1003;
  }
}

// Searches the learner's own abilities, since the entity to highlight is the one that belongs to
// this player. The cast gives null for children of another type, which are passed over. The result
// is null if the learner doesn't have the ability.
Entity* repairAbility(const Stage& stage) {
  for (Entity* child : stage.learner.abilities->Children()) {
    const auto* ability = dynamic_cast<const AbilityDefinition*>(child);
    if (ability && ability->GetAbilityID() == abilities::WendrikRepairAbility) return child;
  }
  return nullptr;
}

// Fills both placeholders of the ally text, so a translation can use the faction, the character or
// both.
TextVariables namesOf(const KavonPlayerEntity& player) {
  TextVariables names("[faction name]", LogBuilder::GetFactionString(player.faction, 1, /*withCharacter=*/true));
  return names.WithVar("[character name]", LogBuilder::GetCharacterString(&player));
}

// Explains the services that can be bought. Their panel can't be closed before all of them have been explained.
std::vector<Beat> servicesWalkthrough(Speaker buyer) {
  // The array order is the order of explanation, and the ids needn't follow it: 4 comes first
  // because the cost label is explained before the services themselves. The first two stops point
  // at the same service but highlight different parts of it.
  const struct {
    int id;
    const char* highlight;
    const char* service;
    const char* text;
  } stops[] = {{4, ServiceCostLabel, "HandCard", "ftt.service.intro.1"},
               {1, HighlightService, "HandCard", "ftt.service.intro.2"},
               {2, HighlightService, "Riverboats", "ftt.service.intro.3"},
               {3, HighlightService, "Mercenaries", "ftt.service.intro.4"}};

  // Comes first, so the panel is locked before any text appears. The lock has the id 2000, and the
  // last beat lifts it by hiding that id.
  std::vector<Beat> beats = {DisableClientAction(2000, CloseBuyEbblingServices)};
  // Each stop adds three beats: highlight, text, hide. With four stops that makes 12, and with the
  // lock, the closing text and the unlock the list has 15 beats.
  for (const auto& [id, highlight, service, text] : stops) {
    beats.insert(beats.end(), {Highlight(id, highlight).OnNamed(service).AtStageTwo(), buyer.Says(text).AtStageTwo(),
                               Hide(id).AtStageTwo()});
  }
  // The lock is lifted after the closing text. Leaving out this Hide would keep the panel from
  // closing.
  beats.insert(beats.end(), {buyer.Says("ftt.service.intro.5").AtStageTwo(), Hide(2000).AtStageTwo()});
  return beats;
}

// Explains that two wanderers share the ruins and the quests.
std::vector<Beat> twoWanderers(const KavonMatch& match) {
  // Holds the index of each clearing with a ruin. The check asks whether any piece there is a
  // ruin, so a clearing is listed once even if it held two, and its index can serve as a highlight
  // id.
  std::vector<int> ruins;
  for (const KavonBoardNode* node : match.playmat->board->nodes) {
    const auto isRuin = [](const Entity* piece) { return BuildingType(*piece) == BuildingTypes::Ruin; };
    if (std::ranges::any_of(node->Children(), isRuin)) ruins.push_back(node->Index());
  }

  std::vector<Beat> beats;
  // All ruins light up before the texts and go dark after them. With ruins in clearings 3 and 7,
  // the beats are Highlight 3, Highlight 7, the two texts, Hide 3, Hide 7. Without ruins, the
  // texts come alone.
  for (int ruin : ruins) beats.push_back(Highlight(ruin, RuinOnBoard).On(Node(ruin)));
  beats.insert(beats.end(), {Wanderer.Says("ftt.twowendrik.explore"), Wanderer.Says("ftt.twowendrik.explore.2")});
  for (int ruin : ruins) beats.push_back(Hide(ruin));
  // These ids lie far above the clearing indices used as ids above, so hiding one can't remove the
  // other.
  beats.insert(beats.end(), {Wanderer.Asks(4135, "ftt.twowendrik.quest").Blocking(),
                             CallToAction(4136, OpenQuestBookAuto).On(Learner),
                             CallToAction(4137, ResolveDialog).On(Learner), Hide(4135, 4136)});
  return beats;
}

// clang-format off
Hint write(FirstTimeHints hint, const KavonPlayerEntity& player, Entity* about) {
  // Lets the hints for any faction be spoken by the learner's own faction. The hints for one
  // faction use a fixed speaker instead.
  const Speaker own{player.faction};
  const int standing = standingID(hint);
  // Captures the pointer by value, because the beats are used after this function has returned.
  const Subject subject = [about](const Stage&) { return about; };

  // Each case returns its own hint. A case that returns an empty Hint, such as an item without a
  // text, makes Tell send nothing.
  switch (hint) {
    using enum FirstTimeHints;

    // ---- Hints for any faction

    case FirstTimeDiscarding:
      // The cult's lesson explains this in its own words.
      if (player.match.matchInitData->scenarioName == "TutorialR01") return {};
      // Uses the standing id, because the dialog has no Hide of its own here. HideDialog with the
      // same hint removes it.
      return {"FirstTimeDiscarding", {own.Asks(standing, "Firsttime.discard").Blocking()}};
    case NoItemToCraft:
      // The first dialog goes away once the store has been asked for, and the second text lies
      // above the reveals so that the opened store doesn't cover it. The last Hide clears the
      // three remaining ids together.
      return {"NoItemToCraft", {
        own.Asks(1000, "firsttime.openStore").Blocking(),
        CallToAction(1001, OpenStore),
        Hide(1000),
        own.Says("firsttime.NoItemsToCraft").WithID(1002).AboveReveals(),
        CallToAction(1003, ResolveDialog),
        Hide(1001, 1002, 1003),
      }};
    case MoveToKeepArea: return {"MoveToKeep", {own.Says("ftt.MoveToKeepArea")}};
    case BuyEbblingServices: return {"BuyFirstEbblingService", servicesWalkthrough(own)};

    // ---- Hints in battle

    case FirstScoredBattleVP:
      // The first lesson explains this in its own words.
      if (player.match.matchInitData->scenarioName == "Tutorial01") return {};
      return {"FirstScoredBattleVP", {own.Says("ftt.vp.battle")}};
    case FirstDieSwap: return {"FirstDieSwap", {own.Says("ftt.die.swap")}};
    case FirstRollCappedByWarriors:
      // The id 3000 is shared by several hints for a temporary marker. Each of them hides it again
      // before it ends, so the next hint can use it.
      return {"FirstRollCappedByWarriors", {
        Highlight(3000, RollAdvantage),
        own.Says("ftt.hit.reduce.warriors"),
        Hide(3000),
      }};
    case FirstDefenselessEnemy:
      return {"FirstDefenselessEnemy", {
        Highlight(3000, Defenseless),
        own.Says("FTT.enemy.defenseless"),
        own.Says("FTT.enemy.defenseless.2").WithID(1),
        Hide(3000),
      }};

    // ---- Hints for the Fenlow Alliance

    case MartialLaw:
      // The camera goes to the clearing or piece in question and returns to the whole playmat at
      // the end, so the player isn't left zoomed in.
      return {"MartialLaw", {
        Camera(subject),
        ShowHint(3000).On(subject),
        Fenlow.Says("tutorial4.law.1"),
        Hide(3000),
        Camera(Playmat),
      }};
    case WarriorSupply: return {"WarriorSupply", {Fenlow.Says("tutorial4.supply.1")}};
    case BaseRemoved: return {"BaseRemoved", {Fenlow.Says("tutorial4.baseremoved1")}};
    case FiveSupporters: return {"FiveSupporters", {Fenlow.Says("tutorial4.fivesupporters")}};
    case FirstLostSympathy: return {"FirstLostSympathy", {Fenlow.Says("Firsttime.sympathyTokenRemoved")}};
    // Needs an entity to read the faction from, as about is dereferenced. The faction becomes part
    // of the action's name, so the client opens the right hand.
    case OutrageSeeHand:
      // The key is the same whichever faction has caused the outrage, so the hint appears only once.
      return {OpenOutrageHand, {
        Fenlow.Asks(2000, "tutorial.ftt.outrage.nomatch").AboveReveals().Blocking(),
        CallToAction(2001, "OpenOutrageHand" + EnumUtil::ToString(Faction(*about))),
        CallToAction(2002, ResolveDialog),
        Hide(2000, 2001, 2002, 2003),
      }};

    // ---- Hints for the Skerra, and for the cult

    case NoRoosts: return {"NoRoosts", {Skerra.Says("firsttime.NoRoosts")}};
    case FirstLostGarden: return {"FirstLostGarden", {Vessa.Says("vct.ftt.garden.removed")}};

    // ---- Hints for a wanderer

    case WendrikSelect: return {"WendrikSelect", {Wanderer.Asks(standing, "firsttime.character")}};
    case WendrikDefenseless: return {"WendrikDefenseless", {Wanderer.Says("firsttime.defenseless")}};
    // Needs an item in about. The two items with a text have separate keys, so a player who has
    // read about tea still gets the text about coins. Other items give no hint.
    case WendrikItemAcquire:
      if (ItemType(*about) == ItemTypes::TeaPot) return {"TeaPot", {Wanderer.Says("firsttime.tea")}};
      if (ItemType(*about) == ItemTypes::GoldStack) return {"CoinStack", {Wanderer.Says("firsttime.coin")}};
      return {};
    // The ally must be a player entity. The cast to a reference throws std::bad_cast for another
    // kind of entity, and about must not be null.
    case WendrikAlly:
      return {"WendrikAlly", {
        Wanderer.Says("Firsttime.ally").WithVariables(namesOf(dynamic_cast<KavonPlayerEntity&>(*about))),
      }};
    case WendrikAllyAttack: return {"WendrikAllyAttack", {Wanderer.Says("Firsttime.ally.battle")}};
    case WendrikFirstTimeRevoltDamage:
      return {"WendrikFirstTimeRevoltDamage", {Wanderer.Asks(standing, "firsttime.damage.revolt").Blocking()}};
    case WendrikFirstTimeExploreChoice:
      return {"WendrikFirstTimeExploreChoice", {Wanderer.Says("firsttime.explore.choice")}};
    case WendrikRepairBrokenItem:
      // Passes the search function itself, so the ability is looked up through the stage and not
      // fixed here.
      return {"WendrikRepairBrokenItem", {
        Highlight(3000, AbilityHighlight).On(repairAbility),
        Wanderer.Says("Firsttime.repair"),
        Hide(3000),
      }};
    case WendrikSlipWarning: return {"WendrikSlipWarning", {Wanderer.Says("Secondtime.evenings.rest")}};
    case TwoWendrikInformation: return {"TwoWendrikInformation", twoWanderers(player.match)};
  }
  // Reached by hints that have no case above. They give an empty key and so no action.
  return {};
}
// clang-format on

ActionPtr inOneTimeSequence(Hint hint, const Stage& stage) {
  // The key is optional. Without it the sequence has no mark by which the client could skip it,
  // which HideDialog relies on.
  SequenceHelper sequence("OneTimeTutorialAction", stage.match);
  if (!hint.key.empty()) sequence.Has(CoreAttributes::TutorialScriptType, hint.key);
  // A braced list is evaluated from left to right, so Start is called before Stop. The beats can
  // be moved out because the key has already been read.
  return AsAction(
      {sequence.Start(&stage.learner), Perform(std::move(hint.beats), stage), sequence.Stop(&stage.learner)},
      stage.match);
}

// Private, so that the other players don't see the hint. The cast throws std::bad_cast if the
// player isn't a KavonPlayerEntity.
Stage stageOf(PlayerEntity& player) {
  auto& learner = dynamic_cast<KavonPlayerEntity&>(player);
  return {learner.match, learner, /*isPrivate=*/true};
}

}  // namespace

// The actions are gathered in order. The offer to repair stands outside the keyed sequence and
// comes before it, and it doesn't depend on the check for computer players and shared devices
// below.
ActionPtr Tell(FirstTimeHints hint, PlayerEntity& player, const Aim& about) {
  const Stage stage = stageOf(player);
  std::vector<ActionPtr> actions;
  // A lesson offers only abilities that it has explained. From this hint on, it also offers the ability to repair, even
  // if the client skips the hint.
  if (hint == FirstTimeHints::WendrikRepairBrokenItem && stage.match.IsTutorial())
    actions.push_back(Offer({abilities::WendrikRepairAbility})(stage));

  if (!player.IsAI() && !stage.match.IsPassAndPlay()) {
    // The key must be checked before the hint is wrapped: an empty one would produce a sequence
    // without a key, which the client would play each time.
    Hint written = write(hint, stage.learner, about.As<Entity>());
    if (!written.key.empty()) actions.push_back(inOneTimeSequence(std::move(written), stage));
  }
  return AsAction(std::move(actions), stage.match);
}

// The hint passed here must be the one given to Tell, since it alone determines the id. Hiding
// WendrikSelect, for example, sends Hide(1000).
ActionPtr HideDialog(FirstTimeHints hint, PlayerEntity& player, const Aim&) {
  if (player.IsAI()) return Make<NoopAction>(player.match);
  return inOneTimeSequence({.beats = {Hide(standingID(hint))}}, stageOf(player));
}

}  // namespace tutorials::TutorialCampaignEmitter
