-- The app around the project: its controls, its view and its camera.
local App = {screenWidth = _ScreenWidth, screenHeight = _ScreenHeight}

function App.exit() return Mokura_ExitViewer() end
function App.setControlsVisible(isVisible) return Mokura_SetUIVisible(isVisible) end
function App.switchView(mode) return Mokura_SwitchViewMode(mode) end -- "3d" or "ar"

function App.cameraPosition() return Mokura_GetCameraPosition() end
function App.cameraRotation() return Mokura_GetCameraRotation() end
function App.cameraDirection(axis) return Mokura_GetCameraDirection(axis or "forward") end
function App.viewportToWorld(point) return Mokura_ViewportToWorldPoint(point) end

return App
