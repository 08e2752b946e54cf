#pragma once

#include <compare>
#include <functional>
#include <iosfwd>
#include <string>
#include <string_view>

#include "foundation/ids/guid.h"

namespace foundation {

// An identifier of any kind, or none. Identifiers of different kinds can't be mixed up in a call, but compare by their
// value alone: an account and an entity made from one GUID are equal. None is equal only to none and comes first.
//
// The all-zero identifier, Empty, is a value that names nothing: it is written, compared and found like any other, but
// tests as false like none. Saved matches and peers use either to say "nothing", and a test needn't know which.
class TypedID {
 public:
  constexpr TypedID() = default;
  constexpr explicit TypedID(Guid guid) : given(true), guid(guid) {}
  constexpr explicit TypedID(std::string_view text) : TypedID(Guid(text)) {}

  // Whether it names something.
  constexpr explicit operator bool() const { return guid != Guid(); }
  constexpr bool IsNone() const { return !given; }
  // All zero for none.
  constexpr const Guid& Value() const { return guid; }
  // The text of the GUID; empty for none.
  std::string ToString() const { return given ? guid.ToString() : std::string(); }

  friend constexpr auto operator<=>(const TypedID&, const TypedID&) = default;

 private:
  bool given = false;
  Guid guid;
};

// One kind of identifier: `using EntityID = ID<struct EntityIDKind>;`
template <class Kind>
class ID : public TypedID {
 public:
  using TypedID::TypedID;

  static ID New() { return ID(Guid::New()); }
  static const ID Empty;

  // What a failed test shows.
  friend void PrintTo(const ID& id, std::ostream* out) { *out << (id.IsNone() ? "none" : id.ToString()); }
};
template <class Kind>
inline constexpr ID<Kind> ID<Kind>::Empty{Guid()};

using AbilityID = ID<struct AbilityIDKind>;                          // an ability; each has one fixed GUID
using AccountID = ID<struct AccountIDKind>;                          // a player's account, human or computer
using ActionUndoID = ID<struct ActionUndoIDKind>;                    // links a log entry and its undo step
using ArchetypeID = ID<struct ArchetypeIDKind>;                      // a piece of content
using ClientEventResponseID = ID<struct ClientEventResponseIDKind>;  // an installed response to a client event
using EntityID = ID<struct EntityIDKind>;                            // an entity of a match
using GameID = ID<struct GameIDKind>;                                // a match
using NotificationID = ID<struct NotificationIDKind>;                // a notification of the service
using PopupID = ID<struct PopupIDKind>;                              // a popup that the rules show
using SequenceID = ID<struct SequenceIDKind>;                        // a sequence of match messages
using TimerID = ID<struct TimerIDKind>;                              // a turn timer
using WrappedID = ID<struct WrappedIDKind>;                          // an identifier without a fixed use

}  // namespace foundation

template <>
struct std::hash<foundation::TypedID> {
  std::size_t operator()(const foundation::TypedID& id) const noexcept {
    return std::hash<foundation::Guid>()(id.Value());
  }
};
template <class Kind>
struct std::hash<foundation::ID<Kind>> : std::hash<foundation::TypedID> {};
