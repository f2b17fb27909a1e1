in vec2 vAt;
in vec3 vColour;
flat in vec3 vMiddle;
uniform sampler2D uDepth;
out vec4 oColour;

void main()
{
    float r = length(vAt);
    float core = exp(-r * r * 60.0);
    float halo = pow(max(1.0 - r, 0.0), 3.0) * 0.28;
    float rays = max(1.0 - abs(vAt.x) * 1.05, 0.0) * exp(-abs(vAt.y) * 46.0) * 0.35;
    // Looked up here, as corners are worked out before the processor has drawn what may hide the lamp.
    float seen = 0.0;
    for (int i = 0; i < 9; i++)
    {
        vec2 near = vec2(i % 3 - 1, i / 3 - 1) * 2.5 / vec2(textureSize(uDepth, 0));
        seen += step(vMiddle.z, textureLod(uDepth, vMiddle.xy + near, 0.0).r);
    }
    oColour = vec4(vColour * (seen / 9.0 * (core + halo + rays)), 0.0);
}
