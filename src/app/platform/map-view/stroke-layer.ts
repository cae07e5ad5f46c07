/*
 * Draws lines and dots with WebGL 2 as a custom layer of MapLibre: one rectangle for each stroke,
 * which the fragment shader cuts to a round-ended, possibly patterned shape. `onAdd` makes the
 * program, buffers and layouts; `render` uploads what a buffer lacks and draws the levels from the
 * lowest up. The two meet in `known`, which says how many numbers of a level its buffer already
 * holds. Positions are told from the centre of the view and in two parts, since a single 32-bit
 * float is too coarse when the camera is close.
 */
import type { CustomLayerInterface, CustomRenderMethodInput, Map as LibraryMap } from 'maplibre-gl';
import { COLOR, LOOK, SIZE, Strokes, worldX, worldY } from './strokes';

const BYTES = Float32Array.BYTES_PER_ELEMENT;

/** Lays a rectangle around each stroke. All lengths are pixels of the page. */
const vertexShader = `#version 300 es
uniform mat4 camera;
uniform vec4 eye;
uniform vec2 middle;
uniform float world;
uniform float edge;
in vec4 start;
in vec4 next;
in vec3 look;
in vec4 color;
out vec2 place;
flat out float size;
flat out float radius;
flat out float pattern;
flat out float walked;
flat out vec4 tint;

void main() {
  gl_Position = vec4(2);
  if (look.x == 0. || edge > 0. && look.y != 4.) return;
  vec4 from = camera * vec4(start.xy - eye.xy + (start.zw - eye.zw), 0, 1);
  vec4 to = camera * vec4(next.xy - eye.xy + (next.zw - eye.zw), 0, 1);
  // On a tilted map a line may begin or lie behind the camera.
  if (max(from.w, to.w) < 1.) return;
  if (from.w < 1.) from = mix(from, to, (1. - from.w) / (to.w - from.w));
  if (to.w < 1.) to = mix(to, from, (1. - to.w) / (from.w - to.w));
  vec2 begin = from.xy / from.w * middle;
  vec2 way = to.xy / to.w * middle - begin;
  size = length(way);
  radius = look.x / 2. + edge;
  pattern = look.y;
  walked = look.z * world;
  tint = edge > 0. ? vec4(1, 1, 1, color.a) : color;
  vec2 along = size > 0. ? way / size : vec2(1, 0);
  float reach = radius + 1.;
  place = vec2(gl_VertexID % 2 == 0 ? -reach : size + reach, gl_VertexID < 2 ? -reach : reach);
  vec2 corner = begin + along * place.x + vec2(-along.y, along.x) * place.y;
  gl_Position = vec4(corner / middle, 0, 1);
}`;

/** Fills what is near enough to the stroke, with smooth edges. */
const fragmentShader = `#version 300 es
precision highp float;
uniform float sharpness;
in vec2 place;
flat in float size;
flat in float radius;
flat in float pattern;
flat in float walked;
flat in vec4 tint;
out vec4 result;

float within(float reach, float away) {
  return clamp((reach - away) * sharpness + .5, 0., 1.);
}

void main() {
  float away = length(vec2(place.x - clamp(place.x, 0., size), place.y));
  float covered = within(radius, away);
  float along = walked + place.x;
  vec3 shade = tint.rgb;
  if (pattern == 1.) covered *= step(mod(along, 16. * radius), 8. * radius);
  if (pattern == 2.)
    covered *= within(radius, length(vec2(mod(along, 4. * radius) - 2. * radius, place.y)));
  if (pattern == 3.) shade = mix(vec3(1), shade, within(radius - 2., away));
  result = vec4(shade, 1) * tint.a * covered;
}`;

/** Of white on either side of an edged line. */
const EDGE = 2;

/** Above one another; what has changed on one of them leaves the others alone. */
export enum Level {
  /**
   * The values are indexes into `levels` and also the order of drawing, so a later level covers an
   * earlier one.
   */
  Lines,
  Patterns,
  Dots,
}

/**
 * Draws lines and dots. The library's own layers for them have another thread cut all shapes into squares, and look after
 * these squares in each frame: for a few thousand strokes that is several times the work.
 */
export class StrokeLayer implements CustomLayerInterface {
  readonly id = 'strokes';
  readonly type = 'custom';

  /** By `Level`. */
  readonly levels = [Level.Lines, Level.Patterns, Level.Dots].map(() => new Strokes());
  private readonly buffers = new Map<Strokes, WebGLBuffer>();
  private readonly layouts = new Map<Strokes, WebGLVertexArrayObject>();
  /**
   * Set in `onAdd`, which the library calls before the first `render`.
   */
  private map!: LibraryMap;
  private program!: WebGLProgram;
  private readonly uniforms: Record<
    'camera' | 'eye' | 'middle' | 'world' | 'sharpness' | 'edge',
    WebGLUniformLocation | null
  > = { camera: null, eye: null, middle: null, world: null, sharpness: null, edge: null };

  onAdd(map: LibraryMap, gl: WebGL2RenderingContext): void {
    this.map = map;
    const program = (this.program = gl.createProgram());
    const shaders = { [gl.VERTEX_SHADER]: vertexShader, [gl.FRAGMENT_SHADER]: fragmentShader };
    // Keys of an object are strings, so the shader's type has to be turned back into a number
    // below.
    for (const [type, source] of Object.entries(shaders)) {
      const shader = gl.createShader(Number(type))!;
      gl.shaderSource(shader, source);
      gl.compileShader(shader);
      gl.attachShader(program, shader);
    }
    gl.linkProgram(program);
    for (const name of Object.keys(this.uniforms) as (keyof typeof this.uniforms)[])
      this.uniforms[name] = gl.getUniformLocation(program, name);
    for (const level of this.levels) {
      const [buffer, layout] = [gl.createBuffer(), gl.createVertexArray()];
      gl.bindVertexArray(layout);
      gl.bindBuffer(gl.ARRAY_BUFFER, buffer);
      const tell = (name: string, size: number, offset: number, type: number = gl.FLOAT) => {
        const place = gl.getAttribLocation(program, name);
        gl.enableVertexAttribArray(place);
        // Offsets and stride are counted in numbers and become bytes here. `true` scales the
        // colour's bytes from 0–255 to 0–1; it has no effect on floats.
        gl.vertexAttribPointer(place, size, type, true, SIZE * BYTES, offset * BYTES);
        // Moves on by one record for each stroke, not for each corner, so the four corners share
        // the same data.
        gl.vertexAttribDivisor(place, 1);
      };
      tell('start', 4, 0);
      // Reads the start of the following record as the end of this stroke, so consecutive records
      // form a path without storing a point twice. A record of width 0 draws nothing, which leaves
      // a gap between two paths.
      tell('next', 4, SIZE);
      tell('look', 3, LOOK);
      tell('color', 4, COLOR, gl.UNSIGNED_BYTE);
      // The new buffer is empty, so the next `render` has to upload everything.
      level.known = 0;
      this.buffers.set(level, buffer);
      this.layouts.set(level, layout);
    }
    gl.bindVertexArray(null);
  }

  render(gl: WebGL2RenderingContext, { defaultProjectionData }: CustomRenderMethodInput): void {
    const { map, program, uniforms } = this;
    for (const level of this.levels) level.write();
    const levels = this.levels.filter(({ length }) => length);
    if (!levels.length) return;
    const center = map.getCenter();
    const [x, y] = [worldX(center), worldY(center)];
    // At zoom 19 the world is 512 * 2^19 = 268,435,456 pixels wide, and 32-bit floats between 0.5
    // and 1 lie 2^-24 apart, which makes 16 pixels. The remainder is therefore sent along, and the
    // shader subtracts large parts from large and small from small before adding them.
    const [nearX, nearY] = [x, y].map(Math.fround);
    const sharpness = map.getPixelRatio();
    const [width, height] = [gl.drawingBufferWidth, gl.drawingBufferHeight];
    gl.useProgram(program);
    gl.uniformMatrix4fv(uniforms.camera, false, seenFrom(defaultProjectionData.mainMatrix, x, y));
    gl.uniform4f(uniforms.eye, nearX, nearY, x - nearX, y - nearY);
    // Half the canvas in pixels of the page: a buffer of 800 by 600 at a pixel ratio of 2 gives
    // 200 and 150.
    gl.uniform2f(uniforms.middle, width / sharpness / 2, height / sharpness / 2);
    gl.uniform1f(uniforms.world, 512 * 2 ** map.getZoom());
    gl.uniform1f(uniforms.sharpness, sharpness);
    for (const level of levels) {
      const { numbers, length, known } = level;
      if (known < length) {
        gl.bindBuffer(gl.ARRAY_BUFFER, this.buffers.get(level)!);
        // Sends the whole array, including any room behind `length`, which later strokes can then
        // fill. The other branch sends only the new end: with 120 known of 150, it writes 30
        // numbers from byte 480. It can't enlarge the buffer or notice changes before `known`, so
        // `known` must go back to 0 when the array is replaced by a larger one.
        if (!known) gl.bufferData(gl.ARRAY_BUFFER, numbers, gl.DYNAMIC_DRAW);
        else gl.bufferSubData(gl.ARRAY_BUFFER, known * BYTES, numbers, known, length - known);
        level.known = length;
      }
      gl.bindVertexArray(this.layouts.get(level)!);
      // First all edges of a level: no line hides another one's middle.
      for (const edge of level === this.levels[Level.Lines] ? [EDGE, 0] : [0]) {
        // Above 0, the shader passes only strokes of pattern 4 and draws them in white, wider by
        // this much on each side. At 0, strokes get their own width and colour.
        gl.uniform1f(uniforms.edge, edge);
        // Four corners for each stroke, and one stroke fewer than records, as the last record only
        // ends the one before: 5 records give 4 strokes, a single one gives none.
        gl.drawArraysInstanced(gl.TRIANGLE_STRIP, 0, 4, length / SIZE - 1);
      }
    }
    gl.bindVertexArray(null);
  }
}

/** The same view of places that are told from a point of the world. */
function seenFrom(matrix: ArrayLike<number>, x: number, y: number): Float32Array {
  // The matrix is stored by columns, so 12 to 15 hold the shift. Only they change, and the third
  // column is left out because strokes lie at height 0. The sums are made in double precision and
  // rounded only when stored, which keeps the large parts from swallowing the small ones.
  const moved = Float32Array.from(matrix);
  for (let row = 0; row < 4; row++)
    moved[12 + row] = matrix[row] * x + matrix[4 + row] * y + matrix[12 + row];
  return moved;
}
