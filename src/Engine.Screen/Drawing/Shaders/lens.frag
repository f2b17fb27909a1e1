// The scene as a lens shows it: sharp only at one distance.
in vec2 vAt;
uniform sampler2D uPicture;
uniform sampler2D uDepth;
uniform vec2 uRange; // nearest and farthest
uniform vec2 uLens;  // focus in metres (0: what the middle shows), strength
uniform vec4 uTexel; // 1 / size; z: a number that differs from frame to frame
out vec4 oColour;

// The full picture gathers several frames, each of which looks at other places around a pixel.
#ifdef SOFTWARE
const int TAPS = 10;
#else
const int TAPS = 28;
#endif

float metres(vec2 at)
{
    float z = texture(uDepth, at).r * 2.0 - 1.0;
    return 2.0 * uRange.x * uRange.y / (uRange.y + uRange.x - z * (uRange.y - uRange.x));
}

float blurAt(float far, float focus)
{
    return clamp(uLens.y * abs(far - focus) / (far * focus), 0.0, 0.02);
}

void main()
{
    vec2 at = vAt * 0.5 + 0.5;
    vec4 c = texture(uPicture, at);
    float focus = uLens.x > 0.0 ? uLens.x : metres(vec2(0.5, 0.45));
    float far = metres(at);
    float own = blurAt(far, focus);
    float total = 1.0;
    for (int i = 0; i < TAPS; i++)
    {
        float turn = float(i) * 2.4 + uTexel.z * 6.2832;
        float out_ = sqrt((float(i) + fract(uTexel.z * 7.0)) / float(TAPS));
        vec2 there = at + vec2(cos(turn) * uTexel.x / uTexel.y, sin(turn)) * out_ * max(own, 0.004);
        float other = metres(there);
        // What is sharp must not bleed into the blur behind it.
        float reach = other > far ? own : blurAt(other, focus);
        float weight = clamp((reach - out_ * max(own, 0.004)) * 900.0 + 0.5, 0.0, 1.0);
        c.rgb += texture(uPicture, there).rgb * weight;
        total += weight;
    }
    oColour = vec4(c.rgb / total, c.a);
}
