#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Label.h"
#include "engine/ui/TextInput.h"

namespace Mokura::DevTools {

// Points the app at other servers: what is saved here holds until it is set back. Main thread only.
class WebviewTestHost final : public UIComponent {
 public:
  Wired<TextInput> endpointUrl{"endpointUrl"};                    // of the web app
  Wired<TextInput> endpointDjangoAPIUrl{"endpointDjangoAPIUrl"};  // of the REST API
  Wired<TextInput> libEndpointUrl{"libEndpointUrl"};              // of the object library
  Wired<Label> endpointInForce{"endpointInForce"}, apiInForce{"apiInForce"}, libraryInForce{"libraryInForce"};

  // An empty field forgets nothing: see the next three. Only that of the library does.
  void SaveEndpoint();
  void SaveDjangoAPIEndpoint();
  void SaveLibraryEndpoint();

  void EndpointDefault();
  void DjangoDefaultAPIEndpoint();
  void LibraryEndpointDefault();

  void StartMokura();  // from the first screen on, with these addresses

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  void ShowAddresses();
  std::string linkEndpoint_;  // of the web app, since it was saved or set back here
};

// An older form of it, whose address nothing reads any more.
class WebviewEndpointTestController final : public UIComponent {
 public:
  Wired<TextInput> endpointUrl{"endpointUrl"};
  void SaveEndpoint();
  void StartMokura();
  static void DescribeOperations(OperationTable& table);
};

}  // namespace Mokura::DevTools
