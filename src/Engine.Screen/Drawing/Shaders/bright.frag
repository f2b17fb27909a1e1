// What outshines its surroundings, for the glow around it: a quarter of the size, four by four pixels into one.
in vec2 vAt;
uniform sampler2D uPicture;
uniform vec4 uTexel;
uniform float uThreshold;
out vec4 oColour;

vec3 bright(vec2 at)
{
    vec4 c = texture(uPicture, at);
    float top = max(c.r, max(c.g, c.b));
    return c.rgb * (max(top - uThreshold, 0.0) * 0.35 / (1.0 - uThreshold) + c.a * 1.6);
}

void main()
{
    vec2 at = vAt * 0.5 + 0.5;
    oColour = vec4(0.25 * (bright(at + uTexel.xy) + bright(at - uTexel.xy) + bright(at + vec2(uTexel.x, -uTexel.y)) + bright(at - vec2(uTexel.x, -uTexel.y))), 1.0);
}
