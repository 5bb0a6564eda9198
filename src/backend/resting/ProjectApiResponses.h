/*
 * Reply shapes for project calls, each built on BaseResponse; the two that carry room records
 * declare a `results` of their own, which hides the one in the base when reached through the
 * derived type.
 */
#pragma once
#include "backend/api/ApiResponses.h"

// Replies about projects.
namespace Mokura {

struct GetProjectResponse : BaseResponse {
  RoomDB results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};
struct GetAllProjectResponse : BaseResponse {
  std::vector<RoomDB> results;
  RECORD_FIELDS_AFTER(BaseResponse, results)
};
struct CreateProjectResponse : GetProjectResponse {};
struct DeleteProjectResponse : BaseResponse {};
struct RequestUploadThumbnailUrlResponse : BaseResponse {};  // the address is in `results`
struct RequestPublicThumbnailUrlResponse : BaseResponse {};
struct PublishResponse : BaseResponse {};
struct UnpublishResponse : BaseResponse {};
struct PublishedThumbnailResponse : BaseResponse {};

}  // namespace Mokura
