#pragma once
#include <httplib.h>

#include <string>

#include "core/Engine.h"
#include "engine/data/Json.h"

// What the handlers of requests have in common.
namespace Mokura::Site {

inline void Send(httplib::Response& response, const Json& answer) {
  response.set_content(answer.Write(), "application/json");
}

inline void Refuse(httplib::Response& response, int status, const std::string& reason) {
  response.status = status;
  Send(response, Json::Object({{"details", reason}}));
}

inline Json BodyOf(const httplib::Request& request) { return Json::Parse(request.body).ValueOr({}); }

// Under which the site was asked.
inline std::string AddressOf(const httplib::Request& request) {
  return "http://" + request.get_header_value("Host");
}

}  // namespace Mokura::Site
