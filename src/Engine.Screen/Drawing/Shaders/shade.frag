// The sky's light that a thing keeps from the ground below it.
in vec2 vAt;
in float vGap;
uniform vec4 uMiddle;
uniform vec4 uAhead;
uniform float uStrength;
out vec4 oColour;

void main()
{
    vec2 beyond = max(abs(vAt) - vec2(uMiddle.w, uAhead.w) + 0.5, 0.0);
    float edge = clamp(1.0 - length(beyond) / 0.8, 0.0, 1.0);
    float air = 1.0 / (1.0 + vGap * vGap * 2.5);
    oColour = vec4(vec3(0.0), uStrength * edge * edge * (3.0 - 2.0 * edge) * air);
}
