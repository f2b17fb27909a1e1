namespace Vostrane.Game;

/// <summary>A view of the vehicle for a photo.</summary>
/// <param name="Around">Where the camera stands, in degrees clockwise from the vehicle's nose.</param>
/// <param name="Distance">Level distance between camera and vehicle in metres.</param>
/// <param name="Eye">The camera's height in the world, in metres.</param>
/// <param name="Aim">Height in the world of the point above the vehicle's origin that the camera looks at.</param>
/// <param name="FieldOfView">Degrees from the lower to the upper edge of the picture.</param>
/// <param name="Aside">Degrees by which the camera looks past the vehicle to the right.</param>
readonly record struct PhotoView(
    float Around,
    float Distance,
    float Eye,
    float Aim,
    float FieldOfView,
    float Aside
);
