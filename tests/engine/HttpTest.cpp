/*
 * Lets SendHttp talk to a Server in the test itself. Each test gives the server a lambda that gets
 * the socket and the text of the request and sends raw bytes, so broken, silent and endless
 * answers can be played as well as proper ones. The connection closes after the lambda, which is
 * what ends a body sent without a length. Failures are expected in the error of the response, not
 * as exceptions.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/system/Http.h"
#include "support/Server.h"

using engine::HttpRequest;
using engine::HttpResponse;
using engine::SendHttp;
using testing::HasSubstr;

namespace {

/// Takes what comes until the other side has gone.
void AwaitEnd(int socket) {
  // An answer that returned at once would close the connection; waiting here keeps it open and
  // silent until the client gives up.
  char ignored[1024];
  while (recv(socket, ignored, sizeof ignored, 0) > 0) continue;
}

std::string Text(const Bytes& bytes) { return {bytes.begin(), bytes.end()}; }

}  // namespace

TEST(Http, SendsAndReceives) {
  // Declared before the server, whose lambda writes to it, so that it outlives the server.
  std::string received;
  const Server server([&](int socket, const std::string& request) {
    received = request;
    // "hello hello hello hello", packed
    constexpr std::string_view PACKED(
        "\x1f\x8b\x08\x00\x00\x00\x00\x00\x02\x03\xcb\x48\xcd\xc9\xc9\x57\xc8\x40\x27\x01\xe3\x51\x3d\x8d\x17\x00\x00"
        "\x00",
        28);
    Send(socket, "HTTP/1.1 404 Not here\r\nContent-Encoding: gzip\r\nX-Mood:  fine \r\n\r\n");
    // The packed bytes contain zeros, so PACKED names its length of 28; without it the view would
    // end at the first zero, after 3 bytes.
    Send(socket, PACKED);
  });
  HttpRequest request{.url = server.Url("/a?b=c"), .post = true, .headers = {{"X-Name", "studio"}, {"X-Empty", ""}}};
  request.body = engine::EncodeForm({{"name", "会社 & co"}, {"empty", ""}});
  const HttpResponse response = SendHttp(request);
  EXPECT_EQ(response.error, "");
  // A 404 is a complete answer, so it comes with its status and body and without an error.
  EXPECT_EQ(response.status, 404);
  EXPECT_EQ(Text(response.body), "hello hello hello hello");
  EXPECT_THAT(response.headers, testing::Contains(testing::Pair("X-Mood", "fine")));
  EXPECT_EQ(response.finalUrl, request.url);
  EXPECT_THAT(received, testing::StartsWith("POST /a?b=c HTTP/1.1\r\n"));
  EXPECT_THAT(received, HasSubstr("X-Name: studio\r\n"));
  // libcurl takes a header with nothing after its colon as a wish to leave it out, so an empty
  // value needs a form of its own to be sent at all.
  EXPECT_THAT(received, HasSubstr("X-Empty:\r\n"));
  // A blank becomes %20, not a plus, and the & inside of the value becomes %26, which keeps it
  // apart from the & between two fields.
  EXPECT_THAT(received, testing::EndsWith("\r\n\r\nname=%E4%BC%9A%E7%A4%BE%20%26%20co&empty="));
}

TEST(Http, FollowsRedirectsToWebPagesOnly) {
  const Server server([&](int socket, const std::string& request) {
    // Cuts the path out of a GET line: in "GET /moved HTTP/1.1" the next blank is at 10, which
    // gives 10 - 4 = 6 characters.
    const std::string path = request.substr(4, request.find(' ', 4) - 4);
    const std::string target = path == "/moved" ? "/here" : path == "/round" ? "/round" : "file:///etc/hostname";
    // The server closes each connection. Unless it says so, the next request may still be sent on it.
    Send(socket,
         path == "/here" ? "HTTP/1.1 200 OK\r\n" : "HTTP/1.1 302 Found\r\nX-Old: 1\r\nLocation: " + target + "\r\n");
    Send(socket, "Connection: close\r\nContent-Length: 2\r\n\r\n");
    Send(socket, path == "/here" ? "hi" : "no");
  });
  const HttpResponse moved = SendHttp({.url = server.Url("/moved")});
  EXPECT_EQ(Text(moved.body), "hi");
  EXPECT_EQ(moved.finalUrl, server.Url("/here"));
  // Only Connection and Content-Length of the last answer count; X-Old and Location of the
  // redirect are dropped.
  EXPECT_EQ(moved.headers.size(), 2);
  // This path leads to itself, so only a limit on the number of redirects ends it.
  EXPECT_THAT(SendHttp({.url = server.Url("/round")}).error, HasSubstr("redirects"));
  EXPECT_THAT(SendHttp({.url = server.Url("/file")}).error, HasSubstr("file"));
}

TEST(Http, SaysWhatWentWrong) {
  // error is a part of the expected message. For "cut off", 9 bytes are promised and "half" brings
  // 4, so 5 are missing.
  const struct {
    const char* name;
    Server::Answer answer;
    const char* error;
  } CASES[] = {
      {"cut off", [](int socket, auto) { Send(socket, "HTTP/1.1 200 OK\r\nContent-Length: 9\r\n\r\nhalf"); },
       "5 bytes"},
      {"no answer", [](int, auto) {}, "Empty reply"},
      {"no web server", [](int socket, auto) { Send(socket, "220 mail.example\r\n"); }, "HTTP/0.9"},
      {"silent", [](int socket, auto) { AwaitEnd(socket); }, "timeout"},
      {"endless body",
       [](int socket, auto) {
         const std::string much(10'000, 'x');
         // Without a Content-Length the limit can only be noticed while the body comes in.
         // MSG_NOSIGNAL makes send fail when the client hangs up, where SIGPIPE would end the test
         // program.
         Send(socket, "HTTP/1.1 200 OK\r\n\r\n");
         while (send(socket, much.data(), much.size(), MSG_NOSIGNAL) > 0) continue;
       },
       "longer than 100000 bytes"},
      {"endless headers",
       [](int socket, auto) {
         // The blank line that ends the headers never comes. Each further line has 8 + 90 + 2 =
         // 100 bytes, so about 1000 of them reach the limit.
         Send(socket, "HTTP/1.1 200 OK\r\n");
         const std::string more = "X-More: " + std::string(90, '1') + "\r\n";  // newer libcurls count headers, too
         while (send(socket, more.data(), more.size(), MSG_NOSIGNAL) > 0) continue;
       },
       "longer than 100000 bytes"},
  };
  for (const auto& [name, answer, error] : CASES) {
    SCOPED_TRACE(name);
    const Server server(answer);
    const HttpResponse response = SendHttp({.url = server.Url(), .timeoutMillis = 500, .maxResponseBytes = 100'000});
    // A failed request shows nothing of what had already come, not even the 200 that some of these
    // servers send.
    EXPECT_EQ(response.status, 0);
    EXPECT_TRUE(response.body.empty());
    EXPECT_THAT(response.error, HasSubstr(error));
  }
  EXPECT_THAT(SendHttp({.url = "file:///etc/hostname"}).error, HasSubstr("file"));
  EXPECT_NE(SendHttp({.url = ""}).error, "");
  // The line break would turn one header into two. The error has to name the header and not the
  // connection, so the value is refused whatever the address.
  EXPECT_THAT(SendHttp({.url = "http://127.0.0.1:1", .headers = {{"X-A", "1\r\nX-B: 2"}}}).error, HasSubstr("X-A"));
}

TEST(Http, EndsSoonWhenCancelled) {
  const Server server([](int socket, auto) { AwaitEnd(socket); });
  const HttpRequest request{.url = server.Url()};
  std::chrono::steady_clock::time_point cancelled;
  std::thread canceller([&] {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    // Noted before the flag is set, so the measured time covers all of the reaction.
    cancelled = std::chrono::steady_clock::now();
    *request.cancelled = true;
  });
  EXPECT_EQ(SendHttp(request).error, "interrupted");
  // Taken before the join, so that waiting for the thread is not measured; the join then makes it
  // proper to read what the thread wrote to cancelled.
  const auto end = std::chrono::steady_clock::now();
  canceller.join();
  // It takes 50 ms; a machine that is busy may need longer.
  EXPECT_LT(end - cancelled, std::chrono::milliseconds(500));
}
