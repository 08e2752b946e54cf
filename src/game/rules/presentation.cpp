/*
 * Builds the messages that let clients show effects, camera movements and hands, without changing
 * the game, except for SetBoolAction at the end, which changes an attribute. The functions only
 * fill in a message and return an action, so nothing is shown until the caller yields it. Effects
 * go out through Play(), while messages that may be meant for one player pass through show().
 */
#include "game/rules/presentation.h"

#include "engine/actions/change_attribute.h"
#include "engine/actions/decorators.h"
#include "engine/actions/message_action.h"
#include "engine/actions/sequence.h"
#include "engine/entities/player_entity.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/util/text.h"
#include "game/attributes.h"
#include "game/match/kavon_match.h"
#include "game/records/game_messages.h"
#include "game/records/playmat_records.h"

namespace game {
namespace {

// Shows the effect to one player, or to everybody if `player` is null.
ActionPtr show(std::shared_ptr<EffectMessage> effect, Match& match, PlayerEntity* player) {
  // The game ID is set before the branch because both ways of sending need it. For one player, the
  // effect is wrapped in an EffectPlayed message.
  effect->gameID = match.gameID;
  if (!player) return Play(std::move(effect), match);
  auto message = Make<EffectPlayed>();
  message->effectMessage = std::move(effect);
  return SendTo(message, *player);
}

}  // namespace

ActionPtr PlayFXAt(std::string fxName, Entity& place, const ObjectAttributes& attributes) {
  auto effect = Make<KavonPlayFX>();
  effect->locationID = place.entityID;
  effect->fxName = std::move(fxName);
  // Attributes are attached only if there are some, so an effect without details leaves this field
  // unset.
  if (const auto details = attributes.SerializeAttributes(); !details->empty()) effect->attributes = details;
  return Play(effect, place.match);
}

ActionPtr PlayBattleFXAt(std::string fxName, KavonPlayerEntity& player, std::optional<int> hits) {
  auto effect = Make<KavonBattlePlayFX>();
  effect->player = player.entityID;
  effect->fxName = std::move(fxName);
  // Outside a battle there are no combat details, and the effect is sent without a battle area.
  if (const auto battle = player.match.GetCombatDetails()) effect->battleArea = battle->nodeToBattleIn;
  // This tests whether a number was given, not whether it is positive: 0 hits still show the text
  // with "0", and only a missing value leaves it out.
  if (hits) {
    auto details = Make<MutableAttributes>();
    details->SetAttribute(
        KavonAttributes::NonSelectionPromptText,
        Make<LocalizableTextVariables>("battledamage.fx.format", TextVariables().WithObject("$amount", TextOf(*hits))));
    effect->attributes = details;
  }
  return Play(effect, player.match);
}

ActionPtr PresentEntity(Entity& entity, std::string sequenceName, const Entity* sourcePlayer) {
  const ActionPtr effect = PlayFXAt(FXNames::PresentEntity, entity);
  // Without a name there is no sequence to carry the source, so `sourcePlayer` has no effect.
  if (sequenceName.empty()) return effect;
  SequenceHelper sequence(std::move(sequenceName), entity.match);
  if (sourcePlayer)
    sequence.Has(KavonAttributes::AnimationSourceOverrides, {{entity.entityID, sourcePlayer->entityID}});
  // The effect has to stand between start and stop to belong to the named event.
  return AsAction({sequence.Start(), effect, sequence.Stop()}, entity.match);
}

ActionPtr MoveCameraTo(Entity& place, CameraOptions options) {
  auto effect = Make<CameraMoved>();
  effect->locationID = place.entityID;
  effect->flavor = std::move(options.flavor);
  effect->recordPosition = options.recordPosition;
  // Players are named by account ID here, whereas the place is named by entity ID.
  if (options.suppressForPlayer) effect->suppressForPlayer = options.suppressForPlayer->accountID;
  return show(effect, place.match, options.sendToOnePlayer);
}

ActionPtr ShowHand(KavonPlayerEntity& playersHandToShow, PlayerEntity& toPlayer, std::string_view prompt) {
  auto effect = Make<RevealHand>();
  effect->player = playersHandToShow.accountID;
  if (!prompt.empty()) effect->prompt = Make<LocalizableText>(prompt);
  return show(effect, toPlayer.match, &toPlayer);
}

Steps<ActionPtr> SetBoolAction::execute() { co_yield ChangeAttribute(context->Target(), attribute, value); }
// The target comes from the context that is passed in, while execute() reads the one held by the
// action.
Steps<ActionPtr> SetBoolAction::undo(Context context) { co_yield ChangeAttribute(context.Target(), attribute, !value); }

}  // namespace game
