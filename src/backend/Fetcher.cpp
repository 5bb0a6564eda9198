/*
 * Gets a thing from the first place that has a readable one: what is in use, the stored file, the
 * packed file, then each address in order. Start joins a request to the running job with the same
 * key or begins a new one, Run goes through the places, and Finish answers whoever still listens.
 * Files are read, checked and written in the background on copies of the request, while jobs and
 * maps are changed only outside those tasks.
 */
#include "backend/Fetcher.h"

#include "backend/FromApp.h"
#include "backend/Locations.h"
#include "backend/Patience.h"
#include "engine/base/Guarded.h"
#include "engine/net/Http.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

constexpr int MaxDownloads = 8;  // at once

// Holds one place among the downloads for as long as it lives, so that an early co_return gives
// the place back too.
class Counted {
 public:
  explicit Counted(int& count) : count_(count) { ++count_; }
  ~Counted() { --count_; }
  Counted(const Counted&) = delete;

 private:
  int& count_;
};

}  // namespace

// One fetch, shared by all who asked for the same key. It is over when the thing is found or when
// nobody listens any more.
struct Fetcher::Job {
  struct Listener {
    AnyDone done;
    OnProgress onProgress;
  };

  Key key;
  Request request;
  std::map<int, Listener> listeners;
  // Only counts up, so an old subscription can't remove a newer listener.
  int nextListener = 0;
  std::shared_ptr<void> thing;
  Failure failure{"error get data"};  // unless something arrived that can't be read
  bool arrived = false;

  bool IsOver() const { return thing || listeners.empty(); }
  // The first unreadable answer decides the failure: if the stored file gives "A" and an address
  // then gives "B", listeners hear "A". A later good answer still wins over both.
  void Take(AnyAnswer answer) {
    if (answer) {
      thing = answer.Take();
    } else if (!arrived) {
      failure = answer.AsFailure();
    }
    arrived = true;
  }
};

Subscription Fetcher::Start(Request request, AnyDone done, OnProgress onProgress) {
  const FetchSource& source = request.source;
  // The path identifies a thing, or the first address if it isn't kept. Two requests with equal
  // type and path share a job even if their addresses differ; the first one's are used.
  Key key(request.type, source.path.empty() && !source.addresses.empty() ? source.addresses[0] : source.path);
  if (auto known = inUse_.find(key); known != inUse_.end()) {
    if (std::shared_ptr<void> thing = known->second.lock()) {
      done(thing);
      return {};
    }
  }

  JobPointer& running = jobs_[key];
  bool isNew = !running;
  if (isNew) running = std::make_shared<Job>(Job{.key = key, .request = std::move(request)});
  // A pointer of its own, because `running` refers to an entry that Finish erases.
  JobPointer job = running;
  int number = job->nextListener++;
  // Must come before the routine starts: a job without listeners counts as over.
  job->listeners[number] = {std::move(done), std::move(onProgress)};
  if (isNew) {
    if (!runner_) runner_ = app_.CreateObject("Fetcher").AddComponent<AsyncProcessor>();
    runner_->StartRoutine(Run(job));
  }
  // The weak pointer keeps a subscription from prolonging the job. When the last listener goes,
  // the job stops at its next look at IsOver.
  return Subscription([job = std::weak_ptr(job), number] {
    if (JobPointer living = job.lock()) living->listeners.erase(number);
  });
}

Subscription Fetcher::FetchFile(FetchSource source,
                                std::function<Result<void>(const std::string& path)> check,
                                std::function<void(const Result<std::string>&)> done, OnProgress onProgress) {
  assert(!source.path.empty());
  auto doneAny = [done = std::move(done)](const AnyAnswer& answer) {
    done(answer ? Result<std::string>(*std::static_pointer_cast<std::string>(*answer))
                : Result<std::string>(answer.AsFailure()));
  };
  return Start({std::move(source), typeid(std::string), {}, std::move(check)}, doneAny,
               std::move(onProgress));
}

Routine Fetcher::Run(JobPointer job) {
  const FetchSource& source = job->request.source;
  co_await ReadFile(job, source.path);
  if (!job->IsOver()) co_await ReadFile(job, source.packedPath);
  for (const std::string& address : source.addresses) {
    if (job->IsOver()) break;
    // An address that stands for a packed file is read from there and takes no download place.
    Result<std::string> packed = Locations::PackedFile(address);
    co_await (packed ? ReadFile(job, *packed) : Download(job, address));
  }
  // Needed even when nobody listens, or later requests would join a job that no longer runs.
  Finish(*job);
}

Routine Fetcher::ReadFile(JobPointer job, std::string path) {
  if (path.empty()) co_return;
  auto read = [request = job->request, path]() -> std::optional<AnyAnswer> {
    // A missing file is no failure: the job learns nothing and goes on to the next place.
    if (!Files::Exists(path)) return std::nullopt;
    AnyAnswer answer = Failure{};
    if (request.check) {
      Result<void> checked = request.check(path);
      answer = checked ? AnyAnswer(std::make_shared<std::string>(path)) : AnyAnswer(checked.AsFailure());
    } else {
      Result<Bytes> file = Files::Read(path);
      if (!file) return AnyAnswer(file.AsFailure());
      answer = request.read(file.Take());
    }
    if (!answer) Logger::Warning("can't be read: " + path + ": " + answer.Error());
    return answer;
  };
  std::optional<AnyAnswer> answer = co_await InBackground(read);
  if (answer) job->Take(std::move(*answer));
}

Routine Fetcher::Download(JobPointer job, std::string address) {
  auto& patience = app_.Service<Patience>();
  auto isFree = [this] { return downloadCount_ < MaxDownloads; };
  co_await Until(isFree);
  std::optional<Counted> place(downloadCount_);
  // Listeners may have left during the wait for a place.
  if (job->IsOver() || patience.IsInVain(address)) co_return;

  const Request& request = job->request;
  HttpRequest question = FromShownProject(address);
  // What gets checked arrives in a temporary file, so the stored one stays untouched until the new
  // one has passed.
  std::string arriving = request.check ? Files::TemporaryFor(request.source.path) : "";
  question.savePath = arriving;
  patience.Limit(question, request.source.isRenewal);
  HttpCall call(std::move(question));
  while (!call.IsDone()) {
    if (job->IsOver()) co_return;
    HttpProgress now = call.Progress();
    // A callback may drop subscriptions, which erases from the job's map; the loop runs over a
    // copy and skips those that are gone.
    auto listeners = job->listeners;  // one report may end the wait of others
    for (auto& [number, listener] : listeners) {
      if (!listener.onProgress || !job->listeners.contains(number)) continue;
      listener.onProgress({now.received, now.receivedBytes, now.bytesToReceive});
    }
    co_await NextFrame();
  }
  // Given back before the reading, so that slow reading doesn't hold up other downloads.
  place.reset();
  patience.Note(address, call.Response());
  if (!call.Response().Ok()) {
    Logger::Warning("error: " + call.Response().error + " from " + address);
    co_return;
  }

  auto readAndKeep = [request, arriving, file = std::move(call.Response().body)]() mutable -> AnyAnswer {
    const std::string& path = request.source.path;
    if (request.check) {
      Result<void> checked = request.check(arriving);
      // A failed move counts like a failed check: the temporary file is deleted and the failure
      // returned.
      if (checked) checked = Files::Move(arriving, path);
      if (checked) return std::shared_ptr<void>(std::make_shared<std::string>(path));
      if (Result<void> deleted = Files::Delete(arriving); !deleted) Logger::Error(deleted.Error());
      return checked.AsFailure();
    }
    if (path.empty()) return request.read(std::move(file));
    // Reads a copy, since the bytes are still needed for the file.
    AnyAnswer answer = request.read(file);
    if (!answer) return answer;
    // A failed write is only logged; the thing in memory is good and is still handed out.
    if (Result<void> kept = Files::Write(path, file); !kept) Logger::Error(kept.Error());
    return answer;
  };
  AnyAnswer answer = co_await InBackground(std::move(readAndKeep));
  if (!answer) Logger::Warning("can't be read: " + address + ": " + answer.Error());
  job->Take(std::move(answer));
}

void Fetcher::Finish(Job& job) {
  std::erase_if(inUse_, [](auto& entry) { return entry.second.expired(); });
  // Erased before the answers go out, so a callback that asks again doesn't join this finished
  // job.
  jobs_.erase(job.key);
  // A weak entry: the thing lives only as long as somebody uses it.
  if (job.thing) inUse_[job.key] = job.thing;
  AnyAnswer answer = job.thing ? AnyAnswer(job.thing) : AnyAnswer(job.failure);
  while (!job.listeners.empty()) {  // one answer may end the wait for others
    // Taken out before it is called, so that a callback ending its own subscription doesn't
    // destroy itself while running.
    AnyDone done = std::move(job.listeners.begin()->second.done);
    job.listeners.erase(job.listeners.begin());
    Guarded("Fetcher", "answer", [&] { done(answer); });
  }
}

}  // namespace Mokura
