#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <utility>

#include "support/service/accounts.h"

namespace standin {

// The platform's socket: friends, invitations, blocked accounts, presence and private chat. If a test calls these
// functions, connected clients are notified as if another player had done it. To bring a friend online, use
// Service::Visit().
class Social {
 public:
  Social(Network& network, Accounts& accounts);

  void Invite(const Account& from, const Account& to);
  void Befriend(const Account& one, const Account& other);
  // Ends their friendship and invitations, too.
  void Block(const Account& who, const Account& whom);

  bool HasInvited(const Account& from, const Account& to) const { return invitations.contains({from.id, to.id}); }
  bool AreFriends(const Account& one, const Account& other) const { return friends.contains({one.id, other.id}); }
  bool HasBlocked(const Account& who, const Account& whom) const { return blocks.contains({who.id, whom.id}); }
  bool IsOnline(const Account& account) const;

  int maxRosterLimit = 100;

 private:
  using Pairs = std::set<std::pair<std::string, std::string>>;

  void hear(const PeerPtr& peer, const std::string& frame);
  void authenticate(const PeerPtr& peer, const json::value& body);
  void carryOut(Peer& peer, std::string_view kind, const json::value& body);
  void withdraw(const Account& from, const Account& to);
  void part(const Account& one, const Account& other);
  void chat(Peer& peer, const Account& to, const std::string& text);
  void announce(const Account& account);
  void tell(const Account& account, std::string_view kind, const json::value& body);

  json::value rosterEntry(const Account& account) const;
  json::value roster(const Account& account) const;
  json::value invitationsOf(const Account& account) const;
  json::value blocksOf(const Account& account) const;

  Network& network;
  Accounts& accounts;
  Pairs friends;  // each friendship in both directions
  Pairs invitations;
  Pairs blocks;
  std::map<std::string, std::string> statuses;
};

}  // namespace standin
