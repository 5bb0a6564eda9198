/*
 * Edits the snap points of a clicked block, one for each triangle of its mesh. MarkTriangles sets
 * marks at the centres and stores their places, ShowData builds marks from what is stored, and
 * TakeMarks reads the marks back after they were moved. Both kinds of click leave the block in
 * objEdit_, which TakeMarks works on, so holding U does nothing before the first one. Marks and
 * data are matched by number alone.
 */
#include "devtools/bench/getFace.h"

#include "devtools/bench/BenchInput.h"
#include "devtools/bench/Names.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "interactions/library_objects/ColliderSnapData.h"

namespace Mokura::DevTools {

using Interactions::ColliderSnapData;

namespace {

std::string MarkName(size_t number) { return "obj" + std::to_string(number); }
// Any name with "obj" in it counts, and ClickedBlock passes over such objects, so a block to be
// edited needs another name.
bool IsMark(const SceneObject& object) { return object.Name().find("obj") != std::string::npos; }

// Of each triangle, in the mesh's space.
std::vector<Vec3> Centres(const Mesh& mesh) {
  std::vector<Vec3> centres;
  for (const SubMesh& part : mesh.subMeshes) {
    // A rest of one or two indices is left out: 8 indices make 2 triangles. The numbering runs on
    // through the submeshes and has to agree with hit.triangle.
    for (size_t i = 0; i + 2 < part.indices.size(); i += 3) {
      Vec3 sum = mesh.positions[part.indices[i]] + mesh.positions[part.indices[i + 1]] +
                 mesh.positions[part.indices[i + 2]];
      centres.push_back(sum / 3.0f);
    }
  }
  return centres;
}

std::optional<RendererHit> ClickedBlock(App& app, MouseButton button) {
  auto ray = ClickRay(app, button);
  auto hit = ray ? PickBlock(*ray) : std::nullopt;
  return hit && !IsMark(hit->renderer->Owner()) ? hit : std::nullopt;
}

}  // namespace

void getFace::OnUpdate() {
  if (auto hit = ClickedBlock(GetApp(), MouseButton::Left)) {
    MarkTriangles(*hit);
  } else if (auto shown = ClickedBlock(GetApp(), MouseButton::Right)) {
    ShowData(*shown);
  }
  TurnByKeys(*parent, 1);
  if (IsHeld(GetApp(), "u")) TakeMarks();
}

SceneObject& getFace::AddMark(size_t number, Vec3 position) {
  SceneObject& mark = Instantiate(*gm, &*parent);
  mark.SetActive(true);
  mark.SetName(MarkName(number));
  mark.SetPosition(position);
  mark.SetRotation(Identity);
  return mark;
}

void getFace::MarkTriangles(const RendererHit& hit) {
  SceneObject& block = hit.renderer->Owner();
  objEdit_ = block;
  const Mesh& mesh = *hit.renderer->PickedMesh();
  std::vector<Vec3> centres = Centres(mesh);
  Logger::Info(std::to_string(hit.triangle) + " = " + std::to_string(centres.size() * 3) + " normal " +
               std::to_string(mesh.normals.size()));
  auto& data = block.GetOrAddComponent<ColliderSnapData>();
  // With another number of triangles the old points no longer fit, so all begin again at zero.
  if (data.snapDataPosition.size() != centres.size()) {
    data.snapDataPosition.assign(centres.size(), Zero);
    data.snapDataRotation.assign(centres.size(), Zero);
  }
  for (size_t i = 0; i < centres.size(); ++i) {
    // Marks are searched by name through the app and not below the block, so those of an earlier
    // block move over to this one.
    SceneObject* known = GetApp().FindObject(MarkName(i));
    SceneObject& mark = known ? *known : AddMark(i, hit.point);
    if (i == hit.triangle) mark.SetRotation(LookRotation(hit.normal));
    mark.SetParent(&block);
    mark.SetPosition(block.ToWorld(centres[i]));
    data.snapDataPosition[i] = mark.LocalPosition();
    // Read after SetParent, so that the angles are relative to the block; the other triangles keep
    // what was stored before.
    if (i == hit.triangle) data.snapDataRotation[i] = mark.LocalEulerAngles();
  }
}

void getFace::ShowData(const RendererHit& hit) {
  SceneObject& block = hit.renderer->Owner();
  objEdit_ = block;
  auto* data = block.GetComponent<ColliderSnapData>();
  if (!data) return Logger::Info(block.Name() + " has no snap points yet");
  if (!data->snapDataRotation.empty()) {
    Vec3 first = data->snapDataRotation[0];
    Logger::Info(TextOf(block.Rotation() * first) + " " + TextOf(glm::inverse(block.Rotation()) * first));
  }
  for (size_t i = 0; i < data->snapDataPosition.size(); ++i) {
    SceneObject& mark = AddMark(i, block.ToWorld(data->snapDataPosition[i]));
    mark.SetParent(&block);
    if (i < data->snapDataRotation.size()) mark.SetLocalEulerAngles(data->snapDataRotation[i]);
  }
}

void getFace::TakeMarks() {
  auto* data = objEdit_ ? objEdit_->GetComponent<ColliderSnapData>() : nullptr;
  if (!data) return;
  Logger::Info("update data rotation");
  size_t count = std::min(data->snapDataPosition.size(), data->snapDataRotation.size());
  // Child i is taken for mark i, so the marks have to be the block's first children in order of
  // number. The shortest list sets the end: with 12 points and 10 children the last 2 points stay
  // as they were.
  for (size_t i = 0; i < std::min(count, objEdit_->ChildCount()); ++i) {
    const SceneObject& mark = *objEdit_->Child(i);
    data->snapDataPosition[i] = mark.LocalPosition();
    data->snapDataRotation[i] = mark.LocalEulerAngles();
  }
}

}  // namespace Mokura::DevTools
