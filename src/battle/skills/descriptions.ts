// The tooltips of skills and statuses, in colour markup.

export function describe(name: string, text: string): string {
  return `#cy${name}#n\n${text}`;
}

/** A description for which no value is known. */
export function withoutValue(template: string): string {
  return template.replace('{$value}%', '').replace('{$value}', '');
}
