/*
 * Holds small, separate components for trying out and inspecting parts of the app; none uses
 * another's state. Engine callbacks such as the first frame, an update or a press set off much of
 * the work, while ClearCacheAsset::Clear and GCSignParser::Parse can also be called without an
 * instance. Results go to the log, to a file, to a text or into the scene.
 */
#include "devtools/bench/SmallTools.h"

#include "backend/Backend.h"
#include "devtools/bench/BenchInput.h"
#include "engine/base/Logger.h"
#include "engine/render/MeshRenderer.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::DevTools {

// --- Popups and elements

void WidgetProxyTest::OnFirstFrame() {
  // Passed both to the popup and to its button. It captures nothing, so it may outlive this
  // component.
  auto note = [] { Logger::Info("WidgetProxyTest: closed"); };
  WidgetProxy::Root().ShowPopupMok(
      "HUHEUHEUHEUE", note, {PopupButtonMokUI("OK", note, true, PopupButtonMokUI::PopupButtonType::Color)});
}

void UINameChecker::HandlePointerDown(PointerEvent&) {
  UIName = Owner().Name();
  Logger::Info(UIName);
}

// --- Files and addresses

void ClearCacheAsset::OnUpdate() {
  if (IsPressed(GetApp(), "m")) Clear();
}

void ClearCacheAsset::Clear() {
  for (const std::string& file : Files::List(Backend::Instance().saveDataPath + "localFiles")) {
    bool isProject = file.find(".pmok", file.rfind('/')) != file.npos;
    // The tutorial's mark is looked for in the whole path, so a folder of that name keeps its
    // files too.
    if (!isProject || file.find("sbuildTutorialData") != file.npos) continue;
    Logger::Info(file);
    if (auto deleted = Files::Delete(file); !deleted) Logger::Error(deleted.Error());
  }
}

std::map<std::string, std::string> GCSignParser::Parse(const std::string& sign) {
  std::map<std::string, std::string> values;
  // For a=1&b=2 the first piece ends at 3 and the next starts at 4. Without another '&', end
  // becomes the size and the loop stops after that piece.
  for (size_t start = 0; start < sign.size();) {
    size_t end = std::min(sign.find('&', start), sign.size());
    std::string piece = sign.substr(start, end - start);
    size_t equals = std::min(piece.find('='), piece.size());
    std::string value = piece.substr(std::min(equals + 1, piece.size()));
    // Cut at a second '=': k=v=w gives v.
    values[piece.substr(0, equals)] = value.substr(0, value.find('='));
    start = end + 1;
  }
  return values;
}

// --- Objects

void BoundaryChecker::OnLateUpdate() {
  SceneObject& measured = target ? *target : Owner();
  if (CurrentCheckMethod == CheckMethod::Mesh) {
    boundaryData =
        MeshBoundaryFinder::CalculateBoundaries(&measured).value_or(MeshBoundaryFinder::BoundaryData());
  } else {
    boundaryData = MeshBoundaryFinder::CalculateColliderBoundaries(measured);
  }
  const auto& data = boundaryData;
  const std::pair<Vec3, Color> points[] = {{data.front, Color::Blue}, {data.back, Color::Blue},
                                           {data.top, Color::Green},  {data.bottom, Color::Green},
                                           {data.left, Color::Red},   {data.right, Color::Red}};
  for (size_t i = 0; i < std::size(points); ++i) {
    // True only while marks are missing: the list grows by one per turn, so mark i belongs to
    // point i.
    if (i == marks_.size()) {
      bool isBall = i % 2 == 0;
      auto& renderer = CreateObject("Boundary mark").AddComponent<MeshRenderer>();
      renderer.mesh = isBall ? Shapes::Sphere() : Shapes::Cube();
      renderer.SetMaterial(std::make_shared<Material>("Unlit/Color"));
      renderer.color = points[i].second;
      renderer.castsShadows = false;
      renderer.Owner().SetLayer(Layer::Tools);
      renderer.Owner().SetLocalScale(Vec3(isBall ? 0.6f : 0.3f));
      marks_.push_back(renderer.Owner());
    }
    if (marks_[i]) marks_[i]->SetPosition(points[i].first);
  }
}

void BoundaryChecker::OnComponentDisabled() {
  for (auto& mark : marks_) {
    if (mark) Destroy(*mark);
  }
  marks_.clear();
}

std::string AutoGeneratorExp::Format(float seconds) {
  // The cast cuts the fraction off: 75.25 gives 75 whole seconds and 250 milliseconds, shown as
  // 01:15:250. Hours stay in the minutes, so 3600 starts with 60.
  int whole = int(seconds), milliseconds = int(std::lround(std::fmod(seconds * 1000, 1000.0f)));
  char text[32];
  std::snprintf(text, sizeof text, "%02d:%02d:%03d", whole / 60, whole % 60, milliseconds);
  return text;
}

Routine AutoGeneratorExp::Run() {
  for (;;) {
    exp_points += 2 * GetApp().Time().Delta();
    timeText = Format(exp_points);
    expText->Show("EXP Pointauto-generated exp: " + timeText, {.depth = 0.05f});
    // Hands control back to the engine; without the wait this endless loop would never let the
    // frame finish.
    co_await Seconds(0.5);
  }
}

void createFace::CreateCube() {
  auto* renderer = GetComponent<MeshRenderer>();
  if (!renderer) return Logger::Error("createFace needs a mesh");
  // A new mesh, so that whatever shares the old one keeps it unchanged.
  auto mesh = std::make_shared<Mesh>();
  mesh->positions = {{0, 0, 0}, {100, 0, 0}, {0, 100, 0}, {100, 100, 0}};
  mesh->MarkChanged();
  renderer->mesh = mesh;
}

void lookat::OnFirstFrame() {
  const Camera* camera = Camera::Main(GetApp());
  if (!camera) return;
  Vec3 eye = camera->Owner().Position();
  // Aims at the camera's place but at its own height, so it turns about the vertical alone. This
  // happens once and does not follow the camera.
  Owner().LookAt({eye.x, Owner().Position().y, eye.z});
}

// --- Names

void printChildNameList::OnFirstFrame() {
  std::string names;
  // The comma goes in front of a name once there is text before it, so none trails at the end.
  for (SceneObject* child : Owner().Children()) names += (names.empty() ? "" : ",") + child->Name();
  auto written = Files::Write(*GetApp().Service<Storage>().Path({"Icon", "tempListData.txt"}), names);
  if (!written) Logger::Error(written.Error());
  Logger::Info(names);
}

void printNameData::OnFirstFrame() {
  std::string names;
  for (SceneObject* child : data1->Children()) names += child->Name() + "\n";
  Logger::Info(names);
}

}  // namespace Mokura::DevTools
