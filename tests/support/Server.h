/*
 * Answers HTTP requests on the loopback address from a background thread, so that a test can talk
 * to a real socket. The constructor listens before it starts the thread; Run then accepts a
 * connection, reads one request, hands both to the answer and closes the socket.
 */
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <string_view>
#include <thread>

// Without MSG_NOSIGNAL a client that has hung up would end the test program by SIGPIPE.
inline void Send(int socket, std::string_view text) { send(socket, text.data(), text.size(), MSG_NOSIGNAL); }

/// A whole answer.
inline void SendOk(int socket, std::string_view body) {
  Send(socket, "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n");
  Send(socket, body);
}

/// A web server on this machine for one connection after another.
class Server {
 public:
  /// Gets each request whole and writes whatever it likes.
  using Answer = std::function<void(int socket, const std::string& request)>;

  explicit Server(Answer answer) : answer_(std::move(answer)) {
    // The port stays 0, so the system picks a free one, and getsockname reads it back for the URL.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
    listen(listener_, 8);
    url_ = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    thread_ = std::thread([this] { Run(); });
  }
  ~Server() {
    // On Linux this wakes the waiting accept, which fails and so ends Run; closing comes after the
    // thread has stopped using the socket.
    shutdown(listener_, SHUT_RDWR);
    thread_.join();
    close(listener_);
  }

  std::string Url(const std::string& path = "/") const { return url_ + path; }

 private:
  void Run() {
    for (int socket = 0; (socket = accept(listener_, nullptr, nullptr)) >= 0; close(socket)) {
      answer_(socket, ReadRequest(socket));
    }
  }

  static std::string ReadRequest(int socket) {
    std::string request;
    std::size_t length = std::string::npos;
    char part[1024];
    while (request.size() < length) {
      const ssize_t count = recv(socket, part, sizeof part, 0);
      if (count <= 0) break;
      request.append(part, count);
      const std::size_t end = request.find("\r\n\r\n"), body = request.find("Content-Length: ");
      // With a header end at 60 and Content-Length 5, reading goes on to 60 + 4 + 5 = 69 bytes.
      if (end != std::string::npos) length = end + 4 + (body < end ? std::stoul(request.substr(body + 16)) : 0);
    }
    return request;
  }

  const Answer answer_;
  const int listener_ = socket(AF_INET, SOCK_STREAM, 0);
  std::string url_;
  std::thread thread_;
};
