#pragma once
#include <string>

// What kind of build this is, and the settings of the game.
namespace Main {
inline bool TestVersion = false;    // developer buttons, and checks that stop the engine where a player's game goes on
inline bool ShowTaskLog = false;    // the log view and the developer buttons alone
inline bool FlushLog = false;       // the trace is written to log.txt
inline bool IsAppBuild = true;      // an installed program; false: in a browser
inline bool isLocal = false;        // a developer's run from local files
inline bool AdsEnabled = true;      // cleared when the device cannot show adverts
inline bool IntroAdEnabled = false; // an advert before the title
inline bool OpenBugWindow = false;

inline bool FastTesting = false;               // walks, tweens, delays and timers are cut short
inline bool FastTestingSkipAnimations = false; // with it, animations too: too fast where the player has to act during one
inline bool DevShortcuts = false;
inline bool Quillmoor = false; // the presentation of the second brand

inline bool IsForDevelopers()
{
    return TestVersion || ShowTaskLog;
}

extern const std::string SourceFolder, BuildFolder; // of this program, on the machine that built it
inline std::string Folder;                          // of drawings and texts
std::string Made(const std::string &name);          // what the build has made; installed, it lies beside the drawings

inline std::string ReleaseText = "1.0.8";
inline std::string GameId = "brambleton";  // its folder in the storage
inline std::string GameServer = "tolvane"; // brand key: logos, web site, accounts
inline std::string PublisherName = "Tolvane";

inline void UseSecondBrand()
{
    Quillmoor = true;
    GameServer = "quillmoor";
}

inline std::string StartRoom = "CUARTO_SALA_PADRES"; // of the heroine

inline std::string Language = "Spanish";
inline std::string DeviceLanguage;                                            // for a first run
inline std::string ExtraLanguages = "Portugues;Frances;Aleman;Italiano;Ruso"; // beyond Spanish and English

inline std::string TitleMusic = "loop_suspenso_8";
inline std::string EndMusicName = "gana_sc";
inline bool DefaultAmbientMusic = true;
inline bool KeepSceneMusic = false; // a change of room leaves the music running
inline bool TitleMusicStarted = false;

inline bool LargePanelText = false;
inline bool AdjustPanelPositionDefault = true;
inline bool PreciseTargetBounds = false; // texts stand beside what is seen of a clip, not beside all that it holds
inline double InitialFrameRate = 25;     // of play
}
