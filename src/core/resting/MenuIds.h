/*
 * Gives the studio's menus their text ids, so that a misspelt id fails to compile instead of
 * naming no menu. Each text equals the name of its constant. They are char arrays: == between two
 * of them compares addresses, so make one a std::string or std::string_view to compare the text.
 */
#pragma once

namespace Mokura {

// The menus of the studio.
namespace StudioMenuIds {

inline constexpr char AddComponentMenu[] = "AddComponentMenu";
inline constexpr char AddProjectMenu[] = "AddProjectMenu";
inline constexpr char ImportModelMenu[] = "ImportModelMenu";
inline constexpr char LoginMenu[] = "LoginMenu";
inline constexpr char LoginWebMenu[] = "LoginWebMenu";
inline constexpr char UploadMenu[] = "UploadMenu";
inline constexpr char SlotTypeMenu[] = "SlotTypeMenu";
inline constexpr char OpenFileMenu[] = "OpenFileMenu";
inline constexpr char LoadingOverlay[] = "LoadingOverlay";
inline constexpr char HomeHeader[] = "HomeHeader";
inline constexpr char TemplateCategoriesMenu[] = "TemplateCategoriesMenu";
inline constexpr char TemplatesMenu[] = "TemplatesMenu";
inline constexpr char PublicLibrarySubmissionMenu[] = "PublicLibrarySubmissionMenu";
// Ends with the whole text of ImportModelMenu, so ids have to be compared whole, not by suffix or
// substring.
inline constexpr char EditorImportModelMenu[] = "EditorImportModelMenu";
inline constexpr char EditorChooseSlotMenu[] = "EditorChooseSlotMenu";
inline constexpr char SimpleBuildMenu[] = "SimpleBuildMenu";
inline constexpr char ObjectListMenu[] = "ObjectListMenu";
inline constexpr char InteractionMenu[] = "InteractionMenu";
inline constexpr char ChangeLanguageMenu[] = "ChangeLanguageMenu";
inline constexpr char SettingsMenu[] = "SettingsMenu";

}  // namespace StudioMenuIds

}  // namespace Mokura
