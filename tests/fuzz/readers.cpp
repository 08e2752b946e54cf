/*
 * Turns texts from outside into the client's objects and then uses those objects, so that a value
 * which parses but upsets later code also shows up. Each function in the table at the end takes
 * one text and returns false if it makes nothing of it. An exception that gets out counts as a
 * fault, so the places that catch one decide what is tolerated. Results of the calls are mostly
 * dropped, because only their exceptions matter.
 */
#include "fuzz/readers.h"

#include <algorithm>
#include <exception>
#include <memory>
#include <stdexcept>
#include <utility>
#include <vector>

#include "client/match/nodes/answer_writer.h"
#include "client/match/nodes/node_factory.h"
#include "client/match/pump/message_queue.h"
#include "client/menus/continue/reconnectable_games.h"
#include "client/menus/lobby/pending_game.h"
#include "client/online/account/account.h"
#include "client/online/account/registration.h"
#include "client/online/account/token_requests.h"
#include "client/online/publications/feed.h"
#include "client/online/publications/feed_messages.h"
#include "client/online/publications/system_messages.h"
#include "client/online/publications/update_version.h"
#include "client/online/social/social_lists.h"
#include "client/online/sockets/joining.h"
#include "client/online/sockets/kvl_web_socket.h"
#include "client/online/sockets/live_connection.h"
#include "client/online/web/notification.h"
#include "client/online/web/scoreboard.h"
#include "client/shell/achievements/sync_challenges.h"
#include "engine/match/save_data.h"
#include "foundation/json/json.h"
#include "foundation/messages/lobby.h"
#include "foundation/messages/sequence_messages.h"
#include "framework/online/line/frames.h"
#include "platform/device/local_formats.h"
#include "platform/net/http.h"
#include "platform/storage/cipher.h"

namespace fuzz {
namespace {

using namespace client::menus;
using standin::Line;

// A text need not mention this account, so lookAt also takes one from the record itself.
const AccountID user("ada00000-0000-4000-8000-000000000000");

// Reads a text and passes the result to `use`. Returns false if the text can't be read.
template <class T>
bool reads(const std::string& text, const auto& use) {
  T value{};
  // Only a failure that TryDeserialize reports becomes false. What it or `use` throws goes on to
  // the caller.
  if (!JSON::TryDeserialize(text, value)) return false;
  use(value);
  return true;
}

// ---- Frames

bool platformFrame(const std::string& frame) {
  // Stays null if decoding throws. The casts below then give null as well, and the function
  // returns false. Only decoding is guarded: an exception from using the message gets out.
  std::shared_ptr<TypedMessage> message;
  try {
    message = DecodePlatformFrame(frame);
  } catch (const std::exception&) {
  }
  if (const auto* entry = dynamic_cast<const IUserEntry*>(message.get())) entry->ScreenName();
  if (const auto* profile = dynamic_cast<const incoming::Profile*>(message.get())) {
    PlatformFriends().UpdateFriends(profile->friends);
    PlatformInvitations().UpdateInvitations(profile->invitations);
    PlatformBlockedAccounts().UpdateBlocked(profile->blockedUsers);
  }
  return message && !message->ToString().empty();
}

// Looks at a match as two people: the user, and the player listed last. Without players it is the
// user both times, because back() needs a list that isn't empty.
void lookAt(const KVLPendingGameMetadata& record) {
  for (const AccountID& who : {user, record.playersInGame.empty() ? user : record.playersInGame.back().accountID}) {
    PendingGameData game(record, who);
    for (std::size_t seat = 0; seat < game.Seats().size(); ++seat) {
      game.SeatTitle(seat);
      game.Vacancy(seat);
      // Comes after the title and the vacancy, so that these are first asked about the seat as the
      // record describes it.
      game.ChangeFaction(seat, 1);
    }
    // Asked once all seats have been through ChangeFaction, and so about the changed choice.
    game.EnoughFactionsLeft();
  }
}

bool lobbyFrame(const std::string& frame) {
  const auto message = JSON::Deserialize<NetworkMessageEvent>(frame);
  if (const auto* list = dynamic_cast<const LobbyGameList*>(message.get()))
    for (const KVLPendingGameMetadata& record : list->games) lookAt(record);
  if (const auto* added = dynamic_cast<const LobbyGameAdded*>(message.get())) lookAt(added->gameSession);
  if (const auto* joined = dynamic_cast<const LobbyJoined*>(message.get())) lookAt(joined->gameSession);
  return message != nullptr;
}

// Ignores exceptions, because the client's pump only logs what a question throws, and goes on.
void open(const std::shared_ptr<const SelectionMessage>& question) try {
  // Turns each answer into JSON and drops it, so an answer that can't be written still throws.
  struct : IAnswerWriter {
    void WriteAnswer(Value message) override { JSON::ToJSON(message); }
  } writer;
  // The writer is declared before the nodes that receive it, and so outlives them.
  const auto root = MakeSelection(question, writer);
  root->Enter(false);
  root->Current().Kind();
  root->Current().MayAdvance() ? root->Advance() : root->Cancel();
} catch (const std::exception&) {
}

bool liveFrame(const std::string& frame) {
  // The number takes up the first eight characters: "00000005{}" becomes "00000000{}". A shorter
  // frame such as "abc" leaves only the zeros. Without the minimum, substr would throw for it,
  // because it would start past the end.
  auto socket = std::make_unique<KVLWebSocket>("ws://localhost/");
  // Passes the frame once as it is, and once with the number of the message that is due.
  socket->messageQueue = {frame, "00000000" + frame.substr(std::min<std::size_t>(frame.size(), 8))};
  // The connection is a temporary that ends with this statement, and the socket with it. Only the
  // message is left to work with.
  const ObjectPtr message = LiveConnection(std::move(socket), {}).TakeMessage();
  if (!message) return false;
  message->ToString();
  if (const auto* sequence = dynamic_cast<const SequenceMessage*>(message.get()))
    if (const auto question = std::dynamic_pointer_cast<SelectionMessage>(sequence->msg)) open(question);
  // True even if the question threw, because open() swallows that.
  return true;
}

// Exceptions are no fault, because the connection gives up what it can't read.
bool gameServerFrames(const std::string& stream) try {
  using namespace framework::online;
  RegisterFrameworkOnline();
  FrameCutter cutter;
  std::size_t understood = 0;
  // Cuts the stream in the middle, so that a frame can arrive in pieces: 25 bytes become 12 and
  // 13. The cutter has to keep the beginning until the rest is added.
  for (const std::size_t half = stream.size() / 2;
       const std::string& piece : {stream.substr(0, half), stream.substr(half)}) {
    // Frames are taken out after each piece until none is complete, because one piece may complete
    // several.
    cutter.Add(piece);
    while (const auto frame = cutter.Next()) understood += frame->Messages().size();
  }
  // After damage to a body, its length is seldom the one in the header. So the body is also read by itself.
  if (stream.size() > 12) understood += RawMessage{.Body = stream.substr(12)}.Messages().size();
  return understood > 0;
} catch (const std::exception&) {
  // Messages counted before the exception are forgotten. If cutting the frames threw, the body
  // wasn't read by itself either.
  return false;
}

// ---- Answers

// Uses a token as the client does, which sends it with each request.
void signInWith(const PlatformTokenPtr& token) {
  // Has to come first, because the lines below dereference the pointer.
  if (!IsValid(token)) return;
  ToSerializableAccount(*token);
  token->ScreenName();
  HttpHeaders().Set("token", JSON::ToJSON(*token));
}

// Reads the same text as an error, too, but only the token decides whether it was understood.
bool tokenAnswer(const std::string& text) {
  reads<AuthResponseError>(text, [](const auto&) {});
  return reads<PlatformTokenPtr>(text, signInWith);
}

bool registrationAnswer(const std::string& text) {
  reads<RegistrationResponseError>(text, [](const auto&) {});
  return reads<PlatformToken>(text, [](const auto&) {});
}

// An entry or its payload may be null. Such entries are passed over, and the list still counts as
// understood.
bool notificationsAnswer(const std::string& text) {
  return reads<std::vector<NotificationPtr>>(text, [](const auto& list) {
    for (const NotificationPtr& each : list)
      if (each && each->Payload()) each->Payload()->ToString();
  });
}

bool scoreboardAnswer(const std::string& text) {
  return reads<client::online::Scoreboard>(text, [](const auto& table) { table.ToString(); });
}

bool challengesAnswer(const std::string& text) { return JSON::Deserialize<SyncChallenges>(text) != nullptr; }

bool gamesAnswer(const std::string& text) {
  return reads<std::vector<SaveMetaData>>(text,
                                          [](const auto& games) { ReconnectableGamesData().UpdateWith(games, user); });
}

// Reads the same text in two shapes and joins with each. The second is only tried if the first
// could be read, and both must succeed.
bool sessionAnswer(const std::string& text) {
  const auto join = [](const KVLGameSession& session) {
    SocketAddress(session);
    JSON::ToJSON(Value(JoinMessage({"seat", session}, Joining::Afresh, "")));
  };
  return reads<KVLGameSession>(text, join) &&
         reads<KVLPlayerSession>(text, [&](const KVLPlayerSession& seat) { join(seat.gameSession); });
}

// A file name with a slash, such as "a/b.png", or the name ".." throws, while "b.png" passes. An
// image without a file name is skipped.
bool feedAnswer(const std::string& text) {
  const auto feed = JSON::Deserialize<OlvyBytesFound>(text);
  if (!feed) return false;
  for (const NewsTile& tile : ChooseTiles(*feed, "en_US"))
    for (const TileImage& image : tile.images)
      if (const auto file = ImageFileName(image.path); file && (file->find('/') != file->npos || *file == ".."))
        throw std::runtime_error("A picture would lie outside of its folder");
  return true;
}

// Writes the version as text and reads it back. If that yields nothing, value() throws.
bool updateAnswer(const std::string& text) {
  return reads<UpdateVersionInfo>(
      text, [](const auto& newest) { UpdateVersionInfo::FromString(newest.ToVersionString()).value(); });
}

bool messageOfTheDayAnswer(const std::string& text) {
  return reads<MessageOfTheDay>(text, [](const auto& message) {
    TextFor(message.MessageMap, "en_US");
    ShortDate(message.Date, "en_US");
    ShortUtcDate(message.Date, "en_US");
  });
}

// ---- Links

// A text that begins like JSON is taken for the payload, because damage to a payload in base 64 would seldom get past
// the decoder.
bool link(const std::string& text) {
  const auto payload = ReadDeepLink(text.starts_with('{') ? "vorn://play?payload=" + ToBase64(text) : text);
  if (!payload) return false;
  // An invalid token is passed over here, so the link can still count as understood.
  signInWith(payload->platformToken);
  SocketAddress(*payload->gameSession);
  return true;
}

// A new reader only needs a row here, because Readers() hands out the whole array.
constexpr Reader readers[] = {
    {"platform", Line::Platform, "", platformFrame},
    {"lobby", Line::Lobby, "", lobbyFrame},
    {"live", Line::Match, "", liveFrame},
    {"frames", Line::Web, "tls://", gameServerFrames},
    {"token", Line::Web, "userpassauth", tokenAnswer},
    {"registration", Line::Web, "createaccount", registrationAnswer},
    {"notifications", Line::Web, "/notifications/v1/get", notificationsAnswer},
    {"scoreboard", Line::Web, "scores?top", scoreboardAnswer},
    {"challenges", Line::Web, "/challenges/", challengesAnswer},
    {"games", Line::Web, "getgames", gamesAnswer},
    {"session", Line::Web, "createplayersession", sessionAnswer},
    {"feed", Line::Web, "/news/get", feedAnswer},
    {"update", Line::Web, "/update/", updateAnswer},
    {"motd", Line::Web, "motd.json", messageOfTheDayAnswer},
    {"link", Line::Web, "vorn://", link},
};

}  // namespace

// The array lasts as long as the program, so callers may keep the span.
std::span<const Reader> Readers() { return readers; }

}  // namespace fuzz
