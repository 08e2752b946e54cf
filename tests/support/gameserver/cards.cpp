/*
 * Plays the card service of the test server: definitions of cards and abilities, collections,
 * decks, drafts and feature switches. The constructor of Cards registers a handler for each
 * request, and these read or change one State, which creates a user's data when it is first
 * needed. The public methods let a test change the same State from outside, and send the clients
 * the message that belongs to the change. Lists travel with checksums, so that a client which
 * already has the current content is not sent it again.
 */
#include "support/gameserver/cards.h"

#include <algorithm>
#include <iterator>
#include <set>
#include <utility>

#include "foundation/attributes/core_attributes.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizable_text.h"
#include "game/attributes.h"
#include "game/content/ability_ids.h"
#include "game/content/kavon_archetypes.h"
#include "game/setup/standard_decks.h"
#include "platform/storage/cipher.h"
#include "support/gameserver/game_server.h"
#include "support/service/plain.h"

namespace standin {
namespace {

using namespace foundation;
using game::KavonArchetypes;
namespace Key = game::KavonAttributes;

// Sizes are counted over all piles of a deck. judge reports a deck that breaks these limits, but
// save stores it nevertheless.
constexpr int smallestDeck = 5, mostCopies = 2;
constexpr std::string_view draftList = "Spring Draft";
const std::string noChecksum;

// Hashes the serialized text, so the order of the cards matters as much as their content.
std::string checksumOf(const json::value& data) { return ToHex(HashOf(HashKind::MD5, json::serialize(data))); }

// ---- Definitions of cards and abilities

const IHasAttributes& contentOf(const std::string& card) { return KavonArchetypes::Instance().Get(ArchetypeID(card)); }

json::value attributeOf(const IHasAttributes& content, const IAttributeDefinition& key) {
  // The content keeps its attribute, and the shared pointer owns a clone. Going through text turns
  // it into the kind of JSON value from which the messages are built. The content must have the
  // attribute.
  return json::parse(JSON::ToJSON(std::shared_ptr<IAttribute>(content.FindAttribute(key.Key())->Clone())));
}

// Builds the same form of name and value by hand, for a value that comes from no card.
json::value attributeWith(const IAttributeDefinition& key, json::value value) {
  return json::object{{"name", key.Key()}, {"value", std::move(value)}};
}

// Returns the id of the ability that belongs to this card alone, or an empty string. The ability's text says what the
// card does.
std::string ownAbilityOf(const std::string& card) {
  const auto abilities = contentOf(card).GetAttributeValue(Key::AbilityIDs, {});
  // A single ability does not count as the card's own: only when there are two or more is the
  // first one taken. A card without the attribute gets the empty default and thus an empty string.
  return abilities.size() < 2 ? "" : abilities[0].ToString();
}

json::value describe(const std::string& card) {
  json::array attributes;
  // Attributes that the card lacks are left out. So is the game text of a card with an ability of
  // its own, because that text reaches the client in the list of abilities.
  for (const IAttributeDefinition* key : std::initializer_list<const IAttributeDefinition*>{
           &CoreAttributes::Name, &Key::CardImage, &Key::Suit, &Key::CraftCost, &Key::CraftingType, &Key::AbilityIDs,
           &Key::GameText})
    if (contentOf(card).FindAttribute(key->Key()) && (key != &Key::GameText || ownAbilityOf(card).empty()))
      attributes.push_back(attributeOf(contentOf(card), *key));
  return json::object{{"archetypeID", card}, {"attributes", attributes}};
}

json::array describe(const std::vector<std::string>& cards) {
  json::array list;
  for (const std::string& card : cards) list.push_back(describe(card));
  return list;
}

// Keeps the first of equal cards and the order of the deck: A, B, A, C becomes A, B, C. The order
// matters because the first cards and the draft picks are taken by index.
std::vector<std::string> withoutRepeats(game::StandardDecks::Deck deck) {
  std::vector<std::string> cards;
  for (const ArchetypeID& card : deck)
    if (std::string id = card.ToString(); !std::ranges::count(cards, id)) cards.push_back(std::move(id));
  return cards;
}

json::object item(const Account& owner, const std::string& card) {
  return {{"itemID", NewID()},   {"ownerID", owner.id}, {"archetypeID", card},        {"created", Now()},
          {"isTradable", false}, {"name", "Card"},      {"attributes", json::array()}};
}

}  // namespace

struct Cards::State {
  struct User {
    // By the card's id. Take can leave a count of 0, which judge treats like a missing entry,
    // since every card in a deck occurs at least once.
    std::map<std::string, int> copies;
    std::vector<json::object> decks;
    // Drawn once for each user. It survives EndDraft, so picks after that go on under the same id.
    std::string draft = NewID();
    // An empty list means that the user has no active draft.
    std::vector<std::string> picks;
  };

  // Collects the texts of the abilities that belong to one card. The members are initialized
  // before this body runs, so allCards is filled by now. Each card with such an ability must have
  // a game text.
  State(GameServer& server, const bool& isBroken) : server(server), isBroken(isBroken) {
    for (const std::string& card : allCards)
      if (const std::string ability = ownAbilityOf(card); !ability.empty())
        abilities[ability] = attributeOf(contentOf(card), Key::GameText);
  }

  User& At(const Account& account) {
    // The key is the account's address, so an Account must stay where it is while the server knows
    // it. References to a User remain valid when others join, because a std::map does not move its
    // entries.
    const auto [entry, isNew] = users.try_emplace(&account);
    User& user = entry->second;
    if (!isNew) return user;
    json::array first;
    // The numbers of copies repeat as 1, 2, 3. Each card with two copies goes into the first deck
    // once: the indexes 1, 4, 7 and so on up to 22, which makes eight cards. That deck is large
    // enough, repeats nothing and contains only owned cards, so judge finds it valid.
    for (std::size_t i = 0; i < firstCards.size(); ++i) {
      user.copies[firstCards[i]] = 1 + static_cast<int>(i % 3);
      if (i % 3 == 1) first.push_back(json::value(firstCards[i]));
    }
    // The cover shows firstCards[1], the first card of the pile, which follows the rule that save
    // applies.
    user.decks.push_back({{"deckID", NewID()},
                          {"deckName", "First Steps"},
                          {"attributes", json::array{attributeOf(contentOf(firstCards[1]), Key::CardImage)}},
                          {"piles", json::object{{"Main", first}}}});
    // Starts the user in a draft with one pick. One is odd, so draftOf reports that the user is
    // picking.
    user.picks = {draftCards[0]};
    return user;
  }

  // ---- Content

  // Returns the answer to a request for a list of cards, or for all cards if `key` is empty. If the client already has
  // the list, only a request for all cards is answered.
  std::vector<std::string> archetypeList(std::string_view key, const std::string& checksum) const {
    // Every key that is not empty stands for the draft cards.
    const json::array cards = describe(key.empty() ? allCards : draftCards);
    if (checksumOf(cards) != checksum)
      return {Envelope("ArchetypeListFound",
                       json::object{{"key", key}, {"checksum", checksumOf(cards)}, {"archetypes", cards}})};
    if (key.empty()) return {Envelope("AllArchetypesChecksumMatch", json::object())};
    return {};
  }

  // Returns the abilities in groups by the first digit of their ids.
  std::map<std::string, json::array> abilityGroups() const {
    // Both groups exist from the start, so one without abilities is still compared and sent. In
    // ASCII the digits come before the letters, so an id with '7' in front goes to the first group
    // and one with 'a' to the second.
    std::map<std::string, json::array> groups = {{"0-7", {}}, {"8-f", {}}};
    for (const auto& [ability, text] : abilities)
      groups[ability[0] < '8' ? "0-7" : "8-f"].push_back(json::array{json::value(ability), json::array{text}});
    return groups;
  }

  std::vector<std::string> abilitiesFor(const json::value& request) const {
    // Null if the client sends no checksums. Then no group can match, and both are sent.
    const json::value* held = request.as_object().if_contains("optionalChecksums");
    if (isBroken)
      return {Envelope("GetChecksummedDataError", json::object{{"dataType", "AbilityDefinitions"},
                                                               {"reason", "The abilities are being counted"}})};
    std::vector<json::object> groups;
    for (const auto& [name, abilities] : abilityGroups()) {
      const std::string checksum = checksumOf(abilities);
      // Skips a group that the client has in its current state. A group that the client does not
      // mention counts as changed.
      if (held && held->as_object().if_contains(name) && TextIn(*held, name) == checksum) continue;
      const json::object data{{"name", "AllAbilitiesFound"}, {"value", json::object{{"abilities", abilities}}}};
      const json::object group{{"groupKey", name}, {"ckSum", checksum}, {"newData", data}};
      groups.push_back({{"name", "ChecksumDiffInfo"}, {"value", group}});
    }
    if (groups.empty()) return {Envelope("ChecksumMatch", json::object{{"dataType", "AbilityDefinitions"}})};
    std::vector<std::string> parts;
    // The position counts from zero and comes with the last index: two groups give [0, 1] and [1,
    // 1], a single one gives [0, 0]. The return above ensures that there is at least one group, so
    // the subtraction cannot wrap around.
    for (std::size_t i = 0; i < groups.size(); ++i)
      parts.push_back(Envelope("ChecksumDiff", json::object{{"dataType", "AbilityDefinitions"},
                                                            {"ckSumDiff", json::array{groups[i]}},
                                                            {"xOfY", json::array{i, groups.size() - 1}}}));
    return parts;
  }

  // ---- Decks

  json::value judge(const User& user, const json::value& deck) const {
    // Each broken rule adds one complaint that lists its cards together. The deck is valid if
    // there are no complaints.
    json::array complaints;
    const auto complain = [&](std::string_view failure, std::string_view key, const json::array& cards) {
      const json::object detail{
          {"explanation", json::object{{"id", key}}}, {"failureType", failure}, {"offendingArchetypeIDs", cards}};
      complaints.push_back(json::object{{"name", "DeckValidationDetail"}, {"value", detail}});
    };
    std::map<std::string, int> copies;
    int size = 0;
    // Counts over all piles, so one copy in each of two piles makes two copies.
    for (const auto& pile : Member(deck, "piles").as_object())
      for (const json::value& card : pile.value().as_array()) ++size, ++copies[std::string(card.as_string())];
    json::array tooMany, foreign;
    // A card can break both rules: three copies of a card that the user owns twice are too many,
    // and more than owned.
    for (const auto& [card, count] : copies) {
      const auto owned = user.copies.find(card);
      if (count > mostCopies) tooMany.push_back(json::value(card));
      if (owned == user.copies.end() || owned->second < count) foreign.push_back(json::value(card));
    }
    // Names no cards, since the size is a matter of the whole deck.
    if (size < smallestDeck) complain("MinSize", "framework.cards.rule.size", {});
    if (!tooMany.empty()) complain("MaxDuplicates", "framework.cards.rule.copies", tooMany);
    if (!foreign.empty()) complain("UnownedCards", "framework.cards.rule.owned", foreign);
    const json::object result{{"deckID", TextIn(deck, "deckID")},
                              {"format", format},
                              {"formatName", "Forest"},
                              {"valid", complaints.empty()},
                              {"results", complaints}};
    return json::object{{"name", "DeckValidationResult"}, {"value", result}};
  }

  std::vector<std::string> save(const Account& account, const json::value& message) {
    json::value deck = Member(message, "deck");
    std::string id = TextIn(deck, "deckID");
    // Refuses before anything is changed, so the decks stay as they were.
    if (isBroken || TextIn(deck, "deckName").empty()) return {Envelope("DeckSaveFailed", json::object{{"deckID", id}})};
    User& user = At(account);
    const auto held = findDeck(user, id);
    // The server gives new decks ids of its own.
    if (held == user.decks.end()) deck.as_object()["deckID"] = id = NewID();
    // emplace_back may move the decks in memory and invalidate `held`, which is therefore not used
    // after this line. `stored` refers to the deck's final place.
    json::object& stored = held == user.decks.end() ? user.decks.emplace_back() : *held;
    // Replaces the whole deck, including attributes that were stored earlier.
    stored = deck.as_object();
    // Judges and returns the deck as the client sent it, apart from a new id. The cover is set on
    // the stored deck afterwards and follows in a message of its own.
    std::vector<std::string> answers = {
        Envelope("DeckSaved",
                 json::object{{"deckID", id}, {"deck", deck}, {"validationResults", json::array{judge(user, deck)}}})};
    // The deck's first card becomes its cover.
    for (const auto& pile : Member(deck, "piles").as_object()) {
      // The cover comes from the first pile that has a card. A deck without cards gets neither a
      // cover nor the second message.
      if (pile.value().as_array().empty()) continue;
      const std::string card(pile.value().as_array()[0].as_string());
      stored["attributes"] = json::array{attributeOf(contentOf(card), Key::CardImage)};
      answers.push_back(
          Envelope("DeckPropertiesSaved", json::object{{"deckID", id}, {"attributes", stored["attributes"]}}));
      break;
    }
    return answers;
  }

  std::vector<std::string> remove(const Account& account, const std::string& id) {
    User& user = At(account);
    const auto held = findDeck(user, id);
    // An unknown id is refused like any request to a broken server. The check must precede the
    // erasing, because end() must not be erased.
    const bool isRefused = isBroken || held == user.decks.end();
    if (!isRefused) user.decks.erase(held);
    return {Envelope(isRefused ? "DeleteDeckFailed" : "DeckDeleted", json::object{{"deckID", id}})};
  }

  static std::vector<json::object>::iterator findDeck(User& user, std::string_view id) {
    // Returns end() if the user has no such deck. The iterator is valid only until the list of
    // decks changes. Each stored deck must have a "deckID", because `at` throws without it.
    return std::ranges::find_if(user.decks,
                                [&](const json::object& deck) { return deck.at("deckID").as_string() == id; });
  }

  // ---- Drafts

  static json::object draftOf(const User& user) {
    // The callers pass at least one pick. With three picks the state is "PickingCards", as 3 % 2
    // is 1; with four it is "AwaitingPicks".
    json::array picks;
    for (const std::string& card : user.picks) picks.push_back(json::array{json::value(card), true});
    // After every second card, the user waits for the other players.
    const json::object picking{{"name", "PickingCards"}, {"archetypeList", draftList}};
    return {{"name", "DraftUserState"},
            {"currentSubState", picks.size() % 2 ? picking : json::object{{"name", "AwaitingPicks"}}},
            {"collection", json::object{{"previousPicks", picks}}}};
  }

  GameServer& server;
  // A reference to the flag and not a copy, so that a change takes effect with the next request.
  const bool& isBroken;
  // Must be declared before firstCards, which is copied from it: members are initialized in the
  // order of their declaration.
  const std::vector<std::string> allCards = withoutRepeats(game::StandardDecks::DrawDeck);
  const std::vector<std::string> draftCards = withoutRepeats(game::StandardDecks::DominanceCards);
  // The draw deck must have at least 24 different cards.
  const std::vector<std::string> firstCards{allCards.begin(), allCards.begin() + 24};
  // Drawn once, so that all validation results name the same format.
  const std::string format = NewID();
  std::map<std::string, json::value> abilities;  // by id: the attribute with the ability's text
  std::map<std::string, bool> features = {{"SaveDecks", true}, {"DeleteDecks", true}, {"Drafts", true}};
  std::map<const Account*, User> users;
};

// The handlers capture `this`, so the Cards object must stay where it is for as long as the server
// may call them.
Cards::Cards(GameServer& server) : state(std::make_unique<State>(server, isBroken)) {
  using Answers = std::vector<std::string>;
  server.On("GetProtobufAllArchetypesList", [this](const Account&, const json::value& request) {
    return state->archetypeList("", TextIn(request, "checksum"));
  });
  server.On("GetProtobufArchetypesList", [this](const Account&, const json::value& request) {
    return state->archetypeList(TextIn(request, "key"), TextIn(request, "checksum"));
  });
  server.On("GetProtobufArchetypesLists", [this](const Account&, const json::value& request) {
    Answers answers;
    // A named list that the client already has adds no message, so the whole answer can be empty.
    for (const auto& [key, checksum] : TextsIn(request, "keyedChecksums"))
      std::ranges::move(state->archetypeList(key, checksum), std::back_inserter(answers));
    return answers;
  });
  server.On("GetAllAbilitiesList",
            [this](const Account&, const json::value& request) { return state->abilitiesFor(request); });
  server.On("GetCollectionCount", [this](const Account& account, const json::value&) {
    json::array counts;
    // Half of the copies, rounded down, are tradable, and the rest are not: 3 copies become 1 and
    // 2, a single copy 0 and 1. The sum stays the number of copies.
    for (const auto& [card, copies] : state->At(account).copies)
      counts.push_back(
          json::object{{"archetypeID", card}, {"tradable", copies / 2}, {"nontradable", copies - copies / 2}});
    return Answers{Envelope("CollectionCountFound", json::object{{"collectionCountList", counts}})};
  });
  server.On("GetDeckList", [this](const Account& account, const json::value&) {
    if (isBroken) return Answers{Envelope("DeckRetrievalFailed", json::object())};
    json::array decks;
    for (const json::object& deck : state->At(account).decks) decks.push_back(deck);
    return Answers{Envelope("OnlineDecksFound", json::object{{"decks", decks}})};
  });
  server.On("SaveDeck",
            [this](const Account& account, const json::value& message) { return state->save(account, message); });
  server.On("DeleteDeck", [this](const Account& account, const json::value& message) {
    return state->remove(account, TextIn(message, "deckID"));
  });
  server.On("GetActiveDrafts", [this](const Account& account, const json::value&) {
    const State::User& user = state->At(account);
    json::object states;
    // Keyed by the id of the draft. A user without picks gets an empty object.
    if (!user.picks.empty()) states[user.draft] = State::draftOf(user);
    return Answers{Envelope("ActiveDrafts", json::object{{"states", states}})};
  });
  server.On("GetFeatureStatuses_v2", [this](const Account&, const json::value&) {
    json::array open, closed;
    for (const auto& [name, isOpen] : state->features)
      (isOpen ? open : closed).push_back(json::object{{"featureName", name}, {"downMsg", ""}, {"treatment", ""}});
    return Answers{
        Envelope("AllFeatureStatuses_v2", json::object{{"service", "cards"}, {"open", open}, {"closed", closed}})};
  });
}

// Defined here because State is complete only in this file, and the unique_ptr needs the complete
// type to delete it.
Cards::~Cards() = default;

const std::vector<std::string>& Cards::FirstCards() const { return state->firstCards; }

void Cards::Give(const Account& to, const std::string& card) {
  // Counts the card before sending, so a client that then asks for its collection gets the new
  // number. A user who is new here receives the first cards as well.
  ++state->At(to).copies[card];
  state->server.Send(to, Envelope("ItemsAddedToCollection", json::object{{"items", json::array{item(to, card)}}}));
}

void Cards::Take(const Account& from, const std::string& card) {
  // The user should own the card. With two copies, one remains and the message names an item. With
  // one copy, none remains and the message names the card by its id.
  int& copies = state->At(from).copies[card];
  --copies;
  // The last copy is reported as not tradable, which agrees with how GetCollectionCount divides a
  // single copy.
  const json::object last{{"archetypeID", card}, {"tradable", 0}, {"nontradable", 1}};
  state->server.Send(
      from, copies > 0 ? Envelope("ItemsRemovedFromCollection", json::object{{"items", json::array{item(from, card)}}})
                       : Envelope("ItemsRemovedFromCollectionById", json::object{{"archCounts", json::array{last}}}));
}

std::vector<std::string> Cards::DecksOf(const Account& user) {
  std::vector<std::string> names;
  for (const json::object& deck : state->At(user).decks) names.emplace_back(deck.at("deckName").as_string());
  return names;
}

void Cards::WithdrawDecks(const Account& user) {
  json::array ids;
  // Empties the user's list in one step and walks through the old decks, which live until the loop
  // ends. Without decks, the message carries an empty list.
  for (const json::object& deck : std::exchange(state->At(user).decks, {})) ids.push_back(deck.at("deckID"));
  state->server.Send(user, Envelope("DecksDeleted", json::object{{"deckIDs", ids}}));
}

void Cards::Pick(const Account& user) {
  State::User& drafter = state->At(user);
  // The number of picks so far chooses the next card, and it wraps around at the end of the list.
  // A new user already has card 0, so the first call adds card 1; after EndDraft it begins with
  // card 0 again.
  drafter.picks.push_back(state->draftCards[drafter.picks.size() % state->draftCards.size()]);
  state->server.Send(user, Envelope("DraftStateUpdated",
                                    json::object{{"instanceID", drafter.draft}, {"state", State::draftOf(drafter)}}));
}

void Cards::EndDraft(const Account& user) {
  State::User& drafter = state->At(user);
  // Having no picks is what removes the draft from the answer to GetActiveDrafts.
  drafter.picks.clear();
  state->server.Send(user, Envelope("DraftEnded", json::object{{"instanceID", drafter.draft},
                                                               {"result", json::object{{"name", "DraftResult"}}},
                                                               {"chestRewards", json::array()},
                                                               {"rewards", json::array()}}));
}

void Cards::Reword(const std::string& ability, std::string_view textKey) {
  // Must be asked before the assignment below, which creates a missing entry. The answer decides
  // between "AddAbilities" and "UpdateAbilities".
  const bool isNew = !state->abilities.contains(ability);
  state->abilities[ability] = attributeWith(Key::GameText, json::object{{"id", textKey}});
  // The same pair of id and texts as in abilityGroups.
  const json::array record{json::value(ability), json::array{state->abilities[ability]}};
  state->server.SendToAll(
      Envelope(isNew ? "AddAbilities" : "UpdateAbilities", json::object{{"abilities", json::array{record}}}));
}

void Cards::Withdraw(const std::string& ability) {
  // An unknown ability is no error: nothing is erased, and the message goes out all the same.
  // Erasing a known one changes the checksum of its group, so the next request gets that group
  // anew.
  state->abilities.erase(ability);
  state->server.SendToAll(Envelope("DeleteAbilities", json::object{{"abilities", json::array{json::value(ability)}}}));
}

void Cards::SetFeature(const std::string& feature, bool open) {
  // Also adds a feature that is not in the list yet, and later answers to GetFeatureStatuses_v2
  // include it.
  state->features[feature] = open;
  // Sends all clients one notice for each platform. Only a notice of closing carries a reason.
  for (const char* platform : {"Android", "Linux"}) {
    json::object notice{{"feature", json::object{{"featureName", feature}, {"downMsg", ""}, {"treatment", ""}}},
                        {"platform", platform}};
    if (!open) notice["reason"] = json::object{{"id", "framework.cards.closed"}};
    state->server.SendToAll(Envelope(open ? "FeatureIsOpen" : "FeatureIsClosed", notice));
  }
}

}  // namespace standin
