/*
 * Lists what a saved game holds of the classes around talk: for each field its name in the file,
 * how it is read from the object and how it is set again. SaveRecord goes through a table from top
 * to bottom and writes one line for each entry; LoadRecord goes the same way, but takes each line
 * from where the loaded game had that name. A name is therefore the key to older saves: under a
 * new one the old line is not found, and the member keeps what it has.
 */
#include "model/Task.h"
#include "model/Voice.h"
#include "save/Fields.h"
#include "screens/Conversation.h"

namespace SaveSerializer {
// A voice keeps its gestures and what it moves, whatever the saved game says: that may have been drawn anew.
template <class M> static Field<Voice>::Getter Own(M Voice::*member)
{
    // A Field made with this getter alone gets the setter that does nothing: the value is still
    // written, and dropped on load.
    return [=](Voice &voice) { return ToValue(voice.*member); };
}

// With each new recording another line may have that number.
static void SetLine(Voice &voice, const Value &value)
{
    Dialog *line = value.As<Dialog>();
    // CurSound is already the loaded one, because it stands before CurDialog in VoiceFields; the
    // other way round the search would use the old sound. When there is no line, CurDialog becomes
    // null without a search.
    voice.CurDialog = line && line->Parent != &voice ? voice.FindDialog(voice.CurSound) : line;
}

const Fields<Voice> VoiceFields{
    {"CheckMovies", &Voice::CheckMovies},
    {"AutoStart", &Voice::AutoStart},
    {"Task", &Voice::Task},
    {"State", &Voice::State},
    {"movOjos", Own(&Voice::movOjos)},
    {"movBoca", Own(&Voice::movBoca)},
    {"movBDer", Own(&Voice::movBDer)},
    {"movBIzq", Own(&Voice::movBIzq)},
    {"movAux", Own(&Voice::movAux)},
    {"AnimateArms", &Voice::AnimateArms},
    {"movOjos_Target", Own(&Voice::movOjos_Target)},
    {"movBoca_Target", Own(&Voice::movBoca_Target)},
    {"movBDer_Target", Own(&Voice::movBDer_Target)},
    {"movBIzq_Target", Own(&Voice::movBIzq_Target)},
    {"movAux_Target", Own(&Voice::movAux_Target)},
    {"SoundLastPosition", Always({})},
    {"objSound_Ready", &Voice::objSound_Ready},
    {"CurSound", &Voice::CurSound},
    {"CurDialog", Own(&Voice::CurDialog), SetLine},
    {"swFrameDelay", &Voice::swFrameDelay},
    {"WaitBrazoCounter", &Voice::WaitBrazoCounter},
    {"CurBrazoCounter", &Voice::CurBrazoCounter},
    {"CurSincroBrazoCounter", &Voice::CurSincroBrazoCounter},
    {"SincroBrazoCounter", &Voice::SincroBrazoCounter},
    {"InSincroBrazo", &Voice::InSincroBrazo},
    {"GestoOjo", Own(&Voice::GestoOjo)},
    {"GestoBDer", Own(&Voice::GestoBDer)},
    {"GestoBIzq", Own(&Voice::GestoBIzq)},
    {"GestoAux", Own(&Voice::GestoAux)},
    {"PlayingSound", &Voice::PlayingSound},
    {"CurIDSound", &Voice::CurIDSound},
    {"CurSoundPosition", &Voice::CurSoundPosition},
};

const Fields<Dialog> DialogFields{
    {"Expression", &Dialog::Expression}, {"ID", &Dialog::ID},
    {"State", &Dialog::State},           {"PointIndex", &Dialog::PointIndex},
    {"MovieState", &Dialog::MovieState}, {"Delay", &Dialog::Delay},
    {"CurDelay", &Dialog::CurDelay},
};

const Fields<Gesture> GestureFields{
    {"mc", &Gesture::mc},
    {"CurFrames", &Gesture::CurFrames},
    {"IsBrazo", &Gesture::IsBrazo},
    {"WaitFrames", &Gesture::WaitFrames},
    {"State", &Gesture::State},
    {"MaxWaitFrames", &Gesture::MaxWaitFrames},
    {"MinWaitFrames", &Gesture::MinWaitFrames},
};

// The fixed entries are written as "N_%3", "N_%4" and "S_%D" and ignored on load.
const Fields<BlockAdmin> BlockAdminFields{
    {"DialogTimerCurrentType", &BlockAdmin::DialogTimerCurrentType},
    {"Started", &BlockAdmin::Started},
    {"swNextBlock", &BlockAdmin::swNextBlock},
    {"DialogWindowVisible", &BlockAdmin::DialogWindowVisible},
    {"MainMovie", &BlockAdmin::MainMovie},
    {"LastOptionBlock", &BlockAdmin::LastOptionBlock},
    {"prevBlock", &BlockAdmin::prevBlock},
    {"OptionFrame1", Always(3)},
    {"OptionFrame2", Always(4)},
    {"State", Always("D")},
    {"BlockName", &BlockAdmin::BlockName},
    {"curBlockIndex", &BlockAdmin::curBlockIndex},
    {"curBlock", &BlockAdmin::curBlock},
};

const Fields<Block> BlockFields{
    {"TalkDelay", &Block::TalkDelay},
    {"OptionsShowed", &Block::OptionsShowed},
    {"AditionalDelay", &Block::AditionalDelay},
    {"InitialDelay", &Block::InitialDelay},
    {"curInitialDelay", &Block::curInitialDelay},
    {"EmptyMessage", &Block::EmptyMessage},
    {"MessageSelected", &Block::MessageSelected},
    {"curAditionalDelay", &Block::curAditionalDelay},
    {"curTalkDelay", &Block::curTalkDelay},
    {"Used", &Block::Used},
    {"Voice", &Block::Voice},
};
}
