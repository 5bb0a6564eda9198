/*
 * Gives code one spelling for the menu ids, which MenuManager looks up as text. An id travels in a
 * MenuOpenEvent or MenuCloseEvent, or goes straight into Open, Close or Toggle; Find then compares
 * it with the MenuId of the registered menus. When none matches, nothing happens and nothing is
 * logged, so a constant and the MenuId of its menu have to change together. Every text here equals
 * the name of its constant.
 */
#pragma once

namespace Mokura {

// The menus of the editor and the viewer.
namespace MenuIds {

// These are arrays, so == between two of them compares addresses; compare them as std::string, as
// Find does.
inline constexpr char BuildSceneMenu[] = "BuildSceneMenu";
inline constexpr char TransformModeMenu[] = "TransformModeMenu";
inline constexpr char MaterialPanelMenu[] = "MaterialPanelMenu";
inline constexpr char FileMenu[] = "FileMenu";
inline constexpr char DrawerMenu[] = "DrawerMenu";
inline constexpr char DeleteModeMenu[] = "DeleteModeMenu";
inline constexpr char ObjectPickModeMenu[] = "ObjectPickModeMenu";
inline constexpr char MaterialPickModeMenu[] = "MaterialPickModeMenu";
inline constexpr char VisualMenu[] = "VisualMenu";
inline constexpr char PhysicsMenu[] = "PhysicsMenu";
inline constexpr char SharePreviewMenu[] = "SharePreviewMenu";
inline constexpr char CaptureBorderMenu[] = "CaptureBorderMenu";
inline constexpr char ShareWindowMenu[] = "ShareWindowMenu";
inline constexpr char FileNameSaveMenu[] = "FileNameSaveMenu";
inline constexpr char SavePopupMenu[] = "SavePopupMenu";
inline constexpr char TutorialMenu[] = "TutorialMenu";
inline constexpr char AnnotationMenu[] = "AnnotationMenu";
inline constexpr char ExportMenu[] = "ExportMenu";
inline constexpr char OfflineModeMenu[] = "OfflineModeMenu";
inline constexpr char WorldTextMenu[] = "WorldTextMenu";
inline constexpr char WebShareMenu[] = "WebShareMenu";
// Find compares whole texts, so this never matches VisualMenu, nor the other way round.
inline constexpr char VisualPopupMenu[] = "VisualPopupMenu";
inline constexpr char ViewModeMenu[] = "ViewModeMenu";
inline constexpr char PhysicsPopupMenu[] = "PhysicsPopupMenu";
inline constexpr char ObjectInformationMenu[] = "ObjectInformationMenu";
inline constexpr char AnnotationViewerMenu[] = "AnnotationViewerMenu";
inline constexpr char RecordCaptureMenu[] = "RecordCaptureMenu";
inline constexpr char SimpleBuildMenu[] = "SimpleBuildMenu";
inline constexpr char ObjectMenu[] = "ObjectMenu";
inline constexpr char SimpleObjectDrawerMenu[] = "SimpleObjectDrawerMenu";
// Two characters away from the id above. Both are valid, so the compiler can't notice when one is
// used for the other.
inline constexpr char Simple2DObjectDrawerMenu[] = "Simple2DObjectDrawerMenu";
inline constexpr char SimpleShapeDrawerMenu[] = "SimpleShapeDrawerMenu";
inline constexpr char MarkerSettingMenu[] = "MarkerSettingMenu";
inline constexpr char TextMenu[] = "TextMenu";
inline constexpr char ImageMenu[] = "ImageMenu";
inline constexpr char VideoMenu[] = "VideoMenu";
inline constexpr char InteractiveObjectMenu[] = "InteractiveObjectMenu";
inline constexpr char ShareMenu[] = "ShareMenu";
inline constexpr char SimpleWebShareMenu[] = "SimpleWebShareMenu";
inline constexpr char TransformMenu[] = "TransformMenu";
inline constexpr char CreationMenu[] = "CreationMenu";
inline constexpr char SelectionMenu[] = "SelectionMenu";
inline constexpr char PublishMenu[] = "PublishMenu";
inline constexpr char ProjectMenu[] = "ProjectMenu";
inline constexpr char DuplicateMenu[] = "DuplicateMenu";
inline constexpr char RenameMenu[] = "RenameMenu";
inline constexpr char SetNameMenu[] = "SetNameMenu";
inline constexpr char QRMarkerMenu[] = "QRMarkerMenu";
inline constexpr char PreviewMenu[] = "PreviewMenu";
inline constexpr char ShortcutCaptureMenu[] = "ShortcutCaptureMenu";
inline constexpr char EditorSettingMenu[] = "EditorSettingMenu";
inline constexpr char LearningResourceMenu[] = "LearningResourceMenu";
inline constexpr char CaptureResultMenu[] = "CaptureResultMenu";
inline constexpr char MultiselectMenu[] = "MultiselectMenu";
inline constexpr char CaptureMenu[] = "CaptureMenu";
// An id added to the list must differ from the rest: of two menus with equal ids below one
// manager, the second isn't registered, and its MenuBack does nothing.
inline constexpr char InteractionMenu[] = "InteractionMenu";

}  // namespace MenuIds

}  // namespace Mokura
