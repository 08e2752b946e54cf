/*
 * Turns messages and sequences into commands by looking them up in two program-wide tables, one
 * keyed by a message's ClassInfo and the other by a sequence's name. The add() functions fill the
 * tables and the Create() functions read them, so a row has to be there before the first message
 * or sequence that needs it. If there is no row, or its command's constructor throws, the caller
 * still gets a command: a Noop for a message, a KavonGenericSequence for a sequence.
 */
#include "client/match/pump/command_tables.h"

#include <unordered_map>

#include "client/match/sequences/generic_sequence.h"
#include "foundation/commands/noop.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/selection_request.h"
#include "runtime/log.h"

namespace client::match {
namespace {

template <class Key, class Make>
class CommandTable {
 public:
  static CommandTable& Get() {
    static CommandTable table;
    return table;
  }

  // Returns false if `key` already belongs to another command.
  bool Add(Key key, const std::type_info& command, Make* make) {
    // try_emplace leaves an existing row alone, so this compares `command` with the one that came
    // first. The same command twice gives true both times; a different second one gives false.
    return *rows.try_emplace(std::move(key), Row{&command, make}).first->second.command == command;
  }
  Make* Find(const Key& key) const {
    const auto row = rows.find(key);
    return row == rows.end() ? nullptr : row->second.make;
  }

 private:
  struct Row {
    const std::type_info* command;
    Make* make;
  };

  std::unordered_map<Key, Row> rows;
};

using MessageTable = CommandTable<const ClassInfo*, MessageCommands::Make>;
using SequenceTable = CommandTable<std::string, SequenceCommands::Make>;

ObjectPtr effectOrSelf(const ObjectPtr& message) {
  const auto* played = dynamic_cast<const EffectPlayed*>(message.get());
  if (!played) return message;
  // The effect leaves its wrapper here, so it takes over the wrapper's gameID unless it has its
  // own. This changes the shared effect, not a copy.
  if (played->effectMessage && !played->effectMessage->gameID) played->effectMessage->gameID = played->gameID;
  return played->effectMessage;
}

MessageCommands::Make* rowOfMessage(const Object* message) {
  // Null gets here if an EffectPlayed carries no effect.
  if (!message || dynamic_cast<const SelectionMessage*>(message) || dynamic_cast<const SelectionFinished*>(message)) {
    return nullptr;
  }
  // The nearest class wins: an AttackEffect without a row of its own gets that of EffectMessage,
  // if there is one.
  for (const ClassInfo* type = &message->Class(); type; type = type->base) {
    if (auto* make = MessageTable::Get().Find(type)) return make;
  }
  return nullptr;
}

}  // namespace

void MessageCommands::add(const ClassInfo& message, const std::type_info& command, Make* make) {
  if (!MessageTable::Get().Add(&message, command, make))
    LogError("Duplicate MessageCommand found for {}", message.name);
}

CommandPtr MessageCommands::Create(const ObjectPtr& sent) {
  const ObjectPtr message = effectOrSelf(sent);
  try {
    if (auto* make = rowOfMessage(message.get())) return make(message);
  } catch (...) {
    // `message` can't be null here, because null finds no row and so nothing is made from it.
    LogError("Error translating MessageCommand {}: {}", message->Class().name, ExceptionText(std::current_exception()));
  }
  return std::make_shared<Noop>();
}

void SequenceCommands::add(std::string name, const std::type_info& command, Make* make) {
  if (!SequenceTable::Get().Add(name, command, make)) LogError("Duplicate SequenceCommand found for {}", name);
}

std::shared_ptr<SequenceCommand> SequenceCommands::Create(SequenceID id, const std::string& name,
                                                          const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                                          const std::vector<CommandPtr>& sequence, bool) {
  // If the sequence's own class throws, the generic one plays it, so that its changes reach the entity tree.
  std::shared_ptr<SequenceCommand> command;
  // `command` stays null both without a row and after an exception, so one check covers both.
  if (Make* named = SequenceTable::Get().Find(name)) CatchAndLog([&] { command = named(id, name, sequence); });
  if (!command) return Generic(id, name, attributes, sequence);
  command->SetAttributes(attributes);
  return command;
}

std::shared_ptr<SequenceCommand> SequenceCommands::Generic(SequenceID id, const std::string& name,
                                                           const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                                           const std::vector<CommandPtr>& sequence) {
  const auto command = make<KavonGenericSequence>(id, name, sequence);
  command->SetAttributes(attributes);
  return command;
}

}  // namespace client::match
