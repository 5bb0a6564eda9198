/*
 * Stands in for a real camera: draws a room model as seen from a pose that touches and keys move,
 * and fills the AR frame with picture, lens, pose, planes and points. The model and the prints are
 * read by jobs, which Begin starts and Update collects once they are delivered; before the model
 * is there, Update leaves the frame as it is. After that, each Update settles the picture's size,
 * moves the camera, draws if something changed, and casts some rays to gather surfaces. Begin has
 * to come before Update and ReadPicture, as both reach the services through `app`.
 */
#include "engine/ar/SimulatedRoom.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/ar/SurfaceMap.h"
#include "engine/device/Screen.h"
#include "engine/images/ReadPicture.h"
#include "engine/models/ModelFiles.h"
#include "engine/render/Graphics.h"
#include "engine/render/TriangleTree.h"
#include "engine/tasks/Background.h"

namespace Engine {
namespace {

constexpr float WalkingSpeed = 1.3f;                 // metres a second
constexpr float TurningSpeed = 110;                  // degrees a second
constexpr float HighestLook = -75, LowestLook = 85;  // degrees
constexpr float Distance = 0.3f;                     // that the camera keeps from things
constexpr float LongerSide = 1280;                   // of the picture at most, in pixels
constexpr float FocalLength = 0.7f;                  // of the longer side, as phones have it
constexpr float Reach = 5;                           // how far it makes out surfaces
constexpr int LooksPerFrame = 40;
constexpr size_t MaxPoints = 300;
constexpr float UpdateInterval = 0.15f;  // of planes, seconds
const Color Daylight{0.97f, 0.93f, 0.86f};

using Textures = std::vector<TexturePtr>;  // for each place, or null

struct Model {
  MeshPtr mesh;
  MaterialPtr material;
};

Result<Model> ReadRoom(const std::string& file) {
  Result<ModelData> model = ReadModelFile(file);
  if (!model) return model.AsFailure();
  // Draw shows the room as a single item, and Move and Look cast rays against a single mesh.
  if (model->meshes.size() != 1 || model->materials.size() != 1) return Failure{"not a room"};
  Model room{model->meshes[0].mesh, model->materials[0]};
  // The results aren't used here: this is the first request for what Move, Look and Draw need
  // later, and it runs within the job.
  TriangleTree::Of(*room.mesh);
  room.mesh->GetBounds();
  return room;
}

Matrix4 ToClip(const ARLens& lens) {
  constexpr float near = 0.05f, far = 30;
  // Two opposite corners of the picture, brought to the near distance, bound the frustum, so a
  // lens with its centre off the middle gets a lopsided one.
  Vec3 low = lens.ToDirection(Vec2(0)) * near, high = lens.ToDirection(lens.size) * near;
  return glm::frustum(low.x, high.x, low.y, high.y, near, far);
}

}  // namespace

RoomPrint RoomPrint::OnSideboard(TexturePtr picture) {
  return {std::move(picture), 0.42f, {{-0.05f, 0.783f, 2.74f}, FromEuler({90, 0, 0})}};
}

// Places count along a row of four first: place 5 is the second of the second row, at x = -1.43 -
// 0.38 = -1.81 and z = 0.59 + 0.37 = 0.96.
RoomPrint RoomPrint::OnTable(TexturePtr picture, int place) {
  // Two rows along the table, as seen from the middle of the room.
  Vec3 at(-1.43f - 0.38f * float(place / 4), 0.756f, 0.59f + 0.37f * float(place % 4));
  // Has to come before the picture is moved away.
  float width = WidthOnTable(picture->Width(), picture->Height());
  return {std::move(picture), width, {at, FromEuler({90, -90, 0})}};
}

RoomPrint RoomPrint::At(TexturePtr picture, int place) {
  RoomPrint print = OnTable(std::move(picture), place);
  // The higher places are tested first, as they would pass the second test too. Only the pose is
  // replaced; the width stays that of a print on the table.
  if (place >= SofaPlace) {
    print.pose = {{-0.5f, 0.485f, -1.02f}, FromEuler({90, 180, 0})};
  } else if (place >= SideboardPlace) {
    print.pose = {{-0.2f + 0.37f * float(place - SideboardPlace), 0.783f, 2.74f}, FromEuler({90, 0, 0})};
  }
  return print;
}

float RoomPrint::WidthOnTable(int pictureWidth, int pictureHeight) {
  // The longer side is at most 0.26 m: a picture of 300 x 400 becomes 0.195 m wide and 0.26 m
  // high, one of 400 x 300 is 0.26 m wide.
  return 0.26f * std::min(1.0f, float(pictureWidth) / float(pictureHeight));
}

struct SimulatedRoom::State {
  std::string file;
  App* app = nullptr;
  std::shared_ptr<WorkJob<std::function<Result<Model>()>>> loading;
  std::optional<Model> model;

  Vec3 position{0};
  float yaw = 0, pitch = 0;  // degrees; pitch: downwards
  std::optional<int> drag;   // the touch that turns the camera

  std::vector<RoomPrint> prints;
  // One for each of `prints`, at the same index.
  std::vector<MaterialPtr> printMaterials;
  // Waits here until there is an app to run it, and then until Update takes its result.
  std::shared_ptr<WorkJob<std::function<Textures()>>> newPrints;
  TexturePtr picture;
  // Asks for a new picture although the camera rests.
  bool isPictureOld = true;

  SurfaceMap surfaces;
  std::vector<Vec3> points;
  // Runs on over frames and isn't reset by Forget, so that each frame looks at other places than
  // the last.
  uint32_t looks = 0;
  float sinceUpdate = 0;

  ARPose Camera() const { return {position, FromEuler({pitch, yaw, 0})}; }
  void Turn(const ARLens& lens);
  void Walk(float seconds);
  void Move(Vec3 way);
  void Look(const ARFrame& frame);
  void Draw(ARFrame& frame);
};

SimulatedRoom::SimulatedRoom(std::string modelFile) : state_(std::make_unique<State>()) {
  state_->file = std::move(modelFile);
  ReturnToMiddle();
  const char* chosen = std::getenv("MOKURA_AR");
  // A string_view can't be made from null, which getenv returns for a variable that isn't set.
  // Unknown answers leave `support` as it was.
  std::string_view answer = chosen ? chosen : "";
  if (answer == "unsupported") support = Support::Unsupported;
  // Both start out as in need of an install; with the second, Install then fails.
  if (answer == "install" || answer == "failing") support = Support::NeedsInstall;
  installFails = answer == "failing";
}
SimulatedRoom::~SimulatedRoom() = default;

Result<void> SimulatedRoom::Install() {
  if (installFails) return Failure{"the settings say so"};
  support = Support::Ready;
  return {};
}

ARPose SimulatedRoom::Camera() const { return state_->Camera(); }
const std::vector<RoomPrint>& SimulatedRoom::Prints() const { return state_->prints; }

void SimulatedRoom::MoveCamera(Vec3 position, Vec3 lookAt) {
  Vec3 way = lookAt - position;
  state_->position = position;
  state_->yaw = ToDegrees(std::atan2(way.x, way.z));
  // Positive is downwards: a point 1 m ahead and 1 m below gives 45 degrees. The second argument
  // is the distance along the floor, so the yaw has no influence.
  state_->pitch = ToDegrees(std::atan2(-way.y, glm::length(Vec2(way.x, way.z))));
}

void SimulatedRoom::SetPrints(std::vector<RoomPrint> prints) {
  state_->prints = std::move(prints);
  state_->printMaterials.clear();
  for (const RoomPrint& print : state_->prints) {
    // Each print needs its own material, since the material holds the picture.
    auto material = std::make_shared<Material>("Mokura/GlbUnlit", "Print");
    material->SetMainTexture(print.picture);
    material->SetColor(Daylight);
    state_->printMaterials.push_back(material);
  }
  state_->isPictureOld = true;
}

void SimulatedRoom::LayPrints(std::vector<std::string> files) {
  // A later call replaces a job whose result hasn't been taken yet, and the earlier prints are
  // then dropped.
  state_->newPrints = std::make_shared<WorkJob<std::function<Textures()>>>([files = std::move(files)] {
    Textures prints;
    for (const std::string& file : files) {
      // Added before anything can go wrong: empty names and unreadable files leave a null, so that
      // the index stays the place.
      TexturePtr& print = prints.emplace_back();
      if (file.empty()) continue;
      // The member function of the same name would hide the free one without the namespace.
      Result<Picture> picture = Engine::ReadPicture(file);
      if (!picture) {
        Logger::Warning("A print of " + file + ": " + picture.Error());
      } else {
        print = std::make_shared<Texture>(picture.Take(), file);
      }
    }
    return prints;
  });
  if (state_->app) state_->app->Service<TaskPool>().Run(state_->newPrints);
}

void SimulatedRoom::TakeNewPrints() {
  if (!state_->newPrints || !state_->newPrints->IsDelivered()) return;
  std::vector<RoomPrint> prints;
  // The exchange empties `newPrints`, so the result is taken once.
  Textures pictures = std::exchange(state_->newPrints, nullptr)->Take();
  for (size_t place = 0; place < pictures.size(); ++place) {
    if (pictures[place]) prints.push_back(RoomPrint::At(pictures[place], int(place)));
  }
  SetPrints(std::move(prints));
}

Result<void> SimulatedRoom::Begin(App& app) {
  // Null comes back from the exchange only the first time. Prints laid before that are still
  // waiting to be run; later ones are run by LayPrints itself.
  bool isFirst = !std::exchange(state_->app, &app);
  if (isFirst && state_->newPrints) app.Service<TaskPool>().Run(state_->newPrints);
  state_->isPictureOld = true;
  // The room survives End, so beginning again doesn't read it twice. After a failed read both are
  // empty, and the next Begin tries again.
  if (state_->model || state_->loading) return {};
  state_->loading = std::make_shared<WorkJob<std::function<Result<Model>()>>>(
      [file = state_->file] { return ReadRoom(file); });
  app.Service<TaskPool>().Run(state_->loading);
  return {};
}

void SimulatedRoom::End() {
  // What was seen goes, while the camera's place, the model and the prints stay.
  Forget();
  state_->drag.reset();
}

void SimulatedRoom::Forget() {
  state_->surfaces.Clear();
  state_->points.clear();
}

void SimulatedRoom::Update(ARFrame& frame, float seconds) {
  State& state = *state_;
  if (state.loading && state.loading->IsDelivered()) {
    Result<Model> room = std::exchange(state.loading, nullptr)->Take();
    if (room) state.model = *room;
    if (!room) Logger::Error("The simulated room " + state.file + ": " + room.Error());
  }
  if (!state.model) return;
  TakeNewPrints();

  Vec2 screen = state.app->Service<Screen>().Size();
  // A screen of 2560 x 1440 gives 1280 x 720; smaller screens keep their size.
  Vec2 size = glm::round(screen * std::min(1.0f, LongerSide / std::max(screen.x, screen.y)));
  // Compared before the lens is overwritten in the next step.
  bool isOtherSize = !frame.picture || size != frame.lens.size;
  frame.lens = {size, Vec2(std::max(size.x, size.y) * FocalLength), size * 0.5f};
  if (isOtherSize) {
    frame.picture = std::make_shared<Texture>(int(size.x), int(size.y), "Simulated room");
    frame.picture->wrap = TextureWrap::Clamp;
    frame.picture->hasMipmaps = false;
    // Kept here too, as ReadPicture gets no frame.
    state.picture = frame.picture;
  }
  const auto& touches = state.app->Service<Input>().Touches();
  // Turning starts with a single new touch that neither a control nor `isTouchTaken` claims.
  bool isDragFree = touches.size() == 1 && touches[0].phase == TouchPhase::Began && !touches[0].isOnControl;
  if (isDragFree && !(isTouchTaken && isTouchTaken(touches[0]))) state.drag = touches[0].id;
  if (isResting && isResting()) {
    state.drag.reset();
  } else {
    state.Turn(frame.lens);
    state.Walk(seconds);
  }
  ARPose camera = state.Camera();
  // Has to be compared with the last frame's pose before that is replaced. An unchanged view isn't
  // drawn again.
  bool hasMoved = camera.position != frame.camera.position || camera.rotation != frame.camera.rotation;
  frame.camera = camera;
  frame.isTracking = true;
  if (isOtherSize || hasMoved || state.isPictureOld) state.Draw(frame);

  if (findsPlanes || findsPoints) state.Look(frame);
  // Looks are gathered in every frame, but planes and points are handed on only at intervals.
  state.sinceUpdate += seconds;
  if (state.sinceUpdate < UpdateInterval) return;
  state.sinceUpdate = 0;
  if (findsPlanes) frame.newlySeen = state.surfaces.UpdatePlanes(frame.planes);
  if (findsPoints) frame.points = state.points;
}

// The room follows the finger.
void SimulatedRoom::State::Turn(const ARLens& lens) {
  auto& input = app->Service<Input>();
  const auto& touches = input.Touches();
  Touch* held = drag ? input.FindTouch(*drag) : nullptr;
  if (!held) drag.reset();
  // A second finger pauses the turning without ending the drag.
  if (held && touches.size() == 1) {
    // The angle of view from top to bottom, spread over the screen's height, since touches are
    // measured there and not in the picture. At 1280 x 720 the focal length is 896, the angle
    // about 43.8 degrees, and on a screen 1440 high a pixel turns by 0.03.
    float degrees = ToDegrees(std::atan(lens.size.y / 2 / lens.focalLength.y)) * 2 /
                    app->Service<Screen>().Size().y;  // for each pixel
    yaw -= held->delta.x * degrees;
    pitch = std::clamp(pitch + held->delta.y * degrees, HighestLook, LowestLook);
  }
}

void SimulatedRoom::State::Walk(float seconds) {
  auto& input = app->Service<Input>();
  if (input.AreKeysTaken()) return;
  auto along = [&](const char* forwards, const char* back) {
    // Both keys together cancel out.
    return float(input.IsKeyDown(forwards)) - float(input.IsKeyDown(back));
  };
  // Long frames count as 0.1 s, so after a pause the camera turns by 11 degrees and walks 0.13 m
  // at most.
  float turn = TurningSpeed * std::min(seconds, 0.1f);
  yaw += along("Right", "Left") * turn;
  pitch = std::clamp(pitch + along("Down", "Up") * turn, HighestLook, LowestLook);
  Vec3 way(along("d", "a"), 0, along("w", "s"));
  // A zero vector can't be normalized below.
  if (way == Zero) return;
  // Normalized, so that walking diagonally isn't faster; only the yaw counts, so that looking down
  // doesn't slow it.
  way = FromEuler({0, yaw, 0}) * glm::normalize(way) * (WalkingSpeed * std::min(seconds, 0.1f));
  // Each axis by itself: where a wall blocks one, the camera still slides along it with the other.
  Move({way.x, 0, 0});
  Move({0, 0, way.z});
}

void SimulatedRoom::State::Move(Vec3 way) {
  float length = glm::length(way);
  if (length == 0) return;
  Ray ray{position, way / length};
  // Looks farther than the step goes: 0.02 m need 0.32 m without a hit. Otherwise the step is left
  // out altogether.
  if (!TriangleTree::Of(*model->mesh).Cast(ray, TriangleTree::Sides::Both, length + Distance))
    position += way;
}

// As a depth sensor does: some places of the picture in each frame.
void SimulatedRoom::State::Look(const ARFrame& frame) {
  const TriangleTree& tree = TriangleTree::Of(*model->mesh);
  for (int i = 0; i < LooksPerFrame; ++i) {
    ++looks;
    Vec2 place(std::fmod(looks * 0.7548777, 1.0), std::fmod(looks * 0.5698403, 1.0));  // evenly spread
    Vec3 direction = glm::normalize(frame.camera.rotation * frame.lens.ToDirection(place * frame.lens.size));
    auto hit = tree.Cast({frame.camera.position, direction}, TriangleTree::Sides::Front, Reach);
    if (!hit) continue;
    Vec3 point = frame.camera.position + direction * hit->distance;
    const uint32_t* corners = tree.Corners(hit->triangle);
    const auto& at = model->mesh->positions;
    // The corners' order decides to which side the normal points. The room is drawn without a
    // transformation, so the mesh's positions are already those of the room.
    Vec3 normal = glm::cross(at[corners[1]] - at[corners[0]], at[corners[2]] - at[corners[0]]);
    surfaces.Add(point, glm::normalize(normal));
    if ((looks * 2654435761u) >> 29 != 0) continue;  // one in eight, at random: else they lie in rows
    // The oldest is at the front and makes way.
    if (points.size() == MaxPoints) points.erase(points.begin());
    points.push_back(point);
  }
}

void SimulatedRoom::State::Draw(ARFrame& frame) {
  isPictureOld = false;
  View view;
  view.from.position = position;
  view.from.forward = frame.camera.rotation * Forward;
  Matrix4 toClip = ToClip(frame.lens);
  // This element of the projection is the near distance over half the near window's height, for a
  // centred lens.
  view.from.zoom = toClip[1][1];
  // The inverse of the camera's own placement leads from the room to the camera.
  view.from.worldToClip = toClip * glm::inverse(Compose(position, frame.camera.rotation, One));
  view.from.clipToWorld = glm::inverse(view.from.worldToClip);
  view.target = frame.picture.get();
  view.width = frame.picture->Width();
  view.height = frame.picture->Height();
  view.area = {0, 0, float(view.width), float(view.height)};
  view.isSmoothedOnScreen = true;
  view.clearMode = ClearMode::Color;
  view.background = Daylight;

  auto add = [&](const MeshPtr& mesh, const MaterialPtr& material, const Matrix4& toWorld) {
    // The items hold plain pointers; the state keeps meshes' and prints' owners alive until Render
    // returns.
    view.items.push_back({.mesh = mesh.get(),
                          .subMesh = 0,
                          .material = material.get(),
                          .toWorld = toWorld,
                          .bounds = mesh->GetBounds().Transformed(toWorld),
                          .castsShadows = false,
                          .receivesShadows = false});
  };
  add(model->mesh, model->material, Matrix4(1));
  for (size_t i = 0; i < prints.size(); ++i) {
    const RoomPrint& print = prints[i];
    // From the picture's proportions: 0.26 m wide with 800 x 600 pixels gives 0.195 m.
    float height = print.width * float(print.picture->Height()) / float(print.picture->Width());
    add(Shapes::Quad(), printMaterials[i],
        Compose(print.pose.position, print.pose.rotation, {print.width, height, 1}));
  }
  app->Service<Graphics>().Render(view);
}

Picture SimulatedRoom::ReadPicture() {
  auto& graphics = state_->app->Service<Graphics>();
  // Gives an empty picture while there is no graphics device or nothing has been drawn.
  return graphics.Device() && state_->picture ? graphics.Read(*state_->picture) : Picture();
}

}  // namespace Engine
