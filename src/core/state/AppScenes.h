#pragma once

namespace Mokura {

// The names of the app scenes: they load by them, and GameStatic's routing fields hold them.
namespace AppScenes {

inline constexpr char Start[] = "Splashscreen";
inline constexpr char Home[] = "WebInterface";
inline constexpr char HostApp[] = "NativeBridge";
inline constexpr char Loading[] = "LoadingScene";
inline constexpr char Viewer[] = "CreationViewerAR";
inline constexpr char Editor[] = "StudioSimpleBuildMode_CustomInteraction";
inline constexpr char Scanner[] = "ARMarkerScan";
inline constexpr char Menus[] = "MenuManager";
inline constexpr char LandingPage[] = "LandingPage";
inline constexpr char LetterTracing[] = "LetterTracing";
inline constexpr char TreasureHunt[] = "TreasureHunt";
inline constexpr char ARCollector[] = "ARCollector";
// The developers' own.
inline constexpr char Bench[] = "Assetbundle";
inline constexpr char Addresses[] = "LocalEndpoint";

}  // namespace AppScenes

}  // namespace Mokura
