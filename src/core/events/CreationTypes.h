#pragma once

// What the editor is doing and with what, as its events tell it.
namespace Mokura {

enum class CreationState {
  Select,
  Transform,
  Create,
  Text,
  Annotation,
  RectangleSelect,
  Video,
  Image,
  Preview
};
enum class CreationType { Object, Text, Image, Video, Annotation };
enum class Axis { X, Y, Z, Xreverse, Yreverse, Zreverse };

}  // namespace Mokura
