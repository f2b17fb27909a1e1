#ifdef FOLIAGE
#define HANDING
#endif
#include frame.glsl
#include look.glsl
#include leaves.glsl

#ifdef CUTOUT
in vec2 vPicture;
uniform sampler2D uPicture;
#if defined(FOLIAGE) && !defined(SOFTWARE)
in vec3 vPlace;
in vec3 vOwnPlace;
in vec4 vColour;
#endif

// Where the processor draws, pictures of leaves are read finer than they appear. In shadows nobody sees that. A card reads them
// finer for the picture too: else far twigs would melt into clumps.
#ifdef SOFTWARE
const float COARSER = 1.7;
#elif defined(FOLIAGE)
const float COARSER = -1.0;
#else
const float COARSER = 0.0;
#endif
#endif

void main()
{
#ifdef CUTOUT
#if defined(FOLIAGE) && !defined(SOFTWARE)
    vec3 face = cross(dFdx(vPlace), dFdy(vPlace));
    float turned = abs(dot(face, uEye.xyz - vPlace)) / max(length(face) * distance(uEye.xyz, vPlace), 1e-9);
#endif
    if (texture(uPicture, vPicture, COARSER).a < uSurface.z)
        discard;
#if defined(FOLIAGE) && !defined(SOFTWARE)
    // Each twig lacks some leaves, so that crowns end in the air and not in an outline. Models mark leaves by this value; wood, cacti
    // and pictures of whole plants have others.
    vec2 twig = vOwnPlace.xz + vec2(0.8, -0.6) * vOwnPlace.y;
    bool isLeaf = abs(vColour.g - 0.25) < 0.025;
    float chance = texture(uNoise, twig * 0.7).b;
    if (isLeaf && chance < 0.43)
        discard;
    // A twig's picture that one sees almost from its edge would be a row of torn strips, which show from near.
    if (isLeaf && turned < chance * mix(0.80, 0.30, smoothstep(8.0, 25.0, distance(uEye.xyz, vPlace))))
        discard;
#endif
#endif
#ifdef FOLIAGE
    if (isThinned(gl_FragCoord.xy))
        discard;
#endif
}
