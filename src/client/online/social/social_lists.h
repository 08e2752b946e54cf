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

// The user's friends, invitations and blocked accounts, as the social service has last told them.
namespace client::online {

using RosterEntryPtr = std::shared_ptr<RosterEntry>;
using InvitationEntryPtr = std::shared_ptr<InvitationEntry>;
using BlockedAccountEntryPtr = std::shared_ptr<BlockedAccountEntry>;

// As people look for a name: letter case and accents make no difference.
std::string NameToSortBy(std::string_view name);

template <class Entry>
class PlatformData {
 public:
  const std::vector<std::shared_ptr<Entry>>& All() const { return entries; }
  void Clear() {
    entries.clear();
    OnUpdated.Raise();
  }

  // After each change. Removing what isn't there is none.
  Event<> OnUpdated;

 protected:
  // At the end. Answers whether there was room.
  bool add(const Entry& entry) {
    if (entries.size() >= MostListed) return false;
    entries.push_back(std::make_shared<Entry>(entry));
    return true;
  }

  std::vector<std::shared_ptr<Entry>> entries;
};

// Those who are online come first; then the names decide.
class PlatformFriends : public PlatformData<RosterEntry> {
 public:
  int OnlineFriends() const;
  // The entry, or none.
  RosterEntryPtr GetEntryByID(std::string_view accountID) const;

  void UpdateFriends(std::span<const RosterEntry> roster);
  // A friend who is listed already is changed in place, so whoever holds the entry sees it.
  void AddFriend(const RosterEntry& entry);
  void RemoveFriend(std::string_view accountID);
};

// Received and sent ones together, by the name of their sender.
class PlatformInvitations : public PlatformData<InvitationEntry> {
 public:
  std::vector<InvitationEntryPtr> ReceivedInvitations() const;
  std::vector<InvitationEntryPtr> SentInvitations() const;
  // The invitation, or none.
  InvitationEntryPtr GetInvitationByID(std::string_view from, std::string_view to) const;

  // From now on invitations from accounts for which this is true aren't listed.
  void SetIsBlocked(std::function<bool(const AccountID&)> test) { checkIfBlocked = std::move(test); }

  void UpdateInvitations(const incoming::Invitations& invitations);
  // OnUpdated is raised even when it is listed already or its sender is blocked: who has sent it waits for that.
  void AddInvitation(const InvitationEntry& invitation);
  void RemoveInvitation(std::string_view from, std::string_view to);
  // The one between the user and a new friend, whichever of them has sent it.
  void RemoveInvitation(const RosterEntry& newFriend);

 private:
  bool comesFromBlocked(const InvitationEntry& invitation) const;

  std::function<bool(const AccountID&)> checkIfBlocked;
};

// In the order in which they came.
class PlatformBlockedAccounts : public PlatformData<BlockedAccountEntry> {
 public:
  // The entry, or none.
  BlockedAccountEntryPtr GetBlockedByID(std::string_view accountID) const;

  void UpdateBlocked(std::span<const BlockedAccountEntry> blocked);
  // One that is listed already is no change.
  void AddBlocked(const BlockedAccountEntry& entry);
  void RemoveBlocked(std::string_view accountID);
};

}  // namespace client::online
