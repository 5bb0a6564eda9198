/*
 * Takes object ids apart by their underscores and makes names for new projects. Most functions
 * either split the whole id or take the name id, which is all that follows the third underscore.
 * The package prefix decides how the rest is read, since a package's name may itself contain
 * underscores and a catalogue item's id ends with its fourth segment.
 */
#include "core/project/NameUtility.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <chrono>
#include <cstring>
#include <random>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/base/ReplaceAll.h"

namespace Mokura {

namespace {

// The array size must match the number of words in both lists: a missing word would leave a null
// pointer at the end, which GenerateName would turn into a string.
const std::array<const char*, 80> adjectiveList = {
    "golden",        "wonderful",  "alive",         "able",        "intelligent", "known",      "popular",
    "environmental", "emotional",  "civil",         "aware",       "foreign",     "recent",     "unusual",
    "similar",       "huge",       "strong",        "strict",      "actual",      "obvious",    "odd",
    "important",     "rare",       "various",       "responsible", "serious",     "acceptable", "traditional",
    "suitable",      "tall",       "curious",       "consistent",  "different",   "realistic",  "confident",
    "latter",        "hungry",     "comprehensive", "global",      "useful",      "successful", "careful",
    "capable",       "efficient",  "southern",      "former",      "visible",     "typical",    "reasonable",
    "substantial",   "sufficient", "informal",      "sudden",      "mad",         "electrical", "nice",
    "impossible",    "impressive", "wooden",        "logical",     "competitive", "accurate",   "anxious",
    "remarkable",    "automatic",  "distinct",      "interesting", "basic",       "united",     "massive",
    "available",     "obviously",  "numerous",      "healthy",     "tiny",        "relevant",   "nervous",
    "lonely",        "dangerous",  "silver"};

const std::array<const char*, 58> nounList = {
    "dog",       "goat",    "pig",      "sheep", "cattle",     "cat",      "chicken", "donkey",   "duck",
    "buffalo",   "bee",     "camel",    "horse", "moth",       "pigeon",   "goose",   "yak",      "camel",
    "alpaca",    "owl",     "ferret",   "dove",  "turkey",     "goldfish", "rabbit",  "koi",      "canary",
    "finch",     "mouse",   "rat",      "fox",   "hedgehog",   "guppy",    "swan",    "squirrel", "cow",
    "hamster",   "python",  "cockatoo", "gecko", "parrot",     "hawk",     "boar",    "otter",    "weasel",
    "chipmunk",  "turtle",  "quail",    "gecko", "rhinoceros", "crab",     "bat",     "meerkat",  "piranha",
    "jellyfish", "octopus", "snail",    "squid"};

constexpr std::string_view cloneSuffix = "(Clone)";
constexpr std::string_view packagePrefix = "mokf-";

// Empty segments are kept: "1__2" gives "1", "" and "2". An empty id gives one empty segment, so
// the first segment can be read without a check.
std::vector<std::string> Split(const std::string& id) {
  std::vector<std::string> segments(1);
  for (char c : id) {
    if (c == '_') {
      segments.emplace_back();
    } else {
      segments.back() += c;
    }
  }
  return segments;
}

bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

// "id" and at least three digits: what the editor adds to make the names of created objects unique.
bool IsInstanceSuffix(std::string_view segment) {
  // The characters are taken as unsigned because std::isdigit is undefined for negative values.
  return segment.size() >= 5 && segment.starts_with("id") &&
         std::all_of(segment.begin() + 2, segment.end(), [](unsigned char c) { return std::isdigit(c); });
}

bool IsPackageNameId(std::string_view nameId) {
  return nameId.size() > 4 && nameId.starts_with(packagePrefix);
}

}  // namespace

// For a catalogue item the first four segments remain: "11_furnitures_17_laptop-01_id003(Clone)"
// gives "11_furnitures_17_laptop-01". "(Clone)" has to go first, or the last segment would not be
// recognized as an instance suffix. A single segment is returned as it is, unless it holds the
// package prefix; then it throws like the other short ids.
std::string NameUtility::ExtractInventoryId(std::string objectId) {
  if (objectId.ends_with(cloneSuffix)) objectId.erase(objectId.size() - cloneSuffix.size());
  auto segments = Split(objectId);
  bool isPackage = Contains(objectId, packagePrefix);
  if (segments.size() == 1 && !isPackage) return objectId;
  if (segments.size() < 4) {
    throw NameLimitException("Object id name has less than 4 segment:" + objectId);
  }
  if (!isPackage) {
    segments.resize(4);
  } else if (segments.size() > 4 && IsInstanceSuffix(segments.back())) {
    segments.pop_back();
  }
  std::string inventoryId = segments[0];
  for (size_t i = 1; i < segments.size(); ++i) {
    // Doubled underscores shrink to one in package ids, while a catalogue id keeps its empty
    // segments.
    if (!isPackage || !segments[i].empty()) inventoryId += "_" + segments[i];
  }
  return inventoryId;
}

std::string NameUtility::GetItemID(std::string objectId) {
  auto segments = Split(objectId);
  if (segments.size() < 5) {
    return ReplaceAll(objectId, cloneSuffix, "");
  }
  // Cuts the fifth segment out of the text, and a "(Clone)" attached to it goes along:
  // "11_furnitures_17_laptop-01_id003(Clone)" gives "11_furnitures_17_laptop-01".
  return ReplaceAll(ReplaceAll(objectId, "_" + segments[4], ""), "Clone", "");
}

std::string NameUtility::ExtractCategoryId(const std::string& objectId) {
  auto segments = Split(objectId);
  if (segments.size() < 2) {
    Logger::Error("the object id has no category: " + objectId);
    return "";
  }
  // "11_@furnitures_17_laptop-01" gives "furnitures". In a package's id this segment is the owner.
  std::erase(segments[1], '@');
  return segments[1];
}

// Steps past three underscores and returns the rest with any further ones: "1_u_1_mokf-a_b.mok"
// gives "mokf-a_b.mok". An id with fewer underscores gives an empty text, which the callers here
// treat as no match.
std::string NameUtility::ExtractNameId(const std::string& objectId) {
  size_t at = 0;
  for (int i = 0; i < 3; ++i) {
    at = objectId.find('_', at);
    if (at == std::string::npos) return "";
    ++at;
  }
  return objectId.substr(at);
}

bool NameUtility::isBasicOrArchitectural(const std::string& objectId) {
  return Contains(objectId, "_basic") || Contains(objectId, "_architectural");
}

bool NameUtility::isMokObject(const std::string& objectId) {
  std::string nameId = ExtractNameId(objectId);
  if (IsPackageNameId(nameId)) return true;
  // A name id that begins with the prefix has returned by now, so this finds one further in, which
  // rules out the "-v5" mark.
  bool isPackage = Contains(nameId, packagePrefix);
  return Contains(LowerCase(nameId), "-v5") && !isPackage;
}

bool NameUtility::isPublicMokObject(const std::string& objectId) {
  return IsPackageNameId(ExtractNameId(objectId)) && objectId.starts_with("2_");
}

std::string NameUtility::ExtractMokObjectName(const std::string& objectId) {
  std::string nameId = ExtractNameId(objectId);
  if (!nameId.starts_with(packagePrefix)) return "";
  std::string name = nameId.substr(packagePrefix.size());
  // The ending goes only when something is left before it, and only at the very end: a name with
  // an instance suffix keeps its ".mok".
  if (name.size() > 4 && name.ends_with(".mok")) name.erase(name.size() - 4);
  return name;
}

std::string NameUtility::ExtractMokOwnerId(const std::string& objectId) {
  auto segments = Split(objectId);
  return segments.size() >= 4 ? segments[1] : "";
}

// The endings are peeled from the outside in, as each one hides the next:
// "mokf-old-chair.mok_id003(Clone)" loses "(Clone)", then "_id003", then the prefix and ".mok",
// and becomes "old chair".
std::string NameUtility::DisplayName(const std::string& objectId) {
  std::string name = ExtractNameId(objectId);
  if (name.ends_with(cloneSuffix)) name.resize(name.size() - cloneSuffix.size());
  size_t last = name.rfind('_');
  if (last != name.npos && IsInstanceSuffix(std::string_view(name).substr(last + 1))) name.resize(last);
  if (name.starts_with(packagePrefix)) name.erase(0, packagePrefix.size());
  if (name.ends_with(".mok")) name.resize(name.size() - strlen(".mok"));
  for (char& c : name) {
    if (c == '-' || c == '_') c = ' ';
  }
  return name;
}

std::string NameUtility::RemoveInstance(std::string name) { return ReplaceAll(name, " (Instance)", ""); }

std::string NameUtility::GenerateName() {
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10'000'000>>;
  auto now = std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
  // The low 16 bits of the clock, in steps of 100 ns, choose the seed, from 1 to 65536. There are
  // 80 times 58 draws, 4640, so names repeat and can't serve as a key.
  std::minstd_rand random(static_cast<uint32_t>(now & 0xffff) + 1);
  auto draw = [&](auto& words) {
    std::string word = words[random() % words.size()];
    word[0] = static_cast<char>(std::toupper(word[0]));
    return word;
  };
  // Drawn in its own statement because the operands of + have no fixed order, and both draws
  // advance the same generator.
  std::string adjective = draw(adjectiveList);
  return adjective + "-" + draw(nounList);
}

}  // namespace Mokura
