/*
 * Builds the object tree for a marker in code and wires it up as it goes. The root carries the
 * loader and the downloader, and below it stand two separate branches: the content, with a holder
 * for each kind of thing, and a flat canvas with the cards that report on loading. Both components
 * are handed references to the waiting, downloading and error cards, while the placing card
 * belongs to the loader alone.
 */
#include "engine/scene/App.h"
#include "engine/ui/Widgets.h"
#include "loading/CustomLogoLoader.h"
#include "loading/LoadingLook.h"
#include "loading/ProjectDownloader.h"
#include "markers/content/MarkerLoader.h"
#include "ui/panels/Spinner.h"

namespace Mokura::Markers {

namespace {

constexpr float cardWidth = 260;     // in units of the canvas
constexpr float cardShare = 0.8f;    // of the print's width
constexpr float height = 0.02f;      // above the print
constexpr float turnOfContent = 90;  // the print lies in the target's x-y plane, what stands on it in x-z

// A canvas that lies on the print, its top at the picture's top.
SceneObject& AddNotes(SceneObject& root) {
  SceneObject& notes = CreateObject("Progress", &root);
  notes.AddComponent<UIRect>().SetSizeDelta(Vec2(cardWidth));
  notes.AddComponent<Canvas>([](Canvas& canvas) { canvas.space = CanvasSpace::World; });
  notes.SetLocalPosition({0, height, 0});
  notes.SetLocalEulerAngles({turnOfContent, 0, 0});
  // With these numbers the scale is 0.8 / 260, about 0.0031, so a card of 260 units comes out 0.8
  // wide in the root's own units. Changing cardWidth alters how much fits on a card, not how large
  // it looks on the print.
  notes.SetLocalScale(Vec3(cardShare / cardWidth));
  return notes;
}

// The width is fixed and the height starts at 0, to be stretched by what the card holds.
SceneObject& AddCard(SceneObject& notes, const char* name) {
  VerticalLayout& card = AddPanel(notes, name);
  card.Frame().Pin(Anchor::Center, {cardWidth, 0}).FitContent(false, true);
  return card.Owner();
}

// Turns until the project's turn comes; a logo that a page has named stands there in its place.
SceneObject& AddWaitingSign(SceneObject& notes) {
  constexpr float size = 56;
  SceneObject& card = AddCard(notes, "Waiting");
  // Unlike the other cards this one also shrinks in width, so that it closes around the sign.
  card.GetComponent<UIRect>()->FitContent(true, true);
  SceneObject& sign =
      AddElement(card, "ImageMarker").Pin(Anchor::Center, Vec2(size)).Prefer(Vec2(size)).Owner();
  sign.AddComponent<Image>().color = Color::Clear;
  AddSpinner(sign, size);
  sign.AddComponent<CustomLogoLoader>();
  return card;
}

void AddNotes(MarkerLoader& loader, ProjectDownloader& downloader) {
  SceneObject& notes = AddNotes(loader.Owner());
  loader.progressPanel = notes;

  loader.waitingPanel = downloader.initialProgress = AddWaitingSign(notes);

  SceneObject& downloading = AddCard(notes, "Downloading");
  downloader.assetCounter = AddCentredLabel(downloading, "", TextLook::Heading);
  downloader.statusText = AddCentredLabel(downloading, "", TextLook::Small);
  downloader.loaderImg = AddProgressBar(downloading);
  loader.downloadingPanel = downloader.panelLoader = downloading;

  SceneObject& placing = AddCard(notes, "Placing");
  loader.downloadObject = AddCentredLabel(placing, "Loading", TextLook::Heading);
  loader.progressBar = AddProgressBar(placing);
  loader.loaderPanel = placing;

  SceneObject& error = AddCard(notes, "Error");
  AddCentredLabel(error, "This project can't be loaded", TextLook::Heading);
  // The operation is found by its name, so this text has to match the entry in MarkerLoader's
  // DescribeOperations.
  AddButton(error, "Try again", ButtonLook::Primary, Icon::Refresh).OnClick.Add(loader, "UpdateProject");
  loader.errorPanel = downloader.connectionErrorPanel = error;
  // The waiting card is left out on purpose of the loop: it is the one to be seen when the root
  // wakes.
  for (SceneObject* card : {&downloading, &placing, &error}) card->SetActive(false);
}

}  // namespace

void MarkerLoader::Register(App& app) {
  app.RegisterTemplate("ARMode/MarkerLoader", [](SceneObject& root) {
    // Comes first, so the components are added to a sleeping root and their references are all set
    // by the time it is woken.
    root.SetActive(false);
    auto& loader = root.AddComponent<MarkerLoader>();
    auto& downloader = root.AddComponent<ProjectDownloader>();
    SceneObject& content = CreateObject("Content", &root);
    loader.AssetDataParent = content;
    loader.assetHolder = CreateObject("Objects", &content);
    loader.AnnotationParent = CreateObject("Annotations", &content);
    loader.imageHolder = CreateObject("Images", &content);
    loader.videoHolder = CreateObject("Videos", &content);
    loader.textHolder = CreateObject("Texts", &content);
    loader.audioHolder = CreateObject("Sounds", &content);
    AddNotes(loader, downloader);
  });
}

}  // namespace Mokura::Markers
