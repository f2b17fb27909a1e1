namespace Vostrane.Engine;

/// <summary>What was last found around a body.</summary>
struct Neighbourhood
{
    public int Arrangement;

    /// <summary>Where it was looked.</summary>
    public Bounds Box;

    /// <summary>Nothing was there but the body itself and ground.</summary>
    public bool IsFree;
}
