#pragma once
#include <string>

#include "engine/data/Json.h"
#include "site/Accounts.h"
#include "site/DeviceProjects.h"
#include "site/Publications.h"
#include "site/ServerApi.h"

namespace Mokura::Site {

// The web application of this computer: its pages, what they ask for (/site/...), and what the app asks its
// servers for. Projects are the app's own files, so each exists once; the rest lies in the folder "Site".
// Any program, page or script here can reach the port. An address, a user or what a request doesn't say
// proves nothing: lists, files and orders are for those who show the app's key. Everybody else gets what
// links and projects need: what was published for all, and what came with the app.
class Website {
 public:
  // `home`: the folder of the app's files. `cookie`: "name=value", with the key that the app and its own
  // pages have.
  Website(const std::string& home, const std::string& cookie);

  void AddTo(httplib::Server& server);  // which must end before this

 private:
  using Request = httplib::Request;
  using Response = httplib::Response;

  int RefusalOf(const Request& request) const;
  bool IsFromApp(const Request& request) const;
  bool IsForEverybody(const Request& request) const;
  void AddPages(httplib::Server& server);
  void AddAccounts(httplib::Server& server);
  void AddProjects(httplib::Server& server);
  void AddCampaigns(httplib::Server& server);
  void AddMarkers(httplib::Server& server);

  Result<std::string> FindFile(const std::string& name) const;  // for the ServerApi
  Result<DeviceProject> FindProject(const std::string& id) const;
  std::string ThumbnailOf(const std::string& id) const;        // that the user took; may be missing
  std::string ReplacedPictureOf(const std::string& id) const;  // a mark of the one that it was taken for

  std::string MarkerPictureOf(const std::string& id) const;
  Result<Bytes> PictureOf(const std::string& id) const;  // of a project, as the pages show it

  Json Describe(const DeviceProject& project) const { return Describe(project, publications_.All()); }
  Json Describe(const DeviceProject& project, const std::vector<Publication>& published) const;
  Json DescribeHome() const;
  static int64_t ChangeTime(const std::string& file);      // in seconds since 1970
  std::string MarkerOwnerOf(const Json& described) const;  // "": nobody, so nobody can scan it
  // The picture stays as it was until its maker renews it: there may be prints. False when there is none.
  bool KeepMarkerPicture(const Publication& publication) const;
  Result<void> MakeMarker(const std::string& id) const;
  void RenewMarker(const Request& request, Response& response) const;
  Json DescribeMarker(const DeviceProject& project, const std::vector<Publication>& published,
                      const std::string& address) const;
  void Publish(const Request& request, Response& response);
  void Delete(const Request& request, Response& response);
  void SendPicture(const Request& request, Response& response) const;
  void TakeThumbnail(const Request& request, Response& response) const;

  std::string cookie_;
  Storage files_;
  Locations where_;
  DeviceProjects projects_;
  Accounts accounts_;
  Publications publications_;
  ServerApi api_;
};

}  // namespace Mokura::Site
