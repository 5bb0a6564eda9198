require "Mokura"
Stitcher.LoadModules({
"__S_17ba8c45_877e_44c7_a72e_869af50b38b4",
"__S_1c01477e_1cdf_4fa7_bd58_fb267f18cf05",
"__S_36b37f1f_6951_4f62_becf_f7e127d8d567",
"__S_Global"
})
-- Sounds of what is tapped.
local sounds = {Marigold = "horn", Whale = "splash", Lighthouse = "bell"}

-- Finn the gull circles above the Marigold, wherever she goes.
local middle, turn = {0, 0, 0}, 0
local function fly(seconds)
  local boat = Scene.getPosition("Marigold")
  turn = turn + seconds * 0.8
  for i = 1, 3 do middle[i] = middle[i] + (boat[i] - middle[i]) * math.min(1, seconds * 0.7) end
  local x, z = math.cos(turn), math.sin(turn)
  SceneRaw.setPosition("Finn", {middle[1] + 1.1 * x, 1.5 + 0.25 * math.sin(turn * 1.7), middle[3] + 0.9 * z})
  SceneRaw.setRotation("Finn", {0, math.deg(math.atan2(-z, x)), -18})
end

-- The lamp of the lighthouse turns day and night.
local lamp = 0
local function shine(seconds)
  lamp = (lamp + seconds * 40) % 360
  SceneRaw.setRotation("Lantern", {0, lamp, 0})
end

function Loop()
  Update.add(fly)
  Update.add(shine)
end

function OnTap(objectName)
--@<:OnTap:>
Stitcher.CheckSceneAndTrigger("OnTap", objectName)
--@</:OnTap:>
  local sound = sounds[objectName]
  if sound then Audio.downloadAndPlay(sound, "app://little-harbour/" .. sound .. ".ogg", 70) end
end

function Start()
--@<:Start:>
Stitcher.Trigger("Start")
--@</:Start:>
end

function OnTapUID(objectUID)
--@<:OnTapUID:>
Stitcher.CheckSceneAndTrigger("OnTapUID", objectUID)
--@</:OnTapUID:>
end

