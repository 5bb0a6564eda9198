#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <typeindex>
#include <utility>
#include <vector>

#include "core/Engine.h"
#include "core/state/AsyncProcessor.h"
#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/events/Subscription.h"
#include "engine/scene/App.h"

namespace Mokura {

// Where something that is shown or played comes from.
struct FetchSource {
  std::string path;                    // the file in which the device keeps it; empty: it isn't kept
  std::vector<std::string> addresses;  // asked one after another until one gives something good
  std::string packedPath = "";         // a file that came with the app, for when the device has none
  bool isRenewal = false;              // an older one is in use: servers get little time
};

// How far a download is.
struct FetchProgress {
  float share = 0;                  // from 0 to 1
  int64_t received = 0, total = 0;  // bytes; a total of 0: not known
  operator float() const { return share; }
};

// Fetches pictures, sounds, videos and packages: what somebody still uses, else the device's file, else the
// addresses. Only what could be read is kept on the device; a file there that can't be read stays until a
// good one has arrived, for it may be all that there is. Equal requests share one answer. An app service:
//
//   auto read = [](Bytes file) -> Result<TexturePtr> { ... };  // on another thread: no scene, no Ref
//   picture_ = fetcher.Fetch({path, {address}}, read, [this](const Result<TexturePtr>& picture) { ... });
//
// The answer arrives on the main thread, only while the subscription lives: whoever keeps it in one member
// never gets an old answer after a newer request. "error get data": nothing has arrived. Equal places must be
// read in equal ways.
class Fetcher {
 public:
  using OnProgress = std::function<void(const FetchProgress&)>;  // while something is downloaded
  template <class Read>
  using Answer = std::invoke_result_t<Read, Bytes>;  // a Result<std::shared_ptr<...>>

  explicit Fetcher(App& app) : app_(app) {}
  Fetcher(const Fetcher&) = delete;

  // `done` runs before this returns when the thing is in use already.
  template <class Read>
  Subscription Fetch(FetchSource source, Read read, std::function<void(const Answer<Read>&)> done,
                     OnProgress onProgress = {}) {
    using Shared = std::remove_cvref_t<decltype(*std::declval<Answer<Read>&>())>;
    using Thing = typename Shared::element_type;
    auto readAny = [read](Bytes file) -> AnyAnswer {
      Answer<Read> answer = read(std::move(file));
      if (!answer) return answer.AsFailure();
      return std::shared_ptr<void>(answer.Take());
    };
    auto doneAny = [done](const AnyAnswer& answer) {
      done(answer ? Answer<Read>(std::static_pointer_cast<Thing>(*answer))
                  : Answer<Read>(answer.AsFailure()));
    };
    return Start({std::move(source), typeid(Thing), readAny, {}}, doneAny, std::move(onProgress));
  }

  // In a routine: `Result<TexturePtr> picture = co_await fetcher.Get(source, read);`
  template <class Read>
  auto Get(FetchSource source, Read read, OnProgress onProgress = {}) {
    auto answer = std::make_shared<std::optional<Answer<Read>>>();
    auto take = [answer](const Answer<Read>& arrived) { *answer = arrived; };
    Subscription request = Fetch(std::move(source), read, take, std::move(onProgress));
    return Wait<Answer<Read>>(answer, std::move(request));
  }

  // For large things that are used from their file. The source needs a path; `done` gets that of the file.
  Subscription FetchFile(FetchSource source, std::function<Result<void>(const std::string& path)> check,
                         std::function<void(const Result<std::string>&)> done, OnProgress onProgress = {});

 private:
  template <class T>
  struct Wait : Until {
    Wait(std::shared_ptr<std::optional<T>> answer, Subscription request)
        : Until(std::function<bool()>([answer] { return answer->has_value(); })),
          answer(answer),
          request(std::move(request)) {}
    T await_resume() { return std::move(**answer); }
    std::shared_ptr<std::optional<T>> answer;
    Subscription request;
  };

  using AnyAnswer = Result<std::shared_ptr<void>>;
  using AnyDone = std::function<void(const AnyAnswer&)>;
  struct Request {
    FetchSource source;
    std::type_index type;
    std::function<AnyAnswer(Bytes)> read;                        // of things in memory
    std::function<Result<void>(const std::string& path)> check;  // of files
  };
  struct Job;
  using JobPointer = std::shared_ptr<Job>;
  using Key = std::pair<std::type_index, std::string>;

  Subscription Start(Request request, AnyDone done, OnProgress onProgress);
  Routine Run(JobPointer job);
  Routine ReadFile(JobPointer job, std::string path);
  Routine Download(JobPointer job, std::string address);
  void Finish(Job& job);

  App& app_;
  Ref<AsyncProcessor> runner_;
  std::map<Key, JobPointer> jobs_;
  std::map<Key, std::weak_ptr<void>> inUse_;
  int downloadCount_ = 0;
};

}  // namespace Mokura
