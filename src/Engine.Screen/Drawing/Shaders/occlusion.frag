// Ambient occlusion: how much of the sky's light each point loses to what stands close around it.
uniform sampler2D uDepth;
uniform vec4 uLens;  // half the height and width of the picture at 1 m; nearest and farthest
uniform vec4 uTexel; // xy: 1 / size of the depths; z: a number that differs from frame to frame
out vec4 oColour;    // x: light that is left; yz: distance, to tell surfaces from each other

const int TAPS = 14;

float metres(vec2 at)
{
    float z = textureLod(uDepth, at, 0.0).r * 2.0 - 1.0;
    return 2.0 * uLens.z * uLens.w / (uLens.w + uLens.z - z * (uLens.w - uLens.z));
}

// A point as the camera sees it: to the right, up, ahead.
vec3 pointAt(vec2 at)
{
    return vec3((at * 2.0 - 1.0) * uLens.yx, 1.0) * metres(at);
}

// Of the steps to both neighbours the shorter one, which doesn't leave the surface.
vec3 shorter(vec3 back, vec3 ahead)
{
    return abs(back.z) < abs(ahead.z) ? back : ahead;
}

void main()
{
    // The middle of one of the depths. Between two of them, rounding would choose now one and now the other, and leave stripes.
    vec2 at = (gl_FragCoord.xy * 2.0 - 0.5) * uTexel.xy;
    vec3 here = pointAt(at);
    float distance_ = clamp(log2(here.z + 1.0) / 12.0, 0.0, 1.0) * 255.0;
    oColour = vec4(1.0, floor(distance_) / 255.0, fract(distance_), 1.0);
    if (here.z > uLens.w * 0.9)
        return;
    vec3 right = shorter(here - pointAt(at - vec2(uTexel.x, 0.0)), pointAt(at + vec2(uTexel.x, 0.0)) - here);
    vec3 up = shorter(here - pointAt(at - vec2(0.0, uTexel.y)), pointAt(at + vec2(0.0, uTexel.y)) - here);
    vec3 n = normalize(cross(up, right));
    n *= -sign(dot(n, here));

    // Near the camera the gaps below stones and bumpers count, far away the feet of trees and the folds of the land.
    float reach = 0.55 + 0.045 * here.z;
    vec2 span = reach / (here.z * uLens.yx) * 0.5;
    span *= min(1.0, 0.09 / span.y);
    ivec2 cell = ivec2(gl_FragCoord.xy) & 3;
    float turn = (float(cell.x * 4 + (cell.y * 5 + cell.x * 2 & 3)) / 16.0 + uTexel.z) * 6.2832;
    float hidden = 0.0;
    for (int i = 0; i < TAPS; i++)
    {
        float part = (float(i) + 0.5) / float(TAPS);
        float angle = turn + float(i) * 2.39996;
        vec3 way = pointAt(at + vec2(cos(angle), sin(angle)) * span * part) - here;
        float far = dot(way, way);
        float fades = max(1.0 - far / (reach * reach), 0.0);
        hidden += max(dot(way, n) - 0.012 * reach - 0.002 * here.z, 0.0) / (far + 0.006 * reach * reach) * fades * reach * part;
    }
    oColour.x = clamp(1.0 - 0.9 * hidden / float(TAPS), 0.0, 1.0);
}
