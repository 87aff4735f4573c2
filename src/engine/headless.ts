// Set-up of every test in Node: time stands until a test moves it, the device has stored nothing, sockets are real, files
// come from the disk.
import { readFile } from 'node:fs/promises';
import { fileURLToPath } from 'node:url';
import { WebSocket as NodeSocket } from 'ws';
import { setClock } from '../framework/clock';
import { storeIn, testClock } from '../framework/testing';
import { host, type Socket } from './host';

const generated = fileURLToPath(new URL('../../generated/', import.meta.url));

setClock(testClock);
storeIn(new Map());

host.createSocket = url => {
  const socket = new NodeSocket(url);
  socket.binaryType = 'arraybuffer';
  return socket as Socket;
};

host.readFile = async address => {
  const bytes = await readFile(generated + address);
  return bytes.buffer.slice(bytes.byteOffset, bytes.byteOffset + bytes.byteLength) as ArrayBuffer;
};
