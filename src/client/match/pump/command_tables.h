#pragma once

#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "client/match/match.h"
#include "foundation/commands/sequences/sequence_command_factory.h"

// The tables of the commands that play messages and sequences. Each folder adds its own rows when it registers its
// classes. Adding the same row again is harmless. Adding a row with another command for the same message or sequence
// logs an error, and the first row stays.

namespace client::match {

// Creates the command that plays a message. This is the command registered for the message's class, or else for the
// nearest base class. If there is none, creates a command that does nothing. For an EffectPlayed, the class of the
// effect inside it counts.
//
// For questions, always creates a command that does nothing, because KavonMatchMessageConsumer opens them.
class MessageCommands : public IMessageToCommandFactory {
 public:
  // Registers MessageCommand, which is constructed from a std::shared_ptr<Message>, or from a const Message&.
  template <class Message, class MessageCommand>
  static void Register() {
    add(Message::Description(), typeid(MessageCommand), [](const ObjectPtr& message) -> CommandPtr {
      if constexpr (std::is_constructible_v<MessageCommand, std::shared_ptr<Message>>) {
        return std::make_shared<MessageCommand>(std::static_pointer_cast<Message>(message));
      } else {
        return std::make_shared<MessageCommand>(static_cast<const Message&>(*message));
      }
    });
  }

  // If the command's constructor throws, logs that and returns a command that does nothing.
  CommandPtr Create(const ObjectPtr& message) override;

  using Make = CommandPtr(const ObjectPtr&);

 private:
  static void add(const ClassInfo& message, const std::type_info& command, Make* make);
};

// Creates the command that plays a sequence of messages. If no command is registered for the sequence's name,
// KavonGenericSequence plays it.
class SequenceCommands : public ISequenceToCommandFactory {
 public:
  // Registers Sequence, which is constructed from the ID, the name and the child commands. Its attributes are set
  // before it runs.
  template <class Sequence>
  static void Register(std::string name) {
    add(std::move(name), typeid(Sequence), make<Sequence>);
  }

  std::shared_ptr<SequenceCommand> Create(SequenceID id, const std::string& name,
                                          const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                          const std::vector<CommandPtr>& sequence, bool isRoot) override;
  std::shared_ptr<SequenceCommand> Generic(SequenceID id, const std::string& name,
                                           const std::shared_ptr<ReadOnlyAttributes>& attributes,
                                           const std::vector<CommandPtr>& sequence) override;

  using Make = std::shared_ptr<SequenceCommand>(SequenceID, const std::string&, const std::vector<CommandPtr>&);

 private:
  template <class Sequence>
  static std::shared_ptr<SequenceCommand> make(SequenceID id, const std::string& name,
                                               const std::vector<CommandPtr>& sequence) {
    return std::make_shared<Sequence>(id, name, sequence);
  }
  static void add(std::string name, const std::type_info& command, Make* make);
};

}  // namespace client::match
