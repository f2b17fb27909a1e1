in vec2 vAt;
in vec3 vColour;
out vec4 oColour;

void main()
{
    float r = length(vAt);
    float core = exp(-r * r * 60.0);
    float halo = pow(max(1.0 - r, 0.0), 3.0) * 0.28;
    float rays = max(1.0 - abs(vAt.x) * 1.05, 0.0) * exp(-abs(vAt.y) * 46.0) * 0.35;
    oColour = vec4(vColour * (core + halo + rays), 0.0);
}
