/*
 * Opens each packed object that comes with the app and checks that its id leads to its file, that
 * it stands around its origin and that it isn't too heavy to draw. The ids are taken from the file
 * names, so a new object is covered without a change here.
 */
#include <gtest/gtest.h>

#include "assets/resting/PackageCapture.h"
#include "backend/Locations.h"
#include "core/state/Resources.h"
#include "engine/base/LowerCase.h"
#include "engine/bundles/Bundle.h"
#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

TEST(BuiltInObjects, EachIsFoundByItsIdAndStandsAroundItsOrigin) {
  TemporaryHome home;
  App app;
  std::vector<std::string> files = Files::ListBelow(Resources::Path("AssetData/objects"));
  EXPECT_GE(files.size(), 17u);
  for (const std::string& path : files) {
    if (!path.ends_with(".mokura")) continue;  // the packages of samples lie there too
    std::string id = path.substr(path.rfind('/') + 1);
    // Cuts the ending off, so "chair.mokura" gives the id "chair".
    id.resize(id.size() - std::string(".mokura").size());
    SCOPED_TRACE(id);
    EXPECT_EQ(id, LowerCase(id)) << "so the editor's library asks for it";
    EXPECT_EQ(Locations::Instance().PackedBundle(id).ValueOr(""), path);
    auto bundle = Bundle::OpenFile(path);
    ASSERT_TRUE(bundle) << bundle.Error();
    SceneObject* object = (*bundle)->LoadObject(id);
    ASSERT_TRUE(object);
    // The copy is measured because it is what stands in a scene.
    SceneObject& copy = Instantiate(*object);
    ASSERT_EQ(copy.ChildCount(), 1u);
    Bounds looks, box;
    for (auto* part : copy.GetComponentsInChildren<MeshRenderer>()) looks.Add(part->WorldBounds());
    // Takes the colliders of the root itself, while the meshes are gathered from its children too.
    for (auto* part : copy.GetComponents<BoxCollider>()) box.Add(part->WorldBounds());
    EXPECT_NEAR(looks.Center().x, 0, 0.01f);
    EXPECT_NEAR(looks.Center().z, 0, 0.01f);
    // Sideways the looks are centered, but in height it is the box, with a wider tolerance of 0.1.
    EXPECT_NEAR(box.Center().y, 0, 0.1f);
    // Not their tops: some open, and on others things stand between what juts out.
    EXPECT_NEAR(box.min.y, looks.min.y, 0.01f);
    // Counted over the whole copy, so several light parts together can still be too many.
    EXPECT_LT(CountTris(&copy), 20000);
  }
}

}  // namespace

}  // namespace Mokura
