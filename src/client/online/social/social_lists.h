#pragma once

#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/core/data/most_listed.h"
#include "client/online/sockets/platform_messages.h"
#include "runtime/event.h"

// The user's friends, invitations and blocked accounts, as the social service has last sent them.
namespace client::online {

using RosterEntryPtr = std::shared_ptr<RosterEntry>;
using InvitationEntryPtr = std::shared_ptr<InvitationEntry>;
using BlockedAccountEntryPtr = std::shared_ptr<BlockedAccountEntry>;

// Returns the key by which a name is sorted. Letter case and accents make no difference.
std::string NameToSortBy(std::string_view name);

template <class Entry>
class PlatformData {
 public:
  const std::vector<std::shared_ptr<Entry>>& All() const { return entries; }
  void Clear() {
    entries.clear();
    OnUpdated.Raise();
  }

  // Raised after each change. Removing an entry that isn't listed changes nothing.
  Event<> OnUpdated;

 protected:
  // Adds an entry at the end. Returns false if the list is full.
  bool add(const Entry& entry) {
    if (entries.size() >= MostListed) return false;
    entries.push_back(std::make_shared<Entry>(entry));
    return true;
  }

  std::vector<std::shared_ptr<Entry>> entries;
};

// The user's friends. Those who are online come first. Both groups are sorted by name.
class PlatformFriends : public PlatformData<RosterEntry> {
 public:
  int OnlineFriends() const;
  // Returns the entry, or nullptr.
  RosterEntryPtr GetEntryByID(std::string_view accountID) const;

  void UpdateFriends(std::span<const RosterEntry> roster);
  // Adds a friend. If the friend is listed already, updates the existing entry, so that code with a pointer to it sees
  // the change.
  void AddFriend(const RosterEntry& entry);
  void RemoveFriend(std::string_view accountID);
};

// Received and sent invitations together, sorted by the name of the sender.
class PlatformInvitations : public PlatformData<InvitationEntry> {
 public:
  std::vector<InvitationEntryPtr> ReceivedInvitations() const;
  std::vector<InvitationEntryPtr> SentInvitations() const;
  // Returns the invitation, or nullptr.
  InvitationEntryPtr GetInvitationByID(std::string_view from, std::string_view to) const;

  // Invitations that arrive from now on aren't listed if `test` returns true for their sender.
  void SetIsBlocked(std::function<bool(const AccountID&)> test) { checkIfBlocked = std::move(test); }

  void UpdateInvitations(const incoming::Invitations& invitations);
  // Always raises OnUpdated. The invitation isn't added if it is listed already, or if its sender is blocked.
  void AddInvitation(const InvitationEntry& invitation);
  void RemoveInvitation(std::string_view from, std::string_view to);
  // Removes the invitation between the user and a new friend, whichever of them has sent it.
  void RemoveInvitation(const RosterEntry& newFriend);

 private:
  bool comesFromBlocked(const InvitationEntry& invitation) const;

  std::function<bool(const AccountID&)> checkIfBlocked;
};

// The blocked accounts, in the order in which they arrived.
class PlatformBlockedAccounts : public PlatformData<BlockedAccountEntry> {
 public:
  // Returns the entry, or nullptr.
  BlockedAccountEntryPtr GetBlockedByID(std::string_view accountID) const;

  void UpdateBlocked(std::span<const BlockedAccountEntry> blocked);
  // Does nothing if the account is already listed.
  void AddBlocked(const BlockedAccountEntry& entry);
  void RemoveBlocked(std::string_view accountID);
};

}  // namespace client::online
