#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Bytes.h"
#include "engine/data/Record.h"

// What the servers can be asked besides. The members have the names and the order that the servers expect.
namespace Mokura {

enum class ContentId { MOK, ICON };  // of an object's package and of its picture

namespace Request {

enum class PrivacyType { Public, ClassVisible, Private, Draft };

struct UploadRequest {  // for an uploader; never sent as it stands
  Bytes file;
  std::string fileName;
  ContentId contentId = ContentId::MOK;
  std::function<void(float)> onProgress;
  std::function<void()> onComplete, onError;
};

// The server refuses empty names and descriptions: they begin as one space.
struct CreateComponentRequest {
  std::string nickname = " ", description = " ";
  int trisCount = 0;
  double byteSize = 0;
  std::string studioVersion = "0", fileName = " ", slotId, category;
  RECORD_FIELDS(nickname, description, trisCount, byteSize, studioVersion, fileName, slotId, category)
};

struct UpdateComponentRequest {
  std::string fileName = " ", description = " ";
  int trisCount = 0;
  double byteSize = 0;
  std::string studioVersion = "0", category;
  RECORD_FIELDS(fileName, description, trisCount, byteSize, studioVersion, category)
};

struct PublishRequest {
  std::string projectId, name, description;
  std::vector<std::string> categories;
  RECORD_FIELDS(projectId, name, description, categories)
};

struct PublishClassRequest {
  std::string projectId;
  std::vector<std::string> classes;
  std::string topic, visibility, projectName, description;
  RECORD_FIELDS(projectId, classes, topic, visibility, projectName, description)
};

struct UpdateDBRoomRequest {
  std::string UserId, ProjectId, UpdatedTime, thumbnail, BuildMode;
  RECORD_FIELDS(UserId, ProjectId, UpdatedTime, thumbnail, BuildMode)
};

struct UserCustomComponentRequest {
  std::string uid, componentId;
  RECORD_FIELDS(uid, componentId)
};

struct AvailableNameRequest {
  std::string uid, fileName, contentId;
  RECORD_FIELDS(uid, fileName, contentId)
};

struct MarkerDownloadRequest {
  std::string filename, uid;
  RECORD_FIELDS(filename, uid)
};

struct UnpublishEduProjectRequest {
  std::string projectId;
  RECORD_FIELDS(projectId)
};

struct GetPublishedEduRequest {
  std::string projectId;
  RECORD_FIELDS(projectId)
};

}  // namespace Request

}  // namespace Mokura
