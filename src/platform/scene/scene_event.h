#pragma once

#include <string>
#include <vector>

#include "foundation/json/value.h"
#include "platform/scene/components.h"
#include "platform/scene/scene_json.h"
#include "runtime/event.h"

namespace platform {

// A listener of an event, as a scene file describes it. This one calls Open("settings") on the object "../Menu":
//
//   {"object": "../Menu", "call": "Open", "argument": "settings"}
//
// If several components of the object have this operation, "component" names the one that is meant.
struct SceneCall {
  Ref<SceneObject> object;
  std::string component;
  std::string operation;
  Value argument;  // if null, the event's own value is passed on

  void Invoke(const Value& value) const {
    if (object) CallOperation(*object, operation, argument.IsNull() ? value : argument, component);
  }
  RECORD(SceneCall);
};

// Reads a list of calls. Throws a JsonError if a call has no object, or if no component of the object has the
// operation. Also throws if the file belongs to a downloaded bundle that may not call the operation: see
// AllowInBundles().
void ReadCalls(JsonReader& reader, std::vector<SceneCall>& calls);

// An event of a component that code and scene files can listen to. Listeners in scene files are called first.
template <class... Args>
class SceneEvent : public Event<Args...> {
 public:
  std::vector<SceneCall> calls;

  void Raise(Args... args) const {
    if (!calls.empty())
      for (const Value value = valueOf(args...); const SceneCall& call : std::vector(calls)) call.Invoke(value);
    Event<Args...>::Raise(args...);
  }
  void Clear() {
    calls.clear();
    Event<Args...>::Clear();
  }

 private:
  static Value valueOf() { return {}; }
  template <class First, class... Rest>
  static Value valueOf(const First& first, const Rest&...) {
    if constexpr (std::constructible_from<Value, const First&>) {
      return first;
    } else {
      return JSON::Parse<Value>(JSON::ToJSON(first));
    }
  }
};

}  // namespace platform

template <class... Args>
struct foundation::Json<platform::SceneEvent<Args...>> {
  using Calls = std::vector<platform::SceneCall>;
  static bool IsAbsent(const platform::SceneEvent<Args...>& event) { return event.calls.empty(); }
  static void Write(JsonWriter& writer, const platform::SceneEvent<Args...>& event) {
    Json<Calls>::Write(writer, event.calls);
  }
  static void Read(JsonReader& reader, platform::SceneEvent<Args...>& event) {
    platform::ReadCalls(reader, event.calls);
  }
};
