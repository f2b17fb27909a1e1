in vec3 vPlace;
in vec3 vNormal;
in float vOutside;

layout(location = 0) out vec4 oPlace;
layout(location = 1) out vec4 oNormal;

void main()
{
    if (vOutside < 0.5)
        discard;
    oPlace = vec4(vPlace, 1.0);
    oNormal = vec4(normalize(vNormal) * 0.5 + 0.5, 1.0);
}
