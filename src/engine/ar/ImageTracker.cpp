/*
 * Keeps a list of targets and one of images, and runs one look after the other. A target is first
 * learned in the background and joins the looks once its `known` is set. An update without a look
 * under way hands a snapshot and the learned targets to the finder; what comes back becomes
 * images, raises Found or Moved, and lets go of what has been out of sight too long. The tasks
 * share `Work` by pointer, so it outlives its removal from the tracker while one still runs.
 */
#include "engine/ar/ImageTracker.h"

#include <algorithm>

#include "engine/ar/ARSession.h"
#include "engine/ar/ImageFinder.h"
#include "engine/tasks/Background.h"

namespace Engine {
namespace {

// Small differences are the measurement's, large ones are movements.
ARPose Smoothed(const ARPose& last, const ARPose& now) {
  constexpr float smallMove = 0.03f, smallTurn = 12;  // metres, degrees
  // The larger share counts: 0.015 m and 3 degrees give max(0.5, 0.25), so the pose goes halfway.
  float difference = std::max(glm::distance(last.position, now.position) / smallMove,
                              AngleBetween(last.rotation, now.rotation) / smallTurn);
  // The lower bound lets even tiny differences add up to the measured pose in time; from 3 cm or
  // 12 degrees on, the new pose is taken whole and nothing lags.
  float part = std::clamp(difference, 0.15f, 1.0f);
  return {glm::mix(last.position, now.position, part), glm::slerp(last.rotation, now.rotation, part)};
}

float ShapeOf(const ImageTarget& target) {  // its height in widths
  // A target without a picture ends here too, so the division below has one to read. A picture of
  // 400 x 300 gives 0.75.
  bool isSquare = target.isCode || !target.picture;
  return isSquare ? 1.0f : float(target.picture->height) / float(target.picture->width);
}

}  // namespace

ARPose TrackedImage::Standing() const { return {pose.position, pose.rotation * FromEuler({-90, 0, 0})}; }

struct ImageTracker::Target {
  ImageTarget source;  // without its picture: there may be hundreds
  float shape;
  // Tells a target from a later one of the same name, so that a late result can't land on its
  // successor.
  int number;                     // never used again
  ImageFinder::KnownPtr known{};  // once another thread has looked at its picture
  double lastSeen = 0;
};

struct ImageTracker::Work {
  std::vector<Target> targets;
  int lastNumber = 0;
  ImageFinder finder;  // another thread has it while `isBusy`
  bool isBusy = false;

  // The pointer leads into `targets` and holds only until one is added or erased.
  template <class Function>
  Target* Find(Function isWanted) {
    auto found = std::find_if(targets.begin(), targets.end(), isWanted);
    return found == targets.end() ? nullptr : &*found;
  }
};

void ImageTracker::SetTargets(std::vector<ImageTarget> targets) {
  // Starts from the front each time, as handlers of Lost may change the list. The name is copied
  // because RemoveTarget erases the target that owns it.
  while (*work_ && !(*work_)->targets.empty())
    RemoveTarget(std::string((*work_)->targets.front().source.name));
  for (ImageTarget& target : targets) AddTarget(std::move(target));
}

void ImageTracker::AddTarget(ImageTarget target) {
  RemoveTarget(target.name);
  if (!*work_) *work_ = std::make_shared<Work>();
  auto work = *work_;
  int number = ++work->lastNumber;
  work->targets.push_back({target, ShapeOf(target), number});
  // The shape has been taken by now, and the task below has its own copy with the picture.
  work->targets.back().source.picture = nullptr;
  RunInBackground(
      *this, [target]() -> Result<ImageFinder::KnownPtr> { return ImageFinder::Learn(target); },
      [work, number, name = target.name](const Result<ImageFinder::KnownPtr>& known) {
        if (known) {
          // The target may have been removed or replaced meanwhile; then its number isn't found
          // and the result is dropped.
          Target* added = work->Find([&](const Target& each) { return each.number == number; });
          if (added) added->known = *known;
        } else {
          Logger::Error("The picture of " + name + ": " + known.Error());
          std::erase_if(work->targets, [&](const Target& each) { return each.number == number; });
        }
      });
}

bool ImageTracker::IsLearning(const std::string& name) const {
  if (!*work_) return false;
  Target* target = (*work_)->Find([&](const Target& each) { return each.source.name == name; });
  return target && !target->known;
}

void ImageTracker::RemoveTarget(const std::string& name) {
  if (!*work_) return;
  std::erase_if((*work_)->targets, [&](const Target& target) { return target.source.name == name; });
  auto image = std::find_if(images_->begin(), images_->end(), [&](auto& each) { return each.name == name; });
  if (image == images_->end()) return;
  // Taken out of the list before Lost is raised, so handlers may change the list without touching
  // what Lose works on.
  TrackedImage removed = std::move(*image);
  images_->erase(image);
  Lose(removed);
}

void ImageTracker::OnComponentDisabled() {
  for (size_t i = 0; i < images_->size(); ++i) Lose((*images_)[i]);
}

void ImageTracker::Lose(TrackedImage& image) {
  // The exchange raises Lost once for each loss, and handlers get a copy that stays valid when the
  // list changes.
  if (std::exchange(image.isTracked, false)) Lost.Raise(TrackedImage(image));
}

void ImageTracker::OnUpdate() {
  auto work = *work_;
  if (!work || work->isBusy) return;
  std::vector<ImageFinder::KnownPtr> known;
  for (const Target& target : work->targets) {
    if (target.known) known.push_back(target.known);
  }
  if (known.empty()) return;
  ARSnapshot snapshot = GetApp().Service<ARSession>().TakeSnapshot();
  if (snapshot.picture.IsEmpty()) return;
  // Set after the last early return, since only the end of a look clears it.
  work->isBusy = true;
  using Sightings = std::vector<ImageFinder::Sighting>;
  RunInBackground(
      *this,
      [work, known, snapshot = std::move(snapshot)]() -> Result<Sightings> {
        return work->finder.Look(snapshot, known);
      },
      [this, work, taken = GetApp().Time().Now()](const Result<Sightings>& sightings) {
        work->isBusy = false;
        if (!sightings) return Logger::Error("Looking for images: " + sightings.Error());
        for (auto& [known, pose, code, photoLean] : *sightings) {
          // Searched anew for each sighting, by what was learned: handlers may have changed the
          // targets, and one replaced during the look has another `known`.
          Target* target = work->Find([&known](const Target& each) { return each.known == known; });
          if (target && IsActiveAndEnabled()) See(*target, pose, code, photoLean);
        }
        LoseUnseen(taken);
        isAnyTooFar = IsActiveAndEnabled() && work->finder.SeesSmallImages();
      });
}

// Only a finished look tells that something is out of sight: on a busy machine it may take long.
void ImageTracker::LoseUnseen(double lookedAt) {
  for (size_t i = 0; i < images_->size(); ++i) {  // those who hear of it may remove some
    TrackedImage& image = (*images_)[i];
    Target* target = (*work_)->Find([&](const Target& each) { return each.source.name == image.name; });
    // Counts up to when the snapshot was taken. Last seen at 10.0, a target missed by a snapshot
    // of 10.3 stays, and one of 10.5 loses it, with a patience of 0.4.
    if (target && lookedAt - target->lastSeen > patience) Lose(image);
  }
}

void ImageTracker::See(Target& target, const ARPose& pose, const std::string& code, float photoLean) {
  const ImageTarget& source = target.source;
  auto image =
      std::find_if(images_->begin(), images_->end(), [&](auto& each) { return each.name == source.name; });
  if (image == images_->end()) {
    images_->push_back({source.name, Vec2(1, target.shape) * source.width, pose});
    image = images_->end() - 1;
  }
  target.lastSeen = GetApp().Time().Now();
  // An image that comes back takes the new pose at once, else it would slide over from where it
  // was lost.
  image->pose = image->isTracked ? Smoothed(image->pose, pose) : pose;
  image->code = code;
  image->photoLean = photoLean;
  bool isNew = !std::exchange(image->isTracked, true);
  (isNew ? Found : Moved).Raise(TrackedImage(*image));
}

}  // namespace Engine
