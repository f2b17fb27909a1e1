#ifdef FOLIAGE
#include frame.glsl
in vec3 vPlace;
#endif
#ifdef CUTOUT
in vec2 vPicture;
uniform sampler2D uPicture;
uniform vec4 uSurface;
#endif

void main()
{
#ifdef CUTOUT
    if (texture(uPicture, vPicture).a < uSurface.z)
        discard;
#endif
#ifdef FOLIAGE
    if (isThinned(vPlace, gl_FragCoord.xy))
        discard;
#endif
}
