-- Sounds from the web. A script gives each a name when it downloads it.
local Audio = {}

function Audio.download(name, address, onDownloaded)
  return Mokura_DownloadExternalAudio(name, address, onDownloaded)
end

-- Kept on the device until the version changes. onProgress(name, downloaded, length), in bytes
function Audio.downloadCached(name, address, version, onDownloaded, onProgress)
  return Mokura_DownloadCachedExternalAudio(_ProjectId, name, address, version, onDownloaded, onProgress)
end

function Audio.downloadAndPlay(name, address, volume, delay, loop)
  return Mokura_DownloadAndPlayWithPropAudio(name, address, volume or 100, delay or 0, loop)
end

function Audio.play(name, loop) return Mokura_PlayExternalAudio(name, loop) end
function Audio.stop(name) return Mokura_StopExternalAudio(name) end
function Audio.stopAll() return Mokura_StopAllExternalAudio() end

return Audio
