/*
 * Fills a row with a user's name and loads the portrait, which stays hidden until its texture has
 * come.
 */
#include "markers/users/UserSearchResultObject.h"

#include "backend/Answer.h"
#include "backend/Backend.h"
#include "engine/base/Logger.h"
#include "engine/text/RichText.h"

namespace Mokura::Markers {

void UserSearchResultObject::SetData(const std::string& name, const std::string& imagePath) {
  username->text = WithoutTags(name);
  // Rows are used again for other users, so a portrait still loading for the previous one must not
  // appear beside the new name.
  portrait_.Stop();
  image->sprite = nullptr;
  image->Owner().SetActive(false);  // the symbol behind it is seen
  if (!imagePath.empty()) portrait_ = StartRoutine(ShowPortrait(imagePath));
}

Routine UserSearchResultObject::ShowPortrait(std::string address) {
  Answer<TexturePtr> answer;
  co_await Backend::Instance().GetTextureRequest(FromApp(address), answer.OnFinished(), answer.OnError());
  if (!*answer) co_return Logger::Error((*answer).Error());
  image->sprite = MakeSprite(**answer);
  image->Owner().SetActive(true);
}

}  // namespace Mokura::Markers
