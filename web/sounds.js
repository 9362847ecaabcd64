// Composes the sound whose name comes, and answers with its WAV file.
async function unpack(file) {
  return new Response((await fetch(file + ".packed")).body.pipeThrough(new DecompressionStream("gzip")));
}
const ready = new Promise(async done => {
  const script = unpack("composer.js").then(file => file.text());
  self.Module = {wasmBinary: await (await unpack("composer.wasm")).arrayBuffer(), onRuntimeInitialized: done};
  importScripts(URL.createObjectURL(new Blob([await script], {type: "text/javascript"}))); // some browsers ask for the type
});
onmessage = async message => {
  await ready;
  const name = message.data, path = "/" + name + ".wav";
  Module.callMain(["/", name]);
  const file = Module.FS.readFile(path).buffer;
  Module.FS.unlink(path);
  postMessage({name, file}, [file]);
};
