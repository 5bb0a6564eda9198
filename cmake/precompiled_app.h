// What most source files of the app include. Changing one of these headers compiles all of the app anew.
#include "precompiled.h"

#include "core/events/EventManager.h"
#include "core/project/SceneInfoData.h"
#include "engine/data/Record.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/tween/TweenAnimation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
