#include <gmock/gmock.h>

#include "client/core/data/text_data.h"
#include "client/match/host/exit_match.h"
#include "client/match/online/own_matches.h"
#include "client/online/account/account_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/util/text.h"
#include "framework/menus/cards/card_handle.h"
#include "framework/menus/start/program.h"
#include "framework/online/cards/decks_source.h"
#include "framework/ui/assets/published_picture.h"
#include "platform/app.h"
#include "platform/scene/rect_transform.h"
#include "platform/ui/dropdown.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/selectable.h"
#include "platform/ui/text_input.h"
#include "runtime/clock.h"
#include "runtime/object_path.h"
#include "support/gameserver/game_server.h"
#include "support/menus/online_test.h"
#include "support/service/publications.h"

namespace framework::menus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class Cards : public OnlineTest {
 protected:
  Cards() {
    // Launching is left to the tests, so that they can still break the server or add to the
    // configuration beforehand.
    program = OwnProgram;
    Configure(gameServer.Configuration());
  }

  // Starts the program, signs in and opens the cards.
  void OpenCards() {
    // A second call restarts the program while the server and its accounts stay as they are. The
    // tests use that to see what outlasts the program.
    Launch();
    gameServer.JoinLoop();
    Await("Home");
    SignInAtOnce(ada);
    // The cards are opened only once the server serves Ada, and the deck rows are the sign that
    // her decks have arrived.
    ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
    Click("Dialogs/Home/Look/Buttons/Cards");
    ASSERT_TRUE(RunUntil([&] { return !At(deckRows).Children().empty(); }));
    Settle();
  }

  // Lets a live match call the user away from the home screen, and opens the cards afterwards.
  void ComeBackFromALiveMatch(const standin::Account& user) {
    service.games.Start({.players = {{&user}, {&service.accounts.Add("Bob")}}, .matchType = "Live"});
    match::OwnMatches::Find().Seek();
    // Coming home counts only after the match was really entered. Without this wait the program
    // could still be on its way there when the exit runs.
    ASSERT_TRUE(RunUntil([] { return Whereabouts::Now() == Place::Match; }));
    Execute(match::KavonExitMatch(/*resign=*/true));
    Await("Home");
    Settle();
    Click("Dialogs/Home/Look/Buttons/Cards");
  }

  // The cards that lie on the table, each with its number of copies.
  std::string OnTable() const {
    std::vector<std::string> names;
    // The text looks like "Fox Sweep 1, Rabbit Sweep 2". It follows the order of the views, so
    // comparing it checks the order on the table as well as the numbers.
    for (const SceneObject* view : views())
      names.push_back(view->Find<SubscriptionProvider>()->Data()->GetOne<NameLookup>().Name() + " " +
                      std::to_string(view->Find<SubscriptionProvider>()->Data()->GetOne<CardCopies>().Chosen()));
    return JoinString(names, ", ");
  }
  // The middle of a card in the collection, counted from 0, or on the table.
  vec2 Owned(int index) const { return middleOf(*At(cards).Children()[index]); }
  vec2 Chosen(int index) const { return middleOf(*views()[index]); }
  // Settling lets the cards move to their new places before the caller works out the next
  // position.
  void ClickAt(vec2 place) {
    Platform::Main().Script().Click(place);
    Settle();
  }
  void Drag(vec2 from, vec2 to) {
    Platform::Main().Script().Drag(from, to);
    Settle();
  }
  std::string Remark() const { return Text(look + "Footer/Remark"); }

 private:
  std::vector<SceneObject*> views() const {
    std::vector<SceneObject*> found;
    // Inactive children and those without a handle are passed over, so an index into the result
    // counts just the cards that can be seen.
    for (const auto& view : At(look + "Cards").Children())
      if (view->ActiveInHierarchy() && view->Find<CardHandle>()) found.push_back(view.get());
    return found;
  }

 protected:
  static vec2 middleOf(const SceneObject& object) {
    // Corners 0 and 2 lie opposite each other, so half their sum is the middle.
    const auto corners = RectOf(object).WorldCorners();
    return vec2(corners[0] + corners[2]) / 2.0f;
  }

  const std::string look = "Dialogs/Cards/Look/";
  const std::string cards = look + "Collection/List/Viewport/Content/Cards";
  const std::string deckRows = look + "Decks/List/Viewport/Content";
  standin::GameServer gameServer{service.accounts};
  // The accounts own Ada, and this is a reference into them. It has to stay valid when tests add
  // Bob or Eve later.
  standin::Account& ada = service.accounts.Add("Ada");
};

TEST_F(Cards, ADeckIsMadeByClicksAndDragsAndFoundAgainAfterARestart) {
  OpenCards();
  EXPECT_THAT(OnTable(), StartsWith("Mouse Sweep 1, Coin Jar 1"));
  Picture("framework-cards");
  Click(look + "Decks/Buttons/New");
  EXPECT_EQ(OnTable(), "");
  Fill(look + "Decks/Name", "Sweepers");
  // The collection begins with Fox Sweep, Mouse Sweep and Rabbit Sweep at 0, 1 and 2. The table
  // keeps the order in which cards were added, not that of the collection.
  ClickAt(Owned(0));
  ClickAt(Owned(0));  // there is only one
  EXPECT_EQ(Remark(), "All your copies of this card are in the deck.");
  const vec2 table = middleOf(At(look + "Decks/Table"));
  Drag(Owned(1), table);
  EXPECT_EQ(OnTable(), "Fox Sweep 1, Mouse Sweep 1");
  // A card that is brought back to where it lay isn't added.
  const auto hold = [](bool down) {
    Platform::Main().Script().Do([down](InputState& input) {
      down ? input.mouseButtons.Press(InputState::MouseButton::Left)
           : input.mouseButtons.Release(InputState::MouseButton::Left);
    });
  };
  Platform::Main().Script().Move(Owned(2));
  hold(true);
  // The card rests over the table for a while before it goes back, so this also shows that passing
  // over the table isn't enough to add it.
  Platform::Main().Script().Move(table).Wait(5).Move(Owned(2));
  hold(false);
  Settle();
  EXPECT_EQ(OnTable(), "Fox Sweep 1, Mouse Sweep 1");
  // A card isn't lost if another window comes in front while it is held.
  Platform::Main().Script().Move(Chosen(0));
  hold(true);
  // Dropping a card from the table on the collection would remove it. Here the pointer jumps out
  // of the window before the button is released, so the card has to stay.
  Platform::Main().Script().Move(Owned(2)).Wait(5).Do([](InputState& input) { input.mouse = vec2(-1); });
  hold(false);
  Settle();
  EXPECT_EQ(OnTable(), "Fox Sweep 1, Mouse Sweep 1");
  // The same with a finger: the touch begins on a chosen card, moves over the collection and then
  // vanishes from the input.
  Platform::Main().Script().Do([from = Chosen(0)](InputState& input) { input.touches.push_back({.position = from}); });
  Platform::Main().Script().Do([to = Owned(2)](InputState& input) { input.touches[0].position = to; });
  Platform::Main().Script().Wait(5).Do([](InputState& input) { input.touches.clear(); });
  Settle();
  EXPECT_EQ(OnTable(), "Fox Sweep 1, Mouse Sweep 1");
  // Nothing settles between these clicks, so they make a double click. It puts three copies on the
  // table, where two single clicks would have put two.
  Platform::Main().Script().Click(Owned(2)).Click(Owned(2));
  Settle();
  EXPECT_EQ(OnTable(), "Fox Sweep 1, Mouse Sweep 1, Rabbit Sweep 3");
  // A double click removes the only copy, but not the next card, which comes under the pointer.
  Platform::Main().Script().Click(Chosen(1)).Click(Chosen(1));
  Settle();
  // Mouse Sweep comes back at the end, behind Rabbit Sweep, because it was added last.
  ClickAt(Owned(1));
  EXPECT_EQ(OnTable(), "Fox Sweep 1, Rabbit Sweep 3, Mouse Sweep 1");
  // A single click takes one of the three Rabbit Sweeps, and the drag takes Mouse Sweep out. That
  // leaves 1 + 2 = 3 cards, the number in the remark.
  ClickAt(Chosen(1));
  Drag(Chosen(2), Owned(5));
  EXPECT_EQ(OnTable(), "Fox Sweep 1, Rabbit Sweep 2");
  EXPECT_THAT(Remark(), HasSubstr("has 3 cards, and isn't saved"));
  Click(look + "Decks/Buttons/Save");
  EXPECT_THAT(Remark(), HasSubstr("is saved. It needs at least five cards"));
  Picture("framework-cards-saved");
  // Two more cards bring the deck from three to five, which is just enough for the remark to drop
  // its warning.
  ClickAt(Owned(5));
  ClickAt(Owned(6));
  Click(look + "Decks/Buttons/Save");
  EXPECT_EQ(Remark(), "This deck is saved.");
  EXPECT_THAT(gameServer.cards->DecksOf(ada), ElementsAre("First Steps", "Sweepers"));

  OpenCards();
  // After the restart the first deck is open again, not the one saved last. The new deck is the
  // second row.
  EXPECT_THAT(OnTable(), StartsWith("Mouse Sweep 1"));
  ClickAt(middleOf(*At(deckRows).Children()[1]));
  EXPECT_EQ(OnTable(), "Fox Sweep 1, Rabbit Sweep 2, Road Boots 1, Hidden Bag 1");
  Click(look + "Decks/Buttons/Delete");
  Click("Panel/Buttons/Confirm");
  EXPECT_THAT(gameServer.cards->DecksOf(ada), ElementsAre("First Steps"));
}

TEST_F(Cards, TheScreenFollowsTheServer) {
  OpenCards();
  EXPECT_EQ(ControlsOutOfReach(), std::vector<std::string>());
  const std::string save = look + "Decks/Buttons/Save", draft = look + "Collection/Draft";
  EXPECT_EQ(Tooltip(save), "");
  // The server changes its mind while the screen is open. The button has to follow without the
  // screen being opened again.
  gameServer.cards->SetFeature("SaveDecks", false);
  EXPECT_TRUE(RunUntil([&] { return !At(save).Find<Selectable>()->Interactable(); }));
  EXPECT_THAT(Tooltip(save), HasSubstr("takes no changes"));
  Picture("framework-cards-closed");

  gameServer.cards->Pick(ada);
  EXPECT_TRUE(RunUntil([&] {
    return Text(draft) == "You have picked these cards in a draft at the game server: Dominance, Dominance";
  }));
  gameServer.cards->EndDraft(ada);
  EXPECT_TRUE(RunUntil([&] { return Text(draft).empty(); }));

  // A finger scrolls what a mouse drags. The list is at its end, because keys have just been there.
  const float end = middleOf(At(cards)).y;
  // A row holds six cards, so 19 lies right below 13 and the finger moves down by one row. The
  // content has to go down with it, which lowers its middle.
  Platform::Main().Script().Swipe(Owned(13), Owned(19));
  Settle();
  EXPECT_LT(middleOf(At(cards)).y, end - 50);

  const std::string card = gameServer.cards->FirstCards()[0];
  // Take removes a card from the user at the server, so the open collection must get shorter
  // without any action on the screen.
  gameServer.cards->Take(ada, card);
  EXPECT_TRUE(RunUntil([&] { return At(cards).Children().size() == 23; }));
  gameServer.cards->WithdrawDecks(ada);
  EXPECT_TRUE(RunUntil([&] { return OnTable().empty(); }));
  EXPECT_THAT(Tooltip(look + "Decks/Table"), HasSubstr("takes no changes"));
}

TEST_F(Cards, ThoseOfADraftComeBackAfterANewListOfAll) {
  OpenCards();
  // The draft shows the name of the picked card, which the program can tell only while it has the
  // list of all cards.
  const auto isNamed = [this] { return Text(look + "Collection/Draft").ends_with(": Dominance"); };
  ASSERT_TRUE(RunUntil(isNamed));
  for (const bool isAnswerLost : {false, true}) {
    SCOPED_TRACE(isAnswerLost);
    // A new checksum makes the program give up the list it has, and the name disappears until a
    // new one arrives. In the second round the connection is cut before that, so the list has to
    // be asked for again after reconnecting.
    gameServer.Send(ada, R"({"name":"ArchetypeListFound","value":{"checksum":"new"}})");
    ASSERT_TRUE(RunUntil([&] { return !isNamed(); }));
    if (isAnswerLost) gameServer.HangUp(/*forget=*/true);
    EXPECT_TRUE(RunUntil(isNamed));
  }
  TakeComplaints();
}

TEST_F(Cards, KeysLeadToTheLastRowAndItShows) {
  OpenCards();
  RectTransform& window = RectOf(At(look + "Collection/List/Viewport"));
  const auto isSeen = [&](const SceneObject& card) {
    const auto corners = RectOf(card).WorldCorners();
    // Corner 0 is the lower one and corner 2 the upper one. The card must lie within the window at
    // both ends, so a row that is half cut off fails.
    return corners[0].y >= window.WorldCorners()[0].y && corners[2].y <= window.WorldCorners()[2].y;
  };
  const auto& all = At(cards).Children();
  const auto selected = [] { return EventSystem::Current()->Selected(); };
  // Other controls come before the cards. After nine strokes the loop gives up, and the first
  // check below fails instead of the test hanging.
  for (int press = 0; press < 9 && selected() != all.front().get(); ++press) Stroke(Key::Down);
  // Down moves on by one row of six, so the selection goes 0, 6, 12 and so on. The division counts
  // full rows only.
  for (std::size_t row = 0; row < all.size() / 6; ++row) {
    ASSERT_EQ(selected(), all[row * 6].get());
    Settle();
    EXPECT_TRUE(isSeen(*selected())) << "row " << row;
    Stroke(Key::Down);
  }
}

TEST_F(Cards, KeysTakeOutOneAfterAnother) {
  OpenCards();
  const auto isInDeck = [] {
    const auto* card = EventSystem::Current()->Selected()->Find<CardHandle>();
    return card && card->inDeck;
  };
  Stroke(Key::Down);
  EventSystem::Current()->Select(&At(look + "Cards").FindAllBelow<CardHandle>().front()->Object());
  // The deck starts with eight cards, and each stroke takes out one. The selection must then land
  // on another card in the deck, or the next round fails at its first check.
  for (const char* size : {"7", "6", "5"}) {
    ASSERT_TRUE(isInDeck());
    Clock::Main().Advance(1);
    Stroke(Key::Return);
    EXPECT_THAT(Remark(), HasSubstr("has " + std::string(size) + " cards, and isn't saved"));
  }
}

TEST_F(Cards, AreSearchedByKind) {
  OpenCards();
  const auto shown = [this](int kind) {
    At(look + "Collection/Kinds").Find<Dropdown>()->SetValue(kind);
    Settle();
    return At(cards).Children().size();
  };
  // The counts are taken in this order, and the dropdown is left at the last kind, which is what
  // the picture shows.
  const std::size_t own = shown(0), toCraft = shown(1), forItem = shown(2), forEffect = shown(3);
  Picture("framework-cards-effects");
  EXPECT_GE(own, toCraft);
  // Each card to craft is for an item or for an effect, and none is counted under both.
  EXPECT_EQ(toCraft, forItem + forEffect);
  EXPECT_GT(forItem, 0);
  EXPECT_GT(forEffect, 0);
  const std::size_t lacking = shown(4);
  EXPECT_GT(lacking, 0);
  ClickAt(Owned(0));
  EXPECT_EQ(Remark(), "You don't have this card.");
  Picture("framework-cards-lacking");
  // The dropdown still stands at the lacking cards, so the card taken from Ada has to turn up in
  // this list.
  gameServer.cards->Take(ada, gameServer.cards->FirstCards()[0]);
  EXPECT_TRUE(RunUntil([&] { return At(cards).Children().size() == lacking + 1; }));
}

TEST_F(Cards, WhatTheServerRefusesIsToldAndCanBeTriedAgain) {
  // The server is broken before the launch, so that even the first request for decks fails.
  gameServer.cards->isBroken = true;
  Launch();
  gameServer.JoinLoop();
  Await("Home");
  SignInAtOnce(ada);
  Click("Dialogs/Home/Look/Buttons/Cards");
  EXPECT_TRUE(RunUntil([&] { return Remark().starts_with("The game server can't find your decks"); }));
  Click(look + "Decks/Buttons/Save");
  EXPECT_THAT(TakeMessage(), HasSubstr("hasn't saved your deck"));
  // Opening the screen again is the second try. It has to ask the server anew and not keep the
  // earlier failure.
  gameServer.cards->isBroken = false;
  Click(look + "Back");
  Click("Dialogs/Home/Look/Buttons/Cards");
  EXPECT_TRUE(RunUntil([&] { return OnTable().starts_with("Mouse Sweep 1"); }));
}

TEST_F(Cards, KnownCardsShowBeforeTheServerAnswersAndChangesAreNotLost) {
  OpenCards();
  // A change that was undone doesn't count.
  Platform::Main().Script().Click(middleOf(At(look + "Decks/Name"))).Type("A");
  // The first Escape takes back the typed letter and the second leaves the screen. Landing on Home
  // without a question shows that the deck counts as unchanged.
  Stroke(Key::Escape);
  Stroke(Key::Escape);
  EXPECT_EQ(Screen(), "Home");
  Click("Dialogs/Home/Look/Buttons/Cards");
  ClickAt(Owned(0));
  Click("Dialogs/Cards/Look/Back");
  EXPECT_EQ(Screen(), "Question");
  Picture("framework-cards-lose");
  // Denying keeps the user on the screen with the change, which then has to outlast the cut
  // connection too.
  Click("Panel/Buttons/Deny");
  gameServer.HangUp(/*forget=*/true);
  EXPECT_TRUE(RunUntil([&] { return At(cards).Children().size() > 24; }));
  EXPECT_THAT(OnTable(), HasSubstr("Fox Sweep 1"));
  Picture("framework-cards-offline");
  TakeComplaints();
}

TEST_F(Cards, TheNextPersonDoesNotSeeTheDeckThatTheLastOneGaveUp) {
  OpenCards();
  Click(look + "Decks/Buttons/New");
  Fill(look + "Decks/Name", "Secret");
  Click(look + "Back");
  // Confirming gives up the new deck. Eve then signs in while the program keeps running, so
  // anything left in its memory could still show up on her screen.
  Click("Panel/Buttons/Confirm");
  const standin::Account& eve = service.accounts.Add("Eve");
  SignInAtOnce(eve);
  ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(eve); }));
  Click("Dialogs/Home/Look/Buttons/Cards");
  EXPECT_TRUE(RunUntil([&] { return At(look + "Decks/Name").Find<TextInput>()->Text() == "First Steps"; }, 5));
}

TEST_F(Cards, ADeckThatHasChangedOnAnotherDeviceMeanwhileIsSeenSo) {
  OpenCards();
  const std::string id = Finder::FindOrThrow<DroskDecksSource>().All().begin()->first.ToString();
  const auto name = [this] { return At(look + "Decks/Name").Find<TextInput>()->Text(); };
  // In the first round the screen stays open while the deck changes. In the second it is closed
  // before and opened after the change.
  for (const bool looksOn : {true, false}) {
    const std::string changed = looksOn ? "Second Steps" : "Third Steps";
    // From here on the server answers with the same deck ID under a new name. Cutting the
    // connection makes the program ask for the list again.
    gameServer.On("GetDeckList", [=](const auto&, const auto&) {
      return std::vector{R"({"name":"OnlineDecksFound","value":{"decks":[{"deckID":")" + id + R"(","deckName":")" +
                         changed + R"(","piles":{}}]}})"};
    });
    if (!looksOn) Stroke(Key::Escape);
    gameServer.HangUp(/*forget=*/true);
    ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(ada); }));
    Settle();
    if (!looksOn) Click("Dialogs/Home/Look/Buttons/Cards");
    EXPECT_TRUE(RunUntil([&] { return name() == changed; }, 5)) << name();
  }
  TakeComplaints();
}

TEST_F(Cards, ADeckThatIsNotSavedAsALiveMatchBeginsIsStillThereAfterIt) {
  OpenCards();
  ClickAt(Owned(0));
  const std::string changed = OnTable();
  // A failed ASSERT inside the helper leaves only the helper. This wrapper ends the test as well,
  // so nothing is compared on the wrong screen.
  ASSERT_NO_FATAL_FAILURE(ComeBackFromALiveMatch(ada));
  EXPECT_EQ(OnTable(), changed);
  EXPECT_THAT(Remark(), HasSubstr("isn't saved"));
}

TEST_F(Cards, ADeckThatIsNotSavedAsTheProgramEndsIsStillThereAfterItsNextStart) {
  OpenCards();
  ClickAt(Owned(0));
  const std::string changed = OnTable();
  // This second call restarts the program without saving the deck or leaving the screen first.
  OpenCards();
  EXPECT_EQ(OnTable(), changed);
  EXPECT_THAT(Remark(), HasSubstr("isn't saved"));
}

TEST_F(Cards, ADeckThatIsNotSavedIsKeptForItsOwnerAlone) {
  OpenCards();
  const std::string known = OnTable();
  ClickAt(Owned(0));
  AccountProvider::Find().Out();
  const standin::Account& eve = service.accounts.Add("Eve");
  SignInAtOnce(eve);
  ASSERT_NO_FATAL_FAILURE(ComeBackFromALiveMatch(eve));
  // A new account starts with the same deck as Ada's, so Eve must see the table as it was before
  // Ada's change.
  EXPECT_TRUE(RunUntil([&] { return OnTable() == known; }, 5)) << OnTable();
}

TEST_F(Cards, ADeckThatIsNotSavedAsItsOwnerIsSignedOutWaitsForThem) {
  OpenCards();
  const std::string known = OnTable();
  ClickAt(Owned(0));
  const std::string changed = OnTable();
  // Ada comes back first directly and then after Eve. Eve gets the unchanged deck, and her visit
  // mustn't wipe out what is kept for Ada.
  for (const standin::Account* user : {&ada, &service.accounts.Add("Eve"), &ada}) {
    AccountProvider::Find().Out();
    Click(look + "Back");
    ASSERT_EQ(Screen(), "Home") << "and nobody is asked to give it up";
    SignInAtOnce(*user);
    ASSERT_TRUE(RunUntil([&] { return gameServer.Serves(*user); }));
    Click("Dialogs/Home/Look/Buttons/Cards");
    EXPECT_TRUE(RunUntil([&] { return OnTable() == (user == &ada ? changed : known); }, 5)) << OnTable();
  }
}

TEST_F(Cards, NobodyHasToWaitForAServerThatDoesNotAnswer) {
  OpenCards();
  ClickAt(Owned(0));
  const std::string changed = OnTable();
  gameServer.FallSilent();
  // Both ways out of the waiting panel are tried, by key and by button. The second round also
  // shows that saving can be started again after it was stopped.
  for (const bool byKey : {true, false}) {
    Click(look + "Decks/Buttons/Save");
    Await("Way Out");
    Settle();
    Picture("framework-cards-waiting");
    byKey ? Stroke(Key::Escape) : Click("Panel/Buttons/Stop");
    EXPECT_THAT(TakeMessage(), HasSubstr("Your changes are still here"));
    EXPECT_EQ(OnTable(), changed);
  }
}

TEST_F(Cards, ThatArePublishedAnewLookSo) {
  const auto drawing = [](const char* name) {
    return standin::PngOf(Content::ReadFile(Content::FindFolder() / "art/challenges/groups" / name));
  };
  // The bundle with the fox can be loaded, while the one with the mouse is lost. This has to be
  // configured before OpenCards launches the program.
  Configure(standin::PublishBundles(
      service.network, {{"cards", {{"art/cards/fox_foxsweep.png", drawing("keep.svg")}}},
                        {"later", {{"art/cards/mouse_mousesweep.png", drawing("late.svg")}}, false, /*isLost=*/true}}));
  OpenCards();
  const auto pictureOf = [this](int card) -> SceneObject& {
    return *FindChild(*At(cards).Children()[card], "Whole/Picture");
  };
  // The path is noted first, to show later that the card whose bundle is lost keeps the picture it
  // had.
  const std::string own = pictureOf(1).Find<Image>()->Shown()->Path();
  EXPECT_TRUE(
      RunUntil([&] { return pictureOf(0).Find<Image>()->Shown()->Path().starts_with("bundles/published/cards/"); }));
  EXPECT_TRUE(RunUntil([&] { return !pictureOf(1).Find<PublishedPicture>()->Data().empty(); }));
  // Tooltip finds its object by path, so the second card needs a name that sets it apart from the
  // others.
  At(cards).Children()[1]->SetName("Lost");
  EXPECT_THAT(Tooltip(cards + "/Lost/Whole/Picture"), HasSubstr("(1900404)"));
  EXPECT_EQ(pictureOf(1).Find<Image>()->Shown()->Path(), own);
  Picture("framework-cards-published");
  TakeComplaints();
}

}  // namespace
}  // namespace framework::menus
