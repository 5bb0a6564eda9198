// make_bundle DESCRIPTION.json BUNDLE: makes a bundle; BundleDescription.h shows what the description can
// say.
#include <fstream>
#include <iostream>
#include <iterator>

#include "engine/bundles/BundleDescription.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

// Returns the exit code, so that main can print a reason and leave in one statement.
int Fail(const std::string& reason) {
  std::cerr << "make_bundle: " << reason << "\n";
  return 1;
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) return Fail("say which description to read and which file to write");
  std::string source = arguments[1], target = arguments[2];
  std::ifstream stream(source);
  if (!stream) return Fail("there is no file " + source);
  Result<Json> description = Json::Parse(std::string{std::istreambuf_iterator<char>(stream), {}});
  if (!description) return Fail(source + ": " + description.Error());

  App app;
  size_t slash = source.rfind('/');
  // The folder of the description goes along: "toys/a.json" gives "toys", a bare "a.json" gives
  // ".".
  Result<Bytes> bundle = MakeBundle(*description, slash == source.npos ? "." : source.substr(0, slash));
  if (!bundle) return Fail(bundle.Error());
  std::ofstream file(target, std::ios::binary);
  file.write(reinterpret_cast<const char*>(bundle->data()), static_cast<std::streamsize>(bundle->size()));
  // Closing writes out what is still buffered, so the test below also sees a disk that fills up at
  // the last moment. A file that never opened fails there too.
  file.close();
  return file ? 0 : Fail("can't write " + target);
}
