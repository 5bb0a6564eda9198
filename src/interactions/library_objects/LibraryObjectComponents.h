#pragma once

namespace Mokura::Interactions {

// Lets the app's library objects carry the components of this module in their bundles; once, when the app
// starts. In a bundle's component
//  - its fields have their names, enums are numbers;
//  - another part of the object is named by its path from the object down: "Model/Light", "" for the object;
//  - a list of calls is [{"target": "Model", "component": "ActionAssetData", "operation": "ActivateObjPos",
//    "argument": 0}]. An argument can be a text, 1 (whole), 1.5, true, or a part: {"target": …, "component":
//    …}.
void RegisterLibraryObjectComponents();
// Of these, the configurable ones; see RegisterBehaviours.cpp.
void RegisterBehaviours();

}  // namespace Mokura::Interactions
