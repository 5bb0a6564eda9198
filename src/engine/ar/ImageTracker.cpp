#include "engine/ar/ImageTracker.h"

#include <algorithm>
#include <optional>

#include "engine/ar/ARSession.h"
#include "engine/ar/ImageFinder.h"
#include "engine/tasks/Background.h"

namespace Engine {
namespace {

// Small differences are the measurement's, large ones are movements.
ARPose Smoothed(const ARPose& last, const ARPose& now) {
  constexpr float smallMove = 0.03f, smallTurn = 12;  // metres, degrees
  float difference = std::max(glm::distance(last.position, now.position) / smallMove,
                              AngleBetween(last.rotation, now.rotation) / smallTurn);
  float part = std::clamp(difference, 0.15f, 1.0f);
  return {glm::mix(last.position, now.position, part), glm::slerp(last.rotation, now.rotation, part)};
}

}  // namespace

ARPose TrackedImage::Standing() const { return {pose.position, pose.rotation * FromEuler({-90, 0, 0})}; }

struct ImageTracker::Work {
  std::vector<ImageTarget> targets;
  std::vector<std::optional<size_t>> images;  // by target: its place in the list of images
  std::vector<double> lastSeen;               // by image
  std::shared_ptr<ImageFinder> finder;        // another thread has it while `isBusy`
  bool isBusy = false;
};

void ImageTracker::SetTargets(std::vector<ImageTarget> targets) {
  OnComponentDisabled();
  images_->clear();
  auto work = std::make_shared<Work>();
  work->targets = std::move(targets);
  work->images.resize(work->targets.size());
  work->isBusy = true;
  *work_ = work;
  using Finder = std::shared_ptr<ImageFinder>;
  RunInBackground(
      *this, [targets = work->targets]() -> Result<Finder> { return std::make_shared<ImageFinder>(targets); },
      [work](Result<Finder> finder) {
        if (!finder) return Logger::Error("Images to look for: " + finder.Error());
        work->finder = finder.Take();
        work->isBusy = false;
      });
}

void ImageTracker::OnComponentDisabled() {
  for (size_t i = 0; i < images_->size(); ++i) Lose(i);
}

void ImageTracker::Lose(size_t image) {
  TrackedImage& lost = (*images_)[image];
  if (!std::exchange(lost.isTracked, false)) return;
  Lost.Raise(TrackedImage(lost));
}

void ImageTracker::OnUpdate() {
  auto work = *work_;
  if (!work) return;
  double now = GetApp().Time().Now();
  for (size_t i = 0; i < images_->size(); ++i) {
    if (now - work->lastSeen[i] > patience) Lose(i);
  }
  if (*work_ != work || work->isBusy || work->targets.empty()) return;
  ARSnapshot snapshot = GetApp().Service<ARSession>().TakeSnapshot();
  if (snapshot.picture.IsEmpty()) return;
  work->isBusy = true;
  using Sightings = std::vector<ImageFinder::Sighting>;
  RunInBackground(
      *this,
      [finder = work->finder, snapshot = std::move(snapshot)]() -> Result<Sightings> {
        return finder->Look(snapshot);
      },
      [this, work](const Result<Sightings>& sightings) {
        work->isBusy = false;
        if (!sightings) return Logger::Error("Looking for images: " + sightings.Error());
        for (auto& [target, pose] : *sightings) {
          if (*work_ == work && IsActiveAndEnabled()) See(target, pose);
        }
      });
}

void ImageTracker::See(size_t target, const ARPose& pose) {
  Work& work = **work_;
  if (!work.images[target]) {
    const ImageTarget& source = work.targets[target];
    float height = source.width * float(source.picture->height) / float(source.picture->width);
    work.images[target] = images_->size();
    images_->push_back({source.name, {source.width, height}, pose, false});
    work.lastSeen.push_back(0);
  }
  size_t number = *work.images[target];
  TrackedImage& image = (*images_)[number];
  work.lastSeen[number] = GetApp().Time().Now();
  image.pose = image.isTracked ? Smoothed(image.pose, pose) : pose;
  bool isNew = !std::exchange(image.isTracked, true);
  (isNew ? Found : Moved).Raise(TrackedImage(image));
}

}  // namespace Engine
