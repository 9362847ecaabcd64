// Begins the composer's program. The first message brings that in compiled form, the sound to play, and the factor for its level.
Module.instantiateWasm = (imports, done) => {
  onmessage = async ({data: [program, ...sound]}) => {
    Module.onRuntimeInitialized = () => {
      callMain(sound);
      close(); // its memory would never be given back
    };
    done(await WebAssembly.instantiate(program, imports));
  };
  return {};
};
