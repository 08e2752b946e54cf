/*
 * Brackets messages with a start and a stop message that carry the same ID and name. A
 * SequenceHelper holds both, along with the attributes that go out with the start. SequenceAction
 * puts the bracket around another action, and the achievement event uses a bracket with nothing
 * inside, as its attributes already say everything.
 */
#include "engine/actions/sequence.h"

#include "engine/actions/decorators.h"
#include "engine/actions/message_action.h"
#include "engine/entities/player_entity.h"
#include "engine/match/match.h"
#include "engine/tc_attributes.h"
#include "foundation/messages/sequence_messages.h"

namespace engine {
namespace {

ActionPtr tell(std::shared_ptr<GameMessage> message, PlayerEntity* player, Match& match) {
  return player ? SendTo(std::move(message), *player) : Send(std::move(message), match);
}

class SequenceAction : public Action {
 public:
  // The base class reads the match from `action` before the member takes the pointer over, so
  // `action` must not be null.
  SequenceAction(ActionPtr action, std::string name)
      : Action(action->match), action(std::move(action)), name(std::move(name)) {}

 private:
  Steps<ActionPtr> execute() override {
    // Lives until the coroutine ends, so that Start() and Stop() use the same ID.
    const SequenceHelper sequence(name, match);
    co_yield sequence.Start();
    // Hands on the context of this action, so that the wrapped action runs as if it had been
    // yielded directly.
    co_yield WithContext(action, context);
    co_yield sequence.Stop();
  }

  ActionPtr action;
  std::string name;
};

}  // namespace

ActionPtr SequenceHelper::Start(PlayerEntity* player) const {
  auto message = Make<StartSequence>();
  message->sequenceID = sequenceID;
  message->name = name;
  if (!attributes.empty()) message->attributes = Make<ReadOnlyAttributes>(attributes);
  return tell(message, player, match);
}

ActionPtr SequenceHelper::Stop(PlayerEntity* player) const {
  auto message = Make<StopSequence>();
  message->sequenceID = sequenceID;
  message->name = name;
  return tell(message, player, match);
}

ActionPtr AsSequence(ActionPtr action, std::string name) {
  return Make<SequenceAction>(std::move(action), std::move(name));
}

ActionPtr GeneralAchievementEvent(AccountID owner, std::vector<std::string> events, Match& match) {
  return AsAction(
      [owner, events = std::move(events), &match]() -> Steps<ActionPtr> {
        // Checked when the action runs, not when it is built.
        if (match.IsPassAndPlay()) co_return;
        SequenceHelper sequence("GeneralEvent", match);
        sequence.Has(TCAttributes::GeneralEvents, events);
        sequence.Has(TCAttributes::CurrentTurnPlayer, owner);
        co_yield sequence.Start();
        co_yield sequence.Stop();
      },
      match);
}

}  // namespace engine
