#pragma once
#include <cstdlib>
#include <filesystem>
#include <string>

// An empty folder for the app's files while it lives. Make it before the App.
class TemporaryHome {
 public:
  TemporaryHome() {
    std::string name = (std::filesystem::temp_directory_path() / "mokura-test-XXXXXX").string();
    if (!mkdtemp(name.data())) std::abort();
    path_ = name;
    setenv("MOKURA_HOME", path_.c_str(), 1);
  }
  ~TemporaryHome() {
    std::error_code error;
    std::filesystem::remove_all(path_, error);
  }
  TemporaryHome(const TemporaryHome&) = delete;

  const std::string& Path() const { return path_; }

 private:
  std::string path_;
};
