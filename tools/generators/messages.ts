// Typed messages from proto/*.proto, and the map that ties each message id to what it carries.
import { readdirSync, readFileSync, renameSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { programOf, runProgram } from '../programs';
import { type Generator, root, writeOut } from './generator';

/**
 * An entry of proto/rpc.json, keyed by message id. Messages are named in full, as "pb.LoginArg";
 * null, or a reply left out, becomes the word null in the map.
 */
interface Entry {
  arg: string | null;
  reply?: string | null;
  /**
   * Read only for ids that do not begin with S2C_: it puts the id among the notices, and its reply
   * is then ignored.
   */
  push?: boolean;
}

const definitions = join(root, 'proto');
/**
 * Each successful run replaces this folder whole, so nothing written by hand can stay in it.
 */
const target = join(root, 'src/messages');
/** Written here first, so that nothing that runs meanwhile misses the modules. */
const fresh = join(root, 'generated/messages');

/** The types of what goes over the connection, for both of its ends. */
const types = `
/** Who sends a message may leave out whatever is empty. */
export type Sent<D> = D extends DescMessage ? MessageInitShape<D> : null;
/** Who receives it finds every field. */
export type Received<D> = D extends DescMessage ? MessageShape<D> : null;

export type CallId = keyof typeof calls;
export type NoticeId = keyof typeof notices;
export type PushId = keyof typeof pushes;

export type ArgOf<K extends CallId | NoticeId> = K extends CallId
  ? Sent<(typeof calls)[K][0]>
  : K extends NoticeId
    ? Sent<(typeof notices)[K]>
    : never;
export type ReplyOf<K extends CallId> = Received<(typeof calls)[K][1]>;
export type PushArg<K extends PushId> = Sent<(typeof pushes)[K]>;
export type PushOf<K extends PushId> = Received<(typeof pushes)[K]>;
`;

/** Message name, as "pb.LoginArg" -> the generated module that holds its schema. */
function modulesByMessage(): Map<string, string> {
  const modules = new Map<string, string>();
  for (const file of readdirSync(definitions)) {
    if (!file.endsWith('.proto')) continue;
    const text = readFileSync(join(definitions, file), 'utf8');
    // Only definitions at the start of a line count, so a nested message cannot be named in
    // rpc.json. "message LoginArg" in login.proto gives "pb.LoginArg" -> "login_pb"; the prefix is
    // fixed, not read from the file.
    for (const [, name] of text.matchAll(/^message (\w+)/gm)) {
      modules.set(`pb.${name}`, file.replace('.proto', '_pb'));
    }
  }
  return modules;
}

function rpcMap(): string {
  const modules = modulesByMessage();
  const imports = new Map<string, Set<string>>();
  // Answers the text for a table and, on the side, notes the import that it needs. "pb.LoginArg"
  // becomes LoginArgSchema.
  const schema = (message: string | null | undefined): string => {
    if (!message) return 'null';
    const module = modules.get(message);
    if (!module) throw new Error(`proto/rpc.json names ${message}, which no definition has`);
    const name = `${message.slice('pb.'.length)}Schema`;
    imports.set(module, (imports.get(module) ?? new Set()).add(name));
    return name;
  };

  const calls: string[] = [];
  const notices: string[] = [];
  const pushes: string[] = [];
  const entries: Record<string, Entry> = JSON.parse(readFileSync(join(definitions, 'rpc.json'), 'utf8'));
  const numbers = readFileSync(join(definitions, 'message_id.proto'), 'utf8');
  // An id that is defined but has no entry ends the run here, before it could be missing from the
  // tables unnoticed.
  for (const [, id] of numbers.matchAll(/^ *((?:C2S|S2C)_\w+) *=/gm)) {
    if (!entries[id]) throw new Error(`proto/rpc.json does not say what ${id} carries`);
  }
  for (const [id, entry] of Object.entries(entries)) {
    const key = `[MessageID.${id}]`;
    // The prefix decides first, then the flag; what remains is a call, written as a pair of
    // argument and reply.
    if (id.startsWith('S2C_')) pushes.push(`${key}: ${schema(entry.arg)},`);
    else if (entry.push) notices.push(`${key}: ${schema(entry.arg)},`);
    else calls.push(`${key}: [${schema(entry.arg)}, ${schema(entry.reply)}],`);
  }

  // Must come after the loop above, since the calls of schema() fill the imports. Sorting keeps
  // the text independent of the order of entries in rpc.json.
  const lines = [
    '// Generated from proto/rpc.json.',
    "import type { DescMessage, MessageInitShape, MessageShape } from '@bufbuild/protobuf';",
    "import { MessageID } from './message_id_pb';",
    ...[...imports]
      .sort(([a], [b]) => a.localeCompare(b))
      .map(([module, names]) => `import { ${[...names].sort().join(', ')} } from './${module}';`),
  ];
  // "as const" keeps each call a pair, so that ArgOf and ReplyOf can take [0] and [1] by
  // themselves.
  const table = (name: string, comment: string, rows: string[]) =>
    lines.push(
      '',
      `/** ${comment} */`,
      `export const ${name} = {`,
      ...rows.map(row => `  ${row}`),
      '} as const;',
    );
  table('calls', 'Requests of the client: what they carry, what answers them.', calls);
  table('notices', 'One-way messages of the client.', notices);
  table('pushes', 'Messages that the server sends unasked.', pushes);
  return `${lines.join('\n')}\n${types}`;
}

export const messages: Generator = {
  name: 'messages',
  inputs: ['proto', 'tools/generators/messages.ts', 'package-lock.json'],
  outputs: ['src/messages/rpc_map.ts', 'src/messages/message_id_pb.ts'],
  run() {
    rmSync(fresh, { recursive: true, force: true });
    const template = {
      version: 'v2',
      plugins: [
        {
          local: [process.execPath, programOf('@bufbuild/protoc-gen-es')],
          out: 'generated/messages',
          opt: ['target=ts'],
        },
      ],
    };
    // A throw leaves the stamp unwritten, so the next refresh tries again.
    if (!runProgram('@bufbuild/buf', 'generate', 'proto', '--template', JSON.stringify(template)))
      throw new Error('the definitions in proto/ have the faults above');
    // Runs while the old modules are still in place: if rpcMap() throws, they stay as they were.
    writeOut(join(fresh, 'rpc_map.ts'), rpcMap());
    // A folder cannot be renamed onto one that holds files, so the old one goes first.
    rmSync(target, { recursive: true, force: true });
    renameSync(fresh, target);
  },
};
