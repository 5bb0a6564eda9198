-- Pages and data from the web. Answers arrive as callback(status, text); without any answer the status is 0.
local Web = {}

function Web.open(address) return Mokura_OpenURL(address) end
function Web.get(address, callback) return Mokura_GetURL(address, callback) end
function Web.post(address, json, callback) return Mokura_PostURL(address, json, callback) end

return Web
