#pragma once
#include <curl/curl.h>

#include <atomic>
#include <chrono>
#include <cstdio>
#include <memory>
#include <string>

#include "engine/net/Http.h"

namespace Engine {

using CurlMulti = std::unique_ptr<CURLM, decltype(&curl_multi_cleanup)>;
CurlMulti NewCurlMulti();

// One exchange. The thread that runs it owns everything but the atomics until `isDone`, which is set and read
// on the main thread.
struct HttpCall::Transfer {
  explicit Transfer(HttpRequest request) : request(std::move(request)) {}
  ~Transfer();
  Transfer(const Transfer&) = delete;

  CURL* Prepare();                               // a handle that is ready to go; it stays ours
  void Finish(CURLcode code);                    // fills the outcome; a saved file takes its place
  bool IsKeptOut() const { return isKeptOut_; }  // of a private server

  HttpRequest request;
  HttpResponse response;
  bool isDone = false;

  std::atomic<bool> isDropped{false};
  std::atomic<int64_t> sentBytes{0}, bytesToSend{0}, receivedBytes{0}, bytesToReceive{0};

 private:
  static size_t TakeHeader(char* data, size_t size, size_t count, void* transfer);
  static size_t TakeBody(char* data, size_t size, size_t count, void* transfer);
  static int TakeProgress(void* transfer, curl_off_t toReceive, curl_off_t received, curl_off_t toSend,
                          curl_off_t sent);
  static curl_socket_t OpenSocket(void* transfer, curlsocktype purpose, curl_sockaddr* to);
  static int CheckConnection(void* transfer, char* address, char* ownAddress, int port, int ownPort);
  bool MayReach(const std::string& address, const std::string& ownAddress, const std::string& port);
  bool IsUnanswered() const;  // for longer than the request allows
  bool IsSilent();
  void PrepareBody();
  void PrepareHeaders();
  bool KeepBody(const char* data, size_t size);
  bool SaveBody(const char* data, size_t size);
  HttpOutcome OutcomeOf(CURLcode code);
  void CompleteFile();

  std::unique_ptr<CURL, decltype(&curl_easy_cleanup)> handle_{nullptr, curl_easy_cleanup};
  std::unique_ptr<curl_slist, decltype(&curl_slist_free_all)> headers_{nullptr, curl_slist_free_all};
  std::unique_ptr<curl_mime, decltype(&curl_mime_free)> parts_{nullptr, curl_mime_free};
  std::unique_ptr<FILE, decltype(&fclose)> file_{nullptr, fclose};
  std::chrono::steady_clock::time_point start_, lastMoved_;
  int64_t movedBytes_ = 0;  // as many as had moved by `lastMoved_`
  bool hasAnswered_ = false;
  bool isKeptOut_ = false;
  std::string temporaryPath_;
  int64_t keptBytes_ = 0;
  std::string fileError_;
  char errorText_[CURL_ERROR_SIZE] = "";
};

}  // namespace Engine
