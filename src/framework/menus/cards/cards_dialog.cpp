/*
 * Runs the dialog in which users build decks from their cards. onUpdate() compares versions and
 * filters with those last shown, and if they differ, refresh() counts the copies, filters the
 * cards and fills both lists. Adding and taking out cards changes only the local `deck`, until
 * SaveDeck() sends it to the server. Leaving or choosing another deck goes through
 * unlessUnsaved(). Questions, saving and deleting share the handle `running`, so a new one starts
 * only when the last has ended.
 */
#include "framework/menus/cards/cards_dialog.h"

#include <algorithm>

#include "client/core/settings/pref_definition.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/display_prompt.h"
#include "client/shell/service/server_flows.h"
#include "client/ui/prompts/stock_prompts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/json/json.h"
#include "foundation/localization/localizer.h"
#include "framework/menus/cards/card_factory.h"
#include "framework/menus/cards/deck_table.h"
#include "framework/menus/dialogs/indicators.h"
#include "framework/online/cards/abilities.h"
#include "framework/online/cards/archetypes_source.h"
#include "framework/online/cards/collection.h"
#include "framework/online/cards/decks_source.h"
#include "framework/online/cards/drafts.h"
#include "framework/online/line/game_server.h"
#include "framework/online/service/switchboard.h"
#include "framework/ui/cards/card_effect.h"
#include "framework/ui/cards/card_views.h"
#include "game/attributes.h"
#include "platform/scene/scene_json.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/label.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"

namespace framework::menus {
namespace {

// The options of the dropdown `kinds`, in their order.
enum CardKind { Own, ToCraft, ForItem, ForEffect, Lacking };

// Keeps the unsaved deck of a user after a match or the program's end has closed the CardsDialog, or while another user
// is signed in.
PrefDefinition<std::string> leftUnsaved(AccountID user) {
  return PrefDefinition<std::string>("unsavedDeck." + user.ToString());
}

}  // namespace

// ---- Contents of the lists

void CardsDialog::onStart() {
  Finder::FindOrThrow<DroskDecksSource>().ErrorHandler = this;
  Finder::FindOrThrow<CachedDataProvider>().ErrorHandler = this;
  clearDeck();
}

// Stores nothing before the first show() has set an owner, or if the deck has no changes. What an
// earlier call stored then stays.
void CardsDialog::keepUnsaved() const {
  if (owner && deck.Changed()) leftUnsaved(owner).Set(JSON::ToJSON(deck.Deck()));
}

Steps<Wait> CardsDialog::show() {
  // If another user has signed in, they shouldn't see the deck of the last one.
  if (owner != AccountProvider::ID()) {
    // The order matters. keepUnsaved() stores the deck under the old owner, so it must run before
    // `owner` changes. openUnsaved() reads under the new owner, and must follow clearDeck(), which
    // would otherwise replace the deck that it opens.
    keepUnsaved();
    owner = AccountProvider::ID();
    clearDeck();
    openUnsaved();
  }
  openedVersion = 0;  // in a new session, the decks' versions may count from the start again
  // show() doesn't wait for the answers. onUpdate() notices new cards, copies and decks by the
  // versions of their sources.
  Finder::FindOrThrow<DroskArchetypesSource>().Request();
  Finder::FindOrThrow<DroskAbilitiesSource>().Request();
  Collection::Find().Request();
  Finder::FindOrThrow<DroskDecksSource>().Request();
  Finder::FindOrThrow<DroskDraftSource>().Request();
  Finder::FindOrThrow<FeatureSwitchboard>().Request();
  co_return;
}

void CardsDialog::onUpdate() {
  if (!Visible()) return;
  auto& archetypes = Finder::FindOrThrow<DroskArchetypesSource>();
  auto& collection = Collection::Find();
  auto& decks = Finder::FindOrThrow<DroskDecksSource>();
  const Toggle* const chosen = suits->Active();
  const std::optional<Suits> wanted = chosen ? EnumUtil::FromString<Suits>(chosen->Name()) : std::nullopt;
  // If one of the versions rises, so does the sum: 5 + 3 + 2 + 7 = 17 becomes 18 when the last
  // goes up by one. The filters have no version and are compared separately.
  const std::uint64_t version = archetypes.Version() + collection.Version() + decks.Version() + deck.Version();
  if (version == shownVersion && wanted == suit && kinds->Value() == kind) return;
  // Stored before refresh(), because that may open another deck at its end, after it has set the
  // counts. If this changes the deck's version, the next update sees a difference and counts
  // again.
  shownVersion = version;
  suit = wanted;
  kind = kinds->Value();
  refresh();
}

// Covers only the choice in the dropdown. refresh() combines the result with the suit and with
// what the user owns, so for Own all known cards are returned here. `known` must be up to date
// before the call.
ArchetypeDB::Archetypes CardsDialog::ofKind(ArchetypeDB& database) const {
  using enum CraftingTypes;
  switch (kind) {
    case ToCraft:
      return database.GetArchetypesWithAttributes(KavonAttributes::CraftCost);
    case ForItem:
      return database.GetArchetypesWithMatchingAttribute(KavonAttributes::CraftingType, {OneTime});
    case ForEffect:
      return database.GetArchetypesWithoutMatchingAttribute(KavonAttributes::CraftingType, {OneTime, Invalid});
    case Lacking: {
      std::vector<ArchetypeID> owned;
      for (const auto& [id, count] : Collection::Find().CardCounts()) owned.push_back(id);
      return database.GetArchetypesForIDs(database.GetAllArchetypeIDs(owned));
    }
    default:
      return known;
  }
}

void CardsDialog::refresh() {
  ArchetypeDB& database = Finder::FindOrThrow<DroskArchetypesSource>().Database();
  // Fetches the archetypes again only if the database has changed, because refresh() also runs
  // after each change of the deck or a filter.
  if (std::exchange(knownVersion, database.Version()) != database.Version()) known = database.GetAllArchetypes();
  const Collection& collection = Collection::Find();
  std::vector<DataCompositionPtr> cards;
  const ArchetypeDB::Archetypes ofSuit =
      suit ? database.GetArchetypesWithMatchingAttribute(KavonAttributes::Suit, {*suit}) : known;
  const ArchetypeDB::Archetypes chosen = ofKind(database);
  // Sets the counts of all known cards, and not only of those that pass the filters. A card in the
  // deck may be filtered out of the list, but CardHandle still reads its CardCopies.
  for (const auto& [id, card] : known) {
    const int owned = collection.GetTotalCount(id);
    card->GetOne<CardCopies>().Set(owned, deck.Counts().GetOrElse(id, 0));
    // Until the server has sent the user's collection, all cards are shown, and none counts as lacking.
    const bool belongs = kind == Lacking ? collection.Initialized() : owned > 0 || !collection.Initialized();
    if (belongs && ofSuit.contains(id) && chosen.contains(id)) cards.push_back(card->Composition());
  }
  const bool isConnected = Finder::FindOrThrow<GameServer>().Initialized();
  // Must come before SetItems(), which takes over the contents of `cards`.
  nothing->Object().SetActive(cards.empty());
  nothing->SetText(L::LT(isConnected ? "framework.cards.none" : "framework.cards.offline"));
  cardRows->SetItems(std::move(cards));

  const auto& decks = Finder::FindOrThrow<DroskDecksSource>();
  std::vector<DataCompositionPtr> rows;
  for (const auto& [id, each] : decks.All()) rows.push_back(each->Composition());
  deckRows->SetItems(std::move(rows));
  // Before the server has sent its decks, a missing deck doesn't mean that it was deleted, so
  // followServer() must not run yet. A deck with unsaved changes doesn't follow the server either,
  // or else the user's edits would be replaced.
  if (!decks.Initialized()) {
    openedVersion = 0;  // in a new session, the decks' versions count from the start again
  } else if (!deck.Changed()) {
    followServer(decks.All());
  }
}

// Follows changes that were made elsewhere, such as on another device. If the open deck was saved there, opens the new
// version. If the deck was deleted there, opens another one.
void CardsDialog::followServer(const OrderedMap<DeckID, DeckPtr>& decks) {
  // Without the comparison of versions, each refresh would open the same deck again and overwrite
  // `remark`. A deck that the user has begun is missing here because it was never saved, so
  // `isBegun` keeps it open.
  if (const DeckPtr* held = decks.Find(OpenedDeck())) {
    if ((*held)->Version() != openedVersion) open(**held);
  } else if (!isBegun) {
    decks.empty() ? beginDeck() : open(*decks.begin()->second);
  }
}

// Returns each card once, however many copies the deck has, in the order of the deck's counts.
// Cards that aren't known yet are left out, so the result can be shorter than the deck's list.
std::vector<ArchetypePtr> CardsDialog::CardsInDeck() const {
  std::vector<ArchetypePtr> cards;
  for (const auto& [id, copies] : deck.Counts())
    if (const ArchetypePtr* card = known.Find(id)) cards.push_back(*card);
  return cards;
}

void CardsDialog::Handle(const ErrorInfo& error) {
  // SaveDeck() and DeleteDeck() report these themselves.
  if (error.Code == DeckErrorCodes::DECK_SAVE_FAILED || error.Code == DeckErrorCodes::DECK_DELETE_FAILED) return;
  LogInfo("The game server's cards: {}", error.ToString());
  remark->SetText(L::LT(error.Code == DeckErrorCodes::DECK_RETRIEVAL_FAILED ? "framework.cards.nodecks"
                                                                            : "framework.cards.nowords"));
}

// ---- Cards

void CardsDialog::Add(const ArchetypeComponent& card, int copies, SceneObject& from) {
  const Collection& collection = Collection::Find();
  const int owned = collection.GetTotalCount(card.ContentID);
  const int left = owned - deck.Counts().GetOrElse(card.ContentID, 0);
  // Before the collection has arrived, a count of zero doesn't show that the user lacks the card,
  // so that case is tested first.
  if (left <= 0)
    return remark->SetText(L::LT(!collection.Initialized() ? "framework.cards.offline"
                                 : owned == 0              ? "framework.cards.notyours"
                                                           : "framework.cards.allused"));
  source->ComeFrom(&from);
  // A double click asks for the largest int. If the user owns 3 copies and 1 is in the deck,
  // `left` is 2, and 2 are added.
  deck.Add(card.ContentID, std::min(copies, left));
  tellSize("framework.cards.unsaved");
}

// `copies` may be more than the deck has, because CardHandle passes the largest int to take out
// all of them.
void CardsDialog::TakeOut(const ArchetypeComponent& card, int copies) {
  deck.TakeOut(card.ContentID, copies);
  tellSize("framework.cards.unsaved");
}

// Each key needs two texts. A deck of one card uses the key with ".one" at its end, and other
// sizes, including 0, use the key itself.
void CardsDialog::tellSize(const std::string& key) {
  remark->SetText(L::LT(deck.Size() == 1 ? key + ".one" : key, {std::to_string(deck.Size())}));
}

// Only shows the card at the pointer. The deck doesn't change until CardHandle receives the end of
// the drag and calls Add() or TakeOut().
void CardsDialog::Drag(DataCompositionPtr card, PressPtr press, SceneObject& from) {
  source->ComeFrom(&from);
  dragged->Follow(std::move(card), std::move(press));
}

bool CardsDialog::IsOverTable(vec2 screenPoint) const { return table->Covers(screenPoint); }

// ---- Decks

void CardsDialog::open(const DeckComponent& chosen) {
  // The cards of a whole deck don't come from a single view, so the one that Add() or Drag() has
  // set is forgotten.
  source->ComeFrom(nullptr);
  openedVersion = chosen.Version();
  isBegun = false;
  deck.Open(chosen.ToSerializableDeck());
  deckName->SetText(chosen.Name());
  tellSize("framework.cards.opened");
}

void CardsDialog::beginDeck() {
  isBegun = true;
  deck.Begin(L::LT("framework.cards.newname"));
  deckName->SetText(deck.Deck().name);
  remark->SetText(L::LT("framework.cards.begin"));
}

void CardsDialog::clearDeck() {
  beginDeck();
  // beginDeck() has set this to true, which would keep the empty deck open. With false,
  // followServer() may replace it with a deck from the server.
  isBegun = false;
}

void CardsDialog::openUnsaved() {
  PrefDefinition<std::string> left = leftUnsaved(owner);
  SerializableDeck unsaved;
  // If the text can't be parsed, the empty deck from clearDeck() stays open.
  if (!JSON::TryDeserialize(left.Get(), unsaved)) return;
  // From here on, `deck` holds the changes. If they are still unsaved later, keepUnsaved() stores
  // them again.
  left.Delete();
  deck.Open(unsaved, /*isSaved=*/false);
  deckName->SetText(unsaved.name);
  tellSize("framework.cards.unsaved");
}

void CardsDialog::Leave() {
  // Users who were signed out can't save their changes now. They find them again after the next sign-in.
  if (owner != AccountProvider::ID()) return GoBack();
  unlessUnsaved([this] { GoBack(); });
}

void CardsDialog::ChooseDeck(const DeckPtr& chosen) {
  // The answer to the question may come long after this call has returned, so the function keeps a
  // DeckPtr of its own and not a reference to the argument.
  unlessUnsaved([this, chosen] { open(*chosen); });
}

void CardsDialog::ChooseNewDeck() {
  unlessUnsaved([this] { beginDeck(); });
}

// Calls `then` at once if there are no changes, or else only after the user has agreed to lose
// them. While another question, a save or a deletion is running, the request is dropped and `then`
// isn't called.
void CardsDialog::unlessUnsaved(std::function<void()> then) {
  if (!deck.Changed()) return then();
  if (running.Ended()) running = Start(askWhetherToLose(std::move(then)));
}

Steps<Wait> CardsDialog::askWhetherToLose(std::function<void()> then) {
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("framework.cards.lose");
  question->WithFlavor("Loss");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (!question->Result) co_return;
  // Needed even if `then` only closes the dialog. Otherwise the changed deck would remain open,
  // and keepUnsaved() could store what the user has agreed to lose.
  clearDeck();
  then();
}

void CardsDialog::SaveDeck() {
  if (running.Ended()) running = Start(save());
}

void CardsDialog::DeleteDeck() {
  if (running.Ended()) running = Start(remove());
}

Steps<Wait> CardsDialog::save() {
  // This is a copy, so the attributes can be replaced below without touching the open deck.
  SerializableDeck sent = deck.Deck();
  const auto decks = Finder::FindOrThrow<DroskDecksSource>().All();
  // Only the server may change a deck's attributes, so send back those that it has.
  if (const DeckPtr* held = decks.Find(sent.deckID)) sent.attributes = (*held)->Attributes();
  auto& server = Finder::FindOrThrow<GameServer>();
  const auto saving = std::make_shared<SaveDeckToServer>(server, sent, decks);
  // Without a connection, nothing is sent, and the check below tells the user.
  if (server.Initialized()) co_yield FailablePtr(saving) | WaitingForGameServer();
  // After a failure, the deck stays open with its changes, so the user can try again.
  if (!saving->Saved()) {
    const bool isRefused = saving->Status().Code == DeckErrorCodes::DECK_SAVE_FAILED;
    co_yield ShowMessage(isRefused ? "framework.cards.notsaved" : "framework.cards.unreachable");
    co_return;
  }
  // Continues with the deck as the server returned it. This must come before the search below,
  // because OpenedDeck() then gives the ID from the server's answer.
  deck.Open(saving->Saved()->deck);
  isBegun = false;
  if (const DeckPtr* held = Finder::FindOrThrow<DroskDecksSource>().All().Find(OpenedDeck()))
    openedVersion = (*held)->Version();
  std::vector<std::string> complaints;
  for (const DeckValidationResult& verdict : saving->Saved()->validationResults)
    for (const DeckValidationDetail& detail : verdict.results)
      if (detail.explanation) complaints.push_back(detail.explanation->DisplayText());
  // Complaints don't undo the save. They follow the message that the deck was saved, in the same
  // remark.
  complaints.insert(complaints.begin(), L::LT("framework.cards.saved"));
  remark->SetText(JoinString(complaints, " "));
  const std::vector<ArchetypePtr> cards = CardsInDeck();
  // The effect needs two different cards. A deck with four copies of one card has a single entry
  // here and shows none.
  if (cards.size() > 1)
    Start(std::make_shared<TargetedCardEffect>(seal, source->Object(), cards.back()->Composition(),
                                               cards.front()->Composition()));
}

Steps<Wait> CardsDialog::remove() {
  // This is a copy, because refresh() may open another deck while the question is shown. The deck
  // that the user was asked about is the one to delete.
  const DeckID id = OpenedDeck();
  const auto question = std::make_shared<ConfirmOrDenyPrompt>("framework.cards.delete.question");
  question->WithFlavor("Loss");
  co_yield DisplayKavonPrompt(KavonModalScope::MenusModals, question);
  if (!question->Result) co_return;
  // A deck that was never saved isn't on the server, so there is nothing to delete there, and it
  // is only replaced below.
  if (Finder::FindOrThrow<DroskDecksSource>().All().contains(id)) {
    const auto deleting = std::make_shared<DeleteDeckFromServer>(Finder::FindOrThrow<GameServer>(), id);
    const FailablePtr answered =
        FailablePtr(deleting) | WaitingForGameServer() | OrShowError("framework.cards.notdeleted");
    co_yield answered;
    // The deck stays open if the server didn't delete it.
    if (answered->Status().Failed()) co_return;
  }
  const auto& left = Finder::FindOrThrow<DroskDecksSource>().All();
  left.empty() ? beginDeck() : open(*left.begin()->second);
}

void DeckRow::OpenDeck() { Object().FindAbove<CardsDialog>()->ChooseDeck(Shared(*Model())); }

std::uint64_t DeckRow::currentModelVersion() const {
  // The DroskDecksSource's version counts, too, because the deck's own version doesn't change when the deck gets
  // another cover.
  return Model()->Version() + Finder::FindOrThrow<DroskDecksSource>().Version();
}

void DeckRow::dirtyUpdate() {
  name->SetText(Model()->Name());
  const std::string picture = Model()->Attributes().GetAttributeValue(KavonAttributes::CardImage, "");
  cover->Object().SetActive(!picture.empty());
  if (!picture.empty()) cover->Show(picture);
}

// Checked here and not in dirtyUpdate(), because opening another deck doesn't change the model of
// this row.
void DeckRow::update() { mark->SetActive(Object().FindAbove<CardsDialog>()->OpenedDeck() == Model()->ID); }

// clang-format off
DESCRIBE_RECORD(CardsDialog, DialogRenderer,
                MEMBER(cardRows, "cardRows"),
                MEMBER(deckRows, "deckRows"),
                MEMBER(suits, "suits"),
                MEMBER(kinds, "kinds"),
                MEMBER(deckName, "deckName"),
                MEMBER(remark, "remark"),
                MEMBER(nothing, "nothing"),
                MEMBER(table, "table"),
                MEMBER(dragged, "dragged"),
                MEMBER(source, "source"),
                MEMBER(seal, "seal"),
                OPERATION(Leave, "Leave"),
                OPERATION(ChooseNewDeck, "ChooseNewDeck"),
                OPERATION(SaveDeck, "SaveDeck"),
                OPERATION(DeleteDeck, "DeleteDeck"),
                OPERATION(Rename, "Rename"))
DESCRIBE_RECORD(DeckRow, void,
                MEMBER(name, "name"),
                MEMBER(cover, "cover"),
                MEMBER(mark, "mark"),
                OPERATION(OpenDeck, "OpenDeck"))
// clang-format on

}  // namespace framework::menus
