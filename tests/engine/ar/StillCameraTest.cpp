/*
 * Checks that a camera read from a device path gets its picture back after the stream broke off,
 * and that ending it doesn't hang. A thread writes the same JPEG into a pipe again and again,
 * while the test calls Update until the picture comes or goes.
 */
#include "engine/ar/StillCamera.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <csignal>
#include <thread>

#include "engine/scene/App.h"
#include "support/TemporaryHome.h"

namespace Engine {

using namespace std::chrono_literals;

// A pipe in the webcam's place: without a writer, it can't even be opened.
TEST(StillCameraTest, AWebcamThatIsPulledOutComesBackByItself) {
  // Otherwise a write after the reader has closed the pipe would end the whole process.
  std::signal(SIGPIPE, SIG_IGN);
  TemporaryHome home;
  const std::string device = home.Path() + "/webcam.mjpeg";
  ASSERT_EQ(mkfifo(device.c_str(), 0600), 0);
  App app;
  StillCamera camera(device);
  ARFrame frame;
  ASSERT_TRUE(camera.Begin(app));
  // Tries for at least 20 real seconds; `seconds` is only the time that Update is told has passed.
  auto waitFor = [&](bool hasPicture, float seconds) {
    for (int i = 0; i < 4000 && bool(frame.picture) != hasPicture; ++i) {
      camera.Update(frame, seconds);
      std::this_thread::sleep_for(5ms);
    }
    return bool(frame.picture) == hasPicture;
  };
  camera.Update(frame, 5);
  EXPECT_FALSE(frame.picture);
  Picture grey(64, 48);
  for (int time : {1, 2}) {
    SCOPED_TRACE(time);
    std::atomic<bool> isPluggedIn = true;
    std::thread webcam([&] {
      Bytes film = EncodeJpeg(grey);
      // Blocks until the camera opens its end.
      int pipe = open(device.c_str(), O_WRONLY);
      while (isPluggedIn && write(pipe, film.data(), film.size()) > 0) std::this_thread::sleep_for(1ms);
      close(pipe);
    });
    EXPECT_TRUE(waitFor(true, 0));
    isPluggedIn = false;
    webcam.join();
    EXPECT_TRUE(waitFor(false, 0.2f));
  }
  auto start = std::chrono::steady_clock::now();
  camera.End();
  EXPECT_LT(std::chrono::steady_clock::now() - start, 2s) << "though it waits for the camera";
  // Wakes a reader that still hangs in opening the pipe; without one this fails at once.
  close(open(device.c_str(), O_WRONLY | O_NONBLOCK));
}

}  // namespace Engine
