/*
 * Checks how cards, abilities, decks, the collection and feature switches get from the server to
 * the client and are kept there. Most tests load a source through the fixture, which signs in and
 * waits for the first data, and then either let the peer change something or put a message
 * straight into the hub with DispatchOfflineMessage. Data in groups passes through the cache,
 * which merges it and hands on one whole message; archetypes go on into a database file, which
 * some tests open directly.
 */
#include <ctime>
#include <limits>
#include <numeric>

#include "foundation/attributes/core_attributes.h"
#include "foundation/commands/command_util.h"
#include "foundation/localization/localizable_text.h"
#include "framework/online/cards/abilities.h"
#include "framework/online/cards/archetypes_source.h"
#include "framework/online/cards/cache_store.h"
#include "framework/online/cards/collection.h"
#include "framework/online/cards/decks_source.h"
#include "framework/online/service/switchboard.h"
#include "framework/online/session_test.h"

namespace framework::online {
namespace {

// Makes the plainest component for each kind of data, so that the tests see the attributes as they
// were delivered. One object serves as factory for archetypes, abilities and decks alike.
class PlainFactory final : public Component, public IArchetypeFactory, public IAbilityFactory, public IDeckFactory {
 public:
  // The columns decide which attributes the database can keep. TutorialID is left out on purpose
  // of the tests below: an archetype that has it comes back without it.
  ArchetypeTable Table() const override {
    return {.Columns = {TableColumn::Of(CoreAttributes::Name), TableColumn::Of(CoreAttributes::ReferencedArchetypeIDs),
                        TableColumn::Of(CoreAttributes::Blocking), TableColumn::Of(CoreAttributes::SteamID)}};
  }
  ArchetypePtr Create(const ArchetypeID& id, ReadOnlyAttributes attributes) override {
    return std::make_shared<ArchetypeComponent>(id, std::move(attributes));
  }
  AbilityPtr Create(const AbilityID& id, ReadOnlyAttributes attributes) override {
    return std::make_shared<AbilityComponent>(id, std::move(attributes));
  }
  DeckPtr Create(const SerializableDeck& deck) override { return std::make_shared<DeckComponent>(deck); }
};

struct ServerCards : SessionTest {
  ServerCards() {
    object.SetTag(Finder::Tag);
    factory = &object.Add<PlainFactory>();
    object.Add<DataCacheStore>();
    cache = &object.Add<CachedDataProvider>();
  }
  // Adds the source to the fixture's object, signs in, and waits until the first data is there.
  // The object owns the source, so the reference holds until the source is destroyed. A test may
  // call this for several sources in a row.
  template <class T>
  T& Load() {
    T& source = object.Add<T>();
    SignInAsAda();
    source.Request();
    EXPECT_TRUE(RunUntil([&] { return source.Initialized(); }));
    return source;
  }

  PlainFactory* factory = nullptr;
  CachedDataProvider* cache = nullptr;
};

// Has one group of one ability for each letter. "-a" says that group "a" is gone.
ChecksumDiff part(const std::string& letters, std::vector<int> xOfY = {}) {
  ChecksumDiff diff;
  diff.dataType = "AbilityDefinitions";
  // The pair holds the part's index, counted from zero, and the index of the last part: {0, 2},
  // {1, 2} and {2, 2} make up three parts. Left empty, the diff is whole by itself.
  diff.xOfY = std::move(xOfY);
  // As a number this is 0 or 1, so substr below skips the minus sign just when there is one.
  const bool isGone = letters[0] == '-';
  for (const char letter : letters.substr(isGone)) {
    const auto abilities = std::make_shared<AllAbilitiesFound>();
    // The letter becomes the low half of the ID, from which the listener in the next test reads it
    // back.
    abilities->abilities.emplace_back(AbilityID(Guid(0, letter)), ReadOnlyAttributes());
    diff.groups.push_back({std::string(1, letter), isGone ? "Deleted" : "sum", isGone ? nullptr : abilities});
  }
  return diff;
}

TEST_F(ServerCards, DataInGroupsArrivesAsOneWholeMessage) {
  const Subscription listening = hub->AddListener<AllAbilitiesFound>([this](const AllAbilitiesFound& message) {
    std::string letters;
    for (const auto& [id, attributes] : message.abilities) letters += static_cast<char>(id.Value().Low());
    notes.push_back(letters);
  });
  // The order of the cases matters, as each works on the groups that the former ones left. Parts
  // are merged by index, not by arrival, and a group that comes again moves to the end: "ab" with
  // a, d and c gives "badc". In the fourth case b takes the place of x, which has the same index,
  // so x doesn't arrive. The part with g stays waiting through the two faulty cases after it,
  // until "-g" completes the set and takes g away again, which leaves "dcebf".
  const struct {
    std::vector<ChecksumDiff> answer;
    std::string arrives, complaint;
  } cases[] = {
      {{part("ab")}, "ab"},
      {{part("c", {2, 2}), part("a", {0, 2}), part("d", {1, 2})}, "badc"},
      {{part("-a", {0, 1}), part("e", {1, 1})}, "bdce"},
      {{part("x", {0, 1}), part("b", {0, 1}), part("f", {1, 1})}, "dcebf", "Duplicate ChecksumDiff"},
      {{part("g", {0, 1}), part("h")}, "", "Missing multi-part ChecksumDiff"},
      {{part("i", {5, 1})}, "", "no such part"},
      {{part("-g", {1, 1})}, "dcebf"},
      {{part("-bcdef")}, "", "empty after write"},
  };
  for (const auto& [answer, arrives, complaint] : cases) {
    SCOPED_TRACE(arrives + complaint);
    for (const ChecksumDiff& each : answer) hub->DispatchOfflineMessage(std::make_shared<ChecksumDiff>(each));
    EXPECT_EQ(std::accumulate(notes.begin(), notes.end(), std::string()), arrives);
    // The two branches have different types, so the first is spelled out as a Matcher, to which
    // the second can be converted.
    EXPECT_THAT(TakeComplaints(), complaint.empty() ? testing::Matcher<std::vector<std::string>>(IsEmpty())
                                                    : ElementsAre(HasSubstr(complaint)));
    notes.clear();
  }
}

// Comparing each name with all others would take ten seconds.
TEST_F(ServerCards, ManyGroupsTakeNoLongerThanTheirNumber) {
  ChecksumDiff diff;
  diff.dataType = "AbilityDefinitions";
  for (int i = 0; i < 20'000; ++i)
    diff.groups.push_back({std::to_string(i), "sum", std::make_shared<AllAbilitiesFound>()});
  const std::clock_t start = std::clock();
  ChecksumDiff whole;
  whole.ApplyDiff(diff);
  // The first call adds 20,000 new groups, the second finds each of them by its name and replaces
  // it. Both ways are timed, and the number of groups must not grow.
  whole.ApplyDiff(diff);
  // This is processor time, so waiting for other programs doesn't count.
  EXPECT_LT((std::clock() - start) / CLOCKS_PER_SEC, 1);
  EXPECT_EQ(whole.groups.size(), 20'000u);
}

TEST_F(ServerCards, GroupsThatMakeNoMessageAreNotKept) {
  ChecksumDiff diff = part("ab");
  // The groups of one diff are joined into one message, which can't be done if their data are of
  // different classes. The good group "a" must not be kept either, or the cache would hold
  // checksums for data that was never delivered.
  diff.groups[1].data = std::make_shared<ChecksumMatch>();
  hub->DispatchOfflineMessage(std::make_shared<ChecksumDiff>(diff));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("several classes")));
  EXPECT_TRUE(cache->GetChecksums("AbilityDefinitions")->empty());
}

// Handles an error by doing nothing, like a screen that keeps the fault to itself.
struct Silence final : Component, IHandleErrorInfo {
  void Handle(const ErrorInfo&) override {}
};

TEST_F(ServerCards, TheServerHearsOfFaultsThatAScreenHandles) {
  SignInAsAda();
  ASSERT_TRUE(IsServed());
  cache->ErrorHandler = &object.Add<Silence>();
  int reports = 0;
  const Subscription listening = hub->AddListener<LoggedClientError>([&] { ++reports; });
  // Taking a group away from an empty cache leaves nothing to deliver, which counts as a fault.
  hub->DispatchOfflineMessage(std::make_shared<ChecksumDiff>(part("-a")));
  EXPECT_TRUE(RunUntil([&] { return reports == 1; }));
}

TEST_F(ServerCards, ASecondVisitLoadsOnlyWhatHasChanged) {
  int parts = 0, matches = 0, lists = 0;
  const Subscription listening[] = {hub->AddListener<ChecksumDiff>([&] { ++parts; }),
                                    hub->AddListener<ChecksumMatch>([&] { ++matches; }),
                                    hub->AddListener<ArchetypeListFound>([&] { ++lists; })};
  // One visit runs from signing in to signing out. The sources are destroyed, so the next visit
  // can't draw on what they held, while the cache stays on the object. Waiting for the hub to
  // close keeps the next sign-in from meeting the old session.
  const auto visit = [&] {
    auto& abilities = Load<DroskAbilitiesSource>();
    auto& archetypes = Load<DroskArchetypesSource>();
    const auto found = std::pair(abilities.Data().size(), archetypes.Database().GetAllArchetypes().size());
    abilities.Destroy();
    archetypes.Destroy();
    accounts->Out();
    RunUntil([&] { return !hub->Initialized(); });
    return found;
  };
  const auto all = visit();
  EXPECT_GT(all.first, 5);
  EXPECT_GT(all.second, 30);
  // The counters run on over the visits. The first gets the abilities in two parts and the
  // archetypes in one list.
  EXPECT_EQ(std::tuple(parts, matches, lists), std::tuple(2, 0, 1));
  EXPECT_EQ(visit(), all);
  // Nothing has changed, so a single match stands in for the abilities, and no list comes for the
  // archetypes.
  EXPECT_EQ(std::tuple(parts, matches, lists), std::tuple(2, 1, 1));
  // A new ID adds an ability, for which one more part is enough. The archetypes still come from
  // what was kept.
  peer.cards->Reword(AbilityID::New().ToString(), "menu.back");
  EXPECT_EQ(visit(), std::pair(all.first + 1, all.second));
  EXPECT_EQ(std::tuple(parts, matches, lists), std::tuple(3, 1, 1));
}

TEST_F(ServerCards, TheDatabaseKeepsWhatItsTableHasColumnsFor) {
  const ArchetypeID id = ArchetypeID::New(), other = ArchetypeID::New();
  MutableAttributes attributes;
  attributes.SetAttribute(CoreAttributes::Name, std::make_shared<LocalizableText>("it's"));
  // A list of IDs has to keep its order and may name the archetype itself.
  attributes.SetAttribute(CoreAttributes::ReferencedArchetypeIDs, {other, id});
  attributes.SetAttribute(CoreAttributes::Blocking, false);
  // Quotes, here and in the name, would end a literal if values were pasted into the SQL. They
  // have to come back as the text they are.
  attributes.SetAttribute(CoreAttributes::SteamID, "'); DROP TABLE Archetypes; --");
  MutableAttributes more(attributes);
  more.SetAttribute(CoreAttributes::TutorialID, 3);
  const auto path = folder / "Cards.db";
  // This database lives only until the end of the statement, so the one opened next must read from
  // the file.
  ArchetypeDB(path, *factory).AddArchetypeData({{id, more}, {other, {}}});

  ArchetypeDB reopened(path, *factory);
  const auto all = reopened.GetAllArchetypes();
  ASSERT_EQ(all.size(), 2);
  EXPECT_EQ(JSON::ToJSON(all.at(id)->Attributes()), JSON::ToJSON<ReadOnlyAttributes>(attributes));
  EXPECT_TRUE(all.at(other)->Attributes().empty());
  // A stored false is found as a value of its own; the archetype without the attribute matches
  // neither false nor true.
  EXPECT_EQ(reopened.GetArchetypesWithMatchingAttribute(CoreAttributes::Blocking, {false}).begin()->first, id);
  EXPECT_TRUE(reopened.GetArchetypesWithMatchingAttribute(CoreAttributes::Blocking, {true}).empty());
}

TEST_F(ServerCards, TheDatabaseIsSearchedByIdsAndAttributes) {
  // One archetype has Blocking set to false, one to true and one not at all, and the searches
  // below must tell these three states apart.
  const ArchetypeID stands = ArchetypeID::New(), blocks = ArchetypeID::New(), plain = ArchetypeID::New();
  MutableAttributes yes, no;
  yes.SetAttribute(CoreAttributes::Blocking, true);
  no.SetAttribute(CoreAttributes::Blocking, false);
  ArchetypeDB database(folder / "Cards.db", *factory);
  database.AddArchetypeData({{stands, no}, {blocks, yes}, {plain, {}}});
  const auto idsOf = [](const ArchetypeDB::Archetypes& found) {
    std::vector<ArchetypeID> ids;
    for (const auto& [id, card] : found) ids.push_back(id);
    return ids;
  };
  using testing::UnorderedElementsAre;
  EXPECT_THAT(idsOf(database.GetArchetypesForIDs({plain, ArchetypeID::New(), blocks})),
              UnorderedElementsAre(plain, blocks));
  EXPECT_THAT(database.GetAllArchetypeIDs(), UnorderedElementsAre(stands, blocks, plain));
  // Here the IDs passed are the ones to leave out, and an unknown one does no harm.
  EXPECT_THAT(database.GetAllArchetypeIDs({blocks, ArchetypeID::New()}), UnorderedElementsAre(stands, plain));
  EXPECT_THAT(idsOf(database.GetArchetypesWithAttributes(CoreAttributes::Blocking)),
              UnorderedElementsAre(stands, blocks));
  // The archetype without the attribute is missing here too: the search runs among those that have
  // it. With no values to exclude, as in the next check, both of these are found.
  EXPECT_THAT(idsOf(database.GetArchetypesWithoutMatchingAttribute(CoreAttributes::Blocking, {true})),
              ElementsAre(stands));
  EXPECT_THAT(idsOf(database.GetArchetypesWithoutMatchingAttribute(CoreAttributes::Blocking, {})),
              UnorderedElementsAre(stands, blocks));

  EXPECT_EQ(database.TryGetArchetype(blocks)->ContentID, blocks);
  const std::uint64_t before = database.Version();
  database.DeleteArchetypes({blocks, plain});
  // Whoever keeps results can tell from the version that they are out of date, so deleting has to
  // raise it as well.
  EXPECT_GT(database.Version(), before);
  EXPECT_FALSE(database.TryGetArchetype(blocks));
  EXPECT_FALSE(database.DoesArchetypeIDExist(plain));
  EXPECT_TRUE(database.DoesArchetypeIDExist(stands));
}

TEST_F(ServerCards, TheCollectionFollowsTheServerAndNeverFallsBelowZero) {
  auto& collection = Load<Collection>();
  const std::string card = peer.cards->FirstCards()[1];
  const auto copies = [&] { return collection.GetTotalCount(ArchetypeID(card)); };
  EXPECT_EQ(copies(), 2);
  const std::uint64_t before = collection.Version();
  peer.cards->Give(ada, card);
  EXPECT_TRUE(RunUntil([&] { return copies() == 3; }));
  EXPECT_GT(collection.Version(), before);
  // Three copies are there, two of them not tradable. Taking three of that kind would give 2 - 3 =
  // -1, which is reported and held at zero, so the one tradable copy is left.
  for (int i = 0; i < 3; ++i) peer.cards->Take(ada, card);
  // The server has given two cards that can't be traded, and takes three such cards.
  EXPECT_TRUE(RunUntil([&] { return !complaints.empty(); }));
  EXPECT_THAT(TakeComplaints(), ElementsAre(HasSubstr("Count.Nontradable = -1")));
  EXPECT_EQ(copies(), 1);
  // The count stays within its limits, whatever number the server sends.
  const auto nonsense = std::make_shared<ItemsRemovedFromCollectionById>();
  // Taking away the smallest int means adding 2,147,483,648, which no int can hold. The sum must
  // end at the upper limit and not wrap round.
  nonsense->archCounts = {{ArchetypeID(card), std::numeric_limits<int>::min(), 0}};
  hub->DispatchOfflineMessage(nonsense);
  EXPECT_EQ(copies(), 10'000);
}

TEST_F(ServerCards, NoMoreCardsAndDecksAreKeptThanAScreenCanShow) {
  auto& cards = Load<DroskArchetypesSource>();
  // Two lists under different keys bring 3000 new archetypes on top of those already loaded, so
  // the limit of 2000 holds for the database as a whole and not for each list.
  for (const char* key : {"", "Spring Draft"}) {
    const auto list = std::make_shared<ArchetypeListFound>();
    list->key = key;
    while (list->archetypes.size() < 1500) list->archetypes.push_back({ArchetypeID::New(), {}});
    hub->DispatchOfflineMessage(list);
  }
  EXPECT_EQ(cards.Database().GetAllArchetypeIDs().size(), 2000u);

  const auto& decks = Load<DroskDecksSource>();
  // The loop sends one deck more than may be kept, besides those the server had.
  for (std::size_t number = 0; number <= MostShown; ++number) {
    const auto saved = std::make_shared<DeckSaved>();
    saved->deckID = saved->deck.deckID = DeckID::New();
    hub->DispatchOfflineMessage(saved);
  }
  EXPECT_EQ(decks.All().size(), MostShown);
}

TEST_F(ServerCards, DecksAreSavedDeletedAndRefused) {
  auto& decks = Load<DroskDecksSource>();
  SerializableDeck deck{.deckID = DeckID::New(), .name = "Mine"};
  const ArchetypeID card(peer.cards->FirstCards()[0]);
  deck.piles["Main"] = {card, card};
  const auto saving = Run<SaveDeckToServer>(std::ref(*hub), deck, decks.All());
  ASSERT_TRUE(saving->Status().Succeeded());
  // A deck of two cards is too small, yet it is saved: the result of the validation comes along
  // with the success and doesn't turn it into a failure.
  ASSERT_EQ(saving->Saved()->validationResults.size(), 1);
  EXPECT_EQ(saving->Saved()->validationResults[0].results[0].failureType, ValidationFailureType::MinSize);
  EXPECT_THAT(peer.Heard().back(), testing::AllOf(HasSubstr("SaveDeck"), testing::Not(HasSubstr("deckLocked"))));
  // The later attempts use the deck as the server returned it.
  deck = saving->Saved()->deck;
  EXPECT_EQ(decks.All().at(deck.deckID)->Piles().at("Main")->Counts().at(card), 2);

  // Saving and deleting fail with codes of their own. The failed delete must leave the deck on the
  // server, since the same delete succeeds afterwards.
  peer.cards->isBroken = true;
  EXPECT_EQ(Run<SaveDeckToServer>(std::ref(*hub), deck, decks.All())->Status().Code, DeckErrorCodes::DECK_SAVE_FAILED);
  EXPECT_EQ(Run<DeleteDeckFromServer>(std::ref(*hub), deck.deckID)->Status().Code, DeckErrorCodes::DECK_DELETE_FAILED);
  peer.cards->isBroken = false;
  EXPECT_TRUE(Run<DeleteDeckFromServer>(std::ref(*hub), deck.deckID)->Status().Succeeded());
  EXPECT_FALSE(decks.All().contains(deck.deckID));
}

TEST_F(ServerCards, WhatIsSaidOfAnotherDeckIsNoAnswerToTheOneThatIsSaved) {
  const auto& decks = Load<DroskDecksSource>();
  const DeckID first = decks.All().begin()->first;
  // The foreign answer concerns a new deck while a known one is saved, and then the reverse, so
  // neither an ID that is known nor one that isn't may pass for the right one.
  const struct {
    DeckID saved, other;
  } cases[] = {{first, DeckID::New()}, {DeckID::New(), first}};
  for (const auto& [saved, other] : cases) {
    SCOPED_TRACE(saved == first ? "a deck that the server has" : "a new deck");
    const auto saving =
        std::make_shared<SaveDeckToServer>(*hub, SerializableDeck{.deckID = saved, .name = "Mine"}, decks.All());
    // The command is started without waiting for it, so that both foreign answers come in while it
    // is still open.
    Execute(saving);
    const auto refused = std::make_shared<DeckSaveFailed>();
    const auto done = std::make_shared<DeckSaved>();
    refused->deckID = done->deckID = done->deck.deckID = other;
    hub->DispatchOfflineMessage(refused);
    hub->DispatchOfflineMessage(done);
    ASSERT_TRUE(RunUntil([&] { return saving->Completed(); }));
    ASSERT_TRUE(saving->Saved());
    // The foreign answer has no name, so "Mine" proves that the command waited for its own.
    EXPECT_EQ(saving->Saved()->deck.name, "Mine");
  }
}

TEST_F(ServerCards, FeaturesAreClosedUntilTheServerOpensThem) {
  auto& features = Load<FeatureSwitchboard>();
  // The server writes "SaveDecks" and the client asks in small letters, so the case must not
  // matter. Signing out closes the feature again, although the server had it open.
  EXPECT_TRUE(features.GetStatus("savedecks"));
  EXPECT_FALSE(features.GetStatus("trading"));
  peer.cards->SetFeature("SaveDecks", false);
  EXPECT_TRUE(RunUntil([&] { return !features.GetStatus("savedecks"); }));
  peer.cards->SetFeature("SaveDecks", true);
  EXPECT_TRUE(RunUntil([&] { return features.GetStatus("savedecks"); }));
  accounts->Out();
  EXPECT_TRUE(RunUntil([&] { return !features.GetStatus("savedecks"); }));
}

}  // namespace
}  // namespace framework::online
