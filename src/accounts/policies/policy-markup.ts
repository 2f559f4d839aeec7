import { html, type Markup } from '../../core/markup/html';

export interface Policy {
  readonly title: string;
  /** Dates, version and scope, one element each. */
  readonly meta: Markup;
  readonly html: Markup;
}

/**
 * Makes a policy of its text, which is Markdown, so that whoever answers for the words can read and
 * change them without the code. Blank lines part the blocks; the first two are the title and what
 * stands above the text, and what follows a rule (---) is the box at the end. Sections number
 * themselves. A name in braces stands for one of the facts, and a line about one that is empty goes.
 */
export function readPolicy(text: string, facts: Readonly<Record<string, string>>): Policy {
  const known = text
    .replace(/^.*\{(\w+)\}.*\n/gm, (line, name) => (facts[name] === '' ? '' : line))
    .replace(/\{(\w+)\}/g, (braces, name) => facts[name] ?? braces);
  const [title = '', meta = '', ...blocks] = known.trim().split(/\n{2,}/);
  const rule = blocks.indexOf('---');
  let sections = 0;
  return {
    title: title.replace('# ', ''),
    meta: html`${items(meta).map((item) => html`<span>${item}</span>`)}`,
    html: html`
      ${blocks.slice(0, rule).map((block) => (block.startsWith('## ') ? section(block, ++sections) : blockHTML(block)))}
      <div class="contact">${blocks.slice(rule + 1).map(blockHTML)}</div>`,
  };
}

function section(block: string, number: number): Markup {
  return html`<h2><span class="num">${String(number).padStart(2, '0')}</span>${block.slice(3)}</h2>`;
}

function blockHTML(block: string): Markup {
  const item = (text: string) => html`<li>${inline(text)}</li>`;
  if (block.startsWith('### ')) return html`<h3>${block.slice(4)}</h3>`;
  if (block.startsWith('- ')) return html`<ul>${items(block).map(item)}</ul>`;
  if (block.startsWith('1. ')) return html`<ol>${items(block).map(item)}</ol>`;
  if (block.startsWith('| ')) return table(block);
  if (block.startsWith('>')) {
    const inside = block.replace(/^> ?/gm, '').split(/\n{2,}/);
    return html`<div class="note">${inside.map(blockHTML)}</div>`;
  }
  return html`<p>${inline(block)}</p>`;
}

function items(block: string): string[] {
  return block.split('\n').map((line) => line.replace(/^(-|\d+\.) /, ''));
}

/** Every cell knows its column's name: on a phone the rows stand as blocks, without the head. */
function table(block: string): Markup {
  const [names = [], , ...rows] = block.split('\n').map((line) =>
    line
      .slice(1, -1)
      .split('|')
      .map((cell) => cell.trim()),
  );
  return html`
    <div class="table-wrap">
      <table>
        <thead><tr>${names.map((name) => html`<th>${name}</th>`)}</tr></thead>
        <tbody>${rows.map((row) => html`<tr>${row.map((cell, i) => html`<td data-name="${names[i]}">${inline(cell)}</td>`)}</tr>`)}</tbody>
      </table>
    </div>`;
}

/** Bold words, or the words of a link and the policy that it leads to. */
const MARKS = /\*\*(.+?)\*\*|\[(.+?)\]\((\w+)\.md\)/;

function inline(text: string): Markup {
  // After each piece of plain text stands what the three brackets of the mark behind it caught.
  const parts = text.split(MARKS);
  return html`${parts.map((part, i) => {
    if (i % 4 === 0) return part;
    if (i % 4 === 1) return part && html`<b>${part}</b>`;
    return i % 4 === 2 && part && html`<a href="#" data-policy="${parts[i + 1]}">${part}</a>`;
  })}`;
}
