/*
 * Fills a band with the current project's name, owner and thumbnail from web replies, and moves
 * the top controls down while the band shows. The project record comes first; its reply decides
 * whether the band appears and starts two separate requests, for the owner's name and for the
 * picture. These fill their widgets whenever they arrive, so the band doesn't wait for them.
 * AddWatermark builds the widgets hidden and wires them in, which must be done before the first
 * frame runs Init.
 */
#include "viewer/menus/WatermarkController.h"

#include <memory>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/EventManager.h"
#include "core/events/WebviewEvents.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Storage.h"
#include "engine/text/RichText.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Viewer {

namespace {

struct ProjectInfoViewerConfig {
  bool hide_watermark = false;
  RECORD_FIELDS(hide_watermark)
};
struct ProjectInfo {
  std::string HostID, Name, Thumbnail;
  std::shared_ptr<ProjectInfoViewerConfig> viewer_configs;
  RECORD_FIELDS(HostID, Name, Thumbnail, OrNull(viewer_configs))
};
struct ProfileInfo {
  std::string Name;
  RECORD_FIELDS(Name)
};

constexpr float bandHeight = 56, gap = 8;

}  // namespace

void WatermarkController::Init() {
  // Remembered before the band can shift the group, since hiding puts the group back at exactly
  // this height.
  yPosOriginalTop_ = topGroup->AnchoredPosition().y;
  createProjectButton->Clicked.Subscribe(*this, [this] {
    Raise(WebviewEvent::LoadCustomUrl(Backend::Instance().Config.mainHostAddress + "/projects"));
    BackToMainMenu();
  });
  // Without a project id or an API address there is nothing to ask for, and the band stays hidden.
  // The button is connected above this exit, so it doesn't depend on the request.
  bool hasServer = !Locations::Instance().Api("").empty();
  if (CurrentProject().ID.empty() || !hasServer) return;
  auto address = Locations::Instance().ProjectRecordAddress(CurrentProject().ID);
  if (!address) return Logger::Error(address.Error());
  auto show = [this](HttpResponse& reply) {
    auto project = FromJson<ProjectInfo>(reply.Text());
    // The band needs a clear yes: an unreadable reply or a record without viewer_configs hides it,
    // just as hide_watermark does.
    if (!project || !project->viewer_configs || project->viewer_configs->hide_watermark) {
      return ShowWatermark(false);
    }
    projectNameText->text = WithoutTags(project->Name);
    GetProfileName(project->HostID);
    GetThumbnail(project->Thumbnail);
    ShowWatermark(true);
  };
  // The empty last argument means that no failure handler is passed. The band opens through `show`
  // alone, so without a reply it stays as AddWatermark left it.
  StartRoutine(Backend::Instance().GetRequest(FromApp(*address), show, {}));
}

void WatermarkController::GetProfileName(const std::string& hostId) {
  // Shared by the id check and the request: a missing owner costs the name line, while the band
  // stays.
  auto fail = [this](const std::string& message) {
    Logger::Error(message);
    creatorNameText->Owner().SetActive(false);
  };
  // The id comes from a reply and becomes part of an address, so it is checked here and encoded
  // below.
  if (!Storage::IsPlainName(hostId)) return fail("the project's owner has no valid id");
  auto show = [this](HttpResponse& reply) {
    auto profile = FromJson<ProfileInfo>(reply.Text());
    creatorNameText->text = "By " + (profile ? WithoutTags(profile->Name) : "");
  };
  std::string address = Locations::Instance().Api("/api/user-profile/") + UrlEncode(hostId);
  StartRoutine(Backend::Instance().GetRequest(FromApp(address), show, fail));
}

void WatermarkController::GetThumbnail(const std::string& thumbnailPath) {
  // An empty or relative path such as "thumb.png" ends here, and the picture keeps the inactive
  // state it was built with.
  bool isOnWeb = thumbnailPath.starts_with("https://") || thumbnailPath.starts_with("http://");
  if (!isOnWeb) return;
  auto show = [this](TexturePtr picture) {
    thumbnailImage->texture = std::move(picture);
    thumbnailImage->Owner().SetActive(true);
  };
  HttpRequest request = FromProject(thumbnailPath, CurrentProject().ID);
  StartRoutine(Backend::Instance().GetTextureRequest(request, show, Logger::Error));
}

void WatermarkController::ShowWatermark(bool isShowing) {
  Vec2 place = topGroup->AnchoredPosition();
  float height = watermarkGroup->GetComponent<UIRect>()->Size().y + gap;
  // Showing counts from the present position, hiding returns to the remembered one. With a band 56
  // high the shift is 56 + 8 = 64, so a group at y = -10 goes to -74.
  topGroup->SetAnchoredPosition({place.x, isShowing ? place.y - height : yPosOriginalTop_});
  watermarkGroup->SetActive(isShowing);
}

void WatermarkController::BackToMainMenu() { GetApp().LoadScene(AppScenes::Home); }

WatermarkController& AddWatermark(SceneObject& parent, UIRect& topGroup) {
  constexpr float widest = 560, pictureSize = 40;
  SceneObject& holder = AddElement(parent, "Watermark").Fill().Owner();
  // The controller sits on the holder and not on the band, so switching the band off leaves the
  // controller's own object active.
  auto& watermark = holder.AddComponent<WatermarkController>();
  watermark.topGroup = topGroup;

  VerticalLayout& band = AddPanel(holder, "Band");
  band.padding = {14, 8, 8, 8};
  band.Frame().Pin(Anchor::Top, {widest, bandHeight}, {0, -gap}).FitContent(true, false).StayInParent(gap);
  band.Frame().Prefer({widest, -1});
  band.Owner().SetActive(false);
  watermark.watermarkGroup = band.Owner();
  HorizontalLayout& row = AddRow(band);
  auto& picture = AddElement(row, "Thumbnail").Owner().AddComponent<RawImage>();
  picture.Frame().Prefer(Vec2(pictureSize));
  picture.Owner().SetActive(false);
  watermark.thumbnailImage = picture;
  VerticalLayout& texts = AddColumn(row);
  texts.spacing = 0;
  texts.Frame().Grow();
  auto addText = [&](TextLook look) -> Label& {
    Label& label = AddLabel(texts, "", look);
    // Names are shown as plain text on one line; one that is too long ends in an ellipsis.
    label.isRich = label.wraps = false;
    label.overflow = TextOverflow::Ellipsis;
    return label;
  };
  watermark.projectNameText = addText(TextLook::Heading);
  watermark.creatorNameText = addText(TextLook::Small);
  Button& create = AddButton(row, "Make your own", ButtonLook::Quiet);
  create.Frame().Prefer({-1, pictureSize});
  watermark.createProjectButton = create;
  return watermark;
}

}  // namespace Mokura::Viewer
