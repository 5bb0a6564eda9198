#pragma once
#include <condition_variable>
#include <deque>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/scene/App.h"

namespace Engine {

// One piece of work for another thread. It is always destroyed on the main thread.
class BackgroundJob {
 public:
  virtual ~BackgroundJob() = default;
  virtual void Work() = 0;     // on another thread
  virtual void Deliver() = 0;  // afterwards, on the main thread

  bool isDoneAtEnd = false;  // also when the app ends before its turn
  bool mayNeverEnd = false;  // such as on a share that keeps silent: it takes no thread from the others
};

// The threads for work that would hold up a frame. An app service; most callers want Background.h.
class TaskPool {
 public:
  explicit TaskPool(App& app);
  TaskPool(App& app, size_t maxThreads);
  ~TaskPool();  // waits for the jobs that run and drops those that wait, unless they are done at the end
  TaskPool(const TaskPool&) = delete;

  void Run(std::shared_ptr<BackgroundJob> job);
  // Blocks until no job runs or waits; the next frame delivers the results. For tests and tools.
  void WaitUntilIdle();

 private:
  void RunJobs();

  std::shared_ptr<MainThread> mainThread_;
  std::mutex lock_;
  std::condition_variable changed_;
  std::deque<std::shared_ptr<BackgroundJob>> waiting_;
  size_t runningCount_ = 0;
  bool isStopping_ = false;
  size_t maxThreads_;
  std::vector<std::thread> threads_;  // started when first needed
};

}  // namespace Engine
