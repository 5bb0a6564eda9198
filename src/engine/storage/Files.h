#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"

// Whole files and folders. Paths below the app's own folder come from Storage. Any thread.
namespace Engine::Files {

bool Exists(const std::string& path);  // a file or a folder
Result<int64_t> Size(const std::string& path);
Result<Bytes> Read(const std::string& path);
Result<std::string> ReadText(const std::string& path);

// Whoever reads the file, also after a crash or a power failure, finds the old content or the new one, never
// a part. That takes some 10 ms for the disk, so mind the frame. Folders that are missing on the way are
// made, here and in the next three.
Result<void> Write(const std::string& path, ByteView content);
Result<void> Write(const std::string& path, std::string_view text);
Result<void> Copy(const std::string& from, const std::string& to);  // a folder with all that it holds
Result<void> Move(const std::string& from, const std::string& to);
// A copy that takes neither time nor room, where the disk can do that. Both may be replaced, moved and
// deleted by themselves, but whoever writes into one of them in place changes the other.
Result<void> Share(const std::string& from, const std::string& to);

Result<void> Delete(const std::string& path);  // a folder with all that it holds; fine when there is none
Result<void> MakeFolder(const std::string& path);
// For files at a place of the user's choice: a folder that is missing there has gone with its disk.
Result<void> CheckFolderOf(const std::string& path);

// Full paths in alphabetical order; none for a missing folder.
std::vector<std::string> List(const std::string& folder);       // files and folders directly in it
std::vector<std::string> ListBelow(const std::string& folder);  // files, also those of its folders
// As List, for those who must not miss any. A folder that can't be read to its end is a failure.
Result<std::vector<std::string>> ReadFolder(const std::string& folder);

// A new name in the same folder, for a file that takes the place of `path` when it is complete.
std::string TemporaryFor(const std::string& path);
// The complete temporary file takes the place of `path`; when it can't, it goes.
Result<void> PutInPlace(const std::string& temporary, const std::string& path);
// What an app that was ended left of these, files and folders, in a folder and below it.
void DeleteStaleTemporaries(const std::string& folder);

}  // namespace Engine::Files
