#pragma once
#include "core/Engine.h"
#include "engine/images/Picture.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"

namespace Mokura {

// Takes pictures of what the app shows: photos and thumbnails. All are opaque; black where nothing draws. An
// app service.
class Photographer {
 public:
  explicit Photographer(App& app) : app_(app) {}
  Photographer(const Photographer&) = delete;

  using Lens = std::optional<Matrix4>;

  // What the camera sees now, through that lens in place of its own. It is asked for when all is ready for
  // the picture, see PictureBeginEvent.
  Picture Draw(Camera& camera, int width, int height, uint32_t layers = Layer::All,
               const std::function<Lens()>& chooseLens = {});

  // For routines that hide controls from a picture: one after the other. The turn ends with what this
  // returns.
  //   Subscription turn = co_await photographer.Turn();
  //   ... hide them ...
  //   co_await EndOfFrame();
  //   Picture picture = photographer.ReadScreen();
  auto Turn() { return TurnWait(*this); }
  Picture ReadScreen(Rect area = {});  // pixels; an empty area means all of it

 private:
  struct TurnWait : Until {
    explicit TurnWait(Photographer& photographer)
        : Until(std::function<bool()>([&photographer] { return !photographer.isBusy_; })),
          photographer(photographer) {}
    Subscription await_resume() { return photographer.BeginTurn(); }
    Photographer& photographer;
  };
  Subscription BeginTurn();

  App& app_;
  bool isBusy_ = false;
};

}  // namespace Mokura
