/*
 * Ties the gestures to an AR manager. Constructor has to hand it over before RepositionAR is
 * called, since that writes to the manager.
 */
#pragma once
#include "viewer/ar/ARGestures.h"
#include "viewer/modes/ARManager.h"

namespace Mokura::Viewer {

// The viewer's touches in AR.
class ARControl final : public ARGestures {
 public:
  void Constructor(ARManager& arManager) { arm_ = arManager; }
  void RepositionAR() override;

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("RepositionAR", &ARControl::RepositionAR);
  }

 private:
  Ref<ARManager> arm_;
};

}  // namespace Mokura::Viewer
