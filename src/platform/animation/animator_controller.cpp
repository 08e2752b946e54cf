/*
 * Turns a JSON file into an AnimatorController, and decides which state follows another. The
 * content type loads the text and hands it to a ControllerReader, which goes through it twice:
 * first for the parameters and state names, then for what refers to them. References become
 * indexes into the controller's lists, so the order of parameters and states must stay as it was
 * read. Later an animator calls Next() with its own values, and Next() changes them when it uses
 * up a trigger.
 */
#include "platform/animation/animator_controller.h"

#include <fmt/format.h>

#include <algorithm>
#include <charconv>
#include <ranges>
#include <stdexcept>

#include "foundation/json/json.h"

namespace platform {
namespace {

using Controller = AnimatorController;
using Condition = Controller::Condition;

// Removes spaces only, not tabs. A text of nothing but spaces becomes empty.
std::string_view trimmed(std::string_view text) {
  const std::size_t first = text.find_first_not_of(' ');
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(' ') - first + 1);
}

class ControllerReader {
 public:
  ControllerReader(std::string_view text, Controller& controller) : reader(text), controller(controller) {}

  void Read() {
    readNames();
    // The first pass has run through the whole object, so the second one has to start over. It
    // skips the parameters, which are already complete.
    reader.Return(0);
    members({
        {"parameters", [&] { reader.Skip(); }},
        {"states", [&] { readStates(); }},
        {"anywhere", [&] { readTransitions(controller.anywhere); }},
        {"unscaledTime", [&] { controller.unscaledTime = reader.Bool(); }},
    });
    // Animator::begin() enters the first state in the file.
    if (controller.states.empty()) reader.Fail("There are no states");
  }

 private:
  struct Member {
    std::string_view name;
    std::function<void()> read;
  };
  void members(std::initializer_list<Member> known) {
    eachMember([&](std::string_view name) {
      const auto* member = std::ranges::find(known, name, &Member::name);
      // Fail() has to throw, because the next line uses `member`.
      if (member == known.end()) reader.Fail(fmt::format("\"{}\" means nothing here", name));
      member->read();
    });
  }
  template <class Read>
  void eachMember(Read&& read) {
    reader.BeginObject();
    std::string_view name;
    while (reader.NextMember(name)) read(name);
  }

  // Reads all parameters and the names of all states first, because the file may refer to them before it defines them.
  void readNames() {
    eachMember([&](std::string_view section) {
      if (section == "parameters") {
        eachMember([&](std::string_view name) { readParameter(name); });
      } else if (section == "states") {
        eachMember([&](std::string_view name) {
          controller.states.push_back({.name = std::string(name)});
          reader.Skip();
        });
      } else {
        reader.Skip();
      }
    });
  }

  void readParameter(std::string_view name) {
    AnimatorParameter parameter{.name = std::string(name), .hash = ParameterHash(name)};
    switch (reader.Next()) {
      case JsonReader::Kind::Bool:
        parameter.start = reader.Bool();
        break;
      case JsonReader::Kind::Int:
        parameter.type = ParameterType::Int;
        parameter.start = reader.Double();
        break;
      case JsonReader::Kind::Double:
        parameter.type = ParameterType::Float;
        parameter.start = reader.Double();
        break;
      default:
        if (reader.PlainText() != "trigger") reader.Fail("A parameter is a boolean, a number or \"trigger\"");
        parameter.type = ParameterType::Trigger;
    }
    controller.parameters.push_back(std::move(parameter));
  }

  // The index also fits the values of an Animator, which keeps those of the controller first and
  // in the same order.
  std::size_t parameterNamed(std::string_view name) const {
    const auto found = std::ranges::find(controller.parameters, name, &AnimatorParameter::name);
    if (found == controller.parameters.end()) reader.Fail(fmt::format("There is no parameter \"{}\"", name));
    return found - controller.parameters.begin();
  }

  void readStates() {
    std::size_t index = 0;
    // Both passes meet the states in the same order, so the position is enough to find the entry
    // that readNames() made.
    eachMember([&](std::string_view) { readState(controller.states[index++]); });
  }

  void readState(Controller::State& state) {
    members({
        {"move", [&] { eachMember([&](std::string_view path) { readTrack(path, state); }); }},
        {"call", [&] { readCalls(state); }},
        {"next", [&] { readTransitions(state.next); }},
        {"enter", [&] { Json<decltype(state.behaviours)>::Read(reader, state.behaviours); }},
        {"loop", [&] { state.loop = reader.Bool(); }},
        {"length", [&] { state.length = std::max(state.length, number()); }},
        {"speed",
         [&] {
           // A text makes the speed follow a parameter, a number is a fixed factor.
           // Animator::play() multiplies by both.
           if (reader.Next() == JsonReader::Kind::Text) {
             state.speedParameter = parameterNamed(reader.PlainText());
           } else {
             state.speed = number();
           }
         }},
        {"progress", [&] { state.progressParameter = parameterNamed(reader.PlainText()); }},
    });
    // Checked last, because the members come in any order and several of them can extend the
    // length. Animator::play() divides by the length of a loop to find the time in the next round.
    if (state.loop && state.length <= 0) reader.Fail(fmt::format("The loop of \"{}\" has no length", state.name));
  }

  float number() { return static_cast<float>(reader.Double()); }

  // Begins to read an array, and returns its first item: a time, which mustn't be earlier than `before`.
  float beginAt(float before) {
    reader.BeginArray();
    reader.NextItem();
    const float time = number();
    // Equal times are allowed: 0, 1, 1 passes, but 0, 2, 1 fails. Callers start with 0, so a
    // negative time fails, too.
    if (time < before) reader.Fail("These go by their time");
    return time;
  }

  void readTrack(std::string_view path, Controller::State& state) {
    MemberTrack& track = state.tracks.emplace_back(MemberTrack{.path = std::string(path)});
    float time = 0;
    reader.BeginArray();
    while (reader.NextItem()) {
      time = beginAt(time);
      MemberTrack::Key key{.time = time};
      if (!reader.NextItem()) reader.Fail("A key has a time and a value");
      // The value is read twice, as numbers and as JSON text, so the reader has to come back to
      // this place.
      const std::size_t place = reader.Place();
      key.numbers = Numbers::Of(reader);
      reader.Return(place);
      Value value;
      Json<Value>::Read(reader, value);
      key.value = JSON::ToJSON(value);
      if (reader.NextItem()) {
        Json<Ease>::Read(reader, key.ease);
        if (reader.NextItem()) reader.Fail("A key has a time, a value and the way there");
      }
      track.keys.push_back(std::move(key));
    }
    if (track.keys.empty()) reader.Fail("A track needs a key");
    // Tracks, calls and "length" can only extend the clip. With a last key at 2, a "length" of 1.5
    // changes nothing, but 3 adds a pause of 1.
    state.length = std::max(state.length, time);
  }

  void readCalls(Controller::State& state) {
    float time = 0;
    reader.BeginArray();
    while (reader.NextItem()) {
      // Animator::makeCalls() stops at the first call that isn't due yet, so an earlier call
      // behind it would be made too late.
      time = beginAt(time);
      Controller::Call call{.time = time};
      if (!reader.NextItem()) reader.Fail("A call has a time and an operation");
      call.operation = reader.PlainText();
      if (reader.NextItem()) {
        Json<Value>::Read(reader, call.argument);
        if (reader.NextItem()) reader.Fail("An operation has one argument");
      }
      state.calls.push_back(std::move(call));
    }
    state.length = std::max(state.length, time);
  }

  void readTransitions(std::vector<Controller::Transition>& transitions) {
    // The order in the file is the priority, because Next() takes the first transition that holds.
    eachMember([&](std::string_view target) {
      const auto state = std::ranges::find(controller.states, target, &Controller::State::name);
      if (state == controller.states.end()) reader.Fail(fmt::format("There is no state \"{}\"", target));
      Controller::Transition transition{.target = static_cast<std::size_t>(state - controller.states.begin())};
      // All parts must hold. For example, "end & !hurt & gold > 2" sets `atEnd` and adds two
      // conditions, IsNot for hurt and More than 2 for gold.
      for (const auto part : std::views::split(reader.PlainText(), '&')) {
        const std::string_view condition = trimmed({part.begin(), part.end()});
        if (condition == "end") {
          transition.atEnd = true;
        } else {
          transition.conditions.push_back(readCondition(condition));
        }
      }
      transitions.push_back(std::move(transition));
    });
  }

  Condition readCondition(std::string_view text) const {
    if (text.starts_with('!')) return {parameterNamed(trimmed(text.substr(1))), Condition::Kind::IsNot};
    // The first sign splits the text. There are only single signs: "gold >= 3" leaves "= 3" as the
    // number, which fails below.
    const std::size_t sign = text.find_first_of("<>=");
    if (sign == text.npos) return {parameterNamed(text), Condition::Kind::Is};
    Condition condition{parameterNamed(trimmed(text.substr(0, sign)))};
    condition.kind = text[sign] == '<'   ? Condition::Kind::Less
                     : text[sign] == '>' ? Condition::Kind::More
                                         : Condition::Kind::Equal;
    const std::string_view number = trimmed(text.substr(sign + 1));
    const char* const end = number.data() + number.size();
    // Reading stops at the first character that isn't part of the number, so "3x" fails. An empty
    // text needs its own check, because its end is reached without reading anything.
    if (std::from_chars(number.data(), end, condition.number).ptr != end || number.empty())
      reader.Fail(fmt::format("\"{}\" compares with no number", text));
    return condition;
  }

  JsonReader reader;
  Controller& controller;
};

bool holds(const Condition& condition, double value) {
  switch (condition.kind) {
    case Condition::Kind::Is:
      return value != 0;
    case Condition::Kind::IsNot:
      return value == 0;
    case Condition::Kind::More:
      return value > condition.number;
    case Condition::Kind::Less:
      return value < condition.number;
    // This is an exact comparison, which suits whole numbers and fractions such as 0.5 that a
    // float holds exactly.
    case Condition::Kind::Equal:
      return value == condition.number;
  }
  return false;
}

}  // namespace

// This is the 32-bit FNV-1a hash without its top bit, so the result is never negative. The cast to
// unsigned char gives letters beyond ASCII the same hash whether or not char is signed.
int ParameterHash(std::string_view name) {
  std::uint32_t hash = 2166136261;
  for (const char letter : name) hash = (hash ^ static_cast<unsigned char>(letter)) * 16777619;
  return static_cast<int>(hash & 0x7fffffff);
}

// Returns the target of the first transition that holds, or nullptr. Transitions from anywhere go
// before the state's own. Triggers that led to the target are set to 0 in `values`, so a caller
// that only looks ahead, such as Animator::comes(), must pass a copy.
const Controller::State* Controller::Next(const State& state, bool atEnd, std::vector<double>& values) const {
  const auto triggerOf = [&](const Condition& condition) -> double* {
    // Only a plain condition uses up a trigger. One with "!" or a comparison leaves it as it is.
    const bool isTrigger = parameters[condition.parameter].type == ParameterType::Trigger;
    return isTrigger && condition.kind == Condition::Kind::Is ? &values[condition.parameter] : nullptr;
  };
  for (const auto* transitions : {&anywhere, &state.next}) {
    for (const Transition& transition : *transitions) {
      if (transition.atEnd && !atEnd) continue;
      if (!std::ranges::all_of(transition.conditions, [&](const Condition& condition) {
            return holds(condition, values[condition.parameter]);
          }))
        continue;
      const State& target = states[transition.target];
      // A state may follow itself only by a trigger. Otherwise a transition from anywhere whose
      // boolean stays true would enter its target again and again, and Animator::goOn() would go
      // in circles.
      if (&target == &state && std::ranges::none_of(transition.conditions, triggerOf)) continue;
      // Triggers are reset only now that all conditions hold, so a transition that fails halfway
      // doesn't lose any.
      for (const Condition& condition : transition.conditions)
        if (double* trigger = triggerOf(condition)) *trigger = 0;
      return &target;
    }
  }
  return nullptr;
}

DESCRIBE_AS(ClassKind::Hinted, StateBehaviour, void)

std::shared_ptr<Controller> ContentType<Controller>::Read(Content& content, const std::string& path) {
  const std::filesystem::path file = content.File(path, {".json"});
  // A file that isn't found gives nullptr, while one with a mistake throws.
  if (file.empty()) return nullptr;
  auto controller = std::make_shared<Controller>();
  const std::string text = Content::ReadFile(file);
  try {
    ControllerReader(text, *controller).Read();
  } catch (const JsonError& error) {
    throw std::runtime_error(fmt::format("{} (line {})", error.what(), error.line));
  }
  return controller;
}

// Without states, Animator::begin() returns at once, so the animator stays without a state and
// moves nothing.
std::shared_ptr<Controller> ContentType<Controller>::Fallback() { return std::make_shared<Controller>(); }

}  // namespace platform
