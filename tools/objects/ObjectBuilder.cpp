/*
 * Collects simple shapes into meshes and turns them into a scene object with a box around it; free
 * functions then add clips and components to such objects. The shapes work on the last piece: Use
 * picks the material, At the place, and the vertices go through Add, which applies that place.
 * AddTriangle puts the corners in order by the normals, so a shape must supply normals that point
 * outwards. MovingPart opens a new piece, and Finish makes the first piece the parent of the
 * others.
 */
#include "ObjectBuilder.h"

#include <algorithm>
#include <cmath>

#include "engine/animation/ClipPlayer.h"
#include "engine/bundles/BundleComponents.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

// Where to cut one side of a rounded box: closer together around the edges.
std::vector<float> Cuts(float half, float rounding, int steps, bool isPuffed) {
  if (rounding == 0) return {-half, half};
  std::vector<float> cuts;
  // Runs from the edge inwards and is mirrored below. The tangent spaces the cuts at equal angles
  // on the rounding: with half 0.5, rounding 0.1 and two steps they are 0.5, 0.441 and 0.4, then
  // -0.4, -0.441 and -0.5.
  for (int i = steps; i >= 0; --i) cuts.push_back(half - rounding + rounding * std::tan(Pi / 4 * i / steps));
  if (isPuffed) {
    for (float part : {0.75f, 0.45f, 0.15f}) cuts.push_back((half - rounding) * part);
  }
  for (size_t i = cuts.size(); i-- > 0;) cuts.push_back(-cuts[i]);
  return cuts;
}

Vec2 Outwards(Vec2 from, Vec2 to) {  // to the right of a profile that runs upwards
  Vec2 along = to - from;
  float length = glm::length(along);
  // A repeated point has no direction. The zero vector makes Joined fall back on the part's own
  // normal.
  return length > 0 ? Vec2(along.y, -along.x) / length : Vec2(0);
}

// The normal where two parts of a profile meet: shared where it bends softly, an edge elsewhere.
Vec2 Joined(Vec2 own, Vec2 other) { return glm::dot(own, other) > 0.7f ? glm::normalize(own + other) : own; }

}  // namespace

// Call Use before adding shapes to the new part: it starts without materials, and part_ still
// holds the index from the piece before. The pivot is given in the coordinates of the whole
// object.
ObjectBuilder& ObjectBuilder::MovingPart(std::string name, Vec3 pivot) {
  pieces_.push_back({std::move(name), pivot});
  return *this;
}

ObjectBuilder& ObjectBuilder::Use(const MaterialPtr& material) {
  auto& [name, pivot, mesh, materials] = pieces_.back();
  auto known = std::find(materials.begin(), materials.end(), material);
  // Materials and sub-meshes are kept in step, so one index serves both. For a new material it is
  // the old size, the place that the lines below fill; it has to be computed before push_back
  // invalidates the iterator.
  part_ = known - materials.begin();
  if (known == materials.end()) {
    materials.push_back(material);
    mesh.subMeshes.emplace_back();
  }
  return *this;
}

ObjectBuilder& ObjectBuilder::At(Vec3 position, Vec3 degrees) {
  place_ = Compose(position, FromEuler(degrees), Vec3(1));
  return *this;
}

uint32_t ObjectBuilder::Add(const Vertex& vertex) {
  Mesh& mesh = pieces_.back().mesh;
  // In steps of a sixteenth of a millimetre: vertices that meet are in one place to the last bit, else the
  // background glints through.
  constexpr float grain = 1.0f / 16384;
  mesh.positions.push_back(glm::round(TransformPoint(place_, vertex.position) / grain) * grain);
  mesh.normals.push_back(TransformDirection(place_, vertex.normal));
  mesh.uvs.push_back(vertex.uv);
  return static_cast<uint32_t>(mesh.positions.size() - 1);
}

void ObjectBuilder::AddTriangle(uint32_t a, uint32_t b, uint32_t c) {
  Mesh& mesh = pieces_.back().mesh;
  const std::vector<Vec3>& at = mesh.positions;
  Vec3 facing = glm::cross(at[b] - at[a], at[c] - at[a]);
  // Drops triangles without area, which arise where a profile touches the axis or two cuts
  // coincide.
  if (glm::length(facing) < 1e-10f) return;
  Vec3 normal = mesh.normals[a] + mesh.normals[b] + mesh.normals[c];
  // The sum of the three normals tells which side is the front, so callers may list corners in
  // either direction.
  if (glm::dot(facing, normal) < 0) std::swap(b, c);
  auto& indices = mesh.subMeshes[part_].indices;
  indices.insert(indices.end(), {a, b, c});
}

void ObjectBuilder::Box(Vec3 size, float rounding, float puff) {
  Vec3 half = size * 0.5f;
  rounding = std::min({rounding, half.x, half.y, half.z});
  int steps = rounding < 0.015f ? 1 : rounding < 0.05f ? 2 : 4;
  for (int side = 0; side < 6; ++side) {
    int axis = side / 2, u = (axis + 1) % 3, v = (axis + 2) % 3;
    std::vector<float> uCuts = Cuts(half[u], rounding, steps, puff > 0);
    std::vector<float> vCuts = Cuts(half[v], rounding, steps, puff > 0);
    uint32_t first = static_cast<uint32_t>(pieces_.back().mesh.positions.size());
    for (float atU : uCuts) {
      for (float atV : vCuts) {
        Vec3 onBox;
        onBox[axis] = side % 2 ? half[axis] : -half[axis];
        onBox[u] = atU;
        onBox[v] = atV;
        // The core is the nearest point of a box that is smaller by the rounding on each side. On
        // the flat part the vertex stays where it was; near edges and corners it is pulled onto a
        // curve of that radius around the core.
        Vec3 core = glm::clamp(onBox, -half + rounding, half - rounding);
        Vec3 normal(0);
        normal[axis] = side % 2 ? 1 : -1;
        if (rounding > 0) normal = glm::normalize(onBox - core);
        Vec3 position = core + normal * rounding;
        // Only the sides across the thinnest dimension swell, as on a cushion. The bulge is 1 in
        // the middle and 0 at the edges, so they still meet their neighbours, and the normals are
        // tilted by the slope of the same curve.
        if (puff > 0 && size[axis] == std::min({size.x, size.y, size.z})) {
          auto bulge = [&](int i) { return 1 - (onBox[i] / half[i]) * (onBox[i] / half[i]); };
          position[axis] += (side % 2 ? puff : -puff) * bulge(u) * bulge(v);
          normal[u] += 2 * puff * position[u] / (half[u] * half[u]) * bulge(v);
          normal[v] += 2 * puff * position[v] / (half[v] * half[v]) * bulge(u);
          normal = glm::normalize(normal);
        }
        Add({position, normal, axis == 0 ? Vec2(atV, atU) : Vec2(atU, atV)});  // patterns stand upright
      }
    }
    uint32_t rows = static_cast<uint32_t>(vCuts.size());
    for (uint32_t i = 0; i + 1 < uCuts.size(); ++i) {
      for (uint32_t k = 0; k + 1 < rows; ++k) {
        uint32_t corner = first + i * rows + k;
        AddQuad(corner, corner + 1, corner + rows + 1, corner + rows);
      }
    }
  }
}

void ObjectBuilder::Lathe(const std::vector<Vec2>& profile, int sides) {
  for (size_t i = 0; i + 1 < profile.size(); ++i) {
    Vec2 own = Outwards(profile[i], profile[i + 1]);
    Vec2 before = i > 0 ? Outwards(profile[i - 1], profile[i]) : own;
    Vec2 behind = i + 2 < profile.size() ? Outwards(profile[i + 1], profile[i + 2]) : own;
    // Each part of the profile has vertices of its own, so that an edge can stay sharp. Bends of
    // up to about 45 degrees share a normal; at the rim of a flat disc the normals (0, -1) and (1,
    // 0) have a dot product of 0 and stay apart.
    Vec2 normals[] = {Joined(own, before), Joined(own, behind)};
    uint32_t first = static_cast<uint32_t>(pieces_.back().mesh.positions.size());
    for (int side = 0; side <= sides; ++side) {
      float angle = 2 * Pi * side / sides;
      Vec3 out(std::sin(angle), 0, std::cos(angle));
      for (int end : {0, 1}) {
        Vec2 point = profile[i + end];
        Add({out * point.x + Up * point.y,
             out * normals[end].x + Up * normals[end].y,
             {float(side) / sides, point.y}});
      }
    }
    for (int side = 0; side < sides; ++side) {
      uint32_t corner = first + side * 2;
      AddQuad(corner, corner + 1, corner + 3, corner + 2);
    }
  }
}

void ObjectBuilder::Tube(const std::vector<Vec3>& path, float radius, int sides) {
  uint32_t first = static_cast<uint32_t>(pieces_.back().mesh.positions.size());
  Quaternion turn = FromTo(Forward, glm::normalize(path[1] - path[0]));
  for (size_t i = 0; i < path.size(); ++i) {
    Vec3 along = glm::normalize(path[std::min(i + 1, path.size() - 1)] - path[i > 0 ? i - 1 : 0]);
    // Turns the previous ring by the smallest angle that makes it face along the path. Starting
    // afresh at each point could twist neighbouring rings against each other. The path needs at
    // least two points, and neighbours must differ.
    turn = FromTo(turn * Forward, along) * turn;
    for (int side = 0; side <= sides; ++side) {
      float angle = 2 * Pi * side / sides;
      Vec3 out = turn * Vec3(std::sin(angle), std::cos(angle), 0);
      Add({path[i] + out * radius, out, {float(side) / sides, float(i)}});
    }
  }
  for (uint32_t i = 0; i + 1 < path.size(); ++i) {
    for (int side = 0; side < sides; ++side) {
      uint32_t corner = first + i * (sides + 1) + side;
      AddQuad(corner, corner + 1, corner + sides + 2, corner + sides + 1);
    }
  }
  for (size_t end : {size_t(0), path.size() - 1}) {  // closed by flat lids
    Vec3 normal = glm::normalize(path[end] - path[end ? end - 1 : 1]);
    uint32_t middle = Add({path[end], normal, {}});
    for (int side = 0; side <= sides; ++side) {
      Vec3 rim = pieces_.back().mesh.positions[first + end * (sides + 1) + side];
      // The rim was read back after placing, and Add places it again, so the place is undone
      // first. The lids get vertices of their own because their normals are flat.
      uint32_t next = Add({TransformPoint(glm::inverse(place_), rim), normal, {}});
      if (side > 0) AddTriangle(middle, next - 1, next);
    }
  }
}

void ObjectBuilder::Leaf(const std::vector<Vec3>& path, float width) {
  for (float face : {1.0f, -1.0f}) {
    uint32_t first = static_cast<uint32_t>(pieces_.back().mesh.positions.size());
    for (size_t i = 0; i < path.size(); ++i) {
      Vec3 along = glm::normalize(path[std::min(i + 1, path.size() - 1)] - path[i > 0 ? i - 1 : 0]);
      Vec3 across = glm::cross(along, Up);
      across = glm::length(across) > 0.01f ? glm::normalize(across) : Right;
      Vec3 normal = glm::normalize(glm::cross(across, along)) * face;
      float part = float(i) / (path.size() - 1);
      // The width is zero at both ends and greatest at about 0.42 of the length, where part to the
      // power 0.8 is one half. The max matters at the tip: the sine of Pi can come out just below
      // zero in floats, and a power of that would be NaN.
      float half = 0.5f * width * std::pow(std::max(0.0f, std::sin(Pi * std::pow(part, 0.8f))), 0.8f);
      for (float edge : {-1.0f, 0.0f, 1.0f}) {  // folded a little along its middle
        Vec3 rise = glm::cross(across, along) * (half * 0.25f * std::abs(edge));
        Add({path[i] + across * (half * edge) + rise + normal * 0.0005f,
             glm::normalize(normal - across * (edge * 0.25f * face)),
             {edge, part}});
      }
    }
    for (uint32_t i = 0; i + 1 < path.size(); ++i) {
      for (uint32_t k : {0, 1})
        AddQuad(first + i * 3 + k, first + i * 3 + k + 1, first + i * 3 + k + 4, first + i * 3 + k + 3);
    }
  }
}

void ObjectBuilder::Slab(const std::vector<Vec2>& outline, float depth) {
  size_t count = outline.size();
  for (float face : {-1.0f, 1.0f}) {
    uint32_t first = static_cast<uint32_t>(pieces_.back().mesh.positions.size());
    for (Vec2 point : outline) Add({{point, face * depth / 2}, Forward * face, point});
    // Strips between the two halves of the outline: enough for arches and steps that are listed
    // symmetrically.
    for (uint32_t low = 0, high = static_cast<uint32_t>(count) - 1; low + 1 < high; ++low, --high) {
      AddTriangle(first + low, first + low + 1, first + high);
      // With four corners the strips are 0, 1, 3 and 1, 2, 3. When the two ends meet at a single
      // corner, as with five, the second triangle is left out.
      if (low + 1 < high - 1) AddTriangle(first + low + 1, first + high - 1, first + high);
    }
  }
  for (size_t i = 0; i < count; ++i) {
    auto at = [&](size_t place) { return outline[(i + place) % count]; };
    // The outside is to the right of each side, so the outline has to run counterclockwise.
    Vec2 from = at(0), to = at(1), own = Outwards(from, to);
    Vec3 start(Joined(own, Outwards(at(count - 1), from)), 0), end(Joined(own, Outwards(to, at(2))), 0);
    uint32_t a = Add({{from, -depth / 2}, start, {0, 0}}), b = Add({{to, -depth / 2}, end, {1, 0}});
    uint32_t c = Add({{to, depth / 2}, end, {1, 1}}), d = Add({{from, depth / 2}, start, {0, 1}});
    AddQuad(a, b, c, d);
  }
}

void ObjectBuilder::Loft(const std::vector<std::vector<Vec3>>& rings) {
  size_t last = rings.size() - 1, count = rings[0].size();
  bool isClosed = glm::distance(rings[0].front(), rings[0].back()) < 1e-5f;
  uint32_t first = static_cast<uint32_t>(pieces_.back().mesh.positions.size());
  std::vector<Vertex> vertices;
  float outside = 0;  // whether the normals point there, all of them or none
  for (size_t i = 0; i <= last; ++i) {
    Vec3 middle(0);
    for (Vec3 point : rings[i]) middle += point / float(count);
    for (size_t k = 0; k < count; ++k) {
      // A closed ring repeats its first point at the end, so the neighbour before point 0 is the
      // last but one; an open ring stops at its ends.
      size_t before = k > 0 ? k - 1 : isClosed ? count - 2 : 0;
      size_t after = k + 1 < count ? k + 1 : isClosed ? 1 : k;
      // Where a ring has shrunk to a point, the ring beside it tells the direction.
      size_t wide = i == 0 ? 1 : i == last ? last - 1 : i;
      Vec3 around = rings[wide][after] - rings[wide][before];
      Vec3 along = rings[std::min(i + 1, last)][k] - rings[i > 0 ? i - 1 : 0][k];
      Vec3 normal = glm::cross(around, along);
      normal = glm::length(normal) > 1e-10f ? glm::normalize(normal) : Up;
      outside += glm::dot(normal, rings[wide][k] - middle);
      vertices.push_back({rings[i][k], normal, {float(k) / count, float(i)}});
    }
  }
  // The vertices had to wait until now, because the direction is decided once for the whole
  // surface, by the sum over all rings. Deciding point by point could flip single normals where
  // the surface curves inwards.
  for (Vertex& vertex : vertices) {
    if (outside < 0) vertex.normal = -vertex.normal;
    Add(vertex);
  }
  for (uint32_t i = 0; i < last; ++i) {
    for (uint32_t k = 0; k + 1 < count; ++k) {
      uint32_t corner = first + i * uint32_t(count) + k;
      AddQuad(corner, corner + 1, corner + uint32_t(count) + 1, corner + uint32_t(count));
    }
  }
}

void ObjectBuilder::Facets(const std::vector<Vec3>& corners, Vec3 inside) {
  for (size_t i = 0; i + 2 < corners.size(); i += 3) {
    Vec3 normal = glm::cross(corners[i + 1] - corners[i], corners[i + 2] - corners[i]);
    if (glm::length(normal) < 1e-10f) continue;
    normal = glm::normalize(normal);
    if (glm::dot(normal, corners[i] - inside) < 0) normal = -normal;
    uint32_t a = Add({corners[i], normal, {}}), b = Add({corners[i + 1], normal, {}});
    AddTriangle(a, b, Add({corners[i + 2], normal, {}}));
  }
}

// Puts the origin of the object in the middle of its bounds, so the box needs no offset. The first
// piece is turned half round and carries the others, each placed by its pivot: with a middle at
// height 0.475, a pivot at 0.88 ends up at 0.405. Call it once, since it shifts the stored
// vertices.
SceneObject& ObjectBuilder::Finish() {
  Bounds bounds = pieces_[0].mesh.GetBounds();
  for (Piece& piece : pieces_) bounds.Add(piece.mesh.GetBounds());
  pieces_[0].pivot = bounds.Center();

  SceneObject& root = CreateObject(name_);
  SceneObject* model = nullptr;
  for (Piece& piece : pieces_) {
    for (Vec3& position : piece.mesh.positions) position -= piece.pivot;
    piece.mesh.name = model ? name_ + " " + piece.name : name_;
    piece.mesh.MarkChanged();
    SceneObject& object = CreateObject(piece.name, model ? model : &root);
    if (model) {
      object.SetLocalPosition(piece.pivot - bounds.Center());
    } else {
      object.SetLocalEulerAngles({0, 180, 0});
    }
    object.AddComponent<MeshRenderer>([&](MeshRenderer& renderer) {
      renderer.mesh = std::make_shared<Mesh>(piece.mesh);
      renderer.materials = piece.materials;
    });
    if (!model) model = &object;
  }
  root.AddComponent<BoxCollider>([&](BoxCollider& box) { box.size = bounds.Size(); });
  return root;
}

std::vector<Vec3> Curve(const std::vector<Vec3>& through, int steps) {
  std::vector<Vec3> points;
  int last = static_cast<int>(through.size()) - 1;
  // A Catmull-Rom spline, which passes through the given points. It needs a neighbour on either
  // side of a section, so the end points are repeated. Four points give three sections, and 3 *
  // steps + 1 points.
  auto at = [&](int i) { return through[std::clamp(i, 0, last)]; };
  for (int i = 0; i < last; ++i) {
    for (int step = 0; step < steps; ++step) {
      float t = float(step) / steps, t2 = t * t, t3 = t2 * t;
      points.push_back(0.5f * (2.0f * at(i) + (at(i + 1) - at(i - 1)) * t +
                               (2.0f * at(i - 1) - 5.0f * at(i) + 4.0f * at(i + 1) - at(i + 2)) * t2 +
                               (3.0f * at(i) - at(i - 1) - 3.0f * at(i + 1) + at(i + 2)) * t3));
    }
  }
  points.push_back(through.back());
  return points;
}

void AddClip(SceneObject& object, std::string name, ClipTrack::Property property, std::string part, Vec4 from,
             Vec4 to, float seconds, bool returns) {
  auto& player = object.GetOrAddComponent<ClipPlayer>();
  ClipPlayer::State* known = player.Find(name);
  // A clip of that name is copied and gets another track, so several calls with one name move
  // several parts together. The lookup has to come before the name is moved away below.
  auto clip = known ? std::make_shared<AnimationClip>(*known->clip) : std::make_shared<AnimationClip>();
  clip->name = std::move(name);
  clip->length = std::max(clip->length, seconds);
  ClipTrack& track = clip->tracks.emplace_back();
  track.path = "Model/" + part;
  track.property = property;
  const int steps = returns ? 24 : 12;
  for (int i = 0; i <= steps; ++i) {
    float time = float(i) / steps, way = returns ? 1 - std::abs(1 - 2 * time) : time;
    // Eases in and out: a quarter of the way gives 0.156, half gives 0.5. With returns, way climbs
    // to 1 at half time and falls back to 0, so the clip ends where it began.
    float progress = way * way * (3 - 2 * way);
    track.times.push_back(time * seconds);
    track.values.push_back(glm::mix(from, to, progress));
  }
  player.AddClip(std::move(clip));
}

Vec4 Turned(Vec3 degrees) {
  Quaternion turn = FromEuler(degrees);
  return {turn.x, turn.y, turn.z, turn.w};
}

// Changes which way the part's own axes point without changing how it looks: the vertices turn
// back by as much as the object turns forward. The mesh is changed in place, so whatever else
// shares it would change, too.
void TurnFrame(SceneObject& part, Vec3 degrees) {
  Quaternion turn = FromEuler(degrees), back = glm::inverse(turn);
  Mesh& mesh = *part.GetComponent<MeshRenderer>()->mesh;
  for (Vec3& position : mesh.positions) position = back * position;
  for (Vec3& normal : mesh.normals) normal = back * normal;
  mesh.MarkChanged();
  part.SetLocalRotation(part.LocalRotation() * turn);
}

void AddComponents(SceneObject& object, std::string_view list) {
  const Json components = Json::Parse(list).Take();
  for (const Json& component : components.Elements()) {
    // Stores the JSON of a component as a record, without checking its kind or fields here. The
    // list has to be a JSON array, even for a single component.
    object.AddComponent<ComponentRecord>().json = component;
  }
}
