/*
 * Puts together the sentence of a news entry and the age shown beside it, from the stored name,
 * message and time. SetMessage leaves out the number of other senders, so SetName has to follow it
 * for that part to appear.
 */
#include "ui/resting/NotificationMessage.h"

#include "core/utilities/RecordTime.h"

namespace Mokura {

namespace {

using MokuraUtility::Moment;

Moment ParseTime(const std::string& text) {
  auto time = ReadRecordTime(text);
  // Text that yields no time counts as now.
  return time ? std::chrono::system_clock::from_time_t(*time) : std::chrono::system_clock::now();
}

}  // namespace

void NotificationMessage::SetMessage(const std::string& message, SpritePtr image, const std::string& time) {
  msg_ = message;
  if (image) Image->sprite = std::move(image);
  messageTime_ = ParseTime(time);
  CalculateTime();
  Message->text = lastNotifName_ + msg_;
}

void NotificationMessage::SetName(const std::string& name) {
  if (!name.empty()) lastNotifName_ = name;
  // The count includes the named sender: 3 gives " and 2 others".
  std::string others = NotifCount > 1 ? " and " + std::to_string(NotifCount - 1) + " others" : "";
  Message->text = lastNotifName_ + others + msg_;
  CalculateTime();
}

void NotificationMessage::CalculateTime() {
  // A moment of the future is told like one of the past.
  Moment now = std::chrono::system_clock::now();
  // Five minutes ahead becomes five minutes ago, the smaller of the two. For a past moment the
  // mirrored one lies ahead, so the original stays.
  MessageTime->text = MokuraUtility::CalculateTime(std::min(messageTime_, now - (messageTime_ - now)));
}

}  // namespace Mokura
