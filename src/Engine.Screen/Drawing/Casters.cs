namespace Vostrane.Engine;

/// <summary>What throws the shadows of one of the sun's pictures.</summary>
[Flags]
enum Casters
{
    /// <summary>What stands where it stood in the last picture, and all that only the wind moves.</summary>
    Standing = 1,
    Moving = 2,
    All = Standing | Moving,
}
