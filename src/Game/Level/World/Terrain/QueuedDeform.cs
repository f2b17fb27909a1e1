namespace Vostrane.Game;

/// <summary>Rut that waits to be pressed into the ground.</summary>
public record struct QueuedDeform(
    Vector3 pos,
    float craterSizeInMeters,
    float intensity,
    bool paint
);
