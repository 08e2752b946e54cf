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

// Which command plays which message, and which sequence. Each folder adds its own rows when it registers its classes.
// The same row again is harmless; another class for a row that is taken is an error, and the first one stays.

namespace client::match {

// A message without a row gets that of its nearest base class, or else a command that does nothing. An EffectPlayed
// counts as the effect that it carries. Questions get no command: the selection queue has had them.
class MessageCommands : public IMessageToCommandFactory {
 public:
  // The command is made of a std::shared_ptr<Message>, or of a const Message&.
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

  // A constructor that throws is logged, and its message isn't played.
  CommandPtr Create(const ObjectPtr& message) override;

  using Make = CommandPtr(const ObjectPtr&);

 private:
  static void add(const ClassInfo& message, const std::type_info& command, Make* make);
};

// A name without a row is played by KavonGenericSequence.
class SequenceCommands : public ISequenceToCommandFactory {
 public:
  // The command is made of the identifier, the name and the children. It has its attributes before it runs.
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
