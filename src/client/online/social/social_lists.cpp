#include "client/online/social/social_lists.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "client/online/account/account_provider.h"
#include "foundation/util/text.h"
#include "foundation/util/unicode.h"

namespace client::online {
namespace {

// As people look for a name: letter case and accents make no difference.
std::string nameToSortBy(std::string_view name) { return LowerCase(RemoveDiacritics(name)); }

template <class Entry>
std::shared_ptr<Entry> withAccountID(const std::vector<std::shared_ptr<Entry>>& entries, std::string_view accountID) {
  const auto found = std::ranges::find(entries, accountID, &Entry::accountID);
  return found == entries.end() ? nullptr : *found;
}

std::vector<InvitationEntryPtr> invitationsOfUser(const std::vector<InvitationEntryPtr>& all, bool sent) {
  const std::string user = AccountProvider::LocalAccountID();
  std::vector<InvitationEntryPtr> chosen;
  std::ranges::copy_if(all, std::back_inserter(chosen), [&](const auto& each) { return (each->from == user) == sent; });
  return chosen;
}

}  // namespace

int PlatformFriends::OnlineFriends() const {
  return static_cast<int>(std::ranges::count(entries, true, &RosterEntry::online));
}

RosterEntryPtr PlatformFriends::GetEntryByID(std::string_view accountID) const {
  return withAccountID(entries, accountID);
}

void PlatformFriends::UpdateFriends(std::span<const RosterEntry> roster) {
  entries.clear();
  for (const RosterEntry& entry : roster) add(entry);
  sortAndNotify();
}

void PlatformFriends::AddFriend(const RosterEntry& entry) {
  if (const RosterEntryPtr listed = GetEntryByID(entry.accountID))
    listed->Update(entry);
  else
    add(entry);
  sortAndNotify();
}

void PlatformFriends::RemoveFriend(std::string_view accountID) {
  if (std::erase(entries, GetEntryByID(accountID))) OnUpdated.Raise();
}

void PlatformFriends::sortAndNotify() {
  std::ranges::stable_sort(entries, {}, [](const RosterEntryPtr& entry) {
    return std::pair(!entry->online, nameToSortBy(entry->username));
  });
  OnUpdated.Raise();
}

std::vector<InvitationEntryPtr> PlatformInvitations::ReceivedInvitations() const {
  return invitationsOfUser(entries, /*sent=*/false);
}

std::vector<InvitationEntryPtr> PlatformInvitations::SentInvitations() const {
  return invitationsOfUser(entries, /*sent=*/true);
}

InvitationEntryPtr PlatformInvitations::GetInvitationByID(std::string_view from, std::string_view to) const {
  const auto found =
      std::ranges::find_if(entries, [&](const auto& each) { return each->from == from && each->to == to; });
  return found == entries.end() ? nullptr : *found;
}

void PlatformInvitations::UpdateInvitations(const incoming::Invitations& invitations) {
  entries.clear();
  for (const auto* list : {&invitations.received, &invitations.sent})
    for (const InvitationEntry& invitation : *list)
      if (!comesFromBlocked(invitation)) add(invitation);
  sortAndNotify();
}

void PlatformInvitations::AddInvitation(const InvitationEntry& invitation) {
  if (!GetInvitationByID(invitation.from, invitation.to) && !comesFromBlocked(invitation)) add(invitation);
  sortAndNotify();
}

void PlatformInvitations::RemoveInvitation(std::string_view from, std::string_view to) {
  if (std::erase(entries, GetInvitationByID(from, to))) OnUpdated.Raise();
}

void PlatformInvitations::RemoveInvitation(const RosterEntry& newFriend) {
  const std::string user = AccountProvider::LocalAccountID();
  if (GetInvitationByID(user, newFriend.accountID))
    RemoveInvitation(user, newFriend.accountID);
  else
    RemoveInvitation(newFriend.accountID, user);
}

bool PlatformInvitations::comesFromBlocked(const InvitationEntry& invitation) const {
  return checkIfBlocked && checkIfBlocked(AccountIDOf(invitation.from));
}

void PlatformInvitations::sortAndNotify() {
  std::ranges::stable_sort(entries, {}, [](const auto& entry) { return nameToSortBy(entry->fromUsername); });
  OnUpdated.Raise();
}

BlockedAccountEntryPtr PlatformBlockedAccounts::GetBlockedByID(std::string_view accountID) const {
  return withAccountID(entries, accountID);
}

void PlatformBlockedAccounts::UpdateBlocked(std::span<const BlockedAccountEntry> blocked) {
  entries.clear();
  for (const BlockedAccountEntry& entry : blocked) add(entry);
  OnUpdated.Raise();
}

void PlatformBlockedAccounts::AddBlocked(const BlockedAccountEntry& entry) {
  if (GetBlockedByID(entry.accountID)) return;
  add(entry);
  OnUpdated.Raise();
}

void PlatformBlockedAccounts::RemoveBlocked(std::string_view accountID) {
  if (std::erase(entries, GetBlockedByID(accountID))) OnUpdated.Raise();
}

}  // namespace client::online
