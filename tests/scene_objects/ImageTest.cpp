/*
 * Tests how pictures get from a server or the device onto image objects, and what is kept in the
 * records. A local server stands for the storage and picks its answer by the words in the path, so
 * a test chooses the outcome through the address or hash it puts into a record. Load makes the
 * objects for scene 1 under holder and waits until their loaders are done; then a test reads
 * texture, scale, files and records. The first test needs none of this and looks only at how
 * textures share a memory limit.
 */
#include <algorithm>
#include <atomic>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "core/events/ImageEditEvents.h"
#include "core/state/GameStatic.h"
#include "engine/storage/Files.h"
#include "scene_objects/PlacedWorld.h"
#include "scene_objects/ProjectPicture.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/images/ImageManager.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

namespace Mokura {

namespace {

// What outlives the app.
struct Surroundings {
  TemporaryHome home;
  // Atomic, as the server's handler uses these from its own threads while the test reads and sets
  // them.
  std::atomic<int> requests = 0;
  std::atomic<bool> isOffline = false;
  // Declared last and so destroyed first: the handler uses the two members above.
  TestServer server;
};

// The order of the bases matters: Surroundings is built before the app in PlacedWorld and
// destroyed after it.
class Images : protected Surroundings, public PlacedWorld {
 protected:
  Images() {
    server.Get("/(.*)", [this](const httplib::Request& request, httplib::Response& response) {
      // Refused requests count as well, so an unchanged number proves that nobody even asked.
      ++requests;
      if (request.path.find("lost") != std::string::npos || isOffline) {
        response.status = 404;
        return;
      }
      bool isWide = request.path.find("wide") != std::string::npos;
      // 40 by 20 or 20 by 20: the width alone tells a test which picture it got.
      Bytes file = EncodePng(Picture(isWide ? 40 : 20, 20, Color::Red));
      response.set_content(reinterpret_cast<const char*>(file.data()), file.size(), "image/png");
    });
    GameStatic::dynamicStorageServerPath = server.At("/");
    GameStatic::storageServerPathDigitalOcean = "http://pictures.cdn.localhost:1/";
    RegisterSceneObjectTemplates(app);
    manager = holder.AddComponent<ImageManager>([&](ImageManager& made) { made.imageHolder = holder; });
  }

  std::shared_ptr<ImageObjectData> Add(const std::string& uid, const std::string& url,
                                       const std::string& hash) {
    auto record = NewRecord<ImageObjectData>(uid, "0");
    record->imageURL = url;
    record->imgHash = hash;
    Scene(1)->SceneData->SetImageData(record);
    return record;
  }
  void Load() {
    manager->ResetLoadedUniqueObjects();
    manager->LoadData(Scene(1)->SceneData->imageData, "host", "room", true, Scene(1), nullptr);
    Settle();
  }
  // Runs the app until no image has an active loader. Without images it is done at once.
  void Settle() {
    auto isLoading = [this] {
      auto images = holder.GetComponentsInChildren<ImageObjectLoader>();
      return std::any_of(images.begin(), images.end(),
                         [](auto* image) { return image->loader->IsActiveSelf(); });
    };
    ASSERT_TRUE(RunUntil(app, [&] { return !isLoading(); }));
  }
  // Goes by the order of the children, so the object must already have been made.
  ImageObjectLoader& Image(int index) { return *holder.Child(index)->GetComponent<ImageObjectLoader>(); }

  SceneObject& holder = app.CreateObject("images");
  Ref<ImageManager> manager;
};

}  // namespace

TEST(ProjectPicture, ManyLargeOnesBecomeSmaller) {
  // At four bytes a pixel one 1024 by 512 picture takes 2 MiB, so 30 in full size would need 60
  // MiB of the 16 allowed.
  MemoryShare memory(16 << 20);
  std::vector<TexturePtr> textures;
  size_t bytes = 0;
  for (int i = 0; i < 30; ++i) {
    textures.push_back(MakeProjectTexture(Picture(1024, 512), memory));
    bytes += textures.back()->Pixels().pixels.size();
    EXPECT_EQ(textures.back()->Width(), textures.back()->Height() * 2);
  }
  EXPECT_EQ(textures[0]->Width(), 1024);
  EXPECT_LE(bytes, 16u << 20);
  // Letting go of the textures gives their share back, and the next picture may be large again.
  textures.clear();
  EXPECT_EQ(MakeProjectTexture(Picture(1024, 512), memory)->Width(), 1024);
}

TEST_F(Images, ShowsTheProjectsOwnPicturesAndKeepsThemOnTheDevice) {
  // Without an address the picture is asked for by its hash, and "wide" in it makes the server
  // send the wide one.
  Add("a", "", "wide-hash");
  Load();
  EXPECT_EQ(holder.Child(0)->Name(), "Img_000");
  EXPECT_EQ(Image(0).LoadedTexture()->Width(), 40);
  // The height follows the picture: 20 / 40 = 0.5 of the width.
  EXPECT_EQ(Image(0).targetRender->Owner().LocalScale(), Vec3(1, 0.5f, 1));
  auto path = Locations::Instance().ProjectPicture("room", "wide-hash");
  EXPECT_TRUE(Files::Exists(*path));

  isOffline = true;
  Destroy(*holder.Child(0));
  app.Step(0.01f);
  Load();
  EXPECT_EQ(Image(0).LoadedTexture()->Width(), 40);
  // Still the one request of the first load: the second found the file on the device.
  EXPECT_EQ(requests, 1);
}

TEST_F(Images, KeepsAddressAndHashOfAPictureThatCantBeHad) {
  auto record = Add("a", server.At("/lost.png"), "some-hash");
  Add("b", "", "../../escape");
  Load();
  EXPECT_TRUE(Image(0).IsPlaceholder);
  GoTo(1);
  app.Run(0.5);
  Image(0).Owner().SetLocalPosition({1, 0, 0});
  Raise(TransformEvents::TransformMoveFinishEvent());
  auto written = Scene(1)->SceneData->imageData.Find("a");
  // A write replaces the record, so a different pointer proves that one took place. Otherwise the
  // next two checks would pass on the untouched record.
  EXPECT_NE(written, record);
  EXPECT_EQ(written->imageURL, server.At("/lost.png"));
  EXPECT_EQ(written->imgHash, "some-hash");
}

TEST_F(Images, TakesDeliveredPicturesFromTheStorageServer) {
  auto& delivery = GameStatic::storageServerPathDigitalOcean;
  Add("a", delivery + "mok2d-wide.png", "");
  // The address in the record names port 1, but the picture comes from the test server under the
  // same file name and is kept with the ending .mokura.
  Load();
  EXPECT_EQ(Image(0).LoadedTexture()->Width(), 40);
  EXPECT_TRUE(Files::Exists(Backend::Instance().saveDataPath + "Image/mok2d-wide.mokura"));
  FetchSource source = Image(0).SourceOf(delivery + "a.png");
  // The storage server is tried first, then the delivery host without its "cdn" part.
  EXPECT_EQ(source.addresses,
            (std::vector<std::string>{server.At("/a.png"), "http://pictures.localhost:1/a.png"}));
}

TEST_F(Images, ShowsThePictureThatWasChosenLast) {
  ImageManager::ImportSettings settings;
  // Scene 1 is shown while this is made, yet the record must go to scene 2 only.
  settings.SceneFileId = "2";
  ImageObjectLoader& image = manager->Create(settings);
  EXPECT_EQ(image.Owner().Name(), "Img_1");
  EXPECT_EQ(image.Owner().Position().y, 1.5f);
  ASSERT_EQ(Scene(2)->SceneData->imageData.size(), 1u);
  EXPECT_TRUE(Scene(1)->SceneData->imageData.empty());

  model->SetCurrentScene(Scene(2), true);
  manager->SetImageUrl(server.At("/wide.png"));
  // Set before the first picture can arrive. Width 20 shows that the earlier, wide one didn't win.
  manager->SetImageUrl(server.At("/square.png"));
  Settle();
  EXPECT_EQ(image.LoadedTexture()->Width(), 20);
  EXPECT_EQ(image.targetRender->Owner().LocalScale(), Vec3(1));
  EXPECT_EQ(Scene(2)->SceneData->imageData[0]->imageURL, server.At("/square.png"));
  TexturePtr placeholder = ImageObjectLoader::PlaceholderTexture();
  image.ResetImage();
  // Compares pointers: resetting must bring back the one placeholder and not make another.
  EXPECT_EQ(image.LoadedTexture(), placeholder) << "all images share it";
}

}  // namespace Mokura
