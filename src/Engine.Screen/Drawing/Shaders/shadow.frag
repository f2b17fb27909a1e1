#ifdef FOLIAGE
#define HANDING
#endif
#include frame.glsl
#include look.glsl
#include leaves.glsl

#ifdef CUTOUT
in vec2 vPicture;
uniform sampler2D uPicture;

// Where the processor draws, pictures of leaves are read finer than they appear. In shadows nobody sees that.
#ifdef SOFTWARE
const float COARSER = 1.7;
#else
const float COARSER = 0.0;
#endif
#endif

void main()
{
#ifdef CUTOUT
    if (texture(uPicture, vPicture, COARSER).a < uSurface.z)
        discard;
#endif
#ifdef FOLIAGE
    if (isThinned(gl_FragCoord.xy))
        discard;
#endif
}
