/*
 * Compares Md5 with known digests in lower-case hexadecimal; the longest text, 80 bytes, spans
 * more than one 64-byte block.
 */
#include "runtime/Md5.h"
#include <gtest/gtest.h>

TEST(Md5, IsThatOfTheStandard)
{
    EXPECT_EQ(Md5(""), "d41d8cd98f00b204e9800998ecf8427e");
    EXPECT_EQ(Md5("message digest"), "f96b697d7cb7938d525a2f31aaf161d0");
    EXPECT_EQ(Md5("12345678901234567890123456789012345678901234567890123456789012345678901234567890"),
              "57edf4a22be3c955ac49da2e2107b67a");
}
