/*
 * Moves transfers between two threads around one libcurl multi handle. Start queues a transfer
 * under `lock_`; the worker takes the queue over, adds the handles to libcurl and keeps them in
 * `running_`, which needs no lock because it alone uses it. A finished transfer is completed on
 * the worker, then marked done by a task on the main thread, where the input phase runs the
 * waiting callbacks.
 */
#include "engine/net/HttpClient.h"

#include <algorithm>

#include "engine/base/Logger.h"

namespace Engine {

HttpClient::HttpClient(App& app)
    : frames_(app.On(Phase::Input, [this] { DeliverReplies(); })),
      mainThread_(app.GetMainThread()),
      multi_(NewCurlMulti()),
      thread_([this] { RunTransfers(); }) {}

HttpClient::~HttpClient() {
  // The flag comes before the wake-up, so that the worker finds it set when its poll returns.
  isStopping_ = true;
  Wake();
  thread_.join();
}

void HttpClient::Start(TransferPointer transfer) {
  {
    std::lock_guard guard(lock_);
    started_.push_back(std::move(transfer));
  }
  Wake();
}

void HttpClient::Wake() { curl_multi_wakeup(multi_.get()); }

void HttpClient::Deliver(Component& owner, HttpCall call, std::function<void(HttpResponse&)> done) {
  replies_.push_back({owner, std::move(call), std::move(done)});
}

void HttpClient::DeliverReplies() {
  std::erase_if(replies_, [](const Reply& reply) { return !reply.owner || reply.owner->IsDestroyed(); });
  auto firstDone = std::stable_partition(replies_.begin(), replies_.end(),
                                         [](const Reply& reply) { return !reply.call.IsDone(); });
  // Finished replies leave `replies_` before any callback runs: one that calls Deliver would
  // otherwise change the vector during the loop.
  std::vector<Reply> finished(std::make_move_iterator(firstDone), std::make_move_iterator(replies_.end()));
  replies_.erase(firstDone, replies_.end());
  for (Reply& reply : finished) {
    if (!reply.owner || reply.owner->IsDestroyed()) continue;  // an earlier reply may have ended it
    try {
      reply.done(reply.call.Response());
    } catch (const std::exception& failure) {
      Logger::Exception(std::string("reply to a request: ") + failure.what());
    }
  }
}

void HttpClient::RunTransfers() {
  while (!isStopping_) {
    TakeStarted();
    RemoveDropped();
    int running = 0;
    curl_multi_perform(multi_.get(), &running);
    TakeFinished();
    // Sleeps up to a second unless bytes arrive or Wake is called.
    curl_multi_poll(multi_.get(), nullptr, 0, 1000, nullptr);
  }
  while (!running_.empty()) Remove(running_.back().handle);
}

void HttpClient::TakeStarted() {
  std::vector<TransferPointer> started;
  {
    std::lock_guard guard(lock_);
    started.swap(started_);
  }
  for (auto& transfer : started) {
    if (transfer->isDropped) continue;
    CURL* handle = transfer->Prepare();
    curl_multi_add_handle(multi_.get(), handle);
    running_.push_back({handle, std::move(transfer)});
  }
}

void HttpClient::RemoveDropped() {
  // Backwards, because Remove erases the entry at `i`.
  for (size_t i = running_.size(); i-- > 0;) {
    if (running_[i].transfer->isDropped) Remove(running_[i].handle);
  }
}

void HttpClient::TakeFinished() {
  int left = 0;
  while (CURLMsg* message = curl_multi_info_read(multi_.get(), &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    CURL* handle = message->easy_handle;
    CURLcode code = message->data.result;
    auto found =
        std::find_if(running_.begin(), running_.end(), [&](auto& run) { return run.handle == handle; });
    // This copy keeps the transfer alive while Remove erases its entry. The handle has to leave
    // the multi handle before Finish destroys it.
    TransferPointer transfer = found->transfer;
    Remove(handle);
    transfer->Finish(code);
    mainThread_->Post([transfer] { transfer->isDone = true; });
  }
}

void HttpClient::Remove(CURL* handle) {
  curl_multi_remove_handle(multi_.get(), handle);
  std::erase_if(running_, [&](auto& run) { return run.handle == handle; });
}

}  // namespace Engine
