/*
 * Checks that GLB, STL and FBX bytes become the right ModelData, and that WriteGlb's output reads
 * back as the same model. Glb wraps JSON and floats into a file in memory, and Replaced changes
 * one place of TriangleJson, so that a test departs from the plain triangle just where it says so.
 * Everything builds a richer model for the round trip and the damage test. Expected values are
 * worked out for the engine's frame, where x and v run the other way than in glTF.
 */
#include "engine/models/ModelFiles.h"

#include <gtest/gtest.h>

#include <cstring>
#include <random>

#include "engine/animation/ClipPlayer.h"
#include "engine/data/Crypto.h"
#include "engine/models/ModelBuilder.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

// A GLB file from its two halves.
Bytes Glb(std::string json, const std::vector<float>& numbers = {}) {
  // Chunk lengths must be multiples of four, and JSON ignores spaces at its end: 61 characters
  // grow to (61 + 3) / 4 * 4 = 64. This comes first because the header holds the padded length.
  json.resize((json.size() + 3) / 4 * 4, ' ');
  Bytes file;
  auto addWord = [&](uint32_t word) {
    file.resize(file.size() + 4);
    std::memcpy(file.data() + file.size() - 4, &word, 4);
  };
  uint32_t binarySize = numbers.size() * 4;
  // 28 bytes stand around the contents: five words before the JSON and two before the numbers. The
  // second chunk's two are written even when it is empty, so the sum holds then too.
  for (uint32_t word :
       {0x46546C67u, 2u, uint32_t(28 + json.size() + binarySize), uint32_t(json.size()), 0x4E4F534Au})
    addWord(word);
  file.insert(file.end(), json.begin(), json.end());
  addWord(binarySize);
  addWord(0x004E4942);
  file.resize(file.size() + binarySize);
  if (binarySize) std::memcpy(file.data() + file.size() - binarySize, numbers.data(), binarySize);
  return file;
}

// One triangle with a corner on each axis, seen from its front when looking along -z.
const std::string TriangleJson = R"({
  "asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": [0]}],
  "nodes": [{"name": "Flag", "mesh": 0, "translation": [1, 2, 3], "rotation": [0, 0.70710678, 0, 0.70710678]}],
  "meshes": [{"primitives": [{"attributes": {"POSITION": 0, "TEXCOORD_0": 1}, "material": 0}]}],
  "materials": [{"name": "Paint", "doubleSided": true, "alphaMode": "MASK", "pbrMetallicRoughness":
    {"baseColorFactor": [1, 0.2140411, 0, 1], "metallicFactor": 0, "roughnessFactor": 0.25}}],
  "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3"},
                {"bufferView": 1, "componentType": 5126, "count": 3, "type": "VEC2"}],
  "bufferViews": [{"buffer": 0, "byteLength": 36}, {"buffer": 0, "byteOffset": 36, "byteLength": 24}],
  "buffers": [{"byteLength": 60}]})";
// Three corners, then three uvs: 36 + 24 = 60 bytes. The views and the buffer in TriangleJson
// state these sizes, so both must change together.
const std::vector<float> TriangleNumbers{0, 0, 0, 3, 0, 0, 0, 2, 0, 0, 1, 1, 1, 0, 0};

// Changes the first match. Without one the expectation names the snippet and replace() throws on
// npos, so no test goes on with unchanged JSON.
std::string Replaced(std::string text, const std::string& from, const std::string& to) {
  size_t place = text.find(from);
  EXPECT_NE(place, text.npos) << from;
  return text.replace(place, from.size(), to);
}

Vec3 FaceNormal(const Mesh& mesh) {
  auto& corner = mesh.subMeshes[0].indices;
  return glm::normalize(glm::cross(mesh.positions[corner[1]] - mesh.positions[corner[0]],
                                   mesh.positions[corner[2]] - mesh.positions[corner[0]]));
}

// A model with everything that a file can hold.
ModelData Everything() {
  auto texture = std::make_shared<Texture>(Picture(2, 2, Color::Red), "red");
  texture->wrap = TextureWrap::Clamp;
  auto paint = std::make_shared<Material>("Standard", "Paint");
  paint->SetColor({0.5f, 0.25f, 1, 1});
  paint->SetMainTexture(texture);
  paint->SetTextureScale("_MainTex", {2, 3});
  paint->SetFloat("_Glossiness", 0.75f);
  auto light = std::make_shared<Material>("Unlit/Color", "Light");

  auto mesh = std::make_shared<Mesh>();
  mesh->name = "Strip";
  // The first triangle lies flat in z = 0 and the second rises to z = 3. They share corners 1 and
  // 2 but no plane, on which the test for missing normals relies.
  mesh->positions = {{0, 0, 0}, {1, 0, 0}, {0, 2, 0}, {1, 2, 3}};
  mesh->uvs = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
  mesh->subMeshes = {{{0, 2, 1}}, {{1, 2, 3}}};
  mesh->RecalculateNormals();
  mesh->RecalculateTangents();
  mesh->boneWeights = {{{0}, {1}}, {{0}, {1}}, {{0, 1}, {0.5f, 0.5f}}, {{1}, {1}}};
  mesh->bindPoses = {Compose({1, 2, 3}, FromEuler({10, 20, 30}), Vec3(1)), Matrix4(1)};

  auto clip = std::make_shared<AnimationClip>(AnimationClip{.name = "Wave", .length = 2});
  Quaternion turn = FromEuler({0, 90, 0});
  // The paths are made of the node names below, so a renamed node needs new paths. Rotations are
  // keyed as quaternions in the order x, y, z, w.
  clip->tracks = {{.path = "Body/Arm", .times = {0, 2}, .values = {Vec4(0), Vec4(1, 2, 3, 0)}},
                  {.path = "Body/Arm",
                   .property = ClipTrack::Property::Rotation,
                   .times = {0, 2},
                   .values = {Vec4(0, 0, 0, 1), Vec4(turn.x, turn.y, turn.z, turn.w)}}};

  ModelData model{.name = "Robot"};
  model.nodes = {
      {.name = "Body", .position = {1, 2, 3}, .rotation = FromEuler({10, 20, 30}), .scale = {1, 2, 1}},
      {.name = "Arm", .parent = 0},
      {.name = "Skin", .mesh = 0, .skin = 0}};
  model.meshes = {{mesh, {0, 1}}};
  model.skins = {{{0, 1}}};
  model.materials = {paint, light};
  model.clips = {clip};
  return model;
}

}  // namespace

// Flipping x alone would turn the triangle inside out, so the order of its corners has to be
// reversed as well. With (0,0,0), (-3,0,0), (0,2,0) in file order the cross product has z = -6,
// reversed it has 6.
TEST(ReadModel, TurnsGlbIntoOurFrameWithoutMirroring) {
  auto model = ReadModel(Glb(TriangleJson, TriangleNumbers));
  ASSERT_TRUE(model) << model.Error();
  const ModelNode& flag = model->nodes.at(0);
  EXPECT_EQ(flag.name, "Flag");
  EXPECT_EQ(flag.position, Vec3(-1, 2, 3));
  // 90 degrees about y in the file run the other way once x is flipped: -90, given as 270.
  EXPECT_NEAR(ToEuler(flag.rotation).y, 270, 0.01f);
  const Mesh& mesh = *model->meshes.at(0).mesh;
  EXPECT_EQ(mesh.positions[1], Vec3(-3, 0, 0));
  // v = 1 in the file is 1 - 1 = 0 when counted from the other edge.
  EXPECT_EQ(mesh.uvs[0], Vec2(0, 0));
  EXPECT_NEAR(FaceNormal(mesh).z, 1, 1e-5) << "the front must stay the front";

  const Material& paint = *model->materials.at(0);
  // glTF colour factors are linear: 0.2140411 is about 0.5 in sRGB. Glossiness is 1 - roughness,
  // here 1 - 0.25.
  EXPECT_NEAR(paint.GetColor().g, 0.5f, 0.01f);
  EXPECT_FLOAT_EQ(paint.GetFloat("_Glossiness"), 0.75f);
  EXPECT_EQ(paint.GetFloat("_Cull"), 0);
  EXPECT_EQ(paint.RenderQueue(), 2450);
  EXPECT_TRUE(paint.HasProperty("metallicRoughnessTexture"));
}

TEST(ReadModel, BringsBackWhatWriteGlbWrote) {
  ModelData written = Everything();
  auto read = ReadModel(WriteGlb(written));
  ASSERT_TRUE(read) << read.Error();
  EXPECT_EQ(read->name, "Robot");
  ASSERT_EQ(read->nodes.size(), 3u);
  for (size_t i = 0; i < 3; ++i) {
    EXPECT_EQ(read->nodes[i].name, written.nodes[i].name);
    EXPECT_EQ(read->nodes[i].parent, written.nodes[i].parent);
    EXPECT_EQ(read->nodes[i].position, written.nodes[i].position);
    // Compared by angle, because q and -q are the same rotation and the numbers may be rounded on
    // the way.
    EXPECT_NEAR(AngleBetween(read->nodes[i].rotation, written.nodes[i].rotation), 0, 0.1f);
  }
  const Mesh &mesh = *read->meshes[0].mesh, &original = *written.meshes[0].mesh;
  EXPECT_EQ(mesh.positions, original.positions);
  EXPECT_EQ(mesh.uvs, original.uvs);
  EXPECT_EQ(mesh.tangents, original.tangents);
  EXPECT_EQ(mesh.bindPoses, original.bindPoses);
  EXPECT_EQ(mesh.subMeshes[1].indices, original.subMeshes[1].indices);
  EXPECT_EQ(mesh.boneWeights[2].weights, original.boneWeights[2].weights);
  EXPECT_EQ(read->meshes[0].materials, (std::vector{0, 1}));
  EXPECT_EQ(read->skins[0].bones, (std::vector{0, 1}));

  const Material& paint = *read->materials[0];
  EXPECT_EQ(paint.Shader(), "Standard");
  EXPECT_EQ(paint.GetColor(), written.materials[0]->GetColor());
  EXPECT_EQ(paint.GetTextureScale("_MainTex"), Vec2(2, 3));
  ASSERT_TRUE(paint.MainTexture());
  EXPECT_EQ(paint.MainTexture()->Pixels().At(1, 1), Color::Red);
  EXPECT_EQ(paint.MainTexture()->wrap, TextureWrap::Clamp);
  EXPECT_EQ(read->materials[1]->Shader(), "Unlit/Color");

  const AnimationClip& clip = *read->clips.at(0);
  EXPECT_EQ(clip.length, 2);
  EXPECT_EQ(clip.tracks.at(0).path, "Body/Arm");
  EXPECT_EQ(clip.tracks[0].At(1), Vec4(0.5f, 1, 1.5f, 0));
  EXPECT_EQ(clip.tracks[1].values, written.clips[0]->tracks[1].values);
}

TEST(ReadModel, ShapesFollowTheirClip) {
  // The shape adds to each corner what is its place already. Times and weights are the same two numbers.
  std::string json =
      Replaced(TriangleJson, R"("material": 0})", R"("material": 0, "targets": [{"POSITION": 0}]})");
  // The new accessor has index 2 and reads the first two uv numbers, 0 and 1. Used as times and as
  // weights, they make the weight equal to the time.
  json = Replaced(json, R"("type": "VEC2"})", R"("type": "VEC2"},
    {"bufferView": 1, "componentType": 5126, "count": 2, "type": "SCALAR"})");
  json = Replaced(json, R"("scene": 0)", R"("scene": 0, "animations": [{"name": "Grow",
    "channels": [{"sampler": 0, "target": {"node": 0, "path": "weights"}}],
    "samplers": [{"input": 2, "output": 2}]}])");
  auto model = ReadModel(Glb(json, TriangleNumbers));
  ASSERT_TRUE(model) << model.Error();
  App app;
  SceneObject& built = BuildModel(*model);
  auto* renderer = built.GetComponentInChildren<SkinnedMeshRenderer>();
  auto* player = built.GetComponent<ClipPlayer>();
  ASSERT_TRUE(renderer && player);
  EXPECT_EQ(renderer->PosedMesh().positions[1], Vec3(-3, 0, 0));
  player->Play();
  // The way back to 0 fails if a shape is added to the pose before it and not to the original
  // corners.
  for (float time : {0.5f, 1.0f, 0.0f}) {
    player->Find("Grow")->time = time;
    player->Sample();
    // Weight w puts the corner at 1 + w times its place: at 0.5 that is -3 * 1.5 = -4.5.
    EXPECT_EQ(renderer->PosedMesh().positions[1], Vec3(-3 * (1 + time), 0, 0)) << time;
    // Bounds have to grow with the shape. The corner may lie right on their edge, so it is drawn
    // in by a thousandth against rounding.
    EXPECT_TRUE(renderer->WorldBounds().Contains(renderer->Owner().LocalToWorld() *
                                                 Vec4(renderer->PosedMesh().positions[1] * 0.999f, 1)));
  }
}

TEST(ReadModel, TexturesMayLieInAWayOfTheirOwnAndInTheFilesText) {
  std::string picture = ToBase64(EncodePng(Picture(1, 1, Color::Red)));
  std::string json = Replaced(TriangleJson, R"("TEXCOORD_0": 1)", R"("TEXCOORD_0": 1, "TEXCOORD_1": 1)");
  json = Replaced(json, R"("name": "Paint")",
                  R"("name": "Paint", "occlusionTexture": {"index": 0, "texCoord": 1})");
  json = Replaced(json, R"("baseColorFactor")", R"("baseColorTexture": {"index": 0, "extensions":
    {"KHR_texture_transform": {"offset": [0.5, 0], "rotation": 1.5707963, "scale": [2, 3]}}},
    "baseColorFactor")");
  json = Replaced(json, R"("scene": 0)",
                  R"("scene": 0, "textures": [{"source": 0}],
    "images": [{"uri": "data:image/png;base64,)" +
                      picture + "\"}]");
  auto model = ReadModel(Glb(json, TriangleNumbers));
  ASSERT_TRUE(model) << model.Error();
  EXPECT_EQ(model->meshes[0].mesh->secondUvs, model->meshes[0].mesh->uvs);
  const Material& paint = *model->materials[0];
  EXPECT_EQ(paint.GetTexture("occlusionTexture")->Pixels().At(0, 0), Color::Red);
  EXPECT_EQ(paint.GetFloat("occlusionUv"), 1);
  EXPECT_EQ(paint.GetFloat("baseColorUv"), 0);
  EXPECT_NEAR(paint.GetFloat("baseColorTurn"), 90, 1e-3f);
  // The offset is where our uv (0, 0) lands. In the file that is (0, 1); scaled it is (0, 3),
  // turned by 90 degrees (3, 0), moved (3.5, 0), and with v flipped back (3.5, 1).
  EXPECT_NEAR(glm::distance(paint.GetTextureOffset("baseColorTexture"), Vec2(3.5f, 1)), 0, 1e-5f);
}

// Clip tracks name their node by a path with slashes between the names, so a name has to be unique
// and hold no slash.
TEST(ReadModel, GivesNodesOfTheSameNameNamesOfTheirOwn) {
  std::string json = Replaced(TriangleJson, "[0]}]", "[0, 1, 2]}]");
  json = Replaced(json, R"("nodes": [{)", R"("nodes": [{"name": "Flag"}, {"name": "Flag_1/x"}, {)");
  auto model = ReadModel(Glb(json, TriangleNumbers));
  ASSERT_TRUE(model) << model.Error();
  EXPECT_EQ(model->nodes[0].name, "Flag");
  EXPECT_EQ(model->nodes[1].name, "Flag_1_x");
  EXPECT_EQ(model->nodes[2].name, "Flag_1");
}

TEST(ReadModel, GivesFacesWithoutNormalsTheirOwn) {
  // A zero normal says nothing, so it has to come from the corners: (0,0,1) x (1,0,0) = (0,1,0).
  const char* file = R"(solid lid
facet normal 0 0 0 outer loop vertex 0 0 0 vertex 0 0 1 vertex 1 0 0 endloop endfacet
endsolid lid
)";
  ModelData model = ReadModel(AsBytes(file), "stl").Take();
  ASSERT_EQ(model.meshes.at(0).mesh->normals.size(), 3u);
  EXPECT_NEAR(model.meshes[0].mesh->normals[0].y, 1, 1e-5f);

  ModelData folded = Everything();
  folded.meshes[0].mesh->normals.clear();
  folded.meshes[0].mesh->tangents.clear();
  ModelData read = ReadModel(WriteGlb(folded)).Take();
  const Mesh& mesh = *read.meshes.at(0).mesh;
  // Faces with normals of their own can't share corners 1 and 2, so 4 corners become 2 * 3 = 6,
  // and the bone weights have to be doubled along with them.
  ASSERT_EQ(mesh.normals.size(), 6u) << "no corner is shared across the edge";
  EXPECT_NEAR(std::abs(mesh.normals[0].z), 1, 1e-5f);
  EXPECT_EQ(mesh.boneWeights.size(), 6u);
}

// A case changes one place of a file that is read well without the change, so the refusal is owed
// to it.
TEST(ReadModel, RefusesWhatDoesNotFit) {
  struct Case {
    const char *name, *from, *to;
  };
  // Four corners need 48 bytes of a view of 36, and 36 + 28 = 64 passes the buffer's 60. The
  // accessor without a view is legal glTF and means zeros, so the file's size sets no limit:
  // 900000000 corners of 12 bytes would take 10.8 GB, and the count must be refused before memory
  // is asked for.
  const Case cases[] = {
      {"a list beyond its view", R"("count": 3, "type": "VEC3")", R"("count": 4, "type": "VEC3")"},
      {"a list that claims gigabytes", R"("bufferView": 0, "componentType": 5126, "count": 3)",
       R"("componentType": 5126, "count": 900000000)"},
      {"lists of different length", R"("count": 3, "type": "VEC2")", R"("count": 2, "type": "VEC2")"},
      {"a view beyond the file", R"("byteOffset": 36, "byteLength": 24)",
       R"("byteOffset": 36, "byteLength": 28)"},
      {"a view that wraps around", R"("byteOffset": 36)", R"("byteOffset": -8)"},
      {"a stride of nothing", R"("byteLength": 36)", R"("byteLength": 36, "byteStride": 0)"},
      {"a node that is its own child", R"("name": "Flag")", R"("name": "Flag", "children": [0])"},
      {"a missing mesh", R"("mesh": 0)", R"("mesh": 7)"},
      {"a missing material", R"("material": 0)", R"("material": 1)"},
      {"another file", R"("byteLength": 60)", R"("byteLength": 60, "uri": "/etc/passwd")"},
      {"an unknown extension", R"("scene": 0)", R"("scene": 0, "extensionsRequired": ["X_secret"])"},
  };
  for (const Case& c : cases) {
    EXPECT_FALSE(ReadModel(Glb(Replaced(TriangleJson, c.from, c.to), TriangleNumbers))) << c.name;
  }
  EXPECT_FALSE(ReadModel(AsBytes("no model"), ".glb"));
  EXPECT_FALSE(ReadModel({}, ""));
  // The PLY is complete, so it is refused for its format. Called fbx it must fail as well: the
  // contents may not pick a reader that the type didn't name.
  const char* ply =
      "ply\nformat ascii 1.0\nelement vertex 3\nproperty float x\nproperty float y\nproperty float z\n"
      "element face 1\nproperty list uchar int vertex_indices\nend_header\n0 0 0\n1 0 0\n0 1 0\n3 0 1 2\n";
  for (const char* type : {"ply", "fbx"}) {
    EXPECT_FALSE(ReadModel(AsBytes(ply), type)) << "packages have no such models";
  }
}

TEST(ReadModel, SurvivesDamagedFiles) {
  const Bytes good = WriteGlb(Everything());
  // The standard fixes this generator's numbers, so with a fixed seed a failing round comes again.
  std::mt19937 random(7);
  int readable = 0;
  for (int round = 0; round < 2000; ++round) {
    Bytes damaged = good;
    for (int i = 0; i < 4; ++i) damaged[random() % damaged.size()] = uint8_t(random());
    readable += ReadModel(damaged, "glb", TextureUse::IfReadable).Ok();
  }
  // Both outcomes must occur, or the damage would be too heavy to get past the first checks or too
  // light to be noticed.
  EXPECT_GT(readable, 0);
  EXPECT_LT(readable, 2000);
}

TEST(ReadModel, SaysWhenATextureIsNotReadable) {
  std::string json =
      Replaced(TriangleJson, R"("baseColorFactor")", R"("baseColorTexture": {"index": 0}, "x")");
  // The image points at the corners' numbers, which are no picture.
  json = Replaced(json, R"("scene": 0)", R"("scene": 0, "textures": [{"source": 0}],
                                        "images": [{"name": "bark", "bufferView": 0}])");
  Bytes file = Glb(json, TriangleNumbers);
  auto unread = ReadModel(file);
  EXPECT_TRUE(unread.Is(Cause::Missing));
  EXPECT_NE(unread.Error().find("Texture \"bark\" is not readable"), std::string::npos);
  // The default refuses the model; with these two it comes without the texture.
  for (TextureUse use : {TextureUse::IfReadable, TextureUse::None}) {
    auto model = ReadModel(file, "glb", use);
    ASSERT_TRUE(model);
    EXPECT_FALSE(model->materials[0]->MainTexture());
  }
}

// A sheet of 300 x 100 centimetres in a document with z up.
const char* const FbxText = R"(; FBX 7.4.0 project file
FBXHeaderExtension:  { FBXHeaderVersion: 1003
  FBXVersion: 7400 }
GlobalSettings:  { Version: 1000
  Properties70:  {
    P: "UpAxis", "int", "Integer", "",2
    P: "UpAxisSign", "int", "Integer", "",1
    P: "FrontAxis", "int", "Integer", "",1
    P: "FrontAxisSign", "int", "Integer", "",-1
    P: "CoordAxis", "int", "Integer", "",0
    P: "CoordAxisSign", "int", "Integer", "",1
    P: "UnitScaleFactor", "double", "Number", "",1
  } }
Objects:  {
  Geometry: 100, "Geometry::Sheet", "Mesh" {
    Vertices: *12 { a: 0,0,0,300,0,0,300,0,100,0,0,100 }
    PolygonVertexIndex: *4 { a: 0,1,2,-4 }
    GeometryVersion: 124
    LayerElementMaterial: 0 { Version: 101
      Name: ""
      MappingInformationType: "AllSame"
      ReferenceInformationType: "IndexToDirect"
      Materials: *1 { a: 0 } }
    Layer: 0 { Version: 100
      LayerElement:  { Type: "LayerElementMaterial"
        TypedIndex: 0 } }
  }
  Model: 200, "Model::Sheet", "Mesh" { Version: 232
    Properties70:  { P: "Lcl Translation", "Lcl Translation", "", "A",0,200,0 } }
  Material: 300, "Material::Paint", "" { Version: 102
    ShadingModel: "phong"
    Properties70:  { P: "DiffuseColor", "Color", "", "A",0.2,0.4,0.6 } }
}
Connections:  {
  C: "OO",200,0
  C: "OO",100,200
  C: "OO",300,200
}
)";

// In the file the sheet spans x 0 to 300, y 200 and z 0 to 100. With y up, (x, y, z) becomes (x,
// z, -y); then x is flipped and centimetres become metres: x -3 to 0, y 0 to 1, z -2.
TEST(ReadModel, TurnsFbxIntoMetresWithYUp) {
  auto model = ReadModel(AsBytes(FbxText), ".FBX");
  ASSERT_TRUE(model) << model.Error();
  EXPECT_EQ(model->unitScaleFactor, 1);
  ASSERT_EQ(model->nodes.size(), 2u);
  const ModelNode &root = model->nodes[0], &sheet = model->nodes[1];
  // The parent stands on the left, so the sheet's own placing is applied first. Turn and scale may
  // sit in either node.
  Matrix4 toModel = Compose(root.position, root.rotation, root.scale) *
                    Compose(sheet.position, sheet.rotation, sheet.scale);
  Bounds bounds;
  const Mesh& mesh = *model->meshes.at(0).mesh;
  for (Vec3 position : mesh.positions) bounds.Add(TransformPoint(toModel, position));
  EXPECT_NEAR(glm::distance(bounds.min, Vec3(-3, 0, -2)), 0, 1e-4);
  EXPECT_NEAR(glm::distance(bounds.max, Vec3(0, 1, -2)), 0, 1e-4);
  // The corners run so that the file's normal is -y, which becomes +z. It must stay so when x is
  // flipped.
  Vec3 front = TransformDirection(toModel, FaceNormal(mesh));
  EXPECT_GT(front.z, 0);
  EXPECT_EQ(model->materials.at(0)->Shader(), "Standard");
  EXPECT_NEAR(model->materials[0]->GetColor().b, 0.6f, 1e-4);
}
