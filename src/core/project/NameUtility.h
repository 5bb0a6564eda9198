#pragma once
#include <stdexcept>
#include <string>

namespace Mokura {

// Takes the ids of 3D objects apart. An id is a row of segments joined by "_":
//   11_furnitures_17_laptop-01      a catalogue item: number, category, number, name id
//   1_<owner>_1_mokf-<package>.mok  a user's package; "2_..." is a public one
// Objects in a scene carry an instance suffix ("_id003") and, on copies, "(Clone)".
class NameUtility {
 public:
  struct NameLimitException : std::runtime_error {
    using std::runtime_error::runtime_error;
  };

  // The id without the suffixes of an instance. Throws NameLimitException for an id of two or three segments.
  static std::string ExtractInventoryId(std::string objectId);
  static std::string GetItemID(std::string objectId);
  static std::string ExtractCategoryId(const std::string& objectId);
  static std::string ExtractNameId(const std::string& objectId);
  static bool isBasicOrArchitectural(const std::string& objectId);
  static bool isMokObject(const std::string& objectId);
  static bool isPublicMokObject(const std::string& objectId);
  static std::string ExtractMokObjectName(const std::string& objectId);
  static std::string ExtractMokOwnerId(const std::string& objectId);
  static std::string DisplayName(const std::string& objectId);  // "1_u_1_mokf-old-chair.mok": "old chair"
  static std::string RemoveInstance(std::string name);  // " (Instance)", as copied materials are named
  static std::string GenerateName();                    // for a new project, such as "Golden-Dog"
};

}  // namespace Mokura
