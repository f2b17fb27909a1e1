using EngineTypes = Vostrane.Game.DefaultAttachmentData.EngineTypes;
using Induction = Vostrane.Game.DefaultAttachmentData.ForcedInductionTypes;

namespace Vostrane.Game;

/// <summary>
/// Curves of torque and boost over the engine speed, from standstill (0) to the red line (1), as a fraction of their peak.
/// </summary>
public static class EngineCurves
{
    static readonly Curve[] engineTorqueCurves =
    [
        // I4 engines are strongest at high revs, I6 are even, V6 lie between them, and V8 pull from low revs.
        Curve.Through(
            (0, 0.35f),
            (0.2f, 0.72f),
            (0.45f, 0.93f),
            (0.65f, 1),
            (0.85f, 0.92f),
            (1, 0.74f)
        ),
        Curve.Through(
            (0, 0.45f),
            (0.2f, 0.84f),
            (0.4f, 0.98f),
            (0.55f, 1),
            (0.8f, 0.88f),
            (1, 0.68f)
        ),
        Curve.Through(
            (0, 0.4f),
            (0.2f, 0.78f),
            (0.45f, 0.96f),
            (0.6f, 1),
            (0.85f, 0.9f),
            (1, 0.72f)
        ),
        Curve.Through(
            (0, 0.5f),
            (0.18f, 0.86f),
            (0.38f, 0.99f),
            (0.5f, 1),
            (0.8f, 0.86f),
            (1, 0.66f)
        ),
        // Diesels reach a high plateau early, and have little torque left near the red line.
        Curve.Through(
            (0, 0.35f),
            (0.25f, 0.82f),
            (0.4f, 1),
            (0.6f, 0.98f),
            (0.85f, 0.78f),
            (1, 0.5f)
        ),
        Curve.Through(
            (0, 0.45f),
            (0.25f, 0.9f),
            (0.4f, 1),
            (0.6f, 0.97f),
            (0.85f, 0.75f),
            (1, 0.48f)
        ),
        Curve.Through(
            (0, 0.4f),
            (0.25f, 0.86f),
            (0.4f, 1),
            (0.6f, 0.98f),
            (0.85f, 0.77f),
            (1, 0.5f)
        ),
        Curve.Through(
            (0, 0.5f),
            (0.22f, 0.93f),
            (0.35f, 1),
            (0.6f, 0.96f),
            (0.85f, 0.74f),
            (1, 0.46f)
        ),
        // Electric motors have full torque from standstill, and lose it once they reach their highest power.
        Curve.Through((0, 1), (0.35f, 1), (0.5f, 0.84f), (0.75f, 0.57f), (1, 0.42f)),
        Curve.Through(
            (0, 0.4f),
            (0.2f, 0.8f),
            (0.4f, 0.97f),
            (0.55f, 1),
            (0.8f, 0.86f),
            (1, 0.66f)
        ),
    ];

    static readonly Curve turbo = Curve.Through(
        (0, 0.3f),
        (0.25f, 0.5f),
        (0.45f, 1),
        (0.8f, 1.05f),
        (1, 0.95f)
    );
    static readonly Curve supercharger = Curve.Through(
        (0, 0.75f),
        (0.3f, 0.95f),
        (0.6f, 1),
        (1, 1)
    );
    static readonly Curve bigTurbo = Curve.Through(
        (0, 0.25f),
        (0.35f, 0.55f),
        (0.55f, 1.1f),
        (0.85f, 1.15f),
        (1, 1)
    );

    public static Curve TorqueOf(EngineTypes engine) => engineTorqueCurves[(int)engine];

    public static Curve? BoostOf(Induction induction) =>
        induction switch
        {
            Induction.None => null,
            Induction.Supercharger => supercharger,
            Induction.CompoundTurboD or Induction.TwinTurbo => bigTurbo,
            _ => turbo,
        };
}
