/*
 * Each method edits `sequence` and returns the builder, so chained edits run in the order of the
 * calls, and later ones also see steps that earlier ones added.
 */
#include "framework/match/messages/sequence_builder.h"

namespace framework::match {

SequenceBuilder& SequenceBuilder::Prepend(CommandPtr step) {
  sequence.insert(sequence.begin(), std::move(step));
  return *this;
}

SequenceBuilder& SequenceBuilder::Append(CommandPtr step) {
  sequence.push_back(std::move(step));
  return *this;
}

SequenceBuilder& SequenceBuilder::WrapEverything(const std::function<CommandPtr(Commands)>& wrap) {
  sequence = {wrap(std::move(sequence))};
  return *this;
}

SequenceBuilder& SequenceBuilder::wrap(const Maker& replace, bool all) {
  for (CommandPtr& command : sequence) {
    // A maker declines a step by returning the same pointer. If it changes only B in A, B, B,
    // WrapFirst() passes over A, replaces the first B and stops.
    const CommandPtr before = std::exchange(command, replace(command));
    if (!all && command != before) break;
  }
  return *this;
}

SequenceBuilder& SequenceBuilder::WrapLast(const Maker& replace) {
  // Reversing turns the last step into the first, so wrap() can search from the front. The second
  // reversal restores the order.
  std::ranges::reverse(sequence);
  wrap(replace, /*all=*/false);
  std::ranges::reverse(sequence);
  return *this;
}

SequenceBuilder& SequenceBuilder::bookend(const Test& matches, const Maker& before, const Maker& after, bool all) {
  Commands edited;
  const auto add = [&](const Maker& make, const CommandPtr& command) {
    if (CommandPtr step = make ? make(command) : nullptr) edited.push_back(std::move(step));
  };
  for (bool open = true; const CommandPtr& command : sequence) {
    // Added steps go straight to `edited` and are never tested themselves. BookendFirst() on A
    // turns A, B, A into before, A, after, B, A.
    const bool isMatch = (open || all) && matches(command);
    if (isMatch) {
      open = false;
      add(before, command);
    }
    edited.push_back(command);
    if (isMatch) add(after, command);
  }
  sequence = std::move(edited);
  return *this;
}

SequenceBuilder& SequenceBuilder::SortBy(const std::function<int(const CommandPtr&)>& key) {
  std::ranges::stable_sort(sequence, {}, key);
  return *this;
}

}  // namespace framework::match
