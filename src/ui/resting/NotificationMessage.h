#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura {

// One entry of a list of news: who did what, and how long ago. Several senders of the same news share one.
class NotificationMessage final : public UIComponent {
 public:
  // Kept for whoever owns the list.
  std::string ID;
  bool Read = true;
  std::vector<std::string> NotifID;
  int NotifCount = 0;  // how many senders it stands for

  Wired<Label> Message{"Message"}, MessageTime{"MessageTime"};
  Wired<Engine::Image> Image{"Image"};

  // `time`: "now" or "2024-03-01 14:05:00".
  void SetMessage(const std::string& message, SpritePtr image, const std::string& time);
  void SetName(const std::string& name);  // empty: the same sender as before
  void CalculateTime();

 private:
  std::string msg_, lastNotifName_;
  MokuraUtility::Moment messageTime_;
};

}  // namespace Mokura
