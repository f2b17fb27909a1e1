namespace Vostrane.Engine;

/// <summary>The neighbours last found around a body.</summary>
struct Neighbourhood
{
    public int Arrangement;

    /// <summary>The bounds that were searched.</summary>
    public Bounds Box;

    /// <summary>The stretch of the simulation's list with what was there besides the body itself and ground.</summary>
    public int First;
    public int Count;
}
