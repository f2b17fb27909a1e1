using Place = (int List, int Index);

namespace Vostrane.Game;

/// <summary>
/// The truck that a buyer has looked at for longest though he couldn't pay for it. Who saves for nothing yet saves for that one
/// afterwards, so that the main menu says how far he is.
/// </summary>
sealed class AdmiredTruck
{
    /// <summary>Seconds that somebody looks at a truck while he is leafing through the list.</summary>
    const float Glance = 3;

    (SavingsGoal Goal, Place Place)? shown;
    (SavingsGoal Goal, Place Place)? admired;
    double since;
    double longest = Glance;

    /// <summary>Shows the next truck; null if the buyer can pay for it, or if it isn't for sale.</summary>
    public void Show((SavingsGoal, Place)? truck)
    {
        double looked = Clock.RealTime - since;
        if (shown != null && looked > longest)
            (admired, longest) = (shown, looked);
        (shown, since) = (truck, Clock.RealTime);
    }

    /// <summary>Ends the visit.</summary>
    public void Remember()
    {
        Show(null);
        if (admired is var (goal, place) && SavingsGoal.Find() == null)
            SavingsGoal.Choose(goal, place);
        (admired, longest) = (null, Glance);
    }
}
