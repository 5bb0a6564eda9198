#include "engine/ar/ImageFinder.h"

#include <algorithm>
#include <opencv2/imgproc.hpp>
#include <opencv2/video/tracking.hpp>

#include "engine/ar/CodeCorners.h"
#include "engine/ar/FlatPose.h"
#include "engine/ar/SmallSheets.h"
#include "engine/codes/QRCode.h"

// OpenCV's frame has y down where the engine's has it up. In a picture and on a target both run down here.
namespace Engine {
namespace {

constexpr int LookedAt = 640;       // pixels of the longer side, of what the camera shows
constexpr int Features = 800;       // in a picture
constexpr size_t EnoughToFind = 8;  // points that agree about where a target is
constexpr size_t EnoughToFollow = 7;
constexpr float PartToFind = 0.28f;      // of all pairs that agrees; on other pictures, few do by chance
constexpr int LooksBetweenSearches = 3;  // while something is being followed
constexpr double AlikeToFind = 0.6;      // 1: the same
constexpr double AlikeToFollow = 0.4;    // also with a hand before it

// What the camera shows. All places are those in `grey`.
struct View {
  explicit View(const Picture& camera) : picture(camera), large(GreyOf(camera, LookedAt * 2)) {
    double smaller = std::min(double(LookedAt) / std::max(large.cols, large.rows), 1.0);
    cv::resize(large, grey, {}, smaller, smaller, cv::INTER_AREA);
    toLarge = Resizing(double(large.cols) / grey.cols);
  }

  const Picture& picture;
  cv::Mat large, grey;
  cv::Matx33d toLarge;  // the way from `grey`
};

// Those of a quarter of the picture at twice the size: of its middle every other time, else of its corners.
FeatureSet FeaturesOfPart(const View& view, int time) {
  const cv::Mat& large = view.large;
  int column = time % 2 ? 1 : time / 2 % 2 * 2, row = time % 2 ? 1 : time / 4 % 2 * 2;
  cv::Rect part(large.cols * column / 4, large.rows * row / 4, large.cols / 2, large.rows / 2);
  FeatureSet features = FeaturesOf(large(part), Features);
  for (cv::Point2f& point : features.points) point += cv::Point2f(part.tl());
  if (!features.points.empty())
    cv::perspectiveTransform(features.points, features.points, view.toLarge.inv());
  return features;
}

// In turns those of the whole picture, and of its middle at twice the size: small codes need it when they are
// seen from the side.
std::vector<SeenCode> ReadCodes(const Picture& picture, int time) {
  if (time % 2) return ReadQRCodes(picture);
  Vec2 corner(picture.width / 4, picture.height / 4);
  Picture middle = Cropped(picture, int(corner.x), int(corner.y), picture.width / 2, picture.height / 2);
  std::vector<SeenCode> codes = ReadQRCodes(Resized(middle, middle.width * 2, middle.height * 2));
  for (SeenCode& code : codes) {
    for (Vec2& each : code.corners) each = corner + each * 0.5f;
  }
  return codes;
}

}  // namespace

struct ImageFinder::State {
  struct Target {
    KnownPtr known;
    PointPairs followed{};  // none while it isn't in sight
    cv::Mat toPicture{};    // from it to where it is being followed
    std::string code{};
    int lastRead = 0;        // the search that read it
    bool isInDoubt = false;  // something may cover it, or lie there in its place
    FlatPose pose{};

    bool IsFollowed() const { return followed.Count() > 0; }
    bool IsAt(const cv::Rect2f& place) const;
    bool Outranks(const Target& other) const;
    void MovePointsToTheirPlaces(const View& view);
  };

  std::vector<Target> targets;
  cv::Mat last;
  int sinceSearch = LooksBetweenSearches;
  int searches = 0;
  int smallImages = 0;  // for how many more searches some count as seen

  void Take(const std::vector<KnownPtr>& wanted);
  void Follow(const cv::Mat& grey, bool isTimeToCheck);
  void Search(const View& view, bool isFollowing);
  void SearchImages(const cv::Mat& grey, const FeatureSet& seen);
  void SearchSmallImages(const View& view);
  const Target* NextToLookAround() const;
  void SearchAround(const Target& center, const View& view);
  cv::Mat FreePlaces(cv::Size size) const;
  void SearchCodes(const Picture& picture, cv::Size lookedAt);
  void LeaveOneInEachPlace();
  Target* TargetFor(const std::string& code, const cv::Rect2f& place);
};

ImageFinder::ImageFinder() : state_(std::make_unique<State>()) {}
ImageFinder::~ImageFinder() = default;

void ImageFinder::State::Take(const std::vector<KnownPtr>& wanted) {
  std::vector<Target> now;
  for (const KnownPtr& known : wanted) {
    auto had =
        std::find_if(targets.begin(), targets.end(), [&](auto& target) { return target.known == known; });
    now.push_back(had == targets.end() ? Target{known} : std::move(*had));
  }
  targets = std::move(now);
}

void ImageFinder::State::Follow(const cv::Mat& grey, bool isTimeToCheck) {
  for (Target& target : targets) {
    PointPairs& pairs = target.followed;
    if (pairs.inPicture.empty()) continue;
    size_t had = pairs.inPicture.size();
    std::vector<cv::Point2f> now = pairs.inPicture;
    std::vector<uchar> isGood;
    cv::calcOpticalFlowPyrLK(last, grey, pairs.inPicture, now, isGood, cv::noArray(), {17, 17}, 3);
    pairs.inPicture = now;
    pairs.Keep(isGood);
    // Few of many that still agree are chance: the camera looks at something else.
    size_t enough = std::max(EnoughToFollow, had / 3);
    cv::Mat toPicture = Agree(pairs, enough, target.known->size);
    bool isThere = !toPicture.empty() && pairs.AreSpread(target.known->size, 0.2f);
    if (isThere && isTimeToCheck && !target.known->isCode) {
      double likeness = target.known->LikenessAt(toPicture, grey);
      isThere = likeness > AlikeToFollow;
      target.isInDoubt = likeness < AlikeToFind;
    }
    if (!isThere) pairs = {};
    target.toPicture = toPicture;
  }
}

void ImageFinder::State::SearchImages(const cv::Mat& grey, const FeatureSet& seen) {
  cv::parallel_for_({0, int(targets.size())}, [&](const cv::Range& range) {
    for (int i = range.start; i < range.end; ++i) {
      Target& target = targets[i];
      if (target.known->isCode) continue;
      PointPairs best = Match(target.known->features, seen);
      size_t enough = std::max(EnoughToFind, size_t(float(best.Count()) * PartToFind));
      cv::Mat toPicture = Agree(best, enough, target.known->size);
      if (toPicture.empty() || !best.AreSpread(target.known->size, 0.3f)) continue;
      if (target.known->LikenessAt(toPicture, grey) < AlikeToFind) continue;
      // What is being followed well has the better places.
      if (best.Count() <= target.followed.Count()) continue;
      target.followed = std::move(best);
      target.toPicture = toPicture;
    }
  });
}

// They can't be followed, but the user can go nearer.
void ImageFinder::State::SearchSmallImages(const View& view) {
  constexpr int memory = 3;  // they aren't made out each time
  smallImages = std::max(smallImages - 1, 0);
  for (cv::Mat& sheet : FindSmallSheets(view.large, Known::LookSide)) {
    for (int turn = 0; turn < 4; ++turn) {
      bool isKnown = std::ranges::any_of(targets, [&](const Target& target) {
        return !target.known->isCode && target.known->LikenessOf(sheet) > AlikeToFind;
      });
      if (isKnown) smallImages = memory;
      cv::rotate(sheet, sheet, cv::ROTATE_90_CLOCKWISE);
    }
  }
}

const ImageFinder::State::Target* ImageFinder::State::NextToLookAround() const {
  std::vector<const Target*> followed;
  bool isAnyMissing = false;
  for (const Target& target : targets) {
    if (target.IsFollowed()) {
      followed.push_back(&target);
    } else if (!target.known->isCode) {
      isAnyMissing = true;
    }
  }
  return isAnyMissing && !followed.empty() ? followed[searches % followed.size()] : nullptr;
}

// Prints often lie side by side. Seen from straight above, only place, size and turn of the others are open,
// so few points tell them.
void ImageFinder::State::SearchAround(const Target& center, const View& view) {
  constexpr int side = 1100, reach = 4;  // of the view from above: pixels; widths of the target
  const double meters = 2 * reach * center.known->width / side, corner = -reach * center.known->width;
  const cv::Mat toPicture(center.pose.FromPlane() *
                          cv::Matx33d(meters, 0, corner, 0, meters, corner, 0, 0, 1));
  cv::Mat fromAbove, isFree;
  cv::warpPerspective(view.large, fromAbove, cv::Mat(view.toLarge) * toPicture, {side, side},
                      cv::INTER_LINEAR | cv::WARP_INVERSE_MAP, cv::BORDER_REPLICATE);
  cv::warpPerspective(FreePlaces(view.grey.size()), isFree, toPicture, {side, side},
                      cv::INTER_NEAREST | cv::WARP_INVERSE_MAP);
  const FeatureSet seen = FeaturesOf(fromAbove, Features * 3 / 2, isFree);
  cv::parallel_for_({0, int(targets.size())}, [&](const cv::Range& range) {
    for (int i = range.start; i < range.end; ++i) {
      Target& target = targets[i];
      if (target.known->isCode || target.IsFollowed()) continue;
      auto [pairs, toView] = FindFromAbove(target.known->features, seen, EnoughToFind, target.known->size);
      if (toView.empty() || !pairs.AreSpread(target.known->size, 0.3f)) continue;
      if (target.known->LikenessAt(toPicture * toView, view.grey) < AlikeToFind) continue;
      cv::perspectiveTransform(pairs.inPicture, pairs.inPicture, toPicture);
      target.followed = std::move(pairs);
      target.toPicture = toPicture * toView;
      target.pose.LeanLike(center.pose);
    }
  });
}

// Where nothing is being followed for certain.
cv::Mat ImageFinder::State::FreePlaces(cv::Size size) const {
  cv::Mat isFree(size, CV_8U, 255);
  for (const Target& target : targets) {
    if (!target.IsFollowed() || target.isInDoubt) continue;
    std::vector<cv::Point2f> corners = CornersOf(target.known->size, target.toPicture);
    cv::fillConvexPoly(isFree, std::vector<cv::Point>(corners.begin(), corners.end()), 0);
  }
  return isFree;
}

bool ImageFinder::State::Target::IsAt(const cv::Rect2f& place) const {
  if (!IsFollowed()) return false;
  cv::Rect2f here = cv::boundingRect(followed.inPicture);
  return (here & place).area() > 0.5f * std::min(here.area(), place.area());
}

bool ImageFinder::State::Target::Outranks(const Target& other) const {
  if (known->isCode != other.known->isCode) return known->isCode;
  return followed.Count() > other.followed.Count();
}

// Pictures that are alike in parts are found on each other's prints: the best one stays, and a code that was
// read in any case.
void ImageFinder::State::LeaveOneInEachPlace() {
  for (Target& target : targets) {
    bool isSurpassed = std::any_of(targets.begin(), targets.end(), [&](const Target& other) {
      return &other != &target && other.Outranks(target) && other.IsFollowed() &&
             target.IsAt(cv::boundingRect(other.followed.inPicture));
    });
    if (isSurpassed) target.followed = {};
  }
}

// The one that had it before, else the one that is out of use for the longest time, or whose code made way
// for this one.
ImageFinder::State::Target* ImageFinder::State::TargetFor(const std::string& code, const cv::Rect2f& place) {
  Target* free = nullptr;
  for (Target& target : targets) {
    if (!target.known->isCode || target.lastRead == searches) continue;
    if (target.code == code) return &target;
    // Its own code may have moved: that is known when the whole picture was read.
    bool hasMadeWay = searches % 2 && target.IsAt(place);
    if ((!target.IsFollowed() || hasMadeWay) && (!free || target.lastRead < free->lastRead)) free = &target;
  }
  return free;
}

void ImageFinder::State::SearchCodes(const Picture& picture, cv::Size lookedAt) {
  if (std::none_of(targets.begin(), targets.end(), [](auto& target) { return target.known->isCode; })) return;
  cv::Mat grey;
  float factor = float(lookedAt.width) / float(picture.width);
  std::vector<SeenCode> codes = ReadCodes(picture, searches);
  std::ranges::stable_partition(
      codes, [this](const SeenCode& code) {  // those that have their targets come first
        return std::ranges::any_of(targets, [&](const Target& target) { return target.code == code.text; });
      });
  for (const SeenCode& code : codes) {
    std::vector<cv::Point2f> corners;
    for (Vec2 corner : code.corners) {
      corners.emplace_back(corner.x - 0.5f, float(picture.height) - corner.y - 0.5f);
    }
    cv::Rect2f place = cv::boundingRect(corners);
    Target* target = TargetFor(code.text, {place.tl() * factor, place.br() * factor});
    if (!target) continue;
    if (grey.empty()) grey = GreyOf(picture, std::max(picture.width, picture.height));
    CodeCorners found = FindCodeCorners(grey, corners);
    PointPairs pairs;
    for (size_t i = 0; i < found.onCode.size(); ++i) {
      pairs.onTarget.push_back(found.onCode[i] * float(Known::LongerSide));
    }
    if (!found.inPicture.empty())
      cv::perspectiveTransform(found.inPicture, pairs.inPicture, Resizing(factor));
    cv::Mat toPicture = Agree(pairs, EnoughToFind, target->known->size);
    if (toPicture.empty()) continue;
    target->followed = std::move(pairs);
    target->toPicture = toPicture;
    target->code = code.text;
    target->lastRead = searches;
  }
}

void ImageFinder::State::Search(const View& view, bool isFollowing) {
  ++searches;
  sinceSearch = 0;
  bool areImages = std::ranges::any_of(targets, [](const Target& target) { return !target.known->isCode; });
  const Target* center = searches % 3 == 2 ? nullptr : NextToLookAround();
  if (center) {
    SearchAround(*center, view);
  } else if (areImages) {
    // In turns all of it, and a part at twice the size, for what is farther away.
    SearchImages(view.grey,
                 searches % 2 ? FeaturesOf(view.grey, Features) : FeaturesOfPart(view, searches / 2));
  }
  if (areImages && !isFollowing && searches % 4 == 0) SearchSmallImages(view);
  SearchCodes(view.picture, view.grey.size());
  LeaveOneInEachPlace();
}

// Followed points drift, and those of small prints tell little of how these lean.
void ImageFinder::State::Target::MovePointsToTheirPlaces(const View& view) {
  constexpr size_t enough = 15;
  constexpr double largestError = 0.6, small = 120;  // pixels
  if (known->isCode) return;
  bool isSmall = cv::contourArea(CornersOf(known->size, toPicture)) < small * small;
  PointPairs exact;
  if (isSmall) {
    exact = FindExactly(known->print, cv::Mat(view.toLarge) * toPicture, view.large);
    if (exact.Count() > 0) cv::perspectiveTransform(exact.inPicture, exact.inPicture, view.toLarge.inv());
  } else {
    exact = FindExactly(known->print, toPicture, view.grey);
  }
  cv::Mat exactWay = Agree(exact, enough, known->size, largestError);
  if (exactWay.empty()) return;
  followed = std::move(exact);
  toPicture = exactWay;
}

bool ImageFinder::SeesSmallImages() const { return state_->smallImages > 0; }

std::vector<ImageFinder::Sighting> ImageFinder::Look(const ARSnapshot& snapshot,
                                                     const std::vector<KnownPtr>& wanted) {
  std::vector<Sighting> sightings;
  State& state = *state_;
  state.Take(wanted);
  if (snapshot.picture.IsEmpty() || wanted.empty()) return sightings;
  const View view(snapshot.picture);
  bool isTimeToSearch = ++state.sinceSearch >= LooksBetweenSearches;
  if (state.last.size() == view.grey.size()) state.Follow(view.grey, isTimeToSearch);
  bool isFollowing = std::ranges::any_of(state.targets, &State::Target::IsFollowed);
  if (!isFollowing || isTimeToSearch) state.Search(view, isFollowing);
  state.last = view.grey;

  const cv::Matx33d camera = CameraMatrix(snapshot.lens, view.grey.cols);
  for (State::Target& target : state.targets) {
    if (!target.IsFollowed()) continue;
    target.MovePointsToTheirPlaces(view);
    auto pose = target.pose.Find(*target.known, target.followed, camera, snapshot.camera);
    if (pose) sightings.push_back({target.known, *pose, target.code, target.pose.PhotoLean()});
  }
  if (!sightings.empty()) state.smallImages = 0;
  return sightings;
}

}  // namespace Engine
