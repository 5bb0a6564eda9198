/*
 * Builds an animated model from painted parts and writes it as an object package. Adding a part
 * bakes its shape into a mesh for each time of day, with that time's colours in the vertices, and
 * scales all but the first time's down to almost nothing. Movements and extra clips are only noted
 * at first; Finish turns them into tracks, along with those that swap the looks. Parts are found
 * by name, so the names have to differ, and a part must be added before others stand on it or it
 * gets bones.
 */
#include "ToyModel.h"

#include <algorithm>
#include <cmath>

#include "assets/package/FileFormat.h"
#include "engine/models/ModelFiles.h"

using namespace Engine;

namespace Mokura {

namespace {

constexpr float clipSeconds = 8;
const Vec3 hidden(0.00001f);  // too small to be drawn

// The few materials that all toys share. Their colours are in the vertices, so that a toy is drawn at once.
enum MaterialKind { Matte, Glossy, Glowing, Clear, KindCount };

// The kind is the index into both lists, so they have to keep the order of the enum. Only the
// first two kinds, Matte and Glossy, get a glossiness.
MaterialPtr MakeMaterial(MaterialKind kind) {
  static const char* names[] = {"Matte", "Glossy", "Glowing", "Clear"};
  static const char* shaders[] = {"Standard", "Standard", "Mokura/GlbUnlit", "Unlit/Transparent"};
  auto material = std::make_shared<Material>(shaders[kind], names[kind]);
  if (kind < Glowing) material->SetFloat("_Glossiness", kind == Glossy ? 0.7f : 0.2f);
  return material;
}

// Pulls a colour towards its own grey, more at night than at dusk, and then multiplies it with the
// tint of that time. The three weights add up to 1, so white has a brightness of 1 and becomes (1,
// 0.78, 0.72) at dusk. By day the colour stays as it is.
Color Tinted(Color color, TimeOfDay time) {
  Vec3 own(color.r, color.g, color.b);
  float bright = glm::dot(own, Vec3(0.3f, 0.55f, 0.15f));
  if (time == TimeOfDay::Dusk) own = Lerp(own, Vec3(bright), 0.12f) * Vec3(1.0f, 0.78f, 0.72f);
  if (time == TimeOfDay::Night) own = Lerp(own, Vec3(bright), 0.4f) * Vec3(0.34f, 0.42f, 0.66f);
  return {own.r, own.g, own.b, color.a};
}

struct Paintwork {
  MaterialKind kind;
  Color color;
};

// Any shader but Standard counts as unlit, and its colour isn't tinted. A Standard material with
// an emission colour glows in that colour at dusk and at night, and is an ordinary surface by day.
// The limit of 0.5 lies between the two values that MakeMaterial sets, 0.2 and 0.7.
Paintwork PaintworkOf(const Material& material, TimeOfDay time) {
  Color color = material.GetColor();
  if (material.Shader() != "Standard") return {color.a < 1 ? Clear : Glowing, color};
  Color lamp = material.GetColor("_EmissionColor");
  if (lamp != Color::Black && time != TimeOfDay::Day) return {Glowing, lamp};
  return {material.GetFloat("_Glossiness") > 0.5f ? Glossy : Matte, Tinted(color, time)};
}

}  // namespace

const char* NameOf(TimeOfDay time) {
  static const char* names[] = {"day", "dusk", "night"};
  return names[static_cast<int>(time)];
}

ToyModel::ToyModel(std::string name, std::vector<TimeOfDay> times) : times_(std::move(times)) {
  model_.name = name;
  // The root is node 0, and NodeNamed relies on that.
  model_.nodes.push_back({.name = std::move(name)});
  for (int kind = 0; kind < KindCount; ++kind) {
    // The index of a material equals its kind, which Painted uses when it numbers the materials of
    // a mesh.
    model_.materials.push_back(MakeMaterial(static_cast<MaterialKind>(kind)));
  }
}

// An unknown or empty name gives 0, the root, so a part that is added without a part below it
// stands on the root. With equal names the first node wins.
int ToyModel::NodeNamed(const std::string& name) const {
  auto found = std::find_if(model_.nodes.begin(), model_.nodes.end(),
                            [&](const ModelNode& node) { return node.name == name; });
  return found == model_.nodes.end() ? 0 : static_cast<int>(found - model_.nodes.begin());
}

std::string ToyModel::PathOf(int node) const {
  const ModelNode& own = model_.nodes[node];
  return own.parent < 0 ? own.name : PathOf(own.parent) + "/" + own.name;
}

// --- Parts

ModelMesh ToyModel::Painted(const ObjectBuilder& shape, TimeOfDay time) {
  const Mesh& plain = shape.Shape();
  ModelMesh painted{std::make_shared<Mesh>(plain), {}};
  Mesh& mesh = *painted.mesh;
  // Negating x and z is a half turn about the y axis and not a mirroring, so the triangles keep
  // their winding.
  for (Vec3& position : mesh.positions) position = FromFront(position);
  for (Vec3& normal : mesh.normals) normal = FromFront(normal);
  mesh.subMeshes.clear();
  mesh.colors.resize(mesh.positions.size(), Color::White);
  SubMesh parts[KindCount];
  for (size_t i = 0; i < plain.subMeshes.size(); ++i) {
    Paintwork paintwork = PaintworkOf(*shape.Materials()[i], time);
    std::vector<uint32_t>& indices = parts[paintwork.kind].indices;
    for (uint32_t index : plain.subMeshes[i].indices) {
      indices.push_back(index);
      // Colours belong to vertices: if two submeshes share one, the later submesh decides its
      // colour.
      mesh.colors[index] = paintwork.color;
      // Clear surfaces fade out along v. An alpha of 0.5 stays 0.5 where v is 0, becomes 0.375 at
      // 0.25 and ends at 0 where v is 1.
      if (paintwork.kind == Clear) mesh.colors[index].a *= 1 - Clamp01(mesh.uvs[index].y);
    }
  }
  // Merges the shape's submeshes into at most one for each kind. Kinds without triangles are left
  // out, and the list of materials stays in step with the submeshes.
  for (int kind = 0; kind < KindCount; ++kind) {
    if (parts[kind].indices.empty()) continue;
    mesh.subMeshes.push_back(std::move(parts[kind]));
    painted.materials.push_back(kind);
  }
  // The texture coordinates were needed for the fading above and can go only now.
  mesh.uvs.clear();
  mesh.MarkChanged();
  return painted;
}

void ToyModel::Add(const std::string& part, const ObjectBuilder& shape, Vec3 at, const std::string& below) {
  AddAt(times_, part, shape, at, below);
}

void ToyModel::AddAt(std::vector<TimeOfDay> times, const std::string& part, const ObjectBuilder& shape,
                     Vec3 at, const std::string& below) {
  // A part is an empty node that carries its place, with one child for each of its times. The
  // children follow it directly in the list, which AddBones relies on.
  int place = static_cast<int>(model_.nodes.size());
  model_.nodes.push_back({.name = part, .parent = NodeNamed(below), .position = FromFront(at)});
  for (TimeOfDay time : times) {
    std::string name = part + " by " + NameOf(time);
    int mesh = static_cast<int>(model_.meshes.size());
    model_.meshes.push_back(Painted(shape, time));
    // Compared with the toy's first time, not the part's: a part that is only there at night
    // starts hidden in a toy that begins with day.
    bool isFirst = time == times_.front();
    model_.nodes.push_back({.name = name, .parent = place, .scale = isFirst ? One : hidden, .mesh = mesh});
    looks_.push_back({name, time});
  }
}

void ToyModel::AddBones(const std::string& part, const std::vector<std::string>& bones,
                        std::vector<float> places) {
  // The places turn round with the mesh, so rising ones become falling: 1 and 2.5 become -1 and
  // -2.5.
  for (float& place : places) place = FromFront({0, 0, place}).z;
  // The node after the part is the look of its first time, and its mesh is the one that gets the
  // bones. There have to be at least two places, and one for each bone.
  int skinned = NodeNamed(part) + 1, skin = static_cast<int>(model_.skins.size());
  Mesh& mesh = *model_.meshes[model_.nodes[skinned].mesh].mesh;
  ModelSkin& made = model_.skins.emplace_back();
  for (size_t i = 0; i < bones.size(); ++i) {
    made.bones.push_back(static_cast<int>(model_.nodes.size()));
    // A bone is placed relative to the one before it: from -1 and -2.5 the second gets -1.5. The
    // bind pose below undoes the whole distance from the part instead.
    Vec3 place(0, 0, i > 0 ? places[i] - places[i - 1] : places[i]);
    int parent = i > 0 ? made.bones[i - 1] : NodeNamed(part);
    model_.nodes.push_back({.name = bones[i], .parent = parent, .position = place});
    mesh.bindPoses.push_back(Compose({0, 0, -places[i]}, Identity, One));
  }
  for (Vec3 position : mesh.positions) {
    // Finds the two neighbouring bones that a vertex lies between. Multiplying by the direction of
    // the first step makes the comparison work for rising and falling places. With places 0, -1
    // and -2, a vertex at -1.5 moves on to next = 2 and gets a share of 0.5.
    size_t next = 1;
    while (next + 1 < places.size() && (position.z - places[next]) * (places[1] - places[0]) > 0) ++next;
    // Vertices beyond either end follow the bone at that end entirely.
    float share = Clamp01((position.z - places[next - 1]) / (places[next] - places[next - 1]));
    // Smooths the change from bone to bone, so that the bend has no crease at a bone: 0.25 becomes
    // about 0.16, while 0, 0.5 and 1 stay.
    share = share * share * (3 - 2 * share);
    mesh.boneWeights.push_back({{uint16_t(next - 1), uint16_t(next)}, {1 - share, share}});
  }
  model_.nodes[skinned].skin = skin;
}

// --- Movements

void ToyModel::Move(const std::string& part, Property property, std::function<Vec3(float)> movement,
                    const std::string& clip) {
  movements_.push_back({part, clip, property, std::move(movement)});
}

void ToyModel::AddClip(const std::string& name, float seconds) { clips_.push_back({name, seconds}); }

ClipPtr ToyModel::MakeClip(const std::string& name, float seconds, TimeOfDay time) const {
  auto clip = std::make_shared<AnimationClip>();
  clip->name = name;
  clip->length = seconds;
  clip->wrapMode = WrapMode::Loop;
  for (const Look& look : looks_) {
    // With a single time there is nothing to swap, and its look is visible from the start.
    if (times_.size() == 1) break;
    // Each clip sets the scale of all looks, so whichever clip plays also hides the looks of the
    // other times.
    Vec4 scale(look.time == time ? One : hidden, 0);
    clip->tracks.push_back({.path = PathOf(NodeNamed(look.node)),
                            .property = Property::Scale,
                            .interpolation = ClipTrack::Interpolation::Step,
                            .times = {0, seconds},
                            .values = {scale, scale}});
  }
  for (const Movement& movement : movements_) {
    if (!movement.clip.empty() && movement.clip != name) continue;
    ClipTrack track{.path = PathOf(NodeNamed(movement.part)), .property = movement.property};
    // Samples the movement ten times a second and includes both ends: 8 seconds give 81 keys.
    int steps = static_cast<int>(seconds * 10);
    for (int i = 0; i <= steps; ++i) {
      float part = float(i) / steps;
      Vec3 value = movement.value(part);
      // Places and Euler angles turn to the project's front. A scale must not, since negative
      // factors would mirror the part.
      if (movement.property != Property::Scale) value = FromFront(value);
      Quaternion turn = FromEuler(value);
      track.times.push_back(part * seconds);
      track.values.push_back(movement.property == Property::Rotation ? Vec4(turn.x, turn.y, turn.z, turn.w)
                                                                     : Vec4(value, 0));
    }
    clip->tracks.push_back(std::move(track));
  }
  return clip;
}

// --- The result

ModelData ToyModel::Finish() const {
  // Works on a copy, so that the clips don't pile up in the toy when Finish is called again, as
  // Write does for itself.
  ModelData model = model_;
  for (TimeOfDay time : times_) model.clips.push_back(MakeClip(NameOf(time), clipSeconds, time));
  // Extra clips show the toy in the colours of its first time.
  for (auto& [name, seconds] : clips_) model.clips.push_back(MakeClip(name, seconds, times_.front()));
  return model;
}

Result<void> ToyModel::Write(const std::string& folder, const std::string& objectId, Picture icon) const {
  ModelData model = Finish();
  MokContent content{
      .data = WriteGlb(model), .resultURL = folder + "/" + objectId + ".mok", .fileType = "glb"};
  content.metadata.name = model.name;
  content.icon = std::move(icon);
  // Times of day are listed as animation_1, animation_2 and so on, while the extra clips below are
  // listed under their own names.
  int number = 0;
  // The times of day change at once; whatever else a toy does begins softly, as things with a purpose do.
  for (TimeOfDay time : times_) {
    content.animationData.list.push_back({"animation_" + std::to_string(++number), NameOf(time)});
  }
  for (auto& [name, seconds] : clips_) content.animationData.list.push_back({name, name});
  return CreateMokFile(content);
}

// Half a circle from the bottom to the top, with steps + 1 points: it starts at (0, -radius), and
// with 10 steps the sixth point is (radius, 0).
std::vector<Vec2> Ball(float radius, int steps) {
  std::vector<Vec2> profile;
  for (int i = 0; i <= steps; ++i) {
    float angle = Pi * float(i) / float(steps);
    profile.push_back({radius * std::sin(angle), -radius * std::cos(angle)});
  }
  return profile;
}

}  // namespace Mokura
