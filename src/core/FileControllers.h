// Where files lie. VexoFile and VexoDirectory hand everything on to one of these, so that a place without a disk can
// keep them elsewhere. The two bases keep nothing.
#pragma once
#include <cstdint>
#include <sstream>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/DateTime.h"

// Each operation has a harmless default, so a derived place overrides just what it supports.
// Queries answer as if no file existed, and changes do nothing and report nothing.
class BaseFileController {
 public:
  using Path = const std::string&;
  using Stream = std::stringstream;  // a bad one where there is none
  // Lets a derived controller be destroyed through a pointer to this base.
  virtual ~BaseFileController() = default;

  virtual bool Exists(Path) { return false; }
  // The start of 1970 stands for no known time.
  virtual engine::DateTime GetCreationTime(Path) { return engine::DateTime::FromUnix(0); }
  virtual std::int64_t GetFileLength(Path) { return 0; }
  virtual Stream OpenRead(Path) { return NoStream(); }
  virtual Stream OpenWrite(Path) { return NoStream(); }
  // Takes the contents of a stream to the given path. Streams aren't tied to a file, so one that
  // was changed has to be passed here.
  virtual void SaveStream(const Stream&, Path) {}
  virtual Stream Create(Path) { return NoStream(); }
  virtual void Delete(Path) {}
  virtual std::string GetParent(Path) { return ""; }
  virtual void Move(Path /*source*/, Path /*destination*/) {}
  virtual void Copy(Path /*source*/, Path /*destination*/) {}
  virtual void WriteAllBytes(Path, std::string_view) {}
  virtual void WriteAllText(Path, std::string_view) {}
  // Empty for want of a file, where the disk version throws. Exists tells a missing file from an
  // empty one.
  virtual std::string ReadAllBytes(Path) { return ""; }

 protected:
  static Stream NoStream();
};

// The folder side of the same scheme: listings are empty and no folder exists until a derived
// class says otherwise.
class BaseDirectoryController {
 public:
  using Path = const std::string&;
  using Paths = std::vector<std::string>;
  virtual ~BaseDirectoryController() = default;

  virtual void CreateDirectory(Path) {}
  virtual bool Exists(Path) { return false; }
  virtual Paths GetFiles(Path) { return {}; }
  virtual Paths GetDirectories(Path) { return {}; }
  virtual std::string GetParent(Path) { return ""; }
  virtual void DeleteDirectory(Path) {}
};

// On the disk. Whatever goes wrong there is thrown.
class FileSystemFileController : public BaseFileController {
 public:
  bool Exists(Path path) override;
  engine::DateTime GetCreationTime(Path path) override;
  std::int64_t GetFileLength(Path path) override;
  Stream OpenRead(Path path) override;
  Stream OpenWrite(Path path) override;
  void SaveStream(const Stream& stream, Path path) override;
  // Writes an empty file at once, before anything is put into the returned stream.
  Stream Create(Path path) override;
  void Delete(Path path) override;
  std::string GetParent(Path path) override;
  void Move(Path source, Path destination) override;
  void Copy(Path source, Path destination) override;
  void WriteAllBytes(Path path, std::string_view bytes) override;
  void WriteAllText(Path path, std::string_view text) override;
  std::string ReadAllBytes(Path path) override;
};

// Folders on the disk. Listing a missing one gives an empty list, but deleting it throws. Listings
// hold sorted absolute paths of direct children only.
class FileSystemDirectoryController : public BaseDirectoryController {
 public:
  void CreateDirectory(Path path) override;
  bool Exists(Path path) override;
  Paths GetFiles(Path path) override;
  Paths GetDirectories(Path path) override;
  std::string GetParent(Path path) override;
  void DeleteDirectory(Path path) override;
};
