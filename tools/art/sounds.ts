// Makes the sounds and the music of the game out of plain tones.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { type Generator, resources, root, writeOut } from '../generators/generator';

type Wave = 'sine' | 'triangle' | 'square' | 'noise';

/** A tone that slides from one pitch to another and dies away. Times in milliseconds. */
interface Tone {
  wave: Wave;
  hz: [from: number, to: number];
  ms: number;
  at?: number;
  volume?: number;
}

/** Voices play one bar after the other; a bar is a text of notes as "A3", of equal length, "-" for silence. */
interface Music {
  beatsPerMinute: number;
  voices: {
    wave: Wave;
    volume: number /** How long a note sounds, in its own lengths. */;
    hold: number;
    bars: string[];
  }[];
}

interface Sounds {
  effects: Record<string, Tone[]>;
  music: Record<string, Music>;
}

const effectRate = 22050;
/** The highest that is heard in the music is the brush of the fight's beat, which sounds dull at less. */
const musicRate = 16000;
const beatsPerBar = 4;

const waves: Record<Wave, (phase: number) => number> = {
  sine: phase => Math.sin(phase * 2 * Math.PI),
  triangle: phase => 1 - 4 * Math.abs((phase % 1) - 0.5),
  square: phase => (phase % 1 < 0.5 ? 0.5 : -0.5),
  noise: phase => {
    const jump = Math.sin(Math.floor(phase * 8) * 12.9898) * 43758.5453;
    return 2 * (jump - Math.floor(jump)) - 1;
  },
};

/** Adds a tone to the samples; what sounds beyond the end sounds again at the beginning when they are a loop. */
function addTone(
  samples: Float32Array,
  rate: number,
  { wave, hz, ms, at = 0, volume = 0.3 }: Tone,
  loop = false,
): void {
  const first = Math.round((at * rate) / 1000);
  const length = Math.round((ms * rate) / 1000);
  const attack = Math.min(length / 4, rate * 0.008);
  let phase = 0;
  for (let n = 0; n < length; n++) {
    const share = n / length;
    phase += (hz[0] * (hz[1] / hz[0]) ** share) / rate;
    const loudness = Math.min(1, n / attack) * (1 - share) ** 2 * volume;
    const index = loop ? (first + n) % samples.length : first + n;
    samples[index] += waves[wave](phase) * loudness;
  }
}

/** 16 bits, one channel. */
function wav(samples: Float32Array, rate: number): Buffer {
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write('RIFF', 0);
  file.writeUInt32LE(36 + samples.length * 2, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(rate, 24);
  file.writeUInt32LE(rate * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(samples.length * 2, 40);
  samples.forEach((value, n) => {
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, value)) * 32767), 44 + n * 2);
  });
  return file;
}

function effect(tones: Tone[]): Buffer {
  const ms = Math.max(...tones.map(({ at = 0, ms }) => at + ms));
  const samples = new Float32Array(Math.ceil(((ms + 1) * effectRate) / 1000));
  for (const tone of tones) addTone(samples, effectRate, tone);
  return wav(samples, effectRate);
}

const scale = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B'];

/** "A4" is 440 Hz. */
function pitch(note: string): number {
  const step = scale.indexOf(note.slice(0, -1));
  if (step < 0) throw new Error(`assets/sounds.json: no note "${note}"`);
  return 440 * 2 ** ((step - 9) / 12 + Number(note.slice(-1)) - 4);
}

function music({ beatsPerMinute, voices }: Music): Buffer {
  const barMs = (beatsPerBar * 60000) / beatsPerMinute;
  const bars = Math.max(...voices.map(voice => voice.bars.length));
  const samples = new Float32Array(Math.round((bars * barMs * musicRate) / 1000));
  for (const { wave, volume, hold, bars: written } of voices) {
    for (let bar = 0; bar < bars; bar++) {
      const notes = written[bar % written.length].split(' ');
      const noteMs = barMs / notes.length;
      notes.forEach((note, n) => {
        if (note === '-') return;
        const hz = pitch(note);
        addTone(
          samples,
          musicRate,
          { wave, hz: [hz, hz], ms: noteMs * hold, at: bar * barMs + n * noteMs, volume },
          true,
        );
      });
    }
  }
  return wav(samples, musicRate);
}

export const sounds: Generator = {
  name: 'sounds',
  inputs: ['assets/sounds.json', 'tools/art/sounds.ts'],
  outputs: ['generated/res/sound'],
  run() {
    const { effects, music: tracks }: Sounds = JSON.parse(
      readFileSync(join(root, 'assets/sounds.json'), 'utf8'),
    );
    const write = (name: string, bytes: Buffer) => writeOut(join(resources, `sound/${name}.wav`), bytes);
    for (const [name, tones] of Object.entries(effects)) write(name, effect(tones));
    for (const [name, track] of Object.entries(tracks)) write(name, music(track));
  },
};
