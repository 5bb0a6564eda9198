/*
 * Runs queued jobs on threads that are started as demand grows, then posts each job to the main
 * thread for delivery. One mutex guards the queue, the counts, the limit and the thread list.
 * Workers and WaitUntilIdle wait on the same condition variable, so notifications go to all of
 * them.
 */
#include "engine/tasks/TaskPool.h"

#include <algorithm>

namespace Engine {

// Gives 2 to 8 threads: 4 cores make 3, and an unknown count, reported as 0, makes 2.
TaskPool::TaskPool(App& app) : TaskPool(app, std::clamp(std::thread::hardware_concurrency(), 3u, 9u) - 1) {}
TaskPool::TaskPool(App& app, size_t maxThreads) : mainThread_(app.GetMainThread()), maxThreads_(maxThreads) {}

TaskPool::~TaskPool() {
  {
    std::lock_guard guard(lock_);
    isStopping_ = true;
    std::erase_if(waiting_, [](auto& job) { return !job->isDoneAtEnd; });
  }
  changed_.notify_all();
  for (auto& thread : threads_) thread.join();
}

void TaskPool::Run(std::shared_ptr<BackgroundJob> job) {
  std::lock_guard guard(lock_);
  if (job->mayNeverEnd) ++maxThreads_;
  waiting_.push_back(std::move(job));
  if (runningCount_ + waiting_.size() > threads_.size() && threads_.size() < maxThreads_) {
    threads_.emplace_back([this] { RunJobs(); });
  }
  changed_.notify_all();
}

void TaskPool::WaitUntilIdle() {
  std::unique_lock guard(lock_);
  changed_.wait(guard, [this] { return waiting_.empty() && runningCount_ == 0; });
}

void TaskPool::RunJobs() {
  std::unique_lock guard(lock_);
  while (true) {
    changed_.wait(guard, [this] { return isStopping_ || !waiting_.empty(); });
    if (waiting_.empty()) return;
    auto job = std::move(waiting_.front());
    waiting_.pop_front();
    ++runningCount_;
    guard.unlock();

    job->Work();
    // Posting empties `job`, so the flag is read first.
    const bool hadOwnThread = job->mayNeverEnd;
    mainThread_->Post([job = std::move(job)] { job->Deliver(); });

    guard.lock();
    if (hadOwnThread) --maxThreads_;
    --runningCount_;
    changed_.notify_all();
  }
}

}  // namespace Engine
