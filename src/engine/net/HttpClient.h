#pragma once
#include <curl/curl.h>

#include <atomic>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/net/HttpTransfer.h"
#include "engine/scene/App.h"

namespace Engine {

// Runs all exchanges on one thread of its own. An app service behind Http.h.
class HttpClient {
 public:
  using TransferPointer = std::shared_ptr<HttpCall::Transfer>;

  explicit HttpClient(App& app);
  ~HttpClient();  // breaks off whatever still runs
  HttpClient(const HttpClient&) = delete;

  void Start(TransferPointer transfer);
  void Wake();  // a transfer was dropped
  void Deliver(Component& owner, HttpCall call, std::function<void(HttpResponse&)> done);

 private:
  struct Reply {
    Ref<Component> owner;
    HttpCall call;
    std::function<void(HttpResponse&)> done;
  };

  void DeliverReplies();
  // On the worker thread.
  void RunTransfers();
  void TakeStarted();
  void RemoveDropped();
  void TakeFinished();
  void Remove(CURL* handle);

  struct Running {
    CURL* handle;
    TransferPointer transfer;
  };

  std::vector<Reply> replies_;
  Subscription frames_;

  std::shared_ptr<MainThread> mainThread_;
  CurlMulti multi_;
  std::vector<Running> running_;  // of the worker thread
  std::mutex lock_;
  std::vector<TransferPointer> started_;
  std::atomic<bool> isStopping_{false};
  std::thread thread_;
};

}  // namespace Engine
