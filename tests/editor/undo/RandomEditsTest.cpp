/*
 * Makes random edits from a seed until the history is full, then undoes and redoes them and
 * compares the whole project with what it was at each step. Edit() picks and carries out one edit,
 * MakeSteps() repeats it and writes down a state after each step, and the two tests walk along
 * these states. One walks to both ends and back twice, the other goes back and forth at random
 * without waiting. The random numbers come from one generator, so a seed repeats the same choices
 * as long as the draws keep their order and number.
 */
#include <random>

#include "editor/contents/Footing.h"
#include "editor/undo/UndoWorld.h"
#include "scene_objects/objects/PredefinedObjects.h"

namespace Mokura::Editor {

namespace {

class RandomEdits : public UndoWorld, public testing::WithParamInterface<int> {
 protected:
  // Gives 0 up to count - 1. The count must be above zero, as it divides.
  int Random(int count) { return int(random() % count); }
  // From -10 to 9.99 in steps of a hundredth.
  float Place() { return float(Random(2000)) / 100 - 10; }

  SceneObject* AnyObject() {
    std::vector<SceneObject*> objects;
    for (auto& record : Current()->SceneData->GetAllInstantiables()) {
      SceneObject* object = Find(record->uid);
      // Skips records without an object in view and hidden ones, so the edits apply to something
      // that is shown.
      if (object && !record->hidden) objects.push_back(object);
    }
    // Null for an empty scene, which also keeps Random() from being asked for one of none.
    return objects.empty() ? nullptr : objects[Random(int(objects.size()))];
  }

  // The name of what was done; empty when it wasn't possible.
  std::string Edit() {
    std::string scene = Current()->SceneInfo->fileId;
    int sceneCount = model().GetSceneCount();
    // Drawn whether or not the edit needs an object, so this draw comes before the choice of the
    // edit.
    SceneObject* object = AnyObject();
    switch (Random(16)) {
      case 0:
        editor->CreationMobile(CreationType(1 + Random(4)), {Place(), 0, Place()});
        return "create";
      case 1: {
        auto& predefined = app->Service<PredefinedObjects>();
        SceneObject* chair = predefined.Find("12_architectural_01_wall");
        if (!chair) return "";
        // Tells which model was chosen, so it has to come before the creation that places it.
        Raise(BuildModeEvents::ObjectLibrarySelectedEvent{chair});
        editor->CreationMobile(CreationType::Object, {Place(), 0, Place()});
        return "create model";
      }
      case 2:
        if (!object) return "";
        // Deleting works on what is selected, so the object is made the anchor first. Duplicating
        // does the same.
        editor->SelectAnchorObject(*object);
        editor->DeleteObject();
        return "delete";
      case 3:
        if (!object) return "";
        editor->SelectAnchorObject(*object);
        editor->DuplicateObject();
        return "duplicate";
      case 4:
        if (!object) return "";
        editor->ToggleHidden(*object, true);
        return "hide";
      // Two numbers for the same edit make it twice as likely. Changing contents has two as well.
      case 5:
      case 6:
        if (!object) return "";
        history().RecordTransformActivity({object}, scene);
        object->SetLocalPosition({Place(), Place(), Place()});
        // The first angle stays below 80, short of the 90 degrees at which Euler angles are no
        // longer unique.
        object->SetLocalEulerAngles({float(Random(80)), float(Random(360)), 0});
        object->SetLocalScale(Vec3(1 + Random(3)));
        Raise(TransformEvents::TransformMoveFinishEvent());
        return "transform";
      case 7:
      case 8:
        return object ? EditContents(*object, scene) : "";
      case 9:
        model().AddNewScene("room", true);
        return "add scene";
      case 10:
        // The last scene has to stay.
        if (sceneCount < 2) return "";
        model().RemoveScene(Scene(Random(sceneCount)), true, false);
        return "remove scene";
      case 11:
        model().Duplicate(Scene(Random(sceneCount))->SceneInfo->fileId, DuplicateDirection(Random(2)), "",
                          true);
        return "duplicate scene";
      case 12: {
        size_t before = history().UndoData().size();
        model().Move(Scene(Random(sceneCount)), SceneMoveDirection(Random(2)), true);
        // A move may do nothing, and then it isn't a step. The comparison holds because
        // MakeSteps() stops at the limit, where the list would no longer grow.
        return history().UndoData().size() > before ? "move scene" : "";
      }
      case 13:
        if (!object || sceneCount < 2) return "";
        {
          auto target = Scene(Random(sceneCount));
          // Copying into the scene it comes from is left out and counts as not possible.
          if (target == Current()) return "";
          model().DuplicateCreationsToScene(scene, target->SceneInfo->fileId, true, {object});
        }
        return "copy to scene";
      case 14:
        history().RecordSceneInfoActivity(Current()->SceneInfo);
        Current()->SceneInfo->sceneAlias = "name " + std::to_string(Random(1000));
        return "rename scene";
      default:
        // Opening another scene isn't a step, but the edits after it take place there.
        model().SetCurrentScene(Scene(Random(sceneCount)), false);
        return "";
    }
  }

  std::string EditContents(SceneObject& shared, const std::string& scene) {
    // It makes three steps before they become one.
    bool hasRoom = history().UndoData().size() + 3 <= ActivityManager::maximumDataRecorded;
    // With a limit of 15, up to 12 steps leave room for three more, while 13 would push out the
    // oldest and spoil the count. Random() is asked first, so it is drawn even without room.
    // Annotations are never broken off.
    bool isBreaking = Random(2) == 0 && hasRoom && !shared.GetComponent<AnnotationPoint>();
    // When breaking, this may hand back another object than the shared one, so from here on only
    // this one is changed.
    SceneObject& object = isBreaking ? editor->CheckBreakAndGetModifiedInstance(shared) : shared;
    if (auto* text = object.GetComponent<TextBase>()) {
      // Breaking makes its own steps, so a record here would be one too many. The same holds for
      // videos, images and models.
      if (!isBreaking) history().RecordTextActivity(object, scene);
      std::string letters = "text " + std::to_string(Random(100));
      // Before the letters change, as the footing is kept from the size the text still has.
      KeepFooting(*text, letters, text->GetFontName());
      text->SetRenderText(letters, true);
      text->SetColor(Color::Green, true);
    } else if (auto* note = object.GetComponent<AnnotationPoint>()) {
      history().RecordAnnotationActivity(object, scene);
      note->SetAnnotation("note " + std::to_string(Random(100)), true);
      note->SetColor(AnnotationColor(Random(4)), true);
    } else if (auto* video = object.GetComponent<YoutubeSimplifiedController>()) {
      if (!isBreaking) history().RecordVideoActivity(object, scene);
      video->SetUrl("http://localhost:1/" + std::to_string(Random(100)));
      video->SetLooping(!video->IsLooping());
    } else if (auto* image = object.GetComponent<ImageObjectLoader>()) {
      if (!isBreaking) history().RecordImageActivity(object, scene);
      // Taken with the old picture and kept once the new one is set.
      Footing footing(object);
      image->SetTexture(std::make_shared<Texture>(Picture(1 + Random(4), 1 + Random(4))));
      footing.Keep();
      image->SetImageHash("picture " + std::to_string(Random(100)), true);
    } else if (!isBreaking) {
      history().RecordMetaDataActivity(object, scene);
      object.GetComponent<ComponentMetaData>()->metaData.aliasName = "alias " + std::to_string(Random(100));
      // The alias was changed on the object alone, so it has to be carried into the scene's
      // record.
      object.GetComponent<CreationInstance>()->UpdateSceneData(scene);
    } else if (&object == &shared) {
      return "";  // a model that no other scene has: nothing was done
    }
    return isBreaking ? "break link" : "contents of " + object.Name();
  }

  void MakeSteps() {
    // Counts the steps that succeeded, so edits that weren't possible are tried again with new
    // numbers.
    while (steps.size() < ActivityManager::maximumDataRecorded) {
      std::string step = Edit();
      // Lets the objects come to rest, so the state is not written down while they still move.
      app->Run(1);
      if (step.empty()) {
        // An edit that made no step may still have changed the project, so the last state is
        // written down anew. It is what the next step has to return to.
        if (history().UndoData().size() == steps.size()) states.back() = Project();
        continue;
      }
      steps.push_back(step);
      states.push_back(Project());
      // Each edit must have made exactly one step, or the states would no longer match the
      // history.
      ASSERT_EQ(history().UndoData().size(), steps.size()) << step;
      ASSERT_EQ(Differences(), "") << step;
    }
  }

  std::mt19937 random{uint32_t(GetParam())};
  // Always one state more than steps: step i leads from states[i] to states[i + 1].
  std::vector<std::string> states{Project()}, steps;  // what was there before and after each step
};

}  // namespace

TEST_P(RandomEdits, AreUndoneAndDoneAgainToTheLastField) {
  MakeSteps();
  // The second round undoes steps that were themselves redone.
  for (int round = 0; round < 2; ++round) {
    // Counts down from the last step to 0, and compares before it subtracts, as the index is
    // unsigned.
    for (size_t i = steps.size(); i-- > 0;) {
      Undo();
      ASSERT_EQ(Project(), states[i]) << "undone: " << steps[i] << " " << i;
      ASSERT_EQ(Differences(), "") << "undone: " << steps[i] << " " << i;
    }
    EXPECT_TRUE(history().UndoData().empty());
    for (size_t i = 0; i < steps.size(); ++i) {
      Redo();
      ASSERT_EQ(Project(), states[i + 1]) << "done again: " << steps[i] << " " << i;
      ASSERT_EQ(Differences(), "") << "done again: " << steps[i] << " " << i;
    }
    EXPECT_TRUE(history().RedoData().empty());
  }
}

// Faster than objects glide to their places in a scene.
TEST_P(RandomEdits, AreUndoneAndDoneAgainInAHurry) {
  MakeSteps();
  std::string taken;
  // The index is the number of steps now done, so states[i] is what the project must be.
  for (size_t i = steps.size(), hurries = 0; hurries < 40; ++hurries) {
    // One to six moves in a row, and the comparison comes only after the last of them.
    for (int count = 1 + Random(6); count > 0; --count) {
      if (Random(4) == 0) {
        // Another scene may come into view between two steps, with 0 to 0.1 seconds to get there.
        model().SetCurrentScene(Scene(Random(model().GetSceneCount())), false);
        app->Run(Random(3) * 0.05);
      }
      // With all steps done only undoing is possible, and with none done only redoing. In between
      // it is drawn.
      bool isUndo = i == steps.size() || (i > 0 && Random(2));
      // Names the step before the index changes, so a failure shows the way that led to it.
      taken += (isUndo ? "undo " + steps[i - 1] : "redo " + steps[i]) + ", ";
      // Waits from 0 to 0.2 seconds, so the next step often starts while objects are still moving.
      isUndo ? Undo(Random(5) * 0.05) : Redo(Random(5) * 0.05);
      isUndo ? --i : ++i;
    }
    // Now everything may come to rest, as the objects are compared too.
    app->Run(1);
    ASSERT_EQ(Project(), states[i]) << taken;
    ASSERT_EQ(Differences(), "") << taken;
    taken.clear();
  }
}
// Twenty seeds, 0 to 19, each run through both tests.
INSTANTIATE_TEST_SUITE_P(, RandomEdits, testing::Range(0, 20));

}  // namespace Mokura::Editor
