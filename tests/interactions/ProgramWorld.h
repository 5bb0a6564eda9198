/*
 * Gives tests one machine and a project "p" whose scripts come from plain strings. Load() replaces
 * the scripts, Start() also starts them and runs two short steps, and a logger hook sorts what is
 * printed into told and errors until Told() and Errors() fetch and clear it.
 */
#pragma once
#include "engine/base/Logger.h"
#include "interactions/IMRaycaster.h"
#include "scene_objects/instances/CreationInstanceDummy.h"
#include "scene_objects/media/MediaWorld.h"

namespace Mokura::Interactions {

// A project "p" with programs made of texts. What they hand to Tell() is kept.
class ProgramWorld : public MediaWorld {
 protected:
  using Scripts = std::map<std::string, std::string>;

  ProgramWorld() {
    machine = app.CreateObject("machine").AddComponent<InteractionMachine>();
    hook_ = Logger::AddHook([this](LogLevel level, const std::string& line) {
      // Print puts a tab after the mark, so a told line begins with one: Tell('a', 1) is kept as
      // "\ta\t1\n".
      if (line.starts_with(mark)) told += line.substr(mark.size()) + "\n";
      if (level == LogLevel::Error) errors += line + "\n";
    });
  }
  // The hook holds this object, so it must go first.
  ~ProgramWorld() override { Logger::RemoveHook(hook_); }

  // A cube that the first scene has.
  SceneObject& Add(const std::string& alias, const std::string& uid, Vec3 position = Zero) {
    SceneObject& object = app.CreateObject("object of " + alias);
    object.SetLocalPosition(position);
    auto& data = object.AddComponent<ComponentMetaData>();
    data.metaData.aliasName = alias;
    data.metaData.uid = uid;
    app.CreateObject("looks", &object).AddComponent<MeshRenderer>([](auto& look) {
      look.mesh = Shapes::Cube();
    });
    using Instance = CreationInstanceDummy;
    SceneObjectCreationExtension::AddCreationToScene<Instance>(object, Scene(1), *model);
    return object;
  }

  // By file names.
  void Load(const Scripts& scripts) {
    auto project = model->GetProjectScene("p");
    project->Scripts.clear();
    for (auto& [name, text] : scripts) {
      // Ends without a line break, so line numbers in error messages still match the script's
      // text.
      std::string tools = name == "Main.lua" ? "function Tell(...) print('" + mark + "', ...) end " : "";
      project->Scripts.push_back(std::make_shared<PmokLoader::ScriptFile>(name, tools + text));
    }
    machine->LoadProgram("p");
  }
  void Start(const Scripts& scripts) {
    Load(scripts);
    machine->StartProgram("p");
    app.Run(0.04, 0.02f);
  }
  std::string Told() { return std::exchange(told, ""); }
  std::string Errors() { return std::exchange(errors, ""); }

  Ref<InteractionMachine> machine;
  const std::string mark = ">>";
  std::string told, errors;

 private:
  int hook_;
};

}  // namespace Mokura::Interactions
