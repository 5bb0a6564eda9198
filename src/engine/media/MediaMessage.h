#pragma once
#include <cstddef>
#include <cstdint>

namespace Engine {

// What the app and the program that decodes for it say to each other about one file. Some bytes may follow.
struct MediaMessage {
  enum Kind : int32_t {
    // The app's questions, with what answers them:
    Open,     // Opened or Failed; the file's name follows
    Next,     // Sound, Frame or End
    Seek,     // Done or Failed
    Convert,  // Done or Failed
    Drop,     // nothing
    // The program's answers:
    Opened,
    Sound,
    Frame,
    End,
    Done,
    Failed,  // the reason follows
    // Before it answers, it may ask for bytes of the file:
    Read,
    Bytes,  // they follow; none at the end of the file
  };

  Kind kind;
  int32_t number = 0;  // Frame, Convert, Drop: by which both know it
  int64_t place = 0;   // Read: in the file
  int64_t size = 0;    // Open: of the file, or -1. Read: how much is wanted at most. Sound: of its samples
  double time = 0;     // Sound, Frame, Seek: in seconds

  // Open: what is wanted, and whether the end of the file can be had before the rest
  int32_t withSound = 0, withPictures = 0, canJump = 0;

  // Opened: as MediaFile has them. Done, after Convert: the picture's own
  int32_t width = 0, height = 0;
  int32_t quarterTurns = 0;  // counter-clockwise, for pictures to stand upright
  int32_t sampleRate = 0, channels = 0;
  double length = 0, frameRate = 0;
};

// The samples of a sound and the pixels of a converted frame are in memory that both share, up to the next
// question. Pixels have four bytes; the top row comes first, and there is room behind each row.
constexpr size_t MediaPictureRow(size_t width) { return (width * 4 + 63) / 64 * 64; }
constexpr size_t LargestMediaPicture = MediaPictureRow(8192) * 8192;
constexpr size_t MediaSharedMemory = LargestMediaPicture + 4096;  // taken from the system as it is used

// The program's open file by which it gets orders: for each file to decode, the end of a channel and the
// shared memory. It answers there with a handle of the process that does it.
constexpr int DecodingOrders = 3;

}  // namespace Engine
