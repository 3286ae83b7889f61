// The store ends with the program that started it, however that one ends.
process.stdin.on("end", () => process.exit()).resume();
