/*
 * Tests that a fade works on copies of an object's materials and gives the real ones back. The
 * object has two renderers that share the same two materials, and the fader leaves the one named
 * "AdditionalMesh" alone. The tests start, interrupt and finish fades and compare material
 * pointers along the way. The last test is about which records the validator lets have a fade.
 */
#include "scene_objects/PlacedWorld.h"

namespace Mokura {

namespace {

class Fading : public PlacedWorld {
 protected:
  Fading() {
    fader = object.AddComponent<ObjectFader>();
    for (const char* name : {"part", "AdditionalMesh"}) {
      auto& renderer = CreateObject(name, &object).AddComponent<MeshRenderer>();
      renderer.mesh = Shapes::Cube();
      renderer.materials = {blue, red};
      renderers.emplace_back(renderer);
    }
    // Half transparent from the start, so the tests can see that a fade begins at 0.5 and not at
    // 1.
    blue->SetColor(Color(0, 0, 1, 0.5f));
  }
  // Reads the second material, though the first one sets the start: one opacity goes for both.
  float Opacity() { return renderers[0]->materials[1]->GetColor().a; }
  bool HasOwnMaterials(int index) {
    // Compares pointers, so a copy with the same color doesn't count as the object's own.
    return renderers[index]->materials == std::vector<MaterialPtr>{blue, red};
  }

  MaterialPtr blue = std::make_shared<Material>(), red = std::make_shared<Material>();
  SceneObject& object = app.CreateObject("object");
  Ref<ObjectFader> fader;
  std::vector<Ref<Renderer>> renderers;
};

}  // namespace

TEST_F(Fading, GoesThroughAndBackToTheObjectsOwnMaterials) {
  int ended = 0;
  auto count = [&] { ++ended; };
  fader->FadeTo(0, 1, 0, Ease::Linear, count);
  EXPECT_FLOAT_EQ(Opacity(), 0.5f) << "it begins where the first material is";
  EXPECT_EQ(renderers[0]->materials[0]->GetColor().b, 1);
  EXPECT_TRUE(HasOwnMaterials(1));
  app.Run(0.5, 0.1f);
  // Half of the way from 0.5 to 0. One step of 0.1 seconds changes it by 0.05, which the tolerance
  // allows for.
  EXPECT_NEAR(Opacity(), 0.25f, 0.06f);
  app.Run(0.7, 0.1f);
  EXPECT_EQ(ended, 1);
  EXPECT_TRUE(fader->IsFaded());
  EXPECT_TRUE(HasOwnMaterials(0)) << "what nobody sees costs no copies";

  fader->FadeTo(1, 1, 0, Ease::Linear, count);
  EXPECT_EQ(Opacity(), 0);
  app.Run(0.5, 0.1f);
  // Takes over from the fade still running and ends without delay. Its callback makes the count 2;
  // that of the interrupted one must never come.
  fader->FadeTo(1, 0, 0, Ease::Linear, count);
  app.Run(1, 0.1f);
  EXPECT_EQ(ended, 2) << "the interrupted fade has no end";
  EXPECT_TRUE(HasOwnMaterials(0));
  EXPECT_FALSE(fader->IsFaded());
}

TEST_F(Fading, KeepsMaterialsThatTheObjectIsGivenMeanwhile) {
  auto green = std::make_shared<Material>();
  green->SetColor(Color(0, 1, 0));
  fader->FadeTo(0, 1);
  app.Run(0.5, 0.1f);
  renderers[0]->materials[1] = green;
  // Replaces the new material by a copy with its color at the opacity the fade has reached, about
  // 0.25.
  fader->ReassignFadeMaterial();
  EXPECT_NE(renderers[0]->materials[1], green);
  EXPECT_EQ(renderers[0]->materials[1]->GetColor().g, 1);
  EXPECT_LT(Opacity(), 0.4f);
  // Changed without telling the fader. The end of the fade must leave red here and put the real
  // green back beside it.
  renderers[0]->materials[0] = red;
  app.Run(1, 0.1f);
  EXPECT_EQ(renderers[0]->materials, (std::vector<MaterialPtr>{red, green}));
}

TEST_F(Fading, ACopyOfAFadingObjectIsOpaque) {
  fader->FadeTo(0, 1);
  // Copied in the middle of a fade, the copy must get the real materials and not the fade's.
  auto* copy = Instantiate(object).GetComponentInChildren<Renderer>();
  EXPECT_EQ(copy->materials, (std::vector<MaterialPtr>{blue, red}));
}

TEST_F(PlacedWorld, OnlyTheFirstScenesObjectsHaveAFadeOfTheirOwn) {
  using List = RecordList<Object3DData>;
  auto first = std::make_shared<List>(), second = std::make_shared<List>();
  first->push_back(NewRecord<Object3DData>("a", "0"));
  second->push_back(NewRecord<Object3DData>("a", "0"));
  auto& validator = ObjectFaderValidator::Instance();
  EXPECT_FALSE(validator.GetObjectFromList(*(*first)[0]));
  validator.AddToList(first, 0);
  validator.AddToList(second, 1);
  EXPECT_TRUE(validator.GetObjectFromList(*(*first)[0]));
  // Both records have the uid "a", so the answer must depend on the record itself and its list.
  EXPECT_FALSE(validator.GetObjectFromList(*(*second)[0]));
  EXPECT_EQ(&ObjectFaderValidator::Instance(), &validator);
}

}  // namespace Mokura
