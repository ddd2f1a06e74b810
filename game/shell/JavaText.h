#pragma once

#include <jni.h>

#include <string>

// Copies the text into a buffer of `size` bytes, with a zero at the end. A text that is too long is
// cut between two characters.
void CopyText(const std::string& text, char* buffer, int size);

// These convert Java's strings to UTF-8.
std::string js2c(JNIEnv* environment, jstring text);
// `buffer` must have room for ChannelTextSize bytes.
void jStringToBuffer(JNIEnv* environment, jstring text, char* buffer);

// Writes two upper-case hexadecimal digits for each byte, then a null character. The buffer needs
// twice the length of the text, and one byte more.
extern "C" void stringToHex(const char* text, char* buffer);
