/*
 * Holds the lists that the social service sends, as shared entries that other code may keep
 * pointers to. A whole list from the service replaces the entries with new objects, while a single
 * message adds, updates or removes one entry. Friends and invitations are back in order before
 * OnUpdated is raised, so listeners see a sorted list. Lookups are linear searches by account ID.
 */
#include "client/online/social/social_lists.h"

#include <algorithm>
#include <iterator>
#include <string>

#include "client/online/account/account_provider.h"
#include "foundation/util/text.h"
#include "foundation/util/unicode.h"

namespace client::online {
namespace {

// False sorts before true, hence the negation: an online "Zoe" has the key (false, "zoe") and
// precedes an offline "Adam" with (true, "adam").
constexpr auto orderOfFriend = [](const RosterEntryPtr& entry) {
  return std::pair(!entry->online, NameToSortBy(entry->username));
};
constexpr auto orderOfInvitation = [](const InvitationEntryPtr& entry) { return NameToSortBy(entry->fromUsername); };

// Moves an entry that was added or changed to its place in a sorted list. Sorting it all would be too slow, because
// thousands of entries may change within a frame.
template <class Entry>
void putInOrder(std::vector<Entry>& entries, const Entry& moved, const auto& orderOf) {
  // A copy, because `moved` may refer to an element of `entries`, which the erasure shifts or
  // destroys.
  const Entry entry = moved;
  std::erase(entries, entry);
  // The binary search needs the other entries to be sorted, so the moved one, whose key may have
  // changed, had to be taken out first. Among equal keys it goes last: a new "c" in a, c, c, d
  // lands before d.
  entries.insert(std::ranges::upper_bound(entries, orderOf(entry), {}, orderOf), entry);
}

template <class Entry>
std::shared_ptr<Entry> withAccountID(const std::vector<std::shared_ptr<Entry>>& entries, std::string_view accountID) {
  const auto found = std::ranges::find(entries, accountID, &Entry::accountID);
  return found == entries.end() ? nullptr : *found;
}

std::vector<InvitationEntryPtr> invitationsOfUser(const std::vector<InvitationEntryPtr>& all, bool sent) {
  const std::string user = AccountProvider::LocalAccountID();
  std::vector<InvitationEntryPtr> chosen;
  // With `sent` false, this keeps the invitations whose sender isn't the user.
  std::ranges::copy_if(all, std::back_inserter(chosen), [&](const auto& each) { return (each->from == user) == sent; });
  return chosen;
}

}  // namespace

// Cutting the name first bounds the work, as sorting computes keys again and again. Names that
// agree in their first 100 bytes count as equal.
std::string NameToSortBy(std::string_view name) {
  constexpr std::size_t longestCompared = 100;  // in bytes; the rest of a name is ignored
  return LowerCase(RemoveDiacritics(name.substr(0, longestCompared)));
}

int PlatformFriends::OnlineFriends() const {
  return static_cast<int>(std::ranges::count(entries, true, &RosterEntry::online));
}

RosterEntryPtr PlatformFriends::GetEntryByID(std::string_view accountID) const {
  return withAccountID(entries, accountID);
}

// Entries beyond MostListed are dropped before sorting, so the order of the roster decides who
// stays, not who is online.
void PlatformFriends::UpdateFriends(std::span<const RosterEntry> roster) {
  entries.clear();
  for (const RosterEntry& entry : roster) add(entry);
  std::ranges::stable_sort(entries, {}, orderOfFriend);
  OnUpdated.Raise();
}

void PlatformFriends::AddFriend(const RosterEntry& entry) {
  // Stays null if the friend is new and the list is full; then nothing is inserted.
  RosterEntryPtr listed = GetEntryByID(entry.accountID);
  if (listed)
    listed->Update(entry);
  else if (add(entry))
    listed = entries.back();
  // Needed for updated entries too: a friend who goes offline must move behind those who are
  // online.
  if (listed) putInOrder(entries, listed, orderOfFriend);
  OnUpdated.Raise();
}

void PlatformFriends::RemoveFriend(std::string_view accountID) {
  // For an unknown account this looks for nullptr, which add() never stores, so nothing is erased
  // and no event is raised.
  if (std::erase(entries, GetEntryByID(accountID))) OnUpdated.Raise();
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
  // Received invitations come first, so they take precedence when the list fills up, and the
  // stable sort keeps them ahead of sent ones with an equal key.
  for (const auto* list : {&invitations.received, &invitations.sent})
    for (const InvitationEntry& invitation : *list)
      if (!comesFromBlocked(invitation)) add(invitation);
  std::ranges::stable_sort(entries, {}, orderOfInvitation);
  OnUpdated.Raise();
}

void PlatformInvitations::AddInvitation(const InvitationEntry& invitation) {
  // add() has to be the last condition because it changes the list. The new entry is then at the
  // back, ready to be moved.
  if (!GetInvitationByID(invitation.from, invitation.to) && !comesFromBlocked(invitation) && add(invitation))
    putInOrder(entries, entries.back(), orderOfInvitation);
  OnUpdated.Raise();
}

void PlatformInvitations::RemoveInvitation(std::string_view from, std::string_view to) {
  if (std::erase(entries, GetInvitationByID(from, to))) OnUpdated.Raise();
}

void PlatformInvitations::RemoveInvitation(const RosterEntry& newFriend) {
  const std::string user = AccountProvider::LocalAccountID();
  // If there is no invitation either way, the second call finds nothing and raises no event.
  if (GetInvitationByID(user, newFriend.accountID))
    RemoveInvitation(user, newFriend.accountID);
  else
    RemoveInvitation(newFriend.accountID, user);
}

bool PlatformInvitations::comesFromBlocked(const InvitationEntry& invitation) const {
  // Until SetIsBlocked() is called, the function is empty, and calling it would throw. Nobody
  // counts as blocked then.
  return checkIfBlocked && checkIfBlocked(AccountIDOf(invitation.from));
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
