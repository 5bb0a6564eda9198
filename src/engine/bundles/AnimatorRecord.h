#pragma once
#include "engine/animation/Animator.h"
#include "engine/data/Json.h"

namespace Engine {

// An animator as it stands in bundles. It plays the clips of the model, which then don't start by themselves:
//
//   {"kind": "Animator",
//    "parameters": {"isOpen": false, "level": 2, "speed": 0.5, "hit": "trigger"},
//    "states": [{"name": "Closed"}, {"name": "Open", "clip": "Opening", "speed": 1, "loops": false}],
//    "transitions": [{"from": "Closed", "to": "Open", "when": {"isOpen": true, "level": 2,
//                     "speed": {"above": 0.1, "below": 1}}, "fade": 0.1, "atEnd": false}]}
void LoadAnimator(Animator& animator, const Json& json);

}  // namespace Engine
