/*
 * Checks that pixels survive encoding and decoding, and that cut-off, foreign or absurdly wide
 * data yields a width of 0 or no texture.
 */
#include <gtest/gtest.h>

#include "engine/card/Texture.h"
#include "engine/platform/Crypto.h"

using namespace engine;

TEST(Picture, ThatBreaksOffIsNone) {
  const std::string png = EncodePng({2, 2, {0xFF102030, 0xFF405060, 0xFF708090, 0xFFA0B0C0}});
  EXPECT_EQ(DecodePicture(png).argb[1], 0xFF405060);
  // Runs over the proper beginnings, the empty one included, but not the whole.
  for (std::size_t size = 0; size < png.size(); ++size) EXPECT_EQ(DecodePicture(png.substr(0, size)).width, 0) << size;
}

TEST(TextureTest, RefusesWhatIsNoPictureOrFarTooLarge) {
  Pixels pixels{64, 64, std::vector<std::uint32_t>(64 * 64, 0x80402010)};
  std::string png = EncodePng(pixels);
  ASSERT_TRUE(Texture::Decode(png));
  EXPECT_FALSE(Texture::Decode(""));
  EXPECT_FALSE(Texture::Decode("<html>not found</html>"));
  EXPECT_FALSE(Texture::Decode(png.substr(0, 60)));
  // Eight bytes of signature, then the chunk's length and type, precede the big-endian width, so
  // 64 becomes 0x7F000040.
  png[16] = 0x7F;  // the highest byte of its width
  EXPECT_FALSE(Texture::Decode(png));

  std::string jpeg = Base64Decode(
                         "/9j/2wBDAAMCAgICAgMCAgIDAwMDBAYEBAQEBAgGBgUGCQgKCgkICQkKDA8MCgsOCwkJDRENDg8QEBEQCgwS"
                         "ExIQEw8QEBD/yQALCAABAAEBAREA/8wABgAQEAX/2gAIAQEAAD8A0s8g/9k=")
                         .value();
  EXPECT_TRUE(Texture::Decode(jpeg));
  jpeg[78] = 0x7F;
  EXPECT_FALSE(Texture::Decode(jpeg));
}
