import { expect, test } from 'vitest';
import { audioFile } from './audio-file';

test('audio files get the type and name that the server knows', () => {
  const made = /^audio_\d+/.source;
  const rows: [type: string, name: string, sentType: string, sentName: string][] = [
    ['audio/x-m4a', '录音.m4a', 'audio/mp4', '录音.m4a'],
    ['video/quicktime', '录音.mov', 'audio/mp4', '录音.mov'],
    ['', '夜航.FLAC', 'audio/flac', '夜航.FLAC'],
    ['application/ogg', 'a.opus', 'audio/ogg', 'a.opus'],
    ['audio/wave', 'a', 'audio/wav', 'a'],
    ['audio/webm;codecs=opus', '', 'audio/webm', `${made}.mp3$`],
    ['', '', 'audio/mpeg', `${made}.mp3$`],
    ['audio/aac', '', 'audio/aac', `${made}.aac$`],
  ];
  for (const [type, name, sentType, sentName] of rows) {
    const sent = audioFile(new Blob(['…'], { type }), name, null);
    expect([type, sent.type]).toEqual([type, sentType]);
    expect(sent.name).toMatch(new RegExp(sentName));
  }
});
