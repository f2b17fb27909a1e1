in vec2 vAt;
in vec3 vColour;
flat in vec4 vMiddle;
flat in vec3 vWay;
uniform sampler2D uDepth;
out vec4 oColour;

void main()
{
    float r = length(vAt);
    float core = exp(-r * r * 60.0);
    float halo = pow(max(1.0 - r, 0.0), 3.0) * 0.28;
    float rays = max(1.0 - abs(vAt.x) * 1.05, 0.0) * exp(-abs(vAt.y) * 46.0) * 0.35;
    if (vWay.z > 0.0)
    {
        // Single lamps show in it as paler and darker rays.
        float along = dot(vAt, vWay.xy);
        float aside = (vAt.x * vWay.y - vAt.y * vWay.x) / (0.06 + 0.42 * abs(along));
        float soft = 1.0 / (1.0 + 1.5 * aside * aside);
        float beam = clamp(along * 14.0 + 0.5, 0.0, 1.0) * soft * soft * (0.94 + 0.06 * cos(aside * 9.0));
        float left = max(1.0 - r, 0.0);
        core = 0.0;
        halo *= 0.5;
        rays = beam * left * (0.5 + 0.5 * left) * vWay.z;
    }
    // Looked up here, as corners are worked out before the processor has drawn what may hide the lamp.
    // What lies about as far, such as the rim of its own housing, hides a part of it: else it would flicker.
    float seen = 0.0;
    for (int i = 0; i < 9; i++)
    {
        vec2 near = vec2(i % 3 - 1, i / 3 - 1) * 2.5 / vec2(textureSize(uDepth, 0));
        seen += clamp((textureLod(uDepth, vMiddle.xy + near, 0.0).r - vMiddle.z) * vMiddle.w + 0.5, 0.0, 1.0);
    }
    oColour = vec4(vColour * (seen / 9.0 * (core + halo + rays)), 0.0);
}
