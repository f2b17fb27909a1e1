namespace Vostrane.Game;

/// <summary>
/// Remembers where the vehicle has lately driven on its wheels, so that it can be put back there from where it got stuck.
/// </summary>
public sealed class DrivenWay
{
    /// <summary>Metres from one remembered place to the next, and how many are kept.</summary>
    const float Apart = 3;
    const int Kept = 20;

    /// <summary>Metres from the last place beyond which the vehicle wasn't driven there, but put elsewhere.</summary>
    const float Leap = 15;

    readonly List<Vector3> places = new(Kept + 1);

    /// <summary>The places on the ground, the oldest first.</summary>
    public IReadOnlyList<Vector3> Places => places;

    public void Add(Vector3 place)
    {
        float far = places.Count > 0 ? Vector3.Distance(places[^1], place) : float.MaxValue;
        if (far < Apart)
            return;
        if (far > Leap)
            places.Clear();
        places.Add(place);
        if (places.Count > Kept)
            places.RemoveAt(0);
    }
}
