// A library of its own, which StillCamera loads: OpenCV's cameras and videos need 70 more libraries, and
// linking them would take the app longer than opening its window.
#include <opencv2/videoio.hpp>

extern "C" cv::VideoCapture* NewVideoCapture() { return new cv::VideoCapture; }
