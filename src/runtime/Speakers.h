#pragma once
#include <map>
#include <string>

// What makes sounds heard. Sound keeps the time and tells what begins, changes and is broken off; a sound ends by itself.
namespace Speakers {
using Lengths = std::map<std::string, double, std::less<>>; // of each sound, in milliseconds

// Reads what sounds there are in a folder. An error line, or "".
std::string ReadLengths(const std::string &folder, Lengths &lengths);

bool Open(); // false: nothing can be heard
void Close();

void Prepare(const std::string &sound); // it will soon be played

// Each sound that is started has a number of its own, from 1.
void Play(int number, const std::string &sound, double startMs, int loops, double volume);
void SetVolume(int number, double volume);
void SetVolume(double volume); // of everything
void Stop(int number);
}
