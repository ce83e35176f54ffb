/*
 * Writes real files into a temporary folder and reads them back through VexoFile, VexoDirectory
 * and FileEncryption. Reading a missing file gives no value, a damaged encrypted one may give an
 * empty text, and operations that can't do their work throw. The last test decrypts a file with a
 * shell script instead of this code, and so needs bash and openssl on the machine.
 */
#include <cstdio>
#include <gmock/gmock.h>

#include "core/FileEncryption.h"
#include "core/VexoFile.h"
#include "engine/platform/Crypto.h"
#include "kit/CapturedLog.h"
#include "kit/TempHome.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class FilesTest : public testing::Test {
 protected:
  std::string Path(const std::string& name) const { return home.Path().string() + "/" + name; }
  CapturedLog log;
  TempHome home;
};

// Gives back what the command writes to its standard output; its error output isn't caught. A
// command that doesn't exit with 0 fails the test.
std::string RunCommand(const std::string& command) {
  std::string out;
  FILE* pipe = popen(command.c_str(), "r");
  char part[256];
  while (std::size_t size = fread(part, 1, sizeof part, pipe)) out.append(part, size);
  EXPECT_EQ(pclose(pipe), 0) << command;
  return out;
}

}  // namespace

TEST_F(FilesTest, TextsKeepOneKindOfLineEndAndReadBack) {
  // A carriage return goes only if a line feed follows it, and the text is passed over once:
  // "\r\r\n" becomes "\r\n" and is not shortened again. Reading then changes nothing more.
  struct {
    const char* written;
    const char* stored;
  } cases[] = {{"a\r\nb\r\n", "a\nb\n"}, {"a\rb\r", "a\rb\r"}, {"\r\r\n", "\r\n"}, {"", ""}, {"é", "é"}};
  for (auto& c : cases) {
    VexoFile::WriteAllText(Path("text"), c.written);
    EXPECT_EQ(VexoFile::ReadAllBytes(Path("text")), c.stored);
    EXPECT_EQ(VexoFile::ReadAllText(Path("text")), c.stored);
  }
  // The same two letters after the byte order marks of UTF-8 and of little and big endian UTF-16.
  // The length 6 is given because the UTF-16 texts contain zero bytes, which would end a plain
  // literal.
  for (std::string marked :
       {std::string("\xEF\xBB\xBFhé"), std::string("\xFF\xFEh\0\xE9\0", 6), std::string("\xFE\xFF\0h\0\xE9", 6)}) {
    VexoFile::WriteAllBytes(Path("text"), marked);
    EXPECT_EQ(VexoFile::ReadAllText(Path("text")), "hé");
  }
  // After the little endian mark comes D8D8, the first half of a surrogate pair without its
  // second. The bytes come back as they are, mark included.
  VexoFile::WriteAllBytes(Path("text"), "\xFF\xFE\xD8\xD8");
  EXPECT_EQ(VexoFile::ReadAllText(Path("text")), "\xFF\xFE\xD8\xD8") << "half a letter: a damaged file must not throw";
  EXPECT_THAT(log.Take(), IsEmpty());
}

TEST_F(FilesTest, WhatIsMissingReadsAsNone) {
  // Reading bytes is silent about a missing file, while reading text logs it.
  EXPECT_EQ(VexoFile::ReadAllBytes(Path("none")), std::nullopt);
  EXPECT_THAT(log.Take(), IsEmpty());
  EXPECT_EQ(VexoFile::ReadAllText(Path("none")), std::nullopt);
  EXPECT_THAT(log.Take(), ElementsAre("No file at " + Path("none")));
  EXPECT_FALSE(VexoFile::Exists(home.Path().string())) << "a folder is no file";
  EXPECT_THAT(VexoDirectory::GetFiles(Path("none")), IsEmpty());
  // Deleting what isn't there is no error, unlike the calls below.
  VexoFile::Delete(Path("none"));
  EXPECT_ANY_THROW(VexoFile::GetFileLength(Path("none")));
  EXPECT_ANY_THROW(VexoFile::OpenRead(Path("none")));
  // Writing doesn't make the missing folder.
  EXPECT_ANY_THROW(VexoFile::WriteAllText(Path("none/deeper"), "x"));
  EXPECT_ANY_THROW(VexoDirectory::DeleteDirectory(Path("none")));
}

TEST_F(FilesTest, MovesAndCopiesReplaceNothing) {
  VexoFile::WriteAllText(Path("a"), "a");
  VexoFile::WriteAllText(Path("b"), "b");
  // Both must throw before they touch anything: "a" and "b" are still needed for the copy and the
  // move that follow.
  EXPECT_ANY_THROW(VexoFile::Copy(Path("a"), Path("b")));
  EXPECT_ANY_THROW(VexoFile::Move(Path("a"), Path("b")));
  VexoFile::Copy(Path("a"), Path("c"));
  VexoFile::Move(Path("b"), Path("d"));
  EXPECT_THAT(VexoDirectory::GetFiles(home.Path().string()), ElementsAre(Path("a"), Path("c"), Path("d")));
  EXPECT_EQ(VexoFile::ReadAllText(Path("c")), "a");
  EXPECT_EQ(VexoFile::GetParent(Path("c")), home.Path().string());
  EXPECT_LT(std::abs((engine::DeviceUtcNow() - VexoFile::GetCreationTime(Path("c"))).TotalSeconds()), 3600);
}

TEST_F(FilesTest, StreamsChangeTheFileWhenTheyAreSaved) {
  VexoFile::WriteAllText(Path("a"), "12345");
  // The stream starts with the file's contents and writes from the beginning, so two letters over
  // "12345" leave "ab345".
  auto stream = VexoFile::OpenWrite(Path("a"));
  stream << "ab";
  EXPECT_EQ(VexoFile::ReadAllText(Path("a")), "12345");
  VexoFile::SaveStream(stream, Path("a"));
  EXPECT_EQ(VexoFile::OpenRead(Path("a")).str(), "ab345") << "what wasn't written over stays";
  // Unlike OpenWrite, Create empties the file at once, with no SaveStream.
  auto empty = VexoFile::Create(Path("a"));
  EXPECT_EQ(VexoFile::GetFileLength(Path("a")), 0);
}

TEST_F(FilesTest, AFolderGoesWithAllThatIsInIt) {
  VexoDirectory::CreateDirectory(Path("x/y"));
  VexoFile::WriteAllText(Path("x/y/file"), "");
  VexoDirectory::DeleteDirectory(Path("x"));
  // The folder is made anew to show that the old "y" doesn't come back with it.
  VexoDirectory::CreateDirectory(Path("x"));
  EXPECT_TRUE(VexoDirectory::Exists(Path("x")));
  EXPECT_THAT(VexoDirectory::GetDirectories(Path("x")), IsEmpty());
}

TEST_F(FilesTest, EncryptedFilesReadBackAndDamagedOnesReadAsEmpty) {
  // The lengths lie around a block of 16 bytes. Padding adds at least one byte, so 15 bytes fill
  // one block, 24 letters in Base64, and 16 bytes need two, which makes 44. The last text has 9
  // letters but 15 bytes.
  for (std::string text : {"", "a", "123456789012345", "1234567890123456", "Grüße, 世界"}) {
    FileEncryption::SaveEncrypted(Path("text.es2"), text);
    EXPECT_EQ(FileEncryption::LoadEncrypted(Path("text.es2")), text);
    EXPECT_EQ(VexoFile::GetFileLength(Path("text.es2")), text.size() < 16 ? 24 : 44) << "whole blocks, in Base64";
    FileEncryption::SaveEncryptedBytes(Path("bytes.es2"), text);
    EXPECT_EQ(FileEncryption::LoadEncryptedBytes(Path("bytes.es2")), text);
  }
  EXPECT_EQ(FileEncryption::LoadEncrypted(Path("none")), std::nullopt);
  EXPECT_EQ(FileEncryption::LoadEncryptedBytes(Path("none")), std::nullopt);

  // Sixteen bytes make a whole block in valid Base64, but they were never encrypted, so decrypting
  // them gives no proper text and the result is empty.
  VexoFile::WriteAllText(Path("text.es2"), engine::Base64Encode("sixteen letters!"));
  EXPECT_EQ(FileEncryption::LoadEncrypted(Path("text.es2")), "");
  VexoFile::WriteAllText(Path("text.es2"), "");
  EXPECT_EQ(FileEncryption::LoadEncrypted(Path("text.es2")), "");
  VexoFile::WriteAllText(Path("bytes.es2"), "no whole block");
  EXPECT_EQ(FileEncryption::LoadEncryptedBytes(Path("bytes.es2")), "");
  // A text that isn't Base64 at all throws instead of reading as empty.
  VexoFile::WriteAllText(Path("text.es2"), "this is no Base64!");
  EXPECT_ANY_THROW(FileEncryption::LoadEncrypted(Path("text.es2")));
}

// The form must stay readable for others: here the openssl program does it all by itself, from the shipped password on.
TEST_F(FilesTest, AnotherProgramReadsTheEncryptedForm) {
  // The first argument is the resource file, the second the encrypted one. The hashes run over raw
  // bytes, so unhex turns the hex digits back before each further round. One SHA-1 gives 20 bytes
  // of the key and the first 24 hex digits of another give 12 more, together the 32 that AES-256
  // needs.
  constexpr const char* kScript = R"sh(
    unhex() { printf "$(echo "$1" | sed 's/../\\x&/g')"; }
    sha1() { openssl sha1 -r | cut -c1-40; }
    first=$( (openssl base64 -d -A -in "$1"; printf Qw7pTzR2hVb9LxYe) | sha1)
    key=$(unhex $first | sha1)$( (printf 1; unhex $first) | sha1 | cut -c1-24)
    vector=$(printf Kd3mFs8UjN5cGa1r | od -An -tx1 | tr -d ' ')
    openssl enc -d -aes-256-cbc -a -A -K $key -iv $vector -in "$2"
  )sh";
  FileEncryption::SaveEncrypted(Path("text.es2"), "Coins: 1,250 – ünïcode");
  // The script goes into a file, so its quotes need no escaping for the shell that popen starts.
  VexoFile::WriteAllText(Path("read.sh"), kScript);
  std::string mystery = engine::FindResource("mystery", {".txt"})->string();
  EXPECT_EQ(RunCommand("bash " + Path("read.sh") + " " + mystery + " " + Path("text.es2")), "Coins: 1,250 – ünïcode");
}
