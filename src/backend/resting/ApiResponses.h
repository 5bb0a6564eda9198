/*
 * Value types for server answers, each with a field list for the record macros, its own or an
 * inherited one. Structs that derive from `BaseResponse` take over its fields, and many of them
 * add a typed `results` with the payload; those without a base hold just what they list. Larger
 * answers are built from small models held by value, so copying an answer copies everything in it.
 * `BaseResponse`, `RoomDB` and the marker types arrive through the one project include, which has
 * to go on providing them.
 */
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "backend/api/MarkerApiResponses.h"

// What the servers answer to requests that the app doesn't make.
namespace Mokura {

// --- Sign-in

struct Credential {
  std::string loginTicket;
  // The macro knows only the names written here, so a member that is added to a struct has to be
  // added to its list, too.
  RECORD_FIELDS(loginTicket)
};

struct GetUserResponseModel {
  std::string Username, Name, AuthID;
  RECORD_FIELDS(Username, Name, AuthID)
};

struct AuthResponse {
  std::string message;
  RECORD_FIELDS(message)
};

// --- Uploads and downloads

struct SignedUrlPreUploadResponse {
  std::vector<SignedPolicyResponse> results;
  RECORD_FIELDS(results)
};

struct SetFilePublicResponse : BaseResponse {
  // Hides the `results` that the base has. Code that holds this answer as a `BaseResponse&` gets
  // the base's member, not this map; the same goes for the other derived answers that declare
  // their own.
  std::map<std::string, std::string> results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

struct MarkerDownloadResponse : BaseResponse {};

// --- A user's own 3D objects

struct ComponentRegionName {
  std::string bucket, filename;
  RECORD_FIELDS(bucket, filename)
};

struct ComponentNameResponseModel {
  std::vector<ComponentRegionName> results;
  RECORD_FIELDS(results)
};

struct ComponentNameDetail {
  std::string extension, filename;
  RECORD_FIELDS(extension, filename)
};

struct ComponentAvailableNameResponse {
  ComponentNameDetail results;
  RECORD_FIELDS(results)
};

// Both an answer and the element type of `CustomComponentsModel`: each entry of that list has its
// own set of the base's fields, apart from those of the answer around it.
struct UserCustomComponentModel : BaseResponse {
  std::string LastUpdated, MokPath, IconPath, Nickname;
  int ByteSize = 0, TrisCount = 0;
  std::string Description, StudioVersion, SlotType, SlotId, Category, Id;
  RECORD_FIELDS_AFTER(BaseResponse, LastUpdated, MokPath, IconPath, Nickname, ByteSize, TrisCount,
                      Description, StudioVersion, SlotType, SlotId, Category, Id)
};

struct CustomComponentsModel : BaseResponse {
  std::vector<UserCustomComponentModel> customComponents;
  RECORD_FIELDS_AFTER(BaseResponse, customComponents)
};

struct UpdateComponentResponse : BaseResponse {
  UserCustomComponentModel results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

struct DeleteCustomComponentModel : BaseResponse {};

// --- Projects, classes and categories

struct GetProjectResponse : BaseResponse {
  RoomDB results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};
struct GetAllProjectResponse : BaseResponse {
  std::vector<RoomDB> results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};
// Inherits the `RoomDB` in `results`, so code written for a `GetProjectResponse&` takes this one
// as well.
struct CreateProjectResponse : GetProjectResponse {};
struct DeleteProjectResponse : BaseResponse {};
struct RequestUploadThumbnailUrlResponse : BaseResponse {};  // the address is in `results`
struct RequestPublicThumbnailUrlResponse : BaseResponse {};
struct PublishResponse : BaseResponse {};
struct UnpublishResponse : BaseResponse {};
struct PublishedThumbnailResponse : BaseResponse {};

struct UpdateCreationResponse : BaseResponse {
  RoomDB results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

struct CloneResponse {
  std::string results;
  RECORD_FIELDS(results)
};

struct ClassResponseModel {
  std::string id, background, background_type, invite_code, name, owner;
  RECORD_FIELDS(id, background, background_type, invite_code, name, owner)
};

struct GetClassResponse : BaseResponse {
  std::vector<ClassResponseModel> results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

struct CategoryResponseModel {
  // `level` and `order` are texts. Compared as they are, "10" comes before "2", so they must be
  // turned into numbers before sorting by them.
  std::string id, name, level, order, thumbnail;
  RECORD_FIELDS(id, name, level, order, thumbnail)
};

struct GetCategoriesResponse : BaseResponse {
  std::vector<CategoryResponseModel> results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

struct PublishedEduProjModel {
  std::string Description, Name, ID, CreatedTime, HostID;
  std::vector<std::string> Classes, EduCategories;
  bool ClassVisible = false;
  RECORD_FIELDS(Description, Name, ID, CreatedTime, HostID, Classes, EduCategories, ClassVisible)
};

struct GetPublishedEduProjResponse : BaseResponse {
  PublishedEduProjModel results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

// --- Markers

struct GetMarkerResponse : BaseResponse {
  MarkerModel results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};
struct CreateMarkerResponse : GetMarkerResponse {};
struct UpdateMarkerResponse : GetMarkerResponse {};
struct DeleteMarkerResponse : BaseResponse {};  // the answer is in `results`

// --- Templates of the studio, with names in several languages

struct Locale {
  std::string content, language;
  RECORD_FIELDS(content, language)

  // The first one of that language; null when there is none.
  static const Locale* Find(const std::vector<Locale>& locales, std::string_view languageId) {
    // Only an exact match counts: "en" finds neither "EN" nor "en-US". The pointer leads into
    // `locales` itself and is valid only until that vector is changed or destroyed, so don't call
    // this on a temporary.
    for (const Locale& locale : locales) {
      if (locale.language == languageId) return &locale;
    }
    return nullptr;
  }
};

struct StudioTemplateProject {
  std::string name, project_id;
  std::vector<Locale> locales;
  RECORD_FIELDS(name, project_id, locales)

  const Locale* GetLocale(std::string_view languageId) const { return Locale::Find(locales, languageId); }
};

// Category and project each have their own `locales`: a language found for the category may still
// be missing for one of its projects, so check each lookup for null.
struct StudioTemplateCategory {
  std::string name;
  std::vector<StudioTemplateProject> projects;
  std::string thumbnail;
  std::vector<Locale> locales;
  RECORD_FIELDS(name, projects, thumbnail, locales)

  const Locale* GetLocale(std::string_view languageId) const { return Locale::Find(locales, languageId); }
};

struct StudioTemplateResponse : BaseResponse {
  std::vector<StudioTemplateCategory> results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};

// --- The app itself

struct ActiveVersionData : BaseResponse {
  std::string ClosedReason, Version, Info;
  // An `ActiveVersionData` that was never filled counts as not live.
  bool IsLive = false;
  std::string Expired, message;
  RECORD_FIELDS_AFTER(BaseResponse, ClosedReason, Version, Info, IsLive, Expired, message)
};

struct CDNConfig {
  std::string MainCDN, CustomComponentFolder;
  RECORD_FIELDS(MainCDN, CustomComponentFolder)
};

}  // namespace Mokura
