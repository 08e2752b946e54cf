/*
 * Carries one HTTP exchange over a stream of any type. Read() takes a request off the connection,
 * Plain() turns it into the simple form from which an answer is chosen, and Write() sends that
 * answer with its planned delays and breaks. The caller keeps one buffer for the whole connection
 * and goes on until Write() returns false or a read or write throws.
 */
#pragma once

#include <algorithm>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/http.hpp>
#include <charconv>
#include <chrono>
#include <string>

#include "platform/net/channel.h"
#include "support/servers/test_http_server.h"

// A server's side of one request and its answer. Included by the sources of test servers only.
namespace platform::exchange {

namespace http = boost::beast::http;

inline asio::awaitable<void> Pause(double seconds) {
  if (seconds <= 0) co_return;
  asio::steady_timer timer(co_await asio::this_coro::executor);
  timer.expires_after(std::chrono::duration_cast<std::chrono::nanoseconds>(std::chrono::duration<double>(seconds)));
  co_await timer.async_wait(asio::use_awaitable);
}

// Removes the first N bytes of the body if the request has a header "Range: bytes=N-".
inline void CutToRange(TestAnswer& answer, const TestRequest& request) {
  const std::string* range = request.headers.Find("Range");
  if (!range || !range->starts_with("bytes=")) return;
  std::size_t first = 0;
  // Stops at the first character that is no digit, so an end as in "bytes=2-5" is ignored. Without
  // digits, `first` stays 0.
  std::from_chars(range->data() + 6, range->data() + range->size(), first);
  const std::string total = std::to_string(answer.body.size());
  if (first >= answer.body.size()) {
    answer.status = 416;
    answer.headers.Set("Content-Range", "bytes */" + total);
    answer.body.clear();
    return;
  }
  answer.status = 206;
  answer.headers.Set("Content-Range",
                     "bytes " + std::to_string(first) + '-' + std::to_string(answer.body.size() - 1) + '/' + total);
  answer.body.erase(0, first);
}

inline std::string HeadOf(const TestAnswer& answer) {
  std::string head = "HTTP/1.1 " + std::to_string(answer.status) + ' ' +
                     std::string(http::obsolete_reason(static_cast<http::status>(answer.status))) + "\r\n";
  for (const auto& [name, value] : answer.headers) head += name + ": " + value + "\r\n";
  // States the full length even if `cutAfter` will stop the body earlier, so that the client can
  // tell that something is missing.
  head += answer.lengthUnknown ? "Connection: close" : "Content-Length: " + std::to_string(answer.body.size());
  return head + "\r\n\r\n";
}

using Received = http::request<http::string_body>;

// Bytes that arrive beyond this request stay in the buffer, so the next call for the connection
// needs the same one. Throws when the client has hung up.
template <class Stream>
asio::awaitable<Received> Read(Stream* stream, boost::beast::flat_buffer* buffer) {
  http::request_parser<http::string_body> parser;
  parser.body_limit(64 << 20);  // users' feedback can include whole log files
  co_await http::async_read(*stream, *buffer, parser, asio::use_awaitable);
  co_return parser.release();
}

inline TestRequest Plain(const Received& received) {
  TestRequest request{std::string(received.method_string()), std::string(received.target()), {}, received.body()};
  for (const auto& header : received) request.headers.Set(std::string(header.name_string()), header.value());
  return request;
}

// Sends the answer. Returns whether the connection can take another request afterwards.
template <class Stream>
asio::awaitable<bool> Write(Stream* stream, TestRequest request, TestAnswer answer) {
  // Must precede HeadOf(), which takes the status and the length from the answer.
  if (answer.ranges) CutToRange(answer, request);
  co_await Pause(answer.delay);
  const std::string head = HeadOf(answer);
  co_await asio::async_write(*stream, asio::buffer(head), asio::use_awaitable);
  if (request.method == "HEAD") co_return true;
  const std::size_t end = std::min(answer.cutAfter.value_or(answer.body.size()), answer.body.size());
  // A body of 40000 bytes in pieces of 16384 goes out as 16384, 16384 and 7232.
  for (std::size_t sent = 0; sent < end; sent += answer.pieceSize) {
    if (sent > 0) co_await Pause(answer.pause);
    co_await asio::async_write(*stream, asio::buffer(&answer.body[sent], std::min(answer.pieceSize, end - sent)),
                               asio::use_awaitable);
  }
  // In both cases only the end of the connection ends the body for the client.
  co_return !answer.cutAfter && !answer.lengthUnknown;
}

}  // namespace platform::exchange
