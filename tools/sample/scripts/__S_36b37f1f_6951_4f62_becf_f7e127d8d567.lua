local __S_36b37f1f_6951_4f62_becf_f7e127d8d567 = {}
function __S_36b37f1f_6951_4f62_becf_f7e127d8d567.OnTapUID(objectUID)
--@<:OnTapUID:>
    --@:<<:0:"36b37f1f-6951-4f62-becf-f7e127d8d567":>>
      if Mokura_GetCurrentSceneFileId() == "a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d01" then --@:ifscene:a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d01
        if objectUID == "36b37f1f-6951-4f62-becf-f7e127d8d567" then
            Coroutine.start(Scene.change,{"Noon",0})--@:0:
        end
    --@:<</:0:"36b37f1f-6951-4f62-becf-f7e127d8d567":>>
    --@:<<:1:"36b37f1f-6951-4f62-becf-f7e127d8d567":>>
      elseif Mokura_GetCurrentSceneFileId() == "a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d02" then --@:ifscene:a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d02
        if objectUID == "36b37f1f-6951-4f62-becf-f7e127d8d567" then
            Coroutine.start(Scene.change,{"Evening",0})--@:0:
        end
    --@:<</:1:"36b37f1f-6951-4f62-becf-f7e127d8d567":>>
    --@:<<:2:"36b37f1f-6951-4f62-becf-f7e127d8d567":>>
      elseif Mokura_GetCurrentSceneFileId() == "a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d03" then --@:ifscene:a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d03
        if objectUID == "36b37f1f-6951-4f62-becf-f7e127d8d567" then
            Coroutine.start(Scene.change,{"Night",0})--@:0:
        end
    --@:<</:2:"36b37f1f-6951-4f62-becf-f7e127d8d567":>>
    --@:<<:3:"36b37f1f-6951-4f62-becf-f7e127d8d567":>>
      elseif Mokura_GetCurrentSceneFileId() == "a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d04" then --@:ifscene:a3b1f0de-5d0c-4c0e-9a55-2f4f6e0c1d04
        if objectUID == "36b37f1f-6951-4f62-becf-f7e127d8d567" then
            Coroutine.start(Scene.change,{"Morning",0})--@:0:
        end
    --@:<</:3:"36b37f1f-6951-4f62-becf-f7e127d8d567":>>
      end
--@</:OnTapUID:>
end
return __S_36b37f1f_6951_4f62_becf_f7e127d8d567