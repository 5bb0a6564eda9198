local __S_17ba8c45_877e_44c7_a72e_869af50b38b4 = {}
function __S_17ba8c45_877e_44c7_a72e_869af50b38b4.OnTapUID(objectUID)
--@<:OnTapUID:>
    --@:<<:0:"17ba8c45-877e-44c7-a72e-869af50b38b4":>>
      if Mokura_GetCurrentSceneFileId() == "a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d01" then --@:ifscene:a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d01
        if objectUID == "17ba8c45-877e-44c7-a72e-869af50b38b4" then
            Coroutine.start(Tween.positionUID,{"17ba8c45-877e-44c7-a72e-869af50b38b4",{-2.2,0.62,2.6},3.5,0,"InOutSine","Absolute"})--@:0:
            Coroutine.start(Tween.rotationUID,{"17ba8c45-877e-44c7-a72e-869af50b38b4",{0,310,0},3.5,0,"InOutSine","Absolute"})--@:1:
            Coroutine.start(Scene.change,{"Noon",3.6})--@:2:
        end
    --@:<</:0:"17ba8c45-877e-44c7-a72e-869af50b38b4":>>
      end
--@</:OnTapUID:>
end
return __S_17ba8c45_877e_44c7_a72e_869af50b38b4