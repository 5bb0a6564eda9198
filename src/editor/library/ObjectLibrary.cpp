/*
 * Fills the drawer with cards for the chosen category or for the objects picked last. Each choice
 * sets currentCategory, stops the routine in showing_ and starts another, which empties the grid
 * and adds cards: built-in ones from a category's bundle of pictures, the user's from the packages
 * on the device. The cards shown are kept by name in loadedObjectButtons, which serves to sort and
 * to destroy them. The recent list holds just names, so showing it means loading the categories
 * they belong to and leaving out the rest.
 */
#include "editor/library/ObjectLibrary.h"

#include <algorithm>

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/project/NameUtility.h"
#include "core/state/Resources.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/bundles/Bundle.h"
#include "engine/scene/App.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Theme.h"
#include "scene_objects/objects/PredefinedObjects.h"
#include "ui/panels/CustomComponentButton.h"

namespace Mokura::Editor {

void ObjectLibrary::Constructor(CustomComponentController& controller, Object3DManager& manager) {
  customComponentController = controller;
  object3DManager = manager;
}

void ObjectLibrary::OnFirstFrame() {
  Listen(*this, &ObjectLibrary::LoadTemplateOnRequest);
  StartRoutine(Start());
}

// A frame later the categories have their places.
Routine ObjectLibrary::Start() {
  PopulateCategories();
  recentObjectButton->Clicked.Subscribe(*this, [this] { PopulateRecentObject(); });
  clearRecentObjectsButton->Clicked.Subscribe(*this, [this] { ClearRecentObjects(); });
  clearRecentObjectsButton->Owner().SetActive(false);
  co_await NextFrame();
  PopulateRecentObject();
}

// --- Categories

void ObjectLibrary::PopulateCategories() {
  for (const CategoryData& category : categories.Categories) {
    Button& button = *Instantiate(categoryTemplate->Owner(), categoriesParent.Get()).GetComponent<Button>();
    button.Owner().SetName(category.Name);
    button.Owner().SetActive(true);
    for (Image* image : button.Owner().GetComponentsInChildren<Image>(true)) {
      // An image on the button's own object is left as it is, and a category without a picture
      // keeps the icon of the template.
      if (&image->Owner() == &button.Owner() || !category.DisplayImage) continue;
      image->icon = Icon::None;
      image->sprite = category.DisplayImage;
      image->color = Color::White;
    }
    button.Owner().GetComponentInChildren<Label>(true)->text = TitleOf(category.Name);
    button.Clicked.Subscribe(*this, [this, &button, name = category.Name] {
      PopulatePredefinedObjectCategory(name);
      Select(name, button);
    });
  }
  selectedCategoryIndicator->Owner().MoveToFront();
}

std::string ObjectLibrary::TitleOf(const std::string& category) const {
  // The catalogue's name comes first; the id in title case serves only for what it doesn't list.
  if (const ItemModel* item = itemData.Get(category)) return item->DisplayName;
  std::string title = MokuraUtility::TitleCase(category);
  return title == "@Mokuraedu" ? "Education" : title;
}

void ObjectLibrary::Select(const std::string& category, Button& button) {
  categoryLabel->text = TitleOf(category);
  MoveIndicator(button.Frame());
  if (auto* row = categoriesParent->GetComponentInParent<ScrollView>()) row->ScrollTo(button.Frame());
}

void ObjectLibrary::MoveIndicator(const UIRect& target) {
  UIRect& indicator = *selectedCategoryIndicator;
  // The indicator's anchors coincide, so its size delta is its size. The target may be anchored
  // otherwise, hence Size there.
  Vec4 from(indicator.AnchoredPosition(), indicator.SizeDelta());
  Vec4 to(target.AnchoredPosition(), target.Size());
  auto move = [&indicator](Vec4 place) {
    indicator.SetAnchoredPosition({place.x, place.y});
    indicator.SetSizeDelta({place.z, place.w});
  };
  // Two moves at once would both write to the indicator. The new one starts from wherever the old
  // one had brought it.
  indicatorMove_->Kill();
  indicatorMove_ = Tween::Between(indicator, from, to, 0.25f, move).SetEase(Ease::OutQuad);
}

void ObjectLibrary::PopulatePredefinedObjectCategory(const std::string& category) {
  if (category == currentCategory) return;
  currentCategory = category;
  clearRecentObjectsButton->Owner().SetActive(false);
  historyEmptyIndicator->SetActive(false);
  noCustomObjectInstruction->SetActive(false);
  // A routine still waiting for its bundle would otherwise add its cards to those of the new
  // category.
  showing_.Stop();
  showing_ = StartRoutine(ShowCategory(category));
}

void ObjectLibrary::PopulateRecentObject() {
  // The cards are there already, but picks made since may have changed their order.
  if (currentCategory == recentCategory) return SortRecentObjects();
  currentCategory = recentCategory;
  noCustomObjectInstruction->SetActive(false);
  Select(recentCategory, *recentObjectButton);
  showing_.Stop();
  showing_ = StartRoutine(ShowRecentObjects());
}

// The category is taken by value because the routine goes on after the caller's string may be
// gone.
Routine ObjectLibrary::ShowCategory(std::string category) {
  LoadingSpinner->SetActive(true);
  RefreshLoadedObject();
  if (category == userCategory) {
    userCustomObjects = FindUserObjects();
    AddUserButtons(false);
    noCustomObjectInstruction->SetActive(loadedObjectButtons.empty());
  } else {
    co_await AddPredefinedButtons(category, false);
  }
  LoadingSpinner->SetActive(false);
}

Routine ObjectLibrary::ShowRecentObjects() {
  LoadingSpinner->SetActive(true);
  historyEmptyIndicator->SetActive(false);
  RefreshLoadedObject();
  std::vector<std::string> needed;
  for (const std::string& name : recentObjects) {
    // The category stands between the first two underscores: "a_chair_01" gives start 2 and
    // "chair". With one underscore it is all that follows, and with none the whole name, since
    // npos + 1 is 0.
    size_t start = name.find('_') + 1;
    std::string category = name.substr(start, name.find('_', start) - start);
    bool isNew = std::ranges::find(needed, category) == needed.end();
    // Each bundle is loaded once, however many recent names share it. The user's own objects have
    // no such bundle and are added from their packages below.
    if (isNew && !NameUtility::isMokObject(name)) needed.push_back(category);
  }
  for (const std::string& category : needed) co_await AddPredefinedButtons(category, true);
  userCustomObjects = FindUserObjects();
  AddUserButtons(true);

  // With a limit of 40, clearing is offered from 21 names on.
  clearRecentObjectsButton->Owner().SetActive(recentObjects.size() > maxRecentObjects / 2);
  // Cards were added category by category, so the order of picking has to be restored once the
  // last one is there.
  SortRecentObjects();
  historyEmptyIndicator->SetActive(recentObjects.empty());
  LoadingSpinner->SetActive(false);
}

// --- Buttons

Routine ObjectLibrary::AddPredefinedButtons(std::string category, bool onlyRecent) {
  const Locations& places = Locations::Instance();
  Result<std::string> path = places.ButtonBundle(category);
  // It starts as a failure so that a missing path and a failed fetch end in the same branch below.
  Result<std::shared_ptr<Bundle>> bundle = Failure{path.Error()};
  if (path) {
    FetchSource source{*path, {}, places.PackedButtonBundle(category).ValueOr("")};
    bundle = co_await GetApp().Service<Fetcher>().Get(source, &Bundle::Open);
  }
  if (!bundle) {
    Logger::Error("Error: " + bundle.Error());
    // Returning normally lets the calling routine go on to its other categories and switch the
    // spinner off.
    co_return;
  }
  for (const std::string& asset : (*bundle)->Names()) {
    // Catalogue, recent list and cards go by the lower-case name, while the bundle is asked for
    // the texture by its own spelling.
    std::string name = LowerCase(asset);
    const ItemModel* item = itemData.Get(name);
    if (!item || !item->Active || (onlyRecent && !IsRecent(name))) continue;
    SceneObject& preview = CreateObject(name);
    auto& image = preview.AddComponent<Image>();
    image.sprite = MakeSprite((*bundle)->LoadTexture(asset));
    image.preserveAspect = true;
    image.catchesTouches = false;
    // An object that isn't on the device is shown at half opacity.
    image.color.a = GetApp().Service<PredefinedObjects>().IsOnDevice(name) ? 1 : 0.5f;
    ObjectButton& button = CreateObjectButton(name, preview);
    button.SetDisplayName(item->DisplayName);
    button.Button->Clicked.Subscribe(*this, [this, name] { LoadTemplate(name); });
  }
}

void ObjectLibrary::AddUserButtons(bool onlyRecent) {
  for (const UserObjectInfoModel& record : userCustomObjects.data) {
    if (!onlyRecent || IsRecent(record.Id)) CreateCustomComponentButton(record);
  }
}

ObjectButton& ObjectLibrary::CreateObjectButton(const std::string& name, SceneObject& preview) {
  SceneObject& object = Instantiate(objectButtonTemplate->Owner(), populatedObjectParent.Get());
  object.SetName(name);
  object.SetActive(true);
  auto& button = *object.GetComponent<ObjectButton>();
  button.SetButtonData(preview);
  // This comes after SetButtonData so that the preview, by now a child of the card, gets the layer
  // too.
  object.SetLayerRecursively(Layer::UI);
  // RefreshLoadedObject destroys just the cards in this map, so within one listing a name must not
  // be added twice: the first card would stay behind.
  loadedObjectButtons[name] = button;
  return button;
}

void ObjectLibrary::CreateCustomComponentButton(const UserObjectInfoModel& record) {
  SceneObject& preview = Instantiate(*GetApp().LoadTemplate("UserInterface/CustomComponent"));
  ObjectButton& button = CreateObjectButton(record.Id, preview);
  button.SetDisplayName(NameUtility::ExtractMokObjectName(record.Id));
  // CreateObjectButton has hidden this button through SetButtonData, so it can only be shown after
  // that call.
  button.DownloadButton->Owner().SetActive(!Backend::Instance().checkLocalItemExist(record.Id));

  auto& looks = *preview.GetComponent<CustomComponentButton>();
  looks.IconImage->icon = Icon::Cube;  // some packages have no picture
  looks.IconImage->color = CurrentTheme().quietText;
  looks.SetSpinnerActive(!record.IconPath.empty());
  // The picture may arrive after RefreshLoadedObject has destroyed the card, so the callback holds
  // a Ref and checks it before use.
  auto onIcon = [looks = Ref(looks)](Image& icon) {
    icon.icon = Icon::None;
    icon.color = Color::White;
    if (looks) looks->SetSpinnerActive(false);
  };
  customComponentController->DownloadButtonImage(record, *looks.IconImage, onIcon);

  auto pick = [this, &button, record] { OnClick_ObjectButton(button, record); };
  button.Button->Clicked.Subscribe(*this, pick);
  button.DownloadButton->Clicked.Subscribe(*this, pick);
}

void ObjectLibrary::RefreshLoadedObject() {
  for (auto& [name, button] : loadedObjectButtons) {
    if (button) Destroy(button->Owner());
  }
  loadedObjectButtons.clear();
  if (auto* list = populatedObjectParent->GetComponentInParent<ScrollView>()) {
    // A list still gliding from the last swipe would carry the new cards away from the position
    // set next.
    list->StopMovement();
    list->SetVerticalPosition(1);
  }
}

// --- Recent objects

bool ObjectLibrary::IsRecent(const std::string& name) const {
  return std::ranges::find(recentObjects, name) != recentObjects.end();
}

void ObjectLibrary::SortRecentObjects() {
  // The names run from oldest to newest and each card goes to the front in turn, so a, b, c ends
  // as c, b, a. Names without a card, such as those whose bundle failed to load, are passed over.
  for (const std::string& name : recentObjects) {
    auto shown = loadedObjectButtons.find(name);
    if (shown != loadedObjectButtons.end()) shown->second->Owner().MoveToFront();
  }
}

void ObjectLibrary::RecordPick(const std::string& name) {
  // A name picked again only changes its place, so nothing is dropped for it. With a limit of 3,
  // picking a from a, b, c leaves b, c, a; picking d after that drops b and leaves c, a, d.
  if (std::erase(recentObjects, name) == 0 && recentObjects.size() >= maxRecentObjects) {
    recentObjects.erase(recentObjects.begin());
  }
  recentObjects.push_back(name);
}

void ObjectLibrary::ClearRecentObjects() {
  // The button is shown only with the recent list, so the cards destroyed here are those of recent
  // objects.
  clearRecentObjectsButton->Owner().SetActive(false);
  historyEmptyIndicator->SetActive(true);
  RefreshLoadedObject();
  recentObjects.clear();
}

}  // namespace Mokura::Editor
