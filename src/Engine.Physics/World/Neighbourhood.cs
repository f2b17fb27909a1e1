namespace Vostrane.Engine;

/// <summary>Solid objects last found around a body.</summary>
struct Neighbourhood
{
    public int Arrangement;

    /// <summary>The bounding box that was searched.</summary>
    public Bounds Box;

    /// <summary>
    /// Start of the found objects in the simulation's list, without the body itself and terrain. The next value is their
    /// number.
    /// </summary>
    public int First;
    public int Count;
}
