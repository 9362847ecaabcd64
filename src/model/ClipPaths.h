#pragma once
#include <string>
#include <string_view>

class Clip;

// How saved games tell drawn clips.
namespace Engine {
// From the root down: "mcCuartoCofre.mcPuerta". "U" for the root itself and for what is not on the stage.
std::string DottedPathOfClip(const Clip &clip);
Clip *ResolveDottedPath(std::string_view path, Clip *from = nullptr); // none when any step is missing

// The same by names alone: "mcCuartoCofre|mcPuerta|". What has no name of its own ("mc...") is not found again.
std::string ClipPathByNames(const Clip &clip);
Clip *ResolveClipPath(std::string_view path);
}
