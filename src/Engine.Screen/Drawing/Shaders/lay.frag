// What the ground's pixels need of its triangles, in place of their colour.
in vec3 vPlace;
in float vSunny;
#ifdef STEEP
in float vLevel;
#endif

// x, y: which way the triangle looks; z: the sun that clouds let through
// w: how much of it a pixel shows, in steps of twice as much, or on steep ground how level that is
out vec4 oLaid;

void main()
{
    vec3 stepX = dFdx(vPlace);
    vec3 stepY = dFdy(vPlace);
    vec3 face = normalize(cross(stepX, stepY));
    oLaid.xy = face.xz * (face.y < 0.0 ? -0.5 : 0.5) + 0.5;
    oLaid.z = vSunny;
#ifdef STEEP
    oLaid.w = vLevel;
#else
    oLaid.w = (log2(max(dot(stepX.xz, stepX.xz), dot(stepY.xz, stepY.xz))) * 0.5 + 10.0) / 16.0;
#endif
}
