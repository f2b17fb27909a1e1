namespace Vostrane.Game;

/// <summary>All that the player can change about a photo's view in a level, so that a change can be taken back.</summary>
/// <param name="View">The view that the other values change.</param>
/// <param name="Turn">Degrees by which the camera is turned round the vehicle; <c>Tilt</c> is the same for up and down.</param>
/// <param name="Distance">The camera's distance as set by the slider; <c>Zoom</c> is what the mouse wheel adds.</param>
/// <param name="Lens">Position of the slider for the field of view; the next ones are those for height, shift, turn and roll.</param>
/// <param name="Sun">The sun's position in the sky, as in <see cref="PhotoModeManager.Sun"/>.</param>
/// <param name="WheelsTurned">Degrees by which the front wheels are turned.</param>
/// <param name="Depth">Position of the slider for depth of field.</param>
/// <param name="Fog">Density of the haze.</param>
/// <param name="Motion">How far the land is streaked by speed.</param>
readonly record struct PhotoPose(
    PhotoView View,
    float Turn,
    float Tilt = 0,
    float Distance = 0,
    float Zoom = 0,
    float Lens = 0,
    float Height = 0,
    Vector2 Shift = default,
    float Aside = 0,
    float Roll = 0,
    Vector2 Sun = default,
    float WheelsTurned = 0,
    float Depth = 0,
    float Fog = 0,
    float Motion = 0
);
