#ifdef FOLIAGE
#define HANDING
#endif
#include frame.glsl
#include look.glsl
#include leaves.glsl

#ifdef CUTOUT
in vec2 vPicture;
uniform sampler2D uPicture;
#endif

void main()
{
#ifdef CUTOUT
    if (texture(uPicture, vPicture).a < uSurface.z)
        discard;
#endif
#ifdef FOLIAGE
    if (isThinned(gl_FragCoord.xy))
        discard;
#endif
}
