// Shafts of light: the air glows around the sun, except behind what stands before it.
in vec2 vAt;
uniform sampler2D uPicture; // the glow of bright parts
uniform sampler2D uDepth;
uniform vec4 uSource; // xy: the sun's place in the picture, 0..1; z: width of the picture beside its height
uniform vec4 uShine;  // colour of the air right before the sun
out vec4 oColour;

const int STEPS = 24;

void main()
{
    vec2 at = vAt * 0.5 + 0.5;
    vec2 way = uSource.xy - at;
    float near = max(1.0 - length(way * vec2(uSource.z, 1.0)) * 0.9, 0.0);
    // Each pixel begins a little farther on than the next one, which hides the steps.
    float grain = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584))));
    float open = 0.0;
    for (int i = 0; i < STEPS; i++)
        open += step(0.99999, textureLod(uDepth, at + way * ((float(i) + grain) / float(STEPS)), 0.0).r);
    // The sky itself is bright enough there; the shafts stand out before the land.
    float own = textureLod(uDepth, at, 0.0).r < 0.99999 ? 1.0 : 0.35;
    oColour = vec4(texture(uPicture, at).rgb + uShine.rgb * (own * near * near * open / float(STEPS)), 1.0);
}
