namespace Vostrane.Game;

/// <summary>
/// The paint that vehicles leave the factory in. A build that nobody has painted yet still holds its model's plain colour from
/// <see cref="DefaultAttachmentData.defaultColors"/>, also in saved garages and in rooms; it wears this one in its place.
/// </summary>
public static class FactoryPaint
{
    // Alpha is gloss. Neighbours in the dealership differ.
    static readonly SerializableColor[] finishes =
    [
        /* Taz        */new(0.74f, 0.49f, 0.07f, 0.50f),
        /* Hopper     */new(0.23f, 0.26f, 0.12f, 0.40f),
        /* Scout      */new(0.56f, 0.20f, 0.10f, 0.50f),
        /* Shiga      */new(0.55f, 0.09f, 0.04f, 0.50f),
        /* Venturer   */new(0.68f, 0.45f, 0.09f, 0.52f),
        /* Hauler     */new(0.24f, 0.30f, 0.14f, 0.40f),
        /* Guardian   */new(0.54f, 0.42f, 0.26f, 0.40f),
        /* Mammoth    */new(0.56f, 0.17f, 0.07f, 0.55f),
        /* Nomad      */new(0.08f, 0.35f, 0.23f, 0.55f),
        /* Warrior    */new(0.56f, 0.04f, 0.02f, 0.55f),
        /* Yoter      */new(0.68f, 0.70f, 0.72f, 0.70f),
        /* TwoFiddy   */new(0.05f, 0.33f, 0.18f, 0.55f),
        /* Roamer     */new(0.26f, 0.46f, 0.60f, 0.52f),
        /* Deputy     */new(0.30f, 0.50f, 0.65f, 0.52f),
        /* Fullsize5  */new(0.54f, 0.26f, 0.10f, 0.62f),
        /* BeachRoach */new(0.23f, 0.50f, 0.44f, 0.52f),
        /* Dominion   */new(0.04f, 0.33f, 0.42f, 0.58f),
        /* Laborer    */new(0.42f, 0.57f, 0.46f, 0.50f),
        /* Edge       */new(0.86f, 0.52f, 0.04f, 0.55f),
        /* Derp       */new(0.74f, 0.33f, 0.05f, 0.50f),
        /* Foreman    */new(0.80f, 0.45f, 0.04f, 0.50f),
        /* MammothEv  */new(0.44f, 0.56f, 0.67f, 0.68f),
        /* Cricket    */new(0.72f, 0.25f, 0.05f, 0.52f),
        /* Steed      */new(0.05f, 0.24f, 0.64f, 0.58f),
        /* Rocky      */new(1.00f, 0.78f, 0.00f, 0.70f),
        /* LilTimmy   */new(0.12f, 0.20f, 0.84f, 0.70f),
        /* G8k        */new(0.50f, 0.04f, 0.02f, 0.56f),
        /* Sentinel   */new(0.40f, 0.03f, 0.05f, 0.56f),
        /* Journeyman */new(0.08f, 0.37f, 0.45f, 0.52f),
        /* Inca       */new(0.04f, 0.33f, 0.37f, 0.55f),
        /* Mule       */new(0.70f, 0.27f, 0.06f, 0.55f),
    ];

    /// <summary>
    /// A build's main colour as it is seen: its own if somebody has chosen one. Olive is what <see cref="VehiclePreset"/> gives
    /// some models by itself.
    /// </summary>
    public static SerializableColor Of(VehiclePreset build) =>
        (uint)build.modelId < finishes.Length
        && (
            build.mainColor.Equals(DefaultAttachmentData.defaultColors[build.modelId])
            || build.mainColor.Equals(VehiclePreset.olive)
        )
            ? finishes[build.modelId]
            : build.mainColor;
}
