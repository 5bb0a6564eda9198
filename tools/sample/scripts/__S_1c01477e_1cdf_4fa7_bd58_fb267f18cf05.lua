local __S_1c01477e_1cdf_4fa7_bd58_fb267f18cf05 = {}
function __S_1c01477e_1cdf_4fa7_bd58_fb267f18cf05.OnTapUID(objectUID)
--@<:OnTapUID:>
    --@:<<:0:"1c01477e-1cdf-4fa7-bd58-fb267f18cf05":>>
      if Mokura_GetCurrentSceneFileId() == "a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d02" then --@:ifscene:a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d02
        if objectUID == "1c01477e-1cdf-4fa7-bd58-fb267f18cf05" then
            Coroutine.start(Scene.playAnimationUID,{"1c01477e-1cdf-4fa7-bd58-fb267f18cf05","leap",0,"Once",1})--@:0:
            Coroutine.start(Scene.playAnimationUID,{"1c01477e-1cdf-4fa7-bd58-fb267f18cf05","day",2.6,"Loop",1})--@:1:
        end
    --@:<</:0:"1c01477e-1cdf-4fa7-bd58-fb267f18cf05":>>
      end
--@</:OnTapUID:>
end
return __S_1c01477e_1cdf_4fa7_bd58_fb267f18cf05