#pragma once

#include <algorithm>
#include <concepts>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "foundation/commands/command.h"
#include "framework/match/match.h"

namespace framework::match {

// Edits the steps of a sequence before they are played:
//
//   SequenceBuilder(commands).Prepend(hidePrompt).BookendAll(Is<ShowCutSceneCommand>, fadeOut, fadeIn).Steps()
class SequenceBuilder {
 public:
  using Commands = std::vector<CommandPtr>;
  using Test = std::function<bool(const CommandPtr&)>;
  // Returns the command to play before, after or instead of the given one. To add nothing before or after it, returns
  // nullptr.
  using Maker = std::function<CommandPtr(const CommandPtr&)>;

  explicit SequenceBuilder(Commands commands) : original(std::move(commands)), sequence(original) {}

  const Commands& Steps() const { return sequence; }

  // Returns all commands of class T among those that were passed to the constructor, regardless of later edits.
  template <std::derived_from<Command> T>
  std::vector<std::shared_ptr<T>> All() const {
    std::vector<std::shared_ptr<T>> found;
    for (const CommandPtr& command : original)
      if (auto match = std::dynamic_pointer_cast<T>(command)) found.push_back(std::move(match));
    return found;
  }

  SequenceBuilder& Prepend(CommandPtr step);
  SequenceBuilder& Append(CommandPtr step);
  // Replaces all steps by a single one.
  SequenceBuilder& WrapEverything(const std::function<CommandPtr(Commands)>& wrap);
  // Replaces each step by the result of `replace`. WrapFirst() and WrapLast() replace only one step: the first or last
  // one for which `replace` returns another command.
  SequenceBuilder& WrapAll(const Maker& replace) { return wrap(replace, /*all=*/true); }
  SequenceBuilder& WrapFirst(const Maker& replace) { return wrap(replace, /*all=*/false); }
  SequenceBuilder& WrapLast(const Maker& replace);
  // Adds steps before and after the commands that match. Either maker may be empty.
  SequenceBuilder& BookendAll(const Test& matches, const Maker& before, const Maker& after) {
    return bookend(matches, before, after, /*all=*/true);
  }
  SequenceBuilder& BookendFirst(const Test& matches, const Maker& before, const Maker& after) {
    return bookend(matches, before, after, /*all=*/false);
  }
  // Steps with equal keys keep their order.
  SequenceBuilder& SortBy(const std::function<int(const CommandPtr&)>& key);

 private:
  SequenceBuilder& wrap(const Maker& replace, bool all);
  SequenceBuilder& bookend(const Test& matches, const Maker& before, const Maker& after, bool all);

  const Commands original;
  Commands sequence;
};

// Returns whether a command is a T. Can be used as a Test.
template <std::derived_from<Command> T>
bool Is(const CommandPtr& command) {
  return dynamic_cast<const T*>(command.get());
}

}  // namespace framework::match
