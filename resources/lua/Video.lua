-- Videos, by their uid.
local Video = {}

function Video.play(uid, delay) return Mokura_VideoControlUID(_ProjectId, uid, "play", delay) end
function Video.pause(uid, delay) return Mokura_VideoControlUID(_ProjectId, uid, "pause", delay) end
function Video.stop(uid, delay) return Mokura_VideoControlUID(_ProjectId, uid, "stop", delay) end

return Video
