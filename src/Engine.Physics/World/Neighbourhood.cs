namespace Vostrane.Engine;

/// <summary>What was last found around a body.</summary>
struct Neighbourhood
{
    public int Arrangement;

    /// <summary>Where it was looked.</summary>
    public Bounds Box;

    /// <summary>The stretch of the simulation's list with what was there besides the body itself and ground.</summary>
    public int First;
    public int Count;
}
