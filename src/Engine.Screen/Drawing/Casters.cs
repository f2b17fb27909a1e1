namespace Vostrane.Engine;

/// <summary>The objects to draw into one of the sun's shadow maps.</summary>
[Flags]
enum Casters
{
    /// <summary>Objects that stand still at the moment, and plants that only sway in the wind.</summary>
    Standing = 1,
    Moving = 2,
    All = Standing | Moving,

    /// <summary>Objects that never move. Their shadows are stored in the ground's light map.</summary>
    Fixed = 4,
}
