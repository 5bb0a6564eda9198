#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/project/VectorValue.h"
#include "engine/math/Color.h"

namespace Mokura {

// One placed object's record in one project scene. The kinds follow below; the field names are those of
// project files.
struct Instantiable {
  std::string aliasName;
  std::string uid;  // the same in every scene that shows the object
  std::vector<std::string> scripts;
  VectorValue position, scale, rotation;  // local; Euler angles in degrees
  bool hidden = false;

  virtual ~Instantiable() = default;
  virtual VectorValue GetPosition() const { return position; }
  virtual VectorValue GetScale() const { return scale; }
  virtual VectorValue GetRotation() const { return rotation; }
  // Takes over what all scenes share and the placement. The source of a kind's record must be of that kind.
  // Scenes are copied by DeepCopy.
  virtual void CopyFrom(const Instantiable& source);
  // A new record of the same kind, equal in every field.
  virtual std::shared_ptr<Instantiable> Clone() const = 0;

  RECORD_FIELDS(aliasName, uid, scripts, position, scale, rotation, hidden)
};
using InstantiablePtr = std::shared_ptr<Instantiable>;

struct Object3DDataAnimation {
  std::string name;      // plays when the object is shown in the scene
  std::string playback;  // "Loop", "Clamp" or the clip's own way
  RECORD_FIELDS(name, playback)
};

struct Object3DData : Instantiable {
  std::string materialNameObject;
  std::string nameObject;  // the object id
  Object3DDataAnimation animation;

  void CopyFrom(const Instantiable& source) override;
  InstantiablePtr Clone() const override { return std::make_shared<Object3DData>(*this); }
  RECORD_FIELDS_AFTER(Instantiable, materialNameObject, nameObject, animation)
};

struct AnnotationData : Instantiable {
  struct AnnotationTarget {
    std::string uuid;  // the 3D object that the annotation is pinned to
    std::string bone;
    Vec3 position{0};  // from the bone
    RECORD_FIELDS(uuid, bone, position)
  };

  std::string label;  // the number; empty: the lowest free one
  std::string text;
  Color nativeColor{0, 0, 0, 0};
  std::string textColor;
  std::string color;
  VectorValue pos;   // where older files keep the position
  std::string type;  // "line" in any case: a line annotation
  int direction = 0;
  std::string title;
  AnnotationTarget target;

  VectorValue GetPosition() const override { return IsPositionEmptyOrZero() ? pos : position; }
  bool IsPositionEmptyOrZero() const;
  void CopyFrom(const Instantiable& source) override;
  InstantiablePtr Clone() const override { return std::make_shared<AnnotationData>(*this); }
  RECORD_FIELDS_AFTER(Instantiable, label, text, nativeColor, textColor, color, pos, type, direction, title,
                      target)
};

struct WorldTextData : Instantiable {
  std::string text;
  float bevel = 0;
  float extrude = 0;
  std::string color;  // RRGGBB
  std::string font;
  int version = 1;

  void CopyFrom(const Instantiable& source) override;
  InstantiablePtr Clone() const override { return std::make_shared<WorldTextData>(*this); }
  RECORD_FIELDS_AFTER(Instantiable, text, bevel, extrude, color, font, version)
};

struct ImageObjectData : Instantiable {
  std::string imageURL;  // empty for a picture that is stored on the device
  std::string imgHash;   // names that picture
  bool facingCamera = false;

  InstantiablePtr Clone() const override { return std::make_shared<ImageObjectData>(*this); }
  RECORD_FIELDS_AFTER(Instantiable, imageURL, imgHash, facingCamera)
};

struct VideoObjectData : Instantiable {
  std::string videoURL;
  bool loop = false;
  bool greenScreen = false;
  bool autoPlay = false;
  float sensGreenScreen = 0;

  InstantiablePtr Clone() const override { return std::make_shared<VideoObjectData>(*this); }
  RECORD_FIELDS_AFTER(Instantiable, videoURL, loop, greenScreen, autoPlay, sensGreenScreen)
};

struct AudioObjectData : Instantiable {
  std::string audioURL;
  bool autoPlay = false;
  bool loop = false;
  float volume = 0;  // percent
  float delay = 0;   // seconds

  InstantiablePtr Clone() const override { return std::make_shared<AudioObjectData>(*this); }
  RECORD_FIELDS_AFTER(Instantiable, audioURL, autoPlay, loop, volume, delay)
};

}  // namespace Mokura
