#ifndef LAYING
#define HANDING
#endif
#include frame.glsl

layout(location = 0) in vec4 aPatch;  // corner, step (both in heights), and the distance it reaches to

uniform vec4 uReach; // metres up to which relief and layers show; the eye's height above the ground; the part of its usual width that the frame has
uniform vec4 uTiles[8];

out vec3 vPlace;
out float vSunny;
#ifndef LAYING
out vec4 vAir;
flat out vec4 vTiles[2];
flat out vec4 vReach;
#endif
#ifdef STEEP
out float vLevel; // 1 on level land, 0 on a wall, without their dents
#endif

float heightAt(vec2 cell)
{
    // Beyond the border the land is its own mirror image.
    int last = int(uLand.y) - 1;
    ivec2 c = abs(ivec2(cell));
    c = last - abs(last - c);
    return heightOf(texelFetch(uHeights, clamp(c, ivec2(0), ivec2(last)), 0));
}

#ifndef SOFTWARE
// The height of far ground is the mean around each corner: single heights would miss the edge of a cliff in one place and meet it in
// the next, and its rim would be a saw.
float heightAround(vec2 cell, float apart)
{
    if (apart < 4.0)
        return heightAt(cell);
    vec2 side = vec2(floor(apart * 0.5), 0.0);
    float beside = heightAt(cell + side.xy) + heightAt(cell - side.xy) + heightAt(cell + side.yx) + heightAt(cell - side.yx);
    float across = heightAt(cell + side.xx) + heightAt(cell - side.xx) + heightAt(cell + side.xx * vec2(1.0, -1.0)) + heightAt(cell + side.xx * vec2(-1.0, 1.0));
    return (4.0 * heightAt(cell) + 2.0 * beside + across) / 16.0;
}
#else
#define heightAround(cell, apart) heightAt(cell)
#endif

void main()
{
    handOver();
    ivec2 step_ = ivec2(gl_VertexID % 9, gl_VertexID / 9);
    vec2 cell = aPatch.xy + vec2(step_) * aPatch.z;
    vec2 wide = cell - vec2(step_ & 1) * aPatch.z;
    float far = length(vec3(cell * uLand.z - uEye.xz, uReach.z));
    float melt = clamp((far / aPatch.w - 0.82) / 0.18, 0.0, 1.0);
    float height = mix(heightAround(cell, aPatch.z), heightAround(wide, aPatch.z * 2.0), melt);
    cell = mix(cell, wide, melt);
    vPlace = vec3(cell.x * uLand.z, height, cell.y * uLand.z);
    vSunny = throughClouds(vPlace);
#ifndef LAYING
    vAir = airAt(vPlace);
    findShadows(vPlace, vec3(0.0, 1.0, 0.0));
    vTiles[0] = vec4(uTiles[0].x, uTiles[1].x, uTiles[2].x, uTiles[3].x);
    vTiles[1] = vec4(uTiles[4].x, uTiles[5].x, uTiles[6].x, uTiles[7].x);
    vReach = vec4(uReach.xy, log2(uReach.w), uReach.w);
#endif
#ifdef STEEP
    const float AROUND = 4.0; // heights
    vec2 side = vec2(AROUND, 0.0);
    vec2 fall = vec2(heightAt(cell - side.xy) - heightAt(cell + side.xy), heightAt(cell - side.yx) - heightAt(cell + side.yx));
    vLevel = normalize(vec3(fall.x, 2.0 * AROUND * uLand.z, fall.y)).y;
#endif
    gl_Position = inFrame(uView * vec4(vPlace, 1.0));
}
