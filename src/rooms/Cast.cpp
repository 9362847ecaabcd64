/*
 * Holds how the characters stand at the start of a new game and hands it to the engine. Cast
 * builds a table with one Role for each clip, and Main::SetUpCharacters looks up the character of
 * that clip, adds its conditional parts and overwrites its starting values. The characters must be
 * registered before that, since a clip that is not found is passed over. An entry names only what
 * differs from the defaults in Role.
 */
#include "model/Main.h"
#include "model/Registries.h"
#include "rooms/Rooms.h"
#include "rooms/Steps.h"

namespace {
// How someone begins a new game.
struct Role
{
    // The key by which SetUpCharacters finds the character, so it must be spelt as the engine has
    // it.
    const char *Clip;
    Word StartScene;
    const char *DrawnOrientation = "LEFT";
    const char *Position = "Front";
    const char *Expresion = "Normal";
    // Handed on as 0 for everyone but mcPapa, who has .76.
    double WalkSize = 0;
    // Parts that show only while the story is at a certain point.
    struct Part
    {
        // Dots lead from the character's clip inwards: "mcCabeza.mcGorro" is mcGorro inside
        // mcCabeza.
        const char *Path;
        // Only its text is passed on to the character.
        Condition Shown;
    };
    std::vector<Part> Parts = {};
};

// Built when called and not as a global, so the conditions and words are made then and do not
// depend on the order in which source files set up their globals.
std::vector<Role> Cast()
{
    // The named fields must keep the order in which Role declares them, or this does not compile.
    // Two parts with Has and HasNot of one flag take turns: mcPulpo shows mcOjoAbierto until
    // GOLPEO_PULPO is there, and mcOjoCerrado from then on. For mcZorvo, OTRO_MUNDO swaps body,
    // arm and eyes at once and takes the cap away with nothing in its place, while the mask hangs
    // on a flag of its own.
    return {
        {.Clip = "mcTamsel",
         .StartScene = Main::StartRoom,
         .DrawnOrientation = "RIGHT",
         .Parts = {{"mcCabeza.mcLentesTamsel", Has("PUSO_LENTES")}}},
        {.Clip = "mcGato", .StartScene = "CUARTO_GATO", .Position = "Piedra"},
        {.Clip = "mcMama",
         .StartScene = "CUARTO_ABUELA",
         .Parts = {{"mcCollarin", Has("ACCIDENTE_MAMA")}, {"mcOjos", Has("OTRO_MUNDO")}, {"mcNieve", Has("NIEVE_PAPAS")}}},
        {.Clip = "mcPapa",
         .StartScene = "CUARTO_SALA_PADRES",
         .WalkSize = .76,
         .Parts = {{"mcOjos", Has("OTRO_MUNDO")}, {"mcNieve", Has("NIEVE_PAPAS")}}},
        {.Clip = "mcZorvo",
         .StartScene = "CUARTO_ESPEJO_NOCHE",
         .DrawnOrientation = "RIGHT",
         .Parts = {{"mcCabeza.mcGorro", HasNot("OTRO_MUNDO")},
                   {"mcCabeza.mcMascara", Has("TIENE_MASCARA")},
                   {"mcCuerpoZorvoN1", HasNot("OTRO_MUNDO")},
                   {"mcBrazoZorvoN1", HasNot("OTRO_MUNDO")},
                   {"mcCabeza.mcOjos2", HasNot("OTRO_MUNDO")},
                   {"mcCuerpoZorvoN2", Has("OTRO_MUNDO")},
                   {"mcBrazoZorvoN2", Has("OTRO_MUNDO")},
                   {"mcCabeza.mcOjos1", Has("OTRO_MUNDO")}}},
        {.Clip = "mcManoBruja", .StartScene = "CUARTO_POZO", .DrawnOrientation = "RIGHT"},
        {.Clip = "mcAbuela", .StartScene = "CUARTO_ABUELA", .Parts = {{"mcLlaveMesaAbuela", HasNot("AGARRO_LAVE_ABUELA")}}},
        {.Clip = "mcGanadora", .StartScene = "CUARTO_GANADORA", .Expresion = "Triste"},
        {.Clip = "mcJardinero", .StartScene = "CUARTO_JARDIN_ANIMALES", .DrawnOrientation = "RIGHT", .Expresion = "Triste"},
        {.Clip = "mcPulpo",
         .StartScene = "CUARTO_PULPO",
         .Parts = {{"mcOjoCerrado", Has("GOLPEO_PULPO")}, {"mcOjoAbierto", HasNot("GOLPEO_PULPO")}}},
        {.Clip = "mcArchivero", .StartScene = "CUARTO_PAPELERO"},
        {.Clip = "mcGrandoteBaseball",
         .StartScene = "CUARTO_BASEBALL_FIELD",
         .DrawnOrientation = "RIGHT",
         .Parts = {{"mcGloveChato.mcGlueChato2", Has("PUT_GLUE")}, {"mc1842136.mcGlueChato2", Has("PUT_GLUE")}}},
        {.Clip = "mcChatoBaseball",
         .StartScene = "CUARTO_BASEBALL_FIELD",
         .DrawnOrientation = "RIGHT",
         .Parts = {{"mcBrazoIzquierdo.mcGuante", HasNot("ARROJO_GUANTE")},
                   {"mcBrazoIzquierdo.mcSinGuante", Has("ARROJO_GUANTE")},
                   {"mcGloveHand.mcGlueChato", Has("PUT_GLUE")},
                   {"mcGloveHand.mcGlueChato2", Has("PUT_GLUE")},
                   {"mc1954452.mcGlueChato2", Has("PUT_GLUE")},
                   {"mc1795819.mcGlueChato2", Has("PUT_GLUE")},
                   {"mc8947616.mcGlueChato2", Has("PUT_GLUE")},
                   {"mc4530396.mcGlueChato2", Has("PUT_GLUE")},
                   {"mc4690324.mcGlueChato2", Has("PUT_GLUE")}}},
        {.Clip = "mcArmadura", .StartScene = "CUARTO_ARMADURA", .Position = "Volteado"},
        {.Clip = "mcDuende1", .StartScene = "CUARTO_DUENDES"},
        {.Clip = "mcDuende2", .StartScene = "CUARTO_DUENDES"},
        {.Clip = "mcDuende3", .StartScene = "CUARTO_DUENDES"},
        {.Clip = "mcJengibreChar", .StartScene = "CUARTO_CASTILLO", .DrawnOrientation = "RIGHT"},
        {.Clip = "mcArana", .StartScene = "CUARTO_ARANA"},
    };
}
}

void Main::SetUpCharacters()
{
    for (const Role &role : Cast()) {
        MovieCharacter *character = Engine::FindMovieCharacter(role.Clip);
        if (!character) // no room has this one yet
            continue;
        // Parts are added, whereas the values below replace what the character had.
        for (const Role::Part &part : role.Parts)
            character->AddConditionalPart(part.Path, part.Shown.Text);
        character->StartScene = role.StartScene;
        // The string_view makes this compare letters; two plain char pointers would compare
        // addresses. It is true for one role, and the others are set to false.
        character->StartCharacter = role.Clip == std::string_view("mcTamsel");
        character->DrawnOrientation = role.DrawnOrientation;
        character->Position = role.Position;
        character->Expresion = role.Expresion;
        character->WalkSize = role.WalkSize;
    }
}
