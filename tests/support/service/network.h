#pragma once

#include <deque>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <optional>
#include <random>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/event.h"
#include "support/servers/test_http_server.h"
#include "support/service/room.h"
#include "support/service/wire.h"

namespace standin {

// Web requests, and the three kinds of sockets.
enum class Line { Web, Platform, Lobby, Match };

// What can go wrong with a web request, or with a frame that the service sends.
enum class Fault {
  Drop,     // the answer or frame is lost
  Delay,    // it arrives `seconds` later, and holds up the frames after it
  Repeat,   // the frame comes twice; the request is carried out twice
  Reorder,  // the frame comes after the next one
  Corrupt,  // the answer or frame is cut in half, or replaced by `text`
  HangUp,   // the connection breaks instead
  // The next two happen before the service has done anything. On a socket, they affect its opening and the client's
  // frames.
  Ignore,  // nothing happens, and no answer comes
  Refuse,  // a request or an opening is answered with `status` and `text`; a frame breaks the connection
};

struct Failure {
  static constexpr int Always = std::numeric_limits<int>::max();

  Fault fault;
  Line line = Line::Web;
  std::string about;    // only where the address or the frame holds this text
  std::string account;  // only for the account with this id
  int times = 1;
  double chance = 1;  // a probability; the random numbers are the same in every run
  double seconds = 1;
  int status = 503;
  std::string text;
};

// What a service throws to answer a request with an error.
struct Refusal {
  int status;
  std::string body;
};

// The other end of a socket: a client, or a visitor whom a test plays.
class Peer : public std::enable_shared_from_this<Peer> {
 public:
  // For the services. Both do nothing once the peer is gone.
  void Send(std::string frame);
  void Close(int code = 1000);

  // For a test that plays a visitor. The service handles the frame before Say() returns.
  void Say(const std::string& frame);
  void Leave();
  // Returns the frames that a visitor has received and that contain `about`.
  std::vector<std::string> Heard(std::string_view about = "") const;

  std::string account;  // the id; empty until the peer has shown a token

 private:
  friend class Network;
  struct Waiting {
    std::string frame;
    double until;
  };

  Peer(class Network& network, Line line, std::optional<Wire::Socket> socket);

  Network& network;
  const Line line;
  const std::optional<Wire::Socket> socket;  // nullopt for a visitor
  bool isGone = false;
  std::vector<std::string> heard;
  std::deque<Waiting> delayed;
  std::optional<Waiting> overtaken;
};
using PeerPtr = std::shared_ptr<Peer>;

// Passes requests and frames from the port to the services, records them, and simulates failures.
class Network {
 public:
  struct Options {
    int port = 0;  // 0 takes any free port
    // With https and wss, under a certificate that this process trusts.
    bool encrypted = false;
  };
  explicit Network(Options options);
  ~Network();

  const bool encrypted;
  // Returns the certificate that clients in other processes must trust; empty without encryption.
  const std::string& Authority() const { return authority; }
  int Port() const { return wire.Port(); }
  std::string Address(std::string_view target) const;
  std::string SocketAddress(std::string_view target) const;

  // Answers requests for the path with these bytes, or with the range of them that a request asks for. Replaces all
  // earlier handlers of the path.
  void Serve(std::string path, std::string bytes, HttpHeaders headers = {});

  // ---- What clients have sent

  // Returns the requests whose address contains `about`, also those that open a socket.
  std::vector<TestRequest> Requests(std::string_view about = "") const;
  // Returns the clients' frames that contain `about`.
  std::vector<std::string> Frames(Line line, std::string_view about = "") const;
  int Connections(Line line) const;
  // Returns what clients have sent that no client should, and forgets it.
  std::vector<std::string> TakeComplaints();

  // ---- Simulated failures

  // If several failures apply to a request or frame, only the first of them happens.
  void Fail(Failure failure);
  void StopFailing();
  // Returns how many failures have happened so far.
  int Struck() const { return struck; }

  // If set, it is called with the address of each request, and with each frame of a client, before any failure strikes.
  std::function<void(Line line, const std::string& text)> onHeard;
  // If set, it is called with each body and frame that is about to go out, and may change it. A frame has no address.
  std::function<void(Line line, std::string_view address, std::string& text)> onSending;

  // These three affect all clients on a line, or only those of one account.
  void HangUp(Line line, std::string_view account = "");
  void Close(Line line, int code, std::string_view account = "");
  void Inject(Line line, const std::string& frame, std::string_view account = "");

  // HangUp() breaks the connections of all sockets. GoAway() also breaks off all requests, until ComeBack(). The
  // services keep their state.
  void HangUp();
  void GoAway();
  void ComeBack() { isAway = false; }

  // ---- Functions for the services

  // If a handler throws anything but a Refusal, this is recorded as a complaint.
  using Handler = std::function<TestAnswer(const TestRequest&)>;
  void On(std::string_view method, std::string path, Handler handler);

  struct Listener {
    std::function<void(const PeerPtr&, const std::string& frame)> onFrame;
    std::function<void(const PeerPtr&)> onGone;
  };
  void On(Line line, std::string path, Listener listener);

  // Returns the peers on a line that have shown a token: all, or only those of one account.
  std::vector<PeerPtr> Peers(Line line, std::string_view account = "") const;
  PeerPtr Visit(Line line);
  void Complain(std::string text);
  void Step();

 private:
  friend class Peer;

  std::optional<TestAnswer> answer(const TestRequest& request);
  TestAnswer carryOut(const TestRequest& request);
  Wire::Listener open(const TestRequest& request, Wire::Socket socket);
  void receive(const PeerPtr& peer, const std::string& frame);
  void tell(const PeerPtr& peer, const std::string& frame);
  void send(Peer& peer, std::string frame);
  void flush(Peer& peer);
  void forget(const PeerPtr& peer);

  enum class Moment { Before, After };
  std::optional<Failure> strike(Moment moment, Line line, std::string_view text, std::string_view account);
  std::vector<PeerPtr> clients(Line line, std::string_view account) const;

  std::map<std::string, std::map<std::string, Handler>> handlers;  // by path and method
  std::map<std::string, Line> socketPaths;
  std::map<Line, Listener> listeners;
  std::vector<PeerPtr> peers;

  std::vector<TestRequest> requests;
  std::map<Line, std::vector<std::string>> frames;
  std::vector<std::string> complaints;

  std::vector<Failure> failures;
  std::mt19937 dice;
  int struck = 0;
  bool isAway = false;

  std::string authority;
  Subscription trust;
  Wire wire;
};

}  // namespace standin
