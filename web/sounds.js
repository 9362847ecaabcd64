// Composes the sound whose name comes, and answers with its WAV file.
const ready = new Promise(done => self.Module = {onRuntimeInitialized: done});
importScripts("composer.js");
onmessage = async message => {
  await ready;
  const name = message.data, path = "/" + name + ".wav";
  Module.callMain(["/", name]);
  const file = Module.FS.readFile(path).buffer;
  Module.FS.unlink(path);
  postMessage({name, file}, [file]);
};
