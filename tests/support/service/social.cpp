/*
 * Answers the platform's socket and keeps its social state in sets of account id pairs. A frame
 * enters at hear(), which handles pings and sign-in itself and passes the rest to carryOut(). That
 * calls the same functions that tests call, such as Invite() and Block(), which change the sets
 * and then notify the connections of those concerned through tell(). Presence isn't stored: an
 * account is online as long as the network has a platform connection for it.
 */
#include "support/service/social.h"

#include <fmt/format.h>

#include <stdexcept>

#include "support/service/plain.h"

namespace standin {
namespace {

// Doubled braces are literal ones in a format string, so "Pong" gives {"c":"Pong","v":...}. `kind`
// is inserted without escaping and has to be a plain word.
std::string frameOf(std::string_view kind, const json::value& body) {
  return fmt::format(R"({{"c":"{}","v":{}}})", kind, json::serialize(body));
}

void sendError(Peer& peer, std::string_view text) { peer.Send(frameOf("ServerError", json::object{{"msg", text}})); }

// Returns an invitation. A line of chat has the same members, and a text.
json::object between(const Account& from, const Account& to, std::string_view timeName) {
  return {
      {"from", from.id}, {"fromUsername", from.Name()}, {"to", to.id}, {"toUsername", to.Name()}, {timeName, Now()}};
}

json::object entryOf(const Account& account) {
  return {{"accountId", account.id}, {"username", account.Name()}, {"created", Now()}};
}

}  // namespace

Social::Social(Network& network, Accounts& accounts) : network(network), accounts(accounts) {
  network.On(Line::Platform, "/social/Kavon",
             {.onFrame = std::bind_front(&Social::hear, this), .onGone = [this](const PeerPtr& peer) {
                const Account* account = this->accounts.Find(peer->account);
                // The account may have another connection. Its status is kept, and its friends
                // hear nothing, until none is left.
                if (!account || IsOnline(*account)) return;
                // Precedes the announcement, so that friends receive an entry without a status.
                statuses.erase(account->id);
                announce(*account);
              }});
}

// ---- Messages from clients

void Social::hear(const PeerPtr& peer, const std::string& frame) {
  const json::value message = json::parse(frame);
  const std::string kind = TextIn(message, "c");
  const json::value& body = Member(message, "v");
  // Pings are answered even before sign-in, unlike all messages below that check.
  if (kind == "Ping") return peer->Send(frameOf("Pong", json::object{{"time", Member(body, "time")}}));
  if (kind == "Authenticate") return authenticate(peer, body);
  if (peer->account.empty()) {
    sendError(*peer, "Not authenticated");
    throw std::invalid_argument("This has to wait for \"Authenticated\".");
  }
  carryOut(*peer, kind, body);
}

void Social::authenticate(const PeerPtr& peer, const json::value& body) {
  TextIn(body, "client");
  const Account* account = accounts.Bearer(Member(body, "token"));
  if (!account) return sendError(*peer, "Invalid token");
  // Has to be read before the next line, which ties this connection to the account and thereby
  // makes it online. A second connection of the same account isn't announced again.
  const bool wasOnline = IsOnline(*account);
  peer->account = account->id;
  peer->Send(frameOf("Authenticated", json::object{{"accountID", account->id}, {"username", account->Name()}}));
  if (!wasOnline) announce(*account);
}

void Social::carryOut(Peer& peer, std::string_view kind, const json::value& body) {
  const Account& self = accounts.At(peer.account);
  const auto reply = [&](std::string_view replyKind, const json::value& with) { peer.Send(frameOf(replyKind, with)); };
  // Calls `work` with the account that is named in this member of the message. If there is no such account, or it is
  // the sender's own, replies "AccountNotFound" instead.
  const auto with = [&](std::string_view member, const auto& work) {
    // Depending on the message, this member holds a username or an account id, and both are looked
    // up in the same way.
    const std::string name = TextIn(body, member);
    const Account* other = accounts.Find(name);
    if (!other || other == &self) return reply("AccountNotFound", json::object{{"username", name}});
    work(*other);
  };

  if (kind == "GetProfile") {
    reply("Profile", json::object{{"roster", roster(self)},
                                  {"invitations", invitationsOf(self)},
                                  {"blocks", blocksOf(self)},
                                  {"maxRosterLimit", maxRosterLimit}});
  } else if (kind == "GetRoster") {
    reply("Roster", json::object{{"entries", roster(self)}});
  } else if (kind == "GetInvitations") {
    reply("Invitations", invitationsOf(self));
  } else if (kind == "GetBlockedAccounts") {
    reply("BlockedAccounts", json::object{{"blocks", blocksOf(self)}});
  } else if (kind == "CreateInvitation" || kind == "CreateInvitationByAccountID") {
    with(kind == "CreateInvitation" ? "username" : "acctID", [&](const Account& other) {
      // Players aren't told that they are blocked.
      if (HasBlocked(other, self)) return reply("AccountNotFound", json::object{{"username", other.Name()}});
      // Friends need no invitation, so the sender just gets the current lists again.
      if (AreFriends(self, other)) return reply("Invitations", invitationsOf(self));
      Invite(self, other);
    });
  } else if (kind == "RemoveInvitation") {
    // The direction tells these two apart: here the sender takes back an invitation of their own,
    // and "DeclineInvitation" drops one that they received.
    with("account_id", [&](const Account& other) { withdraw(self, other); });
  } else if (kind == "DeclineInvitation") {
    with("accountId", [&](const Account& other) { withdraw(other, self); });
  } else if (kind == "AcceptInvitation") {
    with("accountId", [&](const Account& other) {
      // Without this check, a client could make anyone a friend, because Befriend() itself asks
      // for no invitation.
      if (!HasInvited(other, self)) return sendError(peer, "No such invitation");
      Befriend(other, self);
    });
  } else if (kind == "RemoveRelationship") {
    with("accountId", [&](const Account& other) { part(self, other); });
  } else if (kind == "Block") {
    with("username", [&](const Account& other) { Block(self, other); });
  } else if (kind == "RemoveBlocked") {
    with("accountId", [&](const Account& other) {
      // Lifts the sender's own block. One in the other direction is a separate pair and stays.
      blocks.erase({self.id, other.id});
      tell(self, "BlockedRemoval", json::object{{"blockId", other.id}});
    });
  } else if (kind == "SetStatus") {
    statuses[self.id] = TextIn(body, "status");
    announce(self);
  } else if (kind == "Chat") {
    with("to", [&](const Account& other) { chat(peer, other, TextIn(body, "msg")); });
  } else {
    throw std::invalid_argument("The platform knows no such message.");
  }
}

// ---- Changes

void Social::Invite(const Account& from, const Account& to) {
  // Invitations that cross make a friendship. If Ada has invited Ben and Ben now invites Ada, the
  // pair (Ada, Ben) is found, and no second invitation is stored.
  if (HasInvited(to, from)) return Befriend(from, to);
  invitations.insert({from.id, to.id});
  for (const Account* account : {&from, &to}) tell(*account, "InvitationEntry", between(from, to, "created"));
}

void Social::withdraw(const Account& from, const Account& to) {
  // Without such an invitation, nobody is told. Block() relies on this when it tries both
  // directions.
  if (!invitations.erase({from.id, to.id})) return;
  for (const Account* account : {&from, &to})
    tell(*account, "InvitationRemoval", json::object{{"to", to.id}, {"from", from.id}});
}

// Clients remove the invitation when they receive the new friend's entry.
void Social::Befriend(const Account& one, const Account& other) {
  // Each turn handles one direction, so after both turns the friendship is stored twice,
  // invitations either way are gone, and both players have the other's entry.
  for (const auto& [self, mate] : {std::pair(&one, &other), std::pair(&other, &one)}) {
    invitations.erase({self->id, mate->id});
    friends.insert({self->id, mate->id});
    tell(*self, "RosterEntry", rosterEntry(*mate));
  }
}

void Social::part(const Account& one, const Account& other) {
  for (const auto& [self, mate] : {std::pair(&one, &other), std::pair(&other, &one)})
    if (friends.erase({self->id, mate->id})) tell(*self, "RosterRemoval", json::object{{"accountId", mate->id}});
}

// The blocked player may see a friendship or an invitation disappear, but "BlockedAccountEntry"
// goes to the blocker alone.
void Social::Block(const Account& who, const Account& whom) {
  part(who, whom);
  withdraw(who, whom);
  withdraw(whom, who);
  blocks.insert({who.id, whom.id});
  tell(who, "BlockedAccountEntry", entryOf(whom));
}

void Social::chat(Peer& peer, const Account& to, const std::string& text) {
  const Account& from = accounts.At(peer.account);
  // A blocked sender gets the same reply as for a player who is offline, which doesn't reveal the
  // block.
  if (!IsOnline(to) || HasBlocked(to, from)) return peer.Send(frameOf("AccountOffline", json::object{{"id", to.id}}));
  json::object line = between(from, to, "ts");
  line["msg"] = text;
  // The sender gets the line, too, on all of their connections.
  for (const Account* account : {&from, &to}) tell(*account, "ChatReceived", line);
}

void Social::announce(const Account& account) {
  // Friendships are stored in both directions, so comparing the first id is enough to find all
  // friends.
  for (const auto& [one, other] : friends)
    if (one == account.id) tell(accounts.At(other), "RosterEntry", rosterEntry(account));
}

void Social::tell(const Account& account, std::string_view kind, const json::value& body) {
  // Does nothing for an account that is offline. It finds the current state in the profile after
  // signing in.
  for (const PeerPtr& peer : network.Peers(Line::Platform, account.id)) peer->Send(frameOf(kind, body));
}

// ---- Current state

bool Social::IsOnline(const Account& account) const { return !network.Peers(Line::Platform, account.id).empty(); }

json::value Social::rosterEntry(const Account& account) const {
  json::object entry = entryOf(account);
  entry["online"] = IsOnline(account);
  // "statuses" is present even when empty. The reference points into `entry` and must not be used
  // after another key is added, which can move the values.
  json::array& shown = entry["statuses"].emplace_array();
  if (statuses.contains(account.id)) {
    shown.push_back(json::object{{"client", "kavon"}, {"status", statuses.at(account.id)}});
  }
  entry["clientActivity"] = true;
  return entry;
}

json::value Social::roster(const Account& account) const {
  json::array entries;
  for (const auto& [one, other] : friends)
    if (one == account.id) entries.push_back(rosterEntry(accounts.At(other)));
  return entries;
}

json::value Social::invitationsOf(const Account& account) const {
  json::array received;
  json::array sent;
  for (const auto& [from, to] : invitations) {
    // The lists are named from the account's point of view: "from" holds what it received, and
    // "to" what it sent.
    if (from != account.id && to != account.id) continue;
    (to == account.id ? received : sent).push_back(between(accounts.At(from), accounts.At(to), "created"));
  }
  return json::object{{"from", received}, {"to", sent}};
}

json::value Social::blocksOf(const Account& account) const {
  json::array entries;
  for (const auto& [who, whom] : blocks)
    if (who == account.id) entries.push_back(entryOf(accounts.At(whom)));
  return entries;
}

}  // namespace standin
