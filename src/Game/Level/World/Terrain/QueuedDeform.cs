namespace Vostrane.Game;

/// <summary>
/// A contact of a wheel or body with soft ground, stored until the terrain deformer presses its rut into the ground.
/// </summary>
public record struct QueuedDeform(
    Vector3 pos,
    float craterSizeInMeters,
    float intensity,
    bool paint
);
