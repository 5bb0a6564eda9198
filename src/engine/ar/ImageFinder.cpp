#include "engine/ar/ImageFinder.h"

#include <algorithm>
#include <cmath>
#include <opencv2/calib3d.hpp>
#include <opencv2/features2d.hpp>
#include <opencv2/imgproc.hpp>
#include <opencv2/video/tracking.hpp>
#include <optional>

#include "engine/ar/CodeCorners.h"
#include "engine/ar/PhotoPlane.h"
#include "engine/ar/SmallSheets.h"
#include "engine/codes/QRCode.h"

// OpenCV's frame has y down where the engine's has it up. In a picture and on a target both run down here.
namespace Engine {
namespace {

constexpr int LookedAt = 640;       // pixels of the longer side, of what the camera shows
constexpr int TargetSize = 420;     // the same of targets
constexpr int Features = 800;       // in a picture
constexpr size_t EnoughToFind = 8;  // points that agree about where a target is
constexpr size_t EnoughToFollow = 7;
constexpr float PartToFind = 0.28f;      // of all pairs that agrees; on other pictures, few do by chance
constexpr int LooksBetweenSearches = 3;  // while something is being followed
constexpr float LargestError = 3;        // pixels
constexpr int LookSize = 48;             // pixels of a target that is compared as a whole
constexpr double AlikeToFind = 0.6;      // 1: the same
constexpr double AlikeToFollow = 0.4;    // also with a hand before it

cv::Mat GreyOf(const Picture& picture, int longerSide) {
  cv::Mat colors(picture.height, picture.width, CV_8UC4, const_cast<uint8_t*>(picture.pixels.data()));
  cv::Mat grey, upright, small;
  cv::cvtColor(colors, grey, cv::COLOR_RGBA2GRAY);
  cv::flip(grey, upright, 0);
  double factor = double(longerSide) / std::max(picture.width, picture.height);
  if (factor >= 1) return upright;
  cv::resize(upright, small, {}, factor, factor, cv::INTER_AREA);
  return small;
}

struct FeatureSet {
  std::vector<cv::Point2f> points;
  cv::Mat descriptors;
};

FeatureSet FeaturesOf(const cv::Mat& grey, int count, const cv::Mat& where = {}) {
  std::vector<cv::KeyPoint> found;
  FeatureSet features;
  cv::ORB::create(count, 1.2f, 8, 20, 0, 2, cv::ORB::HARRIS_SCORE, 31, 12)
      ->detectAndCompute(grey, where, found, features.descriptors);
  cv::KeyPoint::convert(found, features.points);
  return features;
}

// Those of a quarter of the picture at twice the size: of its middle every other time, else of its corners.
FeatureSet FeaturesOfPart(const Picture& picture, int lookedAtWidth, int time) {
  cv::Mat large = GreyOf(picture, LookedAt * 2);
  int column = time % 2 ? 1 : time / 2 % 2 * 2, row = time % 2 ? 1 : time / 4 % 2 * 2;
  cv::Rect part(large.cols * column / 4, large.rows * row / 4, large.cols / 2, large.rows / 2);
  FeatureSet features = FeaturesOf(large(part), Features);
  float factor = float(lookedAtWidth) / float(large.cols);
  cv::Point2f half(0.5f, 0.5f);  // to the pixel's middle
  for (cv::Point2f& point : features.points) {
    point = (point + cv::Point2f(part.tl()) + half) * factor - half;
  }
  return features;
}

// What a target looks like when it is seen from the side: pressed together in that direction.
FeatureSet SeenFromTheSide(const cv::Mat& grey, float degrees, float factor) {
  cv::Point2f middle(grey.cols / 2.0f, grey.rows / 2.0f);
  cv::Mat turn = cv::getRotationMatrix2D(middle, degrees, 1);
  double reach = std::hypot(grey.cols, grey.rows);
  turn.at<double>(0, 2) += reach / 2 - middle.x;
  turn.at<double>(1, 2) += reach / 2 - middle.y;
  turn.row(1) *= factor;
  cv::Mat soft, pressed, back;
  cv::GaussianBlur(grey, soft, {}, 0.6, 0.6);
  cv::warpAffine(soft, pressed, turn, {int(reach), int(reach * factor)}, cv::INTER_AREA,
                 cv::BORDER_REPLICATE);
  FeatureSet features = FeaturesOf(pressed, Features * 3 / 4);
  cv::invertAffineTransform(turn, back);
  if (!features.points.empty()) cv::transform(features.points, features.points, back);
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

struct Pairs {  // what belongs together
  std::vector<cv::Point2f> onTarget, inPicture;

  void Keep(const std::vector<uchar>& isGood) {
    size_t kept = 0;
    for (size_t i = 0; i < isGood.size(); ++i) {
      if (!isGood[i]) continue;
      onTarget[kept] = onTarget[i];
      inPicture[kept++] = inPicture[i];
    }
    onTarget.resize(kept);
    inPicture.resize(kept);
  }
};

// The number of bits in which a descriptor differs from each of many. OpenCV's own search takes ten times as
// long.
#ifdef __x86_64__
__attribute__((target_clones("popcnt", "default")))
#endif
void Compare(const uint64_t* wanted, const uint64_t* all, size_t count, int* differences) {
  for (size_t i = 0; i < count; ++i, all += 4) {
    differences[i] = __builtin_popcountll(wanted[0] ^ all[0]) + __builtin_popcountll(wanted[1] ^ all[1]) +
                     __builtin_popcountll(wanted[2] ^ all[2]) + __builtin_popcountll(wanted[3] ^ all[3]);
  }
}

// A point of the picture belongs to a point of the target when no other place there is nearly as similar.
Pairs Match(const FeatureSet& target, const FeatureSet& picture) {
  constexpr float samePlace = 12;  // pixels: the views from the side show each place again
  constexpr int mostDifferent = 72;
  Pairs pairs;
  std::vector<int> differences(target.points.size());
  for (size_t i = 0; i < picture.points.size(); ++i) {
    Compare(picture.descriptors.ptr<uint64_t>(int(i)), target.descriptors.ptr<uint64_t>(), differences.size(),
            differences.data());
    auto best = std::min_element(differences.begin(), differences.end());
    if (best == differences.end() || *best > mostDifferent) continue;
    cv::Point2f place = target.points[best - differences.begin()];
    bool isUnlike = true;
    for (size_t k = 0; k < differences.size() && isUnlike; ++k) {
      if (0.8f * float(differences[k]) >= float(*best)) continue;
      cv::Point2f away = target.points[k] - place;
      isUnlike = away.dot(away) < samePlace * samePlace;
    }
    if (!isUnlike) continue;
    pairs.onTarget.push_back(place);
    pairs.inPicture.push_back(picture.points[i]);
  }
  return pairs;
}

// Once the way to the picture is known, more pairs show than those that are unlike all others.
Pairs MatchAlong(const cv::Mat& toPicture, const FeatureSet& target, const FeatureSet& picture) {
  constexpr float samePlace = 6;  // pixels
  constexpr int mostDifferent = 64;
  std::vector<cv::Point2f> expected;
  cv::perspectiveTransform(target.points, expected, toPicture);
  Pairs pairs;
  for (size_t i = 0; i < picture.points.size(); ++i) {
    int best = -1, least = mostDifferent;
    for (size_t k = 0; k < expected.size(); ++k) {
      cv::Point2f away = expected[k] - picture.points[i];
      if (away.dot(away) > samePlace * samePlace) continue;
      int difference = 0;
      Compare(picture.descriptors.ptr<uint64_t>(int(i)), target.descriptors.ptr<uint64_t>(int(k)), 1,
              &difference);
      if (difference >= least) continue;
      least = difference;
      best = int(k);
    }
    if (best < 0) continue;
    pairs.onTarget.push_back(target.points[best]);
    pairs.inPicture.push_back(picture.points[i]);
  }
  return pairs;
}

std::vector<cv::Point2f> CornersOf(cv::Size target, const cv::Mat& toPicture) {
  float width = float(target.width), height = float(target.height);
  std::vector<cv::Point2f> corners{{0, 0}, {width, 0}, {width, height}, {0, height}}, seen;
  cv::perspectiveTransform(corners, seen, toPicture);
  return seen;
}

// Only pairs that agree stay. The way from the target to the picture, as a homography: the matrix that leads
// from each point of something flat to where a camera sees it. Empty when there are too few pairs, or the
// target would be folded over.
cv::Mat Agree(Pairs& pairs, size_t enough, cv::Size target) {
  if (pairs.onTarget.size() < enough) return {};
  std::vector<uchar> isGood;
  cv::Mat toPicture = cv::findHomography(pairs.onTarget, pairs.inPicture, cv::RANSAC, LargestError, isGood);
  if (toPicture.empty()) return {};
  pairs.Keep(isGood);
  if (pairs.onTarget.size() < enough) return {};
  std::vector<cv::Point2f> seen = CornersOf(target, toPicture);
  return cv::isContourConvex(seen) && cv::contourArea(seen, true) > 300 ? toPicture : cv::Mat();
}

// For a target that may lie anywhere in the picture, but is seen from straight above.
std::pair<Pairs, cv::Mat> FindFromAbove(const FeatureSet& target, const FeatureSet& picture, cv::Size size) {
  Pairs pairs = Match(target, picture);
  if (pairs.onTarget.size() < EnoughToFind) return {};
  cv::Mat toPicture =
      cv::estimateAffinePartial2D(pairs.onTarget, pairs.inPicture, cv::noArray(), cv::RANSAC, LargestError);
  if (toPicture.empty()) return {};
  toPicture.push_back(cv::Mat(cv::Matx13d(0, 0, 1)));
  for (int time = 0; time < 3 && !toPicture.empty(); ++time) {
    pairs = MatchAlong(toPicture, target, picture);
    toPicture = Agree(pairs, EnoughToFind, size);
  }
  return {pairs, toPicture};
}

// A part of a target tells little of where the rest is, and may be on other pictures too.
bool IsSpread(const Pairs& pairs, cv::Size target, float least) {
  cv::Rect2f reach = cv::boundingRect(pairs.onTarget);
  return reach.width > least * float(target.width) && reach.height > least * float(target.height);
}

cv::Matx33d MatrixOf(const ARLens& lens) {
  return {lens.focalLength.x, 0, lens.center.x, 0, lens.focalLength.y, lens.size.y - lens.center.y, 0, 0, 1};
}

ARPose ToPose(const cv::Mat& turn, const cv::Mat& place) {
  cv::Matx33d matrix;
  cv::Rodrigues(turn, matrix);
  glm::mat3 rotation;
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      rotation[column][row] = float(matrix(row, column)) * ((row == 1) != (column == 1) ? -1.0f : 1.0f);
    }
  }
  auto* at = place.ptr<double>();
  return {{at[0], -at[1], at[2]}, glm::quat_cast(rotation)};
}

}  // namespace

struct ImageFinder::Known {
  cv::Size size;                           // pixels
  float width;                             // metres
  bool isCode;                             // then there is nothing more
  cv::Mat look{};                          // small and square
  FeatureSet features{};                   // also as seen from the side
  std::optional<cv::Matx33d> takenWith{};  // of photos, the camera's matrix

  // How much that place in a picture looks like the target, in whatever light: 1 is the same, 0 is chance.
  // Points alone don't tell it, since patterns have many that are alike.
  double LikenessAt(const cv::Mat& toPicture, const cv::Mat& grey) const;
  // The same of what has been cut out and is as large as `look`.
  double LikenessOf(const cv::Mat& seen, const cv::Mat& isSeen = {}) const;
};

double ImageFinder::Known::LikenessAt(const cv::Mat& toPicture, const cv::Mat& grey) const {
  constexpr int finer = 4, enough = LookSize * LookSize / 8;  // pixels
  auto straightened = [&](const cv::Mat& picture, int side, int way) {
    cv::Mat toTarget(cv::Matx33d::diag({double(size.width) / side, double(size.height) / side, 1})), straight;
    cv::warpPerspective(picture, straight, toPicture * toTarget, {side, side}, way | cv::WARP_INVERSE_MAP);
    return straight;
  };
  cv::Mat seen, isSeen = straightened(cv::Mat(grey.size(), CV_8U, 255), LookSize, cv::INTER_NEAREST);
  if (cv::countNonZero(isSeen) < enough) return 0;
  cv::resize(straightened(grey, LookSize * finer, cv::INTER_LINEAR), seen, look.size(), 0, 0, cv::INTER_AREA);
  return LikenessOf(seen, isSeen);
}

double ImageFinder::Known::LikenessOf(const cv::Mat& seen, const cv::Mat& isSeen) const {
  cv::Mat product;
  cv::Scalar middle, spread, lookMiddle, lookSpread;
  cv::meanStdDev(seen, middle, spread, isSeen);
  cv::meanStdDev(look, lookMiddle, lookSpread, isSeen);
  cv::multiply(seen, look, product, 1, CV_32F);
  double together = cv::mean(product, isSeen)[0] - middle[0] * lookMiddle[0];
  return together / std::max(spread[0] * lookSpread[0], 1.0);
}

bool HasEnoughToSee(const Picture& picture) {
  constexpr size_t enough = 150;  // points; fewer are left when it is small or seen from the side
  return FeaturesOf(GreyOf(picture, TargetSize), Features).points.size() >= enough;
}

struct ImageFinder::State {
  struct Target {
    KnownPtr known;
    Pairs followed{};         // empty while it isn't in sight
    cv::Mat toPicture{};      // from it to where it is being followed
    cv::Matx33d fromPlane{};  // the same for its plane, in metres from its middle
    std::string code{};
    int lastRead = 0;                   // the search that read it
    std::optional<Quaternion> turn{};   // in the world, when it was seen last
    std::optional<PhotoPlane> plane{};  // of photos

    bool IsFollowed() const { return !followed.onTarget.empty(); }
    bool IsAt(const cv::Rect2f& place) const;
    bool Outranks(const Target& other) const;
  };

  std::vector<Target> targets;
  cv::Mat last;
  int sinceSearch = LooksBetweenSearches;
  int searches = 0;
  int smallImages = 0;  // for how many more searches some count as seen

  void Take(const std::vector<KnownPtr>& wanted);
  void Follow(const cv::Mat& grey, bool isTimeToCheck);
  void SearchImages(const cv::Mat& grey, const FeatureSet& seen);
  void SearchSmallImages(const Picture& picture);
  const Target* NextToLookAround() const;
  void SearchAround(const Target& center, const Picture& picture, const cv::Mat& grey);
  cv::Mat FreePlaces(cv::Size size) const;
  void SearchCodes(const Picture& picture, cv::Size lookedAt);
  void LeaveOneInEachPlace();
  Target* TargetFor(const std::string& code, const cv::Rect2f& place);
  static std::optional<ARPose> PoseOf(Target& target, const ARSnapshot& snapshot, const ARLens& lens);
};

ImageFinder::ImageFinder() : state_(std::make_unique<State>()) {}
ImageFinder::~ImageFinder() = default;

ImageFinder::KnownPtr ImageFinder::Learn(const ImageTarget& target) {
  if (target.isCode) return std::make_shared<Known>(Known{{TargetSize, TargetSize}, target.width, true});
  cv::Mat grey = GreyOf(*target.picture, TargetSize);
  cv::Mat look;
  cv::resize(grey, look, {LookSize, LookSize}, 0, 0, cv::INTER_AREA);
  Known known{grey.size(), target.width, false, look, FeaturesOf(grey, Features)};
  for (float degrees : {0.0f, 45.0f, 90.0f, 135.0f}) {
    FeatureSet more = SeenFromTheSide(grey, degrees, 0.55f);
    known.features.points.insert(known.features.points.end(), more.points.begin(), more.points.end());
    known.features.descriptors.push_back(more.descriptors);
  }
  if (target.takenWith) {
    float factor = float(grey.cols) / target.takenWith->size.x;
    known.takenWith = MatrixOf({target.takenWith->size * factor, target.takenWith->focalLength * factor,
                                target.takenWith->center * factor});
  }
  return std::make_shared<Known>(std::move(known));
}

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
    Pairs& pairs = target.followed;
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
    bool isThere = !toPicture.empty() && IsSpread(pairs, target.known->size, 0.2f);
    if (isThere && isTimeToCheck && !target.known->isCode) {
      isThere = target.known->LikenessAt(toPicture, grey) > AlikeToFollow;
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
      Pairs best = Match(target.known->features, seen);
      size_t enough = std::max(EnoughToFind, size_t(float(best.onTarget.size()) * PartToFind));
      cv::Mat toPicture = Agree(best, enough, target.known->size);
      if (toPicture.empty() || !IsSpread(best, target.known->size, 0.3f)) continue;
      if (target.known->LikenessAt(toPicture, grey) < AlikeToFind) continue;
      // What is being followed well has the better places.
      if (best.onTarget.size() <= target.followed.onTarget.size()) continue;
      target.followed = std::move(best);
      target.toPicture = toPicture;
    }
  });
}

// They can't be followed, but the user can go nearer.
void ImageFinder::State::SearchSmallImages(const Picture& picture) {
  constexpr int memory = 3;  // they aren't made out each time
  smallImages = std::max(smallImages - 1, 0);
  for (cv::Mat& sheet : FindSmallSheets(GreyOf(picture, LookedAt * 2), LookSize)) {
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
void ImageFinder::State::SearchAround(const Target& center, const Picture& picture, const cv::Mat& grey) {
  constexpr int side = 1100, reach = 4;  // of the view from above: pixels; widths of the target
  const double meters = 2 * reach * center.known->width / side, corner = -reach * center.known->width;
  const cv::Mat toPicture(center.fromPlane * cv::Matx33d(meters, 0, corner, 0, meters, corner, 0, 0, 1));
  cv::Mat large = GreyOf(picture, LookedAt * 2), view, isFree;
  const double factor = double(large.cols) / grey.cols, half = factor / 2 - 0.5;  // to the pixel's middle
  const cv::Mat toLarge(cv::Matx33d(factor, 0, half, 0, factor, half, 0, 0, 1));
  cv::warpPerspective(large, view, toLarge * toPicture, {side, side}, cv::INTER_LINEAR | cv::WARP_INVERSE_MAP,
                      cv::BORDER_REPLICATE);
  cv::warpPerspective(FreePlaces(grey.size()), isFree, toPicture, {side, side},
                      cv::INTER_NEAREST | cv::WARP_INVERSE_MAP);
  const FeatureSet seen = FeaturesOf(view, Features * 3 / 2, isFree);
  cv::parallel_for_({0, int(targets.size())}, [&](const cv::Range& range) {
    for (int i = range.start; i < range.end; ++i) {
      Target& target = targets[i];
      if (target.known->isCode || target.IsFollowed()) continue;
      auto [pairs, toView] = FindFromAbove(target.known->features, seen, target.known->size);
      if (toView.empty() || !IsSpread(pairs, target.known->size, 0.3f)) continue;
      if (target.known->LikenessAt(toPicture * toView, grey) < AlikeToFind) continue;
      cv::perspectiveTransform(pairs.inPicture, pairs.inPicture, toPicture);
      target.followed = std::move(pairs);
      target.toPicture = toPicture * toView;
      target.turn = center.turn;
    }
  });
}

// Where nothing is being followed.
cv::Mat ImageFinder::State::FreePlaces(cv::Size size) const {
  cv::Mat isFree(size, CV_8U, 255);
  for (const Target& target : targets) {
    if (!target.IsFollowed()) continue;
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
  return followed.onTarget.size() > other.followed.onTarget.size();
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
    Pairs pairs;
    for (size_t i = 0; i < found.onCode.size(); ++i) {
      pairs.onTarget.push_back(found.onCode[i] * float(TargetSize));
      cv::Point2f half(0.5f, 0.5f);  // to the pixel's middle
      pairs.inPicture.push_back((found.inPicture[i] + half) * factor - half);
    }
    cv::Mat toPicture = Agree(pairs, EnoughToFind, target->known->size);
    if (toPicture.empty()) continue;
    target->followed = std::move(pairs);
    target->toPicture = toPicture;
    target->code = code.text;
    target->lastRead = searches;
  }
}

// Degrees between the direction in which a picture faces and the usual ones: upwards, or to any side.
float Leaning(const Quaternion& turn) {
  float height = glm::degrees(std::asin(std::clamp(-(turn * Forward).y, -1.0f, 1.0f)));
  return std::min(std::abs(height), 90 - height);
}

// In the world. A flat thing can lean in two ways and look nearly the same: then it leans as before, and at
// first as pictures usually lie or hang.
std::optional<ARPose> ImageFinder::State::PoseOf(Target& target, const ARSnapshot& snapshot,
                                                 const ARLens& lens) {
  // Times the other's error. What many points say of two ways is seldom chance.
  const double nearlyTheSame = std::sqrt(1 + 4.0 / double(target.followed.onTarget.size()));
  float meters = target.known->width / float(target.known->size.width);
  cv::Point2f middle = cv::Point2f(target.known->size) * 0.5f;
  std::vector<cv::Point3f> onTarget;
  for (cv::Point2f point : target.followed.onTarget) {
    onTarget.push_back({(point.x - middle.x) * meters, (point.y - middle.y) * meters, 0});
  }
  cv::Matx33d camera = MatrixOf(lens);
  if (target.known->takenWith) {
    if (!target.plane) target.plane.emplace(*target.known->takenWith, middle, meters);
    bool isAnother = target.plane->See(target.followed.onTarget, target.followed.inPicture, camera);
    if (isAnother) target.turn.reset();
    onTarget = target.plane->OnPlane(target.followed.onTarget);
  }
  std::vector<cv::Mat> turns, places;
  cv::solvePnPGeneric(onTarget, target.followed.inPicture, camera, cv::noArray(), turns, places, false,
                      cv::SOLVEPNP_IPPE);
  std::optional<ARPose> best;
  double bestError = INFINITY;
  for (size_t i = 0; i < turns.size(); ++i) {
    cv::solvePnPRefineLM(onTarget, target.followed.inPicture, camera, cv::noArray(), turns[i], places[i]);
    ARPose pose = ToPose(turns[i], places[i]);
    if (pose.position.z <= 0 || (pose.rotation * Forward).z <= 0) continue;
    std::vector<cv::Point2f> seen;
    cv::projectPoints(onTarget, turns[i], places[i], camera, cv::noArray(), seen);
    double error = cv::norm(seen, target.followed.inPicture);
    pose = {snapshot.camera.ToWorld(pose.position), snapshot.camera.rotation * pose.rotation};
    bool isBetter = error < bestError;
    if (best && std::max(error, bestError) < nearlyTheSame * std::min(error, bestError)) {
      auto unlikeliness = [&](const Quaternion& turn) {
        return target.turn ? AngleBetween(turn * Forward, *target.turn * Forward) : Leaning(turn);
      };
      isBetter = unlikeliness(pose.rotation) < unlikeliness(best->rotation);
    }
    if (!isBetter) continue;
    best = pose;
    bestError = error;
    cv::Matx33d turn;
    cv::Rodrigues(turns[i], turn);
    for (int row = 0; row < 3; ++row) turn(row, 2) = places[i].at<double>(row);
    target.fromPlane = camera * turn;
  }
  if (best) target.turn = best->rotation;
  return best;
}

bool ImageFinder::SeesSmallImages() const { return state_->smallImages > 0; }

std::vector<ImageFinder::Sighting> ImageFinder::Look(const ARSnapshot& snapshot,
                                                     const std::vector<KnownPtr>& wanted) {
  std::vector<Sighting> sightings;
  State& state = *state_;
  state.Take(wanted);
  if (snapshot.picture.IsEmpty() || wanted.empty()) return sightings;
  cv::Mat grey = GreyOf(snapshot.picture, LookedAt);
  float factor = float(grey.cols) / snapshot.lens.size.x;
  ARLens lens{snapshot.lens.size * factor, snapshot.lens.focalLength * factor, snapshot.lens.center * factor};
  bool isTimeToSearch = ++state.sinceSearch >= LooksBetweenSearches;
  if (state.last.size() == grey.size()) state.Follow(grey, isTimeToSearch);
  bool isFollowing = std::any_of(state.targets.begin(), state.targets.end(),
                                 [](auto& target) { return target.IsFollowed(); });
  if (!isFollowing || isTimeToSearch) {
    ++state.searches;
    bool areImages = std::any_of(state.targets.begin(), state.targets.end(),
                                 [](auto& target) { return !target.known->isCode; });
    const State::Target* center = state.searches % 3 == 2 ? nullptr : state.NextToLookAround();
    if (center) {
      state.SearchAround(*center, snapshot.picture, grey);
    } else if (areImages) {
      // In turns all of it, and a part at twice the size, for what is farther away.
      state.SearchImages(grey, state.searches % 2
                                   ? FeaturesOf(grey, Features)
                                   : FeaturesOfPart(snapshot.picture, grey.cols, state.searches / 2));
    }
    if (areImages && !isFollowing && state.searches % 4 == 0) state.SearchSmallImages(snapshot.picture);
    state.SearchCodes(snapshot.picture, grey.size());
    state.LeaveOneInEachPlace();
    state.sinceSearch = 0;
  }
  state.last = grey;

  for (State::Target& target : state.targets) {
    if (!target.IsFollowed()) continue;
    auto pose = State::PoseOf(target, snapshot, lens);
    if (!pose) continue;
    sightings.push_back({target.known, *pose, target.code, !target.plane || target.plane->IsKnown()});
  }
  if (!sightings.empty()) state.smallImages = 0;
  return sightings;
}

}  // namespace Engine
