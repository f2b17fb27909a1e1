namespace Vostrane.Game;

/// <summary>All that the player can change about a photo's view in a level, so that a change can be taken back.</summary>
/// <param name="Turn">Degrees by which the camera is turned round the vehicle; <c>Tilt</c> is the same for up and down.</param>
/// <param name="Distance">The camera's distance as set by the slider; <c>Zoom</c> is what the mouse wheel adds.</param>
/// <param name="Lens">Position of the slider for the field of view; the next ones are those for height, shift, turn and roll.</param>
/// <param name="Sun">The sun's position in the sky, as in <see cref="PhotoModeManager.Sun"/>.</param>
/// <param name="WheelsTurned">Degrees by which the front wheels are turned.</param>
readonly record struct PhotoPose(
    float Turn,
    float Tilt,
    float Distance,
    float Zoom,
    float Lens,
    float Height,
    Vector2 Shift,
    float Aside,
    float Roll,
    Vector2 Sun,
    float WheelsTurned
);
