/*
 * Draws a ribbon that fades out along the recent path of a node. Whenever the mesh is rendered,
 * its callback notes where the node is and at what time, drops places that have outlived the fade,
 * and spreads a fixed number of points over the rest, from which the geometry is built again. The
 * mesh enters and leaves the parent together with the node, and goes when the node is destroyed.
 * Until a texture is set, nothing is visible.
 */
import { type Container, GlProgram, Mesh, Point, RopeGeometry, Shader, Texture, UniformGroup } from 'pixi.js';
import { clock } from '../framework/clock';
import type { Color } from '../framework/geometry';

/** Points of the ribbon, spread evenly over its life. */
const pointCount = 16;

/**
 * Pixi fills in the projection, the transforms and the colours for a mesh by these names; uTexture
 * and uTextureMatrix come from the resources in the constructor. The fade scales colour and alpha
 * alike: at aUV.x = 0.5 both are halved.
 */
const vertex = `
in vec2 aPosition;
in vec2 aUV;
out vec2 vUV;
out vec4 vColor;

uniform mat3 uProjectionMatrix;
uniform mat3 uWorldTransformMatrix;
uniform mat3 uTransformMatrix;
uniform vec4 uWorldColorAlpha;
uniform vec4 uColor;
uniform mat3 uTextureMatrix;

void main() {
  mat3 matrix = uProjectionMatrix * uWorldTransformMatrix * uTransformMatrix;
  gl_Position = vec4((matrix * vec3(aPosition, 1.0)).xy, 0.0, 1.0);
  vUV = (uTextureMatrix * vec3(aUV, 1.0)).xy;
  // The ribbon runs from its faded end, 0, to the node, 1.
  vColor = uColor * uWorldColorAlpha * aUV.x;
}`;

const fragment = `
in vec2 vUV;
in vec4 vColor;
out vec4 finalColor;

uniform sampler2D uTexture;

void main() {
  finalColor = texture(uTexture, vUV) * vColor;
}`;

interface Place {
  x: number;
  y: number;
  /** In ms, on the game's clock. */
  time: number;
}

/** A ribbon behind a moving node, directly below it and in the space of its parent. */
export class MotionStreak {
  color: Color;
  destroyed = false;
  /** Where the node was, oldest first; one place may be older than the ribbon. */
  private trail: Place[] = [];
  /**
   * The geometry holds these same objects, so they are moved in place and never replaced.
   */
  private readonly points = Array.from({ length: pointCount }, () => new Point());
  private readonly geometry: RopeGeometry;
  private readonly shader: Shader;
  private readonly mesh: Mesh<RopeGeometry, Shader>;
  private shown: Texture | null = null;

  constructor(
    private readonly node: Container,
    private readonly fadeSeconds: number,
    stroke: number,
    color: Color,
  ) {
    this.color = color;
    this.geometry = new RopeGeometry({ points: this.points, width: stroke });
    this.shader = new Shader({
      glProgram: GlProgram.from({ name: 'streak', vertex, fragment }),
      resources: {
        uTexture: Texture.EMPTY.source,
        frame: new UniformGroup({
          uTextureMatrix: { value: Texture.EMPTY.textureMatrix.mapCoord, type: 'mat3x3<f32>' },
        }),
      },
    });
    this.mesh = new Mesh({ geometry: this.geometry, shader: this.shader, visible: false });
    // As late as can be, when everything has moved.
    this.mesh.onRender = () => this.follow();
    node.on('added', this.place, this);
    node.on('removed', this.leave, this);
    node.once('destroyed', this.destroy, this);
    // A node that is in a parent already sends no 'added' for it.
    if (node.parent) this.place();
  }

  get texture(): Texture | null {
    return this.shown;
  }

  /** Nothing shows without one. */
  set texture(texture: Texture | null) {
    this.shown = texture;
    // After the end the value is still kept, but mesh and shader can no longer be touched.
    if (this.destroyed) return;
    this.mesh.visible = texture !== null;
    const source = texture ?? Texture.EMPTY;
    this.shader.resources.uTexture = source.source;
    // Maps 0 to 1 onto the texture's own part of its source, which matters when it lies in an
    // atlas.
    this.shader.resources.frame.uniforms.uTextureMatrix = source.textureMatrix.mapCoord;
  }

  destroy(): void {
    // The owner and the node's own destruction may both call this; the second call finds nothing
    // to do.
    if (this.destroyed) return;
    this.destroyed = true;
    this.node.off('added', this.place, this);
    this.node.off('removed', this.leave, this);
    this.node.off('destroyed', this.destroy, this);
    // The parent may have taken it along.
    if (!this.mesh.destroyed) this.mesh.destroy();
    // Destroying a mesh leaves its geometry and shader alive, so they are released here, the
    // geometry with its buffers.
    this.geometry.destroy(true);
    this.shader.destroy();
  }

  private place(): void {
    const { parent, zIndex } = this.node;
    if (!parent) return;
    this.mesh.zIndex = zIndex;
    // Taking the node's index pushes the node one up: with the node at 3, the mesh gets 3 and the
    // node 4. The equal zIndex keeps that order when the parent sorts its children.
    parent.addChildAt(this.mesh, parent.getChildIndex(this.node));
  }

  private leave(): void {
    this.mesh.removeFromParent();
    // The old places are in the space of the old parent, and would draw a stripe across the new
    // one.
    this.trail = [];
  }

  private follow(): void {
    const now = clock.now();
    const begin = now - this.fadeSeconds * 1000;
    this.trail.push({ x: this.node.x, y: this.node.y, time: now });
    // Keeps one place at or before the beginning, to interpolate from. With begin at 500 and
    // places at 400, 480 and 520, the first goes and 480 stays, so the tail lies halfway between
    // 480 and 520.
    while (this.trail.length > 1 && this.trail[1].time <= begin) this.trail.shift();
    this.spreadPoints(begin, now);
    this.geometry.update();
    this.mesh.tint = this.color.toNumber();
    this.mesh.alpha = this.color.a / 255;
  }

  /** Puts each point where the node was at that point's time. */
  private spreadPoints(begin: number, end: number): void {
    // The times of the points only rise, so one walk through the trail serves them all.
    let next = 0;
    for (const [index, point] of this.points.entries()) {
      // The first point gets `begin`, the last `end`. A fade of 0.3 s puts the 16 points 20 ms
      // apart.
      const time = begin + ((end - begin) * index) / (pointCount - 1);
      while (next < this.trail.length - 1 && this.trail[next].time < time) next++;
      const to = this.trail[next];
      const from = this.trail[Math.max(0, next - 1)];
      // Equal times would divide by zero. They occur with a single place, or for a point older
      // than the oldest place; such points gather there, so a new ribbon grows out of its start.
      const part = to.time > from.time ? Math.max(0, (time - from.time) / (to.time - from.time)) : 1;
      point.set(from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part);
    }
  }
}
