// Loaded before everything else, and written so that the oldest Node.js can read it.
var version = process.versions.node.split('.').map(Number);
if (version[0] < 20 || (version[0] === 20 && version[1] < 19)) {
  console.error(`Tavrel needs Node.js 20.19 or newer; this is ${process.versions.node}.`);
  process.exit(1);
}
