/*
 * Drives local matches through the menus, from the landing screen over the set-up to the first
 * question put to a person, and compares what was chosen with the running match and with what a
 * new launch shows. The tests mostly go the same way: LaunchToLanding(), OpenSetup(), PlayBy(),
 * and LeaveMatch(), which ends on the landing screen again. Playing() and PlayingFactions() need a
 * running match, so they belong between the last two. Preferences and saves outlive a launch
 * within a test, and the tests of remembering rest on that. PlayBy() asserts inside a helper, so
 * it is wrapped in ASSERT_NO_FATAL_FAILURE wherever more steps follow.
 */
#include <gmock/gmock.h>

#include <chrono>
#include <filesystem>
#include <set>
#include <thread>

#include "client/match/host/exit_match.h"
#include "client/match/host/local_host.h"
#include "client/match/magnifier/beside.h"
#include "client/match/nodes/selection.h"
#include "client/menus/local_play/presets.h"
#include "client/menus/startup/console.h"
#include "client/online/account/account.h"
#include "client/online/account/account_provider.h"
#include "client/shell/prompts/prompter.h"
#include "client/shell/saves/save_meta_data_provider.h"
#include "client/shell/scenes/whereabouts.h"
#include "client/shell/settings/prefs.h"
#include "client/ui/entities/entities.h"
#include "client/ui/tooltips/tooltip_activator.h"
#include "foundation/commands/command_util.h"
#include "foundation/commands/finder.h"
#include "foundation/localization/localizer.h"
#include "game/content/archetype_ids.h"
#include "game/entities/kavon_player_entity.h"
#include "game/match/kavon_match.h"
#include "platform/drawing/large_picture.h"
#include "platform/storage/files.h"
#include "platform/ui/event_system.h"
#include "platform/ui/image.h"
#include "platform/ui/text_input.h"
#include "platform/ui/toggle.h"
#include "platform/window/window.h"
#include "support/menus/menus_test.h"

namespace client::menus {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using enum Factions;

class LocalPlay : public MenusTest {
 protected:
  // Must begin on the landing screen. If the mode has a saved game, the second click leads to the
  // question whether to continue it, not to the set-up.
  void OpenSetup(std::string_view mode = "Solo") {
    Click("Buttons/Play");
    Click(mode);
  }

  // Presses a button that starts a match, and waits until that asks a person.
  void PlayBy(std::string_view button) {
    Aim(button);
    ASSERT_TRUE(RunUntil(
        [] {
          // TryFind, because there may be no Selection before the match is loaded. Once there is
          // one, it may still have no choice while the computer moves.
          const auto* selection = Finder::TryFind<Selection>();
          return selection && selection->CurrentChoice();
        },
        600));
  }

  // Without resigning, the match stays as a saved game that is offered again; with it, the save
  // goes too.
  void LeaveMatch(bool resign) {
    Execute(KavonExitMatch(resign));
    ASSERT_TRUE(RunUntil([&] { return Screen() == "Landing"; }));
    Settle();
  }

  // The match against the computer is begun and left, and the program started anew.
  void LeaveASave() {
    LaunchToLanding();
    OpenSetup();
    ASSERT_NO_FATAL_FAILURE(PlayBy("Start"));
    LeaveMatch(/*resign=*/false);
    // After a new launch the entry has to come from the disk, not from what the last run still
    // held in memory.
    LaunchToLanding();
    const SaveMetaData entry = *Finder::FindOrThrow<SaveMetaDataProvider>().GetMetaDataForScenarioKey("StandardSolo");
    saveFile = SaveFileOf(Device::Main().persistentFolder / "savedgames", entry);
  }
  // Set by LeaveASave(), for tests that damage the file or move it away.
  std::filesystem::path saveFile;

  // The reference belongs to the running match. What is needed after LeaveMatch() has to be cloned
  // first.
  static const KavonMatchInitData& Playing() { return *Finder::FindOrThrow<KavonVarneMatch>().Rules().matchInitData; }
  static std::vector<Factions> PlayingFactions() {
    std::vector<Factions> factions;
    for (const auto& seat : Playing().kavonPlayers) factions.push_back(seat->faction);
    return factions;
  }
  static std::size_t SavedGames() { return Finder::FindOrThrow<SaveMetaDataProvider>().GameData().MatchData.size(); }

  // Gives "Computer: Wendrik", or just "Empty" where the seat shows no faction. Seats count from 1
  // here, but kavonPlayers counts from 0.
  std::string Seat(int number) const {
    const std::string seat = "Seat " + std::to_string(number);
    return Text(seat + "/Band/Label") +
           (At(seat + "/Faction").ActiveSelf() ? ": " + Text(seat + "/Faction/Title") : "");
  }
  std::string Portrait(int number) const {
    return At("Seat " + std::to_string(number) + "/Faction/Portrait/Picture").Find<Image>()->Shown()->Path();
  }
  bool IsOn(std::string_view toggle) const { return At(toggle).Find<Toggle>()->IsOn(); }
};

TEST_F(LocalPlay, TheCurtainLiftsFromAMapThatIsDrawn) {
  // Has to be set before the launch.
  options.paints = true;
  LaunchToLanding();
  OpenSetup();
  Aim("Start");
  const auto* curtain = KavonGenericPrompter::For(KavonModalScope::Curtain);
  bool wasAwaited = false;
  ASSERT_TRUE(RunUntil([&] {
    const bool isAwaited = LargePicture::IsAwaited();
    // Keeps any sighting. Without it the test would also pass if no picture had ever been awaited.
    wasAwaited |= isAwaited;
    // Other threads draw it, and take their time.
    if (isAwaited) std::this_thread::sleep_for(std::chrono::milliseconds(20));
    // Both are needed: the match can be the current place while the curtain still covers it.
    return Whereabouts::Now() == Place::Match && !curtain->IsPrompting();
  }));
  EXPECT_TRUE(wasAwaited);
  EXPECT_FALSE(LargePicture::IsAwaited());
}

TEST_F(LocalPlay, FourClicksLeadANewcomerToTheFirstQuestion) {
  LaunchToLanding();
  // Makes the set-up open with its one-time message, which has to be taken before the buttons
  // below are used.
  KavonPrefs().SeenSecondWendrikCreate.Set(false);
  Picture("landing");
  Click("Buttons/Play");
  Picture("modes");
  Click("Solo");
  EXPECT_THAT(TakeMessage(), testing::HasSubstr("Only Wendrik"));
  Picture("setup");
  EXPECT_EQ(Text("Details/Label"), "Fall map  ·  Medium computer");
  EXPECT_FALSE(At("Warning").ActiveSelf());
  ASSERT_NO_FATAL_FAILURE(PlayBy("Start"));

  EXPECT_THAT(PlayingFactions(), ElementsAre(OstrelBryx, SkerraDynasties, FenlowAlliance, Wendrik));
  // Level 1 is what the label calls "Medium computer"; "Hard computer" gives 2 in a later test.
  EXPECT_EQ(Playing().kavonPlayers[1]->aiLevel, 1);
  // The list holds exactly one account, that of the first seat, so nobody else counts as a person.
  EXPECT_THAT(Playing().GetAccountIDs(/*human=*/true), ElementsAre(Playing().kavonPlayers[0]->accountID));

  LeaveMatch(/*resign=*/true);
  Click("Buttons/Play");
  EXPECT_FALSE(At("Solo/Saved").ActiveSelf());
  Click("Solo");
  EXPECT_EQ(Screen(), "Set-up") << "there is no saved game";
}

TEST_F(LocalPlay, ADeveloperMayCheatInTheConsole) {
  // Read at the start of the program, so it comes before the launch.
  options.arguments = {std::string(DeveloperArgument)};
  LaunchToLanding();
  OpenSetup();
  ASSERT_NO_FATAL_FAILURE(PlayBy("Start"));
  const KavonMatch& rules = Finder::FindOrThrow<KavonVarneMatch>().Rules();
  // A reference to the living hand, which shows the new card by itself; the size before is a copy.
  const std::vector<Entity*>& hand = rules.GetPlayerForFaction(OstrelBryx)->hand->Children();
  const std::size_t before = hand.size();
  Stroke(Key::BackQuote);
  Settle();
  Platform::Main().Script().Type("cheat card ostrel hand ambushfox").Stroke(Key::Return).Wait(5);
  Platform::Main().RunScript();
  // The same key opens and closes the console.
  Stroke(Key::BackQuote);
  Settle();
  ASSERT_EQ(hand.size(), before + 1);
  EXPECT_TRUE(EntitiesProvider::Find().Entities().Find(hand.back()->entityID)) << "The player sees the card";
  Picture("cheated");
  LeaveMatch(/*resign=*/true);
}

TEST_F(LocalPlay, WhatIsChosenIsPlayedAndOfferedAgain) {
  LaunchToLanding();
  OpenSetup();
  // One step back from Ostrel Bryx is "Random Faction", and for the two seats below one step back
  // from "Computer" is "Empty". That leaves two players.
  Click("Seat 1/Faction/Arrows/Previous");
  Click("Seat 2/Band/Arrows/Previous");
  Click("Seat 3/Band/Arrows/Previous");
  Click("Details");
  Picture("details");
  Click("Panel/Content/Maps/Winter");
  Click("Panel/Content/Levels/Hard");
  // Escape throws away Winter and Hard. The label and the reopened panel must both still show
  // Fall.
  Stroke(Key::Escape);
  EXPECT_EQ(Text("Details/Label"), "Fall map  ·  Medium computer");
  Click("Details");
  EXPECT_TRUE(IsOn("Panel/Content/Maps/Fall"));
  Click("Panel/Content/Maps/Winter");
  Click("Panel/Content/Levels/Hard");
  Click("Panel/Buttons/Confirm");
  EXPECT_TRUE(At("Warning").ActiveSelf());
  Picture("setup_small");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Start"));

  EXPECT_EQ(Playing().chosenMap, MapLayout::Winter);
  ASSERT_EQ(Playing().kavonPlayers.size(), 2u);
  // The match must hold a real faction, whichever was drawn, and not the random choice itself.
  EXPECT_THAT(PlayingFactions()[0], testing::AnyOfArray({OstrelBryx, SkerraDynasties, FenlowAlliance, VessaCult,
                                                         EbblingCompany, Wendrik, SecondWendrik}));
  EXPECT_EQ(Playing().kavonPlayers[1]->aiLevel, 2);
  LeaveMatch(/*resign=*/true);

  // The choices come back from the preferences. The first seat is random again, rather than the
  // faction it happened to get.
  LaunchToLanding();
  OpenSetup();
  EXPECT_THAT((std::array{Seat(1), Seat(2), Seat(3), Seat(4)}),
              ElementsAre("You: Random Faction", "Empty", "Empty", "Computer: Wendrik"));
  EXPECT_EQ(Text("Details/Label"), "Winter map  ·  Hard computer");
}

TEST_F(LocalPlay, AllThatAnAutomatedOpponentDoesFitsTheScreenInLargeLetters) {
  largeText = true;
  LaunchToLanding();
  OpenSetup();
  Click("Seat 4/Band/Arrows/Next");
  Click("Seat 4/Settings");
  // Four traits together with a difficulty and a character make the tooltip long, and the large
  // letters make it longer.
  for (const char* tile : {"Difficulties/Nightmare", "Traits/Trait 1", "Traits/Trait 2", "Traits/Trait 3",
                           "Traits/Trait 4", "Character/Characters/Mender"})
    Click(std::string("Panel/Content/") + tile);
  Click("Panel/Buttons/Confirm");
  Tooltip("Seat 4/Settings");
  // at(0) throws if no tooltip activator is there, so the test can't pass without one.
  const Rect tooltip = ScreenAreaOf(*Scenes::Main().FindAll<TooltipActivator>().at(0)->Shown());
  EXPECT_GE(tooltip.y, 0);
  EXPECT_LE(tooltip.y + tooltip.height, Window::Main().Size().y);
}

TEST_F(LocalPlay, AnAutomatedOpponentGetsItsDifficultyTraitsAndCharacter) {
  LaunchToLanding();
  KavonPrefs().UseSkerraZozuzevarezCosmetic.Set(true);
  OpenSetup();
  EXPECT_EQ(Portrait(2), "art/portraits/SkerraDynastiesCosmetic");
  Click("Seat 4/Band/Arrows/Next");
  EXPECT_EQ(Seat(4), "Automated: Wendbot");
  // The first round leaves with "Back", and the check at the head of the second round proves that
  // nothing was kept. The second round confirms, and the checks after the loop see its choices.
  for (const char* leaving : {"Back", "Confirm"}) {
    EXPECT_EQ(Text("Seat 4/Settings/Label"), "Normal, no traits");
    Click("Seat 4/Settings");
    for (const char* tile :
         {"Difficulties/Nightmare", "Traits/Trait 2", "Traits/Trait 4", "Character/Characters/Mender"})
      Click(std::string("Panel/Content/") + tile);
    Picture("automated");
    Click(std::string("Panel/Buttons/") + leaving);
  }
  EXPECT_EQ(Text("Seat 4/Settings/Label"), "Nightmare, 2 traits");
  EXPECT_EQ(Seat(4), "Automated: Wendbot  ·  Mender");
  EXPECT_EQ(Portrait(4), "art/portraits/WendbotMender");
  // The tiles "Trait 2" and "Trait 4" must turn up here under their names, Rampage and Sharpshot.
  EXPECT_THAT(Tooltip("Seat 4/Settings"), testing::AllOf(HasSubstr("Nightmare"), HasSubstr("Rampage"),
                                                         HasSubstr("Sharpshot"), HasSubstr("Mender")));
  Picture("automated_tooltip");

  Click("Seat 2/Band/Arrows/Next");
  Click("Seat 2/Settings");
  // This opponent has no characters to choose from, unlike the one in seat 4.
  EXPECT_FALSE(At("Panel/Content/Character").ActiveSelf());
  Click("Panel/Content/Trait Heading/Random");
  Click("Panel/Content/Random Traits/3");
  Click("Panel/Buttons/Confirm");
  // Opened again to see that the number of random traits was kept, not just shown until the panel
  // closed.
  Click("Seat 2/Settings");
  EXPECT_TRUE(IsOn("Panel/Content/Random Traits/3"));
  Picture("automated_random");
  Stroke(Key::Escape);
  Picture("setup_automated");

  Click("Start");
  Stroke(Key::Escape);
  ASSERT_EQ(Screen(), "Set-up") << "who leaves the question of a team starts nothing";
  Click("Start");
  Click("Panel/Content/Together");
  Picture("coop");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Confirm"));

  EXPECT_TRUE(Playing().CooperativeMode());
  // The match lists automated opponents under factions of their own: Wendbot for Wendrik's seat,
  // ElectricSkerra for that of the Skerra.
  const TickwellConfig& wendbot = *Playing().GetPlayerInitData(Wendbot)->tickwellConfig;
  EXPECT_EQ(wendbot.difficulty, archetypes::WendbotNightmare);
  EXPECT_THAT(wendbot.traits, ElementsAre(archetypes::WendbotRampage, archetypes::WendbotSharpshot));
  EXPECT_EQ(wendbot.character, archetypes::WendbotMenderArchetype);
  // The three random traits are drawn by now, so the match holds actual traits and not just a
  // number.
  EXPECT_EQ(Playing().GetPlayerInitData(ElectricSkerra)->tickwellConfig->traits.size(), 3u);
}

TEST_F(LocalPlay, EveryFactionAndItsCardsFitTheirPlaces) {
  LaunchToLanding();
  OpenSetup();
  // A set, so a label that came twice would leave the count too low.
  std::set<std::string> seen;
  for (int press = 0; press < 7; ++press) {
    Click("Seat 1/Faction/Arrows/Next");
    seen.insert(Seat(1));
  }
  EXPECT_EQ(seen.size(), 7u);

  Click("Seat 1/Faction/Arrows/Previous");
  Click("Seat 2/Band/Arrows/Next");
  // These labels begin with "Automated", so they can't coincide with the seven of the first seat:
  // 7 + 4 = 11.
  for (int press = 0; press < 4; ++press) {
    Click("Seat 2/Faction/Arrows/Next");
    seen.insert(Seat(2));
    // Opens the panel once for each faction, because what it offers depends on the faction.
    Click("Seat 2/Settings");
    Stroke(Key::Escape);
  }
  EXPECT_EQ(seen.size(), 11u);
  // A narrow window of 4:3 and a wide, low one of 7:3, so that both width and height run short
  // once.
  for (const ivec2 size : {ivec2(1024, 768), ivec2(1680, 720)}) {
    Window::Main().Resize(size, /*fullScreen=*/false);
    Settle();
    Picture("setup" + std::to_string(size.x));
  }
}

TEST_F(LocalPlay, TwoPeopleBeginToShareADevice) {
  LaunchToLanding();
  OpenSetup("Pass and Play");
  EXPECT_THAT(
      (std::array{Seat(1), Seat(2), Seat(3), Seat(4)}),
      ElementsAre("Person: Ostrel Bryx", "Person: Skerra Dynasties", "Computer: Fenlow Alliance", "Computer: Wendrik"));
}

TEST_F(LocalPlay, PassAndPlaySeatsPeopleByTheirNamesAndRemembersThem) {
  LaunchToLanding();
  // Written before the set-up opens, as if left from earlier games. Though an automated faction
  // and an odd type stand there, seat 2 must show a person with a faction that people play.
  KavonPrefs().OfflineGamePlayer1Type.Set(2);
  KavonPrefs().OfflineGamePlayer1Factions.Set(static_cast<int>(ElectricSkerra));
  KavonPrefs().OfflineGamePlayer2Type.Set(3);
  KavonPrefs().OfflineGamePlayer3Type.Set(77);
  OpenSetup("Pass and Play");
  EXPECT_EQ(Seat(2), "Person: Skerra Dynasties");
  Click("Seat 3/Band/Arrows/Next");
  Click("Seat 2/Band");
  Stroke(Key::Tab);
  // The field drops the angle brackets and keeps 16 characters, so this becomes "bÄnne Marie of
  // t". The Ä counts as one, although it takes two bytes in UTF-8.
  Platform::Main().Script().Type("<b>Änne Marie of the Woods");
  Settle();
  Picture("pass_and_play");
  Aim("Start");
  // Before the first question a screen asks for the person whose turn it is, and "Ready" leads on
  // from there.
  ASSERT_TRUE(RunUntil([&] { return Screen() == "Pass And Play"; }));
  Settle();
  ASSERT_NO_FATAL_FAILURE(PlayBy("Ready"));

  std::vector<std::string> people;
  // A seat without a typed name holds a key that the localizer turns into "Player 1" or "Player
  // 2".
  for (const auto& seat : Playing().kavonPlayers)
    if (seat->isHuman) people.push_back(L::LT(seat->name));
  EXPECT_THAT(people, ElementsAre("Player 1", "Player 2", "bÄnne Marie of t"));
  EXPECT_EQ(Playing().gameType, "PassAndPlay");
  Stroke(Key::Escape);
  Click("Panel/Buttons/Resign");
  EXPECT_THAT(Text("Panel/Content/Message"), testing::HasSubstr("for everybody here"));
  // Once for the question and once for the menu beneath it.
  Stroke(Key::Escape);
  Stroke(Key::Escape);
  LeaveMatch(/*resign=*/true);

  LaunchToLanding();
  OpenSetup("Pass and Play");
  EXPECT_THAT(Seat(3), testing::StartsWith("Person"));
  EXPECT_EQ(At("Seat 3/Name").FindBelow<TextInput>()->Text(), "bÄnne Marie of t");
  // A seat that was never named has an empty field, not the "Player 1" that the match showed.
  EXPECT_EQ(At("Seat 1/Name").FindBelow<TextInput>()->Text(), "");
  Click("Seat 3/Band/Arrows/Next");
  while (!Seat(4).starts_with("Person")) Click("Seat 4/Band/Arrows/Next");
  // Whatever seat 3 has become is noted, because the point is that it is the same after going back
  // and returning.
  const std::string third = Seat(3);
  Click("Back");
  Click("Pass and Play");
  EXPECT_EQ(Seat(3), third);
  EXPECT_THAT(Seat(4), testing::StartsWith("Person"));
  Click("Back");
  Click("Solo");
  EXPECT_THAT(Seat(3), testing::Not(testing::StartsWith("Person"))) << "who plays alone has no people there";
}

TEST_F(LocalPlay, PassAndPlayChangesNoOpponentsAgainstTheComputer) {
  const auto seats = [this] { return std::array{Seat(1), Seat(2), Seat(3), Seat(4)}; };
  LaunchToLanding();
  OpenSetup();
  TurnTo("Seat 3/Faction", "/Title", "Vessa Cult");
  TurnTo("Seat 4/Band", "/Label", "Automated");
  Click("Seat 4/Settings");
  Click("Panel/Content/Character/Characters/Mender");
  Click("Panel/Buttons/Confirm");
  // Taken before leaving the set-up, so that changes made in the other mode can be told from it.
  const auto alone = seats();
  EXPECT_EQ(alone[3], "Automated: Wendbot  ·  Mender");
  Click("Back");

  Click("Pass and Play");
  TurnTo("Seat 1/Faction", "/Title", "Ebbling Company");
  TurnTo("Seat 3/Band", "/Label", "Empty");
  TurnTo("Seat 4/Band", "/Label", "Person");
  const auto together = seats();
  // Each round leaves one set-up and enters the other: first Solo must be as it was before Pass
  // and Play was changed, then Pass and Play as it was left.
  for (const auto& [mode, expected] : {std::pair("Solo", alone), std::pair("Pass and Play", together)}) {
    Click("Back");
    Click(mode);
    EXPECT_EQ(seats(), expected) << mode;
  }
}

TEST_F(LocalPlay, ASavedGameLastsUntilANewOneStarts) {
  LaunchToLanding();
  OpenSetup();
  Click("Seat 1/Faction/Arrows/Next");
  Click("Details");
  Click("Panel/Content/Maps/Winter");
  Click("Panel/Buttons/Confirm");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Start"));
  // The kind of question marks the point in the match, and the continued game has to ask the same.
  const std::string question = Finder::FindOrThrow<Selection>().CurrentChoice()->Kind();
  LeaveMatch(/*resign=*/false);

  LaunchToLanding();
  // Puts the preference back to Fall. If the continued match still has Winter, it took the map
  // from the save; the new game at the end takes Fall.
  KavonPrefs().OfflineChosenMap.Set(0);
  Click("Buttons/Play");
  EXPECT_TRUE(At("Solo/Saved").ActiveSelf());
  EXPECT_FALSE(At("Pass and Play/Saved").ActiveSelf());
  Click("Solo");
  Picture("continue");
  // Choosing a new game and then going back starts nothing, so the saved one has to be offered
  // again.
  Click("Panel/Buttons/New Game");
  Click("Back");
  Click("Solo");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Continue"));
  EXPECT_EQ(Finder::FindOrThrow<Selection>().CurrentChoice()->Kind(), question);
  EXPECT_EQ(Playing().chosenMap, MapLayout::Winter);
  LeaveMatch(/*resign=*/false);

  OpenSetup();
  Click("Panel/Buttons/New Game");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Start"));
  EXPECT_EQ(Playing().chosenMap, MapLayout::Fall);
  // The new match has taken the place of the old save instead of standing beside it.
  EXPECT_EQ(SavedGames(), 1u);
}

TEST_F(LocalPlay, ADamagedSaveIsToldAndMakesWayForANewGame) {
  ASSERT_NO_FATAL_FAILURE(LeaveASave());
  // JSON that breaks off after a key: the file can be opened but not parsed.
  files::Write(saveFile, "{\"gameID\":");

  OpenSetup();
  EXPECT_THAT(Text("Panel/Content/Message"), testing::HasSubstr("damaged"));
  EXPECT_THAT(TakeComplaints(), testing::Not(testing::IsEmpty()));
  Click("Panel/Buttons/Ok");
  PlayBy("Start");
}

TEST_F(LocalPlay, ASaveThatCannotBeOpenedForAMomentIsKept) {
  ASSERT_NO_FATAL_FAILURE(LeaveASave());
  const std::filesystem::path away = saveFile.string() + ".away";
  std::filesystem::rename(saveFile, away);
  // A folder under the file's name: something is there, but it can't be read as a file. That must
  // not be taken for damage, which makes way for a new game.
  std::filesystem::create_directory(saveFile);

  OpenSetup();
  EXPECT_THAT(Text("Panel/Content/Message"), testing::HasSubstr("perhaps later"));
  Picture("continue_later");
  Stroke(Key::Escape);
  Settle();
  EXPECT_THAT(TakeComplaints(), testing::SizeIs(1));
  // Removes an empty folder only, so it would throw if something had been written into it
  // meanwhile.
  std::filesystem::remove(saveFile);
  std::filesystem::rename(away, saveFile);
  Click("Solo");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Panel/Buttons/Continue"));
}

TEST_F(LocalPlay, AMatchThatIsOpenInAnotherWindowStaysThere) {
  LaunchToLanding();
  const GameID match = KavonOfflineMatches::Get().GetMatch("StandardSolo").gameID;
  // A second provider plays the other window. It holds the match as long as the pointer that
  // Claim() returned lives.
  SaveMetaDataProvider other;
  other.Init();
  std::shared_ptr<const void> open = other.Claim(match);
  OpenSetup();
  EXPECT_THAT(TakeMessage(), testing::HasSubstr("Another window"));
  EXPECT_EQ(Screen(), "Local Play");
  open.reset();
  Click("Solo");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Start"));
  // While the match is being played here the other window gets nothing; once it has been left, the
  // claim succeeds again.
  EXPECT_FALSE(other.Claim(match));
  LeaveMatch(/*resign=*/true);
  EXPECT_TRUE(other.Claim(match));
}

TEST_F(LocalPlay, APresetsOwnSeatsKeepTheirSavedAccountsAfterASignIn) {
  LaunchToLanding();
  OpenSetup();
  ASSERT_NO_FATAL_FAILURE(PlayBy("Start"));
  // Cloned, because the match and its data go when it is left.
  const auto seats = Playing().KavonClone()->kavonPlayers;
  // A copy of the account, not a reference: the preset gets the same seat objects below, and the
  // sign-in may change the account in them.
  const AccountID guest = seats[0]->accountID;
  LeaveMatch(/*resign=*/false);

  KavonOfflineMatches& presets = KavonOfflineMatches::Get();
  presets.GetMatch("StandardSolo").kavonPlayers = seats;
  const auto ann = std::make_shared<PlatformToken>();
  ann->accountID = AccountID::New().ToString();
  AccountProvider::Find().In(ann);
  EXPECT_NE(presets.GetMatch("StandardSolo").kavonPlayers[0]->accountID, guest);
  auto& saves = Finder::FindOrThrow<SaveMetaDataProvider>();
  // Read after the sign-in: the save must still name the guest, although the preset's first seat
  // now has another account.
  const auto save = saves.LoadDataFromMeta(*saves.GetMetaDataForScenarioKey("StandardSolo"));
  EXPECT_THAT(presets.GetSavedGameMatchInitData(save)->GetAccountIDs(/*human=*/true), ElementsAre(guest));
  EXPECT_THROW(presets.GetMatch("Nowhere"), std::runtime_error);
}

TEST_F(LocalPlay, TheDemoAsksOnlyForAFaction) {
  // The first launch gives the device its folder, where the configuration is written; the second
  // starts with it.
  Launch();
  files::Write(Device::Main().persistentFolder / "game.cfg", "DemoBuild=true");
  LaunchToLanding();
  Click("Buttons/Play");
  Picture("demo");
  Stroke(Key::Escape);
  Click("Buttons/Play");
  ASSERT_NO_FATAL_FAILURE(PlayBy("Factions/Choice 3"));
  // The third choice is Fenlow Alliance. It moves to the front, and the others keep their order
  // behind it.
  EXPECT_THAT(PlayingFactions(), ElementsAre(FenlowAlliance, OstrelBryx, SkerraDynasties, Wendrik));
  EXPECT_THAT(Playing().GetAccountIDs(/*human=*/true), ElementsAre(Playing().kavonPlayers[0]->accountID));
}

TEST_F(LocalPlay, AGamepadGoesThereAndBack) {
  LaunchToLanding();
  // Otherwise a message would cover the set-up, and the gamepad's presses would go there.
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  Press(GamepadButton::Up);
  for (const char* screen : {"Local Play", "Set-up"}) {
    Press(GamepadButton::South);
    ASSERT_EQ(Screen(), screen);
  }
  const std::string before = Seat(2);
  // Selected directly, so that the shoulder buttons are tried on a known seat, however the arrows
  // lead there.
  EventSystem::Current()->Select(&At("Seat 2/Band"));
  Settle();
  Picture("setup_gamepad");
  Press(GamepadButton::RightShoulder);
  EXPECT_NE(Seat(2), before);
  Press(GamepadButton::LeftShoulder);
  EXPECT_EQ(Seat(2), before);
  for (const char* screen : {"Local Play", "Landing"}) {
    Press(GamepadButton::East);
    ASSERT_EQ(Screen(), screen);
  }
}

TEST_F(LocalPlay, KeysGoFromSeatToSeatAndBackToTheButtonsThatLedThere) {
  const auto selected = [] { return EventSystem::Current()->Selected(); };
  LaunchToLanding();
  KavonPrefs().SeenSecondWendrikCreate.Set(true);
  Stroke(Key::Down);
  EventSystem::Current()->Select(&At("Buttons/Play"));
  Stroke(Key::Return);
  // Not the first mode, so that Escape at the end has to return to the button that was used and
  // not to a default one.
  EventSystem::Current()->Select(&At("Pass and Play"));
  Stroke(Key::Return);
  ASSERT_EQ(Screen(), "Set-up");

  EventSystem::Current()->Select(&At("Seat 1/Band"));
  for (const char* next : {"Seat 2/Band", "Seat 3/Band", "Seat 4/Band"}) {
    Stroke(Key::Right);
    EXPECT_EQ(selected(), &At(next));
  }
  Stroke(Key::Left);
  EXPECT_EQ(selected(), &At("Seat 3/Band"));
  std::set<std::string> kinds;
  // Return on a seat moves on to its next kind. Four presses must give four different labels, so
  // none is skipped or repeated.
  for (int press = 0; press < 4; ++press) {
    Stroke(Key::Return);
    kinds.insert(Text("Seat 3/Band/Label"));
  }
  EXPECT_EQ(kinds.size(), 4u);

  EventSystem::Current()->Select(&At("Seat 1/Band"));
  for (const Key key : {Key::Down, Key::Down, Key::Up, Key::Up}) {
    Stroke(key);
    const SceneObject* between = selected()->Parent();
    // Holds both ways: the selection sits among the faction's arrows exactly when it is on neither
    // the name nor the band. Anything else in the way, such as a control of another seat, fails.
    EXPECT_EQ(between == &At("Seat 1/Faction/Arrows"),
              selected() != &At("Seat 1/Name") && selected() != &At("Seat 1/Band"))
        << selected()->Name();
  }
  EXPECT_EQ(selected(), &At("Seat 1/Band"));

  Stroke(Key::Escape);
  EXPECT_EQ(selected(), &At("Pass and Play"));
  Stroke(Key::Escape);
  EXPECT_EQ(selected(), &At("Buttons/Play"));
}

TEST_F(LocalPlay, ReturnDoesWhatTheOrangeButtonDoes) {
  LaunchToLanding();
  OpenSetup();
  Click("Details");
  // The tile clicked last is still at hand, so Return could press it again instead of confirming
  // the panel.
  Click("Panel/Content/Maps/Winter");
  Stroke(Key::Return);
  EXPECT_EQ(Screen(), "Set-up");
  EXPECT_THAT(Text("Details"), testing::HasSubstr("Winter"));
}

TEST_F(LocalPlay, ArrowKeysReachEveryControl) {
  LaunchToLanding();
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  Click("Buttons/Play");
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  Click("Pass and Play");
  while (!At("Seat 4/Settings").ActiveSelf()) Click("Seat 4/Band/Arrows/Next");
  EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty());
  // "Start" opens a question here because seat 4 is automated. Escape closes each panel, so the
  // next opener is pressed from the set-up again.
  for (const char* opener : {"Details", "Seat 4/Settings", "Start"}) {
    Click(opener);
    EXPECT_THAT(ControlsOutOfReach(), testing::IsEmpty()) << opener;
    Stroke(Key::Escape);
  }
}

TEST_F(LocalPlay, WhereTheDataFolderCantBeMadeOneIsToldThatNothingIsSaved) {
  // A device and not a folder, so no folder can be made beneath it.
  LaunchIn("/dev/null");
  EXPECT_EQ(TakeMessage(), L::LT("match.save.failure"));
  // The failure is expected, so its complaints are taken here.
  TakeComplaints();
}

}  // namespace
}  // namespace client::menus
