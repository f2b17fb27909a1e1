namespace Vostrane.Game;

/// <summary>A build's dents and the health of its wheels. All changes to them go through these methods.</summary>
public partial class VehiclePreset
{
    /// <summary>Number of hits that a build keeps, so that its dents are shown again later.</summary>
    internal const int MostHits = 10;

    /// <summary>Saves a hit if it is one of the strongest.</summary>
    internal void KeepHit(SavedHitInfo hit)
    {
        if (savedHits.Count < MostHits)
        {
            savedHits.Add(hit);
            return;
        }
        int weakest = 0;
        for (int i = 1; i < savedHits.Count; i++)
            if (savedHits[i].impulseMagnitude < savedHits[weakest].impulseMagnitude)
                weakest = i;
        if (hit.impulseMagnitude > savedHits[weakest].impulseMagnitude)
            savedHits[weakest] = hit;
    }

    public void ForgetHits() => savedHits.Clear();

    /// <summary>Saves the health of a wheel.</summary>
    public void NoteWheelHealth(int wheel, PerWheelHealthContainer health)
    {
        if (wheel < savedWheelHealth.Length)
            savedWheelHealth[wheel] = health;
    }

    /// <summary>Marks wheels that the vehicle doesn't have with a health of -1.</summary>
    public void MarkMissingWheels(int actualWheels)
    {
        for (int wheel = Math.Max(0, actualWheels); wheel < savedWheelHealth.Length; wheel++)
            savedWheelHealth[wheel] = new(-1, -1, -1);
    }
}
