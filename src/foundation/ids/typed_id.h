#pragma once

#include <compare>
#include <functional>
#include <iosfwd>
#include <string>
#include <string_view>

#include "foundation/ids/guid.h"

namespace foundation {

// The base of all identifiers. A function that expects one kind, such as AccountID, doesn't accept another. But
// comparisons look only at the value: an account and an entity made from the same GUID are equal.
//
// An identifier can name nothing in two ways, because saved matches and peers use both. Without a GUID, it is called
// "none". It is then equal only to another one that is none, and comes first in the order. Empty has a GUID that is all
// zero. It is written, compared and found like any other identifier. Both convert to false.
class TypedID {
 public:
  constexpr TypedID() = default;
  constexpr explicit TypedID(Guid guid) : given(true), guid(guid) {}
  constexpr explicit TypedID(std::string_view text) : TypedID(Guid(text)) {}

  // Returns false if the identifier names nothing, because it has no GUID or is Empty.
  constexpr explicit operator bool() const { return guid != Guid(); }
  constexpr bool IsNone() const { return !given; }
  // Returns the GUID; all zero for none.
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

  // Prints the identifier in the messages of failed tests.
  friend void PrintTo(const ID& id, std::ostream* out) { *out << (id.IsNone() ? "none" : id.ToString()); }
};
template <class Kind>
inline constexpr ID<Kind> ID<Kind>::Empty{Guid()};

using AbilityID = ID<struct AbilityIDKind>;                          // an ability; each has one fixed GUID
using AccountID = ID<struct AccountIDKind>;                          // a player's account, human or computer
using ActionUndoID = ID<struct ActionUndoIDKind>;                    // the actions that undo a player's step
using ArchetypeID = ID<struct ArchetypeIDKind>;                      // a piece of content, such as a card
using ClientEventResponseID = ID<struct ClientEventResponseIDKind>;  // what the client does at a certain event
using EntityID = ID<struct EntityIDKind>;                            // an entity of a match
using GameID = ID<struct GameIDKind>;                                // a match
using NotificationID = ID<struct NotificationIDKind>;                // a notification of the service
using PopupID = ID<struct PopupIDKind>;                              // a popup that the rules show
using SequenceID = ID<struct SequenceIDKind>;                        // a sequence of match messages
using TimerID = ID<struct TimerIDKind>;                              // a timer for answers to requests
using WrappedID = ID<struct WrappedIDKind>;                          // an identifier that has no kind of its own

}  // namespace foundation

template <>
struct std::hash<foundation::TypedID> {
  std::size_t operator()(const foundation::TypedID& id) const noexcept {
    return std::hash<foundation::Guid>()(id.Value());
  }
};
template <class Kind>
struct std::hash<foundation::ID<Kind>> : std::hash<foundation::TypedID> {};
