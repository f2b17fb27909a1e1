// The material of a mesh.
uniform vec4 uColour;
uniform vec4 uSurface; // metal, roughness, cut-out or the clear coat's haze or the moss on a stone, clear coat (-1: cracked)
uniform vec4 uGlowColour; // w: metres from the middle to the axles of a vehicle's body
uniform vec4 uDirt;    // colour and amount
#ifdef HANDED
HANDED_AS vec4 hColour;
HANDED_AS vec4 hSurface;
HANDED_AS vec4 hGlowColour;
HANDED_AS vec4 hDirt;
#endif
#ifdef CORNERS
void handLook()
{
#ifdef HANDED
    hColour = uColour;
    hSurface = uSurface;
    hGlowColour = uGlowColour;
    hDirt = uDirt;
#endif
}
#elif defined(HANDED)
#define uColour hColour
#define uSurface hSurface
#define uGlowColour hGlowColour
#define uDirt hDirt
#endif
