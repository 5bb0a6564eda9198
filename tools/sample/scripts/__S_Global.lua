local __S_Global = {}
__S_Global.IsGlobal = true
return __S_Global