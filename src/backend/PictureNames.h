#pragma once
#include <string>

namespace Mokura {

// What a project's name looks like as part of a file's name.
std::string AsFileName(std::string name);

// For a picture that the user keeps of the current project: its name with date and time.
std::string NameForPicture(const std::string& extension);

// That of a project's picture that was taken for publishing, until it is published.
inline std::string NameOfCapture(const std::string& projectId) { return "captured" + projectId; }

}  // namespace Mokura
