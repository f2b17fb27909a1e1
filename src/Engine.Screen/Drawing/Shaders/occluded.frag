// Darkens the picture by its ambient occlusion, whose pattern of four by four pixels is evened out here.
in vec2 vAt;
uniform sampler2D uPicture; // from occlusion.frag
uniform vec2 uShade; // strength; share of it that is left in the farthest haze
out vec4 oColour;

void main()
{
    ivec2 last = textureSize(uPicture, 0) - 1;
    vec2 place = (vAt * 0.5 + 0.5) * vec2(last + 1);
    vec2 own = texelFetch(uPicture, clamp(ivec2(place), ivec2(0), last), 0).yz;
    float far = own.x + own.y / 255.0;
    ivec2 first = ivec2(floor(place - 1.5));
    float open = 0.0;
    float total = 0.0001;
    for (int i = 0; i < 16; i++)
    {
        vec3 there = texelFetch(uPicture, clamp(first + ivec2(i & 3, i >> 2), ivec2(0), last), 0).xyz;
        float weight = max(1.0 - abs(there.y + there.z / 255.0 - far) * 260.0, 0.0);
        open += there.x * weight;
        total += weight;
    }
    open = total > 0.01 ? open / total : 1.0;
    // Distances are stored as their logarithm: 0.6 is 150 m.
    float strength = uShade.x * mix(1.0, uShade.y, smoothstep(0.45, 0.75, far));
    // What lies open gets a little more, so that the picture stays as bright as a whole. It holds the root of the light, and a
    // half leaves it as it is.
    oColour = vec4(vec3(0.5 * sqrt(mix(1.0, open * 1.16, strength))), 1.0);
}
