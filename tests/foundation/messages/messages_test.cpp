/*
 * Checks the messages exchanged by rules, client and lobby: that each is known by name, keeps its
 * content through JSON, and names the game it belongs to. Most tests fill a message, send it
 * through `travel` or compare its text, and look at what arrives. All classes must be registered
 * before the first read, which the suite does once. The rest covers what messages show in a log,
 * how a session yields its game, and how the names of a user are taken from a token.
 */
#include <fmt/format.h>
#include <gtest/gtest.h>

#include <limits>
#include <sstream>

#include "foundation/attributes/attributes.h"
#include "foundation/attributes/core_attributes.h"
#include "foundation/json/value.h"
#include "foundation/localization/localizable_text.h"
#include "foundation/messages/chat.h"
#include "foundation/messages/effects.h"
#include "foundation/messages/game_session.h"
#include "foundation/messages/live_match.h"
#include "foundation/messages/lobby.h"
#include "foundation/messages/match_state.h"
#include "foundation/messages/selection_request.h"
#include "foundation/messages/sequence_messages.h"
#include "foundation/messages/timers.h"
#include "foundation/register.h"

namespace foundation {
namespace {

constexpr GameID game{"2cd1a4d4-0000-0000-0000-0000000000aa"};
constexpr EntityID entity{"2cd1a4d4-0000-0000-0000-0000000000ee"};
constexpr AccountID account{"2cd1a4d4-0000-0000-0000-0000000000cc"};

class MessagesTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { RegisterFoundation(); }

  // Writes and reads a message as between the rules and the client, where the reader doesn't know its class.
  template <class T>
  static std::shared_ptr<T> travel(const std::shared_ptr<T>& message) {
    // Reading into a Value leaves the class to the name in the envelope. AsObject then gives the
    // object as a `T`.
    return JSON::Parse<Value>(JSON::ToJSON(message)).template AsObject<T>();
  }
};

TEST_F(MessagesTest, EveryMessageIsKnownByItsName) {
  std::istringstream names(
      "SerializedGameState EntityAdded EntityIntroduced EntityMoved EntityDestroyed AttributeModified "
      "AttributesReset ActivePlayerSet Shuffled SequenceMessage StartSequence StopSequence EffectPlayed "
      "CameraTransitionEffect AIDelayEffect FXUnitMessage PlayFXUnit DespawnFXUnit SetTimer ClearTimer "
      "SetSimultaneousTimer ClearSimultaneousTimer DisplayTimer HideTimer IdleResignFromGame PBMMatchFound "
      "PBMTurnReady PBMGameResigned PBMGameEnded ResignPBMGame GetGameChat GameChatMessages AddGameChat "
      "GameChatAdded InstallEventResponse UninstallEventResponse ShowPopup SelectionWithTargetsRequired "
      "CustomChoiceRequired IntChoiceRequired ArchetypeCustomChoiceRequired SelectionFinished "
      "SelectionWithTargets GameCustomChoice JoinGameSession ReJoinGameSession GameSessionJoined "
      "GameSessionLeft JoinGameError GameError AckMsg PingMsg PongMsg ServerResign LeaveWithoutResigningSession "
      "CancelPBMTurn ResignedFromGame "
      "RegisterLobbyUser GetLobbyGames CreateLobbyGame JoinLobbyGame LeaveLobbyGame StartLobbyGameEarly "
      "UpdateLobbyGamePlayerMetadata LobbyUserRegistered LobbyGameList LobbyGameAdded LobbyJoined "
      "LobbyJoinFailed LobbyLeft LobbyGameRemoved LobbyGameStarted MatchFound LobbyGamePlayerMetadataUpdated");
  for (std::string name; names >> name;) {
    // The doubled braces are single ones in the result, as in {"name":"PingMsg","value":{}}. With
    // no members given, the message keeps its defaults.
    auto message = JSON::Parse<Value>(fmt::format(R"({{"name":"{}","value":{{}}}})", name)).AsObject<Object>();
    ASSERT_TRUE(message) << name;
    EXPECT_EQ(message->Class().name, name);
    EXPECT_FALSE(message->ToString().empty()) << name;
    // An empty message is the same after it was written and read.
    const std::string text = JSON::ToJSON(message);
    EXPECT_EQ(JSON::ToJSON(JSON::Parse<Value>(text)), text);
  }
}

TEST_F(MessagesTest, AMessageWithoutMembersStillHasItsValue) {
  EXPECT_EQ(JSON::ToJSON(PingMsg()), R"({"name":"PingMsg","value":{}})");
}

TEST_F(MessagesTest, MessagesCarryMessages) {
  auto added = std::make_shared<EntityAdded>();
  added->gameID = game;
  added->entityID = entity;
  // The empty identifier is a value and is therefore written out as zeros, where an identifier
  // that is none would be left out.
  auto sequence = std::make_shared<SequenceMessage>(SequenceID::Empty, added);
  const std::string text = JSON::ToJSON(sequence);
  EXPECT_EQ(text, R"({"name":"SequenceMessage","value":{"sequenceID":"00000000-0000-0000-0000-000000000000",)"
                  R"("msg":{"name":"EntityAdded","value":{"gameID":"2cd1a4d4-0000-0000-0000-0000000000aa",)"
                  R"("entityID":"2cd1a4d4-0000-0000-0000-0000000000ee"}}}})");

  auto read = std::dynamic_pointer_cast<SequenceMessage>(JSON::Deserialize<NetworkMessageEvent>(text));
  ASSERT_TRUE(read);
  ASSERT_TRUE(std::dynamic_pointer_cast<EntityAdded>(read->msg));
  // A SequenceMessage has no game of its own but asks the message inside it. Without one the
  // answer is no game, as checked below.
  EXPECT_EQ(read->Game(), game);
  EXPECT_EQ(read->ToString(), sequence->ToString());
  EXPECT_EQ(SequenceMessage().Game(), GameID());
  // NetworkMessageEvent is only a base class, so no message can be read as just that.
  EXPECT_FALSE(JSON::Deserialize<NetworkMessageEvent>("{}"));
}

TEST_F(MessagesTest, AttributesOfEntities) {
  auto attributes = std::make_shared<MutableAttributes>();
  attributes->SetAttribute(CoreAttributes::PlayerTurnTimer, 45);
  SerializedEntity child;
  child.attributes = attributes;
  auto state = std::make_shared<SerializedGameState>();
  // One child has attributes and the other none, so both cases take the same way. A missing set is
  // left out of the text and the entity counts as not introduced.
  state->entities.children = {child, SerializedEntity()};

  auto read = travel(state);
  ASSERT_EQ(read->entities.children.size(), 2);
  EXPECT_EQ(read->entities.children[0].attributes->GetAttributeValue(CoreAttributes::PlayerTurnTimer, 0), 45);
  EXPECT_FALSE(read->entities.children[1].Introduced());
  EXPECT_EQ(JSON::ToJSON(SerializedEntity()).find("attributes"), std::string::npos);

  // A cleared attribute must arrive, without a value.
  auto modified = std::make_shared<AttributeModified>();
  // The factory makes the attribute without a value. It must still be written, or the receiver
  // couldn't tell which attribute was cleared.
  modified->attribute = CoreAttributes::PlayerTurnTimer.Factory();
  auto cleared = travel(modified);
  ASSERT_TRUE(cleared->attribute);
  EXPECT_EQ(cleared->attribute->Name(), 100082);
  EXPECT_FALSE(cleared->attribute->HasValue());
}

TEST_F(MessagesTest, TimersKnowTheirMatchByTheRequest) {
  auto request = std::make_shared<IntChoiceRequired>();
  request->gameID = game;
  auto timer = std::make_shared<SetTimer>();
  timer->selectionMessage = request;
  // The timer was given no game directly; it takes the one of its selection message, which travels
  // along.
  EXPECT_EQ(travel(timer)->Game(), game);

  auto all = std::make_shared<SetSimultaneousTimer>(game);
  all->selectionMessageMap[account] = request;
  EXPECT_EQ(all->Game(), game);
  auto read = travel(all);
  // The game passed to the constructor isn't part of the text and is none after the journey. The
  // requests in the map still carry it.
  EXPECT_EQ(read->Game(), GameID());
  EXPECT_EQ(read->selectionMessageMap.at(account)->Game(), game);
}

TEST_F(MessagesTest, EffectsKeepTheirClass) {
  auto played = std::make_shared<EffectPlayed>();
  auto effect = std::make_shared<CameraTransitionEffect>();
  effect->playerID = account;
  played->effectMessage = effect;
  // `effectMessage` is read through the class named in its own envelope, so the cast to the effect
  // succeeds.
  auto read = std::dynamic_pointer_cast<CameraTransitionEffect>(travel(played)->effectMessage);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->playerID, account);
  // Never set here: it is the default, which survives the journey.
  EXPECT_EQ(read->delayAfter, 0.5);
  EXPECT_EQ(played->ToString(), "[EffectPlayed] EffectMessage: CameraTransitionEffect");
}

TEST_F(MessagesTest, ChatLinesShowTheirTime) {
  GameChatMessage line;
  // One day plus 61,001 milliseconds after the start of 1970, so the second of January, one minute
  // and one second past midnight. The last millisecond isn't shown.
  line.timestamp = 86'400'000 + 61'001;
  line.screenName = "Fox";
  // The braces must come out unchanged, so a player's message can't act as a format.
  line.message = "{hi}";
  EXPECT_EQ(line.ToString(), "[1970-01-02 00:01:01] Fox : {hi}");
  // These moments lie far outside of any calendar range. Showing such a line may give an odd time
  // but must not throw.
  for (std::int64_t timestamp : {std::numeric_limits<std::int64_t>::min(), std::numeric_limits<std::int64_t>::max()}) {
    line.timestamp = timestamp;
    EXPECT_NO_THROW(line.ToString());
  }
}

TEST_F(MessagesTest, ASessionNamesItsGame) {
  KVLGameSession session;
  // The game is the last 36 characters of the identifier, whatever stands before them. In the
  // second case a hyphen precedes them, so splitting at the last slash would not be enough.
  for (const char* prefix : {"", "hosts/7/2cd1a4d4-"}) {
    session.gameSessionID = prefix + game.ToString();
    EXPECT_EQ(session.Game(), game);
  }
  // In order: nothing, too short, and a slash at the end that shifts the last 36 characters off
  // the identifier.
  for (const char* id : {"", "2cd1a4d4", "2cd1a4d4-0000-0000-0000-0000000000aa/"}) {
    session.gameSessionID = id;
    EXPECT_THROW(session.Game(), std::invalid_argument) << id;
  }
}

TEST_F(MessagesTest, LobbyGames) {
  KVLPendingGameMetadata pending;
  EXPECT_FALSE(pending.IsPlayerInGame(account));
  pending.playersInGame = {{account, "Fox", {}}};
  EXPECT_TRUE(pending.IsPlayerInGame(account));

  CreateLobbyGame open;
  // A game without a password must not even mention one.
  EXPECT_EQ(JSON::ToJSON(open).find("password"), std::string::npos);
}

TEST_F(MessagesTest, TheTokenInALinkStaysOutOfTheLog) {
  auto payload = JSON::Parse<URLPayload>(
      R"({"session":{"GameSessionId":"s"},"rejoin":true,"platform_token":{"accountID":"a","signature":"secret"}})");
  EXPECT_EQ(payload.gameSession->gameSessionID, "s");
  EXPECT_EQ(payload.platformToken->signature, "secret");
  // Session and token appear by their class names alone, so neither the signature nor the
  // session's identifier gets into the text.
  EXPECT_EQ(payload.ToString(), "URLPayload(GameSession(KVLGameSession),PlatformToken(PlatformToken),Rejoin(true))");
}

TEST_F(MessagesTest, ATokenShowsTheUsersNames) {
  struct Case {
    const char* client;
    const char* screenName;
    const char* username;
  };
  // The number after the name may be text, which keeps its leading zeros, or a number. Without it
  // the name stands alone, and without a screen name both results are empty, even if there is a
  // number.
  const Case cases[] = {
      {R"({"ScreenName":"Fox","ScreenNameID":"0042"})", "Fox", "Fox+0042"},
      {R"({"ScreenName":"Fox","ScreenNameID":42})", "Fox", "Fox+42"},
      {R"({"ScreenName":"Fox"})", "Fox", "Fox"},
      {R"({"ScreenNameID":"0042"})", "", ""},
      {R"({"ScreenName":null})", "", ""},
  };
  for (const Case& c : cases) {
    auto token =
        JSON::Parse<PlatformToken>(fmt::format(R"({{"username":"u","attributes":{{"client":{}}}}})", c.client));
    // The interface gives the names from the client's attributes. The member `username` is a
    // different thing and keeps the "u" from the token.
    const IUserEntry& user = token;
    EXPECT_EQ(user.ScreenName(), c.screenName) << c.client;
    EXPECT_EQ(user.Username(), c.username) << c.client;
    EXPECT_EQ(token.username, "u");
  }
}

}  // namespace
}  // namespace foundation
