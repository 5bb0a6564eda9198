/*
 * Takes a model tool from its arguments to a written bundle, and makes round profiles for its
 * models to use.
 */
#include "GameModelsFile.h"

#include <cmath>
#include <iostream>

#include "engine/bundles/Bundle.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

using namespace Engine;

int WriteGameModels(int count, char** arguments, std::vector<SceneObject*> (*make)()) {
  if (count != 2) {
    std::cerr << arguments[0] << ": say where the bundle goes\n";
    return 1;
  }
  App app;
  BundleWriter bundle;
  for (SceneObject* object : make()) bundle.AddObject(*object);
  Result<Bytes> file = bundle.Write();
  // A bundle that can't be made passes its error on, so one message and one exit code serve both
  // failures.
  Result<void> written = file ? Files::Write(arguments[1], *file) : file.AsFailure();
  if (!written) std::cerr << arguments[0] << ": " << written.Error() << "\n";
  return written ? 0 : 1;
}

std::vector<Vec2> Ball(float radius, float flatness) {
  std::vector<Vec2> profile;
  for (int i = 0; i <= 14; ++i) {
    // Runs from the lowest point to the highest, in 15 points.
    float angle = Pi * float(i) / 14;
    profile.emplace_back(radius * std::sin(angle), -radius * flatness * std::cos(angle));
  }
  return profile;
}
