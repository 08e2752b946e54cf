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
  // Makes a step for a command, or none.
  using Maker = std::function<CommandPtr(const CommandPtr&)>;

  explicit SequenceBuilder(Commands commands) : original(std::move(commands)), sequence(original) {}

  const Commands& Steps() const { return sequence; }

  // Those of the class among the commands that it was made with, whatever has been edited since.
  template <std::derived_from<Command> T>
  std::vector<std::shared_ptr<T>> All() const {
    std::vector<std::shared_ptr<T>> found;
    for (const CommandPtr& command : original)
      if (auto match = std::dynamic_pointer_cast<T>(command)) found.push_back(std::move(match));
    return found;
  }

  SequenceBuilder& Prepend(CommandPtr step);
  SequenceBuilder& Append(CommandPtr step);
  // One step in place of them all.
  SequenceBuilder& WrapEverything(const std::function<CommandPtr(Commands)>& wrap);
  // Another step in place of each. The first and the last go on until the maker gives something else than the command.
  SequenceBuilder& WrapAll(const Maker& replace) { return wrap(replace, /*all=*/true); }
  SequenceBuilder& WrapFirst(const Maker& replace) { return wrap(replace, /*all=*/false); }
  SequenceBuilder& WrapLast(const Maker& replace);
  // Steps before and after those that match; either maker may be missing.
  SequenceBuilder& BookendAll(const Test& matches, const Maker& before, const Maker& after) {
    return bookend(matches, before, after, /*all=*/true);
  }
  SequenceBuilder& BookendFirst(const Test& matches, const Maker& before, const Maker& after) {
    return bookend(matches, before, after, /*all=*/false);
  }
  // Equals keep their order.
  SequenceBuilder& SortBy(const std::function<int(const CommandPtr&)>& key);

 private:
  SequenceBuilder& wrap(const Maker& replace, bool all);
  SequenceBuilder& bookend(const Test& matches, const Maker& before, const Maker& after, bool all);

  const Commands original;
  Commands sequence;
};

// For its tests.
template <std::derived_from<Command> T>
bool Is(const CommandPtr& command) {
  return dynamic_cast<const T*>(command.get());
}

}  // namespace framework::match
