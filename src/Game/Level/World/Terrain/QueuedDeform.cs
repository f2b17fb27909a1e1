namespace Vostrane.Game;

/// <summary>One rut that waits to be pressed.</summary>
public record struct QueuedDeform(
    Vector3 pos,
    float craterSizeInMeters,
    float intensity,
    bool paint
);
